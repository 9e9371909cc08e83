/*
 * Plays the server to a running game and reads what appears on the screen. Most tests send a
 * message through told() and compare the line that it brings, while those about dialogs ask
 * AlertMsg for an open box. Models and marks keep their state within a test, so the order of the
 * expectations is part of what is tested.
 */
#include "game/Announcer.h"

#include <google/protobuf/text_format.h>

#include "base/Config.h"
#include "engine/Label.h"
#include "game/testing/GameTest.h"
#include "protocol/army.pb.h"
#include "protocol/city.pb.h"
#include "protocol/general.pb.h"
#include "protocol/item.pb.h"
#include "protocol/mail.pb.h"
#include "protocol/player.pb.h"
#include "protocol/technology.pb.h"
#include "protocol/union.pb.h"
#include "state/StorageData.h"
#include "state/UnionData.h"
#include "ui/AlertMsg.h"

namespace korvalt {
namespace {

// Fits any message that has a result field.
template <class Answer>
Answer answered(int result) {
    Answer answer;
    answer.set_result(result);
    return answer;
}

class AnnouncerTest : public GameTest {
protected:
    // The lines that the player reads when the server says this.
    std::string told(const google::protobuf::Message& message) {
        // Reads the line shortly after sending, or gives an empty text if there is none. It then
        // waits until the line has gone, so that the next call can't read it again.
        server.send(message);
        pilot.wait(0.1f);
        std::string told = pilot.sees(tag) ? pilot.get<engine::Label>(tag).text() : "";
        EXPECT_TRUE(pilot.until([&] { return !pilot.sees(tag); }));
        return told;
    }

