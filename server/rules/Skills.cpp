#include "server/rules/Skills.h"

#include "base/ItemId.h"
#include "server/Lists.h"
#include "server/Tables.h"
#include "server/rules/Items.h"

namespace korvalt::server {

namespace {

using pb::SseSkill;

constexpr int topLevel = 100;

void know(Player&, SseSkill& skills) {
    for (int type = SseSkill::Type_MIN; type <= SseSkill::Type_MAX; ++type) {
        SseSkill::Skill& skill = *skills.add_skill();
        skill.set_id(type);
        skill.set_level(0);
    }
}

// Each level costs as many medals as its number, and the lord must have reached that level himself.
void upgrade(Player& player, const pb::SceSkillUpgrade& request) {
    auto* skill = find(player.mutable_skill()->mutable_skill(), request.id());
    require(skill && skill->level() < topLevel, Refusal::Impossible);
    const int next = skill->level() + 1;
    require(player.user().level() >= next, Refusal::Level);
    takeItem(player, ItemId::SkillMedal, next);
    skill->set_level(next);
}

void reset(Player& player, const pb::SceSkillReset&) {
    for (auto& skill : *player.mutable_skill()->mutable_skill()) {
        const int medals = skill.level() * (skill.level() + 1) / 2;
        if (medals > 0) giveItem(player, ItemId::SkillMedal, medals);
        skill.set_level(0);
    }
}

}  // namespace

// The lord's skills, which help his army and cost medals.
const Feature feature([](Rules& rules) {
    rules.begin(know);
    rules.on(upgrade);
    rules.on(reset);
});

double skillBonus(const Player& player, int skill) {
    const auto* known = find(player.skill().skill(), skill);
    return known ? known->level() * tables().get("PersonalSkill", skill).number("EffectAdd") / 10 : 0;
}

}  // namespace korvalt::server
