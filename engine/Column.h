#pragma once

#include "engine/Panel.h"

namespace engine {

// A panel that places its children one below the other and shares out its height. Children of a fixed height
// come first. Lists and texts that stretch get no more than they need to show everything without scrolling.
// The rest goes to a painting, which is hidden if that is too little. Hidden children take no room.
class Column : public Panel {
public:
    const char* kind() const override { return "Column"; }
    // Between the children.
    void setGap(float gap);
    // Above the first one and below the last.
    void setEdge(float edge);
    // Starts to share out the height. Until then the children keep the sizes that the layout gives them.
    void begin();
    void setSize(Size size) override { Node::setSize(size); }
    void roomChanged() override;

protected:
    void childrenChanged() override { roomChanged(); }

private:
    void share();

    float gap_ = 0, edge_ = 0;
    bool sharing_ = true;  // also before begin()
    bool again_ = false;
};

}  // namespace engine
