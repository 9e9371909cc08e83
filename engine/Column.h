#pragma once

#include <limits>

#include "engine/Panel.h"

namespace engine {

// A panel that places its children one below the other and shares out its height. Children of a fixed height
// come first. Lists and texts that stretch get no more than they need to show everything without scrolling,
// and others that stretch share evenly. The rest goes to a painting, which is hidden if that is too little.
// Hidden children take no room.
class Column : public Panel {
public:
    const char* kind() const override { return "Column"; }
    // Between the children.
    void setGap(float gap);
    // Above the first one and below the last.
    void setEdge(float edge);
    // The greatest height of those that share evenly.
    void setMost(float most);
    // Whether they stand at the lower end, when nothing takes what they leave over.
    void setBottom(bool bottom);
    // The height that a child would get if there were no painting.
    float roomFor(const Widget& child) const;
    // Starts to share out the height. Until then the children keep the sizes that the layout gives them.
    void begin();
    void setSize(Size size) override { Node::setSize(size); }
    void roomChanged() override;

protected:
    void childrenChanged() override { roomChanged(); }

private:
    void share();

    float gap_ = 0, edge_ = 0, most_ = std::numeric_limits<float>::infinity();
    bool bottom_ = false;
    bool sharing_ = true;  // also before begin()
    bool again_ = false;
};

}  // namespace engine
