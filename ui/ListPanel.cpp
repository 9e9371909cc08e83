/*
 * Makes widgets for the rows in view and keeps the view still while items, lengths or the size of
 * the panel change. show() matches old rows with new ones by key, renumbers those that stay and
 * reckons the lines anew. layRows() then removes what is out of view, makes what is missing and
 * places it all; each scroll calls it again. Filling a row may change its length, and the anchor
 * line decides whether the content then grows before or behind the view. live_ must stay sorted by
 * number, and laying_ keeps layRows() from running inside itself.
 */
#include "ui/ListPanel.h"

#include <algorithm>
#include <cmath>
#include <optional>

#include "engine/Button.h"
#include "engine/Column.h"
#include "engine/Label.h"
#include "engine/Painting.h"
#include "host/Protect.h"
#include "ui/EffectFactory.h"

namespace korvalt {
namespace {

// After a flick, a stepwise list goes on as far as the finger would in so many steps, but at most a little
// further than `furthest`.
constexpr float goesOnFor = 15;
constexpr float furthest = 100;
constexpr float comesToRest = 0.25f;

// The name under which moveFrom() starts the repeated step and stepMove() ends it.
constexpr char rowsMove[] = "rows";

}  // namespace

// Makes the row taller by what the wrapped text needs beyond its label: a text of 60 in a label of
// 40 adds 20. To be called while the row is filled, since fill() measures the row right
// afterwards.
void ListRow::growWith(std::string_view label) const {
    auto& text = get<engine::Label>(label);
    text.setWrap(engine::Wrap::Anywhere);
    const float growth = text.textSize().height - text.size().height;
    root().setSize({root().size().width, root().size().height + growth});
}

ListPanel::ListPanel(ListLayout layout, ListStyle style)
    : layout_(std::move(layout)), style_(style), lines_(style.columns, style.gap) {
    setScrollEnabled(true);
    scrolled_ = scrolled().subscribe([this] { layRows(); });
}

// Functions can't be compared, so a layout function is told by `kind`, which List makes from the
// type of the item and that of the function.
bool ListPanel::isLike(const ListLayout& layout, const ListStyle& style) const {
    return layout.kind == layout_.kind && layout.all == layout_.all && style == style_;
}

// --- items ---

void ListPanel::show(Keys keys, std::shared_ptr<const void> items, Fill fill, size_t subject) {
    // With the old keys gone, no row can be recognised below, so nothing is held and the list
    // begins anew.
    if (std::exchange(subject_, subject) != subject) clear();
    // The new number of an old row, or 0 if its item has gone. The head and 0 come back unchanged.
    // The same place is tried first, so that items with equal keys don't all turn into the first
    // of them. If A, B, C becomes B, C, row 3 becomes 2 and row 1 becomes 0.
    const auto now = [&](int number) {
        if (number < 1 || number > count()) return number;
        const size_t key = keys_[static_cast<size_t>(number - 1)];
        if (number <= static_cast<int>(keys.size()) && keys[static_cast<size_t>(number - 1)] == key)
            return number;
        const auto found = std::find(keys.begin(), keys.end(), key);
        return found == keys.end() ? 0 : static_cast<int>(found - keys.begin()) + 1;
    };
    if (open_ > 0 && now(open_) == 0) endOpen();
    // Scrolling calls layRows(), which must not run while rows, keys and lines don't match each
    // other yet.
    const bool laying = std::exchange(laying_, true);

    // Both are asked before anything changes. A list at its very start stays there, so that items
    // added in front come into view instead of pushing it down.
    const bool atStart = !style_.newestLast && here() <= 0;
    const bool atEnd = staysAtEnd();

    // The list holds still at the first row in view that still has the same neighbour behind it.
    const auto stay = staying(now);
    // A single row holds by itself. If rows 1, 2, 3 have become 9, 2, 3, the 9 is passed over,
    // since 2 doesn't come after it, and row 2 holds, with 3 close behind it.
    const auto holds =
        stay.size() == 1
            ? stay.begin()
            : std::adjacent_find(stay.begin(), stay.end(), [this](const auto& row, const auto& next) {
                  return next.first > row.first && next.first - row.first <= static_cast<int>(live_.size());
              });
    // `now` reads the old keys_ and the new keys, so this has to come before either is moved or
    // replaced.
    renumber(now);
    std::optional<Places> before;
    // moveFrom() needs the old lines together with the old offset, which setContent() may change
    // below.
    if (keys != keys_) before = {keys_, lines_, offset()};
    items_ = std::move(items);
    // linesFor() asks for the layouts of the new items_ but compares with the old keys_ and
    // lines_. Hence items_ is set before it and keys_ after it.
    lines_ = linesFor(keys);
    keys_ = std::move(keys);
    fill_ = std::move(fill);
    hideSign();
    if (open_ > 0 && !part_) endOpen();  // the row was removed for another one with the same key

    const bool held = holds != stay.end() && !atStart;
    // An anchor of size() lies behind the last line, so that any growth counts as before the view
    // and the end stays in sight.
    anchor_ = atEnd ? lines_.size() : held ? lines_.lineOf(holds->first) : lines_.lineAt(here());
    // What is added before the view is the way that the holding row has gone: if it started at 100
    // and now starts at 150, that is 50.
    setContent(!held ? 0 : startOf(holds->first) - holds->second);
    if (atEnd)
        scrollAlong(lines_.length());
    else if (stay.empty())
        scrollAlong(0);
    changeLayouts();
    // Over a copy, since filling a row may change live_.
    for (const Live& row : std::vector(live_)) this->fill(row);
    if (open_ > 0) layOpen();
    laying_ = laying;
    layRows(anchor_);
    markRows();
    if (before) moveFrom(*before);
}

// The rows in view that are still there: their new numbers, and where they were. Each takes the place of
// those before it that have gone.
std::vector<std::pair<int, float>> ListPanel::staying(const NewNumber& now) const {
    std::vector<std::pair<int, float>> stay;
    float free = -1;
    for (const Live& row : live_) {
        // If rows start at 0, 50 and 100 and the second has gone, the first is noted with 0 and
        // the third with 50.
        if (free < 0) free = startOf(row.number);
        if (const int number = now(row.number)) stay.emplace_back(number, std::exchange(free, -1.f));
    }
    return stay;
}

void ListPanel::renumber(const NewNumber& now) {
    // Builds live_ again by insertion, to keep it sorted by the new numbers. A row whose item has
    // gone, or whose number another row already has, loses its widget.
    for (Live& row : std::exchange(live_, {})) {
        row.number = now(row.number);
        const auto next =
            std::find_if(live_.begin(), live_.end(), [&](auto& other) { return other.number >= row.number; });
        if (row.number == 0 || (next != live_.end() && next->number == row.number))
            row.widget->remove();
        else
            live_.insert(next, row);
    }
    open_ = now(open_);
    next_ = now(next_);
    revealed_ = {now(revealed_.first), now(revealed_.second)};
    for (int& number : chosen_) number = now(number);
    std::erase(chosen_, 0);
    std::sort(chosen_.begin(), chosen_.end());
}

// Some items may have changed so that they need another layout.
void ListPanel::changeLayouts() {
    for (Live& row : live_) {
        if (!layout_.each || row.layout == layoutOf(row.number)) continue;
        const Live other = build(row.number);
        if (row.number == open_) {
            // The part must leave the old widget before that is removed, or it would go with it.
            other.widget->add(hidden_->detach());
            closedHeight_ = other.widget->size().height;
        }
        row.widget->remove();
        row = other;
        bind(row);
    }
}

void ListPanel::clear() {
    if (open_ > 0) endOpen();
    chosen_.clear();
    revealed_ = {};
    // This takes the head too. The next layRows() makes it again, since linesFor() still gives it
    // a line.
    std::erase_if(live_, [](const Live& live) {
        live.widget->remove();
        return true;
    });
    keys_.clear();
    lines_ = linesFor(keys_);
}

void ListPanel::refresh() {
    // Set before the filling, because setLength() goes by it to decide on which side the content
    // grows.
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
    // The check also keeps out the head, whose number is -1.
    const Live* live = number >= 1 && number <= count() ? find(number) : nullptr;
    return live ? ListRow(*live->widget, number) : ListRow();
}

std::vector<ListRow> ListPanel::rows() const {
    std::vector<ListRow> rows;
    for (const Live& live : live_)
        if (ListLines::isRow(live.number)) rows.emplace_back(*live.widget, live.number);
    return rows;
}

void ListPanel::whenEmpty(std::string_view text, std::string_view more) {
    none_ = {std::string(text), std::string(more)};
    showSign();
}

void ListPanel::tells(Asked& question, std::function<void()> askAgain) {
    // Builds a new sign only when the answer differs from the one last seen. The question is held
    // by reference, so it must outlive the subscription.
    const auto show = [this, &question] {
        if (std::exchange(answer_, question.answer()) != question.answer()) showSign();
    };
    askAgain_ = std::move(askAgain);
    question_ = question.changed.subscribe(show);
    // The question may have been answered before anyone subscribed to it.
    show();
}

// Replaces the sign by one that suits the present answer, just below the head if there is one.
// Whether it can be seen is left to hideSign().
void ListPanel::showSign() {
    if (emptySign_) emptySign_->remove();
    const float down = belowTop + (head_.layout.empty() ? 0 : length(sizeOf(head_.layout)));
    if (answer_ != Answer::Told)
        emptySign_ = addAnswerSign(
            *this, answer_,
            [this] {
                const auto askAgain = askAgain_;  // a copy, since it may call tells()
                askAgain();
            },
            down);
    else
        emptySign_ = addEmptySign(*this, none_.first, none_.second, down);
    hideSign();
}

void ListPanel::hideSign() {
    // Works both ways, showing or hiding. While items_ is null nothing has been shown yet, so the
    // list doesn't claim to be empty unless the answer has something to say.
    const bool isEmpty = keys_.empty() && (items_ || answer_ != Answer::Told);
    if (emptySign_) emptySign_->setVisible(isEmpty);
    // needs() depends on whether the sign is visible.
    roomChanged();
}

void ListPanel::setHead(std::string_view layout, Fill fill) {
    if (head_.layout.empty()) {
        const float head = length(sizeOf(std::string(layout)));
        // A first head gets a line of its own, and a sign that is already there moves down by its
        // length. Heights count upwards, hence the minus.
        lines_.addHead(head);
        if (emptySign_) emptySign_->setPosition(emptySign_->position() - engine::Vec2{0, head});
    }
    head_.fill = std::move(fill);
    if (head_.layout == layout) return refresh(ListLines::head);
    head_.layout = layout;
    // For another layout the old widget goes and layRows() makes a new one. Until fill() has
    // measured that, the line keeps its former length.
    std::erase_if(live_, [](const Live& live) {
        if (live.number == ListLines::head) live.widget->remove();
        return live.number == ListLines::head;
    });
    setContent(0);
    layRows();
}

// --- places ---

void ListPanel::scrollAlong(float place, float seconds) {
    scrollTo(style_.sideways ? engine::Vec2{place, 0} : engine::Vec2{0, place}, seconds);
}

// `before` is how much was added before the place where the list is.
void ListPanel::setContent(float before) {
    const float all = lines_.length();
    if (style_.sideways)
        setContentSize({all, size().height}, {before, 0});
    else
        setContentSize({size().width, all}, {0, before});
}

std::string ListPanel::layoutOf(int number) const {
    return number == ListLines::head ? head_.layout
           : layout_.each            ? layout_.each(items_.get(), number)
                                     : layout_.all;
}

engine::Size ListPanel::sizeOf(const std::string& layout) const {
    // The first request loads the layout just to measure it; later ones are answered from sizes_.
    const auto [size, isNew] = sizes_.try_emplace(layout);
    if (isNew) size->second = loadLayout(layout)->size();
    return size->second;
}

// An item that keeps its number keeps its length. The others are as long as their layout.
ListLines ListPanel::linesFor(const Keys& keys) const {
    ListLines lines(style_.columns, style_.gap);
    const float usual = layout_.each ? 0 : length(sizeOf(layout_.all));
    const int count = static_cast<int>(keys.size());
    // Seven items in three columns make lines of 3, 3 and 1 rows, beginning with the numbers 1, 4
    // and 7. Each line is as long as its longest row.
    for (int first = 1; first <= count; first += style_.columns) {
        const int end = std::min(first + style_.columns, count + 1);
        const auto place = static_cast<size_t>(first - 1);
        float longest = usual;
        if (style_.columns == 1 && place < keys_.size() && keys_[place] == keys[place])
            longest = lines_.lengthOf(lines_.lineOf(first));
        else if (layout_.each)
            for (int number = first; number < end; ++number)
                longest = std::max(longest, length(sizeOf(layoutOf(number))));
        lines.add(longest, end - first);
    }
    // Taken from the old lines, since the head may have grown beyond its layout when it was
    // filled.
    if (!head_.layout.empty()) lines.addHead(lines_.lengthOf(0));
    return lines;
}

float ListPanel::needs() const {
    if (emptySign_ && emptySign_->visible()) return size().height - emptySign_->frame().y;
    // What an open row adds is left out: with lines of 640 in all, and a row that has grown from
    // 40 to 240, the list needs 440.
    const float grown = open_ > 0 ? lines_.lengthOf(lines_.lineOf(open_)) - closedHeight_ : 0;
    return lines_.length() - grown;
}

ListPanel::OpenRow ListPanel::openRow() const {
    return open_ > 0 && part_ ? OpenRow{closedHeight_ + part_->size().height, openness_} : OpenRow();
}

int ListPanel::fits() const {
    // This is asked of an empty list too; a layout function that came through List then gets a
    // default item.
    const float row = length(sizeOf(layoutOf(1))) + style_.gap;
    // The painting that may stand below it in a column gives way to more rows.
    const auto* place = dynamic_cast<const Widget*>(parent());
    const auto* column = place ? dynamic_cast<const engine::Column*>(place->parent()) : nullptr;
    const float room = column && !style_.sideways ? column->roomFor(*place) : length(size());
    // The last line needs no gap behind it, so one gap is added to the room: rows of 60 with gaps
    // of 10 fit four times into 270, as 280 / 70. At least one line is always counted.
    return std::max(1, static_cast<int>((room + style_.gap) / row)) * style_.columns;
}

void ListPanel::setLength(int line, float length) {
    const float growth = length - lines_.lengthOf(line);
    if (std::abs(growth) < 0.01f) return;
    lines_.setLength(line, length);
    // Growth before the anchor is added in front of the view, so that what the player sees stays
    // put. Growth of the anchor itself, or behind it, only pushes away what follows.
    setContent(line < anchor_ ? growth : 0);
}

// An empty list counts as being at its end, so that its first items are shown from the bottom.
// While a finger drags it, the list isn't pulled away. That the last of live_ is the one furthest
// down follows from its order.
bool ListPanel::staysAtEnd() const {
    return style_.newestLast && !isDragged() &&
           (keys_.empty() || live_.empty() || live_.back().number >= count());
}

void ListPanel::setSize(engine::Size size) {
    // Asked before the new size changes which rows are in view.
    const bool atEnd = staysAtEnd();
    ScrollView::setSize(size);
    if (open_ > 0) layOpen();
    layRows();
    if (atEnd) scrollAlong(lines_.length());
    // Repeats the last reveal() for the new size. After a touch or a turn of the wheel, revealed_
    // is zero and reveal() returns at once.
    reveal(revealed_.second, 0, revealed_.first);
    resized_.emit();
}

void ListPanel::reveal(int number, float seconds, int first) {
    if (number < 1 || number > count() || open_ > 0) return;
    if (first < 1 || first > number) first = number;
    revealed_ = {first, number};
    // While the row was out of sight, its item may have got a longer layout.
    if (layout_.each && !find(number))
        setLength(lines_.lineOf(number),
                  std::max(lines_.lengthOf(lines_.lineOf(number)), length(sizeOf(layoutOf(number)))));
    // Twice, since the row may turn out longer than expected when it is made.
    for (int i = 0; i < 2; ++i) {
        const int line = lines_.lineOf(number);
        const float start = lines_.startOf(lines_.lineOf(first)),
                    end = lines_.startOf(line) + lines_.lengthOf(line);
        // Without this, the scrolling would lay the rows around another anchor; layRows(line)
        // below does it around the wanted row.
        const bool laying = std::exchange(laying_, true);
        // In a view of 300 that stands at 0, a row from 400 to 450 gives 150, so that its end just
        // fits. From 500 the same row gives 400, its start. If the rows are longer than the view,
        // the start wins.
        const float aim = std::min(std::max(here(), end - length(size())), start);
        if (aim != here()) scrollAlong(aim, seconds);
        laying_ = laying;
        layRows(line);
    }
}

void ListPanel::setScrollEnabled(bool enabled) {
    // Kept apart from the direction, which is None while a row is open, whatever was asked for.
    scrolls_ = enabled;
    setDirection(!enabled || open_ > 0 ? Direction::None
                 : style_.sideways     ? Direction::Horizontal
                                       : Direction::Vertical);
    setBar(open_ == 0);
}

void ListPanel::touched(engine::TouchKind kind, const engine::Touch& touch) {
    if (kind == engine::TouchKind::Down) {
        // letGo() compares with this to tell a tap from a drag, and which way the drag went.
        grabbedAt_ = here();
        revealed_ = {};
    }
    ScrollView::touched(kind, touch);
}

bool ListPanel::wheeled(float notches) {
    revealed_ = {};
    return ScrollView::wheeled(notches);
}

// Decides where the list rests after a drag. If the first line is in view it goes back to the
// start, and if the last one is, on to the end, unless the drag went the other way. In between it
// follows the speed: at 4 a step it aims 60 further, but at most 100 beyond the end of the last
// line in view, or 100 back.
void ListPanel::letGo(engine::Fling& across, engine::Fling& down) {
    if (!style_.stepwise && !style_.newestLast) return ScrollView::letGo(across, down);
    engine::Fling& along = style_.sideways ? across : down;
    (style_.sideways ? down : across).letGo();
    const float here = this->here(), end = here + length(size()), aim = here + goesOnFor * along.speed();
    const int last = lines_.lineAt(end);
    const bool seesStart = lines_.lineAt(here) == 0, seesEnd = last == lines_.size() - 1;
    float rest;
    if (here == grabbedAt_)
        rest = here;  // a tap moves nothing
    else if (seesStart && seesEnd)
        rest = aim;
    else if (seesStart)
        rest = 0;
    else if (seesEnd)
        rest = here > grabbedAt_ ? lines_.length() : std::max(aim, here);
    else
        rest = std::clamp(aim, here - furthest,
                          here + furthest + lines_.startOf(last) + lines_.lengthOf(last) - end);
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
    const int first = lines_.lineAt(here()), last = lines_.lineAt(here() + length(size()));
    const int before = live_.empty() ? first : lines_.lineOf(live_.front().number);
    return before <= last ? std::max(before, first) : first;
}

void ListPanel::layRows() { layRows(anchor()); }

void ListPanel::layRows(int anchor) {
    // Making or filling a row can scroll the list and so lead back here. The inner call may return
    // at once, because nextRow() reads the place afresh in each round of the outer one.
    if (std::exchange(laying_, true)) return;
    anchor_ = anchor;
    // One by one, since each may turn out longer or shorter than expected.
    while (const int number = nextRow()) make(number);
    // Only now, since each row made may have shifted the lines behind it.
    for (const Live& live : live_) place(live);
    lead();
    laying_ = false;
}

void ListPanel::lead() {
    if (leading_.empty()) return;
    std::vector<std::pair<int, engine::Button*>> buttons;
    for (const ListRow& row : rows())
        if (auto* button = dynamic_cast<engine::Button*>(row.find(leading_)))
            buttons.emplace_back(row.number, button);
    const auto first = std::ranges::find_if(
        buttons, [](const auto& each) { return each.second->visible() && each.second->enabled(); });
    const int now = first == buttons.end() ? 0 : first->first;
    const bool isOutOfSight = next_ > 0 && next_ <= count() && !find(next_);
    // A leading row that has scrolled out of sight keeps its rank until an enabled one before it
    // turns up. If next_ is 2 and the first enabled button in view is in row 6, none in view
    // becomes primary.
    if (!isOutOfSight || (now > 0 && now < next_)) next_ = now;
    for (const auto& [number, button] : buttons)
        button->setSkin(number == next_ ? "btn_primary" : "btn_secondary");
}

// Removes the rows that are out of sight, and returns the number of a row that is missing, or 0. Of several,
// it is the one that is nearest to the anchor.
int ListPanel::nextRow() {
    const int first = lines_.lineAt(here()), last = lines_.lineAt(here() + length(size()));
    std::erase_if(live_, [&](const Live& live) {
        const int line = lines_.lineOf(live.number);
        if (line >= first && line <= last) return false;
        live.widget->remove();
        return true;
    });
    int next = 0;
    // lineAt() gives 0 even when there are no lines, so the size is checked as well.
    for (int line = first; line <= last && line < lines_.size(); ++line) {
        if (next != 0 && std::abs(line - anchor_) >= std::abs(lines_.lineOf(next) - anchor_)) continue;
        const auto [low, high] = lines_.numbersIn(line);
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
    // It has to be in live_ before it is filled, since fill() passes over a row that it can't find
    // there.
    live_.insert(next, live);
    bind(live);
    fill(live);
    markRows();
}

ListPanel::Live ListPanel::build(int number) {
    std::string layout = layoutOf(number);
    Widget& widget = content().add(loadLayout(layout));
    // place() reckons with the middle of the widget.
    widget.setAnchor({0.5f, 0.5f});
    return {number, std::move(layout), widget};
}

void ListPanel::fill(Live live) {
    // Looks the row up again by widget and number, because the function that fills it may show
    // other items and rebuild live_, and no earlier pointer into that would hold.
    const auto still = [&] {
        const auto found = std::find_if(live_.begin(), live_.end(),
                                        [&](auto& other) { return other.widget == live.widget; });
        return found != live_.end() && found->number == live.number ? &*found : nullptr;
    };
    Live* current = still();
    if (!current) return;  // filling another row has changed the list
    // Taken back before the call, so that a refresh from within it doesn't find the row new once
    // more.
    const bool isNew = std::exchange(current->isNew, false);
    // A copy, for the same reason.
    const Fill fill = live.number == ListLines::head ? head_.fill : fill_;
    host::protect(
        [&] {
            fill({*live.widget, ListLines::isRow(live.number) ? live.number : 0, isNew});
        },
        "Filling a row of ", live.layout);
    // The row may have gone, or got another number, while it was filled; its length would then be
    // given to the wrong line.
    if (!still()) return;
    // An open row is longer than its own layout, so its length isn't set here. With several
    // columns one row can't set it either, since its neighbours share the line.
    if (live.number == open_)
        tellPart();
    else if (style_.columns == 1 || !ListLines::isRow(live.number))
        setLength(lines_.lineOf(live.number), length(live.widget->size()));
}

// The upper left corner of a row in the content, to the right and downwards.
engine::Vec2 ListPanel::placeOf(int number, engine::Size size, const ListLines& lines) const {
    // The columns stand centred as a block: three of 100 with gaps of 10 in a breadth of 340 have
    // a pitch of 110 and begin at 10, 120 and 230, which leaves 10 on either side.
    const float pitch = breadth(size) + style_.gap, room = breadth(this->size()) + style_.gap;
    const int columns = ListLines::isRow(number) ? style_.columns : 1;
    const float along = lines.startOf(lines.lineOf(number));
    const float across =
        (room - pitch * static_cast<float>(columns)) / 2 + pitch * static_cast<float>(lines.columnOf(number));
    return style_.sideways ? engine::Vec2{along, across} : engine::Vec2{across, along};
}

void ListPanel::place(const Live& live) const {
    const engine::Size size = live.widget->size();
    // moving_ falls from 1 to 0, and its square makes the row slow down as it arrives: at 0.5 a
    // quarter of the way is left.
    const engine::Vec2 corner = placeOf(live.number, size, lines_) + live.from * (moving_ * moving_);
    // Corners count downwards, positions upwards and to the middle. A row of 100 by 40 with its
    // corner at 0, 60 in a content 500 high is put at 50, 420.
    live.widget->setPosition(corner.x + size.width / 2, contentSize().height - corner.y - size.height / 2);
}

void ListPanel::moveFrom(const Places& before) {
    for (Live& live : live_) {
        if (!ListLines::isRow(live.number)) continue;
        // Searched among all old keys, not just the rows that had widgets, so that a row coming
        // into view moves in from where it would have stood.
        const auto was =
            std::find(before.keys.begin(), before.keys.end(), keys_[static_cast<size_t>(live.number - 1)]);
        if (was == before.keys.end()) {
            if (style_.moves) EffectFactory::zoomIn(*live.widget);
            continue;
        }
        const int number = static_cast<int>(was - before.keys.begin()) + 1;
        // The difference as seen on the screen, hence less the offset of then and of now.
        const engine::Vec2 way = (placeOf(number, live.widget->size(), before.lines) - before.offset) -
                                 (placeOf(live.number, live.widget->size(), lines_) - offset());
        if (way.length() > 1) live.widget->comeAnew();
        // What is left of a move still under way is added, so that the row goes on from where it
        // is seen: 80 at a moving_ of 0.5 leaves 20, and a new way of 50 makes it 70.
        if (style_.moves) live.from = live.from * (moving_ * moving_) + way;
    }
    if (!style_.moves) return;
    moving_ = 1;
    every([this] { stepMove(); }, 0, rowsMove);
    for (const Live& live : live_) place(live);
}

void ListPanel::stepMove() {
    moving_ = std::max(0.f, moving_ - movingStep);
    for (Live& live : live_) {
        place(live);
        if (live.from.length() > 1) live.widget->comeAnew();
        if (moving_ == 0) live.from = {};
    }
    if (moving_ == 0) endEvery(rowsMove);
}

// Returns the place for the list, which can be handed on to placeList(). With no picture the
// painting is removed.
View addItemsPanel(const View& page, std::string_view picture) {
    const View column = page.fillWith("yanjiu_xunlian_shengji_1");
    auto& painting = column.get<engine::Painting>("view");
    if (picture.empty())
        painting.remove();
    else
        painting.setPicture(picture);
    return column.view("ScrollView_xunlian");
}

// Keeps one list to a widget. If there is a like one, it is returned as it is, with its rows, its
// place and what is chosen; an unlike one is replaced and all that is lost.
ListPanel& placeList(const View& around, ListLayout layout, ListStyle style) {
    Widget& widget = around.root();
    for (const auto& child : widget.children())
        if (auto* former = dynamic_cast<ListPanel*>(child.get())) {
            if (former->isLike(layout, style)) return *former;
            former->remove();
            // Removing a child may change the children that the loop runs over, so it must not go
            // on.
            break;
        }
    auto& panel = widget.make<ListPanel>(std::move(layout), style);
    panel.setSize(widget.size());
    panel.setStick(engine::Stick::Both, engine::Stick::Both);
    return panel;
}

}  // namespace korvalt
