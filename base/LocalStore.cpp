#include "base/LocalStore.h"

#include <nlohmann/json.hpp>

#include "host/Files.h"

namespace korvalt {
namespace {

constexpr const char* path = "shareobjectdata.dat";

}  // namespace

KeyValueFile::KeyValueFile() {
    const auto file = host::readOwnFile(path);
    if (file && file->find_first_not_of(" \r\n\t") == file->npos) return;
    const auto json = nlohmann::json::parse(file.value_or(""), nullptr, false);
    // The next put() would take the place of what can't be read now, be it another user's file.
    if (!json.is_structured()) host::setAside(path);
    if (!json.is_object()) return;  // an empty store is written as []
    for (const auto& [key, value] : json.items()) {
        if (value.is_string())
            values_[key] = value.get<std::string>();
        else if (!value.is_null() && value != false)
            values_[key] = value.dump();
    }
}

bool KeyValueFile::put(std::string_view key, std::string_view value) {
    const auto found = values_.find(key);
    if (found != values_.end() && found->second == value && !unwritten_) return true;
    values_.insert_or_assign(std::string(key), std::string(value));
    unwritten_ = !host::writeFile(
        path, nlohmann::json(values_).dump(0, ' ', false, nlohmann::json::error_handler_t::replace));
    return !unwritten_;
}

std::string KeyValueFile::getString(std::string_view key) const {
    const auto found = values_.find(key);
    return found == values_.end() ? std::string() : found->second;
}

}  // namespace korvalt
