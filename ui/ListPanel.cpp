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

constexpr float movingStep = 1 / (0.3f * 60);
constexpr char partMoves[] = "part", rowsMove[] = "rows";

}  // namespace

void ListRow::growWith(std::string_view label) const {
    auto& text = get<engine::Label>(label);
    text.setShrinks(1);
    const float growth = text.textSize().height - text.size().height;
    root().setSize({root().size().width, root().size().height + growth});
}

ListPanel::ListPanel(ListLayout layout, ListStyle style) : layout_(std::move(layout)), style_(style) {
    setScrollEnabled(true);
    scrolled_ = scrolled().subscribe([this] { layRows(); });
}

bool ListPanel::isLike(const ListLayout& layout, const ListStyle& style) const {
    return layout.kind == layout_.kind && layout.all == layout_.all && style == style_;
}

// --- items ---

void ListPanel::show(Keys keys, std::shared_ptr<const void> items, Fill fill, size_t subject) {
    if (std::exchange(subject_, subject) != subject) clear();
    const auto now = [&](int number) {
        if (number < 1 || number > count()) return number;
        const size_t key = keys_[static_cast<size_t>(number - 1)];
        if (number <= static_cast<int>(keys.size()) && keys[static_cast<size_t>(number - 1)] == key)
            return number;
        const auto found = std::find(keys.begin(), keys.end(), key);
        return found == keys.end() ? 0 : static_cast<int>(found - keys.begin()) + 1;
    };
    if (open_ > 0 && now(open_) == 0) endOpen();
    const bool laying = std::exchange(laying_, true);

    const bool atStart = !style_.newestLast && here() <= 0;
    const bool atEnd = style_.newestLast && !isDragged() &&
                       (keys_.empty() || live_.empty() || live_.back().number >= count());

    // The rows in view that are still there, and where each was. It takes the place of those before it that
    // aren't.
    std::vector<std::pair<int, float>> stay;
    float free = -1;
    for (const Live& row : live_) {
        if (row.number == footNumber) break;
        if (free < 0) free = startOf(lineOf(row.number));
        if (const int number = now(row.number)) stay.emplace_back(number, std::exchange(free, -1.f));
    }
    // What the player sees is held by the first of them that hasn't left its neighbour for another place.
    const auto holds =
        stay.size() == 1
            ? stay.begin()
            : std::adjacent_find(stay.begin(), stay.end(), [this](const auto& row, const auto& next) {
                  return next.first > row.first && next.first - row.first <= static_cast<int>(live_.size());
              });

    std::vector<Live> live;
    for (Live& row : std::exchange(live_, {})) {
        row.number = now(row.number);
        const auto next =
            std::find_if(live.begin(), live.end(), [&](auto& other) { return other.number >= row.number; });
        if (row.number == 0 || (next != live.end() && next->number == row.number))
            row.widget->remove();
        else
            live.insert(next, row);
    }
    open_ = now(open_);
    for (int& number : chosen_) number = now(number);
    std::erase(chosen_, 0);
    std::sort(chosen_.begin(), chosen_.end());

    Places before;
    if (style_.moves) before = {keys_, starts_, offset()};
    items_ = std::move(items);
    starts_ = startsFor(keys);
    live_ = std::move(live);
    keys_ = std::move(keys);
    fill_ = std::move(fill);
    if (emptySign_) emptySign_->setVisible(keys_.empty());
    if (open_ > 0 && !part_) endOpen();  // it went in favour of another with the same key

    const bool held = holds != stay.end();
    anchor_ = atEnd ? lines() : held ? lineOf(holds->first) : lineAt(here());
    setContent(atStart || !held ? 0 : startOf(lineOf(holds->first)) - holds->second);
    if (atEnd)
        scrollAlong(starts_.back());
    else if (stay.empty())
        scrollAlong(0);
    for (Live& row : live_)
        if (layout_.each && row.layout != layoutOf(row.number)) {
            const Live other = build(row.number);
            if (row.number == open_) {
                other.widget->add(hidden_->detach());
                closedHeight_ = other.widget->size().height;
            }
            row.widget->remove();
            row = other;
            bind(row);
        }
    for (const Live& row : std::vector(live_)) this->fill(row);
    if (open_ > 0) layOpen();
    laying_ = laying;
    layRows(anchor_);
    markRows();
    if (style_.moves) moveFrom(before);
}

