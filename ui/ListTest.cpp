/*
 * Drives lists in a real window with simulated fingers, and checks which rows exist, where they
 * lie on the screen and what they say. The fixture writes the layouts to files, opens a window and
 * places a list of ships in it; a test then shows it a fleet, scrolls, taps or waits, and often
 * shows a changed fleet to see what stays. Movements take time, so a test waits before it looks at
 * where they end, or waits briefly to catch them halfway. The last tests run once for each screen
 * and take pictures.
 */
#include "ui/List.h"

#include <algorithm>

#include "engine/CheckBox.h"
#include "engine/Label.h"
#include "engine/Painting.h"
#include "engine/ProgressBar.h"
#include "engine/Stage.h"
#include "engine/Touches.h"
#include "ui/BaseWindow.h"
#include "ui/testing/UiTest.h"

namespace korvalt {
namespace {

using testing::ElementsAre;

// The root is a check box, so the row answers taps without a tap handler. Its toggle is an image,
// which turns as the row opens instead of being ticked.
const char* const shipRow = R"(
checkbox row 0 0 580 100 skin=row on=row_on
  image picture 12 12 76 76
  label name 102 12 280 36
  label note 102 50 280 30 note
  image toggle 396 36 28 28 picture=sign/down color=ink400
  button sail 440 16 128 68 skin=btn_secondary text="Sail"
)";

// Opening a row takes Panel_rongqi out of the outer panel, so the part counts as 620 high, not
// 960. Below a row of 100 in a list of 760 it fits without scrolling.
const char* const shipPart = R"(
panel part 0 0 640 960
  panel Panel_rongqi 0 0 580 620
    label cargo 24 6 532 36 heading
    panel - 12 46 556 260 skin=inset
    scroll ScrollView_cailiaoqu 12 56 556 240
    label story 24 320 532 200 sentence top
    button unload 284 536 284 72 skin=btn_primary text="Unload"
)";

// Both the bubble and its text stretch, so growWith("text") lengthens the row from 96 to what the
// words need, while the portrait and the name keep their size.
const char* const lineRow = R"(
panel line 0 0 580 96
  image portrait 0 8 64 64 round
  label who 88 0 300 28 note
  panel bubble 76 30 440 62 skin=row stretch=height
    label text 16 14 408 34 sentence stretch=height
)";

// Holds a list, a slider and an input, three things whose state belongs to the player and must
// outlast news.
const char* const loadPart = R"(
panel load 0 0 640 960
  panel Panel_rongqi 0 0 580 500
    label cargo 24 6 532 36 heading
    scroll goods 12 56 556 240
    slider amount 24 320 532 40
    input letter 24 380 532 60
)";

// Five of these side by side take 536 with gaps of 9, which fits into the 580 of the other rows.
const char* const tile = R"(
checkbox tile 0 0 100 120 skin=row on=row_on
  image picture 14 8 72 72
  label name 4 84 92 32 note centre
)";

// Serves as a row, as the head of a list and as a part that opens. It has no toggle, so as a row
// it can't be opened by a tap when a toggle is asked for.
const char* const banner = R"(
panel banner 0 0 580 160 skin=inset
  label title 24 12 532 40 heading centre
  label text 24 56 532 34 sentence top stretch=height
)";

struct Ship {
    int id;
    std::string name;
};

// The numbers of rows and the ids of ships differ as soon as first isn't 1: in fleet(50, 11), Ship
// 24 is row 14.
std::vector<Ship> fleet(int count, int first = 1) {
    std::vector<Ship> ships;
    for (int id = first; id < first + count; ++id) ships.push_back({id, "Ship " + std::to_string(id)});
    return ships;
}

// A harbour whose rows are 100 high and 9 apart, in a list 760 high.
class ListTest : public UiTest {
protected:
    explicit ListTest(engine::StageSettings settings = {}) : UiTest(settings) {
        // The layouts have to be written before a list asks for them by name.
        for (const auto& [name, layout] : {std::pair{"ship", shipRow},
                                           {"part", shipPart},
                                           {"line", lineRow},
                                           {"load", loadPart},
                                           {"tile", tile},
                                           {"banner", banner}})
            (void)host::writeFile("ui/" + std::string(name) + ".layout", layout);
        window = &open<BaseWindow>(WindowTabs{{"Ships", "Sailors"}}, "Harbour");
        pilot.wait(0.5f);
        place = addItemsPanel(window->view("Panel_neirong"));
        ships = List<Ship>(place, "ship");
    }

    // Shows ships with the usual texts. The id is copied into the button's handler, which runs
    // long after this fill, and sail is looked up at the tap, so a test may set it after showing
    // the ships.
    void show(std::vector<Ship> fleet) {
        ships.show(std::move(fleet), [this](ListRow row, const Ship& ship) {
            row.text("name", ship.name);
            row.text("note", "Ready to sail");
            row.icon("picture", "icon/prop0/baoxiang_1.png");
            row.onClick("sail", [this, id = ship.id] {
                if (sail) sail(id);
            });
        });
    }
    float offset() const { return ships.panel()->offset().y; }
    // The uppermost ship in view, and how far its upper edge lies below that of the list.
    std::string firstInView() const {
        // Needs at least one row in view. Screen heights count upwards, so a row that begins above
        // the list gives a negative number: at an offset of 20 * 109 + 30, row 21 has begun 30
        // further up, which reads "Ship 21 at -30".
        const ListRow row = ships.panel()->rows().front();
        const float down = place.root().screenFrame().top() - row.root().screenFrame().top();
        return row.textOf("name") + " at " + std::to_string(std::lround(down));
    }

