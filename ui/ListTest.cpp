#include "ui/List.h"

#include "ui/BaseWindow.h"
#include "ui/testing/UiTest.h"

namespace korvalt {
namespace {

struct Ship {
    int id;
    std::string name;
};

std::vector<Ship> fleet(int count, int first = 1) {
    std::vector<Ship> ships;
    for (int id = first; id < first + count; ++id) ships.push_back({id, "Ship " + std::to_string(id)});
    return ships;
}

class ListTest : public UiTest {
protected:
    explicit ListTest(engine::StageSettings settings = {}) : UiTest(settings) {
        (void)host::writeFile("ui/row_ship.layout", R"(
checkbox row 0 0 580 100 skin=row on=row_on
  image picture 12 12 76 76
  label name 102 12 300 36 type=row
  label note 102 50 300 30 type=note
  image toggle 396 36 28 28 picture=sign/down color=ink400
  button sail 440 16 128 68 skin=btn_secondary text="Sail"
)");
        (void)host::writeFile("ui/part_ship.layout", R"(
panel part 0 0 640 960
  panel Panel_rongqi 0 0 580 400
    panel - 12 0 556 300 skin=inset
    label cargo 32 20 516 36 type=heading
    button unload 296 316 272 72 skin=btn_primary text="Unload"
)");
        window = &open<BaseWindow>(WindowTabs{{"Ships", "Sailors"}}, "Harbour");
        pilot.wait(0.5f);
        ships = List<Ship>(addItemsPanel(window->view("Panel_neirong")), "row_ship");
        ships.whenEmpty("No ship lies in the harbour", "They come back at night.");
        ships.opens("toggle", "part_ship",
                    [](Row part, const Ship& ship) { part.text("cargo", "Cargo of " + ship.name); });
    }

    void show(std::vector<Ship> fleet) {
        ships.show(std::move(fleet), [](Row row, const Ship& ship) {
            row.text("name", ship.name);
            row.text("note", "Ready to sail");
            row.icon("picture", "icon/prop0/baoxiang_1.png");
        });
    }

    BaseWindow* window;
    List<Ship> ships;
};

TEST_F(ListTest, ShowsOnlyTheRowsInView) {
    pilot.picture("list_before");
    show({});
    pilot.picture("list_empty");
    show(fleet(1000));
    pilot.wait(0.1f);
    pilot.picture("list_top");
    EXPECT_EQ(ships.panel()->rows().size(), 7u);
    pilot.fling("ScrollView_xunlian", {0, 300});
    pilot.wait(0.1f);
    pilot.picture("list_fling");
    pilot.wait(1);
    ships.open(5);
    pilot.wait(0.15f);
    pilot.picture("list_opening");
    pilot.wait(0.5f);
    pilot.picture("list_open");
    ships.close();
    pilot.wait(0.5f);
    pilot.picture("list_closed");
}

struct Line {
    int id;
    std::string text;
};

TEST_F(ListTest, Chat) {
    (void)host::writeFile("ui/row_line.layout", R"(
panel line 0 0 580 96
  image portrait 0 8 64 64 picture=icon/prop0/baoxiang_1.png
  label who 84 0 300 28 type=note
  panel bubble 76 30 440 62 skin=row stretch=height
    label text 16 14 408 34 sentence stretch=height
)");
    List<Line> chat(window->view("ScrollView_xunlian"), "row_line", {.gap = 10, .newestLast = true});
    std::vector<Line> lines;
    const auto say = [&](int words) {
        std::string text = std::to_string(lines.size() + 1);
        while (words-- > 0) text += " march";
        lines.push_back({static_cast<int>(lines.size()) + 1, text});
    };
    const auto show = [&] {
        chat.show(lines, [](Row row, const Line& line) {
            row.text("who", "Lord " + std::to_string(line.id));
            row.text("text", line.text);
            row.growWith("text");
        });
    };
    say(3);
    say(30);
    show();
    pilot.picture("chat_short");
    for (int i = 0; i < 40; ++i) say(i * 7 % 23);
    show();
    pilot.wait(0.1f);
    pilot.picture("chat_long");
    pilot.drag("ScrollView_xunlian", {0, -600});
    pilot.wait(1);
    pilot.picture("chat_back");
    say(9);
    show();
    pilot.picture("chat_back2");
}

}  // namespace
}  // namespace korvalt
