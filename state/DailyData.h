#pragma once

#include <array>
#include <optional>

#include "base/GameData.h"
#include "base/Module.h"
#include "base/Watcher.h"
#include "net/OneAtATime.h"
#include "protocol/reward.pb.h"

namespace korvalt {

// A chest that can be opened each day.
struct DailyChest {
    pb::SceTakeLottery::Type id;  // as the server counts them
    const char* name;             // a key of the languages
    int price = 0;                // gems
    int level = 0;                // of the lord
};
inline constexpr std::array dailyChests{
    DailyChest{pb::SceTakeLottery::FreeLottery, "KV_FREE_TREASURE_CHEST"},
    DailyChest{pb::SceTakeLottery::BigGemLottery, "KV_LUXURY_TREASURE_CHEST", GameDataLottery::bigcost},
    DailyChest{pb::SceTakeLottery::SuperGemLottery, "KV_SOLDIER_TREASURE_CHEST", GameDataLottery::supercost,
               GameDataLottery::superlimit}};

// What waits for the player each day: chests, and gifts for the days on which he comes in a row.
class DailyModel : public Watcher {
public:
    DailyModel();

    // Which of the days in a row today is, from 1 on, and whether its gift can be taken.
    int daysInARow() const;
    bool canGetLoginReward() const;
    void takeLoginReward();
    // Whether the gift of so many days ago was taken. The server tells only the latest; this device has noted
    // those before.
    bool tookLoginReward(int daysAgo) const;

    // How often a chest can still be opened today; nothing where there is no limit.
    std::optional<int> left(const DailyChest& chest) const;
    bool hasFreeChest() const { return left(dailyChests.front()) != 0; }
    void open(const DailyChest& chest);

    // Asks the server for all this. That also happens by itself when a new day begins.
    void sync();

    // A chest was opened, which holds what this row of "Dailylottery" says.
    Signal<int> opened;
    // The player has got the gift of the day.
    Signal<> given;

    // Something of the above has changed.
    Signal<> changed;
    // Keys are the values of SceTakeLottery::Type.
    OneAtATime orders{changed};

    void restoreOriginal();

private:
    void noteLoginReward() const;
    void take(pb::SceTakeLottery::Type type, std::function<void(const pb::SseTakeLottery&)> granted);

    pb::SseLottery lottery_;
};

inline constinit Module<DailyModel> DailyData;

}  // namespace korvalt
