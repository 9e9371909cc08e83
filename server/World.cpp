#include "server/World.h"

#include <algorithm>

#include "host/Log.h"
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
    current = this;
    for (auto& [uid, player] : players_) {
        if (!player.has_now()) player.set_now(now);
        rules_.fill(player);
        now_ = std::max(now_, player.now());
    }
    pass(now);  // whatever ended while nobody was here
}

void World::pass(int now) {
    current = this;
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
        if (run([&] { rules_.end(touch(*next)); })) host::fault("server: what ended was refused");
        unsaved.merge(changed());
    }
    save(unsaved);  // or else logged, and tried again with the next change
    now_ = std::max(now_, now);
    for (auto& [uid, player] : players_)
        if (!homeOfNeighbour(uid)) bring(player);  // the others when somebody looks for them
}

Player* World::find(const std::string& uid) {
    const auto found = players_.find(uid);
    if (found != players_.end()) return &touch(found->second);
    const auto home = homeOfNeighbour(uid);
    if (!home) return nullptr;
    const Land::Tile city = land(home->region).at(home->x, home->y);
    if (city.uid() != uid) return nullptr;
    Player& neighbour = begin(uid, home->region, city.name());
    inherit(neighbour, city);
    bring(neighbour);
    files_.save({&neighbour});  // or else logged there; he would begin anew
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
    files_.save({&player});  // or else logged there, and tried again with his next change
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
    touched_.clear();  // somebody may have been found for no change
    forCommons([](auto& common) { common.begin(); });
    const std::size_t news = news_.size();
    std::optional<Refusal> refusal = run(change);
    const std::set<Player*> changed = this->changed();
    const bool isUnsaved = !refusal && !save(changed);
    if (isUnsaved) refusal = Refusal::Unsaved;  // nobody gets what would be gone tomorrow
    if (refusal) {
        for (Player* player : changed) *player = touched_[player];
        forCommons([](auto& common) { common.undo(); });
        news_.resize(news);
    }
    if (isUnsaved) save(changed);  // some files may have taken it
    return refusal;
}

bool World::save(const std::set<Player*>& players) {
    std::vector<const Message*> commons;
    forCommons([&](auto& common) {
        if (common.isUnsaved()) commons.push_back(&common.get());
    });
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
