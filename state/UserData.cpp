/*
 * Holds what the server tells of the lord, and works out from the clock how much energy has come
 * back. Messages replace lord_, energy_ or stars_, and then a signal tells the listeners to read
 * anew. Limits and prices are looked up in tables by the current level, title or number of
 * purchases. Requests go out through orders, and the values they change are set only after an
 * answer. Between messages energy() stays as it is until grow() is called.
 */
#include "state/UserData.h"

#include <algorithm>

#include "base/DBCManager.h"
#include "base/GameData.h"
#include "base/IconsConfig.h"
#include "base/ServerTimeData.h"
#include "net/Transport.h"
#include "protocol/player.pb.h"
#include "state/Midnight.h"

namespace korvalt {

LordModel::LordModel() {
    hold(Transport->on([this](const pb::SseUserData& message) { load(message); }));
    hold(Transport->on([this](const pb::SseEnergy& message) {
        // The day is kept beside the purchases, so that they count as 0 from midnight on without a
        // new message.
        energy_ = {.told = message.energy(),
                   .purchases = message.fillnum(),
                   .day = ServerTimeData->dateNow(),
                   .since = message.updatetime()};
        energy_.now = energy_.at(ServerTimeData->serverNowTimeS());
        energyChanged.emit();
    }));
    hold(Transport->on([this](const pb::SsePowerStar& message) {
        // Filled by position, so the order must be that of the members of PowerStars.
        stars_ = {message.vip(),   message.general(), message.equipment(),
                  message.skill(), message.tech(),    message.soilder()};
        changed.emit();
    }));
    hold(Transport->on([this](const pb::SseChangeName& answer) {
        if (answer.result() != 0) return;
        lord_.name = wishedName_;
        changed.emit();
    }));
    // Nothing stored changes at midnight, but hasTodaysAward() and energyPurchases() compare with
    // today's date and now answer differently.
    watch(newDay, [this] {
        changed.emit();
        energyChanged.emit();
    });
}

void LordModel::load(const pb::SseUserData& message) {
    const int before = lord_.level;
    lord_ = {.name = message.name(),
             .level = std::max(0, message.level()),
             .exp = message.exp(),
             .title = message.title(),
             .honor = message.honor(),
             .honorLevel = message.honorlevel(),
             .power = message.power(),
             .gems = message.gem(),
             .lastAward = message.lastaward(),
             .registerTime = message.registertime()};
    changed.emit();
    // A level of 0 before means that this is the first message since the login, which is no rise.
    // From 7 to 8 is one.
    if (before > 0 && lord_.level > before) risen.emit(lord_.level);
}

int LordModel::expNeeded() const { return levelRow().integer("NeedPersonalExp"); }
int LordModel::mostSoldiers() const { return levelRow().integer("SoldiersNum"); }
int LordModel::mostGenerals() const { return levelRow().integer("MaxGenaral"); }

Row LordModel::titleRow() const { return DBCManager->reached("PersonalTitle", lord_.title); }
Row LordModel::nextTitle() const { return DBCManager->get("PersonalTitle", lord_.title + 1); }

bool LordModel::hasTodaysAward() const { return ServerTimeData->isToday(lord_.lastAward); }

int LordModel::energyPurchases() const {
    return ServerTimeData->isToday(energy_.day) ? energy_.purchases : 0;
}

// Rows are numbered by purchase: after 2 purchases today, row 3 is the offer.
Row LordModel::energyOffer() const { return DBCManager->get("RecoverEnergy", energyPurchases() + 1); }

Row LordModel::levelRow() const { return DBCManager->reached("PersonalLevel", lord_.level); }

// All lords look alike so far.
std::string LordModel::portrait() const { return IconsConfig::portrait("yuandunqishi"); }

int LordModel::Energy::at(std::int64_t time) const {
    // Energy at or above the maximum neither grows nor is cut. Below it, only full intervals
    // count, and a time before the server's gives no gain.
    if (since == 0 || told >= GameDataEnergy::max) return told;
    const auto gained = std::max<std::int64_t>(0, time - since) / GameDataEnergy::recover;
    return static_cast<int>(std::min<std::int64_t>(GameDataEnergy::max, told + gained));
}

// Counts from the server's last figure and not from the previous result, so it may be called at
// any pace without adding anything twice.
void LordModel::grow() {
    const int now = energy_.at(ServerTimeData->serverNowTimeS());
    if (std::exchange(energy_.now, now) != now) energyChanged.emit();
}

bool LordModel::rename(const std::string& name) {
    // While a request is under way, its name must be kept, or the answer to it would set the later
    // name.
    if (orders.free()) wishedName_ = name;
    pb::SceChangeName request;
    request.set_name(name);
    return orders.send(request);
}

bool LordModel::upgradeTitle() {
    // The new title is fixed when sending. If title 3 is raised and user data with 4 comes before
    // the answer, the answer sets 4 again, not 5.
    return orders.send(pb::SceTitleUpgrade(), 0, [this, next = lord_.title + 1] {
        lord_.title = next;
        changed.emit();
    });
}
bool LordModel::buyEnergy() { return orders.send(pb::SceEnergyFill()); }

bool LordModel::buyAward(int item) {
    pb::SceAward request;
    request.set_propindex(item);
    return orders.send(request, 0, [this] {
        lord_.lastAward = ServerTimeData->dateNow();
        changed.emit();
    });
}

void LordModel::askForPowerStars() { Transport->Send(pb::ScePowerStarLoad()); }

// With the level back at 0, the next user data counts as a login and not as a rise.
void LordModel::restoreOriginal() {
    lord_ = {};
    energy_ = {};
    stars_ = {};
}

}  // namespace korvalt
