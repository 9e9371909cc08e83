#pragma once

#include <cstdint>
#include <string>

#include "base/Module.h"
#include "base/Table.h"
#include "base/Watcher.h"
#include "net/OneAtATime.h"

namespace pb {
class SseEnergy;
class SseUserData;
}  // namespace pb

namespace korvalt {

// The player as a lord: name and rank, prestige, gems and energy.
class LordModel : public Watcher {
public:
    LordModel();

    const std::string& name() const { return lord_.name; }
    std::string portrait() const;
    // 0 before the server has told of the lord.
    int level() const { return lord_.level; }
    int exp() const { return lord_.exp; }  // towards the next level
    // What the next level needs, how many soldiers this one allows in each place of an army, and how many
    // generals.
    int expNeeded() const;
    int mostSoldiers() const;
    int mostGenerals() const;
    int title() const { return lord_.title; }
    // The rows of his title and of the next one, which is empty at the top.
    Row titleRow() const;
    Row nextTitle() const;
    int honor() const { return lord_.honor; }  // prestige
    int honorLevel() const { return lord_.honorLevel; }
    int power() const { return lord_.power; }
    int gems() const { return lord_.gems; }
    std::int64_t registerTime() const { return lord_.registerTime; }
    // The date of the last daily award, as the number yyyymmdd, and whether that is today.
    int lastAward() const { return lord_.lastAward; }
    bool hasTodaysAward() const;

    // It comes back by itself up to GameDataEnergy::max; what is bought may exceed that.
    int energy() const { return energy_.now; }
    // How often it was bought today, which sets the price of the next time.
    int energyPurchases() const;
    // The row with that price and what it buys; empty when no more is sold today.
    Row energyOffer() const;

    // What the power is made of, in half stars.
    struct PowerStars {
        int vip = 0, general = 0, equipment = 0, skill = 0, technology = 0, soldier = 0;
    };
    const PowerStars& powerStars() const { return stars_; }

    bool rename(const std::string& name);
    bool upgradeTitle();
    bool buyEnergy();
    bool buyAward(int item);
    void askForPowerStars();

    // Something about the lord has changed, except his energy.
    Signal<> changed;
    // The lord has risen to this level, since the login. Comes after `changed`.
    Signal<int> risen;
    // The energy has changed.
    Signal<> energyChanged;

    // Brings the energy up to date.
    void grow();
    OneAtATime orders{changed};

    void restoreOriginal();

private:
    void load(const pb::SseUserData& message);
    Row levelRow() const;

    struct Lord {
        std::string name;
        int level = 0, exp = 0, title = 0, honor = 0, honorLevel = 0, power = 0, gems = 0, lastAward = 0;
        std::int64_t registerTime = 0;
    } lord_;
    struct Energy {
        int told = 0, purchases = 0, now = 0;
        int day = 0;             // of the purchases
        std::int64_t since = 0;  // 0 before the server has told

        int at(std::int64_t time) const;
    } energy_;
    PowerStars stars_;
    std::string wishedName_;  // until the server agrees
};

inline constinit Module<LordModel> UserData;

}  // namespace korvalt
