#include "server/World.h"

#include <algorithm>

#include "host/Log.h"
#include "server/Limits.h"
#include "server/rules/Neighbours.h"
#include "server/rules/WorldMap.h"

namespace korvalt::server {

namespace {

thread_local World* current = nullptr;

bool same(const auto& a, const auto& b) { return a.SerializeAsString() == b.SerializeAsString(); }

}  // namespace

World& world() { return *current; }

World::World(int now, const std::string& folder, std::int64_t opened)
    : files_(folder), players_(files_.readAll()), opened_(opened) {
    constexpr int year = 366 * 86'400;
    constexpr int last = 2'120'000'000;  // in 2037, shortly before the times end (server/Limits.cpp)
    current = this;
    int latest = 0;
    for (auto& [uid, player] : players_) {
        // Hardly anything could follow on a time that far ahead, so it must be wrong.
        if (!player.has_now() || player.now() > std::max(now, last)) player.set_now(now);
        latest = std::max(latest, player.now());
    }
    const int time = follow(now, latest);
    // Makes up for a year at most, or else a start could take very long.
    now_ = std::max(latest, time - year);
    for (auto& [uid, player] : players_) rules_.fill(player);
    rules_.mendCommons();
    for (auto& [uid, player] : players_) rules_.mendState(player);
    pass(time);  // for everything that has ended while the server was off
}

int World::follow(int clock, int latest) {
    // A clock that has gone back is wrong now, or was so before. Both times it goes on evenly from here.
    const std::int64_t lead = lead_.get().seconds();
    const int time = latest <= clock ? clock : std::max(latest, static_cast<int>(clock + lead));
    if (time - clock != lead) lead_.change().set_seconds(time - clock);
    return time;
}

void World::pass(int now) {
    current = this;
    until_ = now;
    std::set<Player*> unsaved;
    while (true) {
        Player* next = nullptr;
        int first = now + 1;
        for (auto& [uid, player] : players_)
            if (const int end = rules_.nextEnd(player); end < first) next = &player, first = end;
        if (!next) break;
        now_ = std::max(now_, first);
        touched_.clear();
        forCommons([](auto& common) { common.begin(); });
        if (const auto refusal = run([&] { rules_.end(touch(*next)); }))
            host::fault("server: what ended for ", next->uid(), " was refused: ", static_cast<int>(*refusal));
        for (const auto& [player, before] : touched_) unsaved.insert(player);
    }
    save(unsaved);  // if that fails, it is logged and tried again with the next change
    now_ = std::max(now_, now);
    touched_.clear();
    for (auto& [uid, player] : players_)
        // Neighbours are brought up to date when somebody looks for them.
        if (!homeOfNeighbour(uid)) run([&] { bring(player); });
}

void World::rest() {
    std::set<Player*> players;
    for (auto& [uid, player] : players_)
        if (!homeOfNeighbour(uid)) players.insert(&player);
    save(players);
}

bool World::has(const std::string& uid) { return players_.contains(uid) || cityOfNeighbour(uid).has_uid(); }

Land::Tile World::cityOfNeighbour(const std::string& uid) {
    const auto home = homeOfNeighbour(uid);
    const Land::Tile city = home ? land(home->region).at(home->x, home->y) : Land::Tile();
    return city.uid() == uid ? city : Land::Tile();
}

Player* World::find(const std::string& uid) {
    const auto found = players_.find(uid);
    if (found != players_.end()) return &touch(found->second);
    const Land::Tile city = cityOfNeighbour(uid);
    if (!city.has_uid()) return nullptr;
    Player& neighbour = begin(uid, homeOfNeighbour(uid)->region, city.name());
    inherit(neighbour, city);
    bring(neighbour);
    files_.save({&neighbour});  // if that fails, it is logged, and he begins anew after a restart
    return &touch(neighbour);
}

Player& World::admit(const std::string& uid, int region, const std::string& name) {
    current = this;
    if (const auto found = players_.find(uid); found != players_.end()) {
        Player& player = found->second;
        player.set_region(region);
        // A city that was founded before there was a map may stand on something.
        if (land(region).at(player.march().x(), player.march().y()).type() != pb::SseBattleField::SPACE)
            settle(player);
        return player;
    }
    Player& player = begin(uid, region, name);
    files_.save({&player});  // if that fails, it is logged and tried again with his next change
    return player;
}

Player& World::begin(const std::string& uid, int region, const std::string& name) {
    Player& player = players_[uid];
    player.set_uid(uid);
    player.set_region(region);
    player.set_now(now_);
    rules_.fill(player);
    player.mutable_user()->set_name(name);
    bring(player);
    return player;
}

std::unique_ptr<World::Message> World::answer(Player& player, const Message& request) {
    std::unique_ptr<Message> answer;
    const auto refusal = attempt([&] { answer = rules_.answer(touch(player), request); });
    return refusal ? refuse(request, *refusal) : std::move(answer);
}

std::optional<Refusal> World::attempt(const std::function<void()>& change) {
    current = this;
    touched_.clear();  // players may also be looked up without a change
    forCommons([](auto& common) { common.begin(); });
    const std::size_t news = news_.size();
    std::optional<Refusal> refusal = run(change);
    const std::set<Player*> changed = this->changed();
    const bool isUnsaved = !refusal && !save(changed);
    if (isUnsaved) refusal = Refusal::Unsaved;  // what can't be saved must not reach anybody
    if (refusal) {
        for (Player* player : changed) *player = touched_[player];
        forCommons([](auto& common) { common.undo(); });
        news_.resize(news);
    }
    if (isUnsaved) save(changed);  // some files may hold the undone change already
    return refusal;
}

bool World::save(const std::set<Player*>& players) {
    std::vector<const Message*> commons;
    forCommons([&](auto& common) {
        if (common.isUnsaved()) commons.push_back(&common.get());
    });
    for (Player* player : players) limit(*player);
    const bool areSaved = files_.save(players, commons);
    forCommons([=](auto& common) { common.note(areSaved); });
    return areSaved;
}

void World::tell(const std::string& uid, const Message& news) {
    std::shared_ptr<Message> kept(news.New());
    kept->CopyFrom(news);
    news_.emplace_back(uid, std::move(kept));
}

void World::bring(Player& player) {
    player.set_now(std::max(player.now(), now_));
    rules_.settle(player);
}

Player& World::touch(Player& player) {
    if (touched_.contains(&player)) return player;
    bring(player);
    touched_[&player] = player;
    return player;
}

std::optional<Refusal> World::run(const std::function<void()>& change) {
    try {
        change();
        for (auto& [player, before] : touched_) rules_.settle(*player);
        return std::nullopt;
    } catch (Refusal reason) {
        return reason;
    } catch (const std::exception& error) {
        host::fault("server: a rule failed: ", error.what());
        return Refusal::Unknown;
    }
}

std::set<Player*> World::changed() const {
    std::set<Player*> changed;
    for (const auto& [player, before] : touched_)
        if (!same(*player, before)) changed.insert(player);
    return changed;
}

}  // namespace korvalt::server
