#pragma once

#include <string>
#include <string_view>

#include "base/RewardType.h"

// Where the pictures of things lie. A stem is what the icon column of a config table holds.
namespace korvalt::IconsConfig {

enum class Size { Large, Small };

std::string prop(std::string_view stem, Size size = Size::Large);
std::string soldier(std::string_view stem, Size size = Size::Large);
std::string task(std::string_view stem, Size size = Size::Large);
std::string equipment(std::string_view stem);
std::string technology(std::string_view stem);
std::string soldierSkill(std::string_view stem);
std::string skill(std::string_view stem);  // of lords and alliances
std::string general(std::string_view stem);
std::string head(std::string_view stem);  // of a general
std::string portrait(std::string_view stem);

// "food", "wood", "stone", "iron" or "gold".
std::string resource(std::string_view name, Size size = Size::Large);
// Of a reward that needs no index, such as gems or experience; empty for the others.
std::string reward(RewardType type, Size size = Size::Large);
// Of a building type ("Barrack2"); the alliance hall has none.
std::string building(std::string_view type, Size size = Size::Large);

// The badge of a rank. A lord gets the next one every five levels. The main screen and the map show it larger
// than lists do.
std::string rankBadge(int number, Size size = Size::Small);
constexpr int rankOfLevel(int level) { return (level - 1) / 5 + 1; }
// A plate with the VIP level on it.
std::string vipBadge(int level);

// The art around a general of quality "C", "B", "A", "S" or "SS".
enum class QualityArt { Glow, Plate, Badge };
std::string generalQuality(std::string_view quality, QualityArt art = QualityArt::Glow);

// What a general is doing, by the state of its march; empty when it is at home (0).
std::string generalState(int marchState);

}  // namespace korvalt::IconsConfig
