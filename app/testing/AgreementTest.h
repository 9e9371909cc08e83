/*
 * Checks that client and server agree on the player. Both sides are turned into a Knowledge, a set
 * of text lines: knownToTheClient() reads the client's models, and knownToTheServer() reads the
 * player's record and works out what has grown since it was last written. AgreementTest plays a
 * step, lets the server's time catch up, and compares the two sets in both directions. A line
 * counts as agreed only if its text is equal, so the two functions must be changed together: the
 * same label, the same values, in the same order.
 */
#pragma once

#include <gmock/gmock.h>

#include <algorithm>
#include <cstdlib>
#include <iterator>
#include <map>
#include <set>
#include <sstream>
#include <string>
#include <vector>

#include "app/testing/LocalGameTest.h"
#include "base/DBCManager.h"
#include "base/GameData.h"
#include "base/ServerTimeData.h"
#include "game/challenge/CampaignData.h"
#include "game/task/TaskData.h"
#include "net/Transport.h"
#include "protocol/session.pb.h"
#include "server/rules/StarMap.h"
#include "state/BattleData.h"
#include "state/BuffData.h"
#include "state/ChargeData.h"
#include "state/CityData.h"
#include "state/DailyData.h"
#include "state/EquipData.h"
#include "state/GeneralData.h"
#include "state/MailData.h"
#include "state/ResourceData.h"
#include "state/RoleSkillData.h"
#include "state/SoilderData.h"
#include "state/StarMapData.h"
#include "state/StorageData.h"
#include "state/TechnologyData.h"
#include "state/UnionData.h"
#include "state/UserData.h"
#include "state/VipData.h"
#include "state/bloodWarData.h"

