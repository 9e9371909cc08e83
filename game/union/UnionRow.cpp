/*
 * Writes the row of an alliance that can be joined, and the member count that the news panel uses
 * too.
 */
#include "game/union/UnionRow.h"

#include <algorithm>

#include "base/DBCManager.h"
#include "base/Format.h"

namespace korvalt {

std::string memberCount(int members, int level) {
    // A level of 0, protobuf's value for an unset field, is read as 1. Five members at level 1
    // give "5/23".
    const Row hall = DBCManager->reached("AllianceHall", std::max(1, level));
    return outOf(members, hall.integer("MemberNum"));
}

void showUnionRow(const ListRow& row, const UnionModel::Summary& alliance) {
    row.text("paiming/shuzi", std::to_string(alliance.rank()));
    row.text("name/wenzi", alliance.name());
    row.text("dengji", levelText(std::max(1, alliance.level())));
    row.show("shenqing", UnionData->hasApplied(alliance.id()));
    row.flow("more", 10);
    row.text("renshu/wenzi", memberCount(alliance.membernum(), alliance.level()));
    row.text("zhandouli/wenzi", shortNumber(alliance.totalpower()));
    row.onSafeClick("anniu", [id = alliance.id()] { UnionData->describe(id); });
}

}  // namespace korvalt
