/*
 * Keeps the levels of the lord's skills by id. Messages from the server fill them: a full list
 * replaces what was there, and an update overwrites only the skills it names. `upgrade()` and
 * `reset()` don't touch the levels at once but hand `orders` a function that does.
 */
#include "state/RoleSkillData.h"

#include <algorithm>

#include "base/DBCManager.h"
#include "net/Transport.h"
#include "protocol/general.pb.h"

namespace korvalt {

SkillModel::SkillModel() {
    hold(Transport->on([this](const pb::SseSkill& message) {
        levels_.clear();
        keep(message);
    }));
    hold(Transport->on([this](const pb::SseSkillUpdate& message) { keep(message); }));
}

template <class Message>
void SkillModel::keep(const Message& message) {
    for (const auto& skill : message.skill())
        if (skill.id() > 0) levels_[skill.id()] = std::max(0, skill.level());
    changed.emit();
}

int SkillModel::level(int skill) const {
    const auto found = levels_.find(skill);
    return found == levels_.end() ? 0 : found->second;
}

int SkillModel::totalLevel() const {
    int total = 0;
    for (const auto& [skill, level] : levels_) total += level;
    return total;
}

int SkillModel::highest() const {
    // The map is sorted by id and `max_element` returns the first of equals, so the lowest id wins
    // a tie.
    const auto found = std::ranges::max_element(levels_, {}, &std::pair<const int, int>::second);
    return found == levels_.end() ? 0 : found->first;
}

double SkillModel::effect(int skill) const {
    return DBCManager->get("PersonalSkill", skill).number("EffectAdd") * level(skill);
}

bool SkillModel::upgrade(int skill) {
    // The new level is fixed when the order is sent. If an update brings level 4 before this
    // function runs, it sets 4 again instead of counting up to 5.
    return orders.send(&pb::SceSkillUpgrade::set_id, skill, [=, this, next = level(skill) + 1] {
        levels_[skill] = next;
        changed.emit();
    });
}

bool SkillModel::reset() {
    return orders.send(pb::SceSkillReset(), 0, [this] {
        // The skills stay in the map with level 0, so `levels()` still lists them.
        for (auto& [skill, level] : levels_) level = 0;
        changed.emit();
    });
}

}  // namespace korvalt
