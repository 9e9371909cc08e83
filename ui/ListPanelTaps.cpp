// What taps do to the rows of a list: they choose them, and open them.
#include <algorithm>

#include "base/Sound.h"
#include "engine/CheckBox.h"
#include "host/Protect.h"
#include "ui/Guide.h"
#include "ui/ListPanel.h"

namespace korvalt {
namespace {

// The name under which moveOpen starts the repeated step, so that stepOpen and endOpen can end it
// again.
constexpr char partMoves[] = "part";

}  // namespace

// --- taps ---

void ListPanel::onTap(std::function<void(int number)> handler) {
    tap_ = std::move(handler);
    for (const Live& live : live_) bind(live);
}

// A check box gets a handler even if nothing waits for its taps, because it ticks itself and
// tapped has to set it right. The handlers hold the widget instead of the number, which may change
// while the row stays.
void ListPanel::bind(const Live& live) {
    if (!ListLines::isRow(live.number)) return;
    const View row(*live.widget);
    if (tap_ || !partLayout_.empty() || dynamic_cast<engine::CheckBox*>(live.widget.get()))
        row.onClick("", [this, self = live.widget] { tapped(self, false); });
    if (toggleOf(live)) row.onClick(toggle_, [this, self = live.widget] { tapped(self, true); });
}

// The toggle that opens the row. Null if rows open without one, or if this row's layout lacks it: such a row
// never opens.
Widget* ListPanel::toggleOf(const Live& live) const {
    if (partLayout_.empty() || toggle_.empty() || !ListLines::isRow(live.number)) return nullptr;
    const View row(*live.widget);
    return layout_.each ? row.find(toggle_) : &row.get(toggle_);
}

// Chooses first, then tells the handler or opens the row. With tap_ set, a tap on the row ends
// there, and its toggle is left to open it. A widget that is no longer in live_ is ignored.
void ListPanel::tapped(const engine::Handle<Widget>& row, bool onToggle) {
    const auto live =
        std::find_if(live_.begin(), live_.end(), [&](auto& live) { return live.widget == row; });
    if (live == live_.end()) return;
    const int number = live->number;
    if (!onToggle && style_.choices > 1) {
        const bool isChosen = std::ranges::count(chosen_, number) > 0;
        // With three choices and 3, 7 and 9 chosen, a tap on 4 is one too many: choose keeps the
        // three and unticks the box, and tap_ is not told.
        const bool tooMany = !isChosen && static_cast<int>(chosen_.size()) >= style_.choices;
        choose(number, !isChosen);
        // Called as a copy, like tap_ below, since a handler may replace the member it came from
        // or remove this panel. Nothing here touches the panel afterwards.
        if (tooMany) return tooMany_ ? std::function(tooMany_)() : void();
    } else if (!onToggle) {
        choose(number);
    }
    if (!onToggle && tap_) return std::function(tap_)(number);
    const bool moves = open_ > 0 && openness_ > 0 && openness_ < 1;
    const Widget* toggle = toggleOf(*live);
    // A toggle that is named but lacking in this row leaves the row shut.
    const bool opens = toggle ? toggle->enabled() : toggle_.empty();
    if (!moves && opens && !partLayout_.empty()) opened() == number ? close() : void(open(number));
    markRows();
}

// With one choice the former one is cleared, so the new row replaces it. Erasing before inserting
// avoids duplicates, and upper_bound keeps the numbers ascending.
void ListPanel::choose(int number, bool chosen) {
    const bool exists = number >= 1 && number <= count();
    if (style_.choices == 1 || !exists) chosen_.clear();
    std::erase(chosen_, number);
    if (exists && chosen && static_cast<int>(chosen_.size()) < style_.choices)
        chosen_.insert(std::ranges::upper_bound(chosen_, number), number);
    markRows();
}

void ListPanel::markRows() const {
    for (const Live& live : live_) {
        const bool marked =
            partLayout_.empty() ? std::ranges::count(chosen_, live.number) > 0 : live.number == opened();
        // Check boxes change by themselves when they are tapped.
        if (auto* box = dynamic_cast<engine::CheckBox*>(live.widget.get())) box->setSelected(marked);
        Widget* toggle = toggleOf(live);
        if (auto* box = dynamic_cast<engine::CheckBox*>(toggle))
            box->setSelected(marked);
        else if (toggle && live.number == open_)
            toggle->setRotation(180 * openness_);
    }
}

// --- rows that open ---

void ListPanel::setPart(std::string_view toggle, std::string_view layout, FillPart fill) {
    toggle_ = toggle;
    partLayout_ = layout;
    fillPart_ = std::move(fill);
    for (const Live& live : live_) bind(live);
}

// A row that is still closing also refuses, since open_ is not reset before endOpen. reveal comes
// first, because makePart uses the row's widget without asking whether it exists.
bool ListPanel::open(int number) {
    if (open_ > 0 || partLayout_.empty() || style_.sideways || number < 1 || number > count()) return false;
    reveal(number, 0);
    open_ = number;
    opening_ = true;
    // At an offset of 2210, with row 24 starting at 2507, this is -297: closing brings the row
    // back to 297 below the panel's top.
    backTo_ = here() - startOf(number);
    setScrollEnabled(scrolls_);
    makePart();
    moveOpen();
    return true;
}

void ListPanel::close() {
    if (opened() == 0) return;
    opening_ = false;
    moveOpen();
}

// An inner Panel_rongqi takes the place of the whole layout. The closed height is measured before
// the row grows, as layOpen builds on it.
void ListPanel::makePart() {
    Widget& row = *find(open_)->widget;
    closedHeight_ = row.size().height;
    std::unique_ptr<engine::Node> part = loadLayout(partLayout_);
    if (engine::Node* inner = part->find("Panel_rongqi")) part = inner->detach();
    hidden_ = row.make<ScrollView>();
    hidden_->setName("hiddenPanel");
    hidden_->setAnchor({0, 0});
    part_ = dynamic_cast<Widget*>(&hidden_->content().add(std::move(part)));
    part_->setAnchor({0, 1});
    part_->setPosition(0, hidden_->contentSize().height);
    part_->setStick(engine::Stick::Low, engine::Stick::High);
    const FillPart fill = fillPart_;
    News news;
    host::protect([&] { news = fill({*part_, open_, true}); }, "Filling ", partLayout_);
    news_ = std::move(news);
    tellPart();
}

void ListPanel::tellPart() {
    if (const News news = news_) host::protect([&] { news(open_); }, "Telling news to ", partLayout_);
}

void ListPanel::moveOpen() {
    playEffect("sound/4.mp3");
    every([this] { stepOpen(); }, 0, partMoves);
    markRows();
    if (const auto toggled = toggled_) toggled();
}

// A step is one eighteenth of the way. The clamp makes the ends exactly 0 and 1, which the
// comparisons below rely on. Closing halfway goes on from the openness reached.
void ListPanel::stepOpen() {
    openness_ = std::clamp(openness_ + (opening_ ? movingStep : -movingStep), 0.f, 1.f);
    layOpen();
    layRows();
    markRows();
    if (opening_ && openness_ == 1) {
        endEvery(partMoves);
        tellGuide(GuideMoment::HiddenItemInit);
    } else if (!opening_ && openness_ == 0) {
        endOpen();
    }
}

// The row takes the whole panel, so that the others leave; its part takes what the row itself leaves over.
void ListPanel::layOpen() {
    const Live* live = find(open_);
    if (!live || !part_) return;
    const int line = lines_.lineOf(open_);
    // In a panel of 760, a row of 100 leaves room for 660. Half open, a part of 620 shows 310 and
    // the row is 410 high, but its line is 430 long. Fully open, the line fills all 760.
    const float room = std::max(0.f, size().height - closedHeight_);
    const float shown = std::min(part_->size().height, room) * openness_;
    const float width = live->widget->size().width;
    live->widget->setSize({width, closedHeight_ + shown});
    hidden_->setSize({width, shown});
    hidden_->setContentSize(part_->size());
    setLength(line, closedHeight_ + room * openness_);
    scrollTo({0, lines_.startOf(line) + backTo_ * (1 - openness_)});
    roomChanged();
}

// open_ is reset late, because layOpen and markRows still need it to shrink the row and turn its
// toggle back. If the row has gone, layOpen does nothing.
void ListPanel::endOpen() {
    endEvery(partMoves);
    opening_ = false;
    openness_ = 0;
    layOpen();
    markRows();
    if (hidden_) hidden_->remove();
    news_ = nullptr;
    open_ = 0;
    setScrollEnabled(scrolls_);
    layRows();
}

}  // namespace korvalt
