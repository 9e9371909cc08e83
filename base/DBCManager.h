#pragma once

#include <map>
#include <memory>
#include <string>
#include <string_view>

#include "base/Module.h"
#include "base/Table.h"

namespace korvalt {

// The config tables. They hold all rules that the client shows or checks by itself:
//     DBCManager->get("Castle", level + 1).number("CostFood")
//     for (Row chapter : DBCManager->getAll("Chapter")) …
class ConfigTables {
public:
    // Loads every file in config/. A file that fails is logged and left out.
    void loadAll();
    // Replaces an earlier table of that name, whose rows can't be used any more. When the file fails, the
    // earlier table stays.
    bool load(std::string_view name, const std::string& path);

    // An empty row when the table or the key is missing. The keys are numbers, only those of "world" are
    // texts.
    Row get(std::string_view name, double key) const { return getAll(name).find(key); }
    Row get(std::string_view name, std::string_view key) const { return getAll(name).find(key); }
    // The row of a level that somebody has reached. The server may know higher levels than this client's
    // tables; the last row counts for those.
    Row reached(std::string_view name, int level) const { return getAll(name).upTo(level); }
    // An empty table when there is none of that name.
    const Table& getAll(std::string_view name) const;

private:
    std::map<std::string, std::unique_ptr<const Table>, std::less<>> tables_;
};

inline constinit Module<ConfigTables> DBCManager;

}  // namespace korvalt
