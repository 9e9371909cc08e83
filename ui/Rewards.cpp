/*
 * Fills the numbered widgets of a layout with rewards, taking names and icons from the player's
 * state. The layout decides how many fit: the loops count up until a widget is missing, and
 * rewards beyond that aren't shown. bringIn() has to follow showRewards(), since it stops at the
 * first hidden picture. A tap on a picture ends in loginRewardPrompt(), which opens the box with
 * the details.
 */
#include "ui/Rewards.h"

#include "ui/AlertMsg.h"
#include "ui/DialogManager.h"
#include "ui/EffectFactory.h"

namespace korvalt {
namespace {

class ItemDetail : public Dialog {
public:
    ItemDetail(const RawItem& item, const std::string& count)
        : Dialog("haoli_xiangqing", {.layer = Layer::Top}) {
        icon("icon", item.icon);
        text("Label", item.name);
        text("Label_Clone", phrase("KV_NUMBER", count));
        text("TextArea", item.explain);
        fitHeight("contentPanel", "text_area");
        onClick("mangban", [this] { close(); });
    }
};

}  // namespace

RawItem showReward(const View& panel, std::string_view picture, const Reward& reward) {
    RawItem item = Player->getRawItem(reward.type, reward.index);
    panel.icon(picture, item.icon);
    // The handler keeps copies of the item and the count, so it doesn't depend on `reward` living
    // until the tap.
    panel.onClick(picture, [item, count = reward.count] { loginRewardPrompt(item, count); });
    return item;
}

void showRewards(const View& panel, const std::vector<Reward>& rewards, std::string_view countLabel) {
    // With three pictures and two rewards, "icon3" is hidden, and the missing "icon4" ends the
    // loop.
    for (size_t i = 0;; ++i) {
        const std::string name = "icon" + std::to_string(i + 1);
        const Widget* picture = panel.find(name);
        if (!picture) return;
        panel.show(name, i < rewards.size());
        if (i >= rewards.size()) continue;
        const RawItem item = showReward(panel, name, rewards[i]);
        panel.text(name + "/" + std::string(countLabel), "x" + shortNumber(rewards[i].count));
        if (panel.find(name + "/Label_name")) panel.text(name + "/Label_name", item.name);
    }
}

void bringIn(const View& panel) {
    constexpr float pause = 0.15f;
    for (int i = 0;; ++i) {
        Widget* picture = panel.find("icon" + std::to_string(i + 1));
        if (!picture || !picture->visible()) return;
        // Hides the picture until its turn: the first comes back after 0 seconds, the second after
        // 0.15, the third after 0.3.
        picture->setVisible(false);
        // A handle rather than a pointer, because the picture may be gone by the time the delay is
        // over.
        panel.root().after(pause * static_cast<float>(i), [picture = engine::Handle<Widget>(*picture)] {
            if (!picture) return;
            picture->setVisible(true);
            EffectFactory::zoomIn(*picture);
        });
    }
}

void showRewardsByName(const View& panel, const std::vector<Reward>& rewards, std::string_view label) {
    for (size_t i = 0;; ++i) {
        const std::string name = "item" + std::to_string(i + 1);
        if (!panel.find(name)) return;
        panel.show(name, i < rewards.size());
        if (i >= rewards.size()) continue;
        const RawItem item = Player->getRawItem(rewards[i].type, rewards[i].index);
        // Things without a small icon show their usual one.
        panel.icon(name + "/icon", item.smallIcon.empty() ? item.icon : item.smallIcon);
        panel.text(name + "/" + std::string(label), item.name + " " + shortNumber(rewards[i].count));
    }
}

void thank(std::string_view words) {
    AlertMsg->showFloatMsg(words.empty() ? phrase("KV_Activity_LimitWar_getSucess") : words);
}

void showCollected(const View& row, std::string_view button, bool collected) {
    Widget& place = row.get(button);
    // With `collected` false the button stays as it is, so showing it again is up to the caller.
    if (collected) place.setVisible(false);
    // The tick goes into the button's parent, as inside the hidden button it couldn't be seen. It
    // is found there by its name, so buttons with the same parent would share one tick.
    const View around(static_cast<Widget&>(*place.parent()));
    if (!around.find("collected")) {
        // No tick has been made yet, so there is none to hide. Once made, it is only shown or
        // hidden, which suits rows that are filled again.
        if (!collected) return;
        Widget& tick = around.root().add(loadLayout("collected"));
        tick.setAnchor({0, 0});
        tick.setPosition(place.frame().x, place.frame().y);
        tick.setSize(place.size());
        around.centre("collected");
    }
    around.show("collected", collected);
}

void loginRewardPrompt(const RawItem& item, const TextArgument& count) { open<ItemDetail>(item, count); }

}  // namespace korvalt
