#pragma once

#include <memory>
#include <string>

#include "net/PlatformBase.h"

namespace korvalt {

// Makes the adapter for the app store of a build; null for a build without a store.
std::unique_ptr<PlatformBase> makeAdapter(const std::string& store);

}  // namespace korvalt
