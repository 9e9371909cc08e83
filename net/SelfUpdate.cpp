#include "net/SelfUpdate.h"

#include "base/Timers.h"
#include "host/Crypto.h"
#include "host/Files.h"
#include "host/Http.h"
#include "host/Settings.h"
#include "net/IODefines.h"
#include "net/RegionList.h"
#include "net/statisticsManager.h"

namespace korvalt {
namespace {

constexpr double timeToRead = 500;

// Sounds and films wait until they are needed.
bool comesLater(const VersionFile::Pack& pack) {
    return pack.file == "video.zip" || pack.file == "sound.zip";
}

void tell(const char* tag) { statisticsManager->startup(tag); }

std::string textOf(const std::string& file) { return host::readFile(file).value_or(""); }

}  // namespace

void SelfUpdate::start(std::function<void(End)> ended) {
    ended_ = std::move(ended);
    tell("startupStartBegin");
    tell("startupStartEnd");
    if (host::settings().debug)
        say("inGame", &SelfUpdate::loadRegions);
    else
        say("loading", &SelfUpdate::checkVersion);
}

void SelfUpdate::say(std::string_view message, void (SelfUpdate::*next)()) {
    status.emit(message);
    timer_ = setTimeout([this, next] { (this->*next)(); }, timeToRead);
}

void SelfUpdate::end(End end) {
    const auto ended = ended_;  // a copy, since it may end this object
    ended(end);
}

void SelfUpdate::fetch(const std::string& path, const std::string& name, std::function<void(bool)> ended,
                       std::function<void(std::int64_t, std::int64_t)> progressed) {
    download_ =
        host::download(host::settings().downloadUrl + path, name, std::move(ended), std::move(progressed));
}

void SelfUpdate::checkVersion() {
    tell("startupCheckVersion");
    fetch("version.txt", "versionS.txt", [this](bool done) {
        const auto server =
            done ? readSignedVersionFile(textOf("versionS.txt"), textOf("update-key.pem")) : std::nullopt;
        if (server) return compare(load_version_file(textOf("version.txt")), *server);
        status.emit("linkFail");
        end(End::Failed);
    });
}

void SelfUpdate::compare(const VersionFile& package, const VersionFile& server) {
    tell("startupLoadVersion");
    if (verNumberComp(package.vercpp, server.vercpp) < 0) {
        tell("startupOldPack");
        status.emit("downloadnew");
        return end(End::TooOld);
    }
    if (verNumberComp(server.verlua, package.verlua) < 0) {
        tell("startupTooNew");
        IODefines->scriptVersion = package.verlua;
        return loadRegions();
    }
    tell("startupZipList");
    version_ = server.verlua;
    packs_ = server.packs;
    std::erase_if(packs_, [&](const auto& entry) {
        const auto& [key, pack] = entry;
        const auto packaged = package.packs.find(key);
        return comesLater(pack) || (packaged != package.packs.end() && packaged->second.md5 == pack.md5);
    });
    tell("startupDownloadList");
    missing_.clear();
    fetched_ = 0;
    for (const auto& [key, pack] : packs_)
        if (host::md5OfFile(pack.file) != pack.md5) missing_.push_back(pack);
    tell("startupDownload");
    fetchPacks();
}

void SelfUpdate::fetchPacks() {
    if (fetched_ == missing_.size()) return mountPacks();
    progress.emit({fetched_ + 1, missing_.size()});
    timer_ = setTimeout([this] { fetchPack(); }, timeToRead);
}

void SelfUpdate::fetchPack() {
    const Pack& pack = missing_[fetched_];
    const auto ended = [this, &pack](bool done) {
        if (done && host::md5OfFile(pack.file) == pack.md5) {
            ++fetched_;
            return fetchPacks();
        }
        status.emit("downloadFail");
        tell("startupDownloadFailed");
        end(End::Failed);
    };
    fetch(version_ + "/" + pack.file, pack.file, ended, [this](std::int64_t bytes, std::int64_t total) {
        progress.emit({fetched_ + 1, missing_.size(), bytes, total});
    });
}

void SelfUpdate::mountPacks() {
    tell("startupZipOpen");
    for (const auto& [key, pack] : packs_) host::mountPack(key, pack.file);
    IODefines->scriptVersion = version_;
    loadRegions();
}

void SelfUpdate::loadRegions() {
    tell("startupEntryMainBegin");
    status.emit("updateSuc");
    status.emit("loadRegion");
    tell("startLoadRegionList");
    fetch("region_list.txt", "region_list.txt", [this](bool done) {
        if (done) {
            regions_ = readRegionList(textOf("region_list.txt"));
            tell(regions_ ? "startLoadRegionListOK" : "startLoadRegionListError");
        }
        status.emit("inGame");
        end(End::Done);
    });
}

}  // namespace korvalt
