#pragma once

#include <optional>
#include <string>

#include "server/Network.h"

namespace korvalt::server {

// The app store that a build is for, as "index.game" calls it: "GOOGLE" for GOOGLE_ZOQ. "" for a build
// without any, which has the game's own accounts and sells nothing.
std::string storeOfBuild(const std::string& build);

// Stores vouch for what they say with a signature. They can't be asked from here, so that it is a digest, and
// tests can play a store (server/testing/Stores.h).
std::string signatureOf(const std::string& store, const std::string& text);
// The text with its signature behind it.
std::string seal(const std::string& store, const std::string& text);
// The text again; nothing when that store never signed it.
std::optional<std::string> unseal(const std::string& store, const std::string& sealed);

// Whose credentials "index.game" brings: the account's id at the store. Nothing when that store didn't hand
// them out.
std::optional<std::string> storeAccountOf(const HttpRequest& request);

}  // namespace korvalt::server
