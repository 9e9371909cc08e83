#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/ScrollView.h"
#include "ui/View.h"

namespace korvalt {

// A row on the screen, with the number of its item, from 1.
struct Row : View {
    Row() = default;
    Row(Widget& root, int number) : View(root), number(number) {}

    int number = 0;
};

struct ListStyle {
    int columns = 1;
    float gap = 9;  // between rows, and between columns
};

// The rows of a List, without their items: keeps only those alive that can be seen.
class ListPanel : public engine::ScrollView {
public:
    ListPanel(std::string_view rowLayout, ListStyle style);

    using Keys = std::vector<size_t>;
    // One row a key. What the player sees stays where it is as long as any of it is still there; else the
    // list begins at its top.
    void show(Keys keys, std::shared_ptr<const void> items, std::function<void(Row)> fill);
    const std::shared_ptr<const void>& items() const { return items_; }
    // Fills the rows on the screen anew.
    void refresh();
    void refresh(int number);
    int count() const { return static_cast<int>(keys_.size()); }
    // Empty while the row can't be seen.
    Row row(int number) const;
    std::vector<Row> rows() const;
    // At once, or in that time, no further than needed.
    void reveal(int number, float seconds = 0);

    void onTap(std::function<void(int number)> handler);

private:
    struct Live {
        int number;
        size_t key;
        engine::Handle<Widget> widget;
    };

    void layRows();
    Live make(int number);
    void bind(const Live& live);
    void place(const Live& live);
    // The line that lies there, or the nearest one.
    int lineAt(float y) const;
    float heightOf(int line) const;
    int lines() const { return static_cast<int>(tops_.size()) - 1; }

    std::string layout_;
    ListStyle style_;
    engine::Size rowSize_;
    Keys keys_;
    std::shared_ptr<const void> items_;
    std::function<void(Row)> fill_;
    std::function<void(int)> tap_;
    std::vector<float> tops_{0};  // of each line, downwards from the top of all; then the end with a gap
    std::vector<Live> live_;      // in the order of their numbers
    int change_ = 0;              // counts the calls of show()
    engine::Subscription scrolled_;
};

// Fills a panel with a list.
ListPanel& placeList(const View& around, std::string_view rowLayout, ListStyle style);

}  // namespace korvalt
