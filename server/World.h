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
#include "server/payments.pb.h"

namespace korvalt::server {

// All players, and the time through which they go together. A rule that has to do with more than one of them
// finds the others here:
//     Player* other = world().find(request.uid());
// Whoever is found so may be changed: he is told of it and saved, or is as before when the request is
// refused.
class World {
public:
    using Message = google::protobuf::Message;

    // Reads all players from the folder, which keeps them; without one they are forgotten. Time goes on from
    // where it stopped, and is ahead of `now` if it was so then.
    explicit World(int now, const std::string& folder = "", std::int64_t opened = 0);

    int now() const { return now_; }
    // What ends until then, happens in the order of time, whoever's it is.
    void pass(int now);

    // Nobody when there is no such player. A neighbour becomes one when he is looked for.
    Player* find(const std::string& uid);
    // Whether find() would find him.
    bool has(const std::string& uid);
    // The player of that uid, who begins here if need be.
    Player& admit(const std::string& uid, int region = 1, const std::string& name = "");
    // To look at. They may be as old as the last change of them.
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

    // Who plays at this moment hears of everything at once; whoever is away finds a letter.
    std::function<bool(const std::string& uid)> isHere = [](const std::string&) { return false; };
    // Tells a player something that is no part of his state, once his state is told. Who is away misses it.
    void tell(const std::string& uid, const Message& news);
    using News = std::pair<std::string, std::shared_ptr<const Message>>;
    std::vector<News> takeNews() { return std::exchange(news_, {}); }

    // When a region opened. That of the first one is known; in the others it is always the first day.
    std::int64_t opened(int region) const { return region == 1 ? opened_ : now_; }
    void open(std::int64_t time) { opened_ = time; }

    // What stands there by nature.
    const Land& land(int region) { return lands_.try_emplace(region, region).first->second; }

    std::optional<pb::PB_Mail> letter(const Player& player, int id) const {
        return files_.letter(player, id);
    }
    // Those that are newer than this one, rewards too.
    std::vector<pb::PB_Mail> letters(const Player& player, int after) const {
        return files_.letters(player, after);
    }

    // The player comes into the game.
    void receive(Player& player) {
        attempt([&] { rules_.receive(touch(player)); });
    }
    std::unique_ptr<Message> answer(Player& player, const Message& request);
    std::unique_ptr<Message> refuse(const Message& request, Refusal reason) const {
        return rules_.refuse(request, reason);
    }
    // Does something that is no request. When it is refused or can't be saved, all is as before.
    std::optional<Refusal> attempt(const std::function<void()>& change);

private:
    // Nothing when there is no such neighbour.
    Land::Tile cityOfNeighbour(const std::string& uid);
    Player& begin(const std::string& uid, int region, const std::string& name);
    // Brings a player to this moment.
    void bring(Player& player);
    // And notes how he is, so that he can be as before.
    Player& touch(Player& player);
    // Does something to players, and what follows from it.
    std::optional<Refusal> run(const std::function<void()>& change);
    // The touched who have changed.
    std::set<Player*> changed() const;
    // What belongs to nobody.
    void forCommons(auto change) {
        change(alliances_);
        change(arena_);
        change(events_);
        change(payments_);
    }
    // Them, and what has changed of what belongs to nobody. False when the disk doesn't take it.
    bool save(const std::set<Player*>& players);

    const Rules rules_;
    PlayerFiles files_;
    std::map<std::string, Player> players_;  // by uid
    std::map<int, Land> lands_;              // by region
    std::map<Player*, Player> touched_;      // as they were
    Common<Alliances> alliances_{files_};
    Common<Arena> arena_{files_};
    Common<Events> events_{files_};
    Common<Payments> payments_{files_};
    std::vector<News> news_;
    int now_ = 0;
    std::int64_t opened_;
};

// The one whose rules run now.
World& world();

}  // namespace korvalt::server
