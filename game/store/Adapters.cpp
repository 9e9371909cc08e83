/*
 * Picks the adapter that belongs to a build's store name. Exact names are looked up in a table
 * first, and only a name that isn't there is searched for "GOOGLE".
 */
#include "game/store/Adapters.h"

#include <map>

#include "game/store/Platform360.h"
#include "game/store/Platform91_android.h"
#include "game/store/Platform91_ios.h"
#include "game/store/PlatformApp.h"
#include "game/store/PlatformDK.h"
#include "game/store/PlatformGoogle.h"
#include "game/store/PlatformHW.h"
#include "game/store/PlatformKY.h"
#include "game/store/PlatformMI.h"
#include "game/store/PlatformPP.h"
#include "game/store/PlatformQQ.h"
#include "game/store/PlatformUC.h"
#include "game/store/PlatformWDJ.h"

namespace korvalt {
namespace {

// Gives every adapter a maker of the same type, so that one table can hold them all. No adapter is
// made until its entry is called.
template <class Adapter>
std::unique_ptr<PlatformBase> make() {
    return std::make_unique<Adapter>();
}

}  // namespace

std::unique_ptr<PlatformBase> makeAdapter(const std::string& store) {
    static const std::map<std::string, std::unique_ptr<PlatformBase> (*)()> adapters = {
        {"360", make<Platform360>},
        {"91", make<Platform91_ios>},
        {"91android", make<Platform91_android>},
        {"APPSTORE", make<PlatformApp>},
        {"DK", make<PlatformDK>},
        {"GOOGLE_ZOQ", make<PlatformZOQ>},
        {"HW", make<PlatformHW>},
        {"KY", make<PlatformKY>},
        {"MI", make<PlatformMI>},
        {"PP", make<PlatformPP>},
        {"TX", make<PlatformQQ>},
        {"UC", make<PlatformUC>},
        {"WDJ", make<PlatformWDJ>},
    };
    if (const auto found = adapters.find(store); found != adapters.end()) return found->second();
    // "GOOGLE_ZOQ" contains this word too, and gets its own adapter only because the table comes
    // first. Any other name with it gets the common one.
    const bool isGoogle = store.find("GOOGLE") != std::string::npos;
    return isGoogle ? make<PlatformGoogle>() : nullptr;
}

}  // namespace korvalt
