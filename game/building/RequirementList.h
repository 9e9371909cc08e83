#pragma once

#include "state/Requirements.h"
#include "ui/List.h"

namespace korvalt {

// Cards lie on a page. On a card, as in a row that has opened, they would be frames in a frame: lines part
// them, and the panel, which stretches with its list, gets as high as they need.
enum class RequirementRows { Cards, Lines };

// The area "jianzhu_cailiao" of a panel: what something needs, what the player has of it, and whether that is
// enough. The panel's button "anniu2" can be pressed only while all of it is there.
class RequirementList {
public:
    RequirementList() = default;
    explicit RequirementList(const View& panel, RequirementRows rows = RequirementRows::Cards);

    // In their order. Answers whether all are met.
    bool show(std::vector<Requirement> requirements) const;

private:
    View panel_;
    RequirementRows style_ = RequirementRows::Cards;
    List<Requirement> rows_;
};

}  // namespace korvalt
