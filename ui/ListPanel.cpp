#include "ui/ListPanel.h"

#include <algorithm>
#include <cmath>

#include "base/Sound.h"
#include "engine/CheckBox.h"
#include "engine/Label.h"
#include "host/Protect.h"
#include "ui/Guide.h"

namespace korvalt {
namespace {

// A list goes on by so many steps of the finger's last speed, but not much further than it was dragged.
constexpr float goesOnFor = 15;
constexpr float furthest = 100;
constexpr float comesToRest = 0.25f;

constexpr float openingStep = 1 / (0.3f * 60);
constexpr char openingMoves[] = "opening";

}  // namespace

void ListRow::growWith(std::string_view label) const {
    auto& text = get<engine::Label>(label);
    text.setShrinks(1);
    const float growth = text.textSize().height - text.size().height;
    root().setSize({root().size().width, root().size().height + growth});
}

ListPanel::ListPanel(std::string_view rowLayout, ListStyle style)
    : layout_(rowLayout), style_(style), rowSize_(loadLayout(rowLayout)->size()) {
    scrolled_ = scrolled().subscribe([this] { layRows(); });
}

// --- items ---

void ListPanel::show(Keys keys, std::shared_ptr<const void> items, Fill fill) {
    const auto now = [&](int number) {
        if (number == 0) return 0;
        const size_t key = keys_[static_cast<size_t>(number - 1)];
        if (number <= static_cast<int>(keys.size()) && keys[static_cast<size_t>(number - 1)] == key)
            return number;
        const auto found = std::find(keys.begin(), keys.end(), key);
        return found == keys.end() ? 0 : static_cast<int>(found - keys.begin()) + 1;
    };
    if (open_ > 0 && now(open_) == 0) endOpen();
    const bool laying = std::exchange(laying_, true);

    const bool atTop = !style_.newestLast && offset().y <= 0;
    const bool atEnd = style_.newestLast && !isDragged() && (live_.empty() || live_.back().number == count());
    const float was = live_.empty() ? 0 : topOf(lineOf(live_.front().number));
    int stays = 0;  // the first row in view that is still there; it takes the place of those that aren't
    std::vector<Live> live;
    for (const Live& row : std::exchange(live_, {})) {
        const int number = now(row.number);
        if (stays == 0) stays = number;
        const auto next =
            std::find_if(live.begin(), live.end(), [&](auto& other) { return other.number >= number; });
        if (number == 0 || (next != live.end() && next->number == number))
            row.widget->remove();
        else
            live.insert(next, {number, row.widget});
    }
    open_ = now(open_);
    chosen_ = now(chosen_);

    // Where the same item stays, its height does.
    const size_t columns = static_cast<size_t>(style_.columns), lines = (keys.size() + columns - 1) / columns;
    std::vector<float> tops{0};
    for (size_t line = 0; line < lines; ++line) {
        const bool same = columns == 1 && line < keys_.size() && keys_[line] == keys[line];
        const float height = same ? heightOf(static_cast<int>(line)) : rowSize_.height;
        tops.push_back(tops.back() + height + style_.gap);
    }
    tops_ = std::move(tops);
    live_ = std::move(live);
    keys_ = std::move(keys);
    items_ = std::move(items);
    fill_ = std::move(fill);
    if (emptySign_) emptySign_->setVisible(keys_.empty());
    if (open_ > 0 && !part_) endOpen();  // it went in favour of another with the same key

    anchor_ = atEnd ? this->lines() : stays > 0 ? lineOf(stays) : 0;
    setContentSize({size().width, tops_.back() - style_.gap},
                   atTop || stays == 0 ? 0 : topOf(lineOf(stays)) - was);
    if (atEnd)
        scrollToBottom();
    else if (stays == 0)
        scrollToTop();
    for (const Live& row : std::vector(live_)) this->fill(row);
    if (open_ > 0) layOpen();
    laying_ = laying;
    layRows(anchor_);
    markRows();
}

void ListPanel::refresh() {
    anchor_ = anchor();
    for (const Live& live : std::vector(live_)) fill(live);
    layRows();
}

void ListPanel::refresh(int number) {
    anchor_ = anchor();
    if (const Live* live = find(number)) fill(*live);
    layRows();
}

ListRow ListPanel::row(int number) const {
    const Live* live = find(number);
    return live ? ListRow(*live->widget, number) : ListRow();
}

std::vector<ListRow> ListPanel::rows() const {
    std::vector<ListRow> rows;
    for (const Live& live : live_) rows.emplace_back(*live.widget, live.number);
    return rows;
}

void ListPanel::whenEmpty(std::string_view text, std::string_view more) {
    if (emptySign_) emptySign_->remove();
    emptySign_ = addEmptyWidget(*this, text, more);
    emptySign_->setVisible(items_ && keys_.empty());
}

// --- places ---

int ListPanel::lineAt(float y) const {
    const auto below = std::upper_bound(tops_.begin(), tops_.end(), y);
    return std::clamp(static_cast<int>(below - tops_.begin()) - 1, 0, std::max(0, lines() - 1));
}

void ListPanel::setHeight(int line, float height) {
    const float growth = height - heightOf(line);
    if (std::abs(growth) < 0.01f) return;
    for (auto top = tops_.begin() + line + 1; top != tops_.end(); ++top) *top += growth;
    setContentSize({size().width, tops_.back() - style_.gap}, line < anchor_ ? growth : 0);
}

void ListPanel::setSize(engine::Size size) {
    ScrollView::setSize(size);
    if (open_ > 0) layOpen();
    layRows();
}

void ListPanel::reveal(int number, float seconds) {
    if (number < 1 || number > count() || open_ > 0) return;
    // Twice, since the row may turn out higher than expected when it is made.
    for (int i = 0; i < 2; ++i) {
        const float top = topOf(lineOf(number)), bottom = top + heightOf(lineOf(number));
        const bool laying = std::exchange(laying_, true);
        scrollTo({0, std::min(std::max(offset().y, bottom - size().height), top)}, seconds);
        laying_ = laying;
        layRows(lineOf(number));
    }
}

void ListPanel::setScrollEnabled(bool enabled) {
    scrolls_ = enabled;
    setDirection(enabled && open_ == 0 ? Direction::Vertical : Direction::None);
    setBar(open_ == 0);
}

void ListPanel::touched(engine::TouchKind kind, const engine::Touch& touch) {
    if (kind == engine::TouchKind::Down) grabbedAt_ = offset().y;
    ScrollView::touched(kind, touch);
}

void ListPanel::letGo(engine::Fling& across, engine::Fling& down) {
    across.letGo();
    const float here = offset().y, low = here + size().height, aim = here + goesOnFor * down.speed();
    const int last = lineAt(low);
    const bool seesTop = lineAt(here) == 0, seesEnd = last == lines() - 1;
    float rest;
    if (seesTop && seesEnd)
        rest = aim;
    else if (seesTop)
        rest = 0;
    else if (seesEnd)
        rest = here > grabbedAt_ ? tops_.back() : std::max(aim, here);
    else
        rest = std::clamp(aim, here - furthest, here + furthest + topOf(last) + heightOf(last) - low);
    down.glide(rest, rest == here ? 0 : comesToRest);
}

// --- rows ---

const ListPanel::Live* ListPanel::find(int number) const {
    const auto found =
        std::find_if(live_.begin(), live_.end(), [&](auto& live) { return live.number == number; });
    return found == live_.end() ? nullptr : &*found;
}

// The first line that was seen before and still is, else the first one now.
int ListPanel::anchor() const {
    const int first = lineAt(offset().y), last = lineAt(offset().y + size().height);
    const int before = live_.empty() ? first : lineOf(live_.front().number);
    return before <= last ? std::max(before, first) : first;
}

void ListPanel::layRows() { layRows(anchor()); }

void ListPanel::layRows(int anchor) {
    if (std::exchange(laying_, true)) return;
    anchor_ = anchor;
    // One by one, since each may turn out higher or lower than expected.
    while (const int number = nextRow()) make(number);
    for (const Live& live : live_) place(live);
    laying_ = false;
}

// Takes away what is out of sight, and tells which row is missing: of several, the nearest to the anchor.
int ListPanel::nextRow() {
    const int first = lineAt(offset().y) * style_.columns + 1;
    const int last = std::min(count(), (lineAt(offset().y + size().height) + 1) * style_.columns);
    std::erase_if(live_, [&](const Live& live) {
        const bool gone = live.number < first || live.number > last;
        if (gone) live.widget->remove();
        return gone;
    });
    int next = 0;
    for (int number = first; number <= last; ++number)
        if (!find(number) &&
            (next == 0 || std::abs(lineOf(number) - anchor_) < std::abs(lineOf(next) - anchor_)))
            next = number;
    return next;
}

void ListPanel::make(int number) {
    Widget& widget = content().add(loadLayout(layout_));
    widget.setAnchor({0, 0});
    const Live live{number, widget};
    const auto next =
        std::find_if(live_.begin(), live_.end(), [&](auto& other) { return other.number > number; });
    live_.insert(next, live);
    bind(live);
    fill(live);
}

void ListPanel::fill(Live live) {
    const Live* current = find(live.number);
    if (!current || !(current->widget == live.widget)) return;  // filling another row has changed the list
    const Fill fill = fill_;                                    // a copy, for the same reason
    host::protect([&] { fill({*live.widget, live.number}); }, "Filling a row of ", layout_);
    current = find(live.number);
    if (!current || !(current->widget == live.widget)) return;
    if (live.number == open_)
        fillPart();
    else if (style_.columns == 1)
        setHeight(lineOf(live.number), live.widget->size().height);
}

void ListPanel::place(const Live& live) const {
    const int line = lineOf(live.number), column = (live.number - 1) % style_.columns;
    const float pitch = rowSize_.width + style_.gap;
    const float left = (size().width - pitch * static_cast<float>(style_.columns) + style_.gap) / 2;
    live.widget->setPosition(left + pitch * static_cast<float>(column),
                             contentSize().height - topOf(line) - live.widget->size().height);
}

// --- taps ---

void ListPanel::onTap(std::function<void(int number)> handler) {
    tap_ = std::move(handler);
    for (const Live& live : live_) bind(live);
}

void ListPanel::bind(const Live& live) {
    const View row(*live.widget);
    if (tap_ || !partLayout_.empty() || dynamic_cast<engine::CheckBox*>(live.widget.get()))
        row.onClick("", [this, self = live.widget] { tapped(self, false); });
    if (!partLayout_.empty() && !toggle_.empty())
        row.onClick(toggle_, [this, self = live.widget] { tapped(self, true); });
}

void ListPanel::tapped(const engine::Handle<Widget>& row, bool onToggle) {
    const auto live =
        std::find_if(live_.begin(), live_.end(), [&](auto& live) { return live.widget == row; });
    if (live == live_.end()) return;
    const int number = live->number;
    if (!onToggle) choose(number);
    if (!onToggle && tap_) return std::function(tap_)(number);
    const bool moves = open_ > 0 && openness_ > 0 && openness_ < 1;
    if (!moves && !partLayout_.empty()) opened() == number ? close() : void(open(number));
    markRows();
}

void ListPanel::choose(int number) {
    chosen_ = number >= 1 && number <= count() ? number : 0;
    markRows();
}

void ListPanel::markRows() const {
    const int marked = partLayout_.empty() ? chosen_ : opened();
    for (const Live& live : live_) {
        // Check boxes change by themselves when they are tapped.
        if (auto* box = dynamic_cast<engine::CheckBox*>(live.widget.get()))
            box->setSelected(live.number == marked);
        if (partLayout_.empty() || toggle_.empty()) continue;
        Widget& toggle = View(*live.widget).get(toggle_);
        if (auto* box = dynamic_cast<engine::CheckBox*>(&toggle))
            box->setSelected(live.number == marked);
        else if (live.number == open_)
            toggle.setRotation(180 * openness_);
    }
}

// --- rows that open ---

void ListPanel::setPart(std::string_view toggle, std::string_view layout, Fill fill) {
    toggle_ = toggle;
    partLayout_ = layout;
    fillPart_ = std::move(fill);
    for (const Live& live : live_) bind(live);
}

bool ListPanel::open(int number) {
    if (open_ > 0 || partLayout_.empty() || number < 1 || number > count()) return false;
    reveal(number, 0);
    open_ = number;
    opening_ = true;
    backTo_ = offset().y - topOf(lineOf(number));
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
    fillPart();
}

void ListPanel::fillPart() {
    const Fill fill = fillPart_;
    host::protect([&] { fill({*part_, open_}); }, "Filling ", partLayout_);
}

void ListPanel::moveOpen() {
    playEffect("sound/4.mp3");
    every([this] { stepOpen(); }, 0, openingMoves);
    markRows();
    if (const auto toggled = toggled_) toggled();
}

void ListPanel::stepOpen() {
    openness_ = std::clamp(openness_ + (opening_ ? openingStep : -openingStep), 0.f, 1.f);
    layOpen();
    layRows();
    markRows();
    if (opening_ && openness_ == 1) {
        endEvery(openingMoves);
        tellGuide(GuideMoment::HiddenItemInit);
    } else if (!opening_ && openness_ == 0) {
        endOpen();
    }
}

// The row takes the whole panel, so that the others leave; its part takes what the row itself leaves over.
void ListPanel::layOpen() {
    const Live* live = find(open_);
    if (!live || !part_) return;
    const int line = lineOf(open_);
    const float room = std::max(0.f, size().height - closedHeight_);
    const float shown = std::min(part_->size().height, room) * openness_;
    live->widget->setSize({rowSize_.width, closedHeight_ + shown});
    hidden_->setSize({rowSize_.width, shown});
    hidden_->setContentSize(part_->size());
    setHeight(line, closedHeight_ + room * openness_);
    scrollTo({0, topOf(line) + backTo_ * (1 - openness_)});
}

void ListPanel::endOpen() {
    endEvery(openingMoves);
    opening_ = false;
    openness_ = 0;
    layOpen();
    markRows();
    if (hidden_) hidden_->remove();
    open_ = 0;
    setScrollEnabled(scrolls_);
    layRows();
}

Widget& addEmptyWidget(const View& panel, std::string_view text, std::string_view more, float down) {
    Widget& around = panel.root();
    Widget& sign = around.add(loadLayout("kongbai_1"));
    sign.setAnchor({0.5f, 1});
    sign.setPosition(around.size().width / 2, around.size().height - down);
    sign.setStick(engine::Stick::Middle, engine::Stick::High);
    const View view(sign);
    view.text("wenzi", text);
    view.text("TextArea", more);
    view.show("TextArea", !more.empty());
    return sign;
}

View addItemsPanel(const View& page) {
    return page.fillWith("yanjiu_xunlian_shengji_1").view("ScrollView_xunlian");
}

ListPanel& placeList(const View& around, std::string_view rowLayout, ListStyle style) {
    Widget& widget = around.root();
    for (const auto& child : widget.children())
        if (dynamic_cast<ListPanel*>(child.get())) {
            child->remove();
            break;
        }
    auto& panel = widget.make<ListPanel>(rowLayout, style);
    panel.setSize(widget.size());
    panel.setStick(engine::Stick::Both, engine::Stick::Both);
    return panel;
}

}  // namespace korvalt
