#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "base/Observer.h"
#include "host/Http.h"
#include "net/PlatformBase.h"
#include "net/VersionFile.h"

namespace korvalt {

// Brings the game's files up to date before the game begins: asks the update server for its versions, fetches
// the packs that are new, and puts them in the place of the packaged files. Nothing fetched is ever run.
class SelfUpdate {
public:
    enum class End {
        Done,
        Failed,  // by the network or the server: to be tried again
        NoRoom,  // for the files on this device: to be tried again too
        TooOld,  // the player needs a new package from the store
    };

    // May be called again after a failure; the packs fetched until then are kept.
    void start(std::function<void(End)> ended);

    // What it does now: "loading", "linkFail", "downloadnew", "downloadFail", "updateSuc", "loadRegion" or
    // "inGame".
    Signal<std::string_view> status;
    struct Progress {
        std::size_t pack, packs;            // the one that comes in, and how many there are
        std::int64_t bytes = 0, total = 0;  // of that pack
    };
    Signal<const Progress&> progress;

    // Whether files have taken the place of packaged ones.
    bool hasNewFiles() const { return !packs_.empty(); }
    // The region list of the update server, if it has one.
    const std::optional<std::vector<ServerCountry>>& regions() const { return regions_; }

private:
    using Pack = VersionFile::Pack;

    void say(std::string_view status, void (SelfUpdate::*next)());
    void fail(std::string_view status, host::Fetched reason);
    void end(End end);

    void checkVersion();
    void compare(const VersionFile& package, const VersionFile& server);
    void fetchPacks();
    void fetchPack();
    void mountPacks();
    void askForRegions();
    void loadRegions();
    void takeRegions();

    std::function<void(End)> ended_;
    std::string version_;                // of the packs
    std::map<std::string, Pack> packs_;  // that the package lacks, by key
    std::vector<Pack> missing_;          // those that this device lacks too
    std::size_t fetched_ = 0;
    std::optional<std::vector<ServerCountry>> regions_;
    std::optional<host::Fetched> regionsFetched_;
    bool awaitsRegions_ = false;
    Subscription download_, regionList_, timer_;
};

}  // namespace korvalt
