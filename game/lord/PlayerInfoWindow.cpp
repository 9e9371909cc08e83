/*
 * Shows the lord's profile and offers what he can do there: raise his title, give a gift, buy
 * energy. The pages for skills and stars are objects of their own, made when initPage is called
 * for their tab. The constructor watches the state for all three, and the news passes over a page
 * that has not been made yet. The profile's buttons change no label themselves; they wait for
 * UserData to change and for refresh to follow.
 */
#include "game/lord/PlayerInfoWindow.h"

#include <algorithm>
#include <string>

#include "base/Config.h"
#include "base/DBCManager.h"
#include "base/Format.h"
#include "base/GameData.h"
#include "base/IconsConfig.h"
#include "engine/Button.h"
#include "game/challenge/CampaignData.h"
#include "game/lord/JiaJiangWindow.h"
#include "game/lord/NextStep.h"
#include "net/PlatformUtils.h"
#include "state/EnergyOffer.h"
#include "state/ResourceData.h"
#include "state/RoleSkillData.h"
#include "state/StarMapData.h"
#include "state/StorageData.h"
#include "state/UserData.h"
#include "ui/AlertMsg.h"
#include "ui/ListPanel.h"
#include "ui/Price.h"
#include "ui/Windows.h"

namespace korvalt {
namespace {

constexpr const char *awardButton = "ButtonShengwang", *titleButton = "ButtonJuewei",
                     *energyButton = "addEngery", *idLabel = "Label_Clone";

// The order must be that of PlayerInfoWindow::Tab, by which initPage tells the pages apart. The
// star map may be missing, and as the last one it moves no other tab.
WindowTabs tabs() {
    std::vector<std::string> captions{phrase("KV_Role"), phrase("KV_RoleSkill")};
    if (ModuleEnabled::STAR_MAP) captions.push_back(phrase("KV_Star"));
    return {std::move(captions)};
}

// The bar stops at its end while the label keeps the true numbers: 25 of 20 gives a full bar and
// "25/20". A limit of 0 also gives a full bar, and avoids a division by zero.
void showBar(const View& panel, const char* bar, const char* label, int value, int full) {
    panel.progress(bar, full > 0 ? std::min(1., static_cast<double>(value) / full) : 1);
    panel.text(label, outOf(value, full));
}

// The title must be in the phrases under the same key with "_TITLE" behind it.
void explain(const char* key) { AlertMsg->showExplanation(phrase(key), phrase(std::string(key) + "_TITLE")); }

}  // namespace

PlayerInfoWindow::PlayerInfoWindow() : BaseWindow(tabs(), phrase("KV_RoleInfo")) {
    // Gold is watched too, because the title's button is bright only if the price can be paid.
    watch({*UserData, UserData->energyChanged, ResourceData->grown}, [this] { refresh(); });
    const auto refreshSkills = [this] {
        if (skills_) skills_->refresh();
    };
    // StorageData holds the medals that a skill costs, so a new medal can free a button.
    watch({*RoleSkillData, StorageData->changed}, refreshSkills);
    const auto refreshStars = [this] {
        if (stars_) stars_->refresh();
    };
    watch({StarMapData->changed, UserData->changed, CampaignData->changed}, refreshStars);
    watch(StarMapData->drawn, [this](int star) {
        if (stars_) stars_->letChoose(star);
    });
}

void PlayerInfoWindow::initPage(View page, int tab) {
    if (tab == Skills) return void(skills_.emplace(page));
    if (tab == Stars) return void(stars_.emplace(page));

    role_ = page.fillWith("wanjia_juese");
    role_.text(idLabel, Config->uid());
    role_.onClick("TextButton_id", [this] {
        PlatformUtils->setPasteboard(role_.textOf(idLabel));
        AlertMsg->showFloatMsg(phrase("KV_COPY_UID"));
    });
    role_.onClick("btnXiangqing", [] { explain("KV_PLAYER_DESC"); });
    role_.onClick("shengwang_icon", [] { explain("KV_PRESTIGE_DESC"); });
    role_.onClick("juewei_icon", [] { open<TitleDetail>(); });
    role_.onClick(titleButton, [this] { upgradeTitle(); });
    role_.onSafeClick(awardButton, [] { open<JiaJiangWindow>(); });
    role_.onClick(energyButton, [this] { offerEnergy(*this); });
    refresh();
}

void PlayerInfoWindow::refresh() {
    // The state can change before the first tab has been made.
    if (!role_) return;
    showLord();
    showTitle();
    showPrestige();
    showEnergy();
}

void PlayerInfoWindow::showLord() {
    role_.icon("portrait", UserData->portrait());
    role_.text("txtLevel", std::to_string(UserData->level()));
    role_.text("ImageView_name/name", UserData->name());
    role_.text("txtPower", phrase("KV_Power") + " " + shortNumber(UserData->power()));
    role_.text("txtJiacheng", phrase("KV_LED_LIMIT", UserData->mostSoldiers()));
    const View exp = role_.view("jindu");
    showBar(exp, "progressBar", "textField", UserData->exp(), UserData->expNeeded());
    // Puts the word before the numbers that showBar has just written. It must come after showBar,
    // which also clears the word of the last refresh.
    exp.text("textField", phrase("KV_EXP") + " " + exp.textOf("textField"));
}

void PlayerInfoWindow::showTitle() {
    const Row title = UserData->titleRow(), next = UserData->nextTitle();
    role_.icon("juewei_icon", IconsConfig::rankBadge(UserData->title(), IconsConfig::Size::Large));
    role_.text("jueweiName", phrase(title.text("TitleName")));
    role_.text("title/Label", phrase("KV_JUEWEI_DAILY", title.integer("DailyPrestige")));
    // At the highest title there is no price to show.
    showPrice(role_.view(titleButton), next ? std::optional(priceOfTitle(next)) : std::nullopt);
    const bool free = next && UserData->orders.free();
    role_.enable(titleButton, free);
    // If level or gold is missing, the button is dull but still takes a tap, which then opens
    // TitleDetail. It is disabled only at the highest title or while the orders are not free.
    role_.get(titleButton).setBright(free && canTake(next));
}

void PlayerInfoWindow::upgradeTitle() {
    const Row next = UserData->nextTitle();
    if (!next) return;
    if (!canTake(next)) return void(open<TitleDetail>());  // it tells what is missing
    const Price price = priceOfTitle(next);
    // The price belongs to the title after the present one. The question therefore stands only as
    // long as the lord has the title that he had when it was put.
    askToPay(*this, {"KV_Title_Pay", price.amount, someOf(price.currency), phrase(next.text("TitleName"))},
             price,
             {.ok = [] { UserData->upgradeTitle(); },
              .stands = [title = UserData->title()] { return UserData->title() == title; }});
}

void PlayerInfoWindow::showPrestige() {
    const Row next = DBCManager->get("Prestige", UserData->honorLevel() + 1);
    const View bar = role_.view("shengwang_pro");
    role_.text("prestigeLevel", levelText(UserData->honorLevel()));
    // The level's text must be set first, since its width decides where the name goes.
    role_.placeBehind("shengwangName", "prestigeLevel");
    showBar(bar, "tianchong", "shuzi", UserData->honor(), next.integer("NeedMinPrestige"));
    // Replaces the numbers of showBar, which mean nothing without a next level.
    if (!next) bar.text("shuzi", phrase("KV_PRESTIGE_MAX"));
    // The words change only when today's gift has been given. An order under way turns the button
    // off but leaves its words.
    role_.text(awardButton, phrase(UserData->hasTodaysAward() ? "KV_JiaJiang_TOMORROW" : "KV_JiaJiang"));
    role_.enable(awardButton, !UserData->hasTodaysAward() && UserData->orders.free());
}

void PlayerInfoWindow::showEnergy() {
    showBar(role_.view("engeryJindu"), "progressBar", "textField", UserData->energy(), GameDataEnergy::max);
    // A full bar counts before the offer: at 20 or more the label says so, even if energy is sold.
    // Below that, the button shows if there is an offer, and otherwise the label puts the player
    // off until tomorrow.
    const bool isFull = UserData->energy() >= GameDataEnergy::max, isSold = bool(UserData->energyOffer());
    role_.show(energyButton, !isFull && isSold);
    role_.text("noEnergy", isFull ? phrase("KV_ENERGY_FULL") : isSold ? "" : phrase("KV_TOMORROW_TASK"));
    role_.enable(energyButton, UserData->orders.free());
}

const NamedWindow named("PlayerInfoWindow", opens<PlayerInfoWindow>);

}  // namespace korvalt
