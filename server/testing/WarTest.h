#pragma once

#include "protocol/attack.pb.h"
#include "server/Lists.h"
#include "server/rules/Items.h"
#include "server/rules/WorldMap.h"
#include "server/testing/RulesTest.h"

namespace korvalt::server {

// Two lords of level 10 who live ten tiles apart, with a hundred archers each: the player, and Bell.
class WarTest : public RulesTest {
protected:
    WarTest() {
        int x = 0;
        for (Player* lord : {&player, &bell}) {
            lord->mutable_user()->set_level(10);
            // At the edge, where nothing stands on these two tiles.
            lord->mutable_march()->set_x(x);
            lord->mutable_march()->set_y(home);
            lord->mutable_soilder()->clear_idle();
            add(lord->mutable_soilder()->mutable_idle(), archers, 100);
            x += 10;
        }
        pass(0);
    }

    // An army of archers, led by the first general.
    template <class Request>
    static Request army(const Player& lord, std::vector<int> numbers, Request request = {}) {
        request.set_general(lord.general().general(0).id());
        for (const int number : numbers) {
            auto& slot = *request.add_soilder();
            slot.set_index(number > 0 ? archers : 0);
            slot.set_num(number);
        }
        return request;
    }
    Refusal attack(Player& lord, const Player& target, std::vector<int> numbers, bool force = false) {
        pb::SceMarchAttackCity request;
        request.set_uid(target.uid());
        request.set_x(target.march().x());
        request.set_y(target.march().y());
        request.set_useforceattack(force);
        return ask(lord, army(lord, numbers, request));
    }
    Refusal attack(Player& lord, const Land::Tile& point, std::vector<int> numbers) {
        pb::SceMarchAttackRes request;
        request.set_x(point.x());
        request.set_y(point.y());
        return ask(lord, army(lord, numbers, request));
    }
    Refusal callBack(Player& lord, int march) {
        pb::SceMarchCallback request;
        request.set_marchid(march);
        return ask(lord, request);
    }
    // The army of a lord that is out.
    static const pb::SseMarch::March& out(const Player& lord) { return *lord.march().march().rbegin(); }
    static int idle(const Player& lord) { return count(lord.soilder().idle(), archers); }
    static int hurt(const Player& lord) { return count(lord.soilder().hurt(), archers); }

    static constexpr int archers = 10001;

    int home = [this] {
        for (int y = 0;; ++y)
            if (tileAt(player, 0, y).type() + tileAt(player, 10, y).type() == 0) return y;
    }();
    Player& bell = world.admit("2", 1, "Bell");
};

}  // namespace korvalt::server
