/*
 * Lets the player put an army together, and keeps it possible while the models change. Their
 * changes come in through follow(), which settles the leader first, then the limits of the
 * soldiers, then the marching time, and ends in refresh(), which draws the page from general_,
 * army_ and the models. Taps change the army and draw again. Orders go out through sendArmy,
 * sendDefence and callBack; for the defence, posts_ and withdraws_ remember which order of the
 * player is under way. A page without a target is for the defence.
 */
#include "game/march/DispatchSoilderWindow.h"

#include <algorithm>
#include <utility>

#include "base/DBCManager.h"
#include "base/Format.h"
#include "base/IconsConfig.h"
#include "engine/Button.h"
#include "game/general/AlehouseWindow.h"
#include "game/general/GeneralCard.h"
#include "game/march/DispatchGeneralWindow.h"
#include "protocol/attack.pb.h"
#include "state/BattleData.h"
#include "state/GeneralData.h"
#include "state/SoilderData.h"
#include "state/UserData.h"
#include "ui/AlertMsg.h"

namespace korvalt {
namespace {

constexpr const char *attackButton = "TextButton_jingong", *saveButton = "TextButton_baocunbianzhi",
                     *withdrawButton = "TextButton_chechu", *strongestButton = "TextButton_zuidazhanli";
// Panels of which one is shown: the general, that there is none, or that none is chosen.
constexpr const char *leader = "Panel_1", *nobodyThere = "Panel_2", *nobodyChosen = "Panel_33";
// The two sides of a place.
constexpr const char *filled = "Panel_1", *empty = "Panel_2";

// Goes by the state of the generals, not by the march. 0 means nobody, as it does in general_.
int defender() {
    const auto generals = GeneralData->all();
    const auto found = std::ranges::find_if(generals, [](const General& general) {
        return GeneralData->state(general) == GeneralModel::State::Defends;
    });
    return found == generals.end() ? 0 : found->id;
}

}  // namespace

DispatchSoilderWindow::DispatchSoilderWindow(const View& page, std::optional<WarTarget> target,
                                             std::function<void()> sent)
    : View(page.fillWith("zhandou_paibing")),
      page_(page),
      target_(std::move(target)),
      sent_(std::move(sent)) {
    view("card").fillWith("general_card");
    view("equipment").fillWith("general_equipment");
    for (int place = 1; place <= Formation::places; ++place) {
        // The reference holds only until the next emplace_back, which may move the views. The
        // click handlers therefore keep the number of the place.
        const View& shown = places_.emplace_back(view(std::to_string(place)).fillWith("zhandou_d_xuanze"));
        shown.text("Label", std::to_string(place));
        for (const char* side : {filled, empty}) shown.onSafeClick(side, [this, place] { tapped(place); });
    }
    onSafeClick("TextButton_zhaomu", [] { open<AlehouseWindow>({.tab = 1}); });
    onSafeClick("TextButton_xuanze", [this] { chooseGeneral(); });
    onSafeClick("TextButton_huanjiang", [this] { chooseGeneral(); });
    onSafeClick(strongestButton, [this] {
        if (!army_.fillWithStrongest()) AlertMsg->showDialog("KV_Soilder_Alert");
        refresh();
    });
    onSafeClick(attackButton, [this] { send(); });
    // followDefence() reads posts_ to tell the player's own change from others, so it must hold
    // the result of the order.
    onSafeClick(saveButton, [this] { posts_ = sendDefence(general_, army_); });
    onSafeClick(withdrawButton, [this] {
        ask("KV_Withdraw_Ask", {.ok = [this] { withdraws_ = BattleData->callBack(BattleModel::defenceId); },
                                .stands = [] { return BattleData->defence() != nullptr; },
                                .destroys = true});
    });

    watch({*BattleData, GeneralData->changed, SoilderData->changed, UserData->changed}, [this] { follow(); });
    // When the player had no free general and gets one, he has fetched him for this army.
    watch(GeneralData->joined, [this](const General& general) {
        if (general_ == 0 && GeneralData->idle().size() == 1) changeGeneral(general.id);
    });
    follow();
}

// The defence comes first, since it may set general_, which is checked next. changeGeneral() calls
// follow() again: if general 5 has marched off, he is replaced by 0, and the inner call may
// already put 7 in his place. The outer call then goes on with 7.
void DispatchSoilderWindow::follow() {
    if (defends()) followDefence();
    const bool leads = GeneralData->isIdle(general_) || (defends() && general_ == defender());
    if (general_ != 0 && !leads) changeGeneral(0);
    if (general_ == 0 && !defends())
        if (const int next = GeneralData->nextLeader()) changeGeneral(next);
    followSoldiers();
    // Only a new leader resets the time. After an inner follow() timedFor_ is already up to date,
    // so the outer one doesn't ask a second time.
    if (std::exchange(timedFor_, general_) != general_) {
        seconds_ = 0;
        askForTime();
    }
    refresh();
}

// The page begins with the present defence, and shows it again whenever the server changes it.
void DispatchSoilderWindow::followDefence() {
    // The whole message is compared as text, so a change in any of its fields counts. defence_
    // takes the new text even while posts_ keeps the formation, or the same change would seem new
    // on a later call.
    const March* defence = BattleData->defence();
    const std::string told = defence ? defence->SerializeAsString() : "";
    // When the change comes from the player's own order, he may have changed the formation again meanwhile,
    // so it stays.
    if (std::exchange(defence_, told) != told && !posts_) {
        army_.clear();
        general_ = defender();
        if (defence)
            for (int place = 1; place <= std::min(Formation::places, defence->soilder_size()); ++place)
                army_.put(place, {defence->soilder(place - 1).index(), defence->soilder(place - 1).num()});
        else if (withdraws_)
            AlertMsg->showDialog("KV_DELETE_Defend");
    }
    // The flags are dropped only after they were read above, since one call may see both the
    // changed defence and the finished order.
    if (BattleData->orders.free(BattleModel::defenceId)) posts_ = withdraws_ = false;
}

void DispatchSoilderWindow::followSoldiers() {
    // The server tells of soldiers and marches in separate messages. Between the two, some soldiers would
    // count twice.
    if (!BattleData->orders.free(defends() ? BattleModel::defenceId : 0)) return;
    // Soldiers who already defend may be placed anew, so they count as available: 300 idle and 200
    // of the same kind in the defence make 500.
    std::map<int, int> soldiers = SoilderData->idle();
    const March* defence = defends() ? BattleData->defence() : nullptr;
    if (defence)
        for (const auto& troop : defence->soilder()) soldiers[troop.index()] += troop.num();
    const General* general = GeneralData->find(general_);
    army_.setLimits(std::move(soldiers),
                    UserData->mostSoldiers() + (general ? GeneralData->soldiers(*general) : 0));
    knowsSoldiers_ = true;
    // An open picker was made with the old limits and has to follow the new ones.
    if (picker_) picker_->show(army_);
}

void DispatchSoilderWindow::refresh() {
    showPurpose();
    showLeader();
    for (int place = 1; place <= Formation::places; ++place) showPlace(place);

    const bool ready = general_ != 0 && !army_.empty();
    show(attackButton, !defends());
    show(saveButton, defends());
    show(withdrawButton, defends());
    enable(strongestButton, general_ != 0 && knowsSoldiers_);
    enable(attackButton, ready && BattleData->orders.free());
    const bool free = BattleData->orders.free(BattleModel::defenceId);
    enable(saveButton, ready && free);
    // The button looks less urgent when the army is already posted and saving would change
    // nothing.
    get<engine::Button>(saveButton).setSkin(isPosted() ? "btn_secondary" : "btn_primary");
    enable(withdrawButton, BattleData->defence() && free);
}

// Places that the message lacks count as empty, so a defence told with four places equals an army
// whose fifth and sixth are empty. The kind of soldier matters only where there are soldiers.
bool DispatchSoilderWindow::isPosted() const {
    const March* defence = BattleData->defence();
    if (!defence || general_ != defender()) return false;
    for (int place = 1; place <= Formation::places; ++place) {
        const bool isTold = place <= defence->soilder_size() && defence->soilder(place - 1).num() > 0;
        const int soldier = isTold ? defence->soilder(place - 1).index() : 0;
        const int number = isTold ? defence->soilder(place - 1).num() : 0;
        if (army_.at(place).number != number || (isTold && army_.at(place).soldier != soldier)) return false;
    }
    return true;
}

void DispatchSoilderWindow::showPurpose() const {
    show("infoPanel", marches());
    show("upPanel", !marches());
    const bool isPlan = defends() && general_ != 0 && !army_.empty() && !isPosted();
    // The order of the cases matters: target_ is empty for the defence, so it may be read only
    // after defends() has been ruled out.
    text("upPanel/Label", phrase(isPlan                               ? "KV_DEFEND_PLAN"
                                 : defends() && BattleData->defence() ? "KV_DEFEND_DESC"
                                 : defends()                          ? "KV_DEFEND_NONE"
                                 : target_->kind == WarTarget::Arena  ? "KV_ARENA_FIGHT_DESC"
                                                                      : "KV_FIGHT_DESC"));
    textColor("upPanel/Label", isPlan ? "rose700" : "paper700");
    if (!marches()) return;
    const std::string action = phrase(target_->help ? "KV_Help_defense" : "KV_ATTACKE_LBL");
    text(attackButton, action);
    text("Label2", phrase("KV_DISPATCHATTACK", action, target_->place.tile.x, target_->place.tile.y));
    // 0 seconds mean that the answer is still awaited, and the dots hold its place.
    text("Label3", phrase("KV_COST_TIME", seconds_ > 0 ? durationText(seconds_) : "…"));
    text("Label1", shortNumber(army_.load()));
}

void DispatchSoilderWindow::showLeader() const {
    const General* general = GeneralData->find(general_);
    // A chosen general counts as somebody even if no other is idle, so exactly one of the three
    // panels is shown.
    const bool anybody = general || !GeneralData->idle().empty();
    show(leader, general);
    show(nobodyThere, !anybody);
    show(nobodyChosen, anybody && !general);
    show("most", general);
    if (!general) return;
    korvalt::showGeneral(view("card"), *general);
    showExperience(view("experience"), *general);
    showEquipment(view("equipment"), *general);
    text("generalSoilderNum", knowsSoldiers_
                                  ? phrase("KV_TitleAddition", army_.most(), UserData->mostSoldiers())
                                  : phrase("KV_ARMY_AWAITED"));
}

void DispatchSoilderWindow::showPlace(int place) const {
    const View& view = places_[static_cast<size_t>(place - 1)];
    const Troop& troop = army_.at(place);
    view.show(filled, troop.number > 0);
    view.show(empty, troop.number <= 0);
    // Until the soldiers are known, the limits in army_ mean nothing, so a tap must not open the
    // choice.
    for (const char* side : {filled, empty}) view.enable(side, knowsSoldiers_);
    if (troop.number <= 0) return;
    const Row soldier = DBCManager->get("Soilder", troop.soldier);
    view.icon("bingzhongtubiao", IconsConfig::soldier(soldier.text("Icon")));
    view.text("wenzi", phrase(soldier.text("Name")));
    view.text("shuliang", std::to_string(troop.number));
}

// A tap on a filled place empties it. An empty one needs a leader and free soldiers; when none are
// free, the dialog depends on whether the army is empty or has taken them all.
void DispatchSoilderWindow::tapped(int place) {
    if (army_.at(place).number > 0) {
        army_.clear(place);
        return refresh();
    }
    if (general_ == 0) return void(AlertMsg->showDialog("KV_General_Alert"));
    if (army_.free().empty())
        return void(AlertMsg->showDialog(army_.empty() ? "KV_Soilder_Alert" : "KV_Soilder_InArmy"));
    // The page is only hidden behind the picker and keeps its state. closePicker() shows it again.
    root().setVisible(false);
    picker_ = std::make_unique<SoldierPicker>(page_, army_, [this, place](const Troop& troop) {
        army_.put(place, troop);
        closePicker();
        refresh();
    });
}

bool DispatchSoilderWindow::closePicker() {
    if (!picker_) return true;
    picker_.reset();
    root().setVisible(true);
    return false;
}

void DispatchSoilderWindow::chooseGeneral() {
    // The window may outlast this page, so the kept view is tested before `this` is used.
    open<DispatchGeneralWindow>(general_, defends(), [this, page = page_](int general) {
        if (page) changeGeneral(general);
    });
}

// general_ is set before follow(), which checks him and reckons the limits and the time for him. A
// general who can't lead is thereby dropped again.
void DispatchSoilderWindow::changeGeneral(int general) {
    general_ = general;
    army_.clear();
    closePicker();
    follow();
}

void DispatchSoilderWindow::addAllianceSoldiers(int soldier) {
    // The last field marks the soldiers as lent, so Formation doesn't count them against the
    // player's own.
    army_.put(Formation::places, {soldier, army_.most(), true});
    refresh();
}

void DispatchSoilderWindow::askForTime() {
    constexpr float untilAskedAgain = 16;  // seconds, in case the answer was lost, or the server refused
    // A known time ends the asking, and so does a lack of a leader. Otherwise each call sets the
    // timer "way" for another try.
    if (!marches() || general_ == 0 || seconds_ > 0) return;
    root().every([this] { askForTime(); }, untilAskedAgain, "way");
    pb::SceMarchCostTime request;
    request.set_generalid(general_);
    request.set_x(target_->place.tile.x);
    request.set_y(target_->place.tile.y);
    wayAsked_.ask(request, [this, general = general_](const pb::SseMarchCostTime& answer) {
        // An answer for an earlier general is dropped. If it were kept, its time would be shown
        // for the new one, and seconds_ above 0 would stop further questions.
        if (general != general_) return;
        seconds_ = answer.costtime();
        refresh();
    });
}

void DispatchSoilderWindow::send() {
    // If the army isn't sent, the page goes on watching and keeps the formation for another try.
    if (sendArmy(*target_, general_, army_)) {
        stopWatching();  // the models' next changes concern the next army
        sent_();
    }
}

}  // namespace korvalt
