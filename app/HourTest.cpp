// An hour with the real local server, while time runs faster. After every step the client must know exactly
// what the server knows.
#include <gmock/gmock.h>

#include <algorithm>
#include <iterator>
#include <optional>
#include <set>
#include <sstream>

#include "app/testing/LocalGameTest.h"
#include "base/ServerTimeData.h"
#include "net/ConnectServerManager.h"
#include "net/IODefines.h"
#include "net/LoginServer.h"
#include "net/Transport.h"
#include "protocol/army.pb.h"
#include "protocol/city.pb.h"
#include "protocol/general.pb.h"
#include "protocol/item.pb.h"
#include "protocol/session.pb.h"
#include "protocol/technology.pb.h"
#include "server/Lists.h"
#include "server/rules/Equipment.h"
#include "server/rules/Resources.h"
#include "server/testing/Client.h"
#include "state/BuffData.h"
#include "state/CityData.h"
#include "state/EquipData.h"
#include "state/GeneralData.h"
#include "state/ResourceData.h"
#include "state/RoleSkillData.h"
#include "state/SoilderData.h"
#include "state/StorageData.h"
#include "state/TechnologyData.h"
#include "state/UserData.h"
#include "state/VipData.h"
#include "ui/Player.h"

namespace korvalt {
namespace {

// What somebody knows of the player: facts, a line each.
class Account {
public:
    template <class... Words>
    void say(const Words&... words) {
        std::ostringstream line;
        ((line << words << ' '), ...);
        facts_.insert(line.str());
    }
    // What it knows and the other doesn't.
    std::vector<std::string> beyond(const Account& other) const {
        std::vector<std::string> more;
        std::ranges::set_difference(facts_, other.facts_, std::back_inserter(more));
        return more;
    }

private:
    std::set<std::string> facts_;
};

Account knownToTheClient() {
    ResourceData->grow();
    UserData->grow();
    Account account;
    const LordModel& lord = *UserData;
    account.say("lord", lord.name(), lord.level(), lord.exp(), lord.title(), lord.honor(), lord.honorLevel(),
                lord.gems(), lord.power(), lord.lastAward());
    account.say("energy", lord.energy(), lord.energyPurchases());
    account.say("vip", VipData->level(), VipData->totalBuy());
    for (const Resource resource : allResources)
        account.say("resource", static_cast<int>(resource), ResourceData->value(resource),
                    (*ResourceData)[resource].full);
    account.say("builders", CityData->queues());
    for (int id = 1; id <= 230; ++id)
        if (const Construction building = CityData->at(id); building.level > 0)
            account.say("building", id, static_cast<int>(building.type), building.level);
    for (const TimedAction& work : CityData->actions()) account.say("building until", work.id, work.time);
    for (const Technology type : TechnologyData->all())
        account.say("technology", static_cast<int>(type), TechnologyData->level(type));
    for (const TimedAction& work : TechnologyData->actions())
        account.say("research until", work.id, work.time);
    for (const auto& [kind, number] : SoilderData->idle()) account.say("soldiers", kind, number);
    for (const auto& [kind, number] : SoilderData->hurt()) account.say("wounded", kind, number);
    for (const Building place : {Building::Barrack, Building::Barrack2, Building::Forge})
        for (const SoldierAction& order : SoilderData->actions(place))
            account.say("order", order.id, order.time, order.soldier, order.num);
    for (const General& general : GeneralData->all()) {
        account.say("general", general.id, general.typeId, general.level, general.exp, general.stars);
        for (const WornEquipment& worn : general.worn)
            account.say("wears", general.id, worn.place, worn.item.id, worn.item.level);
    }
    account.say("souls", GeneralData->souls());
    account.say("bag", EquipData->capacity());
    for (const Equipment& item : EquipData->shown())
        account.say("equipment", item.id, item.kind, item.level, item.exp, item.generalId);
    for (const auto& [skill, level] : RoleSkillData->levels()) account.say("skill", skill, level);
    for (const BagModel::Held& held : StorageData->tab(ItemTab::All))
        account.say("item", held.prop.integer("Id"), held.count);
    for (const Buff& buff : BuffData->active())
        account.say("buff", static_cast<int>(buff.type), buff.effect, buff.expires);
    return account;
}

Account knownToTheServer(const server::Player& player) {
    Account account;
    const auto& lord = player.user();
    account.say("lord", lord.name(), lord.level(), lord.exp(), lord.title(), lord.honor(), lord.honorlevel(),
                lord.gem(), lord.power(), lord.lastaward());
    const int rested = (player.now() - player.energy().updatetime()) / 1800;
    account.say("energy", std::max(player.energy().energy(), std::min(20, player.energy().energy() + rested)),
                player.energy().fillnum());
    account.say("vip", player.vip().level() - 1, player.vip().totalbuy());
    for (const auto& resource : player.resource().res()) {
        const auto grown =
            resource.fspeed() * std::int64_t{player.now() - player.resource().update()} / 10000;
        account.say("resource", resource.type(),
                    std::max(resource.base(), std::min(resource.full(), resource.base() + grown)),
                    resource.full());
    }
    account.say("builders", player.city().buildnum());
    for (const auto& building : player.city().construction())
        if (building.level() > 0)
            account.say("building", building.id(), static_cast<int>(building.type()), building.level());
    for (const auto& work : player.city().action()) account.say("building until", work.id(), work.time());
    for (const auto& known : player.technology().tech())
        account.say("technology", static_cast<int>(known.type()), known.level());
    for (const auto& work : player.technology().action())
        account.say("research until", work.type(), work.time());
    const auto& soldiers = player.soilder();
    for (const auto& some : soldiers.idle()) account.say("soldiers", some.index(), some.num());
    for (const auto& some : soldiers.hurt()) account.say("wounded", some.index(), some.num());
    for (const auto* orders : {&soldiers.barrack1().call(), &soldiers.barrack2().call(), &soldiers.upgrade()})
        for (const auto& order : *orders)
            account.say("order", order.id(), order.time(), order.soilder().index(), order.soilder().num());
    for (const auto& general : player.general().general()) {
        account.say("general", general.id(), general.typeid_(), general.level(), general.exp(),
                    general.slevel());
        for (const auto& worn : general.equipment())
            account.say("wears", general.id(), worn.index(), worn.uniqid(), worn.level());
    }
    account.say("souls", player.general().refresh().sprite());
    account.say("bag", player.equipment().capacity());
    for (const auto& item : player.equipment().equipment())
        account.say("equipment", item.uniqid(), item.cfgid(), item.level(), item.curexp(), item.generalid());
    for (const auto& skill : player.skill().skill()) account.say("skill", skill.id(), skill.level());
    for (const auto& item : player.prop().prop()) account.say("item", item.index(), item.num());
    for (const auto& buff : player.buff().buff())
        account.say("buff", static_cast<int>(buff.type()), buff.effect(), buff.expire());
    return account;
}

class HourTest : public LocalGameTest {
protected:
    // Lets the server catch up with the client, whose time goes on while it waits, and compares.
    void expectTheSame(const std::string& step) {
        using testing::IsEmpty;
        std::vector<std::string> clientAlone, serverAlone;
        (void)pilot.until([&] {
            const auto behind = ServerTimeData->serverNowTimeS() - server->player(lord).now();
            if (behind > 0) server->pass(static_cast<int>(behind));
            const Account shown = knownToTheClient(), real = knownToTheServer(server->player(lord));
            clientAlone = shown.beyond(real);
            serverAlone = real.beyond(shown);
            return clientAlone.empty() && serverAlone.empty();
        });
        EXPECT_THAT(clientAlone, IsEmpty()) << "what the client believes: " << step;
        EXPECT_THAT(serverAlone, IsEmpty()) << "what it doesn't know: " << step;
    }