    BaseWindow* window;
    View place;
    List<Ship> ships;
    std::function<void(int)> sail;
};

TEST_F(ListTest, OnlyTheFirstButtonThatWorksIsBrass) {
    int ready = 3;
    const auto tell = [&] {
        ships.show(fleet(50), [&](ListRow row, const Ship& ship) { row.enable("sail", ship.id >= ready); });
    };
    // Text on brass is darker than on blue.
    const auto brass = [&] {
        // A button counts if it is enabled and its label is dark, with red below 128. A disabled
        // one is left out whatever its colour.
        std::vector<int> rows;
        for (const ListRow& row : ships.panel()->rows())
            for (const auto& child : row.get("sail").children())
                if (const auto* text = dynamic_cast<const engine::Label*>(child.get()))
                    if (row.get("sail").enabled() && text->style().color.r < 128) rows.push_back(row.number);
        return rows;
    };
    ships.leadsBy("sail");
    tell();
    EXPECT_EQ(brass(), std::vector{3});
    // At 2000 the uppermost row is 19, which begins at 1962. Row 3 keeps the brass though it is
    // out of sight, so no button in view may take it over.
    ships.panel()->scrollTo({0, 2000});
    tell();
    EXPECT_EQ(brass(), std::vector<int>()) << "it is further up";
    ships.panel()->scrollTo({0, 0});
    // Rows 3 and 4 can no longer sail, so the brass moves on to row 5, without a new list.
    ready = 5;
    tell();
    EXPECT_EQ(brass(), std::vector{5});
}

TEST_F(ListTest, StepwiseItComesToRestWhereAllCanBeRead) {
    ships = List<Ship>(place, "ship", {.stepwise = true});
    // The last offset for 100 rows: 100 steps of 109, less the gap that the last row doesn't need,
    // less the 760 in view, which makes 10131.
    constexpr float end = 100 * 109 - 9 - 760;
    // Eight rows are 863 long, 103 more than the list, so 103 is their end. Elsewhere a drag loses
    // about 5 units: 60 leads to 55, and 150 to 145. Since the first row is 100 high, it is still
    // in view at 55, and a long list returns to 0; at 145 it has gone, and the list stays.
    const struct {
        const char* what;
        int rows;
        float from;
        std::vector<float> drags;  // upwards
        float rest;
    } cases[] = {
        {"all fits", 5, 0, {200}, 0},
        {"a little too long", 8, 0, {60}, 55},
        {"a little too long, to its end", 8, 0, {300}, 103},
        {"a little too long, to its end and half back", 8, 0, {300, -50}, 58},
        {"a little too long, pulled down", 8, 0, {-100}, 0},
        {"the first row is still there", 100, 0, {60}, 0},
        {"the first row has gone", 100, 0, {150}, 145},
        {"a tap where the wheel has left it", 100, 60, {0}, 60},
        {"the middle", 100, 3000, {-500}, 2500},
        {"the last row is there", 100, end, {-90}, end - 85},
        {"the last row is there and goes up", 100, end, {-90, 40}, end},
    };
    for (const auto& row : cases) {
        // Emptying the list first makes the next fleet begin anew, without the offset or the rows
        // of the case before.
        show({});
        show(fleet(row.rows));
        ships.panel()->scrollTo({0, row.from});
        for (const float drag : row.drags) {
            pilot.drag(&place.root(), {0, drag});
            pilot.wait(0.5f);
        }
        // A finger strays a little before it drags.
        EXPECT_NEAR(offset(), row.rest, row.rest == 0 || row.rest == end ? 0.1 : 6) << row.what;
    }
}

TEST_F(ListTest, StaysWhereTheFingerLeavesIt) {
    show(fleet(60));
    // The same drag that a stepwise list takes back to 0 is kept here, since this list has the
    // default style.
    pilot.drag(&place.root(), {0, 60});
    pilot.wait(1);
    EXPECT_NEAR(offset(), 55, 6);
    pilot.fling(&place.root(), {0, 300});
    pilot.wait(3);
    EXPECT_GT(offset(), 1000) << "a flick leads far";
}

TEST_F(ListTest, IsFlungToItsEndAndBack) {
    show(fleet(60));
    // First to the end, until row 60 exists, then back with the opposite sign until row 1 does.
    // The limit of 20 flings keeps a list that is stuck from looping for ever.
    for (const auto& [way, last] : {std::pair{600, 60}, {-600, 1}}) {
        int flings = 0;
        while (!ships.row(last) && ++flings < 20) {
            pilot.fling(&place.root(), {0, static_cast<float>(way)});
            for (int frame = 0; frame < 30; ++frame) {
                pilot.wait(1.f / 60);
                // There is no gap between rows, and no row that can't be seen.
                const auto rows = ships.panel()->rows();
                // In 760 units at most 8 rows can show: at an offset of 50 the view ends at 810,
                // and row 8 begins at 763.
                ASSERT_GE(rows.size(), 5u);
                ASSERT_LE(rows.size(), 8u);
                // Looked at in each frame of the movement, because a missing or doubled row could
                // be there for just one of them. frame().y is the lower edge, so the difference is
                // the gap.
                for (size_t i = 1; i < rows.size(); ++i) {
                    ASSERT_EQ(rows[i].number, rows[i - 1].number + 1);
                    ASSERT_NEAR(rows[i - 1].root().frame().y - rows[i].root().frame().top(), 9, 0.1);
                }
            }
        }
        EXPECT_LT(flings, 20);
    }
    pilot.wait(3);
    EXPECT_EQ(offset(), 0);
}

