/*
 * Plays a lord's turn through the client's own data models, with rules of thumb for what to
 * collect, build, train, study and buy. visit() runs the habits in rounds until a round adds no
 * deed, so a habit may leave work for the next round. Orders that count go through done(), which
 * waits in settle() for the server and then books either a deed or a refusal. This rests on the
 * listener set up in the constructor, which fills `refusals` while settle() runs. Spending on
 * soldiers, research and most buildings passes isSpare(), which protects the castle's next level
 * and the gold for research.
 */
#include "app/testing/Habits.h"

#include <algorithm>
#include <array>
#include <chrono>
#include <numeric>
#include <thread>
#include <tuple>

#include "base/Config.h"
#include "base/DBCManager.h"
#include "base/GameData.h"
#include "base/ItemId.h"
#include "base/ServerTimeData.h"
#include "engine/Scheduler.h"
#include "game/activity/ActivityData.h"
#include "game/activity/FirstDeeds/ActivityLimitWarData.h"
#include "game/activity/FirstGeneral/FirstGeneralData.h"
#include "game/activity/FragmentExchange/ActivitiesLotteryData.h"
#include "game/activity/GatheringContest/CollectBigFightModel.h"
#include "game/activity/GrowthPlan/NewPlayerGrowModel.h"
#include "game/activity/HarvestFair/Guoqingmodel.h"
#include "game/activity/KingsThanks/KingGiftModel.h"
#include "game/activity/MoonSupper/midAutumnActivityData.h"
#include "game/activity/RecruitTasks/ActivityRecruitGeneralData.h"
#include "game/activity/SlotMachine/YoyoModel.h"
#include "game/activity/TreasureDig/FindFortuneModel.h"
#include "game/challenge/CampaignData.h"
#include "game/lord/NextStep.h"
#include "game/star/Stars.h"
#include "game/task/TaskData.h"
#include "game/task/TaskManager.h"
#include "net/Answers.h"
#include "net/Transport.h"
#include "protocol/Messages.h"
#include "protocol/player.pb.h"
#include "state/CityData.h"
#include "state/DailyData.h"
#include "state/EquipData.h"
#include "state/GeneralData.h"
#include "state/MailData.h"
#include "state/Requirements.h"
#include "state/RoleSkillData.h"
#include "state/ShopData.h"
#include "state/SoilderData.h"
#include "state/StarMapData.h"
#include "state/StorageData.h"
#include "state/TechnologyData.h"
#include "state/UnionData.h"
#include "state/UnionHelpData.h"
#include "state/UserData.h"
#include "state/VipData.h"
#include "ui/DialogManager.h"
#include "ui/Price.h"

