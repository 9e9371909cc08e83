/*
 * Loads the config tables at the first call and keeps them until the process ends.
 */
#include "server/Tables.h"

namespace korvalt::server {

const ConfigTables& tables() {
    static const ConfigTables& tables = [&]() -> ConfigTables& {
        auto& loaded = *new ConfigTables;
        loaded.loadAll();
        return loaded;
    }();
    return tables;
}

}  // namespace korvalt::server
