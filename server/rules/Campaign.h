#pragma once

#include "server/Rules.h"

namespace korvalt::server {

// Whether every fight of the chapter has been won.
bool isCleared(const Player& player, int chapter);

}  // namespace korvalt::server
