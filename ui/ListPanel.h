#pragma once

#include <functional>
#include <map>
#include <memory>
#include <string>
#include <typeindex>
#include <utility>
#include <vector>

#include "engine/ScrollView.h"
#include "engine/Signal.h"
#include "ui/Answer.h"
#include "ui/ListLines.h"
#include "ui/View.h"

namespace korvalt {

// A row on the screen, with the number of its item, from 1.
struct ListRow : View {
    ListRow() = default;
    ListRow(Widget& root, int number, bool isNew = false) : View(root), number(number), isNew(isNew) {}

    // Makes the row as high as this text needs. In its layout the label has stretch=height, like whatever
    // else grows with it.
    void growWith(std::string_view label) const;

    int number = 0;
    bool isNew = false;  // filled for the first time; later calls bring news
};

struct ListStyle {
    int columns = 1;  // how many rows stand side by side; in a sideways list, one below the other
    float gap = 9;    // between rows, and between columns
    // As in a chat: the list begins at its end, and stays there when something is added, unless the player
    // has scrolled back.
    bool newestLast = false;
    bool sideways = false;
    // For rows that are looked through one by one: a flick only leads a little further, and while the first
    // row is in view, the list returns to its top. Chats do the same.
    bool stepwise = false;
    int choices = 1;     // how many rows can be chosen at once
    bool moves = false;  // when rows come or go, the others move to their new places, and new ones grow

    bool operator==(const ListStyle&) const = default;
};

// The layout of all rows, or what tells it for each. While there are no items, it tells the usual one.
struct ListLayout {
    std::type_index kind;  // of the items
    std::string all;
    std::function<std::string(const void* items, int number)> each;
};

// The widget behind a List: it knows no items, only their numbers. Only the rows that can be seen exist. Each
// is built anew from its layout, which costs no more than setting its texts, so that nothing of another item
// shows through.
class ListPanel : public engine::ScrollView {
public:
    using Fill = std::function<void(ListRow)>;
    using News = std::function<void(int number)>;
    using FillPart = std::function<News(ListRow)>;
    // The keys of all items, which tell them from each other.
    using Keys = std::vector<size_t>;

    ListPanel(ListLayout layout, ListStyle style);

    const char* kind() const override { return "List"; }
    bool isLike(const ListLayout& layout, const ListStyle& style) const;

    // What the player sees stays where it is, as long as any of it is still there and it is the same subject.
    void show(Keys keys, std::shared_ptr<const void> items, Fill fill, size_t subject);
    const std::shared_ptr<const void>& items() const { return items_; }
    int count() const { return static_cast<int>(keys_.size()); }
    // How many rows fit. While there are none, they count as those of an item that says nothing.
    int fits() const;
    float needs() const override;
    OpenRow openRow() const override;

    void refresh();
    void refresh(int number);
    ListRow row(int number) const;
    std::vector<ListRow> rows() const;
    void reveal(int number, float seconds, int first = 0);

    void setHead(std::string_view layout, Fill fill);

    void onTap(std::function<void(int number)> handler);
    void onTooMany(std::function<void()> handler) { tooMany_ = std::move(handler); }
    // Chooses a row, or takes the choice back. A number without a row takes back all choices.
    void choose(int number, bool chosen = true);
    const std::vector<int>& chosen() const { return chosen_; }

    void leadBy(std::string_view button) { leading_ = button; }
    void setScrollEnabled(bool enabled);

    void setPart(std::string_view toggle, std::string_view layout, FillPart fill);
    bool open(int number);
    void close();
    int opened() const { return opening_ ? open_ : 0; }
    void onToggle(std::function<void()> handler) { toggled_ = std::move(handler); }

    void whenEmpty(std::string_view text, std::string_view more);
    void tells(Asked& question, std::function<void()> askAgain);

    void setSize(engine::Size size) override;
    engine::Signal<>& resized() { return resized_; }
    void touched(engine::TouchKind kind, const engine::Touch& touch) override;
    bool wheeled(float notches) override;

protected:
    void letGo(engine::Fling& across, engine::Fling& down) override;

private:
    using NewNumber = std::function<int(int number)>;  // 0 for what has gone

