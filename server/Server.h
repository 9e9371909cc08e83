#pragma once

#include <functional>
#include <map>
#include <string>

#include "server/Accounts.h"
#include "server/Clock.h"
#include "server/Network.h"
#include "server/Sales.h"
#include "server/Settings.h"
#include "server/Updates.h"
#include "server/World.h"

namespace korvalt::server {

class Session;

// Login server, update server and game server in one. They are as simple as they can be while everything that
// the client shows is right. The server runs on a thread of its own for as long as this object lives. Call
// host::openFolders() before.
class Server {
public:
    explicit Server(const Settings& settings);
    // To be called in the end. Without it, the server ends as if it had crashed.
    void rest();

    int port() const { return network_.port(); }

    // For tests, from their own thread. Each returns when it is done and the clients have been told.
    void pass(int seconds);
    void setManner(Manner manner);
    void misbehave(const std::function<void(Mischief&)>& how);
    // By the lord's name.
    Player player(const std::string& name);
    void change(const std::string& name, const std::function<void(Player&)>& how);

private:
    friend class Session;

    HttpAnswer answer(const HttpRequest& request);
    HttpAnswer find(const HttpRequest& request);
    Player& state(const std::string& uid);
    // Lets time pass, and tells clients what has changed by that.
    void tick();
    // Tells each client what has changed for it.
    void tellChanges();

    World world_;
    const bool settled_;  // new players have the guide behind them
    Manner manner_;
    Clock clock_;
    Accounts accounts_;
    Sales sales_;
    const Updates updates_;
    std::map<std::string, Session*> sessions_;  // by uid
    Network network_;                           // the last one, since it uses all others
};

}  // namespace korvalt::server