namespace korvalt {
namespace {

// The names are the columns of a building's or technology's price. isSpare() can put a prefix in
// front, so "Train" reads "TrainCostFood". shortOf() lists what is lacking in this order, and
// trade() buys for the first entry it can.
constexpr std::pair<Resource, const char*> costs[] = {{Resource::Food, "CostFood"},
                                                      {Resource::Wood, "CostWood"},
                                                      {Resource::Stone, "CostStone"},
                                                      {Resource::Iron, "CostIron"},
                                                      {Resource::Gold, "CostGold"}};

double room(Resource resource) { return static_cast<double>((*ResourceData)[resource].full); }

bool isBuilding(Building building) { return CityData->actions().find(idOf(building)) != nullptr; }
int castle() { return CityData->level(Building::Castle); }

// Whether the work takes long enough for others to help.
bool isLong(const UnionHelpModel::Work& work) {
    // Work without a running timer, or with exactly 60 seconds left, doesn't count as long. City
    // works and technologies keep their timers in separate lists, so the kind has to choose the
    // list before the id means anything.
    constexpr int minute = 60;
    const auto& actions =
        work.kind == pb::SceUnionHelpRequest::City ? CityData->actions() : TechnologyData->actions();
    const TimedAction* action = actions.find(work.id);
    return action && action->secondsLeft() > minute;
}

}  // namespace

bool Habits::hasPlace(Queue queue) {
    const auto [used, limit] = VipData->queue(queue);
    return used < limit;
}
double Habits::held(Resource resource) { return static_cast<double>(ResourceData->value(resource)); }

// The listener notes each answer with a result other than 0 as the message's name and the number.
// done() only compares the length of `refusals`, so it knows nothing of which answer belongs to
// which order. The listener holds `this`, so the object must stay where it is while the listener
// lives.
Habits::Habits(engine::Pilot& pilot) : pilot_(pilot) {
    watch(Transport->received, [this](MessageId, const google::protobuf::Message& answer) {
        if (const int result = resultOf(answer))
            refusals.push_back(answer.GetDescriptor()->name() + " " + std::to_string(result));
    });
}

void Habits::visit() {
    // Habits that bring something come first, and those that may use up everything come last.
    constexpr void (Habits::*habits[])() = {
        &Habits::collect,
        &Habits::takeWhatTheDayGives,
        &Habits::takeWhatActivitiesGive,
        &Habits::emptyTheBag,
        &Habits::heal,
        &Habits::build,
        &Habits::research,
        &Habits::recruit,
        &Habits::equip,
        &Habits::rise,
        &Habits::lightStars,
        &Habits::helpAllies,
        &Habits::spendGems,
        &Habits::fightTheCampaign,
        &Habits::fightInTheArena,
        &Habits::fightGhosts,
        &Habits::forge,
        &Habits::train,
        &Habits::trade,
    };
    // The habits decide by what the client's models hold, so answers still under way have to
    // arrive before the first decision.
    settle();
    // std::exchange stores today's date and hands back the old one in a single step, so the
    // defeats are reset on the first visit of a day and kept on later visits that day.
    if (const int today = ServerTimeData->dateNow(); std::exchange(day_, today) != today) arenaDefeats_ = 0;
    callArmiesHome();
    const auto count = [this] {
        return std::accumulate(deeds.begin(), deeds.end(), 0,
                               [](int sum, const auto& deed) { return sum + deed.second; });
    };
    constexpr int longest = 30;  // rounds
    int rounds = 0;
    // A sum of deeds is never -1, so the first round always runs. After that, a round that leaves
    // the sum as it was ends the loop. Refused orders don't add to it, so an order that is refused
    // again and again can't keep the rounds going. A habit must therefore not report a deed that
    // changes nothing, or the loop would run to its limit.
    for (int before = -1; before != count() && rounds < longest; ++rounds) {
        before = count();
        for (const auto habit : habits) {
            // Affairs are looked after before each habit, so that a finished one is collected and
            // a new one accepted while there are still habits to come that may serve it.
            doAffairs();
            (this->*habit)();
        }
    }
    if (rounds == longest) refusals.emplace_back("he never comes to an end");
    // These stand outside the table, so they run once in a visit, however many rounds there were.
    // The last doAffairs() collects what they may have finished.
    climbTheTower();
    attackTheGiant();
    sendArmiesOut();
    doAffairs();
}

// Waits until the server has answered everything. It answers in order, and only this function asks for the
// stars of the player's power, always as the last question.
void Habits::settle() {
    // Pilot::until() waits too long between its steps for thousands of answers.
    constexpr std::chrono::microseconds moment{100};
    // With 100 microseconds of sleep for each try, he waits at least 5 seconds of real time before
    // he gives up. Each try also moves the game on by one scheduler step, which lets the answers
    // be handled.
    constexpr int most = 50'000;
    bool heard = false;
    const auto listening = Transport->on<pb::SsePowerStar>([&] { heard = true; });
    UserData->askForPowerStars();
    for (int tries = 0; !heard && tries < most; ++tries) {
        std::this_thread::sleep_for(moment);
        pilot_.wait(engine::Scheduler::step);
    }
    // Silence is noted as a refusal too, so done() doesn't count a deed whose answer never came.
    if (!heard) refusals.emplace_back("no answer");
    ResourceData->grow();
    UserData->grow();
}

// Most callers pass the result of the order itself. If that is false, nothing is waited for or
// booked. Where the caller has checked beforehand that the order is possible and doesn't use its
// result, it passes true.
bool Habits::done(const char* deed, bool ordered) {
    if (!ordered) return false;
    const std::size_t refused = refusals.size();
    const double before = held(Resource::Gold);
    settle();
    // The balance is the difference over the whole wait, so gold that comes in for other reasons
    // meanwhile is booked under this deed as well. It is booked even if the order is refused.
    gold[deed] += held(Resource::Gold) - before;
    // One new entry is enough to make the deed fail. The last one gets the deed's name: "Answer 7"
    // becomes "Answer 7 when he trains".
    const bool isGranted = refusals.size() == refused;
    if (isGranted)
        ++deeds[deed];
    else
        refusals.back() += std::string(" when he ") + deed;
    return isGranted;
}

void Habits::collect() {
    // Goes through the missions again until a pass collects nothing, since one reward may finish
    // another mission. A refused reward doesn't set `isMore`, so it can't make the loop endless.
    // The |= still calls done() for each finished mission, as it doesn't stop early like ||.
    for (bool isMore = true; isMore;) {
        isMore = false;
        for (const auto& group : TaskData->missionGroups())
            for (const Row& mission : group.missions)
                if (missionState(mission).done)
                    isMore |= done("collects", TaskData->collect(mission.integer("Id")));
    }
    for (const Row chapter : DBCManager->getAll("Chapter"))
        done("ends a chapter", CampaignData->takeReward(chapter.integer("Id")));
    const auto letters = MailData->mails(Mailbox::Letters);
    // A letter is removed only after its items were granted. If taking them is refused, this loop
    // leaves it in the box.
    for (const Mail& letter : letters)
        if (hasItems(*letter) && done("opens a letter", MailData->take(letter->id())))
            MailData->remove(letter->id());
    for (const Mailbox box : {Mailbox::Letters, Mailbox::Reports}) MailData->clear(MailData->mails(box));
}

// He accepts affairs that ask for what he does anyway.
void Habits::doAffairs() {
    constexpr int patience = 20 * 3600;
    // The place in this list is the rank of an affair, by the last two digits of its id. An affair
    // 205 ends in 5 and has rank 2, after those that end in 3 or 1. An ending that isn't listed,
    // such as 11, gets rank 10 and comes after all that are.
    constexpr int byEase[] = {3, 1, 5, 2, 9, 6, 4, 7, 10, 8};
    if (TaskData->refreshDate() != ServerTimeData->dateNow())
        done("looks at affairs", TaskData->refreshAffairs(false));
    if (TaskData->isAffairDone()) done("ends an affair", TaskData->collectAffair());
    const auto now = ServerTimeData->serverNowTimeS();
    // An affair that was accepted more than 20 hours ago is given up and remembered in `tooHard_`,
    // so that the choice below doesn't take it straight back.
    if (TaskData->hasAcceptedAffair() && now - affairSince_ > patience) {
        tooHard_ = TaskData->acceptedAffair().integer("Id");
        done("gives an affair up", TaskData->giveUp());
    }
    if (TaskData->hasAcceptedAffair() || !TaskData->canBeRewarded()) return;
    const auto& offered = TaskData->dailyTasks();
    const auto ease = [&](const Row& affair) {
        const int id = affair.integer("Id");
        // In a pair false comes before true, so the affair given up last comes behind all others,
        // whatever its rank. He takes it again only if nothing else is offered.
        return std::pair(id == tooHard_, std::ranges::find(byEase, id % 100) - std::begin(byEase));
    };
    const auto best = std::ranges::min_element(offered, {}, ease);
    if (best != offered.end() && done("takes on an affair", TaskData->accept(best->integer("Id"))))
        affairSince_ = now;
}

void Habits::takeWhatTheDayGives() {
    if (DailyData->canGetLoginReward()) {
        DailyData->takeLoginReward();
        done("is greeted", true);
    }
    if (DailyData->left(dailyChests[0]) > 0) {
        DailyData->open(dailyChests[0]);
        done("opens the daily chest", true);
    }
}

void Habits::takeWhatActivitiesGive() {
    const auto runs = [](int activity) {
        return ActivityData->isRunning(DBCManager->get("Activity", activity));
    };
    constexpr const char* takes = "takes a gift";
    for (const Row deed : DBCManager->getAll("LimitFight"))
        if (runs(ActivityId::FirstDeeds) && ActivityLimitWarData->goal(deed) == Goal::Ready)
            done(takes, ActivityLimitWarData->take(deed.integer("Id")));
    // Each ladder is climbed step by step, because openStep() is asked again after each gift. An
    // empty Row counts as false and ends the loop when the activity isn't running. The break on a
    // refusal is needed, or the same step would be tried forever.
    for (const auto ladder : {GrowthPlan::Level, GrowthPlan::Power})
        while (const Row step = runs(ActivityId::GrowthPlan) ? NewPlayerGrowModel->openStep(ladder) : Row())
            if (NewPlayerGrowModel->goal(step) != Goal::Ready ||
                !done(takes, NewPlayerGrowModel->take(ladder)))
                break;
    for (const Row task : DBCManager->getAll("GeneralRecuitReward"))
        if (runs(ActivityId::RecruitTasks) && ActivityRecruitGeneralData->goal(task) == Goal::Ready)
            done(takes, ActivityRecruitGeneralData->take(task.integer("Id")));
    for (const Row tier : DBCManager->getAll("KingsGift"))
        if (runs(ActivityId::KingsThanks) && KingGiftModel->goal(tier) == Goal::Ready)
            done(takes, KingGiftModel->take(tier.integer("Id")));
    for (const Row offer : DBCManager->getAll("DailylotteryBonus"))
        if (runs(ActivityId::FragmentExchange) &&
            offer.integer("FragmentPrice") <= ActivitiesLotteryData->state().fragment())
            done(takes, ActivitiesLotteryData->take(offer));
    // makesRoomForGeneral() may dismiss somebody, so it must stay the last condition: nobody has
    // to go unless the gift is ready.
    if (runs(ActivityId::FirstGeneral) && FirstGeneralData->goal() == Goal::Ready && makesRoomForGeneral())
        done(takes, FirstGeneralData->take());
    if (runs(ActivityId::TreasureDig) && FindFortuneModel->state().freenum() > 0)
        done(takes, FindFortuneModel->dig(pb::SceActivityFindFortuneDig::Free));
    if (runs(ActivityId::HarvestFair) && Guoqingmodel->state().cantakefreegift())
        done(takes, Guoqingmodel->take(HarvestFair::Take::FREE));
    for (const Row cake : DBCManager->getAll("Mooncake"))
        if (runs(ActivityId::MoonSupper) && midAutumnActivityData->goal(cake) == Goal::Ready &&
            !MoonSupper::fullStore(cake))
            done(takes, midAutumnActivityData->take(cake.integer("Id")));
    for (const int resource : GatheringContest::resources)
        for (const GatheringGoal& goal : CollectBigFightModel->goals(resource))
            if (runs(ActivityId::GatheringContest) && goal.state == Goal::Ready)
                done(takes, CollectBigFightModel->take(resource, goal.id));
    constexpr int slotMachine = 17;
    if (runs(slotMachine)) {
        if (YoyoModel->canPull()) done(takes, YoyoModel->pull());
        // The state is read anew after the pull above, so the last pull and the final prize can
        // come in the same call. The prize waits until the days have reached the number of reels
        // and no pull is left.
        if (YoyoModel->currentDay() >= SlotMachine::reels && !YoyoModel->isTaken() && !YoyoModel->canPull())
            done(takes, YoyoModel->take());
    }
}

void Habits::emptyTheBag() {
    enum Type { Lesson = 21, Hourglass = 25, Special = 30 };
    constexpr int truce = 12007;
    const auto bag = StorageData->tab(ItemTab::All);
    for (const auto& [prop, count] : bag) {
        const int item = prop.integer("Id"), type = prop.integer("type");
        // Lessons go to the first of the strongest generals, one by one. The first refusal ends
        // the teaching with this item for now.
        if (type == Lesson && !GeneralData->strongest().empty()) {
            const int best = GeneralData->strongest().front().id;
            for (int left = count; left > 0; --left)
                if (!done("teaches", GeneralData->teach(best, item, false))) break;
        }
        // Hourglasses are kept while nothing is being built in the city. The choice is made once
        // for each kind of item. The rest are used singly, so three of a kind are three orders,
        // and a refusal leaves those that remain in the bag.
        const bool isKept = prop.integer("mode") == 1 || item == truce || item == ItemId::WarHorn ||
                            (type == Special && prop.integer("Param1") == 0) ||
                            (type == Hourglass && CityData->actions().empty());
        for (int left = isKept ? 0 : count; left > 0; --left)
            if (!done("uses an item", StorageData->use(item))) break;
    }
}

// Heals the best soldiers first, as long as there is gold.
void Habits::heal() {
    std::vector<std::pair<int, int>> hurt(SoilderData->hurt().begin(), SoilderData->hurt().end());
    // The last digit of a soldier's id serves as his rank: kind 14 is healed before kind 21.
    std::ranges::sort(hurt, std::greater(), [](const auto& some) { return some.first % 10; });
    constexpr double lastSecond = 100;  // gold that hasn't grown on the server yet
    std::vector<int> kinds;
    double price = lastSecond;
    for (const auto& [soldier, number] : hurt) {
        const double more = DBCManager->get("Soilder", soldier).number("HealCost") * number;
        // A kind is healed completely or not at all, and one that is too dear doesn't stop cheaper
        // ones after it. With 1000 gold and the reserve of 100, a kind for 950 is skipped, as that
        // makes 1050, but the next one for 800 still fits.
        if (price + more > held(Resource::Gold)) continue;
        price += more;
        kinds.push_back(soldier);
    }
    if (!kinds.empty()) done("heals", SoilderData->heal(kinds, false));
}

void Habits::forge() {
    if (CityData->level(Building::Forge) == 0 || !hasPlace(Queue::Forge)) return;
    const auto idle = SoilderData->idle();
    // Soldiers rise to the kind with the next id. At most 100 go at once, so 250 idle ones send
    // 100 and 40 send 40. Unlike train(), this doesn't try smaller numbers: if all of them can't
    // be paid for, the next kind gets its chance. One order ends the call, granted or not.
    for (const auto& [soldier, number] : idle) {
        const Row next = DBCManager->get("Soilder", soldier + 1);
        constexpr int most = 100;
        const int all = std::min(number, most);
        if (next && next.integer("BarrackLevel") <= CityData->barracks() && isSpare(next, "Upgrade", all) &&
            allMet(requirementsOf(next, "Upgrade", all)))
            return void(done("forges", SoilderData->upgrade(soldier, all)));
    }
}

void Habits::train() {
    constexpr int fewest = 10, most = 100;
    for (const auto& [barracks, queue] :
         {std::pair(Building::Barrack, Queue::Barrack), {Building::Barrack2, Queue::Barrack2}})
        while (CityData->level(barracks) > 0 && hasPlace(queue)) {
            // He prefers the best kind, then the one of which he can pay the most, and then the rarest.
            std::tuple<int, int, int> rank;
            Row best;
            for (const Row& soldier : SoldierModel::kinds()) {
                const int id = soldier.integer("Id");
                int number = soldier.integer("BarrackLevel") <= CityData->level(barracks) ? most : 0;
                // Tries 100, 90, 80 and so on, until the price is spare and all requirements are
                // met. It reaches 0 if even 10 are too many or the barracks are too low for this
                // kind.
                while (number > 0 && !(isSpare(soldier, "Train", number) &&
                                       allMet(requirementsOf(soldier, "Train", number))))
                    number -= fewest;
                // Tuples compare from left to right. Kind 13 with 20 affordable gives (3, 20, ...)
                // and beats kind 22 with 100, which gives (2, 100, ...). If both are equal, the
                // negative count lets the kind with fewer idle soldiers win. The test for a number
                // above 0 keeps a high kind that he can't pay for from winning by its digit alone.
                if (const std::tuple own(id % 10, number, -SoilderData->idle(id)); number > 0 && own > rank)
                    rank = own, best = soldier;
            }
            if (!best || !done("trains", SoilderData->train(best.integer("Id"), std::get<1>(rank), barracks)))
                break;
        }
}

bool Habits::isSpare(const Row& row, const std::string& prefix, int times) {
    return isSpare(row, goldOfResearch(), prefix, times);
}

// Each resource has to pass one of two tests: the price is a small share of what he holds, or
// enough remains for the castle's next level. With 1000 wood and a castle that needs 800, a price
// of 300 passes as 30 percent, but 350 fails, since it leaves 650. For gold the share is 5
// percent, and `keptGold` takes the place of the castle's price.
bool Habits::isSpare(const Row& row, double keptGold, const std::string& prefix, int times) {
    constexpr double little = 0.3, littleGold = 0.05;
    const Row next = CityData->nextLevel(idOf(Building::Castle));
    return std::ranges::all_of(costs, [&](const auto& cost) {
        const auto& [resource, column] = cost;
        const bool isGold = resource == Resource::Gold;
        const double price = row.number(prefix + column) * times;
        return price <= (isGold ? littleGold : little) * held(resource) ||
               held(resource) - price >= (isGold ? keptGold : next.number(column));
    });
}

double Habits::goldOfResearch() {
    // Without an academy or a free place for research there is nothing to save for, so no gold is
    // held back.
    if (CityData->level(Building::Academy) == 0 || !hasPlace(Queue::Research)) return 0;
    double least = 0;
    // Here 0 stands for "no price yet", so the first technology always sets the value. Prices of
    // 500, 300 and 900 give 300.
    for (const Technology type : openResearch())
        if (const double price = TechnologyData->nextLevel(type).number("CostGold");
            least == 0 || price < least)
            least = price;
    return least;
}

std::vector<Technology> Habits::openResearch() {
    std::vector<Technology> open = TechnologyData->all();
    // Leaves out what has no further level, what is being researched now and what needs a higher
    // academy. Price and other requirements aren't looked at here, because goldOfResearch() also
    // needs technologies he can't afford yet. research() checks them itself.
    std::erase_if(open, [](Technology type) {
        return !TechnologyData->nextLevel(type) || TechnologyData->actions().find(static_cast<int>(type)) ||
               CityData->level(Building::Academy) < TechnologyData->row(type).integer("AcademyLevel");
    });
    return open;
}

// The castle first, then what keeps it from rising, then what lags behind most.
int Habits::nextToBuild() const {
    int best = 0;
    double least = 1e9;
    // The smallest value wins, and on a tie the first one asked for. Up to 0.1 a wish may use up
    // what isSpare() protects; above that it must leave enough for the castle.
    const auto wish = [&](int id, double late) {
        const Row next = CityData->nextLevel(id);
        if (late >= least || !next || CityData->actions().find(id) || !CityData->canUpgrade(id)) return;
        if (late > 0.1 && !isSpare(next)) return;
        best = id;
        least = late;
    };
    wish(idOf(Building::Castle), 0);
    for (const Building building : {Building::Barrack, Building::MFactory, Building::Academy, Building::Forge,
                                    Building::Barrack2, Building::Depot, Building::Depot2}) {
        const int behind = castle() - CityData->level(building);
        if (!CityData->unlocked(building) || behind <= 0) continue;
        const bool isDepot = building == Building::Depot || building == Building::Depot2;
        const Row next = CityData->nextLevel(idOf(Building::Castle));
        // A store that can't hold the castle's next price with a tenth to spare blocks the castle.
        // If 950 wood are needed and there is room for 1000, then 1045 is more than 1000, and the
        // depots get 0.05, which makes them urgent and free of the isSpare() test.
        const bool isFull = std::ranges::any_of(
            costs, [&](const auto& cost) { return 1.1 * next.number(cost.second) > room(cost.first); });
        // The more levels a building lags behind, the smaller its value, but never under 0.05. Two
        // levels behind, MFactory gets 1 - 0.5 = 0.5 and the academy 2 - 0.5 = 1.5. The barracks
        // come out at 0.05 from the first level on, so they too escape the isSpare() test.
        const double late = (building == Building::Barrack    ? 0.1
                             : building == Building::MFactory ? 1
                                                              : 2) -
                            0.25 * behind;
        wish(idOf(building), isDepot && isFull ? 0.05 : std::max(0.05, late));
    }
    for (const Construction& field : CityData->built())
        if (isField(field.type) && field.level < castle()) {
            const Resource resource = field.type == Building::Farm      ? Resource::Food
                                      : field.type == Building::Sawmill ? Resource::Wood
                                      : field.type == Building::Quarry  ? Resource::Stone
                                                                        : Resource::Iron;
            // Fields matter more when their resource is short and their level is low. With a
            // castle of level 10, a field of level 5 and a half full store, this gives 0.5 + 0.75
            // - 0.15 = 1.1. Unlike the buildings above, fields have no lower limit of 0.05.
            wish(field.id,
                 0.5 + 1.5 * held(resource) / room(resource) + 0.15 * (field.level - 0.6 * castle()));
        }
    return best;
}

void Habits::build() {
    const Row level = levelRow(Building::Castle, castle());
    // A count of 4 from plot 201 covers plots 201 to 204. The field is chosen anew for each plot,
    // so the counts are up to date after each order. Planting asks only for the requirements, not
    // for isSpare(), and a refused plot doesn't stop the next one.
    const auto plant = [&](int firstPlot, int plots, auto fieldOf) {
        for (int plot = firstPlot; plot < firstPlot + plots && hasPlace(Queue::Build); ++plot)
            if (const Building field = fieldOf();
                CityData->at(plot).type == Building::None && allMet(requirementsOf(levelRow(field, 1))))
                done("builds", CityData->build(plot, field));
    };
    plant(201, level.integer("LandNum"), [] {
        // The kind he has fewest of comes next, and the earlier one on a tie: with 3 sawmills, 2
        // quarries and 2 mines he plants a quarry.
        return std::ranges::min(std::array{Building::Sawmill, Building::Quarry, Building::Mine}, {},
                                [](Building field) { return CityData->count(field); });
    });
    plant(101, level.integer("SpecialLandNum"), [] { return Building::Farm; });
    while (hasPlace(Queue::Build)) {
        const int next = nextToBuild();
        if (next == 0 || !done("builds", CityData->upgrade(next))) break;
    }
}

void Habits::research() {
    while (CityData->level(Building::Academy) > 0 && hasPlace(Queue::Research)) {
        std::vector<Technology> open = openResearch();
        // The 0 is the gold to keep. The shorter isSpare() would keep the price of the cheapest
        // research, and so hold gold back from the very research it is meant for: with 500 gold
        // and a price of 400 only 100 would remain, and he would never start.
        std::erase_if(open, [](Technology type) {
            const Row next = TechnologyData->nextLevel(type);
            return !allMet(requirementsOf(next)) || !isSpare(next, 0);
        });
        const auto next =
            std::ranges::min_element(open, {}, [](Technology type) { return TechnologyData->level(type); });
        if (next == open.end() || !done("researches", TechnologyData->develop(*next))) break;
    }
}

std::vector<Resource> Habits::shortOf() {
    std::vector<Resource> lacking;
    for (const Building building : {Building::Castle, Building::Barrack}) {
        const Row next = CityData->nextLevel(idOf(building));
        // Skips what is at its top, already under way or waiting for a higher castle, since buying
        // resources wouldn't help there. Each resource is listed once, even if both buildings lack
        // it.
        if (!next || isBuilding(building) || next.integer("CastleLevel") > castle()) continue;
        for (const auto& [resource, column] : costs)
            if (next.number(column) > held(resource) && std::ranges::count(lacking, resource) == 0)
                lacking.push_back(resource);
    }
    return lacking;
}

// Buys what he lacks for gold, but keeps a third of that.
void Habits::trade() {
    // The numbers run on from 11, so wood is 12, iron 13 and stone 14. This order differs from
    // that in `costs`, so neither can stand in for the other.
    enum Type { Food = 11, Wood, Iron, Stone };
    const auto packsOf = [](Resource resource) {
        return resource == Resource::Food   ? Food
               : resource == Resource::Wood ? Wood
               : resource == Resource::Iron ? Iron
                                            : Stone;
    };
    for (const Resource resource : shortOf()) {
        if (resource == Resource::Gold) continue;
        auto offers = ShopData::itemsOfType(packsOf(resource));
        std::ranges::reverse(offers);  // the largest first
        // The third is measured by the room for gold, not by the gold he holds. With room for
        // 9000, 3000 must remain: from 5000 he can't buy a pack for 2500, but a smaller one for
        // 1500 is fine. He buys one pack in a call, and the next round looks again at what is
        // lacking.
        for (const auto& offer : offers)
            if (const Price price = priceOf(offer.shop);
                price.currency == Currency::Gold &&
                held(Resource::Gold) - price.amount >= room(Resource::Gold) / 3)
                return void(done("trades", StorageData->use(offer.prop.integer("Id"), true)));
    }
}

// Dismisses the weakest general if there is no room.
bool Habits::makesRoomForGeneral() {
    const auto hasRoom = [] { return GeneralData->count() < UserData->mostGenerals(); };
    const auto idle = GeneralData->idle();
    constexpr std::size_t needed = 4;
    // One general goes at most, only if more than four are idle, and never one of quality S. The
    // caller must use the result, as the dismissal may be impossible or refused; the room is
    // counted again after the answer.
    if (!hasRoom() && idle.size() > needed && idle.back().type().text("Quality") != "S")
        done("dismisses", GeneralData->dismiss({idle.back().id}));
    return hasRoom();
}

void Habits::recruit() {
    // Goes from the highest tier down, so that the better recruits get the free places. Room is
    // made anew for each recruit and only after a free turn or a card was found, because it may
    // cost a general.
    for (int tier = GeneralModel::tiers; tier > 0; --tier) {
        const int card = DBCManager->get("Recruit", tier).integer("PropID");
        while (GeneralData->freeRecruits(tier) > 0 && makesRoomForGeneral())
            if (!done("recruits", GeneralData->recruit(tier, GeneralModel::Payment::Free))) break;
        while (StorageData->count(card) > 0 && makesRoomForGeneral())
            if (!done("recruits", GeneralData->recruit(tier, GeneralModel::Payment::Card))) break;
    }
    if (GeneralData->souls() >= GameDataGeneral::recruitsprite && makesRoomForGeneral())
        done("recruits", GeneralData->recruit(GeneralModel::tiers, GeneralModel::Payment::Souls));
}

void Habits::equip() {
    constexpr std::size_t leaders = 3;
    auto generals = GeneralData->idle();
    generals.resize(std::min(generals.size(), leaders));
    for (const General& general : generals) {
        const std::vector<int> best = EquipData->bestSet(general.id, general.openPlaces());
        // Without this test he would put on the same set in each round. That would count as a deed
        // each time, and visit() wouldn't come to rest.
        const bool wearsIt = std::ranges::all_of(best, [&](int item) {
            return std::ranges::any_of(general.worn, [=](const auto& worn) { return worn.item.id == item; });
        });
        if (!best.empty() && !wearsIt) done("dresses", EquipData->putOn(general.id, best));
    }
    if (generals.empty()) return;
    // Pieces that nobody wears are used to enhance those of the best general.
    auto spare = EquipData->shown(EquipmentModel::Order::WorstFirst);
    std::erase_if(spare, [](const Equipment& item) { return item.generalId != 0 || item.ofEvent(); });
    constexpr std::size_t kept = 10, mostFed = 10;
    // Ten pieces are fed at once, the worst ones, and at least ten must remain. So nothing happens
    // with fewer than 20 spare pieces.
    if (spare.size() < kept + mostFed) return;
    std::vector<int> fed;
    double price = 0;
    for (std::size_t i = 0; i < mostFed; ++i) {
        fed.push_back(spare[i].id);
        price += spare[i].price();
    }
    if (price > 0.1 * held(Resource::Gold)) return;
    // The general is looked up again because `generals` is a copy from before the dressing and may
    // show old equipment. Only one piece is enhanced in a call, since `fed` is used up by it.
    for (const WornEquipment& worn : GeneralData->find(generals.front().id)->worn)
        if (const Equipment* item = EquipData->find(worn.item.id); item && item->level < item->topLevel())
            return void(done("enhances", EquipData->enhance(item->id, fed)));
}

void Habits::rise() {
    constexpr int ale = 20001, feast = 20002;
    while (UserData->nextTitle() && canTake(UserData->nextTitle()))
        if (!done("takes a title", UserData->upgradeTitle())) break;
    if (!UserData->hasTodaysAward())
        for (const int award : {feast, ale})
            if (priceOf(DBCManager->get("Prop", award)).amount <= 0.1 * held(Resource::Gold)) {
                done("gives a feast", UserData->buyAward(award));
                break;
            }
    while (!RoleSkillData->levels().empty()) {
        const auto lowest = std::ranges::min_element(RoleSkillData->levels(), {},
                                                     [](const auto& skill) { return skill.second; });
        const int next = lowest->second + 1;
        // The next level is also the number of medals needed and the lowest level the lord must
        // have: from 3 to 4 takes 4 medals and a lord of level 4. If the lowest skill can't rise
        // for these reasons, no higher one can, so the loop may stop.
        if (next > SkillModel::topLevel || next > UserData->level() ||
            StorageData->count(ItemId::SkillMedal) < next ||
            !done("learns", RoleSkillData->upgrade(lowest->first)))
            break;
    }
}

void Habits::lightStars() {
    while (true) {
        const Star star = nextStar();
        const Row row = DBCManager->get("StarMap", star.id());
        // When the next constellation is still closed, the stones to light it are put aside,
        // reckoned as the price of this star times the number of stars. When there are no more
        // stars, nothing needs to be kept.
        if (!row || !whyClosed(star.constellation).empty())
            return drawStarsAgain(row ? Star::last * row.integer("ActivateCost") : 0);
        if (row.integer("ActivateCost") > StarMapData->starStones()) return;
        const int stones = StarMapData->starStones();
        StarMapData->light();
        // If the number of stones hasn't changed, no star was lit. Without this test the loop
        // would try the same star forever.
        if (!done("lights a star", true) || StarMapData->starStones() == stones) return;
    }
}

// Draws new values, always for the star that could gain most, as long as `kept` stones are left for the next
// constellation.
void Habits::drawStarsAgain(int kept) {
    const auto look = [this](int star) {
        StarMapData->askFor(star);
        settle();
        return *StarMapData->values(star);
    };
    const int next = StarMapData->currentStar();
    // The share of its range that a star can still gain: in a range from 10 to 30 a value of 15
    // gives 15 / 20 = 0.75. Stars not lit yet and those with a fixed value give 0. Values are
    // asked for once and then kept in `stars_`, as each question waits for the server.
    const auto lack = [&](const Row& star) {
        const int id = star.integer("Id");
        const double least = star.number("ValueDown"), most = star.number("ValueUp");
        if ((next > 0 && id >= next) || least >= most) return 0.0;
        if (!stars_.contains(id)) stars_[id] = look(id).now;
        return (most - stars_[id]) / (most - least);
    };
    const auto& all = DBCManager->getAll("StarMap");
    while (true) {
        const Row star = *std::ranges::max_element(all, {}, lack);
        constexpr double good = 0.1;
        // The star with the greatest lack was chosen, so if it is within a tenth of its best
        // value, all are.
        if (lack(star) <= good || StarMapData->starStones() - star.integer("ResetCost") < kept) return;
        const int id = star.integer("Id");
        StarMapData->drawAgain(id);
        if (!done("draws a star again", true)) return;
        const auto [now, offered] = look(id);
        // An equal value is not taken. The greater of the two goes into `stars_`, which matches
        // this choice and saves another question.
        StarMapData->choose(id, offered > now ? StarMapModel::Choice::Replace : StarMapModel::Choice::Keep);
        settle();
        stars_[id] = std::max(now, offered);
    }
}

void Habits::helpAllies() {
    if (!UnionData->isMember()) {
        std::vector<UnionModel::Summary> alliances;
        // The listener must be there before the question. It writes to `alliances`, which is
        // filled only while settle() runs.
        const auto listening = UnionData->listed.subscribe(
            [&](const std::vector<UnionModel::Summary>& page, int) { alliances = page; });
        constexpr int page = 10;
        UnionData->askForAlliances(0, page);
        settle();
        for (const auto& alliance : alliances) {
            if (UnionData->isMember()) return;  // some decide at once
            const Row hall = DBCManager->get("AllianceHall", std::max(1, alliance.level()));
            // An alliance he has applied to is left out, or each round would apply again. Those
            // that are full are left out as well.
            if (!UnionData->hasApplied(alliance.id()) && alliance.membernum() < hall.integer("MemberNum"))
                done("applies", UnionData->apply(alliance.id()));
        }
        return;
    }
    if (!UnionHelpData->others().empty()) done("helps allies", UnionHelpData->helpAll());
    for (const auto& work : UnionHelpModel::works())
        if (isLong(work) && UnionHelpData->canAsk(work)) done("asks for help", UnionHelpData->ask(work));
    UnionData->askForCity();
    // whatRises() compares the progress in the alliance's city, so the answer to askForCity() has
    // to be there first.
    settle();
    // The hall or the technology that is nearest to its next level.
    const auto whatRises = [] {
        // Hall and technologies share one row of numbers. With 300, 120 and 500 still needed, the
        // second is chosen; -1 means that nothing can rise, and then he gives nothing.
        const auto technologies = static_cast<int>(DBCManager->getAll("AllianceTechnology").size());
        int best = -1, least = 0;
        for (int building = UnionModel::hall; building <= technologies; ++building) {
            if (!UnionData->canRise(building)) continue;
            const auto progress = UnionData->progressOf(building);
            if (const int lack = progress.needed - progress.done; best < 0 || lack < least)
                best = building, least = lack;
        }
        return best;
    };
    // A gift may cost at most 3 percent of what he holds, so 300 of 10,000. The goal is sought
    // again for each gift, because the one before may have completed a level.
    for (const auto& [kind, resource] : {std::pair(pb::SceUnionContribute::Wood, Resource::Wood),
                                         {pb::SceUnionContribute::Stone, Resource::Stone},
                                         {pb::SceUnionContribute::Iron, Resource::Iron},
                                         {pb::SceUnionContribute::Food, Resource::Food}})
        while (UnionData->takesGift(kind) && whatRises() >= 0 &&
               UnionData->gift(kind).number("ResourceNum") <= 0.03 * held(resource))
            if (!done("gives to the alliance", UnionData->give(kind, false, whatRises()))) break;
}

void Habits::spendGems() {
    const int builders = CityData->queues() + 1, price = GameDataCity::unlockbuildcost(builders);
    const bool mayHire = builders <= VipData->row().integer("ConstructNum");
    if (mayHire && price <= UserData->gems()) done("hires a builder", CityData->buyQueue());
    // As long as another builder is allowed, gems are saved for him and nothing else is bought,
    // even if they don't suffice yet.
    if (mayHire) return;
    constexpr int lowEnergy = 4;
    const Row energy = UserData->energyOffer();
    if (UserData->energy() < lowEnergy && energy && energy.integer("CostGemNum") <= UserData->gems() &&
        hasPlace(Queue::Energy))
        done("buys energy", UserData->buyEnergy());
    if (UserData->gems() >= DBCManager->get("Recruit", GeneralModel::tiers).integer("GemPrice") &&
        makesRoomForGeneral())
        done("hires a general", GeneralData->recruit(GeneralModel::tiers, GeneralModel::Payment::Gems));
}

}  // namespace korvalt
