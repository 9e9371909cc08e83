/*
 * Turns the JSON text of the region list into countries with their regions. The outer form is
 * strict, since without an array under "root" there is no result; inside it, entries of a wrong
 * kind are passed over and the rest is kept.
 */
#include "net/RegionList.h"

#include <nlohmann/json.hpp>

#include "net/JsonRecord.h"

namespace korvalt {
namespace {

using nlohmann::json;

ServerRegion readRegion(const JsonRecord& from) {
    return {.id = from.number("id"),
            .pid = from.number("pid"),
            .dId = from.number("dId"),
            .name = from.text("name"),
            .newSrv = from.text("newSrv") == "true",
            .isDefault = from.text("default") == "true",
            .openTime = from.text("openTime")};
}

}  // namespace

std::optional<std::vector<ServerCountry>> readRegionList(std::string_view text) {
    // With false as third argument a syntax error doesn't throw but gives a discarded value, which
    // isn't an object and so ends in nullopt.
    const json file = json::parse(text, nullptr, false);
    const auto root = file.is_object() ? file.find("root") : file.end();
    if (root == file.end() || !root->is_array()) return std::nullopt;
    std::vector<ServerCountry> countries;
    for (const json& from : *root) {
        if (!from.is_object()) continue;
        const JsonRecord record = JsonRecord::of(from);
        // A country stays even without a list, then with no regions.
        ServerCountry country{record.number("id"), record.text("name"), record.text("icon"), {}};
        if (const auto list = from.find("list"); list != from.end() && list->is_array())
            for (const json& region : *list)
                if (const ServerRegion read = readRegion(JsonRecord::of(region)); read.id > 0)
                    country.list.push_back(read);
        countries.push_back(std::move(country));
    }
    return countries;
}

}  // namespace korvalt