TEST_F(ListTest, KeepsWhatThePlayerSees) {
    show(fleet(60));
    // An offset of 2210, where row 21 is the first in view and the chosen row 22 lies below it.
    ships.panel()->scrollTo({0, 20 * 109 + 30});
    ships.choose(22);
    EXPECT_EQ(firstInView(), "Ship 21 at -30");

    auto newer = fleet(60);
    // Ship 21 becomes row 22, so the offset has to grow by 109 to keep it in its place. The choice
    // follows Ship 22 to its new number too.
    newer.insert(newer.begin(), {100, "Ship 100"});
    show(newer);
    EXPECT_EQ(firstInView(), "Ship 21 at -30") << "one came above";
    EXPECT_EQ(ships.chosen()->name, "Ship 22");

    // The wait is short, so that the list is still moving when the fleet changes.
    pilot.fling(&place.root(), {0, 100});
    pilot.wait(0.05f);
    const int number = ships.panel()->rows()[4].number;
    const auto height = [&](int number) { return ships.row(number).root().screenFrame().y; };
    const float before = height(number);
    // This takes out Ship 5, which lies above the view. The rows after it move up by one number,
    // so the row watched so far is now number - 1.
    newer.erase(newer.begin() + 5);
    show(newer);
    EXPECT_NEAR(height(number - 1), before, 0.1) << "one above goes while all move";
    pilot.wait(0.05f);
    EXPECT_GT(height(number - 1), before + 1) << "and they go on";
    pilot.wait(1);

    ships.panel()->scrollTo({0, 20 * 109 + 30});
    // Takes out ships 21 and 22: the first in view and the chosen one. The place goes to Ship 23,
    // and the choice ends instead of passing to a neighbour.
    newer.erase(newer.begin() + 20, newer.begin() + 22);
    show(newer);
    EXPECT_EQ(firstInView(), "Ship 23 at -30") << "the first ones went, the next one takes their place";
    EXPECT_EQ(ships.chosen(), nullptr);

    // No id is left from the fleet before, so there is nothing to hold on to, and the list begins
    // at its top.
    show(fleet(60, 200));
    EXPECT_EQ(firstInView(), "Ship 200 at 0") << "all ships are others now";
    show(fleet(61, 199));
    EXPECT_EQ(firstInView(), "Ship 199 at 0") << "a player at the top sees what is added there";
}

TEST_F(ListTest, NothingShowsThroughOfAnotherItem) {
    // The fill changes the first ship alone and returns at once for the others, which then look
    // just as the layout has them, without a name. Whatever else they showed would come from row
    // 1.
    ships.show(fleet(60), [](ListRow row, const Ship& ship) {
        if (ship.id > 1) return;
        row.hide("note");
        row.enable("sail", false);
        row.text("name", "Flagship");
        row.get("picture").setOpacity(40);
        row.root().setScale(0.5f);
    });
    // Row 1 comes into view, leaves and makes way for row 40 again, so that what was done to it
    // could show in both directions.
    for (const int number : {40, 1, 40}) {
        ships.reveal(number);
        for (const ListRow& row : ships.panel()->rows()) {
            const bool plain = row.number > 1;
            EXPECT_EQ(row.get("note").visible(), plain);
            EXPECT_EQ(row.get("sail").enabled(), plain);
            EXPECT_EQ(row.textOf("name").empty(), plain);
            EXPECT_EQ(row.get("picture").opacity() == 255, plain);
            EXPECT_EQ(row.root().scale().x == 1, plain);
        }
    }
}

TEST_F(ListTest, ARowsButtonsMayDoAnything) {
    show(fleet(60));
    int sailed = 0;
    // Each deed happens inside the handler of a row's button and takes away that very row, its
    // list or the whole window while the tap is still being handled.
    const std::function<void(int)> deeds[] = {
        [&](int id) { show(fleet(3, id)); },
        [&](int) { show({}); },
        [&](int) { ships = List<Ship>(place, "ship"); },
        [&](int) { ships.panel()->remove(); },
        [&](int) { window->close(); },
    };
    for (const auto& deed : deeds) {
        sail = [&](int id) {
            // Counted before the deed, which may destroy the row that was tapped.
            ++sailed;
            deed(id);
        };
        // After the panel has been removed, a new list has to be placed before ships can be shown
        // again.
        if (!ships.panel()) ships = List<Ship>(place, "ship");
        show(fleet(60));
        pilot.tap("ship/sail");
        pilot.wait(0.1f);
    }
    EXPECT_EQ(sailed, 5);
    pilot.wait(1);
    EXPECT_EQ(ships.panel(), nullptr);
    // The window is closed, so the list has no panel. Showing ships must then do nothing, and
    // asking for a row must give none.
    show(fleet(3));  // the answer of the server comes late
    EXPECT_FALSE(ships.row(1));
}

