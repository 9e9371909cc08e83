#pragma once

#include <map>
#include <nlohmann/json_fwd.hpp>
#include <string>

namespace korvalt {

// A flat JSON object from outside or from a file, whose values may be texts or numbers and are read as
// either. A missing value reads as "" or 0. A text that is no such object has no values.
class JsonRecord {
public:
    explicit JsonRecord(const std::string& json);
    // Reads an object that stands inside another one.
    static JsonRecord of(const nlohmann::json& object);

    bool has(const std::string& name) const { return values_.contains(name); }
    std::string text(const std::string& name) const;
    int number(const std::string& name, int otherwise = 0) const;

private:
    JsonRecord() = default;

    std::map<std::string, std::string> values_;
};

std::string toJson(const std::map<std::string, std::string>& values);

}  // namespace korvalt
