/*
 * Answers requests for the version file, the list of regions and the zip packs. The version file
 * is put together and signed anew for each request, from what the folder holds at that moment, so
 * new packs show without a restart. The constructor tries the private key first, and afterwards no
 * member changes.
 */
#include "server/Updates.h"

#include <algorithm>
#include <filesystem>
#include <nlohmann/json.hpp>

#include "base/Strings.h"
#include "host/Crypto.h"
#include "host/Files.h"

namespace korvalt::server {

namespace {

// Makes versions comparable by number: "1.10.0" gives {1, 10, 0}, which is above {1, 9, 3}, while
// as text it would be below. A part that doesn't start with a number counts as 0.
std::vector<int> numbers(const std::string& version) {
    std::vector<int> numbers;
    for (const std::string& part : split(version, ".")) numbers.push_back(std::atoi(part.c_str()));
    return numbers;
}

// A version from the files that the client ships with.
std::string packagedVersion(const std::string& kind) {
    // Lines that don't have exactly one colon are skipped; without a match, or without the file,
    // the default below holds.
    for (const std::string& line : split(host::readFile("version.txt").value_or(""), "\n"))
        if (const auto fields = split(line, ":"); fields.size() == 2 && fields[0] == kind) return fields[1];
    return "1.0.0.0";
}

}  // namespace

Updates::Updates(std::string packs, std::string privateKey, int regions, std::string opened)
    : packs_(std::move(packs)),
      privateKey_(std::move(privateKey)),
      regions_(regions),
      opened_(std::move(opened)) {
    host::sign("", privateKey_);  // fails now if the key is wrong, not when the first client asks
}

std::optional<HttpAnswer> Updates::answer(const HttpRequest& request) const {
    if (request.path == "version.txt") return HttpAnswer{versionFile()};
    if (request.path == "region_list.txt") return HttpAnswer{regionList()};
    // These checks come before the path is joined to the folder, so other requests read no file.
    if (packs_.empty() || !request.path.ends_with(".zip") || !host::isPathInside(request.path))
        return std::nullopt;
    auto pack = host::readFile(packs_ + "/" + request.path);
    if (!pack) return std::nullopt;
    return HttpAnswer{std::move(*pack)};
}

std::string Updates::versionFile() const {
    std::string version = packagedVersion("verlua"), packs;
    if (const auto versions = host::listFolder(packs_); !packs_.empty() && !versions.empty()) {
        // Only the packs of the highest version are listed, and it replaces the packaged one even
        // if that is higher.
        version = *std::ranges::max_element(versions, {}, numbers);
        for (const std::string& name : host::listFolder(packs_ + "/" + version)) {
            const std::string path = packs_ + "/" + version + "/" + name;
            // One line for each pack: "ui.zip" with 2048 bytes gives "ui:", its MD5,
            // ":2048:ui.zip".
            packs += name.substr(0, name.rfind('.')) + ":" + host::md5OfFile(path) + ":" +
                     std::to_string(std::filesystem::file_size(path)) + ":" + name + "\n";
        }
    }
    const std::string text = "verlua:" + version + "\nvercpp:" + packagedVersion("vercpp") + "\n" + packs;
    // The signature covers the text up to and including its last line break, so any change to the
    // text has to come before this.
    return text + "signature:" + host::toHex(host::sign(text, privateKey_)) + "\n";
}

std::string Updates::regionList() const {
    nlohmann::json regions = nlohmann::json::array();
    // Ids count from 1. The first region is the default and has the opening time; later ones are
    // marked as new and have none.
    for (int id = 1; id <= regions_; ++id)
        regions.push_back({{"id", id},
                           {"dId", id},
                           {"pid", 1},
                           {"name", "KV_CHINA_" + std::to_string(id)},
                           {"newSrv", id > 1},
                           {"default", id == 1},
                           {"openTime", id == 1 ? opened_ : ""}});
    const nlohmann::json country = {
        {"id", 1}, {"name", "KV_CHINA"}, {"icon", "icon/nations/server_china.png"}, {"list", regions}};
    return nlohmann::json{{"root", nlohmann::json::array({country})}}.dump(2);
}

}  // namespace korvalt::server