TEST_F(ListTest, OpensOneRowAtATime) {
    std::vector<std::string> parts;
    // Writes down the calls in their order: the name when the part is filled, and the news each
    // time they are told. Opening does both, as the first news follow the filling at once.
    ships.opens("toggle", "part", [&](ListRow, const Ship& ship) {
        parts.push_back(ship.name);
        return [&parts](const Ship& ship) { parts.push_back("News of " + ship.name); };
    });
    show(fleet(60));
    ships.panel()->scrollTo({0, 20 * 109 + 30});
    pilot.tap(&ships.row(24).root());
    // A third of the movement of 0.3 seconds, so the second tap comes while the row is opening.
    pilot.wait(0.1f);
    pilot.tap(&ships.row(24).root());
    EXPECT_EQ(ships.opened()->name, "Ship 24") << "a tap while it opens does nothing";
    pilot.wait(0.5f);
    EXPECT_EQ(firstInView(), "Ship 24 at 0");
    EXPECT_EQ(ships.panel()->rows().size(), 1u);
    // While a row is open, the list around it can't be dragged.
    pilot.drag(&place.root(), {0, 300});
    EXPECT_EQ(firstInView(), "Ship 24 at 0");

    // Ships 11 to 60, so the open Ship 24 goes from row 24 to row 14. Its part gets news but isn't
    // filled again, hence one name and two news in parts.
    show(fleet(50, 11));
    EXPECT_EQ(firstInView(), "Ship 24 at 0") << "still open among others";
    EXPECT_EQ(ships.opened()->name, "Ship 24");
    EXPECT_THAT(parts, ElementsAre("Ship 24", "News of Ship 24", "News of Ship 24"));

    pilot.tap("toggle");
    pilot.wait(0.5f);
    EXPECT_EQ(ships.opened(), nullptr);
    // Row 24 was 297 below the top when it was opened. As row 14 it begins at 1417, so the list
    // returns to 1120, where row 11, Ship 21, has begun 30 further up.
    EXPECT_EQ(firstInView(), "Ship 21 at -30");
    EXPECT_FALSE(ships.row(14).find("hiddenPanel"));

    ships.open(14);
    pilot.wait(0.1f);
    ships.close();
    pilot.wait(0.5f);
    EXPECT_EQ(firstInView(), "Ship 21 at -30") << "closed while it opened";

    ships.open(14);
    pilot.wait(0.1f);
    // Ships 11 to 23: the one that is opening has gone. The 13 rows are 1408 long, so the last
    // offset is 648, where row 6, Ship 16, has begun 103 further up.
    show(fleet(13, 11));
    pilot.wait(0.5f);
    EXPECT_EQ(ships.opened(), nullptr) << "gone while it opened";
    EXPECT_EQ(firstInView(), "Ship 16 at -103");
    pilot.drag(&place.root(), {0, -100});
    EXPECT_NE(firstInView(), "Ship 16 at -103") << "scrolls again";

    // Three ships with the same id and name can't be told apart. When one of them is left, the
    // open row goes to that one, though its number changes from 3 to 2.
    show({{1, "Twin"}, {1, "Twin"}, {1, "Twin"}});
    ships.open(3);
    pilot.wait(0.5f);
    show({{2, "Other"}, {1, "Twin"}});
    EXPECT_EQ(ships.opened()->name, "Twin") << "the only one that can be meant";
}

TEST_F(ListTest, LeavesToAPaintingWhatItDoesNotNeed) {
    const View page = window->view("Panel_neirong");
    place = addItemsPanel(page, "ui/image/chest.png");
    ships = List<Ship>(place, "ship");
    ships.whenEmpty("No ships", "Build one in the harbour.");
    ships.opens("toggle", "part", [](ListRow, const Ship&) { return [] {}; });
    // The height of the painting, with 0 for a hidden one, whatever size it still has.
    const auto painted = [&] {
        const auto* painting = page.find<engine::Painting>("view");
        return painting->visible() ? std::lround(painting->size().height) : 0;
    };
    show(fleet(30));
    EXPECT_EQ(painted(), 0);
    // Kept for later: a short list, which shares the page with the painting, has to give the same
    // number.
    const int most = ships.panel()->fits();
    show({});
    EXPECT_EQ(painted(), 760 - 12 - 214) << "below the words for no ships";
    show(fleet(3));
    // Three rows take 3 * 109 - 9 = 318, and the painting gets what remains after them and 12
    // units between.
    EXPECT_EQ(painted(), 760 - 12 - 318);
    EXPECT_EQ(ships.panel()->fits(), most) << "the painting gives way to more rows";
    ships.open(2);
    pilot.wait(0.5f);
    EXPECT_EQ(painted(), 0) << "the open row needs it all";
    ships.close();
    pilot.wait(0.5f);
    EXPECT_EQ(painted(), 760 - 12 - 318);

    // A lower part, so that there is room for the painting: the row of 100 and the banner of 160
    // make 260.
    ships.opens("toggle", "banner", [](ListRow, const Ship&) { return [] {}; });
    show(fleet(30));
    ships.open(2);
    // Half of the movement. The painting has begun to show, but hasn't reached its full height of
    // 488.
    pilot.wait(0.15f);
    EXPECT_THAT(painted(), testing::AllOf(testing::Gt(0), testing::Lt(760 - 12 - 260)))
        << "it grows while the other rows leave";
    pilot.wait(0.5f);
    EXPECT_EQ(painted(), 760 - 12 - 260) << "below the open row";
    ships.close();
    pilot.wait(0.5f);
    EXPECT_EQ(painted(), 0);
}

