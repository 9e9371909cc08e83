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

// Login server, update server and game server in one, as small as they can be while all that the client shows
// is true. It runs on a thread of its own as long as it lives; host::openFolders() comes first.
class Server {
public:
    explicit Server(const Settings& settings);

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
    // Lets time pass, and tells of it.
    void tick();
    // Each client what has changed for it.
    void tellChanges();

    World world_;
    const bool settled_;  // new players are
    Manner manner_;
    Clock clock_;
    Accounts accounts_;
    Sales sales_;
    const Updates updates_;
    std::map<std::string, Session*> sessions_;  // by uid
    Network network_;                           // the last, for it calls all others
};

}  // namespace korvalt::server
