/*
 * Fills the two shared layouts with made-up generals, checks which parts of the star display can
 * be seen, and takes one picture of all the cards at the end.
 */
#include "game/general/GeneralCard.h"

#include "engine/Panel.h"
#include "engine/Stage.h"
#include "game/testing/GameTest.h"

namespace korvalt {
namespace {

class GeneralCardTest : public GameTest {
protected:
    // A card on a row of its own, below the last one.
    View add(const char* layout) {
        auto& row = engine::stage().root().add(std::make_unique<engine::Panel>());
        row.setSkin("row");
        row.setSize({580, 130});
        row.setPosition(30, next_ -= 140);
        return View(row).fillWith(layout);
    }

private:
    // add() subtracts 140 before it uses this, so the first row lies at 820 and the next at 680.
    // With rows 130 high, a gap of 10 remains.
    float next_ = 960;
};

TEST_F(GeneralCardTest, ShowsWhoHeIs) {
    constexpr int hero = 20001, knight = 20006;
    // `progress` says whether the count of doubles is visible. The stars shown aren't the plain
    // number: 7 stars give "2" and 10 give "5". At 10 no more doubles are needed, so the count
    // disappears.
    struct {
        General general;
        bool promoted, progress;
        const char* stars;
    } const cases[] = {
        {{.typeId = hero, .nameId = 20001, .level = 9}, false, false, ""},
        {{.typeId = hero, .nameId = 20001, .level = 29, .stars = 3, .doubles = 1}, true, true, "3"},
        {{.typeId = hero, .nameId = 20001, .level = 60, .stars = 7, .doubles = 3}, true, true, "2"},
        {{.typeId = hero, .nameId = 20001, .level = 60, .stars = 10}, true, false, "5"},
        {{.typeId = knight, .nameId = 30006, .level = 100, .stars = 3}, false, false, ""},
    };
    for (const auto& row : cases) {
        const View card = add("general_card");
        showGeneral(card, row.general);
        EXPECT_EQ(card.get("Panel_jinjie").visible(), row.promoted) << row.general.stars;
        // Without promotion showGeneral() doesn't fill the hidden panel, so its contents mean
        // nothing.
        if (!row.promoted) continue;
        EXPECT_EQ(card.get("Panel_jinjie/Label").visible(), row.progress) << row.general.stars;
        EXPECT_EQ(card.textOf("Panel_jinjie/LabelAtlas"), row.stars);
    }
    showEquipment(add("general_equipment"),
                  {.typeId = knight, .worn = {{2, {.kind = 40001, .level = 17}}, {3, {.kind = 20003}}}});
    pilot.wait(1);
    pilot.picture("general_card");
}

}  // namespace
}  // namespace korvalt
