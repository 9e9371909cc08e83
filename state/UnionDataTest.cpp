/*
 * Plays the server's part against the models of the alliance and of the help among its members.
 * Messages are written as protobuf text, told() sends them, and the tests then read the models or
 * count their signals. Orders are given before their answers are told, since a model changes only
 * with the answer. The second fixture starts with three works under way, so that there is
 * something to ask help for.
 */
#include "state/UnionData.h"

#include <gmock/gmock.h>
#include <google/protobuf/text_format.h>

#include "base/Config.h"
#include "base/ServerTimeData.h"
#include "net/Events.h"
#include "protocol/city.pb.h"
#include "protocol/session.pb.h"
#include "protocol/technology.pb.h"
#include "state/UnionHelpData.h"
#include "state/testing/StateTest.h"

namespace korvalt {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

class UnionDataTest : public StateTest {
protected:
    template <class Message>
    void told(const std::string& fields) {
        Message message;
        // ASSERT_TRUE leaves only told(), so a misspelt message is reported with its text and
        // isn't sent, while the test itself runs on.
        ASSERT_TRUE(google::protobuf::TextFormat::ParseFromString(fields, &message)) << fields;
        server.send(message);
    }
    static std::vector<std::string> uidsOf(const auto& lords) {
        std::vector<std::string> uids;
        for (const auto& lord : lords) uids.push_back(lord.uid());
        return uids;
    }
};

TEST_F(UnionDataTest, FollowsThePlayerInAndOut) {
    EXPECT_FALSE(UnionData->isMember());
    // The id 0 is no alliance, yet the application told beside it is kept.
    told<pb::SseUnion>("selfUnion { id: '0' } applyunion: '7'");
    EXPECT_FALSE(UnionData->isMember());
    EXPECT_EQ(UnionData->level(), 1);
    EXPECT_TRUE(UnionData->hasApplied("7"));

    int left = 0;
    const Subscription leaves = UnionData->left.subscribe([&] { ++left; });
    told<pb::SseUnion>("selfUnion { id: '7' name: 'Oak' } job: 4");
    told<pb::SseUnionApplyList>("apply { uid: 'a' } apply { uid: 'b' }");
    told<pb::SseUnionMemberList>("member { uid: '1' job: 4 } member { uid: 'c' job: 2 }");
    told<pb::SseUnionHelpList>("help { uid: 'c' type: 2 actionId: 1 level: 3 }");
    // Three lords make three keys, so these orders can all be under way together before the first
    // answer comes.
    UnionData->accept("a");
    UnionData->refuse("b");
    UnionData->setJob("c", pb::SseUnion::Owner);
    told<pb::SseUnionPermit>("result: 6006");
    // An empty answer has the result 0, which grants the order: b goes from the list, while a,
    // whose answer was 6006, stays.
    told<pb::SseUnionRefuse>("");
    EXPECT_THAT(uidsOf(UnionData->applicants()), ElementsAre("a"))
        << "the server didn't let him in, so he still waits";
    told<pb::SseUnionSetJob>("");
    // Lord 1 came with job 4, the owner's, and steps down as c is raised.
    EXPECT_EQ(UnionData->members()[0].job(), pb::SseUnion::Member) << "there is one owner";
    EXPECT_EQ(left, 0);

    told<pb::SseUnion>("");
    EXPECT_EQ(left, 1);
    EXPECT_THAT(UnionData->own().name() + UnionData->own().notice(), "");
    EXPECT_THAT(uidsOf(UnionData->members()), IsEmpty());
    EXPECT_THAT(uidsOf(UnionData->applicants()), IsEmpty());
    EXPECT_THAT(uidsOf(UnionHelpData->others()), IsEmpty());
}

TEST_F(UnionDataTest, KnowsWhatGiftsCostAndRaise) {
    // progressOf() gives numbers even now, so canRise() has to look at knowsCity() first.
    EXPECT_FALSE(UnionData->canRise(UnionModel::hall) || UnionData->canRise(1))
        << "until the server has told";
    // The hall's level 0 is read as 1. The technology is at level 1 and needs (1 + 1) times its
    // step of 200, which makes 400.
    told<pb::SseUnionCity>("level: 0 tech { type: 1 level: 1 progress: 30 }");
    EXPECT_EQ(UnionData->progressOf(UnionModel::hall).level, 1);
    EXPECT_EQ(UnionData->progressOf(UnionModel::hall).needed, 2000);
    EXPECT_EQ(UnionData->progressOf(1).needed, 400);
    EXPECT_TRUE(UnionData->canRise(1));
    EXPECT_FALSE(UnionData->canRise(8));
    // Technology 8 is closed until the hall reaches level 6.
    EXPECT_EQ(UnionData->openedBy(8), 6);
    // Hall 2 allows technology 1 no more than level 4, and hall 3 allows more.
    told<pb::SseUnionCity>("level: 2 tech { type: 1 level: 4 }");
    EXPECT_FALSE(UnionData->canRise(1));
    EXPECT_EQ(UnionData->openedBy(1), 3) << "there it rises further";
    told<pb::SseUnionCity>("level: 10");
    EXPECT_EQ(UnionData->progressOf(UnionModel::hall).needed, 0) << "the top";
    EXPECT_FALSE(UnionData->canRise(UnionModel::hall));

    const std::string today = std::to_string(ServerTimeData->dateNow());
    const std::string gifts =
        " contributeNum { type: Wood contributeNum: 1 }"
        " contributeNum { type: Food contributeNum: 6 }";
    told<pb::SseUnion>("refreshDate: " + today + gifts);
    // One gift of wood today leads to the second row of the table, none of iron to the first.
    EXPECT_EQ(UnionData->gift(pb::SceUnionContribute::Wood).integer("ResourceNum"), 3000);
    EXPECT_EQ(UnionData->gift(pb::SceUnionContribute::Iron).integer("ResourceNum"), 1000);
    EXPECT_FALSE(UnionData->takesGift(pb::SceUnionContribute::Food));
    EXPECT_EQ(UnionData->gift(pb::SceUnionContribute::Food).integer("GemNum"), 120) << "the last one";
    // The same counts under another date no longer count.
    told<pb::SseUnion>("refreshDate: 20200101" + gifts);
    EXPECT_EQ(UnionData->giftsToday(pb::SceUnionContribute::Food), 0);
}

TEST_F(UnionDataTest, ReadsTheLog) {
    std::vector<UnionModel::LogEntry> log;
    const Subscription reads = UnionData->logged.subscribe([&](const auto& page, int) { log = page; });
    // Three kinds of text: a key with its parameters, a plain text whose {1} must stay as it
    // stands, and nothing at all, which still makes an entry.
    told<pb::SseUnionMessage>(
        "msg { text { dickey: 'Alliance_member_fire' param { text: 'Ann' }"
        "                                            param { text: 'Bell' } } }"
        "msg { text { text: '50% {1}' } } msg {}");
    ASSERT_EQ(log.size(), 3u);
    EXPECT_EQ(log[0].text, "Ann has expelled Bell.");
    EXPECT_TRUE(log[0].isBad);
    EXPECT_EQ(log[1].text, "50% {1}");
    EXPECT_FALSE(log[1].isBad);
    EXPECT_EQ(log[2].text, "");
}

class UnionHelpDataTest : public UnionDataTest {
protected:
    UnionHelpDataTest() {
        // Three works: one construction and two researches, types 1 and 11.
        told<pb::SseCity>(
            "construction { id: 201 type: Quarry level: 2 } action { id: 201 time: 2000000000 }");
        told<pb::SseTechnology>(
            "tech { type: 1 level: 12 } tech { type: 11 level: 2 }"
            "action { type: 1 time: 2000000000 } action { type: 11 time: 2000000000 }");
    }
    // How many of the player's works could be helped.
    static int open() {
        const auto works = UnionHelpModel::works();
        return static_cast<int>(
            std::ranges::count_if(works, [](const auto& work) { return UnionHelpData->canAsk(work); }));
    }
};

TEST_F(UnionHelpDataTest, AsksForNoMoreThanIsLeftAndForgetsWhatIsOver) {
    EXPECT_EQ(open(), 0) << "none is left today";
    told<pb::SseUnion>("selfUnion { id: '7' } job: 1 helpSentNum: 2");
    EXPECT_EQ(open(), 3);
    server.heard.clear();
    // There are three works but only two requests left, so two go out and the call returns false.
    EXPECT_FALSE(UnionHelpData->askForAll());
    EXPECT_THAT(server.heard, ElementsAre("SceUnionHelpRequest", "SceUnionHelpRequest"));

    told<pb::SseUnionHelpRequest>("result: 0 type: 1 id: 201");
    told<pb::SseUnionHelpRequest>("result: 200 type: 2 id: 1");
    told<pb::SseUnion>("selfUnion { id: '7' } job: 1 helpSentNum: 9");
    // Work 201 was granted help and no longer counts. Research 1 was refused and 11 wasn't asked
    // for, which makes 2.
    EXPECT_EQ(open(), 2) << "what was refused may be asked again";
    EXPECT_TRUE(UnionHelpData->ask({pb::SceUnionHelpRequest::Technology, 1, 12}));
    told<pb::SseUnionHelpRequest>("result: 0 type: 2 id: 1");
    EXPECT_EQ(open(), 1) << "research 11 isn't taken for research 1";

    modules.restoreOriginal();  // another login
    told<pb::SseUnion>("selfUnion { id: '7' } job: 1 helpSentNum: 9");
    told<pb::SseCity>("construction { id: 201 type: Quarry level: 2 } action { id: 201 time: 2000000000 }");
    // It is still the same work, so it counts as asked for even after a new login. Once its action
    // is deleted, a new one with the same id may be helped again.
    EXPECT_EQ(open(), 0);
    told<pb::SseCityUpdate>("actionDelete: 201");
    told<pb::SseCityUpdate>("actionUpdate { id: 201 time: 2000000000 }");
    EXPECT_EQ(open(), 1);
}

TEST_F(UnionHelpDataTest, HelpsOthers) {
    std::vector<int> helped;
    const Subscription counts = UnionHelpData->helped.subscribe([&](int count) { helped.push_back(count); });
    const std::string own = "help { uid: '" + Config->uid() + "' name: 'Bell' }";
    told<pb::SseUnionHelpList>(own + "help { uid: 'b' name: 'Bell' type: 2 actionId: 1 level: 3 }");
    told<pb::SseUnionHelpListUpdate>(own);
    told<pb::SseUnionHelpListUpdate>("help { uid: 'c' type: 1 actionId: 4 level: 2 }");
    // The player's own call is left out, whether it comes in the list or in an update.
    EXPECT_THAT(uidsOf(UnionHelpData->others()), ElementsAre("b", "c"));
    EXPECT_TRUE(UnionHelpData->helpAll());
    EXPECT_FALSE(UnionHelpData->helpAll()) << "the first is still under way";
    told<pb::SseUnionHelp>(
        "unionHelp { uid: 'b' type: 2 id: 1 level: 3 }"
        "unionHelp { result: 200 uid: 'c' type: 1 id: 4 level: 2 }");
    // One of the two answers is a refusal, so the count is 1, yet both calls go from the list.
    EXPECT_THAT(helped, ElementsAre(1));
    EXPECT_THAT(uidsOf(UnionHelpData->others()), IsEmpty());

    const std::string call = "help { uid: 'c' type: 1 actionId: 4 level: 2 }";
    told<pb::SseUnionHelpListUpdate>(call);
    // Between stateComing and SseInit the state is told afresh. The call isn't repeated there, so
    // it must be gone at the end.
    Config->dispather.send(stateComing);
    told<pb::SseInit>("");
    EXPECT_THAT(uidsOf(UnionHelpData->others()), IsEmpty()) << "it ended while the connection was broken";

    // Somebody calls while the state comes, which may hold his call already, or no list at all.
    for (const bool isListed : {false, true}) {
        // The call comes once by itself and once after a list that holds it already. Both times it
        // must outlast SseInit and be listed a single time.
        Config->dispather.send(stateComing);
        if (isListed) told<pb::SseUnionHelpList>(call);
        told<pb::SseUnionHelpListUpdate>(call);
        told<pb::SseInit>("");
        EXPECT_THAT(uidsOf(UnionHelpData->others()), ElementsAre("c")) << isListed;
    }
    Config->dispather.send(stateComing);
    told<pb::SseUnionHelpListUpdate>(call);
    // c has called since stateComing, so this list adds b and doesn't drop c. After SseInit a list
    // replaces everything again, as the next one shows.
    told<pb::SseUnionHelpList>("help { uid: 'b' }");
    told<pb::SseInit>("");
    EXPECT_THAT(uidsOf(UnionHelpData->others()), ElementsAre("c", "b")) << "the list is older";
    told<pb::SseUnionHelpList>(call);
    EXPECT_THAT(uidsOf(UnionHelpData->others()), ElementsAre("c"));

    pb::SseUnionHelpResultNotice notice;
    notice.set_type(pb::SceUnionHelpRequest::City);
    // The name is that of the construction with this id. No construction has the id 999, which
    // gives an empty name.
    notice.set_actionid(201);
    EXPECT_EQ(nameOf(notice), "Quarry");
    notice.set_actionid(999);
    EXPECT_EQ(nameOf(notice), "");
}

}  // namespace
}  // namespace korvalt
