#include "game/store/Adapters.h"

#include <map>

#include "game/store/Platform91_ios.h"
#include "game/store/PlatformApp.h"
#include "game/store/PlatformDK.h"
#include "game/store/PlatformGoogle.h"
#include "game/store/PlatformKY.h"
#include "game/store/PlatformPP.h"

namespace korvalt {
namespace {

template <class Adapter>
std::unique_ptr<PlatformBase> make() {
    return std::make_unique<Adapter>();
}

}  // namespace

std::unique_ptr<PlatformBase> makeAdapter(const std::string& store) {
    static const std::map<std::string, std::unique_ptr<PlatformBase> (*)()> adapters = {
        {"91", make<Platform91_ios>},
        {"APPSTORE", make<PlatformApp>},
        {"DK", make<PlatformDK>},
        {"GOOGLE_ZOQ", make<PlatformZOQ>},
        {"KY", make<PlatformKY>},
        {"PP", make<PlatformPP>},
    };
    if (const auto found = adapters.find(store); found != adapters.end()) return found->second();
    const bool isGoogle = store.find("GOOGLE") != std::string::npos;
    return isGoogle ? make<PlatformGoogle>() : nullptr;
}

}  // namespace korvalt
