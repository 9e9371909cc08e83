/*
 * Flattens a JSON object into a map of texts, and reads numbers back out of those texts on
 * request.
 */
#include "net/JsonRecord.h"

#include <charconv>
#include <cmath>
#include <cstdint>
#include <nlohmann/json.hpp>

namespace korvalt {
namespace {

// Some servers write whole numbers as 0.0.
std::string textOf(double number) {
    // Up to 2^53 a double holds every whole number exactly, so the cast loses nothing: 3.0 becomes
    // "3", while 3.5 stays "3.5".
    constexpr double exactUpTo = 1LL << 53;
    const bool whole = std::abs(number) <= exactUpTo && std::trunc(number) == number;
    return whole ? std::to_string(static_cast<std::int64_t>(number)) : nlohmann::json(number).dump();
}

}  // namespace

JsonRecord::JsonRecord(const std::string& json)
    : JsonRecord(of(nlohmann::json::parse(json, nullptr, false))) {}

// Nulls, lists and nested objects are left out, so has() is false for them. Floats are tested
// before is_number, which would accept them too.
JsonRecord JsonRecord::of(const nlohmann::json& object) {
    JsonRecord record;
    if (!object.is_object()) return record;
    for (const auto& [name, value] : object.items())
        if (value.is_string())
            record.values_[name] = value.get<std::string>();
        else if (value.is_number_float())
            record.values_[name] = textOf(value.get<double>());
        else if (value.is_number() || value.is_boolean())
            record.values_[name] = value.dump();
    return record;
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
    // The whole text must be a number that fits an int: "12a" stops early, "3000000000" overflows
    // and "" holds no digits, so each gives otherwise.
    return stop == end && error == std::errc() ? number : otherwise;
}

std::string toJson(const std::map<std::string, std::string>& values) {
    // Bytes that aren't valid UTF-8 are replaced; by default dump would throw.
    return nlohmann::json(values).dump(-1, ' ', false, nlohmann::json::error_handler_t::replace);
}

}  // namespace korvalt
