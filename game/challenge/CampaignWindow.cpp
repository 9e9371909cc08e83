/*
 * Shows the campaign as a strip of chapters above one list, whose lines are the chapter's story,
 * its fights, the details of at most one open fight, and the reward. refresh() rebuilds the lines
 * from the model and from shown_ and opened_, and reveal() then scrolls by looking through those
 * same lines, so it has to run after refresh(). News from the model goes through catchUp(), which
 * waits for a running battle and compares the model with what the player was last shown, to decide
 * whether to scroll and to play the chapter's ending.
 */
#include "game/challenge/CampaignWindow.h"

#include <algorithm>
#include <utility>

#include "base/DBCManager.h"
#include "base/IconsConfig.h"
#include "base/LocalStore.h"
#include "engine/Button.h"
#include "game/battle/SceneBattle.h"
#include "game/challenge/CampaignData.h"
#include "game/challenge/Story.h"
#include "game/march/Army2War.h"
#include "state/BattleData.h"
#include "state/EnergyOffer.h"
#include "state/UserData.h"
#include "ui/EffectFactory.h"
#include "ui/Rewards.h"
#include "ui/Windows.h"

namespace korvalt {
namespace {

constexpr const char *fightButton = "kaizhananniu_Clone", *claimButton = "lingqujiangli",
                     *openingButton = "shoujuqing_Clone", *endingButton = "weijuqing_Clone";
// The body of a fight's row: an ordinary one, a boss, a great boss.
constexpr const char* bodies[] = {"ImageView", "boss", "daboss"};
constexpr float aboveStars = 27;  // from the middle of a row to its name
constexpr float glide = 0.3f;

std::string image(const std::string& name) { return "ui/image/juqingrenwu/" + name + ".png"; }

// With the experience that the general gains.
std::vector<Reward> rewardsOfFight(const Row& fight) {
    auto rewards = rewardsOf(fight);
    // The experience goes second, behind the first reward, or first when the fight has no other:
    // the smaller of 1 and the size is a valid position even in an empty list.
    if (const double exp = fight.number("RewardExp"); exp > 0)
        rewards.insert(rewards.begin() + std::min<std::ptrdiff_t>(1, std::ssize(rewards)),
                       {RewardType::GeneralExp, "", exp});
    return rewards;
}

int enemiesIn(const Row& fight) {
    // The army's row has six places, each with its own number of soldiers; their sum is what the
    // player reads in the details.
    const Row army = DBCManager->get("FightPointNPC", fight.integer("Monster"));
    int soldiers = 0;
    for (const char* place : {"0", "1", "2", "3", "4", "5"})
        soldiers += army.integer(std::string("MonsterNum") + place);
    return soldiers;
}

int wonIn(const std::vector<Row>& fights) {
    return static_cast<int>(std::ranges::count_if(
        fights, [](const Row& fight) { return CampaignData->isFightWon(fight.integer("Id")); }));
}

}  // namespace

CampaignWindow::CampaignWindow() : BaseWindow(WindowTabs(), phrase("KV_JUQINGRENWU")) {}

void CampaignWindow::initPage(View page, int) {
    const View content = page.fillWith("task_UI");
    titles_ = List<int>(content.view("chaperScrView"), "renwu_title", {.gap = 0, .sideways = true});
    chapter_ = List<Line>(content.view("contentView"),
                          [](const Line& line) {
                              // Indexed by Line::Kind, so the order here must follow that enum:
                              // Detail is 2 and gets renwu_mingxi_putong.
                              constexpr const char* layouts[] = {"renwu_chaperdescribe", "renwu_fightPoint",
                                                                 "renwu_mingxi_putong", "renwu_chaperAward"};
                              return layouts[line.kind];
                          },
                          {.moves = true});
    content.onSafeClick("continueFightBtn", [this] {
        if (Config->guideStep) return;
        showChapter(CampaignData->currentChapter());
        pointAtNextFight();
    });
    // These signals can mean a finished fight, so they go through catchUp(), which may hold the
    // news back. The ones below it, for reward orders and energy, only need the rows filled again.
    watch({CampaignData->changed, BattleData->orders.changed}, [this] { catchUp(); });
    watch({CampaignData->orders.changed, UserData->energyChanged}, [this] { refresh(); });
    watch(Config->dispather, updateFightInformation, [this] { catchUp(); });
    // Comes last because it fills and scrolls the two lists made above. It plays no story; that is
    // left to openedCallback().
    turnToChapter(CampaignData->currentChapter());
}

void CampaignWindow::openedCallback() {
    if (Config->guideStep) chapter_.setScrollEnabled(false);
    playOpening();
}

void CampaignWindow::showChapter(int chapter) {
    turnToChapter(chapter);
    playOpening();
}

void CampaignWindow::turnToChapter(int chapter) {
    shown_ = chapter;
    // The model's present state counts as shown from here on. Otherwise catchUp() would take a
    // chapter that was won long ago for one just won, and play its ending.
    nextFight_ = CampaignData->nextFight();
    isComplete_ = CampaignData->isChapterWon(chapter);
    // Details open by themselves only in the chapter where the player goes on, and not during the
    // guide. When all is won, nextFight_ has no row in the table, so no details appear and
    // reveal() looks for the reward instead.
    opened_ = chapter == CampaignData->currentChapter() && !Config->guideStep ? nextFight_ : 0;
    refresh();
    reveal(0);
    // Table rows count from 0 and list rows from 1, so the chapter with index 0 is row 1.
    titles_.reveal(static_cast<int>(DBCManager->get("Chapter", chapter).index()) + 1);
}

void CampaignWindow::playOpening() const {
    // The chapter's id is part of the key, so each chapter has a first time of its own.
    if (isFirstTime("CampaignWindow" + std::to_string(shown_))) playStory(shown_, StoryPart::Opening);
}

void CampaignWindow::catchUp() {
    // While a battle is being played, or its answer hasn't come, the player mustn't see the result yet.
    if (DialogManager->find<SceneBattle>() || !BattleData->orders.free()) return;
    const int next = CampaignData->nextFight();
    // std::exchange() compares and stores in one step, so a second call without news neither
    // scrolls nor plays anything. Returning early above leaves both old values alone, and the
    // change is still found later.
    const bool moved = next != std::exchange(nextFight_, next);
    const bool isComplete = CampaignData->isChapterWon(shown_);
    const bool fell = isComplete && !std::exchange(isComplete_, isComplete);
    // Winning 110009 makes 110100 the next fight and completes chapter 1100. The details then
    // close, so that reveal() goes to the reward; a win in the middle of a chapter opens the
    // following fight instead.
    if (moved) opened_ = fell ? 0 : next;
    refresh();
    if (moved) reveal(glide);
    if (fell) playStory(shown_, StoryPart::Ending);
}

void CampaignWindow::refresh() {
    showTitles();
    // Once all fights are won, the next id lies beyond the table and the button has nowhere to
    // lead, so it is hidden.
    show("continueFightBtn", bool(DBCManager->get("FightPoint", CampaignData->nextFight())));
    lines_ = {{Line::About}};
    for (const Row& fight : fightsOf(shown_)) {
        const int id = fight.integer("Id");
        lines_.push_back({Line::Fight, id});
        if (id == opened_) lines_.push_back({Line::Detail, id});
    }
    lines_.push_back({Line::Reward});
    chapter_.show(
        lines_,
        [this](const ListRow& row, const Line& line) {
            if (line.kind == Line::About)
                row.text("TextArea_Clone", phrase("mon_c" + std::to_string(shown_)));
            if (line.kind == Line::Fight) fillFight(row, line.id);
            if (line.kind == Line::Detail) fillDetail(row, line.id);
            if (line.kind == Line::Reward) fillReward(row);
        },
        shown_);
}

// Scrolls to where the player goes on: to the open fight and its name, or to the reward of a chapter that is
// won.
void CampaignWindow::reveal(float seconds) const {
    // A line qualifies by what is open: with a real fight in opened_ only its details count,
    // otherwise only a reward that can be taken now. When neither is there, the list stays where
    // it is.
    const auto isNext = [this](const Line& line) {
        return DBCManager->get("FightPoint", opened_)
                   ? line.kind == Line::Detail
                   : line.kind == Line::Reward && CampaignData->canTakeReward(shown_);
    };
    const auto next = std::ranges::find_if(lines_, isNext);
    if (next == lines_.end()) return;
    const int number = static_cast<int>(next - lines_.begin()) + 1;
    chapter_.reveal(number, seconds, next->kind == Line::Detail ? number - 1 : number);
}

// When the next fight was in sight already, nothing scrolls. The effect shows the player that his tap was
// heard.
void CampaignWindow::pointAtNextFight() const {
    const auto next = std::ranges::find_if(lines_, [](const Line& line) {
        return line.kind == Line::Fight && line.id == CampaignData->nextFight();
    });
    if (next == lines_.end()) return;
    const ListRow row = chapter_.row(static_cast<int>(next - lines_.begin()) + 1);
    if (row) EffectFactory::zoomIn(row.root());
}

void CampaignWindow::showTitles() {
    const int current = CampaignData->currentChapter();
    std::vector<int> chapters;
    for (const Row chapter : DBCManager->getAll("Chapter")) chapters.push_back(chapter.integer("Id"));
    titles_.show(std::move(chapters), [this, current](const ListRow& row, int chapter) {
        const std::string state = chapter < current    ? "zhangjieyiwancheng"
                                  : chapter == current ? "zhangjiegongluezhong"
                                                       : "zhangjieweijiesuo";
        // The shown chapter has a picture of its own, marked by the added 0, unless it is still
        // locked.
        row.icon("ImageView", image(state + (chapter == shown_ && chapter <= current ? "0" : "")));
        row.text("chaperTitle_Clone", phrase(DBCManager->get("Chapter", chapter).text("Name")));
        row.textColor("chaperTitle_Clone", chapter < current    ? "paper50"
                                           : chapter == current ? "ink900"
                                                                : "ink200");
        const auto fights = fightsOf(chapter);
        const int won = wonIn(fights);
        row.show("zhangjiejindutiao_Clone", won > 0);
        // The cast keeps the fraction: 6 won fights of 10 give 0.6, where whole numbers would give
        // 0.
        row.progress("zhangjiejindutiao_Clone", won / static_cast<double>(fights.size()));
        row.onClick("ImageView", [this, chapter] { showChapter(chapter); });
        row.get("ImageView").setTouchable(chapter <= current);  // after onClick(), which makes it touchable
    });
}

void CampaignWindow::fillFight(const ListRow& row, int id) {
    const Row fight = DBCManager->get("FightPoint", id);
    const bool isOpen = id <= CampaignData->nextFight();
    for (int style = 1; style <= static_cast<int>(std::size(bodies)); ++style) {
        const char* body = bodies[style - 1];
        // PonitStyle counts from 1, so 2 shows the boss. The loop sets up all three bodies, which
        // also hides the ones that don't fit.
        row.show(body, style == fight.integer("PonitStyle"));
        row.onClick(body, [this, id] {
            if (Config->guideStep) return;
            // Only one fight is open at a time: a tap on the open one closes it, a tap on another
            // moves the details there.
            opened_ = opened_ == id ? 0 : id;
            refresh();
            reveal(glide);
        });
        row.get(body).setTouchable(isOpen);  // after onClick() here, too
    }
    row.text("Label_Clone", phrase(fight.text("Name")));
    row.textColor("Label_Clone", isOpen ? "ink800" : "ink400");
    row.get("touxiangtu_Clone").setOpacity(isOpen ? 255 : 110);
    row.icon("touxiangtu_Clone", IconsConfig::portrait(fight.text("Image")));
    const bool fought = CampaignData->hasFought(id);
    for (int star = 1; star <= CampaignModel::mostStars; ++star) {
        const std::string name = "xing" + std::to_string(star);
        // Visibility still tells how the row was filled last time, so it must be read before
        // show() changes it. Stars that were hidden and are now lit zoom in, but not in a row that
        // is itself new, where earlier stars would look freshly won.
        const bool isLit = star <= CampaignData->stars(id), isNew = fought && !row.get(name).visible();
        row.show(name, fought);
        row.icon(name, image(isLit ? "star1" : "star1_2"));
        if (isNew && isLit && !row.isNew) EffectFactory::zoomIn(row.get(name));
    }
    Widget& name = row.get("Label_Clone");
    const float middle = row.root().size().height / 2;
    // The name sits in the middle until there are stars: in a row 100 high it moves from 50 to 77.
    name.setPosition({name.position().x, fought ? middle + aboveStars : middle});
    row.get<engine::Button>(fightButton)
        .setSkin(id == CampaignData->nextFight() ? "btn_primary" : "btn_secondary");
    row.enable(fightButton, isOpen);
    row.effect(fightButton, Effect::Reward, id == CampaignData->nextFight() && !Config->guideStep);
    row.onSafeClick(fightButton, [this, id, energy = fight.integer("NeedEnergy")] {
        // The price is fixed when the row is filled, but the player's energy is read at the tap.
        // With 1 energy and a price of 2, the offer comes instead of the army window.
        if (UserData->energy() < energy) return offerEnergy(*this);
        Army2War::create({.kind = WarTarget::Campaign, .fightPoint = id});
    });
}

void CampaignWindow::fillDetail(const ListRow& row, int id) const {
    const Row fight = DBCManager->get("FightPoint", id);
    row.text("miaoshu", phrase("KV_FIGHT_WAITS", phrase(fight.text("Story")), enemiesIn(fight)));
    row.growWith("miaoshu");
    const int energy = fight.integer("NeedEnergy");
    row.text("tilishuzi_Clone", phrase("KV_ENERGY_NEEDED", energy, UserData->energy()));
    row.textColor("tilishuzi_Clone", UserData->energy() < energy ? "rose700" : "ink900");
    showRewards(row.view("jianglixiangxi"), rewardsOfFight(fight));
    const Row soldier = DBCManager->get("Soilder", fight.number("SuggestSoilderID"));
    // The advice is optional. It is shown or hidden on each fill, because a row may have been
    // filled for another fight before.
    row.show("tuijianbing", bool(soldier));
    if (!soldier) return;
    row.icon("bingzhong_icon", IconsConfig::soldier(soldier.text("icon_small"), IconsConfig::Size::Small));
    row.text("bingzhong_zi", phrase(soldier.text("Name")));
}

void CampaignWindow::fillReward(const ListRow& row) const {
    // While the request for this chapter is under way, the button is disabled. The signal of the
    // orders brings a refresh, so it follows the request's state.
    const bool canTake = CampaignData->canTakeReward(shown_) && CampaignData->orders.free(shown_);
    row.enable(claimButton, canTake);
    row.effect(claimButton, Effect::Reward, canTake);
    row.show(claimButton, !CampaignData->hasTakenReward(shown_));
    showCollected(row, claimButton, CampaignData->hasTakenReward(shown_));
    // The chapter is copied into the handler, so a tap asks for the one this row was filled with,
    // whatever shown_ holds by then.
    row.onClick(claimButton, [chapter = shown_] { CampaignData->takeReward(chapter); });
    row.onClick(openingButton, [chapter = shown_] { playStory(chapter, StoryPart::Opening); });
    row.enable(endingButton, !Story::lines(shown_, StoryPart::Ending).empty());
    row.onClick(endingButton, [chapter = shown_] { playStory(chapter, StoryPart::Ending); });
    showRewards(row, rewardsOf(DBCManager->get("Chapter", shown_)));
}

// The table of challenges in FuBenWindow.cpp opens the window by this name, so the two must stay
// equal.
const NamedWindow named("CampaignWindow", opens<CampaignWindow>);

}  // namespace korvalt
