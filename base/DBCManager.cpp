/*
 * Reads the files of config/ into a map of tables by name. A file that fails costs only its own
 * table, and a lookup of an unknown name ends at an empty table, so callers can go on without
 * checking for either.
 */
#include "base/DBCManager.h"

#include <algorithm>
#include <exception>
#include <utility>

#include "host/Files.h"
#include "host/Log.h"

namespace korvalt {
namespace {

// The tables that have another name than their file.
constexpr std::pair<std::string_view, std::string_view> renamed[] = {
    {"ArenaRankReward", "RankReward"},
    {"ArenaScoreReward", "ScoreReward"},
    {"Constellation", "StarMap"},
    {"DigWildResRankReward", "CollectRankingReward"},
    {"DigWildResTargetReward", "WorldCollect"},
    {"MoneyFactory", "MFactory"},
};

}  // namespace

void ConfigTables::loadAll() {
    for (const std::string& file : host::listFolder("config/")) {
        // The name ends at the first dot, so of two files that differ only after it, the later one
        // replaces the other.
        const std::string name = file.substr(0, file.find('.'));
        const auto found = std::ranges::find(renamed, name, [](const auto& names) { return names.first; });
        // The file MoneyFactory, for instance, becomes the table MFactory, the name that callers
        // must use.
        load(found == std::end(renamed) ? name : found->second, "config/" + file);
    }
}

bool ConfigTables::load(std::string_view name, const std::string& path) {
    std::string reason = "the file is missing";
    if (auto text = host::readFile(path)) {
        try {
            // Parsed completely before the map is touched: if this throws, an earlier table is
            // still in place.
            auto table = std::make_unique<const Table>(std::move(*text));
            tables_.insert_or_assign(std::string(name), std::move(table));
            return true;
        } catch (const std::exception& error) {
            reason = error.what();
        }
    }
    host::warn(path, ", ", reason, "; the game goes on without this table");
    return false;
}

const Table& ConfigTables::getAll(std::string_view name) const {
    // Static, because callers get a reference that must outlive this call.
    static const Table none;
    const auto found = tables_.find(name);
    return found == tables_.end() ? none : *found->second;
}

}  // namespace korvalt
