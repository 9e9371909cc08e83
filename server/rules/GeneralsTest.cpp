/*
 * Checks recruiting, combining, dismissing, gear, lessons and the chat line about great generals.
 * The tests send requests through `ask`, then compare the refusal and what the player has. Each
 * builds on the general who is there from the start, at index 0 of the list. Within a test the
 * order matters, since later steps count on the generals, gems and time that earlier ones left.
 */
#include "server/rules/Generals.h"

#include "server/Lists.h"
#include "server/Tables.h"
#include "server/rules/Chat.h"
#include "server/rules/Equipment.h"
#include "server/rules/Items.h"
#include "server/testing/RulesTest.h"

namespace korvalt::server {
namespace {

using pb::SceGeneralRecruit;

class GeneralsTest : public RulesTest {
protected:
    // The tests count tiers from 1, as the tables do, while the request counts positions from 0.
    Refusal recruit(int tier, SceGeneralRecruit::Type type) {
        SceGeneralRecruit request;
        request.set_position(static_cast<SceGeneralRecruit::Position>(tier - 1));
        request.set_type(type);
        return ask(request);
    }
    Refusal putOn(int general, int place, int equipment) {
        pb::SceEquipmentPutOn request;
        request.set_generalid(general);
        request.set_index(place);
        request.set_equipmentid(equipment);
        return ask(request);
    }
    // Takes the last piece of the list, so it relies on new equipment being appended.
    int newEquipment(int kind) {
        giveEquipment(player, kind);
        return player.equipment().equipment(player.equipment().equipment_size() - 1).uniqid();
    }
    const auto& generals() { return player.general().general(); }
};

TEST_F(GeneralsTest, ComeForNothingForCardsGemsAndSouls) {
    EXPECT_EQ(recruit(2, SceGeneralRecruit::Free), none);
    // Index 1 is the first recruit, as the general from the start has index 0.
    EXPECT_EQ(generals()[1].typeid_(), 20004) << "the guide waits for him";
    EXPECT_EQ(recruit(2, SceGeneralRecruit::Free), Refusal::Impossible);
    EXPECT_EQ(recruit(3, SceGeneralRecruit::Free), Refusal::Impossible);
    EXPECT_EQ(recruit(1, SceGeneralRecruit::Prop), Refusal::Impossible);
    EXPECT_EQ(recruit(2, SceGeneralRecruit::Gem), Refusal::Gems);
    EXPECT_EQ(recruit(1, SceGeneralRecruit::Sprite), Refusal::Impossible);
    giveItem(player, 50001, 1);
    gainSouls(player, 901);
    EXPECT_EQ(recruit(1, SceGeneralRecruit::Prop), none);
    // The position stands for tier 1, but souls draw from the top tier. One recruit leaves 1 of
    // the 901 souls.
    EXPECT_EQ(recruit(1, SceGeneralRecruit::Sprite), none);
    EXPECT_EQ(player.general().refresh().sprite(), 1);
    EXPECT_EQ(recruit(1, SceGeneralRecruit::Free), none);
    // The general from the start, the free one of tier 2, and those for the card, the souls and
    // the free recruit of tier 1 make five. Room is checked first, so the refusal names the
    // generals and not the payment.
    EXPECT_EQ(recruit(1, SceGeneralRecruit::Free), Refusal::Generals) << "five at level 1";

    pb::SceGeneralFree dismiss;
    for (int i = 1; i < 5; ++i) dismiss.add_id(generals()[i].id());
    EXPECT_EQ(ask(dismiss), none);
    EXPECT_EQ(generals().size(), 1);
    // The clock of tier 2 started when its one free recruit was spent, as the stock was full then.
    // The next comes after 86,400 seconds: one second earlier it is refused.
    pass(86399);
    EXPECT_EQ(recruit(2, SceGeneralRecruit::Free), Refusal::Impossible);
    pass(1);
    EXPECT_EQ(recruit(2, SceGeneralRecruit::Free), none);
}

TEST_F(GeneralsTest, EveryTenthOfTheBestIsAnSAndTheSameOneGetsBetter) {
    player.mutable_user()->set_level(100);
    player.mutable_user()->set_gem(100'000);
    pass(0);
    int doubles = 0;
    for (int i = 0; i < 200 && doubles == 0; ++i) {
        const int before = generals().size();
        if (recruit(3, SceGeneralRecruit::Gem) == Refusal::Generals) {
            pb::SceGeneralFree dismiss;
            // Makes room but keeps the kinds up to 20002 and from 30001 to 30004. A double is
            // noticed only while the first general of its kind is still there.
            for (const auto& general : generals())
                if (general.typeid_() > 20002 && (general.typeid_() < 30001 || general.typeid_() > 30004))
                    dismiss.add_id(general.id());
            ASSERT_EQ(ask(dismiss), none);
        } else {
            // A recruit who leaves the list as long as before was merged into his twin. Another
            // refusal would leave it unchanged too, but then the count of stars below would fail.
            doubles += generals().size() == before;
        }
    }
    int stars = 0;
    for (const auto& general : generals()) stars += general.slevel();
    // The loop ends at the first double, so this also says that the first star takes just one.
    EXPECT_EQ(stars, 1);
}

TEST_F(GeneralsTest, WearOneOfEachFamily) {
    const int general = generals()[0].id();  // a B general: two places
    const int sword = newEquipment(10001), better = newEquipment(20001), ring = newEquipment(10002);
    EXPECT_EQ(putOn(general, 1, sword), none);
    EXPECT_EQ(putOn(general, 2, better), Refusal::Impossible) << "of the same family";
    EXPECT_EQ(putOn(general, 1, better), none) << "in its place";
    EXPECT_EQ(putOn(general, 3, ring), Refusal::Impossible) << "not open";
    EXPECT_EQ(putOn(general, 2, ring), none);
    EXPECT_EQ(generals()[0].equipment_size(), 2);
    // Putting another piece in the same place must release the old one, not only cover it.
    EXPECT_EQ(find(player.equipment().equipment(), sword)->generalid(), 0);

    pb::SceEquipmentUpgrade enhance;
    enhance.set_upgradeid(better);
    enhance.add_equipmentid(ring);
    EXPECT_EQ(ask(enhance), Refusal::Impossible) << "it is worn";
    // Reuses the request with the sword in place of the ring. The sword was released above, so it
    // may be used up.
    enhance.set_equipmentid(0, sword);
    EXPECT_EQ(ask(enhance), none);
    EXPECT_EQ(find(player.equipment().equipment(), sword), nullptr);
    EXPECT_GT(find(player.equipment().equipment(), better)->curexp(), 0);

    pb::SceGeneralUseExpProp lesson;
    lesson.set_generalid(general);
    lesson.set_propindex(20005);
    lesson.set_buy(true);
    EXPECT_EQ(ask(lesson), none);
    // The four levels take 300 of the 500 points, and the 200 left don't reach level 6.
    EXPECT_EQ(generals()[0].level(), 5);  // 500 points: 10, 40, 90 and 160 of them
    EXPECT_EQ(player.user().gem(), 45);

    // Raises the level until "GeneralExp" has no next row, which is the condition that teach
    // refuses.
    auto& top = *player.mutable_general()->mutable_general(0);
    while (tables().get("GeneralExp", top.level() + 1)) top.set_level(top.level() + 1);
    EXPECT_EQ(ask(lesson), Refusal::LastLevel);
    EXPECT_EQ(player.user().gem(), 45) << "he pays for no lesson that teaches nothing";
}

TEST_F(GeneralsTest, TheRegionHearsOfAGreatOne) {
    player.mutable_user()->set_gem(1'000'000);
    player.mutable_user()->set_level(40);
    player.mutable_user()->set_name("Ann");
    bool isGreat = false;
    while (!isGreat && recruit(3, SceGeneralRecruit::Gem) == none) {
        const auto& latest = *player.general().general().rbegin();
        isGreat = tables().get("General", latest.typeid_()).text("Quality") == "S";
        // Asked from the side of another player. Comparing the number of lines with the flag also
        // checks that lesser generals go unmentioned.
        ASSERT_EQ(linesFor(world.admit("2"), 0).size(), isGreat);
    }
    ASSERT_TRUE(isGreat);
    const pb::SseChat told = linesFor(player, 0).front();
    EXPECT_EQ(told.type(), pb::SseChat::System);
    EXPECT_EQ(told.systemnotification().notificationtext().param(0).text(), "Ann");
}

}  // namespace
}  // namespace korvalt::server