void ListPanel::clear() {
    if (open_ > 0) endOpen();
    chosen_.clear();
    std::erase_if(live_, [](const Live& live) {
        live.widget->remove();
        return true;
    });
    keys_.clear();
    starts_ = startsFor(keys_);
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
    const Live* live = number >= 1 && number <= count() ? find(number) : nullptr;
    return live ? ListRow(*live->widget, number) : ListRow();
}

std::vector<ListRow> ListPanel::rows() const {
    std::vector<ListRow> rows;
    for (const Live& live : live_)
        if (live.number != headNumber && live.number != footNumber)
            rows.emplace_back(*live.widget, live.number);
    return rows;
}

void ListPanel::whenEmpty(std::string_view text, std::string_view more) {
    if (emptySign_) emptySign_->remove();
    emptySign_ = addEmptyWidget(*this, text, more);
    emptySign_->setVisible(items_ && keys_.empty());
}

void ListPanel::setEnd(End& end, int number, std::string_view layout, Fill fill) {
    if (end.layout.empty()) {
        // A line more, before or behind all others.
        const float more = length(sizeOf(std::string(layout))) + style_.gap;
        if (number == headNumber) {
            for (float& start : starts_) start += more;
            starts_.insert(starts_.begin(), 0);
        } else {
            starts_.push_back(starts_.back() + more);
        }
    } else if (const Live* live = find(number)) {
        live->widget->remove();
        std::erase_if(live_, [number](const Live& live) { return live.number == number; });
    }
    end = {std::string(layout), std::move(fill)};
    setContent(0);
    layRows();
}

// --- places ---

void ListPanel::scrollAlong(float place, float seconds) {
    scrollTo(style_.sideways ? engine::Vec2{place, 0} : engine::Vec2{0, place}, seconds);
}

// So much of what is new lies before the place where the list is.
void ListPanel::setContent(float before) {
    const float all = starts_.back() - style_.gap;
    if (style_.sideways)
        setContentSize({all, size().height}, {before, 0});
    else
        setContentSize({size().width, all}, {0, before});
}

int ListPanel::lineOf(int number) const {
    if (number == headNumber) return 0;
    if (number == footNumber) return lines() - 1;
    return (number - 1) / style_.columns + (head_.layout.empty() ? 0 : 1);
}

int ListPanel::lineAt(float place) const {
    const auto beyond = std::upper_bound(starts_.begin(), starts_.end(), place);
    return std::clamp(static_cast<int>(beyond - starts_.begin()) - 1, 0, std::max(0, lines() - 1));
}

// The first and the last one.
std::pair<int, int> ListPanel::numbersIn(int line) const {
    if (!head_.layout.empty() && line == 0) return {headNumber, headNumber};
    if (!foot_.layout.empty() && line == lines() - 1) return {footNumber, footNumber};
    const int before = (line - (head_.layout.empty() ? 0 : 1)) * style_.columns;
    return {before + 1, std::min(before + style_.columns, count())};
}

std::string ListPanel::layoutOf(int number) const {
    return number == headNumber   ? head_.layout
           : number == footNumber ? foot_.layout
           : layout_.each         ? layout_.each(items_.get(), number)
                                  : layout_.all;
}

engine::Size ListPanel::sizeOf(const std::string& layout) const {
    const auto [size, isNew] = sizes_.try_emplace(layout);
    if (isNew) size->second = loadLayout(layout)->size();
    return size->second;
}

