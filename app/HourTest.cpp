// An hour with the real local server, while time runs faster. After every step the client must know exactly
// what the server knows.
#include <optional>

#include "app/testing/AgreementTest.h"
#include "base/ItemId.h"
#include "net/ConnectServerManager.h"
#include "net/IODefines.h"
#include "net/LoginServer.h"
#include "protocol/army.pb.h"
#include "protocol/city.pb.h"
#include "protocol/general.pb.h"
#include "protocol/item.pb.h"
#include "protocol/technology.pb.h"
#include "server/Lists.h"
#include "server/rules/Equipment.h"
#include "server/rules/Resources.h"
#include "server/testing/Client.h"
#include "server/testing/Stores.h"

namespace korvalt {
namespace {

// Requests go through ask, which compares client and server once the answer is in. Changes made
// directly on the server have no such answer, so the comparison has to be called for separately
// after them.
class HourTest : public AgreementTest {
protected:
    // Does something and waits for the answer, which says why it is refused; 0 when it isn't.
    template <class Answer, class Request>
    int ask(const std::string& step, Request request) {
        // Listening starts before the request goes out, so that a quick answer isn't missed.
        // Without an answer the result is -1, which is neither success nor one of the refusals
        // below.
        std::optional<int> result;
        const auto listening = Transport->on<Answer>([&](const Answer& answer) { result = answer.result(); });
        request();
        EXPECT_TRUE(pilot.until([&] { return result.has_value(); })) << step << ": no answer";
        expectTheSame(step);
        return result.value_or(-1);
    }

    int upgrade(Building building) {
        return ask<pb::SseCityUpgrade>("upgrade of " + std::string(nameOf(building)),
                                       [&] { CityData->upgrade(static_cast<int>(building)); });
    }
    int buy(int item) {
        return ask<pb::SsePropBuy>("buys", [&] { StorageData->buy(item); });
    }
    int recruit(int tier, GeneralModel::Payment payment) {
        return ask<pb::SseGeneralRecruit>("recruits", [&] { GeneralData->recruit(tier, payment); });
    }

    // Gives what missions would bring.
    void giveResources(int amount) {
        server->change(lord, [&](server::Player& player) {
            for (const auto& resource : player.resource().res())
                server::gain(player, resource.type(), amount);
        });
        expectTheSame("resources");
    }

    // Builds whatever can be built until `done` is true.
    void develop(const std::function<bool()>& done) {
        constexpr std::pair<int, Building> fields[] = {
            {202, Building::Quarry}, {203, Building::Mine}, {204, Building::Sawmill}, {102, Building::Farm}};
        // A failed expectation ends the loop as well, because `done` might never come true after
        // it.
        while (!done() && !HasFailure()) {
            for (const auto& [plot, field] : fields)
                if (CityData->at(plot).type == Building::None && hasBuilder())
                    ask<pb::SseCityBuild>("field", [&] { CityData->build(plot, field); });
            // The order is a priority: with a single free builder, the first of these that can be
            // upgraded gets him and the others wait for a later round. The numbers pass through
            // Building only to come out as ids again in upgrade.
            for (const int id : {1, 3, 2, 201, 202, 203, 101})
                if (CityData->canUpgrade(id) && !CityData->actions().find(id) && hasBuilder()) {
                    EXPECT_EQ(upgrade(static_cast<Building>(id)), 0) << id;
                }
            pass(12);
        }
    }
    static bool hasBuilder() {
        const auto [used, limit] = VipData->queue(Queue::Build);
        return used < limit;
    }

    // Counting on from 200 makes noResources 201, noGems 202 and level 203. 204 is left out, so
    // vip starts anew at 205 and busy becomes 206.
    enum Refusal { impossible = 200, noResources, noGems, level, vip = 205, busy };

