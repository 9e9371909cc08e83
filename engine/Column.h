#pragma once

#include "engine/Panel.h"

namespace engine {

// A panel whose children stand one below the other and share its height. Those that stretch get what the
// others leave over: lists and texts no more than they need to show all at once, a painting the rest. If that
// made it a mere strip, it isn't there. What is hidden takes no room.
class Column : public Panel {
public:
    const char* kind() const override { return "Column"; }
    // Between the children.
    void setGap(float gap);
    // Above the first one and below the last.
    void setEdge(float edge);
    // Until then its children stay as they were drawn.
    void begin();
    void setSize(Size size) override { Node::setSize(size); }
    void roomChanged() override;

protected:
    void childrenChanged() override { roomChanged(); }

private:
    void share();

    float gap_ = 0, edge_ = 0;
    bool sharing_ = true;  // or not begun yet
    bool again_ = false;
};

}  // namespace engine