    // Does something and waits for the answer, which says why it is refused; 0 when it isn't.
    template <class Answer, class Request>
    int ask(const std::string& step, Request request) {
        std::optional<int> result;
        const auto listening = Transport->on<Answer>([&](const Answer& answer) { result = answer.result(); });
        request();
        EXPECT_TRUE(pilot.until([&] { return result.has_value(); })) << step << ": no answer";
        expectTheSame(step);
        return result.value_or(-1);
    }

    void pass(int seconds) {
        // The server must be heard from time to time, or it would count as lost.
        for (; seconds > 0; seconds -= 12) {
            bool heard = false;
            const auto listening = Transport->on<pb::SseHeartBeat>([&] { heard = true; });
            pilot.clock().advance(std::min(seconds, 12) * 1000);
            pilot.wait(1.1f);
            EXPECT_TRUE(seconds < 12 || pilot.until([&] { return heard; })) << "no heartbeat";
        }
        expectTheSame("time passes");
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

    // Missions would bring these.
    void giveResources(int amount) {
        server->change(lord, [&](server::Player& player) {
            for (const auto& resource : player.resource().res())
                server::gain(player, resource.type(), amount);
        });
        expectTheSame("resources");
    }

    // Builds whatever can be built until something holds.
    void develop(const std::function<bool()>& done) {
        constexpr std::pair<int, Building> fields[] = {
            {202, Building::Quarry}, {203, Building::Mine}, {204, Building::Sawmill}, {102, Building::Farm}};
        while (!done() && !HasFailure()) {
            for (const auto& [plot, field] : fields)
                if (CityData->at(plot).type == Building::None && hasBuilder())
                    ask<pb::SseCityBuild>("field", [&] { CityData->build(plot, field); });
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

    enum Refusal { impossible = 200, noResources, noGems, level, vip = 205, busy };

    // With an account that another device knows too.
    void enter(const std::string& account) {
        ConnectServerManager->changeAccount(account, "secret", [](const LoginAnswer& answer) {
            ConnectServerManager->connectLoginServer(answer.text("openid"), 1);
        });
        ASSERT_TRUE(entersAgain());
    }

    std::string lord = "Ada";
};

TEST_F(HourTest, ClientAndServerAgreeAllTheTime) {
    using enum Building;
    road.enterAsNewPlayer(lord);
    expectTheSame("the start");
    const auto begin = ServerTimeData->serverNowTimeS();

    EXPECT_EQ(ask<pb::SseCityBuild>("sawmill", [] { CityData->build(201, Sawmill); }), 0);
    EXPECT_EQ(ask<pb::SseCityBuild>("farm", [] { CityData->build(101, Farm); }), 0);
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
    EXPECT_TRUE(Player->completeGuide());
    ASSERT_TRUE(pilot.until([] { return UserData->gems() > 0; }));
    const auto hurry = [] { SoilderData->speedUp(SoilderData->actions(Barrack).begin()->id, Barrack); };
    EXPECT_EQ(ask<pb::SseSoilderCallSpeed>("at once", hurry), 0);
    EXPECT_EQ(SoilderData->idle(10001), 60);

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
    const auto enhance = [&] {
        for (const Equipment& item : EquipData->shown())
            if (item.generalId == 0) return EquipData->enhance(best.front(), {item.id});
        return false;
    };
    EXPECT_EQ(ask<pb::SseEquipmentUpgrade>("enhances", enhance), 0);
    EXPECT_EQ(ask<pb::SseSoilderHeal>("heals", [] { SoilderData->heal({10001}, false); }), 0);
    EXPECT_EQ(SoilderData->idle(10001), 72);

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
    server->pass(60);
    ASSERT_TRUE(entersAgain());
    expectTheSame("after the connection broke");
    EXPECT_EQ(TechnologyData->level(Technology::ProduceWood), 1);

    giveResources(100'000);
    develop([] { return CityData->level(Castle) == 5 && CityData->level(Barrack) == 5; });
    EXPECT_EQ(upgrade(Forge), 0);
    pass(3);
    EXPECT_EQ(ask<pb::SseSoilderUpgrade>("forges", [] { SoilderData->upgrade(10001, 15); }), 0);
    EXPECT_EQ(buy(11013), noResources);
    EXPECT_EQ(ask<pb::SseTitleUpgrade>("title", [] { UserData->upgradeTitle(); }), level);

    // Who pays, may do more.
    server::Client store(server.address());
    store.fetch("store/payCallback.game", {{"uid", Config->uid()}, {"itemid", "10004"}});
    ASSERT_TRUE(pilot.until([] { return VipData->level() > 0; }));
    EXPECT_EQ(buy(12002), 0);
    EXPECT_EQ(ask<pb::SsePropUse>("boost", [] { StorageData->use(12002); }), 0);
    EXPECT_EQ(ask<pb::SseEnergyFill>("energy", [] { UserData->buyEnergy(); }), 0);
    EXPECT_EQ(ask<pb::SseSkillUpgrade>("no medals", [] { RoleSkillData->upgrade(1); }), impossible);
    EXPECT_EQ(buy(BagModel::skillMedal), 0);
    EXPECT_EQ(ask<pb::SseSkillUpgrade>("skill", [] { RoleSkillData->upgrade(1); }), 0);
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
    lord = "Bob";
    enter("bob");
    expectTheSame("another account");
    EXPECT_EQ(UserData->name(), "Bob");
}

}  // namespace
}  // namespace korvalt
