#include "server/Server.h"

#include <filesystem>

#include "host/Clock.h"
#include "host/Files.h"
#include "host/Log.h"
#include "host/Protect.h"
#include "server/Session.h"

namespace korvalt::server {

Server::Server(const Settings& settings)
    : clock_(settings.speed, host::getTime()),
      accounts_(host::writableFolder() + "server/accounts.json", regions),
      players_(host::writableFolder() + "server/players/"),
      updates_(settings.packs, host::readFile(std::filesystem::absolute(settings.key)).value_or(""), regions),
      network_(settings.port,
               {.asked = [this](const HttpRequest& request) { return answer(request); },
                .called = [this](Line& line) { return std::make_unique<Session>(*this, line); },
                .tick = [this] { tick(); }}) {
    misbehave([&](Mischief& mischief) {
        mischief = {.delay = settings.delay,
                    .split = settings.split,
                    .refuse = settings.refuse,
                    .mute = settings.mute,
                    .cut = settings.cut,
                    .noise = settings.noise};
    });
}

HttpAnswer Server::answer(const HttpRequest& request) {
    HttpAnswer answer{.status = 500};
    host::protect([&] { answer = find(request); }, "server: ", request.path);
    return answer;
}

HttpAnswer Server::find(const HttpRequest& request) {
    host::log("server: " + request.path);  // the rest holds secrets
    if (network_.mischief.refuse > 0 && request.path.ends_with(".game"))
        return {"{\"ret\":" + std::to_string(network_.mischief.refuse) + "}"};
    if (const auto answer = accounts_.answer(request, port())) return *answer;
    if (const auto answer = updates_.answer(request)) return *answer;
    if (request.path == "event.game") return {};
    return {.status = 404};
}

void Server::tick() {
    for (const auto& [uid, session] : sessions_) session->pass();
}

void Server::pass(int seconds) {
    network_.run([&] {
        clock_.skip(seconds);
        tick();
    });
}

void Server::misbehave(const std::function<void(Mischief&)>& how) {
    network_.run([&] { how(network_.mischief); });
}

Player Server::player(const std::string& name) {
    Player player;
    network_.run([&] { player = players_.get(accounts_.uidOf(name)); });
    return player;
}

void Server::change(const std::string& name, const std::function<void(Player&)>& how) {
    network_.run([&] {
        how(players_.get(accounts_.uidOf(name)));
        tick();
    });
}

}  // namespace korvalt::server