    // Short answers and news both appear in this label, so told() needn't know which of them to
    // expect.
    static constexpr const char* tag = "sec_goumaichenggong/message";
};

TEST_F(AnnouncerTest, TellsWhatHasComeToPass) {
    pb::SseCityUpdate farm;
    farm.add_constructionupdate()->set_id(101);
    // The level is left unset and so reads as 0. The second message has the same id with level 1,
    // which completes the farm.
    farm.mutable_constructionupdate(0)->set_type(pb::SseCity::Farm);
    EXPECT_EQ(told(farm), "") << "its construction has only begun";
    farm.mutable_constructionupdate(0)->set_level(1);
    EXPECT_EQ(told(farm), "A new building stands: Farm");

    pb::SseTechnologyActionFinish research;
    research.set_id(1);
    // Only the beginning is compared, since the name of the technology follows it.
    EXPECT_EQ(told(research).find("Research finished: "), 0);
    pb::SseSoilderUpdate soldiers;
    soldiers.mutable_barrack2()->add_callcomplete(7);
    EXPECT_EQ(told(soldiers), "New soldiers are ready");

    EXPECT_EQ(told(answered<pb::SseSkillUpgrade>(0)), "The skill has risen by a level");
    // A refused request brings no line from tellSuccess().
    EXPECT_EQ(told(answered<pb::SseSkillUpgrade>(5)), "");
}

TEST_F(AnnouncerTest, TellsWhoeverHasBeenExpelled) {
    pb::SseUnion member;
    member.mutable_selfunion()->set_id("7");
    // Who ends the membership, and in which order the news comes. Expelled is an empty state
    // without a request. The others ask to leave first: the answer comes before the empty state,
    // after it, or without it.
    enum Way { Expelled, AnswerFirst, StateFirst, AnswerAlone };
    // An expulsion follows each way of leaving, to show that a request made earlier doesn't
    // silence the box for a later expulsion.
    for (const Way way : {AnswerFirst, Expelled, StateFirst, Expelled, AnswerAlone, Expelled}) {
        server.send(member);
        const bool leaves = way != Expelled;
        if (leaves) UnionData->leave();
        if (way == StateFirst) server.send(pb::SseUnion());
        if (leaves) server.send(answered<pb::SseUnionQuit>(0));
        // StateFirst has sent its empty state already, and AnswerAlone never sends one.
        if (way == Expelled || way == AnswerFirst) server.send(pb::SseUnion());
        pilot.wait(0.1f);
        EXPECT_FALSE(UnionData->isMember());
        EXPECT_EQ(AlertMsg->openBox("KV_UNION_LEFT") != nullptr, !leaves) << way;
        // Otherwise the box of this round would still be open in the next.
        DialogManager->closeAll(true);
    }
}

// Each state is compared with the one before. Application 5 vanishes without a membership, which
// is a refusal; 7 vanishes as the player joins, which is an admission. Then the job goes from 1 to
// 4, which is told, and back to 1, which is not.
TEST_F(AnnouncerTest, TellsWhatOthersHaveDecided) {
    const auto state = [](const std::string& fields) {
        pb::SseUnion state;
        EXPECT_TRUE(google::protobuf::TextFormat::ParseFromString(fields, &state)) << fields;
        return state;
    };
    const std::string own = "selfUnion { id: '7' name: 'Oak' } job: ";
    EXPECT_EQ(told(state("applyunion: '5' applyunion: '7'")), "");
    EXPECT_EQ(told(state("applyunion: '7'")), phrase("KV_UNION_TURNED_DOWN"));
    EXPECT_EQ(told(state(own + "1")), phrase("KV_UNION_LET_IN", "Oak"));
    EXPECT_EQ(told(state(own + "4")), phrase("KV_UNION_OTHER_JOB", phrase("KV_UNION_JOB.4")));
    EXPECT_EQ(told(state(own + "1")), "") << "the player himself has handed the leadership over";
}

TEST_F(AnnouncerTest, TellsOfFightsOnTheMap) {
    Config->setUid("8");
    // Builds a report of a fight between the player, 8, and Ann, 7, on the sides that `attacks`
    // gives them.
    const auto fight = [](bool attacks, bool wins) {
        pb::SseMailUpdate news;
        auto& report = *news.add_mail();
        // The four pairings get the ids 1 to 4, such as 1 + 1 + 2 for an attack that wins.
        report.set_id(1 + attacks + 2 * wins);
        report.set_type(pb::PB_Mail::BattleReport);
        auto& battle = *report.mutable_battlereport()->mutable_battle();
        battle.mutable_info()->set_type(pb::PB_BattleProfile::City_Vs_Player);
        // The report tells who won from the attacker's side: a player who defends and loses gives
        // false == false, so the attacker wins.
        battle.mutable_info()->set_attackerwin(attacks == wins);
        (attacks ? battle.mutable_attacker() : battle.mutable_defender())->mutable_player()->set_uid("8");
        auto& enemy = *(attacks ? battle.mutable_defender() : battle.mutable_attacker());
        enemy.mutable_player()->set_uid("7");
        enemy.mutable_player()->set_name("Ann");
        // That an entry exists turns a lost defence into a plundering; its amount isn't told.
        if (!attacks && !wins) battle.add_resource()->set_num(900);
        return news;
    };
    EXPECT_EQ(told(fight(true, true)), phrase("KV_TOLD_ATTACK_WON", "Ann"));
    EXPECT_EQ(told(fight(true, false)), phrase("KV_TOLD_ATTACK_LOST", "Ann"));
    EXPECT_EQ(told(fight(false, true)), phrase("KV_TOLD_DEFENCE_WON", "Ann"));
    EXPECT_EQ(told(fight(false, false)), phrase("KV_TOLD_PLUNDERED", "Ann"));
    pb::SseMailUpdate mine = fight(true, true);
    mine.mutable_mail(0)->set_id(9);
    auto& info = *mine.mutable_mail(0)->mutable_battlereport()->mutable_battle()->mutable_info();
    info.set_type(pb::PB_BattleProfile::Res_Vs_Npc);
    EXPECT_EQ(told(mine), phrase("KV_TOLD_POINT_WON", "Ann"));
    // An army that was gathering loses what it has, and no city is plundered.
    for (const auto type : {pb::PB_BattleProfile::Res_Vs_Player, pb::PB_BattleProfile::Res_Vs_Occupier}) {
        // The report still lists a resource, so this also shows that the point is asked about
        // before the plunder.
        pb::SseMailUpdate gone = fight(false, false);
        gone.mutable_mail(0)->mutable_battlereport()->mutable_battle()->mutable_info()->set_type(type);
        EXPECT_EQ(told(gone), phrase("KV_TOLD_POINT_GONE", "Ann")) << type;
    }
}

TEST_F(AnnouncerTest, NamesEachOneWhoHelps) {
    // A research under way gives the notices below something to name, since help for unnamed work
    // isn't told.
    pb::SseTechnology research;
    research.add_action()->set_type(1);
    server.send(research);
    pb::SseUnionHelpResultNotice notice;
    notice.set_type(pb::SceUnionHelpRequest::Technology);
    notice.set_actionid(1);
    notice.set_level(1);
    for (const char* name : {"Ann", "Bell"}) {
        notice.set_supplier(name);
        // Both notices go out at once, so the second line has to wait for the first instead of
        // replacing it.
        server.send(notice);
    }
    // Gives a condition for until(). It copies the name, because the parameter is gone by the time
    // the condition runs.
    const auto isTold = [this](const std::string& name) {
        return
            [=, this] { return pilot.sees(tag) && pilot.get<engine::Label>(tag).text().starts_with(name); };
    };
    EXPECT_TRUE(pilot.until(isTold("Ann")));
    pilot.wait(1.5f);
    EXPECT_TRUE(isTold("Ann")()) << "there is time to read it";
    EXPECT_TRUE(pilot.until(isTold("Bell")));
}

TEST_F(AnnouncerTest, WarnsOnceThatAnItemHasFilledAStore) {
    // Uses an item, lets the server grant it and then sends the new amounts. Gives whether a
    // warning opened, and closes it so that the next call begins without one.
    const auto warnsOf = [&](int item, int stored, int capacity) {
        StorageData->use(item);
        server.send(pb::SsePropUse());
        pb::SseResource resources;
        for (const auto type : {pb::SseResource::FOOD, pb::SseResource::WOOD}) {
            auto& store = *resources.add_res();
            store.set_type(type);
            // Wood stays at 0, so only food can ever be full.
            store.set_base(type == pb::SseResource::FOOD ? stored : 0);
            store.set_full(capacity);
        }
        server.send(resources);
        pilot.wait(1);
        Dialog* warning = AlertMsg->openBox();
        if (warning) {
            pilot.picture("store_full");
            warning->close();
        }
        pilot.wait(1);
        return warning != nullptr;
    };
    constexpr int food = 11012, wood = 11021;
    // The calls build on each other. The second finds food full after wood was used, and must not
    // use up the mark, or the third couldn't warn. The fourth has the same capacity of 1000 and is
    // silent; the fifth has 2000 and warns again.
    EXPECT_FALSE(warnsOf(food, 900, 1000));
    EXPECT_FALSE(warnsOf(wood, 1200, 1000)) << "the food was full already";
    EXPECT_TRUE(warnsOf(food, 1200, 1000));
    EXPECT_FALSE(warnsOf(food, 1300, 1000));
    EXPECT_TRUE(warnsOf(food, 2100, 2000)) << "the city keeps more by now";
}

}  // namespace
}  // namespace korvalt