// Where the same item stays, its length does; the others are as long as in their layout.
std::vector<float> ListPanel::startsFor(const Keys& keys) const {
    std::vector<float> starts{0};
    const auto add = [&](float length) { starts.push_back(starts.back() + length + style_.gap); };
    const float usual = layout_.each ? 0 : length(sizeOf(layout_.all));
    const int columns = style_.columns, count = static_cast<int>(keys.size());
    if (!head_.layout.empty()) add(lengthOf(0));
    for (int first = 1; first <= count; first += columns) {
        const auto place = static_cast<size_t>(first - 1);
        if (columns == 1 && place < keys_.size() && keys_[place] == keys[place]) {
            add(lengthOf(lineOf(first)));
            continue;
        }
        float longest = usual;
        for (int number = first; layout_.each && number < std::min(first + columns, count + 1); ++number)
            longest = std::max(longest, length(sizeOf(layoutOf(number))));
        add(longest);
    }
    if (!foot_.layout.empty()) add(lengthOf(lines() - 1));
    return starts;
}

int ListPanel::fits() const {
    if (layout_.each && count() == 0) return style_.columns;
    const float row = length(sizeOf(layoutOf(1))) + style_.gap;
    return std::max(1, static_cast<int>(std::lround(length(size()) / row))) * style_.columns;
}

void ListPanel::setLength(int line, float length) {
    const float growth = length - lengthOf(line);
    if (std::abs(growth) < 0.01f) return;
    for (auto start = starts_.begin() + line + 1; start != starts_.end(); ++start) *start += growth;
    setContent(line < anchor_ ? growth : 0);
}

void ListPanel::setSize(engine::Size size) {
    ScrollView::setSize(size);
    if (open_ > 0) layOpen();
    layRows();
}

void ListPanel::reveal(int number, float seconds) {
    if (number < 1 || number > count() || open_ > 0) return;
    // Twice, since the row may turn out longer than expected when it is made.
    for (int i = 0; i < 2; ++i) {
        const float start = startOf(lineOf(number)), end = start + lengthOf(lineOf(number));
        const bool laying = std::exchange(laying_, true);
        scrollAlong(std::min(std::max(here(), end - length(size())), start), seconds);
        laying_ = laying;
        layRows(lineOf(number));
    }
}

void ListPanel::setScrollEnabled(bool enabled) {
    scrolls_ = enabled;
    setDirection(!enabled || open_ > 0 ? Direction::None
                 : style_.sideways     ? Direction::Horizontal
                                       : Direction::Vertical);
    setBar(open_ == 0);
}

void ListPanel::touched(engine::TouchKind kind, const engine::Touch& touch) {
    if (kind == engine::TouchKind::Down) grabbedAt_ = here();
    ScrollView::touched(kind, touch);
}

void ListPanel::letGo(engine::Fling& across, engine::Fling& down) {
    engine::Fling& along = style_.sideways ? across : down;
    (style_.sideways ? down : across).letGo();
    const float here = this->here(), end = here + length(size()), aim = here + goesOnFor * along.speed();
    const int last = lineAt(end);
    const bool seesStart = lineAt(here) == 0, seesEnd = last == lines() - 1;
    float rest;
    if (seesStart && seesEnd)
        rest = aim;
    else if (seesStart)
        rest = 0;
    else if (seesEnd)
        rest = here > grabbedAt_ ? starts_.back() : std::max(aim, here);
    else
        rest = std::clamp(aim, here - furthest, here + furthest + startOf(last) + lengthOf(last) - end);
    along.glide(rest, rest == here ? 0 : comesToRest);
}

// --- rows ---

const ListPanel::Live* ListPanel::find(int number) const {
    const auto found =
        std::find_if(live_.begin(), live_.end(), [&](auto& live) { return live.number == number; });
    return found == live_.end() ? nullptr : &*found;
}

