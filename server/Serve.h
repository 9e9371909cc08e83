#pragma once

#include <functional>
#include <string>

#include "server/Settings.h"

namespace korvalt::server {

// Runs a server until `wait` returns. Before that, `announce` gets its address. If another process serves the
// same folder already, that server's address is announced instead, so that several clients on one machine
// meet in one world. A server that others use stays until the last of them has left. If it is killed, one of
// them takes over, at the same address.
void serve(Settings& settings, const std::function<void(const std::string& address)>& announce,
           const std::function<void()>& wait);

}  // namespace korvalt::server
