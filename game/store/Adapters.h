#pragma once

#include <memory>
#include <string>

#include "net/PlatformBase.h"

namespace korvalt {

// For the store that a build is made for; nothing for a build without one.
std::unique_ptr<PlatformBase> makeAdapter(const std::string& store);

}  // namespace korvalt
