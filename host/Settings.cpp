/*
 * Makes the process's one Settings object at the first call.
 */
#include "host/Settings.h"

namespace host {

Settings& settings() {
    static Settings settings;
    return settings;
}

}  // namespace host