TEST_F(ListTest, NewsLeaveThePlayerAlone) {
    auto all = fleet(60);
    int made = 0, told = 0, sailed = 0;
    // Kept outside the fill, so that the news can show goods in the same list that was placed when
    // the part was filled.
    List<Ship> goods;
    // Shows the ships anew with another fill, as a window does that is told news again and again.
    const auto tell = [&] {
        ++told;
        ships.show(all, [&](ListRow row, const Ship& ship) {
            if (row.isNew) ++made;
            row.text("name", ship.name);
            row.onClick("sail", [&] { ++sailed; });
        });
    };
    ships.opens("toggle", "load", [&](ListRow part, const Ship&) {
        // The slider is set when the part is filled, not in the news, which would push it back to
        // 100 after the player has moved it. The news hold a copy of part, as they run after this
        // call.
        part.get<engine::Slider>("amount").setPercent(100);
        goods = List<Ship>(part.view("goods"), "line");
        return [&, part](const Ship& ship) {
            part.text("cargo", ship.name + " told " + std::to_string(told));
            goods.show(fleet(30), [](ListRow row, const Ship& good) { row.text("text", good.name); });
        };
    });
    window->root().every(tell);
    pilot.wait(0.1f);
    // The press lasts through many calls of tell. It counts once if the button under the finger is
    // still the same one at the end. Rows are made once each, so made stays at the 8 that can be
    // in view.
    pilot.longPress("ship/sail", 0.3f);
    EXPECT_EQ(sailed, 1) << "a button that is being pressed stays so";
    EXPECT_LE(made, 8);

    pilot.tap(&ships.row(5).root());
    pilot.wait(0.5f);
    window->root().every([&] {
        // Puts the first ship last, so that Ship 5 has another number at each call and must be
        // found by what it is.
        std::ranges::rotate(all, all.begin() + 1);
        tell();
    });
    pilot.drag("amount", {-200, 0});
    pilot.drag("goods", {0, 200});
    pilot.type("letter", "Fair winds");
    // Read after the player's drags, to compare it once a further second of news has passed.
    const float amount = pilot.get<engine::Slider>("amount").percent();
    EXPECT_LT(amount, 80);
    pilot.wait(1);
    EXPECT_GT(goods.panel()->offset().y, 50);
    EXPECT_EQ(ships.opened()->name, "Ship 5") << "in whatever order they come";
    EXPECT_EQ(pilot.get<engine::Slider>("amount").percent(), amount);
    EXPECT_EQ(View(*window).textOf("letter"), "Fair winds");
    // The count has to be the latest one: the part is left alone, but the news do reach it.
    EXPECT_EQ(View(*window).textOf("cargo"), "Ship 5 told " + std::to_string(told));
}

TEST_F(ListTest, BeginsAnewWithAnotherSubject) {
    const auto fill = [](ListRow row, const Ship& ship) { row.text("name", ship.name); };
    ships.opens("toggle", "part", [](ListRow, const Ship&) { return [] {}; });
    ships.show(fleet(60), fill, 1, 1);
    // The same last number keeps the place, and another one begins at the top, though the ships
    // are the same.
    for (const auto& [page, first] : {std::pair{1, "Ship 21 at -30"}, {2, "Ship 1 at 0"}}) {
        ships.panel()->scrollTo({0, 20 * 109 + 30});
        ships.show(fleet(60), fill, 1, page);
        EXPECT_EQ(firstInView(), first);
    }
    ships.open(30);
    pilot.wait(0.5f);
    // Here the number before the last changes, which also makes it another subject. It closes the
    // open row as well.
    ships.show(fleet(60), fill, 2, 2);
    EXPECT_EQ(firstInView(), "Ship 1 at 0");
    EXPECT_EQ(ships.opened(), nullptr);
    // Seven rows need 7 * 109 - 9 = 754, and an eighth would make it 863.
    EXPECT_EQ(ships.panel()->fits(), 7) << "of 760 units, rows of 109";
}

TEST_F(ListTest, LaysOutEachRowByItsItem) {
    std::vector<Ship> mixed = fleet(40);
    // Of 40 ships, 7, 17, 27 and 37 get the banner of 160, the others the row of 100. The name
    // decides, so a new name can change the layout.
    const auto isLarge = [&](const Ship& ship) { return ship.name.ends_with('7'); };
    const List<Ship> list(place, [=](const Ship& ship) { return isLarge(ship) ? "banner" : "ship"; });
    list.head("banner", [](ListRow head) {
        head.text("title", "The fleet");
        head.text("text",
                  "It sails at dawn, when the wind turns, and nobody knows yet where to, or whether "
                  "it will ever come back to this harbour.");
        head.growWith("text");
    });
    const auto show = [&] {
        list.show(mixed, [=](ListRow row, const Ship& ship) {
            row.text(isLarge(ship) ? "title" : "name", ship.name);
        });
    };
    show();
    // The head isn't among the rows: numbers still begin at 1.
    EXPECT_EQ(list.panel()->rows().front().number, 1);
    pilot.picture("list_mixed");
    std::vector<std::string> read;
    // Steps of 300 are shorter than the list, so no row is passed over. The length is asked for
    // each time, since it may change as rows come into view.
    for (float top = 0; top < list.panel()->contentSize().height; top += 300) {
        list.panel()->scrollTo({0, top});
        const auto rows = list.panel()->rows();
        for (size_t i = 0; i < rows.size(); ++i) {
            const std::string text = rows[i].textOf("name") + rows[i].textOf("title");
            if (std::ranges::find(read, text) == read.end()) read.push_back(text);
            if (i == 0) continue;
            EXPECT_NEAR(rows[i - 1].root().frame().y - rows[i].root().frame().top(), 9, 0.1);
        }
    }
    EXPECT_EQ(read.size(), 40u);

    list.opens("toggle", "part", [](ListRow part, const Ship&) {
        return [=](const Ship& ship) { part.text("cargo", ship.name); };
    });
    list.open(30);
    pilot.wait(0.5f);
    // The item of row 30 now calls for the banner instead of the ship's row. The new row must take
    // over the open part along with what the news tell it.
    mixed[29].name = "Ship 37";
    show();
    EXPECT_EQ(list.row(30).textOf("title"), "Ship 37") << "an item may get another layout";
    EXPECT_EQ(list.row(30).textOf("cargo"), "Ship 37") << "while its row is open";

    list.close();
    pilot.wait(0.5f);
    list.panel()->scrollTo({0, 0});
    // Row 2 gets a higher layout, and a ship without a name comes before it. At the top, neither
    // may push the list away from 0.
    mixed[1].name = "Ship 27";
    mixed.insert(mixed.begin(), Ship{});
    show();
    EXPECT_EQ(list.panel()->offset().y, 0) << "rows that grow don't move a list from its top";
}

