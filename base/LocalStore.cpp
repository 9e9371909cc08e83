#include "base/LocalStore.h"

#include <nlohmann/json.hpp>
#include <optional>

#include "base/Config.h"
#include "host/Crypto.h"
#include "host/Files.h"

namespace korvalt {
namespace {

using nlohmann::json;

constexpr const char *path = "shareobjectdata.dat", *earlier = "shareobjectdata.old", *digest = "digest";

std::string textOf(const json& values) { return values.dump(0, ' ', false, json::error_handler_t::replace); }

// An empty store may be written as [], and older ones have no digest. Returns nothing when the file is
// missing or damaged.
std::optional<json> read(const char* name) {
    const auto file = host::readOwnFile(name);
    json values = json::parse(file.value_or(""), nullptr, false);
    if (values.is_array()) return json::object();
    if (values.is_object()) {
        const json kept = values.value(digest, json());
        values.erase(digest);
        if (kept.is_null() || kept == host::md5(textOf(values))) return values;
    }
    // Otherwise the next put() would overwrite what can't be read now, such as a file of another user.
    host::setAside(name);
    return std::nullopt;
}

}  // namespace

KeyValueFile::KeyValueFile() {
    const auto latest = read(path), before = read(earlier);
    const auto& values = latest ? latest : before;
    if (!values) return;
    for (const auto& [key, value] : values->items()) {
        if (value.is_string())
            values_[key] = value.get<std::string>();
        else if (!value.is_null() && value != false)
            values_[key] = value.dump();
    }
    if (!latest || !before) write();  // so that there are two files again before the other one is damaged too
}

KeyValueFile::~KeyValueFile() {
    if (unwritten_) write();
}

bool KeyValueFile::put(std::string_view key, std::string_view value) {
    putLater(key, value);
    return !unwritten_ || write();
}

void KeyValueFile::putLater(std::string_view key, std::string_view value) {
    const auto found = values_.find(key);
    if (found != values_.end() && found->second == value) return;
    values_.insert_or_assign(std::string(key), std::string(value));
    unwritten_ = true;
}

bool KeyValueFile::write() {
    json values(values_);
    values[digest] = host::md5(textOf(values));
    unwritten_ = !host::writeFile(path, textOf(values), earlier);
    return !unwritten_;
}

std::string KeyValueFile::getString(std::string_view key) const {
    const auto found = values_.find(key);
    return found == values_.end() ? std::string() : found->second;
}

std::string ownKey(std::string_view name) { return Config->prefix() + std::string(name); }

bool isFirstTime(std::string_view name) {
    const std::string key = ownKey(name);
    const bool isFirst = LocalStore->getString(key).empty();
    if (isFirst) LocalStore->put(key, "1");
    return isFirst;
}

}  // namespace korvalt
