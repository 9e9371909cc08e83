#include "net/JsonRecord.h"

#include <charconv>
#include <nlohmann/json.hpp>

namespace korvalt {

JsonRecord::JsonRecord(const std::string& json) {
    const auto object = nlohmann::json::parse(json, nullptr, false);
    if (!object.is_object()) return;
    for (const auto& [name, value] : object.items())
        if (value.is_string())
            values_[name] = value.get<std::string>();
        else if (value.is_number() || value.is_boolean())
            values_[name] = value.dump();
}

std::string JsonRecord::text(const std::string& name) const {
    const auto found = values_.find(name);
    return found == values_.end() ? "" : found->second;
}

int JsonRecord::number(const std::string& name, int otherwise) const {
    const std::string text = this->text(name);
    const char* end = text.data() + text.size();
    int number;
    const auto [stop, error] = std::from_chars(text.data(), end, number);
    return stop == end && error == std::errc() ? number : otherwise;
}

std::string toJson(const std::map<std::string, std::string>& values) {
    return nlohmann::json(values).dump(-1, ' ', false, nlohmann::json::error_handler_t::replace);
}

}  // namespace korvalt
