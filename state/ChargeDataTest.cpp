/*
 * Sends payment messages through the test server and checks what ChargeData then offers: which
 * rows are on sale, under which id each is bought, and which reward comes next at each status.
 */
#include "state/ChargeData.h"

#include <gmock/gmock.h>

#include "protocol/pay.pb.h"
#include "state/testing/StateTest.h"

namespace korvalt {
namespace {

using testing::ElementsAre;

class ChargeDataTest : public StateTest {
protected:
    void tellBought(std::vector<int> ids) {
        pb::SseActivityLimitPay message;
        message.mutable_payhistory()->Add(ids.begin(), ids.end());
        server.send(message);
    }
    // The rows on sale, each with the id that it is bought under.
    static std::vector<std::pair<int, int>> onSale() {
        std::vector<std::pair<int, int>> packages;
        for (const PayPackage& package : ChargeData->onSale())
            packages.emplace_back(package.pay.integer("Id"), package.id);
        return packages;
    }
};

TEST_F(ChargeDataTest, OffersEachLimitedPackageUntilItIsBought) {
    // Each pair is the row shown and the id it is bought under: the limited row 20005 goes as
    // 10005, the id of the regular row that later takes its place.
    EXPECT_THAT(onSale(),
                ElementsAre(std::pair(20005, 10005), std::pair(20004, 10004), std::pair(20003, 10003),
                            std::pair(20002, 10002), std::pair(20001, 10001)));
    // 7 matches no row here, while 20003 turns the middle package, index 2, into its regular row.
    tellBought({20003, 7});
    EXPECT_EQ(onSale()[2], std::pair(10003, 10003));
    tellBought({20001, 20002, 20003, 20004, 20005});
    EXPECT_THAT(onSale(),
                ElementsAre(std::pair(10005, 10005), std::pair(10004, 10004), std::pair(10003, 10003),
                            std::pair(10002, 10002), std::pair(10001, 10001)));
}

TEST_F(ChargeDataTest, PromisesTheFirstRewardAndThenThoseOfVip) {
    const int first = ChargeData->reward().integer("Id");
    pb::SseActivityFirstPay message;
    message.set_rewardid(20003);
    // The message names 20003 from the start, but statuses 0 and 1 still give the first reward;
    // status 2 brings that row and its level 3.
    for (const int status : {0, 1, 2}) {
        message.set_status(status);
        server.send(message);
        EXPECT_EQ(ChargeData->reward().integer("Id"), status == 2 ? 20003 : first) << status;
        EXPECT_EQ(ChargeData->rewardLevel(), status == 2 ? 3 : 0) << status;
    }
}

}  // namespace
}  // namespace korvalt
