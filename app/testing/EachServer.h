#pragma once

#include <gtest/gtest.h>

#include <ostream>

#include "server/Mischief.h"

namespace korvalt {

// A kind of server. Players must see the same with all of them.
struct ServerKind {
    const char* name;
    server::Manner manner;
};
inline void PrintTo(const ServerKind& kind, std::ostream* out) { *out << kind.name; }

inline constexpr ServerKind kindServer{"kind", {}}, terseServer{"terse", {.terse = true}},
    terseServerStateFirst{"terseStateFirst", {.terse = true, .stateFirst = true}};

// Runs the tests of a class with each kind of server:
//     class ArenaTest : public EachServer<AgreementTest> {};
//     INSTANTIATE_TEST_SUITE_P(Servers, ArenaTest, eachServer, testing::PrintToStringParamName());
template <class LocalGame>
class EachServer : public LocalGame, public testing::WithParamInterface<ServerKind> {
protected:
    EachServer() { this->server.setManner(GetParam().manner); }
};
inline const auto eachServer = testing::Values(kindServer, terseServer, terseServerStateFirst);

}  // namespace korvalt