TEST_F(ListTest, TellsWhatBecomesOfItsQuestion) {
    // A question whose answer the test sets by hand. The list hears of it through changed, so the
    // answer has to be stored before that is emitted.
    struct Crews : Asked {
        void become(Answer answer) {
            answer_ = answer;
            changed.emit();
        }
    } crews;
    int asked = 0;
    // The list has been given no ships here. Its button "again" appears with the refusal, calls
    // this handler when tapped, and goes once the answer has come.
    ships.tells(crews, [&] { ++asked; });
    EXPECT_FALSE(pilot.sees("again"));
    crews.become(Answer::Refused);
    pilot.tap("again");
    EXPECT_EQ(asked, 1);
    crews.become(Answer::Told);
    EXPECT_FALSE(pilot.sees("again"));
}

TEST_F(ListTest, RunsSideways) {
    Widget& strip = place.root().make<Widget>();
    strip.setSize({580, 120});
    const List<Ship> list(strip, "tile", {.sideways = true});
    const auto show = [&](std::vector<Ship> ships) {
        list.show(std::move(ships), [](ListRow row, const Ship& ship) { row.text("name", ship.name); });
    };
    const auto first = [&] {
        const ListRow row = list.panel()->rows().front();
        const float left = row.root().screenFrame().x - strip.screenFrame().x;
        return row.textOf("name") + " at " + std::to_string(std::lround(left));
    };
    show(fleet(60));
    EXPECT_EQ(first(), "Ship 1 at 0");
    // Row 6 begins at 545, so a part of it shows in the strip of 580. It doesn't fit, though: five
    // tiles take 536 and six would take 645.
    EXPECT_EQ(list.panel()->rows().size(), 6u);
    EXPECT_EQ(list.panel()->fits(), 5);
    list.panel()->scrollTo({20 * 109 + 30, 0});
    // Ship 0 comes before the others, so Ship 21 becomes row 22 and the offset grows by a tile and
    // its gap.
    show(fleet(61, 0));
    EXPECT_EQ(first(), "Ship 21 at -30") << "one came before them";
    list.reveal(61);
    EXPECT_TRUE(list.row(61));
    // The last tile begins at 6540 and the end of the list is at 6060. Dragged back by nearly 300,
    // the strip shows up to about 6350, and row 61 is gone.
    pilot.drag(&strip, {300, 0});
    pilot.wait(0.5f);
    EXPECT_FALSE(list.row(61));
    show(fleet(60, 200));
    EXPECT_EQ(first(), "Ship 200 at 0");
}

TEST_F(ListTest, ARowMayHoldAList) {
    const List<Ship> harbours(place, "banner");
    List<Ship> cargo;
    const auto show = [&] {
        harbours.show(fleet(20), [&](ListRow row, const Ship& harbour) {
            // Made anew at each fill, but on a row that already holds a list of this kind, which
            // then stays, with its offset. That is what the second show below relies on.
            const List<Ship> strip(row, "tile", {.sideways = true});
            strip.show(fleet(30), [](ListRow tile, const Ship& ship) { tile.text("name", ship.name); });
            if (harbour.id == 2) cargo = strip;
        });
    };
    show();
    // A sideways finger on the row belongs to the strip, so the outer list has to stay at 0.
    pilot.drag(&harbours.row(2).root(), {-300, 0});
    pilot.wait(0.5f);
    const float dragged = cargo.panel()->offset().x;
    EXPECT_GT(dragged, 200);
    EXPECT_EQ(harbours.panel()->offset().y, 0);
    show();
    EXPECT_EQ(cargo.panel()->offset().x, dragged) << "the news leave it where it is";
    pilot.drag(&harbours.row(2).root(), {0, 250});
    EXPECT_GT(harbours.panel()->offset().y, 200) << "a finger that moves up or down drags the list around it";
}

