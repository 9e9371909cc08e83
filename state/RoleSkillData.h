#pragma once

#include <map>

#include "base/Module.h"
#include "base/Watcher.h"
#include "net/OneAtATime.h"

namespace korvalt {

// The lord's skills, which make the soldiers stronger. Their table is "PersonalSkill".
class SkillModel : public Watcher {
public:
    SkillModel();

    // The level of each, by the skill's id.
    const std::map<int, int>& levels() const { return levels_; }
    int level(int skill) const;
    int totalLevel() const;
    // The skill with the highest level, the first one if there are several; 0 when there is none.
    int highest() const;
    static constexpr int topLevel = 100;
    // What it adds, in thousandths.
    double effect(int skill) const;

    bool upgrade(int skill);
    bool reset();

    Signal<> changed;

    // Keys are the ids of skills; 0 is for reset().
    OneAtATime orders{changed};

    void restoreOriginal() { levels_.clear(); }

private:
    template <class Message>
    void keep(const Message& message);

    std::map<int, int> levels_;
};

inline constinit Module<SkillModel> RoleSkillData;

}  // namespace korvalt
