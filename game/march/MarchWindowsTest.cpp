#include "game/march/WarInfoWindow.h"

#include "base/DBCManager.h"
#include "base/Format.h"
#include "game/testing/LordTest.h"
#include "state/GeneralData.h"

namespace korvalt {
namespace {

using States = pb::SseMarch;
using testing::HasSubstr;

constexpr int farm = 1005;  // a row of "Resource"

// A lord with armies everywhere, and others on their way to him.
class MarchWindowsTest : public LordTest, public testing::WithParamInterface<engine::StageSettings> {
protected:
    explicit MarchWindowsTest(engine::StageSettings settings = GetParam()) : LordTest(settings) {
        // So that the pictures show both languages.
        if (settings.width == 720) LanguageManager->changeLang("zh-CN");
    }

    std::int64_t now() const { return ServerTimeData->serverNowTimeS(); }

    template <class AnyMarch>
    void lead(AnyMarch& march, size_t general) {
        const General leader = GeneralData->all().at(general);
        march.set_generaltypeid(leader.typeId);
        march.set_generalnameid(leader.nameId);
        march.set_generallevel(leader.level);
        march.set_generalslevel(leader.stars);
        for (const WornEquipment& worn : leader.worn) {
            auto& item = *march.mutable_general()->add_equipment();
            item.set_index(worn.place);
            item.set_cfgid(worn.item.kind);
            item.set_level(worn.item.level);
        }
        for (const auto& [soldier, number] : {std::pair(10002, 400), {0, 0}, {30001, 90}, {40003, 1250}}) {
            auto& troop = *march.add_soilder();
            troop.set_index(soldier);
            troop.set_num(number);
        }
    }
    March march(int id, States::State state, int begun, int left) {
        March march;
        march.set_id(id);
        march.set_state(state);
        march.set_start(static_cast<int>(now()) - begun);
        march.set_reach(static_cast<int>(now()) + left);
        march.set_x(120);
        march.set_y(37);
        lead(march, static_cast<size_t>(id));
        return march;
    }

    void picture(const std::string& what) {
        pilot.wait(0.5f);
        pilot.picture("march_" + what + "_" + std::to_string(GetParam().width));
    }
};

INSTANTIATE_TEST_SUITE_P(Screens, MarchWindowsTest, allScreens(), screenName);

TEST_P(MarchWindowsTest, ShowsAnArmy) {
    WarInfoWindow::show(march(2, States::AttackCityForward, 60, 254));
    picture("card");

    IncomingMarch coming;
    lead(coming, 0);
    coming.mutable_soilder(0)->set_index(0);
    WarInfoWindow::show(coming);
    picture("card_unknown");
    const auto& window = *DialogManager->find<WarInfoWindow>();
    EXPECT_EQ(window.textOf("bing_1/mingcheng"), text("KV_ARMY_UNKNOWN"));
    EXPECT_EQ(window.textOf("bing_1/Label_shuliang"), "400");
    EXPECT_EQ(window.textOf("time"), "00:00") << "it has arrived";
}

struct MarchRules : MarchWindowsTest {
    MarchRules() : MarchWindowsTest({}) {}
};

TEST_F(MarchRules, TellsWhatAnArmyHasGathered) {
    March digs = march(2, States::AttackResourceDig, 900, 60);
    digs.set_targetres(farm);
    const double speed = DBCManager->get("Resource", farm).number("Speed");
    const auto gathered = [&] {
        WarInfoWindow::show(digs);
        return DialogManager->find<WarInfoWindow>()->textOf("battleInfoTxt");
    };
    EXPECT_THAT(gathered(), HasSubstr(rnum(std::floor(900 * speed))));
    digs.mutable_soilder()->DeleteSubrange(1, 3);
    digs.mutable_soilder(0)->set_num(1);
    const double most = DBCManager->get("Soilder", digs.soilder(0).index()).number("Capacity");
    EXPECT_THAT(gathered(), HasSubstr(rnum(std::min(most, std::floor(900 * speed)))));
}

}  // namespace
}  // namespace korvalt