TEST_F(ListTest, ChoosesSeveral) {
    const List<Ship> tiles(place, "tile", {.columns = 5, .choices = 3});
    auto all = fleet(20);
    const auto show = [&] {
        tiles.show(all, [](ListRow row, const Ship& ship) { row.text("name", ship.name); });
    };
    // The ids in the order of the list, then a star for each box in view that is ticked, so that
    // choices and ticks are checked together.
    const auto chosen = [&] {
        std::string names;
        for (const Ship& ship : tiles.allChosen()) names += std::to_string(ship.id) + " ";
        for (const ListRow& row : tiles.panel()->rows())
            if (static_cast<engine::CheckBox&>(row.root()).selected()) names += "*";
        return names;
    };
    int taps = 0, tooMany = 0;
    tiles.onTap([&](const Ship&) { ++taps; });
    tiles.onTooMany([&] { ++tooMany; });
    show();
    // 7, 3 and 9 use up the three choices, 4 is refused, and the second tap on 3 frees it. The
    // refused tap goes to onTooMany instead of onTap, which makes four taps and one too many.
    for (const int number : {7, 3, 9, 4, 3}) pilot.tap(&tiles.row(number).root());
    EXPECT_EQ(chosen(), "7 9 **") << "4 was one too many, and 3 was taken back";
    EXPECT_EQ(taps, 4);
    EXPECT_EQ(tooMany, 1);
    // Ship 9 is now row 12 and Ship 7 row 14, so they change their order, but stay chosen.
    std::ranges::reverse(all);
    show();
    EXPECT_EQ(chosen(), "9 7 **");
    tiles.chooseNone();
    // The first three are taken, ships 20, 19 and 18 in this order, and the other seven are turned
    // away without taking a place.
    for (int number = 1; number <= 10; ++number) tiles.choose(number);
    EXPECT_EQ(chosen(), "20 19 18 ***");
    all = fleet(200);
    show();
    // Far enough for the chosen rows to leave the view. They are built anew on the way back and
    // have to be ticked again.
    tiles.reveal(200);
    tiles.reveal(1);
    EXPECT_EQ(chosen(), "18 19 20 ***") << "marked again when they come back into view";
}

TEST_F(ListTest, ClosesUpWithAMovement) {
    const List<Ship> tiles(place, "tile", {.columns = 5, .gap = 0, .moves = true});
    auto all = fleet(60);
    const auto show = [&] {
        tiles.show(all, [](ListRow row, const Ship& ship) {
            row.text("name", ship.name);
            row.icon("picture", "icon/prop0/baoxiang_1.png");
        });
    };
    // Where a ship's tile is, from the left and from the top.
    const auto at = [&](int id) {
        const auto number = std::ranges::find(all, id, &Ship::id) - all.begin() + 1;
        const engine::Rect tile = tiles.row(static_cast<int>(number)).root().screenFrame();
        return engine::Vec2{std::round(tile.x - place.root().screenFrame().x),
                            std::round(place.root().screenFrame().top() - tile.top())};
    };
    all.insert(all.begin(), {100, "Ship 100"});
    show();
    pilot.wait(0.05f);
    pilot.picture("list_grows");
    EXPECT_LT(tiles.row(1).root().scale().x, 1) << "new ones grow";
    all.erase(all.begin());
    show();
    pilot.wait(0.5f);
    EXPECT_EQ(tiles.row(1).root().scale().x, 1);
    // Places at rest, five to a line: 6 begins the second line, and 7 stands beside it. Once Ship
    // 3 goes, 4 should take its place and 7 that of 6.
    const engine::Vec2 three = at(3), six = at(6), seven = at(7), last = at(35);
    all.erase(all.begin() + 2);
    show();
    // Right after the change nothing may have jumped: the tiles have new numbers, but are still
    // drawn at their old places.
    EXPECT_EQ(at(7), seven) << "they begin where they were";
    EXPECT_EQ(at(35), last);
    pilot.wait(0.1f);
    pilot.picture("list_closes_up");
    EXPECT_LT(at(7).x, seven.x);
    EXPECT_GT(at(7).x, six.x);
    // The same ships once more, in the middle of the movement. It must neither start again from
    // the old places nor stop.
    show();
    EXPECT_LT(at(7).x, seven.x) << "news don't hold them up";
    pilot.wait(0.5f);
    EXPECT_EQ(at(7), six);
    EXPECT_EQ(at(4), three);
}

// The list sorts itself anew while a finger is on its way.
TEST_F(ListTest, ARowThatHasJustMovedTakesNoTap) {
    int taps = 0;
    const auto show = [&](std::vector<Ship> fleet) {
        ships.show(std::move(fleet), [&](ListRow row, const Ship&) { row.onClick("", [&] { ++taps; }); });
    };
    show({{1, "Ann"}, {2, "Bee"}, {3, "Cat"}});
    pilot.wait(1);
    const engine::Vec2 first = ships.row(1).root().screenFrame().centre();
    // Ann and Bee change places and Cat stays, so the first place counts as just taken and the
    // third doesn't. After 0.4 seconds the first can be tapped again.
    show({{2, "Bee"}, {1, "Ann"}, {3, "Cat"}});
    const engine::Touches& touches = engine::stage().touches();
    EXPECT_TRUE(touches.hasJustCome(first));
    EXPECT_FALSE(touches.hasJustCome(ships.row(3).root().screenFrame().centre()));
    pilot.wait(0.4f);
    EXPECT_FALSE(touches.hasJustCome(first));
}

