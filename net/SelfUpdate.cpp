/*
 * Brings the game's files up to date in a chain of steps that timers and download callbacks drive.
 * The way leads from the signed version file over the comparison with the package to fetching,
 * checking and mounting packs, and ends with the region list, which is fetched alongside. Every
 * way out goes through end(). A failed run can be started again cheaply, since packs already
 * fetched are recognised by their MD5.
 */
#include "net/SelfUpdate.h"

#include "base/Timers.h"
#include "host/Crypto.h"
#include "host/Files.h"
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

std::string addressOf(const std::string& path) { return host::settings().downloadUrl + path; }

std::string fetched(const std::string& name) {
    return host::readOwnFile(host::downloads + name).value_or("");
}

// Reads a file that decides what may be downloaded. No pack and no other download can replace it.
std::string packaged(const std::string& file) { return host::readPackagedFile(file).value_or(""); }

// Goes by the content, so a damaged file under the right name counts as missing.
bool isHere(const VersionFile::Pack& pack) {
    return host::md5OfFile(host::downloads + pack.file) == pack.md5;
}

}  // namespace

void SelfUpdate::start(std::function<void(End)> ended) {
    ended_ = std::move(ended);
    askForRegions();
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

void SelfUpdate::fail(std::string_view message, host::Fetched reason) {
    status.emit(message);
    // A wrong signature or hash arrives here with Whole as its reason, and so ends as Failed.
    end(reason == host::Fetched::CantBeKept ? End::NoRoom : End::Failed);
}

void SelfUpdate::checkVersion() {
    tell("startupCheckVersion");
    download_ = host::downloadText(addressOf("version.txt"), "versionS.txt", [this](host::Fetched result) {
        // The server's file counts only if its signature fits the key from the package; a Whole
        // download alone isn't enough.
        const auto server = result == host::Fetched::Whole
                                ? readSignedVersionFile(fetched("versionS.txt"), packaged("update-key.pem"))
                                : std::nullopt;
        if (server) return compare(load_version_file(packaged("version.txt")), *server);
        fail(result == host::Fetched::CantBeKept ? "downloadFail" : "linkFail", result);
    });
}

void SelfUpdate::compare(const VersionFile& package, const VersionFile& server) {
    tell("startupLoadVersion");
    if (compareVersions(package.vercpp, server.vercpp) < 0) {
        tell("startupOldPack");
        status.emit("downloadnew");
        return end(End::TooOld);
    }
    if (compareVersions(server.verlua, package.verlua) < 0) {
        tell("startupTooNew");
        IODefines->scriptVersion = package.verlua;
        return loadRegions();
    }
    tell("startupZipList");
    version_ = server.verlua;
    packs_ = server.packs;
    // Leaves the packs whose content the package lacks; one with the same MD5 under the same key
    // is already there.
    std::erase_if(packs_, [&](const auto& entry) {
        const auto& [key, pack] = entry;
        const auto packaged = package.packs.find(key);
        return comesLater(pack) || (packaged != package.packs.end() && packaged->second.md5 == pack.md5);
    });
    tell("startupDownloadList");
    missing_.clear();
    fetched_ = 0;
    for (const auto& [key, pack] : packs_)
        if (!isHere(pack)) missing_.push_back(pack);
    tell("startupDownload");
    fetchPacks();
}

void SelfUpdate::fetchPacks() {
    if (fetched_ == missing_.size()) return mountPacks();
    progress.emit({fetched_ + 1, missing_.size()});
    timer_ = setTimeout([this] { fetchPack(); }, timeToRead);
}

void SelfUpdate::fetchPack() {
    // The callback keeps this reference, so missing_ must stay unchanged while the download runs.
    const Pack& pack = missing_[fetched_];
    const auto ended = [this, &pack](host::Fetched result) {
        // Whole speaks for the transfer, the MD5 for the content. The next pack starts from here,
        // so they come in one at a time.
        if (result == host::Fetched::Whole && isHere(pack)) {
            ++fetched_;
            return fetchPacks();
        }
        tell("startupDownloadFailed");
        fail("downloadFail", result);
    };
    download_ = host::download(addressOf(version_ + "/" + pack.file), pack.file, ended,
                               [this](std::int64_t bytes, std::int64_t total) {
                                   progress.emit({fetched_ + 1, missing_.size(), bytes, total});
                               });
}

void SelfUpdate::mountPacks() {
    tell("startupZipOpen");
    // Mounts packs kept from earlier runs too, not just those of missing_. This waits for the last
    // pack, so a half-fetched update isn't mounted.
    for (const auto& [key, pack] : packs_) host::mountPack(key, host::downloads + pack.file);
    IODefines->scriptVersion = version_;
    loadRegions();
}

// The region list is fetched beside the rest, since nothing else depends on it.
void SelfUpdate::askForRegions() {
    // A second start must not take the first one's result for its own.
    awaitsRegions_ = false;
    regionsFetched_.reset();
    regionList_.reset();
    regionList_ =
        host::downloadText(addressOf("region_list.txt"), "region_list.txt", [this](host::Fetched result) {
            regionsFetched_ = result;
            if (awaitsRegions_) takeRegions();
        });
}

void SelfUpdate::loadRegions() {
    tell("startupEntryMainBegin");
    status.emit("updateSuc");
    status.emit("loadRegion");
    tell("startLoadRegionList");
    awaitsRegions_ = true;
    // Whichever comes last, the end of the download or this step, calls takeRegions().
    if (regionsFetched_) takeRegions();
}

void SelfUpdate::takeRegions() {
    // Without a list the run still ends as Done, so a missing region list doesn't keep the player
    // out.
    if (regionsFetched_ == host::Fetched::Whole) {
        regions_ = readRegionList(fetched("region_list.txt"));
        tell(regions_ ? "startLoadRegionListOK" : "startLoadRegionListError");
    }
    status.emit("inGame");
    end(End::Done);
}

}  // namespace korvalt
