#include "ui/List.h"

#include "ui/BaseWindow.h"
#include "ui/testing/UiTest.h"

namespace korvalt {
namespace {

struct Ship {
    int id;
    std::string name;
};

std::vector<Ship> fleet(int count) {
    std::vector<Ship> ships;
    for (int id = 1; id <= count; ++id) ships.push_back({id, "Ship " + std::to_string(id)});
    return ships;
}

class ListTest : public UiTest {
protected:
    ListTest() {
        (void)host::writeFile("ui/row_ship.layout", R"(
panel row 0 0 580 100 skin=row
  image picture 12 12 76 76
  label name 102 12 300 36 type=row
  label note 102 50 300 30 type=note
  button sail 440 16 128 68 skin=btn_secondary text="Sail"
)");
        window = &open<BaseWindow>(WindowTabs{}, "Harbour");
        pilot.wait(0.5f);
        window->get("Panel_neirong").add(loadLayout("yanjiu_xunlian_shengji_1"));
        ships = List<Ship>(window->view("ScrollView_xunlian"), "row_ship");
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
    show(fleet(1000));
    pilot.wait(0.1f);
    pilot.picture("list_top");
    EXPECT_EQ(ships->rows().size(), 7u);
    pilot.fling("ScrollView_xunlian", {0, 300});
    pilot.wait(0.1f);
    pilot.picture("list_fling");
}

}  // namespace
}  // namespace korvalt