// The first line that was seen before and still is, else the first one now.
int ListPanel::anchor() const {
    const int first = lineAt(here()), last = lineAt(here() + length(size()));
    const int before = live_.empty() ? first : lineOf(live_.front().number);
    return before <= last ? std::max(before, first) : first;
}

void ListPanel::layRows() { layRows(anchor()); }

void ListPanel::layRows(int anchor) {
    if (std::exchange(laying_, true)) return;
    anchor_ = anchor;
    // One by one, since each may turn out longer or shorter than expected.
    while (const int number = nextRow()) make(number);
    for (const Live& live : live_) place(live);
    laying_ = false;
}

// Takes away what is out of sight, and tells which row is missing: of several, the nearest to the anchor.
int ListPanel::nextRow() {
    const int first = lineAt(here()), last = lineAt(here() + length(size()));
    std::erase_if(live_, [&](const Live& live) {
        const int line = lineOf(live.number);
        if (line >= first && line <= last) return false;
        live.widget->remove();
        return true;
    });
    int next = 0;
    for (int line = first; line <= last && line < lines(); ++line) {
        if (next != 0 && std::abs(line - anchor_) >= std::abs(lineOf(next) - anchor_)) continue;
        const auto [low, high] = numbersIn(line);
        for (int number = low; number <= high; ++number)
            if (!find(number)) {
                next = number;
                break;
            }
    }
    return next;
}

void ListPanel::make(int number) {
    const Live live = build(number);
    const auto next =
        std::find_if(live_.begin(), live_.end(), [&](auto& other) { return other.number > number; });
    live_.insert(next, live);
    bind(live);
    fill(live);
}

ListPanel::Live ListPanel::build(int number) {
    std::string layout = layoutOf(number);
    Widget& widget = content().add(loadLayout(layout));
    widget.setAnchor({0, 0});
    return {number, std::move(layout), widget};
}

void ListPanel::fill(Live live) {
    const auto still = [&] {
        const auto found = std::find_if(live_.begin(), live_.end(),
                                        [&](auto& other) { return other.widget == live.widget; });
        return found != live_.end() && found->number == live.number ? &*found : nullptr;
    };
    Live* current = still();
    if (!current) return;  // filling another row has changed the list
    const bool isNew = std::exchange(current->isNew, false);
    // A copy, for the same reason.
    const Fill fill = live.number == headNumber   ? head_.fill
                      : live.number == footNumber ? foot_.fill
                                                  : fill_;
    host::protect([&] { fill({*live.widget, live.number, isNew}); }, "Filling a row of ", live.layout);
    if (!still()) return;
    if (live.number == open_)
        tellPart();
    else if (style_.columns == 1 || live.number == headNumber || live.number == footNumber)
        setLength(lineOf(live.number), length(live.widget->size()));
}

// The upper left corner of a row in the content, to the right and downwards.
engine::Vec2 ListPanel::placeOf(int number, engine::Size size, const std::vector<float>& starts) const {
    const float along = starts[std::min(static_cast<size_t>(lineOf(number)), starts.size() - 1)];
    const int columns = number == headNumber || number == footNumber ? 1 : style_.columns;
    const float pitch = breadth(size) + style_.gap, room = breadth(this->size());
    const float across = (room - pitch * static_cast<float>(columns) + style_.gap) / 2 +
                         pitch * static_cast<float>((number - 1) % columns);
    return style_.sideways ? engine::Vec2{along, across} : engine::Vec2{across, along};
}

void ListPanel::place(const Live& live) const {
    const engine::Size size = live.widget->size();
    engine::Vec2 at = placeOf(live.number, size, starts_) + live.from * (moving_ * moving_);
    if (live.grows) {
        const float missing = moving_ * moving_;
        live.widget->setScale(1 - missing);
        at = at + engine::Vec2{size.width, size.height} * (missing / 2);
        live.widget->setPosition(at.x, contentSize().height - at.y - size.height * (1 - missing));
        return;
    }
    live.widget->setPosition(at.x, contentSize().height - at.y - size.height);
}

