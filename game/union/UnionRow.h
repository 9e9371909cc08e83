#pragma once

#include <string>

#include "state/UnionData.h"
#include "ui/List.h"

namespace korvalt {

// The number of members, and how many an alliance of that level may have: "12/30".
std::string memberCount(int members, int level);

// An alliance that the player may join, in a list of the layout `unionRow`.
inline constexpr const char* unionRow = "d_lianmeng_chakan";
void showUnionRow(const ListRow& row, const UnionModel::Summary& alliance);

}  // namespace korvalt
