/*
 * Checks how an army is filled and counted. The first test gives a fresh army its limits and
 * compares the places that fillWithStrongest fills with a table. The second puts soldiers in by
 * hand and then lowers the limits, to see what stays, what is free and what the army carries.
 */
#include "game/march/Formation.h"

#include "state/testing/StateTest.h"

namespace korvalt {
namespace {

using Troops = std::vector<std::pair<int, int>>;

// Leaves empty places out, so a comparison tells the order of the troops but not their place
// numbers.
Troops troopsOf(const Formation& army) {
    Troops troops;
    for (int place = 1; place <= Formation::places; ++place)
        if (army.at(place).number > 0) troops.emplace_back(army.at(place).soldier, army.at(place).number);
    return troops;
}

class FormationTest : public StateTest {};

TEST_F(FormationTest, PutsTheStrongestFirst) {
    const struct {
        const char* what;
        std::map<int, int> soldiers;
        Troops strongest;
    } cases[] = {
        {"many of a kind", {{10001, 1200}}, {{10001, 500}, {10001, 500}, {10001, 200}}},
        {"the rest of a kind is weaker than another",
         {{10002, 800}, {30002, 500}},
         {{10002, 500}, {30002, 500}, {10002, 300}}},
        {"equally strong", {{10001, 104}, {20001, 100}}, {{20001, 100}, {10001, 104}}},
        {"more kinds than places",
         {{10001, 9}, {10002, 9}, {10003, 9}, {10004, 9}, {10005, 9}, {10006, 9}, {40006, 9}},
         {{40006, 9}, {10006, 9}, {10005, 9}, {10004, 9}, {10003, 9}, {10002, 9}}},
        {"nobody", {{10001, 0}}, {}},
    };
    for (const auto& [what, soldiers, strongest] : cases) {
        SCOPED_TRACE(what);
        Formation army;
        army.setLimits(soldiers, 500);
        EXPECT_EQ(army.fillWithStrongest(), !strongest.empty());
        EXPECT_EQ(troopsOf(army), strongest);
    }
}

TEST_F(FormationTest, CountsEverySoldierOnce) {
    Formation army;
    army.setLimits({{10001, 100}, {30001, 50}}, 80);
    army.put(2, {10001, 80});
    army.put(5, {10001, 20});
    army.put(6, {20001, 80, true});  // lent by the alliance
    EXPECT_EQ(army.free(), (std::map<int, int>{{30001, 50}}));
    EXPECT_EQ(army.load(), 100 * 10 + 80 * 12);

    army.setLimits({{10001, 90}}, 80);
    // Of kind 10001 the army held 80 + 20, but only 90 are left, so the later place shrinks to 10.
    // The lent soldiers stay, though the player has none of that kind.
    EXPECT_EQ(troopsOf(army), (Troops{{10001, 80}, {10001, 10}, {20001, 80}}));
    army.clear(2);
    EXPECT_EQ(army.free(), (std::map<int, int>{{10001, 80}}));
}

}  // namespace
}  // namespace korvalt
