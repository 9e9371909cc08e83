#include <google/protobuf/text_format.h>

#include "game/testing/LordTest.h"
#include "game/union/UnionJoinAfter.h"
#include "game/union/UnionJoinBefore.h"
#include "game/union/UnionManager.h"
#include "state/UnionData.h"

namespace korvalt {
namespace {

class UnionWindowsTest : public OnAllScreens<LordTest> {
protected:
    UnionWindowsTest() : OnAllScreens("union") {}

    template <class Message>
    void tell(const std::string& text) {
        Message message;
        ASSERT_TRUE(google::protobuf::TextFormat::ParseFromString(text, &message)) << text;
        server.send(message);
        pilot.wait(0.5f);
    }
    void tellOwn(const std::string& job, int members, const std::string& notice) {
        tell<pb::SseUnion>("selfUnion { id: 'a7' name: 'Thorn Pact' memberNum: " + std::to_string(members) +
                           " level: 7 totalPower: 1234567 ownerName: 'Wilhelmina' rank: 3 notice: '" +
                           notice + "' } helpSentNum: 4 job: " + job);
    }
};

INSTANTIATE_TEST_SUITE_P(Screens, UnionWindowsTest, allScreens(), screenName);

TEST_P(UnionWindowsTest, Looks) {
    UnionManager::open();
    pilot.wait(0.5f);
    std::string alliances;
    for (int i = 1; i <= 6; ++i)
        alliances += "union { id: 'a" + std::to_string(i) + "' name: '" +
                     (i % 2 ? "Thorn Pact" : "WWWWWWWWWWWW") + "' memberNum: " + std::to_string(5 * i) +
                     " level: " + std::to_string(i) + " totalPower: " + std::to_string(12345678 / i) +
                     " rank: " + std::to_string(i) + " }";
    tell<pb::SseUnion>("applyunion: 'a2' applyunion: 'a3'");
    tell<pb::SseUnionList>(alliances + " num: 13");
    picture("all");
    tell<pb::SseUnionDetail>(
        "id: 'a2' name: 'WWWWWWWWWWWW' memberNum: 10 level: 2 totalPower: 6172839 rank: 2 ownerName: "
        "'Wilhelmina W' notice: 'We gather at the lake every evening. Bring bread.'");
    picture("detail");
    pilot.tap("close");
    pilot.wait(0.5f);
    auto* before = DialogManager->find<UnionJoinBefore>();
    before->changeTabWithIndex(2);
    tell<pb::SseUnionSearch>(alliances);
    picture("search");
    before->changeTabWithIndex(3);
    picture("create");
    tellOwn("4", 1, "");
    pilot.wait(0.5f);
    ASSERT_TRUE(DialogManager->find<UnionJoinAfter>());
    picture("owner");
    tellOwn("1", 12, "We gather at the lake every evening. Bring bread.");
    picture("member");
    pilot.tap("tuichuBtn");
    pilot.wait(0.5f);
    picture("leave");
}

}  // namespace
}  // namespace korvalt
