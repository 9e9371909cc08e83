#pragma once

#include <array>
#include <cstdint>
#include <map>
#include <vector>

#include "base/Module.h"
#include "base/Watcher.h"
#include "net/OneAtATime.h"
#include "state/General.h"

namespace pb {
class SseGeneral_General;
class SseGeneral_Refresh;
}  // namespace pb

namespace korvalt {

// The player's generals, and what the tavern offers. A tier of recruits is a row of "Recruit", 1 to 3.
class GeneralModel : public Watcher {
public:
    static constexpr int tiers = 3;

    GeneralModel();

    // Null when the player has no such general.
    const General* find(int id) const;
    int count() const { return static_cast<int>(generals_.size()); }
    // The strongest first; all() puts those who are busy before the others.
    std::vector<General> all() const;
    std::vector<General> strongest() const;
    // Those who neither march nor defend the city, the strongest first.
    std::vector<General> idle() const;
    // Who is suggested to lead the next army: the last leader, or else the strongest. 0 when all are busy.
    int nextLeader() const;
    void noteLeader(int id) { lastLeader_ = id; }

    enum class State { Waits, Defends, Marches };
    State state(const General& general) const;
    // Whether the player still has this general, and he is free.
    bool isIdle(int id) const;

    // With what the star map gives to the player's generals.
    General::Attributes attributes(const General& general) const;
    int soldiers(const General& general) const;

    // Recruits that cost nothing: how many there are now, and when the next comes (0 when there is no room).
    int freeRecruits(int tier) const;
    std::int64_t nextFreeRecruit(int tier) const;
    int souls() const { return souls_; }

    enum class Payment { Free, Card, Gems, Souls };
    bool recruit(int tier, Payment payment);
    bool dismiss(const std::vector<int>& generals);
    // Gives him an item that brings experience, if need be a newly bought one.
    bool teach(int general, int item, bool buy);

    // Something of the above has changed.
    Signal<> changed;
    // The player has one more. Comes after `changed`.
    Signal<const General&> joined;

    // Keys are the ids of generals who learn; 0 is for recruiting and dismissing.
    OneAtATime orders{changed};

    void restoreOriginal();

private:
    void keep(const pb::SseGeneral_General& entry);
    void keep(const pb::SseGeneral_Refresh& refresh);

    struct Recruits {
        int free = 0;
        std::int64_t since = 0, period = 0;  // when the next began to come, and how long it takes
    };
    std::int64_t grown(int tier) const;

    std::map<int, General> generals_;
    std::array<Recruits, tiers> recruits_;
    int souls_ = 0, lastLeader_ = 0;
};

inline constinit Module<GeneralModel> GeneralData;

}  // namespace korvalt