namespace korvalt {

// What the client or the server knows of the player: facts, one line each.
class Knowledge {
public:
    // Joins the words with a space after each. Enumerations are cast to int by the callers, since
    // a scoped one can't be streamed and both sides must print the same number.
    template <class... Words>
    void say(const Words&... words) {
        std::ostringstream line;
        ((line << words << ' '), ...);
        facts_.insert(line.str());
    }
    // The facts that the other doesn't know.
    std::vector<std::string> beyond(const Knowledge& other) const {
        // set_difference needs both ranges sorted in the same way, which std::set ensures. It is
        // one-sided, so the caller asks in both directions: a changed value shows up twice, with
        // the old line on one side and the new one on the other.
        std::vector<std::string> more;
        std::ranges::set_difference(facts_, other.facts_, std::back_inserter(more));
        return more;
    }

private:
    // Being a set, it ignores the order in which facts are told, so the sides may go through their
    // lists differently. A fact told twice counts once.
    std::set<std::string> facts_;
};

// A run in the tower without its start, which no client needs to know.
inline std::string runOf(pb::SseTower tower) {
    // The message was passed by value, so this clears a copy and not the caller's run. All the
    // fields that remain are compared as one line of text, without being named here.
    tower.clear_starttime();
    return tower.ShortDebugString();
}

inline Knowledge knownToTheClient() {
    // Resources and energy rise with time without any message. The server's side computes them for
    // its present second, so the models must be brought up to date before they are read.
    ResourceData->grow();
    UserData->grow();
    Knowledge facts;
    const LordModel& lord = *UserData;
    facts.say("lord", lord.name(), lord.level(), lord.exp(), lord.title(), lord.honor(), lord.honorLevel(),
              lord.gems(), lord.power(), lord.lastAward());
    facts.say("energy", lord.energy(), lord.energyPurchases());
    facts.say("vip", VipData->level(), VipData->totalBuy());
    for (const Resource resource : allResources)
        facts.say("resource", static_cast<int>(resource), ResourceData->value(resource),
                  (*ResourceData)[resource].full);
    facts.say("builders", CityData->queues());
    // The client is asked place by place, while the server lists its buildings itself. A building
    // with an id above the bound would therefore appear as something the client doesn't know.
    // Level 0 is left out on both sides.
    for (int id = 1; id <= 230; ++id)
        if (const Construction building = CityData->at(id); building.level > 0)
            facts.say("building", id, static_cast<int>(building.type), building.level);
    for (const TimedAction& work : CityData->actions()) facts.say("building until", work.id, work.time);
    for (const Technology type : TechnologyData->all())
        facts.say("technology", static_cast<int>(type), TechnologyData->level(type));
    // The id of a research stands against type() on the server's side, whereas for buildings it
    // stands against id().
    for (const TimedAction& work : TechnologyData->actions()) facts.say("research until", work.id, work.time);
    for (const auto& [kind, number] : SoilderData->idle()) facts.say("soldiers", kind, number);
    for (const auto& [kind, number] : SoilderData->hurt()) facts.say("wounded", kind, number);
    for (const Building place : {Building::Barrack, Building::Barrack2, Building::Forge})
        for (const SoldierAction& order : SoilderData->actions(place))
            facts.say("order", order.id, order.time, order.soldier, order.num);
    for (const General& general : GeneralData->all()) {
        facts.say("general", general.id, general.typeId, general.level, general.exp, general.stars);
        for (const WornEquipment& worn : general.worn)
            facts.say("wears", general.id, worn.place, worn.item.id, worn.item.level);
    }
    for (const auto& [id, march] : BattleData->marches())
        facts.say("march", id, march.state(), march.start(), march.reach(), march.x(), march.y());
    // Both sides name an incoming march through keyOf(), so the key is made by the same rule.
    for (const IncomingMarch& march : BattleData->incoming())
        facts.say("comes", keyOf(march), march.reach(), march.detected());
    facts.say("tower", runOf(bloodWarData->run()));
    // These sums are worked out by the client's model, and by the rules of the server on the other
    // side; so the two calculations are compared, not just the stored star.
    const auto stars = StarMapData->generalBonus();
    facts.say("star", StarMapData->currentStar(), StarMapData->starStones());
    facts.say("stars give", stars.strength, stars.agility, stars.intelligence, stars.endurance,
              stars.soldiers);
    for (int arm = 1; arm <= 4; ++arm)
        facts.say("stars give", arm, StarMapData->soldierBonus(arm).hp,
                  StarMapData->soldierBonus(arm).attack);
    facts.say("souls", GeneralData->souls());
    facts.say("bag", EquipData->capacity());
    for (const Equipment& item : EquipData->shown())
        facts.say("equipment", item.id, item.kind, item.level, item.exp, item.generalId);
    for (const auto& [skill, level] : RoleSkillData->levels()) facts.say("skill", skill, level);
    for (const BagModel::Held& held : StorageData->tab(ItemTab::All))
        facts.say("item", held.prop.integer("Id"), held.count);
    for (const Buff& buff : BuffData->active())
        facts.say("buff", static_cast<int>(buff.type), buff.effect, buff.expires);
    // The sign of the client's id is dropped, because the server's side tells the plain id of the
    // letter. Only letters whose items can still be taken should match, which the server knows by
    // take().
    for (const Mail& mail : MailData->mails(Mailbox::Letters))
        if (hasItems(*mail)) facts.say("gift", std::abs(mail->id()));
    const auto& alliance = UnionData->own();
    facts.say("alliance", alliance.id(), alliance.name(), alliance.level(), alliance.membernum(),
              alliance.ownername(), alliance.notice());
    facts.say("place in it", UnionData->job(), UnionData->helpRequestsLeft());
    for (const auto& lord : UnionData->applicants()) facts.say("applicant", lord.uid());
    // The table supplies the ids to ask for, since the model answers only for a given id. The
    // server lists just the fights it has recorded, so those without a fight must be skipped here.
    for (const Row fight : DBCManager->getAll("FightPoint"))
        if (const int id = fight.integer("Id"); CampaignData->hasFought(id))
            facts.say("fight", id, CampaignData->stars(id));
    for (const Row chapter : DBCManager->getAll("Chapter"))
        if (const int id = chapter.integer("Id"); CampaignData->hasTakenReward(id)) facts.say("chapter", id);
    for (const auto& group : TaskData->missionGroups())
        for (const Row& mission : group.missions) facts.say("mission", mission.integer("Id"));
    for (const Row& affair : TaskData->dailyTasks()) facts.say("affair", affair.integer("Id"));
    facts.say("accepted", TaskData->acceptedAffair().integer("Id"), TaskData->affairProgress());
    facts.say("affairs of", TaskData->refreshDate(), TaskData->rewardCount(), TaskData->resetCount());
    // The last of dailyChests is the one that the server counts as its superlottery. Its left() is
    // dereferenced, so it must hold a number.
    facts.say("gift of the day", DailyData->canGetLoginReward(), *DailyData->left(dailyChests.back()));
    facts.say("gift for payments", ChargeData->canTakeReward());
    // The front of each box must be its newest mail. With 12 in front of the letters and -15 in
    // front of the reports the result is 15; with both boxes empty it stays 0.
    int newest = 0;
    for (const Mailbox box : {Mailbox::Letters, Mailbox::Reports})
        if (const auto& mails = MailData->mails(box); !mails.empty())
            newest = std::max(newest, std::abs(mails.front()->id()));
    facts.say("newest letter", newest);
    return facts;
}

// Tells the same facts from the server's record. The record isn't changed: energy and resources
// hold the value of their last update, and the growth until now() is added only for the
// comparison.
inline Knowledge knownToTheServer(const server::Player& player) {
    Knowledge facts;
    const auto& lord = player.user();
    facts.say("lord", lord.name(), lord.level(), lord.exp(), lord.title(), lord.honor(), lord.honorlevel(),
              lord.gem(), lord.power(), lord.lastaward());
    // One point for each full 1800 seconds; the division drops the rest.
    const int rested = (player.now() - player.energy().updatetime()) / 1800;
    // Rest fills up to 20 and takes nothing away above that. With 18 points and 5400 seconds,
    // rested is 3, the smaller of 20 and 21 is 20, and 20 is told. With 25 points the outer max
    // keeps 25.
    facts.say("energy", std::max(player.energy().energy(), std::min(20, player.energy().energy() + rested)),
              player.energy().fillnum());
    // The server counts these levels from 1 and the client from 0.
    facts.say("vip", player.vip().level() - 1, player.vip().totalbuy());
    for (const auto& resource : player.resource().res()) {
        // The speed is in ten-thousandths per second: 25000 over 60 seconds gives 150. The time is
        // widened first, so that the product is computed in 64 bits.
        const auto grown =
            resource.fspeed() * std::int64_t{player.now() - player.resource().update()} / 10000;
        // Growth stops at full, but a store that is already above it keeps its amount. With a full
        // of 1000, a base of 900 and 150 grown give 1000, while a base of 1200 stays 1200.
        facts.say("resource", resource.type(),
                  std::max(resource.base(), std::min(resource.full(), resource.base() + grown)),
                  resource.full());
    }
    facts.say("builders", player.city().buildnum());
    for (const auto& building : player.city().construction())
        if (building.level() > 0)
            facts.say("building", building.id(), static_cast<int>(building.type()), building.level());
    for (const auto& work : player.city().action()) facts.say("building until", work.id(), work.time());
    for (const auto& known : player.technology().tech())
        facts.say("technology", static_cast<int>(known.type()), known.level());
    for (const auto& work : player.technology().action())
        facts.say("research until", work.type(), work.time());
    const auto& soldiers = player.soilder();
    for (const auto& some : soldiers.idle()) facts.say("soldiers", some.index(), some.num());
    for (const auto& some : soldiers.hurt()) facts.say("wounded", some.index(), some.num());
    // The counterparts of the client's two barracks and its forge. A fact doesn't name the queue,
    // so one loop serves all three.
    for (const auto* orders : {&soldiers.barrack1().call(), &soldiers.barrack2().call(), &soldiers.upgrade()})
        for (const auto& order : *orders)
            facts.say("order", order.id(), order.time(), order.soilder().index(), order.soilder().num());
    for (const auto& general : player.general().general()) {
        facts.say("general", general.id(), general.typeid_(), general.level(), general.exp(),
                  general.slevel());
        for (const auto& worn : general.equipment())
            facts.say("wears", general.id(), worn.index(), worn.uniqid(), worn.level());
    }
    for (const auto& march : player.march().march())
        facts.say("march", march.id(), march.state(), march.start(), march.reach(), march.x(), march.y());
    for (const auto& march : player.march_income().marchincome())
        facts.say("comes", keyOf(march), march.reach(), march.detected());
    facts.say("tower", runOf(player.tower()));
    using server::StarHelp;
    facts.say("star", player.star_map().currentid(), player.star_map().starstone());
    facts.say("stars give", starBonus(player, StarHelp::Strength), starBonus(player, StarHelp::Agility),
              starBonus(player, StarHelp::Intelligence), starBonus(player, StarHelp::Endurance),
              starBonus(player, StarHelp::Soldiers));
    for (int arm = 1; arm <= 4; ++arm)
        facts.say("stars give", arm, starLife(player, arm), starAttack(player, arm));
    facts.say("souls", player.general().refresh().sprite());
    facts.say("bag", player.equipment().capacity());
    std::map<int, int> pieces;  // the bag shows so many of each quality
    // Counts every piece, also those beyond the limit. With a capacity of 2 and three pieces of
    // one quality, the counter goes 1, 2, 3 and the third isn't told. The order of the server's
    // list thus decides which pieces must be shown.
    for (const auto& item : player.equipment().equipment())
        if (++pieces[DBCManager->get("Equipment", item.cfgid()).integer("Quality")] <=
            player.equipment().capacity())
            facts.say("equipment", item.uniqid(), item.cfgid(), item.level(), item.curexp(),
                      item.generalid());
    for (const auto& skill : player.skill().skill()) facts.say("skill", skill.id(), skill.level());
    for (const auto& item : player.prop().prop()) facts.say("item", item.index(), item.num());
    for (const auto& buff : player.buff().buff())
        facts.say("buff", static_cast<int>(buff.type()), buff.effect(), buff.expire());
    for (const auto& letter : player.letter())
        if (!letter.systemtext().take()) facts.say("gift", letter.id());
    const auto& alliance = player.alliance().selfunion();
    facts.say("alliance", alliance.id(), alliance.name(), alliance.level(), alliance.membernum(),
              alliance.ownername(), alliance.notice());
    facts.say("place in it", player.alliance().job(), player.alliance().helpsentnum());
    for (const auto& lord : player.alliance_applicants().apply()) facts.say("applicant", lord.uid());
    for (const auto& chapter : player.drama().chapter()) {
        for (const auto& fight : chapter.fightpoint()) facts.say("fight", fight.id(), fight.star());
        if (chapter.reward() == 1) facts.say("chapter", chapter.id());
    }
    const auto& tasks = player.mission();
    for (const int mission : tasks.mission()) facts.say("mission", mission);
    for (const auto& affair : tasks.affair()) facts.say("affair", affair.affairid());
    facts.say("accepted", tasks.curaffairid(), tasks.curaffairprogress());
    facts.say("affairs of", tasks.refreshdate(), tasks.rewardcount(), tasks.resetcount());
    const auto& gifts = player.lottery();
    const int today = ServerTimeData->dateNow();
    // A count from an earlier day is void: with two drawn today supernum - 2 are left, with an
    // older date the whole supernum.
    facts.say(
        "gift of the day", gifts.lastdailyrewarddate() != today,
        GameDataLottery::supernum - (gifts.superlotterydate() == today ? gifts.superlotterycount() : 0));
    const auto& paid = player.first_pay();
    const int level = paid.rewardid() - 20000;
    // Status 1 is enough by itself. With status 2 the reward's own level, 3 for the id 20003, must
    // be below the server's level, so 4 will do and 3 won't, and PayRewards must have a row for
    // it.
    facts.say("gift for payments",
              paid.status() == 1 || (paid.status() == 2 && level < player.vip().level() &&
                                     DBCManager->get("PayRewards", paid.rewardid())));
    facts.say("newest letter", player.last_letter());
    return facts;
}

// Plays, and after every step the client must know exactly what the server knows.
class AgreementTest : public LocalGameTest {
protected:
    // Lets the server catch up with the client, whose time goes on while it waits, and compares.
    void expectTheSame(const std::string& step) {
        using testing::IsEmpty;
        constexpr float longest = 40;  // as in entersAgain(): a server with a busy disk may need seconds
        // Kept outside the condition, so that after a timeout the differences of the last try are
        // still there to be printed. That is why the result of until() can be ignored.
        std::vector<std::string> clientAlone, serverAlone;
        (void)pilot.until(
            [&] {
                // Measured anew at each try, because the client's time runs on during the wait. If
                // the client is at 1060 and the server at 1000, the server passes 60 seconds; if
                // the server is ahead, it is left alone and the next try compares again.
                const auto behind = ServerTimeData->serverNowTimeS() - server->player(lord).now();
                if (behind > 0) server->pass(static_cast<int>(behind));
                const Knowledge shown = knownToTheClient(), real = knownToTheServer(server->player(lord));
                clientAlone = shown.beyond(real);
                serverAlone = real.beyond(shown);
                return clientAlone.empty() && serverAlone.empty();
            },
            longest);
        EXPECT_THAT(clientAlone, IsEmpty()) << "what the client believes: " << step;
        EXPECT_THAT(serverAlone, IsEmpty()) << "what it doesn't know: " << step;
    }

    // Moves the time on in steps of at most 12 seconds: 30 become 12, 12 and 6. The server is
    // brought after it in expectTheSame(), which is also all that happens for 0 seconds.
    void pass(int seconds) {
        // The server must be heard from time to time, or it would count as lost.
        for (; seconds > 0; seconds -= 12) {
            // The flag comes before the listener that refers to it, so it outlives it. Both are
            // new in each round, and the listener is in place before the clock moves, so that no
            // early heartbeat is missed.
            bool heard = false;
            const auto listening = Transport->on<pb::SseHeartBeat>([&] { heard = true; });
            pilot.clock().advance(std::min(seconds, 12) * 1000);
            pilot.wait(1.1f);
            // Only a full step of 12 seconds must bring a heartbeat; for a shorter last one
            // until() isn't even called.
            EXPECT_TRUE(seconds < 12 || pilot.until([&] { return heard; })) << "no heartbeat";
        }
        expectTheSame("time passes");
    }

    // The key by which expectTheSame() finds the player on the server, so it must be the name with
    // which the client has entered.
    std::string lord = "Ada";
};

}  // namespace korvalt
