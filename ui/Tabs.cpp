/*
 * Turns the check boxes "CheckBox_1", "CheckBox_2" and so on of a panel into tabs of which at most
 * one is chosen. A tap goes through choose(), which calls back only when the tab changes, and
 * mark() brings the boxes in line with `chosen_`. Tabs count from 1 and 0 means none, so tab 3
 * lies at index 2.
 */
#include "ui/Tabs.h"

#include "base/Sound.h"
#include "engine/CheckBox.h"

namespace korvalt {

void TabBar::bind(View panel, const std::vector<std::string>& captions, std::function<void(int tab)> chosen) {
    tabs_.clear();
    chosen_ = 0;
    tell_ = std::move(chosen);
    for (int number = 1;; ++number) {
        auto* box = panel.find<engine::CheckBox>("CheckBox_" + std::to_string(number));
        if (!box) break;
        const bool used = captions.empty() || number <= static_cast<int>(captions.size());
        // With two captions and three boxes, the third is hidden and never gets into `tabs_`.
        box->setVisible(used);
        if (!used) continue;
        const View tab(*box);
        if (!captions.empty()) box->setText(captions[static_cast<size_t>(number - 1)]);
        box->onChange([this, number](bool) {
            playEffect();
            choose(number);
            mark();  // a tap on the chosen one has unmarked it
        });
        tabs_.push_back(tab);
        // Needs the tab to be in `tabs_` already, since it looks the view up there.
        setTip(number, 0);
    }
    mark();
}

void TabBar::choose(int tab) {
    if (tab == chosen_ || tab < 1 || tab > count()) return;
    // Set before the callback runs, so that choosing the same tab again from inside it returns at
    // once.
    chosen_ = tab;
    mark();
    if (tell_) tell_(tab);
}

void TabBar::chooseNone() {
    chosen_ = 0;
    mark();
}

void TabBar::mark() {
    for (int tab = 1; tab <= count(); ++tab)
        if (const View& view = tabs_[static_cast<size_t>(tab - 1)])
            static_cast<engine::CheckBox&>(view.root()).setSelected(tab == chosen_);
}

void TabBar::setTip(int tab, int number) const {
    if (tab < 1 || tab > count()) return;
    const View& view = tabs_[static_cast<size_t>(tab - 1)];
    if (Widget* badge = view.find("numBg")) {
        badge->setVisible(number > 0);
        View(*badge).text("textField", std::to_string(number));
    }
}

}  // namespace korvalt
