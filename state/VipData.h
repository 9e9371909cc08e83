#pragma once

#include <string_view>

#include "base/Module.h"
#include "base/Table.h"
#include "base/Watcher.h"

namespace korvalt {

// What the player can do only so often at the same time, or in one day.
enum class Queue { Build, Research, Barrack, Barrack2, Forge, March, Energy };

// The player's VIP level, and how much it allows. Levels are those that the player sees, from 0.
class VipModel : public Watcher {
public:
    VipModel();

    int level() const { return level_; }
    bool isTopLevel() const { return !row(level_ + 1); }
    // Gems bought so far. The column "Gem" of the next level's row says how many that level takes.
    int totalBuy() const { return totalBuy_; }
    // What a level allows; empty above the top.
    Row row(int level) const;
    // What the player's level allows.
    Row row() const;
    // The lowest level whose row has at least so much in that column; 0 when none has.
    int levelWith(const char* column, int least) const;

    struct Usage {
        int used = 0, limit = 0;
    };
    // Work that waits its turn counts too.
    Usage queue(Queue queue) const;
    // How many barracks are at work, of those that stand.
    Usage camps() const;
    // Whether one more can begin. If not, a box says so and offers the VIP level that allows it.
    bool requireFreeQueue(Queue queue) const;
    // Offers one more builder for gems, or else the VIP level that allows one more.
    void offerBuilder() const { offerBuilder("KV_VIP_BUY_BUILD_COUNT_GEM"); }

    // The level or the gems bought so far have changed.
    Signal<> changed;
    // The player has come to this level, since the login. Comes after `changed`.
    Signal<int> risen;

    void restoreOriginal();

private:
    void refuse(Queue queue, int limit) const;
    void offerBuilder(std::string_view question) const;

    bool known_ = false;  // the server has told
    int level_ = 0, totalBuy_ = 0;
};

inline constinit Module<VipModel> VipData;

}  // namespace korvalt