TEST_F(ListTest, GrowsAtItsEndLikeAChat) {
    // Placed where the list of ships is, which is thereby removed and loses its panel.
    List<Ship> chat(place, "line", {.gap = 10, .newestLast = true});
    EXPECT_EQ(ships.panel(), nullptr) << "one place holds one list";
    std::vector<Ship> lines;
    const auto say = [&](int count) {
        while (count-- > 0) {
            std::string text = "Line";
            // Spreads the lengths without chance: the first five lines get 0, 7, 14, 21 and 5
            // repeats. Rows of such different heights can't be placed by a guess.
            for (size_t i = lines.size() * 7 % 23; i > 0; --i) text += " and more";
            lines.push_back({static_cast<int>(lines.size()) + 1, text});
        }
        chat.show(lines, [](ListRow row, const Ship& line) {
            row.text("text", line.name);
            row.growWith("text");
        });
    };
    // How far a row's upper edge lies below that of the list, or its lower edge above that of the
    // list. Either is 0 when the edges meet.
    const auto from = [&](int number, bool top) {
        const engine::Rect view = place.root().screenFrame(), row = chat.row(number).root().screenFrame();
        return top ? view.top() - row.top() : row.y - view.y;
    };
    say(2);
    EXPECT_NEAR(from(1, true), 0, 0.1) << "a short log begins at the top";
    say(38);
    EXPECT_NEAR(from(40, false), 0, 0.1) << "a long one ends at the bottom";
    say(1);
    EXPECT_NEAR(from(41, false), 0, 0.1) << "and stays there";

    pilot.drag(&place.root(), {0, -700});
    pilot.wait(0.5f);
    // The second row in view, as the first one may be cut off. Its distance has to stay the same
    // while lines are added below and dropped above.
    const int seen = chat.panel()->rows()[1].number;
    const float at = from(seen, true);
    say(3);
    EXPECT_NEAR(from(seen, true), at, 0.1) << "who reads older lines goes on reading";
    lines.erase(lines.begin(), lines.begin() + 10);
    say(0);
    EXPECT_NEAR(from(seen - 10, true), at, 0.1) << "also when the oldest ones are dropped";

    chat.reveal(1);
    EXPECT_NEAR(from(1, true), 0, 0.1);
    chat.reveal(34);
    EXPECT_NEAR(from(34, false), 0, 0.1);

    say(0);
    while (!chat.row(1)) {
        const auto rows = chat.panel()->rows();
        const float before = rows[1].root().screenFrame().top();
        const int number = rows[1].number;
        // Goes back by 20 at a time, so that rows come in one after another. Whatever their real
        // height turns out to be, the row being watched may move down by just these 20.
        chat.panel()->scrollTo(chat.panel()->offset() - engine::Vec2{0, 20});
        ASSERT_NEAR(chat.row(number).root().screenFrame().top(), before - 20, 0.1)
            << "rows of unknown height come in above " << number;
    }
}

// Runs the tests below on a stage with the settings of each screen, which the fixture has to get
// before it opens its window.
class ListOnScreens : public ListTest, public testing::WithParamInterface<engine::StageSettings> {
protected:
    ListOnScreens() : ListTest(GetParam()) {}
    // The size is part of the name, so that the screens don't overwrite each other's pictures.
    void picture(const std::string& name) {
        pilot.picture(name + "_" + std::to_string(GetParam().width) + "x" +
                      std::to_string(GetParam().height));
    }
};

TEST_P(ListOnScreens, ShowsAllOfWhatOpens) {
    ships.whenEmpty("No ship lies in the harbour", "They come back at night.");
    show({});
    picture("list_empty");

    bool unloaded = false;
    ships.opens("toggle", "part", [&](ListRow part, const Ship& ship) {
        part.text("cargo", "Cargo of " + ship.name);
        part.text("story", "She sails at dawn, when the wind turns, and nobody knows yet where to.");
        part.onClick("unload", [&] { unloaded = true; });
        List<int> costs(part.view("ScrollView_cailiaoqu"), "d_ziyuanlie", {.gap = 0});
        costs.show({1, 2, 3, 4}, [](ListRow row, int cost) {
            row.icon("ImageView_cailiao", "icon/prop0/baoxiang_1.png");
            row.text("Label", cost == 2 ? "Timber" : "Grain");
            // The amounts are 1200, 2400, 3600 and 4800 beside a fixed 3500. The first two are
            // within it, which is why the image changes at a cost of 3.
            row.text("Label_Clone", std::to_string(cost * 1200));
            row.text("Label_Clone_Clone", "3500");
            row.show(cost < 3 ? "ImageView_dui" : "ImageView_cha");
        });
        return [] {};
    });
    show(fleet(300));
    for (int i = 0; i < 3; ++i) pilot.fling(&place.root(), {0, 300});
    // Short enough to catch the list in full movement. The tap further down needs it at rest,
    // hence the long wait after the picture.
    pilot.wait(0.05f);
    picture("list_fling");
    pilot.wait(3);

    pilot.tap(&ships.panel()->rows()[3].root());
    pilot.wait(0.15f);
    picture("list_opening");
    pilot.wait(0.5f);
    picture("list_open");
    // Drags the scroll view that holds the part. On a low screen this brings the button at its
    // lower end into view; the tap below would miss it otherwise.
    pilot.drag("hiddenPanel", {0, 300});
    pilot.wait(1);
    picture("list_part");
    pilot.tap("unload");
    EXPECT_TRUE(unloaded) << "where the part is higher than the screen, it scrolls";
}

TEST_P(ListOnScreens, LooksLikeAChat) {
    List<Ship> chat(place, "line", {.gap = 10, .newestLast = true});
    std::vector<Ship> lines = fleet(40);
    // The same spread of lengths as in the test of the growing chat, from 0 to 22 repeats.
    for (size_t i = 0; i < lines.size(); ++i)
        for (size_t words = i * 7 % 23; words > 0; --words) lines[i].name += " and more";
    chat.show(lines, [](ListRow row, const Ship& line) {
        row.text("who", "Lord " + std::to_string(line.id % 5));
        row.icon("portrait", "icon/prop0/baoxiang_1.png");
        row.text("text", line.name);
        row.growWith("text");
    });
    picture("chat");
    // The chat has not been scrolled, so its last line exists only because the list began at its
    // end.
    EXPECT_TRUE(chat.row(40));
}

INSTANTIATE_TEST_SUITE_P(Screens, ListOnScreens, allScreens(), screenName);

}  // namespace
}  // namespace korvalt
