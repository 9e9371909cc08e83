/*
 * Checks that the buff model merges updates, starts anew on full messages and drops what has
 * ended, with the server clock set by hand to 1000 and then to 1010.
 */
#include "state/BuffData.h"

#include <gmock/gmock.h>

#include "base/ServerTimeData.h"
#include "protocol/player.pb.h"
#include "state/testing/StateTest.h"

namespace korvalt {
namespace {

using testing::ElementsAre;

class BuffDataTest : public StateTest {
protected:
    BuffDataTest() { ServerTimeData->reset(1000); }

    template <class Message>
    void tell(const std::vector<Buff>& buffs) {
        Message message;
        for (const Buff& buff : buffs) {
            auto& entry = *message.add_buff();
            entry.set_type(static_cast<pb::SseBuff::Type>(buff.type));
            entry.set_effect(buff.effect);
            entry.set_expire(static_cast<int>(buff.expires));
        }
        server.send(message);
    }
    static std::vector<BuffType> active() {
        std::vector<BuffType> types;
        for (const Buff& buff : BuffData->active()) types.push_back(buff.type);
        return types;
    }
};

TEST_F(BuffDataTest, HoldsOneOfAKindUntilItsEnd) {
    using enum BuffType;
    tell<pb::SseBuff>({{ProduceFood, 25, 1100}, {AttackImunity, 1, 1010}});
    // The new food buff takes the old one's place in the list, so it stays first; ForceAttack goes
    // to the end.
    tell<pb::SseBuffUpdate>({{ProduceFood, 50, 1200}, {ForceAttack, 1, 1020}});
    EXPECT_THAT(active(), ElementsAre(ProduceFood, AttackImunity, ForceAttack));
    EXPECT_EQ(BuffData->find(ProduceFood)->effect, 50);

    ServerTimeData->reset(1010);
    EXPECT_THAT(active(), ElementsAre(ProduceFood, ForceAttack));
    EXPECT_FALSE(BuffData->find(AttackImunity)) << "its time has run out";
    // Both end at the present second, 1010: ForceAttack is replaced and dropped, March is dropped
    // as soon as it is added.
    tell<pb::SseBuffUpdate>({{ForceAttack, 1, 1010}, {March, 1, 1010}});
    EXPECT_THAT(active(), ElementsAre(ProduceFood)) << "ended by the server";

    // A full message: the food buff is gone, though it would have run until 1200.
    tell<pb::SseBuff>({{March, 1, 1100}});
    EXPECT_THAT(active(), ElementsAre(March));
}

}  // namespace
}  // namespace korvalt
