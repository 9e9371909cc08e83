// Two lords and their alliances: what one does reaches the windows that the other has open, and the client
// knows what the server knows. Pictures of it: build/pictures/road_*.png.
#include "app/testing/AgreementTest.h"
#include "app/testing/EachServer.h"
#include "game/union/UnionJoinAfter.h"
#include "game/union/UnionJoinBefore.h"
#include "protocol/chat.pb.h"
#include "server/rules/Alliances.h"
#include "server/rules/Resources.h"
#include "server/testing/Client.h"
#include "state/ChatModel.h"
#include "ui/Windows.h"

namespace korvalt {
namespace {

// Plays two lords against one server. `road` and `pilot` steer the real client of `lord`, while
// `bell` is a bare connection that sends and receives messages without any windows. A test lets
// one side act and then looks for the effect on the other, and `expectTheSame` compares client and
// server after the steps that matter.
class AllianceTest : public EachServer<AgreementTest> {
protected:
    void SetUp() override {
        road.enterAsNewPlayer(lord);
        bell.enterGame("Bell");
        for (const char* name : {"Ada", "Bell"})
            server->change(name, [](server::Player& player) {
                // Twice the price of founding an alliance, on top of what they have, so that
                // either lord can pay for one and keep as much again.
                server::gain(player, pb::SseResource::GOLD, 2 * GameDataUnion::createcost);
            });
    }

    // Bell does it, and it is granted.
    template <class Answer, class Request, class... Values>
    void does(Request request) {
        // The answer's type can't be deduced, so callers name it; a result of 0 means granted. The
        // request's type name tells in a failure which step it was.
        bell.send(request);
        EXPECT_EQ(bell.next<Answer>().result(), 0) << Request().GetTypeName();
    }
    template <class Request>
    static Request about(const std::string& uid) {
        Request request;
        request.set_uid(uid);
        return request;
    }
    template <class Window>
    void expectWindow(const std::string& step) {
        // Only the topmost window counts: the cast gives null for a window of another type, and
        // the wait goes on until the right one lies on top.
        road.waitUntil(step, [] { return dynamic_cast<Window*>(DialogManager->topDialog()); });
        expectTheSame(step);
        road.picture(step);
    }

