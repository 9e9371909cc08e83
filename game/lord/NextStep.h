#pragma once

#include "base/Table.h"
#include "ui/DialogManager.h"
#include "ui/Price.h"

namespace korvalt {

// What a title costs, and whether the lord has the level and the gold for it. Titles are rows of
// "PersonalTitle".
Price priceOfTitle(const Row& title);
bool canTake(const Row& title);

// The lord's title, and what the next one needs.
class TitleDetail : public Dialog {
public:
    TitleDetail();

private:
    void refresh();
};

// One of his skills, and what its next level needs.
class SkillDetail : public Dialog {
public:
    explicit SkillDetail(int skill);

private:
    void refresh();

    const int skill_;
};

}  // namespace korvalt