    // With an account that another device knows too.
    void enter(const std::string& account) {
        // The subscription has to live until the game is entered, because its answer brings the
        // openid for the second step. ASSERT_TRUE leaves only this method; the calling test goes
        // on.
        const Subscription login =
            ConnectServerManager->changeAccount(account, "secret", [](const LoginAnswer& answer) {
                ConnectServerManager->connectLoginServer(answer.text("openid"), 1);
            });
        ASSERT_TRUE(entersAgain());
    }
};

TEST_F(HourTest, ClientAndServerAgreeAllTheTime) {
    using enum Building;
    road.enterAsNewPlayer(lord);
    expectTheSame("the start");
    // Taken before the first order, as the start of the hour that the last call of develop fills
    // up.
    const auto begin = ServerTimeData->serverNowTimeS();

    EXPECT_EQ(ask<pb::SseCityBuild>("sawmill", [] { CityData->build(201, Sawmill); }), 0);
    EXPECT_EQ(ask<pb::SseCityBuild>("farm", [] { CityData->build(101, Farm); }), 0);
    // Sawmill and farm are still being built, so this order is refused; the same order is accepted
    // once another builder has been bought.
    EXPECT_EQ(upgrade(Barrack), busy);
    EXPECT_EQ(ask<pb::SseCityUnlockBuildNum>("builder", [] { CityData->buyQueue(); }), 0);
    EXPECT_EQ(upgrade(Barrack), 0);
    EXPECT_EQ(buy(14001), noGems);
    pass(3);

    // An army and those who lead it.
    const auto train = [](int number) { return [number] { SoilderData->train(10001, number, Barrack); }; };
    EXPECT_EQ(ask<pb::SseSoilderCall>("archers", train(20)), 0);
    EXPECT_EQ(ask<pb::SseSoilderCall>("more archers", train(10)), 0);
    EXPECT_EQ(ask<pb::SseSoilderCall>("too many orders", train(10)), busy);
    server->change(lord, [](server::Player& player) { player.mutable_init()->set_guidecomplete(false); });
    EXPECT_TRUE(Transport->Send(pb::SceGuideComplete()));
    // The gems come by a message of their own and not as an answer that ask could wait for. The
    // lord must have none before, or this wait would end at once.
    ASSERT_TRUE(pilot.until([] { return UserData->gems() > 0; }));
    const auto hurry = [] { SoilderData->speedUp(SoilderData->actions(Barrack).begin()->id, Barrack); };
    EXPECT_EQ(ask<pb::SseSoilderCallSpeed>("at once", hurry), 0);
    // 20 and 10 archers from the two accepted orders; the refused third one adds none.
    EXPECT_EQ(SoilderData->idle(10001), 30);

    EXPECT_EQ(recruit(2, GeneralModel::Payment::Free), 0);
    EXPECT_EQ(recruit(2, GeneralModel::Payment::Free), impossible);
    EXPECT_EQ(recruit(1, GeneralModel::Payment::Card), 0);
    const int general = GeneralData->strongest().front().id;
    EXPECT_EQ(ask<pb::SseGeneralUseExpProp>("a lesson", [&] { GeneralData->teach(general, 20005, false); }),
              0);
    server->change(lord, [](server::Player& player) {  // as the tower and a battle would
        for (const int kind : {10001, 10002, 20001}) server::giveEquipment(player, kind);
        server::add(player.mutable_soilder()->mutable_hurt(), 10001, 12);
    });
    expectTheSame("after a battle");
    const std::vector<int> best = EquipData->bestSet(general, 2);
    EXPECT_EQ(ask<pb::SseEquipmentQuickChange>("equips", [&] { EquipData->putOn(general, best); }), 0);
    // Uses up the first piece that nobody wears to improve one of the best set. The set must have
    // been put on before, or the loop might pick a piece of it. If no piece were free, nothing
    // would be sent and ask would wait in vain.
    const auto enhance = [&] {
        for (const Equipment& item : EquipData->shown())
            if (item.generalId == 0) return EquipData->enhance(best.front(), {item.id});
        return false;
    };
    EXPECT_EQ(ask<pb::SseEquipmentUpgrade>("enhances", enhance), 0);
    EXPECT_EQ(ask<pb::SseSoilderHeal>("heals", [] { SoilderData->heal({10001}, false); }), 0);
    // The 30 trained archers and the 12 healed ones.
    EXPECT_EQ(SoilderData->idle(10001), 42);

    // The city grows, and the academy with it.
    giveResources(10'000);
    develop([] { return CityData->level(Castle) == 3; });
    EXPECT_EQ(upgrade(Academy), 0);
    pass(3);
    const auto research = [](Technology type) { return [type] { TechnologyData->develop(type); }; };
    EXPECT_EQ(ask<pb::SseTechnologyDevelop>("research", research(Technology::ProduceWood)), 0);
    EXPECT_EQ(ask<pb::SseTechnologyDevelop>("one at a time", research(Technology::ProduceFood)), busy);

    // The message that tells of its end breaks off, and with it the connection.
    server->misbehave([](server::Mischief& mischief) { mischief.cut = true; });
    // Time goes on at the server until the research is over, so that its end is the message that
    // gets cut.
    server->pass(60);
    ASSERT_TRUE(entersAgain());
    expectTheSame("after the connection broke");
    // The client can have learnt this only from the new login, as the message itself was lost.
    EXPECT_EQ(TechnologyData->level(Technology::ProduceWood), 1);

    giveResources(100'000);
    develop([] { return CityData->level(Castle) == 5 && CityData->level(Barrack) == 5; });
    EXPECT_EQ(upgrade(Forge), 0);
    pass(3);
    // These 15 archers become soldiers of kind 10002, which are counted again at the end of the
    // hour and on the other device.
    EXPECT_EQ(ask<pb::SseSoilderUpgrade>("forges", [] { SoilderData->upgrade(10001, 15); }), 0);
    EXPECT_EQ(buy(11013), noResources);
    EXPECT_EQ(ask<pb::SseTitleUpgrade>("title", [] { UserData->upgradeTitle(); }), level);

    // A purchase raises the VIP level, which allows more.
    server::Client store(server.address());
    store.fetch("DK/payCallback.game",
                server::reportOf("DK", {.order = "1", .package = "10004", .uid = Config->uid()}));
    // The payment is reported by another client, so this one has no request of its own whose
    // answer it could await.
    ASSERT_TRUE(pilot.until([] { return VipData->level() > 0; }));
    EXPECT_EQ(buy(12002), 0);
    EXPECT_EQ(ask<pb::SsePropUse>("boost", [] { StorageData->use(12002); }), 0);
    EXPECT_EQ(ask<pb::SseEnergyFill>("energy", [] { UserData->buyEnergy(); }), 0);
    EXPECT_EQ(ask<pb::SseSkillUpgrade>("no medals", [] { RoleSkillData->upgrade(1); }), impossible);
    EXPECT_EQ(buy(ItemId::SkillMedal), 0);
    EXPECT_EQ(ask<pb::SseSkillUpgrade>("skill", [] { RoleSkillData->upgrade(1); }), 0);
    // Here develop mainly fills the time: it goes on until 3600 seconds have passed since the
    // start.
    develop([&] { return ServerTimeData->serverNowTimeS() >= begin + 3600; });
    EXPECT_EQ(SoilderData->idle(10002), 15);

    // The same account, and then another one, on a device that has never seen either.
    store.ask("bind.game", {{"openid", IODefines->openid}, {"act", "ada"}, {"pwd", "secret"}});
    store.logIn("Bob");
    store.ask("bind.game", {{"openid", store.openid}, {"act", "bob"}, {"pwd", "secret"}});
    takeAnotherDevice();
    road.waitFor("TextButton_jinru");
    enter("ada");
    expectTheSame("on another device");
    EXPECT_EQ(SoilderData->idle(10002), 15);
    ConnectServerManager->login();
    // Changes and comparisons concern the lord of this name, so it has to follow the account
    // before both sides are compared.
    lord = "Bob";
    enter("bob");
    expectTheSame("another account");
    EXPECT_EQ(UserData->name(), "Bob");
}

}  // namespace
}  // namespace korvalt
