/*
 * Joins the world, the accounts, the sales, the updates and the players' sessions behind one
 * network. A request goes to accounts, sales and updates in turn until one of them answers. Each
 * tick moves the world to the clock's time and then tells the sessions what has changed. The
 * functions that look at or change the state from outside do so within network_.run().
 */
#include "server/Server.h"

#include <filesystem>

#include "base/Dates.h"
#include "host/Clock.h"
#include "host/Files.h"
#include "host/Log.h"
#include "host/Protect.h"
#include "server/Session.h"

namespace korvalt::server {

namespace {

std::string absolute(const std::string& path) {
    return path.empty() ? path : std::filesystem::absolute(path).string();
}

}  // namespace

Server::Server(const Settings& settings)
    : world_(host::getTime(), host::writableFolder() + "server/", parseTime(settings.opened)),
      settled_(settings.settled),
      manner_{.terse = settings.terse, .stateFirst = settings.stateFirst},
      clock_(settings.speed, world_.now()),
      accounts_(
          host::writableFolder() + "server/accounts.json", Land::regions,
          [this](int region, const std::string& name) { return world_.land(region).hasNeighbour(name); }),
      sales_(world_,
             [this](const std::string& uid) {
                 // Only an account with a name counts as known. state() then brings its player
                 // into the world, which Sales needs before it can give him a package.
                 const bool isKnown = !accounts_.nameOf(uid).empty();
                 if (isKnown) state(uid);
                 return isKnown;
             }),
      updates_(absolute(settings.packs), host::readFile(absolute(settings.key)).value_or(""), Land::regions,
               settings.opened),
      network_(settings.port,
               {.asked = [this](const HttpRequest& request) { return answer(request); },
                .called = [this](Line& line) { return std::make_unique<Session>(*this, line); },
                .tick = [this] { tick(); }}) {
    world_.isHere = [this](const std::string& uid) {
        const auto session = sessions_.find(uid);
        return session != sessions_.end() && session->second->isInGame();
    };
    misbehave([&](Mischief& mischief) {
        mischief = {.delay = settings.delay,
                    .split = settings.split,
                    .refuse = settings.refuse,
                    .mute = settings.mute,
                    .cut = settings.cut,
                    .noise = settings.noise};
    });
}

void Server::rest() {
    network_.run([this] { world_.rest(); });
}

HttpAnswer Server::answer(const HttpRequest& request) {
    // This status stands unless find() gets as far as returning an answer.
    HttpAnswer answer{.status = 500};
    host::protect([&] { answer = find(request); }, "server: ", request.path);
    return answer;
}

HttpAnswer Server::find(const HttpRequest& request) {
    host::log("server: " + request.path);  // the rest holds secrets
    // Comes before the others, so a refusal covers the pages of all of them, but only those ending
    // in ".game": "version.txt" is still looked up.
    if (network_.mischief.refuse > 0 && request.path.ends_with(".game"))
        return {R"({"content":"We will be back soon.","ret":)" + std::to_string(network_.mischief.refuse) +
                "}"};
    if (const auto answer = accounts_.answer(request, port())) return *answer;
    if (const auto answer = sales_.answer(request)) return *answer;
    if (const auto answer = updates_.answer(request)) return *answer;
    if (request.path == "event.game") return {};
    return {.status = 404};
}

Player& Server::state(const std::string& uid) {
    // Must be asked before admit(), which brings the player in. Otherwise nobody would be new, and
    // `settled_` would have no effect.
    const bool isNew = !world_.players().contains(uid);
    Player& player = world_.admit(uid, accounts_.regionOf(uid), accounts_.nameOf(uid));
    if (isNew && settled_) player.mutable_init()->set_guidecomplete(true);
    return player;
}

void Server::tick() {
    world_.pass(clock_.now());
    tellChanges();
}

void Server::tellChanges() {
    // Each session is protected by itself, so that a failure in one doesn't keep the others from
    // hearing of their changes. News follows the changes, and is passed over for players without a
    // session.
    for (const auto& [uid, session] : sessions_)
        host::protect([&] { session->tellChanges(); }, "server: changes for ", uid);
    for (const auto& [uid, news] : world_.takeNews())
        if (const auto session = sessions_.find(uid); session != sessions_.end())
            session->second->tell(*news);
}

void Server::pass(int seconds) {
    network_.run([&] {
        // Both happen in one run, so no request comes between the leap in time and its effects.
        clock_.skip(seconds);
        tick();
    });
}

void Server::setManner(Manner manner) {
    network_.run([&] { manner_ = manner; });
}

void Server::misbehave(const std::function<void(Mischief&)>& how) {
    network_.run([&] { how(network_.mischief); });
}

Player Server::player(const std::string& name) {
    Player player;
    // The state is copied within the run, so the caller's copy doesn't follow later changes. As in
    // the other functions, the lambda uses local variables by reference and relies on run()
    // returning only when it is done.
    network_.run([&] { player = state(accounts_.uidOf(name)); });
    return player;
}

void Server::change(const std::string& name, const std::function<void(Player&)>& how) {
    network_.run([&] {
        // state() brings the player in before the attempt, and only his uid is carried over. The
        // tick afterwards tells the sessions of the change before this function returns.
        const std::string uid = state(accounts_.uidOf(name)).uid();
        world_.attempt([&] { how(*world_.find(uid)); });
        tick();
    });
}

}  // namespace korvalt::server
