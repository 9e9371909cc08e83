#pragma once

#include <string>

#include "ui/List.h"

namespace korvalt {

// The page of the lord's skills. Its window tells it when to refresh.
class RoleSkillWindow : public View {
public:
    explicit RoleSkillWindow(const View& page);

    void refresh();

private:
    List<int> skills_;
};

// The texts and the picture of a skill, at the lord's present level of it.
struct SkillText {
    std::string name, icon, effect;
};
SkillText textOfSkill(int skill);

}  // namespace korvalt
