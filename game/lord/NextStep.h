#pragma once

#include "base/Table.h"
#include "ui/DialogManager.h"
#include "ui/Price.h"

namespace korvalt {

// What a title, a row of "PersonalTitle", costs; and whether the lord has come as far and can pay it.
Price priceOfTitle(const Row& title);
bool canTake(const Row& title);

// The lord's title, and what the next one takes.
class TitleDetail : public Dialog {
public:
    TitleDetail();

private:
    void refresh();
};

// One of his skills, and what its next level takes.
class SkillDetail : public Dialog {
public:
    explicit SkillDetail(int skill);

private:
    void refresh();

    const int skill_;
};

}  // namespace korvalt
