#pragma once

#include <gtest/gtest.h>

#include "base/Dates.h"
#include "host/testing/TestFolders.h"
#include "server/World.h"

namespace korvalt::server {

// A new player in a world of his own, without any network:
//     EXPECT_EQ(ask(request), Refusal::Gems);
//     pass(60);
class RulesTest : public testing::Test {
protected:
    // Why it is refused, or `none`.
    template <class Request>
    Refusal ask(const Request& request) {
        return ask(player, request);
    }
    template <class Request>
    Refusal ask(Player& player, const Request& request) {
        const auto answer = world.answer(player, request);
        pass(0);  // so that work which was just sped up ends at once
        if (!answer) return none;
        const auto* result = answer->GetDescriptor()->FindFieldByName("result");
        return Refusal{answer->GetReflection()->GetInt32(*answer, result)};
    }
    void pass(int seconds) { world.pass(player.now() + seconds); }
    void passDays(int days) { world.pass(static_cast<int>(daysLater(player.now(), days))); }
    void passTo(const std::string& time) { world.pass(static_cast<int>(parseTime(time))); }
    // So many days after the region has opened.
    void beOnDay(int day) {
        world.open(daysLater(player.now(), -day));
        pass(0);
    }

    static constexpr Refusal none{0};

    const host::TestFolders folders;
    World world{1'700'000'000};
    Player& player = world.admit("1");
};

}  // namespace korvalt::server
