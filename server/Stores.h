#pragma once

#include <optional>
#include <string>

#include "server/Network.h"

namespace korvalt::server {

// The app store that a build is for, as "index.game" calls it: "GOOGLE" for GOOGLE_ZOQ. "" for a build
// without any, which has the game's own accounts and sells nothing.
std::string storeOfBuild(const std::string& build);

// Stores sign what they say. Real stores can't be asked from here, so the signature is a simple digest, with
// which tests can play a store (server/testing/Stores.h).
std::string signatureOf(const std::string& store, const std::string& text);
// The text with its signature behind it.
std::string seal(const std::string& store, const std::string& text);
// The text without its signature; nothing when that store hasn't signed it.
std::optional<std::string> unseal(const std::string& store, const std::string& sealed);

// The id, at its store, of the account whose credentials "index.game" brings. Nothing when that store hasn't
// issued them.
std::optional<std::string> storeAccountOf(const HttpRequest& request);

}  // namespace korvalt::server