void ListPanel::moveFrom(const Places& before) {
    if (before.keys == keys_) return;
    for (Live& live : live_) {
        if (live.number == headNumber || live.number == footNumber) continue;
        const auto was = std::find(before.keys.begin(), before.keys.end(),
                                   keys_[static_cast<size_t>(live.number - 1)]);
        live.grows = was == before.keys.end();
        if (live.grows) continue;
        const int number = static_cast<int>(was - before.keys.begin()) + 1;
        live.from = live.from * (moving_ * moving_) +
                    (placeOf(number, live.widget->size(), before.starts) - before.offset) -
                    (placeOf(live.number, live.widget->size(), starts_) - offset());
    }
    moving_ = 1;
    every([this] { stepMove(); }, 0, rowsMove);
    for (const Live& live : live_) place(live);
}

void ListPanel::stepMove() {
    moving_ = std::max(0.f, moving_ - movingStep);
    for (Live& live : live_) {
        place(live);
        if (moving_ == 0) live.from = {}, live.grows = false;
    }
    if (moving_ == 0) endEvery(rowsMove);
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
    if (!onToggle && style_.choices > 1) {
        const bool isChosen = std::ranges::count(chosen_, number) > 0;
        const bool tooMany = !isChosen && static_cast<int>(chosen_.size()) >= style_.choices;
        choose(number, !isChosen);
        if (tooMany) return tooMany_ ? std::function(tooMany_)() : void();
    } else if (!onToggle) {
        choose(number);
    }
    if (!onToggle && tap_) return std::function(tap_)(number);
    const bool moves = open_ > 0 && openness_ > 0 && openness_ < 1;
    const bool opens = !partLayout_.empty() && (toggle_.empty() || View(*row).get(toggle_).enabled());
    if (!moves && opens) opened() == number ? close() : void(open(number));
    markRows();
}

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
        if (partLayout_.empty() || toggle_.empty()) continue;
        Widget& toggle = View(*live.widget).get(toggle_);
        if (auto* box = dynamic_cast<engine::CheckBox*>(&toggle))
            box->setSelected(marked);
        else if (live.number == open_)
            toggle.setRotation(180 * openness_);
    }
}

// --- rows that open ---

void ListPanel::setPart(std::string_view toggle, std::string_view layout, FillPart fill) {
    toggle_ = toggle;
    partLayout_ = layout;
    fillPart_ = std::move(fill);
    for (const Live& live : live_) bind(live);
}

bool ListPanel::open(int number) {
    if (open_ > 0 || partLayout_.empty() || style_.sideways || number < 1 || number > count()) return false;
    reveal(number, 0);
    open_ = number;
    opening_ = true;
    backTo_ = here() - startOf(lineOf(number));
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
    const int line = lineOf(open_);
    const float room = std::max(0.f, size().height - closedHeight_);
    const float shown = std::min(part_->size().height, room) * openness_;
    const float width = live->widget->size().width;
    live->widget->setSize({width, closedHeight_ + shown});
    hidden_->setSize({width, shown});
    hidden_->setContentSize(part_->size());
    setLength(line, closedHeight_ + room * openness_);
    scrollTo({0, startOf(line) + backTo_ * (1 - openness_)});
}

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

ListPanel& placeList(const View& around, ListLayout layout, ListStyle style) {
    Widget& widget = around.root();
    for (const auto& child : widget.children())
        if (auto* former = dynamic_cast<ListPanel*>(child.get())) {
            if (former->isLike(layout, style)) return *former;
            former->remove();
            break;
        }
    auto& panel = widget.make<ListPanel>(std::move(layout), style);
    panel.setSize(widget.size());
    panel.setStick(engine::Stick::Both, engine::Stick::Both);
    return panel;
}

}  // namespace korvalt
