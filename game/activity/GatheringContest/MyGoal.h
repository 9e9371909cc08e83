#pragma once

#include "ui/List.h"

namespace korvalt {

// What the player has brought home of each resource. A row opens to show the goals for that resource.
class MyGoal {
public:
    explicit MyGoal(const View& page);

    void refresh() const;

private:
    const List<int> resources_;
};

}  // namespace korvalt
