#pragma once

#include <gtest/gtest.h>

#include "host/testing/TestFolders.h"
#include "server/Rules.h"

namespace korvalt::server {

// A new player and the rules, without any network:
//     EXPECT_EQ(ask(request), Refusal::Gems);
//     pass(60);
class RulesTest : public testing::Test {
protected:
    RulesTest() { pass(1'700'000'000); }

    // Why it is refused, or `none`.
    template <class Request>
    Refusal ask(const Request& request) {
        const auto answer = rules.answer(player, request);
        pass(0);  // what was sped up, ends now
        if (!answer) return none;
        const auto* result = answer->GetDescriptor()->FindFieldByName("result");
        return Refusal{answer->GetReflection()->GetInt32(*answer, result)};
    }
    void pass(int seconds) { rules.pass(player, player.now() + seconds); }

    static constexpr Refusal none{0};

    const host::TestFolders folders;
    const Rules rules;
    Player player;
};

}  // namespace korvalt::server
