#include "server/testing/Riches.h"

#include <algorithm>

#include "base/Dates.h"
#include "server/Lists.h"
#include "server/Tables.h"
#include "server/World.h"
#include "server/rules/Alliances.h"
#include "server/rules/Equipment.h"
#include "server/rules/Items.h"
#include "server/rules/Neighbours.h"

namespace korvalt::server {
namespace {

constexpr int castle = 20;

void build(Player& player) {
    auto& city = *player.mutable_city();
    city.clear_construction();
    const auto stands = [&](int id, int type, int level) {
        auto& building = *city.add_construction();
        building.set_id(id);
        building.set_type(static_cast<pb::SseCity::Type>(type));
        building.set_level(level);
    };
    for (int id = 1; id <= 10; ++id) stands(id, id, id == 1 ? castle : 10 + id);
    for (int plot = 1; plot <= 3; ++plot) {
        stands(100 + plot, pb::SseCity::Farm, 5 * plot);
        stands(200 + plot, pb::SseCity::Farm + 99 + plot, 6 * plot);
    }
    auto& work = *city.add_action();
    work.set_id(8);
    work.set_time(player.now() + 4000);
}

void research(Player& player) {
    auto& technology = *player.mutable_technology();
    technology.clear_tech();
    for (int type = 1; type <= 18; ++type) {
        auto& known = *technology.add_tech();
        known.set_type(static_cast<pb::SseTechnology::Type>(type));
        known.set_level(type % 7);
    }
    auto& work = *technology.add_action();
    work.set_type(4);
    work.set_time(player.now() + 9000);
}

void raiseArmy(Player& player) {
    auto& army = *player.mutable_soilder();
    for (int arm = 1; arm <= 4; ++arm) {
        for (int tier = 1; tier <= 3; ++tier) add(army.mutable_idle(), arm * 10000 + tier, 250 * arm);
        add(army.mutable_hurt(), arm * 10000 + 1, 12 * arm);
    }
    const auto order = [&](auto* queue, int soldier, int time) {
        auto& action = *queue->Add();
        action.set_id(newId(player));
        action.set_time(time);
        action.mutable_soilder()->set_index(soldier);
        action.mutable_soilder()->set_num(40);
    };
    order(army.mutable_barrack1()->mutable_call(), 10003, player.now() + 200);
    order(army.mutable_barrack1()->mutable_call(), 20002, 0);
    order(army.mutable_barrack2()->mutable_call(), 30002, player.now() + 90);
    order(army.mutable_upgrade(), 20001, player.now() + 70);
}

void hire(Player& player) {
    auto& generals = *player.mutable_general();
    const char* const qualities[] = {"C", "B", "A", "S"};
    for (const char* quality : qualities) {
        int number = 0;
        for (const Row row : tables().getAll("General")) {
            if (row.text("Quality") != quality || ++number > 3) continue;
            auto& general = *generals.add_general();
            general.set_id(newId(player));
            general.set_typeid_(row.integer("Id"));
            general.set_nameid(row.integer("NameId"));
            general.set_level(10 * number);
            general.set_exp(40 * number * number);
            general.set_slevel(*quality == 'S' ? 3 * (number - 1) : 0);
        }
    }
    generals.mutable_refresh()->set_sprite(1800);
}

// The best general wears the first pieces of the bag.
void dress(Player& player) {
    auto& general = *player.mutable_general()->mutable_general()->rbegin();
    for (int place = 1; place <= 3; ++place) {
        auto& item = *player.mutable_equipment()->mutable_equipment(place - 1);
        item.set_level(3 * place);
        item.set_generalid(general.id());
        auto& worn = *general.add_equipment();
        worn.set_index(place);
        worn.set_uniqid(item.uniqid());
        worn.set_cfgid(item.cfgid());
        worn.set_level(item.level());
    }
}

// The first chapter and a part of the second.
void conquer(Player& player) {
    constexpr int won = 16, inChapter = 10;
    for (int i = 0; i < won; ++i) {
        const Row fight = tables().getAll("FightPoint")[i];
        auto& chapters = *player.mutable_drama()->mutable_chapter();
        if (i % inChapter == 0) chapters.Add()->set_id(fight.integer("ChapterId"));
        auto& point = *chapters.rbegin()->add_fightpoint();
        point.set_id(fight.integer("Id"));
        point.set_star(1 + i % 3);
    }
}

// His last run has ended on the second floor.
void climb(Player& player) {
    auto& tower = *player.mutable_tower();
    tower.set_toplevel(37);
    tower.set_date(dateNumber(player.now()));
    tower.set_attacknum(1);
    for (const int floor : {1, 2}) {
        auto& record = *player.add_tower_record();
        record.set_level(floor);
        record.set_win(floor == 1);
        record.set_buff(floor);
        record.set_exp(floor == 1 ? 60 : 0);
        if (floor == 1) record.add_equipment(20003);
        add(record.mutable_soilderlost(), 10002, 40 * floor);
    }
}

// He works on one of today's affairs.
void serve(Player& player) {
    pb::SseMission& tasks = *player.mutable_mission();
    tasks.set_refreshdate(dateNumber(player.now()));
    tasks.set_rewardcount(2);
    tasks.set_curaffairid(403);
    tasks.set_curaffairprogress(40);
    tasks.clear_affair();
    for (const int affair : {401, 409, 405, 406}) tasks.add_affair()->set_affairid(affair);
}

// A member asks for help with a building or a research. Others have helped with it so many times.
void askForHelp(Alliance& alliance, const std::string& uid, int helps) {
    Alliance::Request& request = *alliance.add_request();
    request.set_end(world().now() + 86'400);
    auto& help = *request.mutable_help();
    help.set_uid(uid);
    help.set_name(lordOf(uid).name);
    help.set_type(helps % 2 == 0 ? pb::SceUnionHelpRequest::City : pb::SceUnionHelpRequest::Technology);
    help.set_actionid(2 + helps);
    help.set_targetid(2 + helps);
    help.set_level(3 * (2 + helps));
    help.set_helpnum(helps);
}

// Founds an alliance with the player's name. Its members are neighbours, of whom some need help, and others
// still wait to be let in.
void leadAlliance(Player& player) {
    constexpr int members = 12, applicants = 3;
    found(player, player.user().name());
    Alliance& alliance = changeAllianceOf(player);
    alliance.mutable_city()->set_level(5);
    alliance.mutable_city()->set_progress(3600);
    for (auto& technology : *alliance.mutable_city()->mutable_tech()) {
        technology.set_level(std::max(0, 5 - technology.type()));
        technology.set_progress(90);
    }
    alliance.set_notice("We gather at the lake every evening.");
    for (int tile = Land::size * Land::size - 1; alliance.applicant_size() < applicants; --tile) {
        const std::string uid = world().land(player.region()).at(tile % Land::size, tile / Land::size).uid();
        if (uid.empty() || allianceOf(uid)) continue;
        if (alliance.member_size() < members)
            letIn(alliance, uid);
        else
            alliance.add_applicant(uid);
    }
    for (int helps = 0; helps < 4; ++helps) askForHelp(alliance, alliance.member(1 + helps).uid(), helps);
}

// Somebody who lives near has come by his invite code.
void invite(Player& player) {
    constexpr int firstReward = 10002;
    Player::Guest& guest = *player.add_guest();
    guest.set_uid(nearestNeighbour(player, [](const Land::Tile&) { return true; }));
    guest.set_reward(firstReward);
}

}  // namespace

void enrich(Player& player) {
    player.mutable_init()->set_guidecomplete(true);
    player.mutable_user()->set_level(45);
    player.mutable_user()->set_honorlevel(8);
    player.mutable_user()->set_honor(900);
    player.mutable_user()->set_title(6);
    player.mutable_user()->set_gem(12'345);
    player.mutable_vip()->set_level(6);
    build(player);
    research(player);
    raiseArmy(player);
    hire(player);
    for (auto& skill : *player.mutable_skill()->mutable_skill()) skill.set_level(7);
    for (const Row item : tables().getAll("Prop"))
        giveItem(player, item.integer("Id"), 1 + item.integer("Id") % 9);
    for (const Row kind : tables().getAll("Equipment")) giveEquipment(player, kind.integer("Id"));
    dress(player);
    conquer(player);
    climb(player);
    serve(player);
    leadAlliance(player);
    invite(player);
    for (auto& resource : *player.mutable_resource()->mutable_res()) resource.set_base(1'250'000);
    player.mutable_chest_fragments()->set_fragment(230);
    auto& buff = *player.mutable_buff()->add_buff();
    buff.set_type(pb::SseBuff::ProduceFood);
    buff.set_effect(50);
    buff.set_expire(player.now() + 7200);
}

}  // namespace korvalt::server
