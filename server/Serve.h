#pragma once

#include <functional>
#include <string>

#include "server/Settings.h"

namespace korvalt::server {

// Runs a server until `wait` returns, and tells its address before. When another process serves the same
// folder already, it is that one's: clients that were started apart meet in one world. A server that has
// others who count on it stays until the last of them has left. When it is killed, one of them takes over, at
// the same address.
void serve(Settings& settings, const std::function<void(const std::string& address)>& announce,
           const std::function<void()>& wait);

}  // namespace korvalt::server
