#pragma once

#include "engine/ScrollView.h"

namespace engine {

// A scroll view whose children stand one below the other by themselves, or side by side when it scrolls
// sideways.
class ListView : public ScrollView {
public:
    ListView();

    const char* kind() const override { return "ListView"; }
    void setGap(float gap);

private:
    class Rows;
    void arrange();

    float gap_ = 0;
    bool arranging_ = false;
};

// A list of pages as large as the view. It always comes to rest on one of them: a flick turns the page, and
// so does a finger that has moved it some way.
class PageView : public ListView {
public:
    PageView();

    const char* kind() const override { return "PageView"; }
    int page() const;  // from 0
    void turnTo(int page, float seconds = 0.25f);

protected:
    void letGo(Fling& across, Fling& down) override;

private:
    int page_ = 0;  // where it rests, or is going to rest
};

}  // namespace engine
