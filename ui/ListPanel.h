#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/ScrollView.h"
#include "engine/Signal.h"
#include "ui/View.h"

namespace korvalt {

// A row on the screen, with the number of its item, from 1.
struct ListRow : View {
    ListRow() = default;
    ListRow(Widget& root, int number) : View(root), number(number) {}

    // Makes the row as high as this text needs. In its layout the label has stretch=height, like whatever
    // else grows with it.
    void growWith(std::string_view label) const;

    int number = 0;
};

struct ListStyle {
    int columns = 1;
    float gap = 9;  // between rows, and between columns
    // As in a chat: the list begins at its end, and stays there when something is added, unless the player
    // has scrolled back.
    bool newestLast = false;
};

// The widget behind a List: it knows no items, only their numbers. Only the rows that can be seen exist. Each
// is built anew from its layout, which costs no more than setting its texts, so that nothing of another item
// shows through.
class ListPanel : public engine::ScrollView {
public:
    using Fill = std::function<void(ListRow)>;
    // Tell each item from the others, one for each.
    using Keys = std::vector<size_t>;

    ListPanel(std::string_view rowLayout, ListStyle style);

    const char* kind() const override { return "List"; }

    // What the player sees stays where it is, as long as any of it is still there.
    void show(Keys keys, std::shared_ptr<const void> items, Fill fill);
    const std::shared_ptr<const void>& items() const { return items_; }
    int count() const { return static_cast<int>(keys_.size()); }

    void refresh();
    void refresh(int number);
    ListRow row(int number) const;
    std::vector<ListRow> rows() const;
    void reveal(int number, float seconds);

    void onTap(std::function<void(int number)> handler);
    void choose(int number);
    int chosen() const { return chosen_; }

    void setScrollEnabled(bool enabled);

    void setPart(std::string_view toggle, std::string_view layout, Fill fill);
    bool open(int number);
    void close();
    int opened() const { return opening_ ? open_ : 0; }
    void onToggle(std::function<void()> handler) { toggled_ = std::move(handler); }

    void whenEmpty(std::string_view text, std::string_view more);

    void setSize(engine::Size size) override;
    void touched(engine::TouchKind kind, const engine::Touch& touch) override;

protected:
    void letGo(engine::Fling& across, engine::Fling& down) override;

private:
    struct Live {
        int number;
        engine::Handle<Widget> widget;
    };

    int lines() const { return static_cast<int>(tops_.size()) - 1; }
    int lineOf(int number) const { return (number - 1) / style_.columns; }
    int lineAt(float y) const;
    float topOf(int line) const { return tops_[static_cast<size_t>(line)]; }
    float heightOf(int line) const { return topOf(line + 1) - topOf(line) - style_.gap; }
    void setHeight(int line, float height);

    int anchor() const;
    void layRows();
    void layRows(int anchor);
    int nextRow();
    void make(int number);
    void bind(const Live& live);
    void fill(Live live);
    void place(const Live& live) const;
    const Live* find(int number) const;

    void tapped(const engine::Handle<Widget>& row, bool onToggle);
    void markRows() const;
    void makePart();
    void fillPart();
    void moveOpen();
    void stepOpen();
    void layOpen();
    void endOpen();

    std::string layout_;
    ListStyle style_;
    engine::Size rowSize_;
    Keys keys_;
    std::shared_ptr<const void> items_;
    Fill fill_;
    std::function<void(int)> tap_;
    int chosen_ = 0;
    engine::Handle<Widget> emptySign_;

    std::vector<float> tops_{0};  // of each line, downwards, and of one more
    std::vector<Live> live_;      // by their numbers
    int anchor_ = 0;              // the line that stays in its place when others change their height
    bool laying_ = false;
    bool scrolls_ = true;
    float grabbedAt_ = 0;
    engine::Subscription scrolled_;

    // The row that is open or moves.
    std::string toggle_, partLayout_;
    Fill fillPart_;
    int open_ = 0;
    bool opening_ = false;  // or open; else closing
    float openness_ = 0;    // from 0 to 1
    float backTo_ = 0;      // how far its top was above the panel's
    float closedHeight_ = 0;
    engine::Handle<ScrollView> hidden_;  // holds the part, which scrolls where it is too high
    engine::Handle<Widget> part_;
    std::function<void()> toggled_;
};

// The sign of an empty list, so far below the top of a panel: a text, and a smaller one.
Widget& addEmptyWidget(const View& panel, std::string_view text, std::string_view more = {}, float down = 50);

// The usual page of a window: one list with some room around it. Answers the place for the list.
View addItemsPanel(const View& page);

// Fills a widget with a list, which takes the place of a former one.
ListPanel& placeList(const View& around, std::string_view rowLayout, ListStyle style);

}  // namespace korvalt