    // The part of a movement that is done in each step.
    static constexpr float movingStep = 1 / (0.3f * 60);

    struct Head {
        std::string layout;
        Fill fill;
    };
    struct Live {
        int number;
        std::string layout;
        engine::Handle<Widget> widget;
        bool isNew = true;
        engine::Vec2 from = {};  // where it began to move, seen from its place
    };
    // Where each row was, to move it from there.
    struct Places {
        Keys keys;
        ListLines lines;
        engine::Vec2 offset;
    };

    // Along the list, and across it.
    float length(engine::Size size) const { return style_.sideways ? size.width : size.height; }
    float breadth(engine::Size size) const { return style_.sideways ? size.height : size.width; }
    float here() const { return style_.sideways ? offset().x : offset().y; }
    // Whether what is added at the end of a chat has to come in sight.
    bool staysAtEnd() const;
    void scrollAlong(float place, float seconds = 0);
    void setContent(float before);

    float startOf(int number) const { return lines_.startOf(lines_.lineOf(number)); }
    void setLength(int line, float length);
    std::string layoutOf(int number) const;
    engine::Size sizeOf(const std::string& layout) const;
    ListLines linesFor(const Keys& keys) const;
    std::vector<std::pair<int, float>> staying(const NewNumber& now) const;
    void renumber(const NewNumber& now);
    void changeLayouts();
    void clear();
    void showSign();
    void hideSign();

    int anchor() const;
    void layRows();
    void layRows(int anchor);
    int nextRow();
    void make(int number);
    Live build(int number);
    void bind(const Live& live);
    void fill(Live live);
    void lead();
    void place(const Live& live) const;
    engine::Vec2 placeOf(int number, engine::Size size, const ListLines& lines) const;
    const Live* find(int number) const;

    void moveFrom(const Places& before);
    void stepMove();

    Widget* toggleOf(const Live& live) const;
    void tapped(const engine::Handle<Widget>& row, bool onToggle);
    void markRows() const;
    void makePart();
    void tellPart();
    void moveOpen();
    void stepOpen();
    void layOpen();
    void endOpen();

    ListLayout layout_;
    ListStyle style_;
    mutable std::map<std::string, engine::Size> sizes_;  // of the layouts
    Head head_;
    Keys keys_;
    std::shared_ptr<const void> items_;
    Fill fill_;
    size_t subject_ = 0;
    std::function<void(int)> tap_;
    std::function<void()> tooMany_;
    std::vector<int> chosen_;                   // in the order of the list
    std::pair<std::string, std::string> none_;  // the words for no items
    Answer answer_ = Answer::Told;
    Subscription question_;
    std::function<void()> askAgain_;
    engine::Handle<Widget> emptySign_;
    std::string leading_;  // the buttons of which one is brass
    int next_ = 0;         // the row with that one; it may be out of sight

    ListLines lines_;
    std::vector<Live> live_;  // by their numbers
    int anchor_ = 0;          // the line that stays in its place when others change their length
    bool laying_ = false;
    bool scrolls_ = true;
    std::pair<int, int> revealed_;  // the rows that stay in sight until the player scrolls himself
    float grabbedAt_ = 0;
    float moving_ = 0;  // from 1 to 0, while rows move
    engine::Subscription scrolled_;
    engine::Signal<> resized_;

    // The row that is open, or is opening or closing.
    std::string toggle_, partLayout_;
    FillPart fillPart_;
    News news_;
    int open_ = 0;
    bool opening_ = false;  // or open; else closing
    float openness_ = 0;    // from 0 to 1
    float backTo_ = 0;      // how far its top was above the panel's
    float closedHeight_ = 0;
    engine::Handle<ScrollView> hidden_;  // holds the part, which scrolls where it is too high
    engine::Handle<Widget> part_;
    std::function<void()> toggled_;
};

// The usual page of a window: one list with some room around it. Returns the place for the list. If a picture
// is given, a painting of it fills the page below a short list.
View addItemsPanel(const View& page, std::string_view picture = {});

// Fills a widget with a list, which takes the place of a former one. If that is of the same kind, it stays.
ListPanel& placeList(const View& around, ListLayout layout, ListStyle style);

}  // namespace korvalt
