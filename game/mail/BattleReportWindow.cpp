/*
 * Shows one battle report, either the player's own from the mailbox or one that somebody shared.
 * The constructors fix the letter, the sharer and battle_, which tells the battle from one side;
 * initPage then fills the page from them in parts. An empty sharer_ means the report is the
 * player's own, and this decides the wording and which buttons appear. The raw record gives places
 * and types, while battle_ answers who attacked, who won, and what was lost or gained.
 */
#include "game/mail/BattleReportWindow.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "base/DBCManager.h"
#include "base/Dates.h"
#include "game/battle/SceneBattle.h"
#include "game/chat/ShareChoice.h"
#include "game/mail/SendMailWindow.h"
#include "ui/Windows.h"

namespace korvalt {
namespace {

using Record = ToldBattle::Record;

constexpr const char *playButton = "TextButton_bofang", *attackButton = "TextButton_jingong",
                     *answerButton = "TextButton_huifu", *shareButton = "TextButton_fenxiang",
                     *removeButton = "TextButton_shanchu";
// The page has places named Panel_1 to Panel_7; further spoils aren't shown.
constexpr size_t mostSpoils = 7;
constexpr float gap = 10;

}  // namespace

// The base class is built first, so record() can already read mail_ when battle_ is made from it.
BattleReportWindow::BattleReportWindow(const WindowTarget& about)
    : ReportWindow(about, phrase("KV_BattleReport")), battle_(record()) {
    // The button is disabled while an order for this letter is under way and comes back when the
    // letter is free. The id is copied, since the target it came from may be gone by then.
    watch(MailData->orders.changed,
          [this, id = about.letter] { enable(shareButton, MailData->orders.free(id)); });
}

// The report is copied into a letter of the window's own, so the caller's message needn't outlive
// the call. It doesn't have to be in the mailbox.
BattleReportWindow::BattleReportWindow(const pb::PB_Mail& report, const std::string& sharer)
    : ReportWindow(std::make_shared<const pb::PB_Mail>(report), phrase("KV_BattleReport")),
      sharer_(sharer),
      battle_(record(), sharer) {}

// Without a letter this refers to protobuf's default instance, which lives on for the whole
// program. So battle_ can be built from an empty record, and the reference doesn't dangle.
const Record& BattleReportWindow::record() const {
    return (mail_ ? *mail_ : pb::PB_Mail::default_instance()).battlereport().battle();
}

void BattleReportWindow::initPage(View page, int) {
    // The page comes first, because the calls below look for its widgets by name.
    fill(page, "junqing_zhanbao", target());
    const Row giant = battle_.giant();
    if (giant) text("win/Label", phrase(giant.text("BossName")));
    // A battle with a giant shows the winner's head whatever won() says.
    show("win", giant || battle_.won());
    show("lost", !giant && !battle_.won());
    text("battleInfoTxt", result());
    text("place", phrase("KV_Coordinate", record().info().tarx(), record().info().tary()));
    // This reads mail_ directly, without the fallback in record(), so a page can't be filled
    // without a letter.
    text("time", dateAndTime(mail_->time()));
    showLosses();
    showSpoils();
    showButtons();
}

// The order of the cases matters. The boss comes before the sharer, so a shared boss report keeps
// the boss's sentence, and the sharer comes before the city cases, whose texts speak to the player
// himself.
std::string BattleReportWindow::result() const {
    const auto& info = record().info();
    const bool attacked = battle_.attacked(), won = battle_.won();
    if (info.type() == Record::Scene || info.type() == Record::Arena) return {};
    if (info.type() == Record::WorldBoss)
        return phrase("KV_BOSS_STRUCK", battle_.own().player().name(), battle_.opponent());
    if (!sharer_.empty())
        return phrase(won ? "KV_share_win" : "KV_share_fail",
                      phrase(attacked ? "KV_share_Attack" : "KV_share_Defend", battle_.own().player().name(),
                             battle_.opponent()));
    if (info.type() == Record::City_Vs_HelpDefned)
        return phrase(attacked ? "KV_HelpDefendse_attack" : "KV_HelpDefendse_attacked",
                      info.behelpdefendname(), battle_.opponent(),
                      phrase(won ? "KV_TEXTMARK_blood_war_win" : "KV_TEXTMARK_blood_war_lost"));
    // A lost city has two sentences. Squads with no soldiers don't count as a defence, so a list
    // of empty squads gives the same text as no list at all.
    if (info.type() == Record::City_Vs_Player && !attacked && !won) {
        const auto stands = [](const pb::PB_Soilder& squad) { return squad.num() > 0; };
        return phrase(
            std::ranges::any_of(battle_.own().soilder(), stands) ? "KV_DEFENCE_BEATEN" : "KV_CITY_UNDEFENDED",
            battle_.opponent());
    }
    const std::string key = attacked ? won ? "KV_OurArmy_Attack_Win" : "KV_OurArmy_Attack_Failure"
                            : won    ? "KV_OurArmy_Defend_Win"
                                     : "KV_OurArmy_Defend_Failure";
    // A battle at a point names the place, by the same key with ".point" added: an attack that was
    // won uses "KV_OurArmy_Attack_Win.point". If the table has no row for the place, the plain key
    // is used.
    const Row point = battle_.atPoint() ? DBCManager->get("Resource", info.resid()) : Row();
    return point ? phrase(key + ".point", battle_.opponent(), placeName(point))
                 : phrase(key, battle_.opponent());
}

WorldTarget BattleReportWindow::target() const {
    const auto& info = record().info();
    // Whoever was attacked strikes back where the army came from. That is told as a plain city,
    // even if the battle was fought over a resource.
    if (!battle_.attacked()) return {.tile = {info.srcx(), info.srcy()}, .uid = info.srcuid()};
    WorldTarget target{.tile = {info.tarx(), info.tary()}, .uid = info.taruid()};
    target.isBoss = info.type() == Record::WorldBoss;
    const bool isCity = info.type() == Record::City_Vs_Player || info.type() == Record::City_Vs_HelpDefned;
    // A res marks the target as a place and not a city. A record without a resid would leave 0
    // there, so it is raised to 1.
    if (!target.isBoss && !isCity) target.res = std::max(1, info.resid());
    return target;
}

void BattleReportWindow::showLosses() {
    const auto losses = battle_.losses();
    // The list also holds entries without a soldier, for slots that stood empty, so its length
    // says nothing about losses.
    const bool isHurt = std::ranges::any_of(losses, [](const auto& loss) { return bool(loss.soldier); });
    show("PanelSoilder_Title/Label1", isHurt && sharer_.empty());
    int slot = 0;
    // Panels count from 1: the loss at index 4 goes to Panel_bingzhong5.
    for (const auto& loss : losses)
        showLoss(view("Panel_bingzhong" + std::to_string(++slot)), loss, "ImageView", "Label", "Label_Clone");
    show("unhurt", !isHurt);
    show("exp", battle_.experience() > 0);
    // In the player's own report the label keeps the text it has in the layout.
    if (!battle_.isOwn())
        text("exp/LabelExp", phrase("KV_BATTLE_GENERAL_GOTTEN.other", battle_.own().player().name()));
    text("exp/LabelValue", "+" + whole(battle_.experience()));
    placeBehind("exp/LabelExp", "exp/LabelValue", 5);
    show("levelup", battle_.own().general().addedlevel() > 0);
    flow("Panel_battle", gap, gap);
}

void BattleReportWindow::showSpoils() {
    const auto spoils = battle_.spoils(mostSpoils);
    show("Label_ziyuan", spoils.empty());
    for (size_t i = 0; i < mostSpoils; ++i) {
        // Every place is shown or hidden on each pass, and the check below keeps the index within
        // the spoils.
        const View place = view("Panel_" + std::to_string(i + 1));
        place.show("", i < spoils.size());
        if (i >= spoils.size()) continue;
        place.icon("ImageView", spoils[i].picture);
        place.text("Label_ming", spoils[i].name);
        // Gains and losses have a label each. The one that doesn't apply is emptied, so both can
        // be placed behind the name without harm.
        place.text("Label_1", battle_.won() ? spoils[i].amount : "");
        place.text("Label_2", battle_.won() ? "" : spoils[i].amount);
        for (const char* amount : {"Label_1", "Label_2"}) place.placeBehind("Label_ming", amount);
    }
    flow("Panel_resource", gap, gap);
}

void BattleReportWindow::showButtons() {
    const bool own = sharer_.empty();
    const auto& opponent = battle_.enemy().player();
    show(playButton, record().army_vs_army_size() > 0);
    for (const char* name : {attackButton, shareButton, removeButton}) show(name, own);
    // A letter needs somebody to receive it, so an opponent without a uid, such as the keeper of
    // an unoccupied farm, gets no answer button.
    show(answerButton, own && !opponent.uid().empty() && record().info().type() != Record::WorldBoss);

    onSafeClick(playButton, [this] {
        // The record belongs to the letter this window holds, so the battle is started before the
        // window closes.
        playBattle(record(), {.sharer = sharer_});
        close();
    });
    // The capture copies the whole player, not the reference, so the handler doesn't depend on the
    // record.
    onSafeClick(answerButton, [this, opponent] {
        open<SendMailWindow>({.player = opponent.uid(), .name = opponent.name()});
        close();
    });
    enable(shareButton, MailData->orders.free(mail_->id()));
    // Both handlers keep just the id, so the choice of a channel doesn't need this window.
    onSafeClick(shareButton, [id = mail_->id()] {
        chooseChannel([id](pb::SceShareInfo::ShareType channel) { MailData->share(id, channel); });
    });

    // The remaining buttons share the width of the line.
    std::vector<Widget*> line;
    for (const char* name : {attackButton, answerButton, shareButton, removeButton})
        if (get(name).visible()) line.push_back(&get(name));
    Widget& buttons = get("buttons");
    const auto count = static_cast<float>(line.size());
    for (Widget* button : line)
        button->setSize(
            {std::floor((buttons.size().width - gap * (count - 1)) / count), button->size().height});
    flow("buttons", gap, gap);
}

const NamedWindow named("BattleReportWindow", opens<BattleReportWindow>);

}  // namespace korvalt
