#pragma once

#include "state/Requirements.h"
#include "ui/List.h"

namespace korvalt {

// Cards are for a list that lies directly on a page. Lines are for a list inside a card, such as a row that
// has opened, where cards would be frames within a frame; the panel then grows as high as the list needs.
enum class RequirementRows { Cards, Lines };

// The area "jianzhu_cailiao" of a panel: what something needs, what the player has of it, and whether that is
// enough. The panel's button "anniu2" can be pressed only while the player has enough of everything.
class RequirementList {
public:
    RequirementList() = default;
    explicit RequirementList(const View& panel, RequirementRows rows = RequirementRows::Cards);

    // Shows them in this order. Answers whether all are met.
    bool show(std::vector<Requirement> requirements) const;

private:
    View panel_;
    RequirementRows style_ = RequirementRows::Cards;
    List<Requirement> rows_;
};

}  // namespace korvalt
