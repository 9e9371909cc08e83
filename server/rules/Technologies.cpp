#include "server/rules/Technologies.h"

#include "server/Lists.h"
#include "server/Tables.h"

namespace korvalt::server {

int technologyBonus(const Player& player, pb::SseTechnology::Type type) {
    const auto* technology = find(player.technology().tech(), type);
    if (!technology) return 0;
    return tables().get("Technology", type * 100 + technology->level()).integer("Effect");
}

}  // namespace korvalt::server
