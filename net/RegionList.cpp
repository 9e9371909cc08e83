#include "net/RegionList.h"

#include <nlohmann/json.hpp>

namespace korvalt {
namespace {

using nlohmann::json;

// A value of the right kind, else nothing of that kind.
template <class T>
T read(const json& from, const char* name) {
    const auto found = from.find(name);
    if (found == from.end()) return {};
    if constexpr (std::is_same_v<T, std::string>)
        return found->is_string() ? found->get<T>() : T();
    else if constexpr (std::is_same_v<T, bool>)
        return found->is_boolean() && found->get<T>();
    else
        return found->is_number_integer() ? found->get<T>() : T();
}

ServerRegion readRegion(const json& from) {
    return {.id = read<int>(from, "id"),
            .pid = read<int>(from, "pid"),
            .dId = read<int>(from, "dId"),
            .name = read<std::string>(from, "name"),
            .newSrv = read<bool>(from, "newSrv"),
            .isDefault = read<bool>(from, "default"),
            .openTime = read<std::string>(from, "openTime")};
}

}  // namespace

std::optional<std::vector<ServerCountry>> readRegionList(std::string_view text) {
    const json file = json::parse(text, nullptr, false);
    const auto root = file.is_object() ? file.find("root") : file.end();
    if (root == file.end() || !root->is_array()) return std::nullopt;
    std::vector<ServerCountry> countries;
    for (const json& from : *root) {
        if (!from.is_object()) continue;
        ServerCountry country{
            read<int>(from, "id"), read<std::string>(from, "name"), read<std::string>(from, "icon"), {}};
        if (const auto list = from.find("list"); list != from.end() && list->is_array())
            for (const json& region : *list)
                if (region.is_object() && read<int>(region, "id") > 0)
                    country.list.push_back(readRegion(region));
        countries.push_back(std::move(country));
    }
    return countries;
}

}  // namespace korvalt
