#pragma once

#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <set>
#include <string>
#include <utility>
#include <vector>

#include "server/Common.h"
#include "server/Land.h"
#include "server/PlayerFiles.h"
#include "server/Rules.h"
#include "server/alliances.pb.h"
#include "server/arena.pb.h"
#include "server/events.pb.h"
#include "server/lead.pb.h"
#include "server/payments.pb.h"

namespace korvalt::server {

// All players, and the time that they share. A rule that has to do with several players finds the others
// here:
//     Player* other = world().find(request.uid());
// A player who is found this way may be changed: he is told of it and saved. If the request is refused, the
// change is undone.
class World {
public:
    using Message = google::protobuf::Message;

    // Reads all players from the folder, and keeps them there. Without a folder, they are forgotten in the
    // end. Time never goes back: if `now`, which the device's clock says, is earlier than before, the world
    // is ahead of it from then on.
    explicit World(int now, const std::string& folder = "", std::int64_t opened = 0);

    int now() const { return now_; }
    // Lets time pass. Everything that ends until then happens in the order of time, whichever player it
    // belongs to.
    void pass(int now);
    // The moment up to which time passes just now: far ahead of now() after a long absence.
    int until() const { return until_; }
    // Saves how far time has come, for the case that the device's clock goes back before the next start.
    void rest();

    // Null when there is no such player. A neighbour becomes a player when he is looked for.
    Player* find(const std::string& uid);
    // Whether find() would find him.
    bool has(const std::string& uid);
    // The player with this uid, who is created if he is new.
    Player& admit(const std::string& uid, int region = 1, const std::string& name = "");
    // Only to look at. The state of each player is that of his own `now`, which may be a while ago.
    const std::map<std::string, Player>& players() const { return players_; }
    // One of them; null for neighbours whom nobody has looked for.
    const Player* known(const std::string& uid) const {
        const auto found = players_.find(uid);
        return found == players_.end() ? nullptr : &found->second;
    }

    // As with players, a refusal undoes what was changed.
    const Alliances& alliances() const { return alliances_.get(); }
    Alliances& changeAlliances() { return alliances_.change(); }
    const Arena& arena() const { return arena_.get(); }
    Arena& changeArena() { return arena_.change(); }
    const Events& events() const { return events_.get(); }
    Events& changeEvents() { return events_.change(); }
    const Payments& payments() const { return payments_.get(); }
    Payments& changePayments() { return payments_.change(); }

    // Whether a player is in the game at this moment. If so he is told of everything at once, else he gets a
    // letter.
    std::function<bool(const std::string& uid)> isHere = [](const std::string&) { return false; };
    // Tells a player something that is no part of his state, after the changes of his state. If he isn't in
    // the game, he never gets it.
    void tell(const std::string& uid, const Message& news);
    using News = std::pair<std::string, std::shared_ptr<const Message>>;
    std::vector<News> takeNews() { return std::exchange(news_, {}); }

    // When a region opened. Only the first region has such a date; in the others it is always the first day.
    std::int64_t opened(int region) const { return region == 1 ? opened_ : now_; }
    void open(std::int64_t time) { opened_ = time; }

    // What stands in a region before any player comes.
    const Land& land(int region) { return lands_.try_emplace(region, region).first->second; }

    std::optional<pb::PB_Mail> letter(const Player& player, int id) const {
        return files_.letter(player, id);
    }
    // The letters that are newer than this one, including rewards.
    std::vector<pb::PB_Mail> letters(const Player& player, int after) const {
        return files_.letters(player, after);
    }

    // Does what the rules do at each login.
    void receive(Player& player) {
        attempt([&] { rules_.receive(touch(player)); });
    }
    std::unique_ptr<Message> answer(Player& player, const Message& request);
    std::unique_ptr<Message> refuse(const Message& request, Refusal reason) const {
        return rules_.refuse(request, reason);
    }
    // Makes a change that no client has asked for. If it is refused or can't be saved, it is undone.
    std::optional<Refusal> attempt(const std::function<void()>& change);

private:
    // The time that it is for the world when the device's clock says this, and the latest that it has known.
    int follow(int clock, int latest);
    // An empty tile when there is no such neighbour.
    Land::Tile cityOfNeighbour(const std::string& uid);
    Player& begin(const std::string& uid, int region, const std::string& name);
    // Brings a player's state up to date.
    void bring(Player& player);
    // The same, and keeps a copy of it, so that changes can be undone.
    Player& touch(Player& player);
    // Makes a change, and then works out what follows from it for all players whom it has touched.
    std::optional<Refusal> run(const std::function<void()>& change);
    // The players who were touched and have changed.
    std::set<Player*> changed() const;
    // Calls `change` with each part of the state that belongs to no player.
    void forCommons(auto change) {
        change(alliances_);
        change(arena_);
        change(events_);
        change(payments_);
        change(lead_);
    }
    // Saves these players, and what has changed of the parts that belong to no player. False when the disk
    // doesn't take it.
    bool save(const std::set<Player*>& players);

    const Rules rules_;
    PlayerFiles files_;
    std::map<std::string, Player> players_;  // by uid
    std::map<int, Land> lands_;              // by region
    std::map<Player*, Player> touched_;      // as they were before the change
    Common<Alliances> alliances_{files_};
    Common<Arena> arena_{files_};
    Common<Events> events_{files_};
    Common<Payments> payments_{files_};
    Common<Lead> lead_{files_};
    std::vector<News> news_;
    int now_ = 0, until_ = 0;
    std::int64_t opened_;
};

// The world whose rules run at this moment.
World& world();

}  // namespace korvalt::server