    // The server belongs to the base class, so it already exists when its address is asked for
    // here.
    server::Client bell{server.address()};
};

INSTANTIATE_TEST_SUITE_P(Servers, AllianceTest, eachServer, testing::PrintToStringParamName());

// Bell founds, admits, chats and expels through messages, while the other lord applies, talks and
// founds through his windows. Each step needs the one before: without the application there is
// nobody to permit, and without the expulsion he couldn't found an alliance of his own.
TEST_P(AllianceTest, OneLetsTheOtherInAndExpelsHimAndHeFoundsHisOwn) {
    pb::SceUnionCreate elm;
    elm.set_name("ElmCircle");
    does<pb::SseUnionCreate>(elm);

    road.open("Button_liaotian", "CheckBox_2");
    pilot.tap("CheckBox_2");
    road.open("jiaru", "unionListPanel");
    pilot.tap("CheckBox_2");
    road.waitFor("searchButton");
    // Only the beginning of "ElmCircle", and in lower case; the search has to find it all the
    // same.
    pilot.type("shurukuang", "elmc");
    road.open("searchButton", "anniu");
    road.open("anniu", "apply");
    road.picture("an_alliance");
    pilot.tap("apply");
    road.waitFor("shenqing");
    road.picture("applied");
    // Lists without an application may come first. Bell reads on until one holds the application,
    // and only then permits it.
    while (bell.next<pb::SseUnionApplyList>().apply_size() == 0) {
    }
    does<pb::SseUnionPermit>(about<pb::SceUnionPermit>(Config->uid()));
    expectWindow<UnionJoinAfter>("let_in");

    pb::SceUnionSetNotice notice;
    notice.set_notice("Bring bread.");
    does<pb::SseUnionSetNotice>(notice);
    road.waitUntil("the notice", [] {
        return DialogManager->find<UnionJoinAfter>()->textOf("noticeText") == "Bring bread.";
    });
    // Asks the server through Bell's connection, so that his membership is proved outside his own
    // client too.
    bell.send(about<pb::SceLoadUserInfo>(Config->uid()));
    EXPECT_EQ(bell.next<pb::SseLoadUserInfo>().union_(), "ElmCircle");

    DialogManager->find<UnionJoinAfter>()->close();
    road.waitFor("Button_fasong");
    pilot.type("ImageView_liaotianqu", "Hello, friends");
    pilot.tap("Button_fasong");
    EXPECT_EQ(bell.next<pb::SseChat>().text(), "Hello, friends");
    pb::SceChatUnion welcome;
    welcome.set_text("Welcome!");
    bell.send(welcome);
    road.waitUntil("an answer", [] {
        const auto& said = ChatModel->linesIn(ChatChannel::Union);
        // The check for an empty list comes first, as `back()` must not be called on one.
        return !said.empty() && said.back().text == "Welcome!";
    });
    road.picture("allies_talk");

    openWindow("UnionManager");
    // Only the uid is filled in and no job, which puts him out of the alliance. His window is
    // opened before, so that the news has to replace an open one.
    does<pb::SseUnionSetJob>(about<pb::SceUnionSetJob>(Config->uid()));
    road.agree("expelled");
    expectWindow<UnionJoinBefore>("on_his_own");

    pilot.tap("CheckBox_3");
    road.waitFor("createBtn");
    pilot.type("ImageView_shurukuang", "OakHall");
    pilot.tap("createBtn");
    road.waitFor("queding");
    pilot.tap("queding");
    road.waitUntil("his own alliance", [] { return UnionData->isMember(); });
    road.agree("founded");
    expectWindow<UnionJoinAfter>("his_own");
    pilot.type("shurukuang", "All are welcome.");
    pilot.tap("CheckBox_1");  // beside the field
    road.waitUntil("his notice", [] { return UnionData->own().notice() == "All are welcome."; });
    expectTheSame("his notice");
    // He founded this alliance and nobody has joined it, so his leaving dissolves it.
    pilot.tap("tuichuBtn");
    road.agree("dissolve");
    expectWindow<UnionJoinBefore>("on_his_own_again");
}

TEST_P(AllianceTest, TheyHelpEachOtherAndRaiseTheirHallTogether) {
    const auto build = [](server::Player& player) {
        auto& work = *player.mutable_city()->add_action();
        work.set_id(pb::SseCity::Castle);
        // A day of work is far longer than the test, so both castles are still being built
        // whenever help is asked for or given.
        work.set_time(player.now() + 86'400);
    };
    server->change("Bell", build);
    // Bell's uid is fetched as the lambda is made, before the change of the other lord begins.
    server->change(lord, [&, uid = server->player("Bell").uid()](server::Player& player) {
        build(player);
        found(player, "ElmCircle");
        letIn(server::changeAllianceOf(player), uid);
    });

    road.waitFor("Button_huzhu");
    road.open("Button_huzhu", "QiuZhuBtn");
    // Remembered before help is asked for. Bell's help has to take at least 300 seconds off: work
    // that would end at second 86,400 must then end at 86,100 or earlier.
    const auto end = CityData->actions().find(idOf(Building::Castle))->time;
    pilot.tap("AN_QiuZhu");
    const auto wanted = bell.next<pb::SseUnionHelpListUpdate>().help();
    pb::SceUnionHelp help;
    // Bell answers with the very uid, type, id and level that reached her, so this also proves
    // that the request arrived whole.
    help.add_unionhelp()->set_uid(wanted.uid());
    help.mutable_unionhelp(0)->set_type(wanted.type());
    help.mutable_unionhelp(0)->set_id(wanted.actionid());
    help.mutable_unionhelp(0)->set_level(wanted.level());
    bell.send(help);
    road.waitUntil("help",
                   [=] { return CityData->actions().find(idOf(Building::Castle))->time <= end - 300; });
    expectTheSame("helped");
    road.picture("helped");

    // Now the other way round: Bell asks through a message, and he helps with a tap.
    pilot.tap("CheckBox_2");
    pb::SceUnionHelpRequest request;
    request.set_type(pb::SceUnionHelpRequest::City);
    request.set_id(pb::SseCity::Castle);
    does<pb::SseUnionHelpRequest>(request);
    road.waitFor("BangZhuBtn");
    pilot.tap("BangZhuBtn");
    road.agree("has_helped");
    EXPECT_EQ(bell.next<pb::SseUnionHelpResultNotice>().supplier(), lord);
    road.closeWindow();

    road.open("Button_lianmeng", "gethelpBtn");
    pilot.tap("CheckBox_3");
    road.waitFor("toggleBtn");
    // Kept for all that follows, so this window must stay open until the last reading of the bar.
    const auto& window = *DialogManager->find<UnionJoinAfter>();
    const auto barReads = [&](const std::string& progress) {
        road.waitUntil(progress, [&] { return window.textOf("jindu/shuzi") == progress; });
    };
    pilot.tap(&window.get("d_lianmeng_juanxian"));
    road.waitFor("cailiao_1/JuanXian");
    pilot.tap("cailiao_1/JuanXian");
    road.waitFor("Panel_1/TextButton_juanxian");
    pilot.tap("Panel_1/TextButton_juanxian");
    barReads("10/2000");
    // Skips news of the hall with another progress, until his gift of 10 has reached Bell. Her
    // wood then adds 10 more, and his open window has to go from "10/2000" to "20/2000" by itself.
    while (bell.next<pb::SseUnionCity>().progress() != 10) {
    }
    pb::SceUnionContribute gift;
    gift.set_restype(pb::SceUnionContribute::Wood);
    does<pb::SseUnionContribute>(gift);
    barReads("20/2000");
    expectTheSame("donated");
    road.picture("donated");
}

}  // namespace
}  // namespace korvalt
