#pragma once

#include <string>

#include "state/UnionData.h"
#include "ui/List.h"

namespace korvalt {

// How many belong to an alliance of that level, and how many may: "12/30".
std::string memberCount(int members, int level);

// An alliance that the player may join, in a list of the layout `unionRow`.
inline constexpr const char* unionRow = "d_lianmeng_chakan";
void showUnionRow(const ListRow& row, const UnionModel::Summary& alliance);

}  // namespace korvalt
