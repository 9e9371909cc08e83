#pragma once

#include <map>
#include <memory>
#include <string>
#include <string_view>

#include "base/Module.h"
#include "base/Table.h"

namespace korvalt {

// The config tables, where all rules stand that the client shows or checks by itself:
//     DBCManager->get("Castle", level + 1).number("CostFood")
//     for (Row chapter : DBCManager->getAll("Chapter")) …
class ConfigTables {
public:
    // Loads every file in config/. One that fails is logged and costs only itself.
    void loadAll();
    // Takes the place of an earlier table of that name, whose rows are gone then. If it fails, that one
    // stays.
    bool load(std::string_view name, const std::string& path);

    // An empty row when the table or the key is missing. Keys are numbers, but texts in "world".
    Row get(std::string_view name, double key) const { return getAll(name).find(key); }
    Row get(std::string_view name, std::string_view key) const { return getAll(name).find(key); }
    // What holds at a level that somebody has reached. A server may be ahead of the tables that this client
    // has: above the last row, that one counts.
    Row reached(std::string_view name, int level) const { return getAll(name).upTo(level); }
    // An empty table when there is none of that name.
    const Table& getAll(std::string_view name) const;

private:
    std::map<std::string, std::unique_ptr<const Table>, std::less<>> tables_;
};

inline constinit Module<ConfigTables> DBCManager;

}  // namespace korvalt
