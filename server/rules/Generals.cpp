/*
 * Keeps the tavern where a player recruits generals, and the ways to dismiss and teach them. A
 * recruit request passes the check for room, the payment, the draw and the admission, in that
 * order. What the tavern remembers lies in `refresh` and in `recruits`, which hold lists with one
 * entry for each tier; tier 1 has index 0. giveGeneral shares the check and the admission, but
 * neither charges nor draws. Souls are the `sprite` number of the tavern, and gainSouls changes
 * them both ways.
 */
#include "server/rules/Generals.h"

#include <algorithm>
#include <vector>

#include "base/GameData.h"
#include "server/Chance.h"
#include "server/Lists.h"
#include "server/Tables.h"
#include "server/rules/Affairs.h"
#include "server/rules/Chat.h"
#include "server/rules/Items.h"
#include "server/rules/Leadership.h"
#include "server/rules/Lord.h"
#include "server/rules/activities/FirstGeneral.h"

namespace korvalt::server {

namespace {

using pb::SceGeneralRecruit;
using pb::SseGeneral;

constexpr int tiers = 3;
constexpr int firstGeneral = 40001, firstName = 20003;  // Will Tanner, who is there from the start
constexpr int firstOfInn = 20004;                       // Emmet Harrow, whom the guide recruits
constexpr int lessonItem = 21;

Row recruitRow(int tier) { return tables().get("Recruit", tier); }

// The id is set after the copy, because newGeneral leaves it 0 and the assignment would overwrite
// an earlier one. The reference points into the player's own list, so the caller may still change
// the general, as open does with the name.
SseGeneral::General& join(Player& player, int type) {
    SseGeneral::General& general = *player.mutable_general()->add_general();
    general = newGeneral(type);
    general.set_id(newId(player));
    return general;
}

void open(Player& player, SseGeneral& tavern) {
    for (int tier = 1; tier <= tiers; ++tier) {
        const Row row = recruitRow(tier);
        tavern.mutable_refresh()->add_starttime(player.now());
        // The top tier starts with no free recruit. One can come there later only if its
        // "FreeLimit" is above 0.
        tavern.mutable_refresh()->add_freenum(tier < tiers ? row.integer("FreeLimit") : 0);
        tavern.mutable_refresh()->add_filltime(row.integer("FillSec"));
        player.add_recruits(0);
    }
    tavern.mutable_refresh()->set_sprite(0);
    join(player, firstGeneral).set_nameid(firstName);
}

// The lists of the tavern must have an entry for each tier.
void mend(Player& player) {
    SseGeneral::Refresh& refresh = *player.mutable_general()->mutable_refresh();
    // Resize keeps the entries that exist, adds missing ones with the given value and cuts off
    // surplus ones. A tier that is new to the player thus starts counting now, with no free
    // recruit.
    refresh.mutable_starttime()->Resize(tiers, player.now());
    refresh.mutable_freenum()->Resize(tiers, 0);
    // The fill times are built anew, not just resized, so that they follow the tables.
    refresh.clear_filltime();
    for (int tier = 1; tier <= tiers; ++tier) refresh.add_filltime(recruitRow(tier).integer("FillSec"));
    player.mutable_recruits()->Resize(tiers, 0);
}

void payWithFree(Player& player, int tier) {
    SseGeneral::Refresh& refresh = *player.mutable_general()->mutable_refresh();
    const int i = tier - 1, limit = recruitRow(tier).integer("FreeLimit");
    // Free recruits are not counted as time goes by, but worked out when one is asked for. With a
    // fill time of 100, a start at 0 and none left, at 250 two have come. One is spent, and the
    // start moves to 200, so the 50 seconds already waited still count. If the limit is 2, the
    // stock is full instead and the start becomes 250. The fill time is a divisor and must not be
    // 0.
    const int come = (player.now() - refresh.starttime(i)) / refresh.filltime(i);
    const int free = std::min(limit, refresh.freenum(i) + come);
    require(free > 0, Refusal::Impossible);
    // While all free recruits are there, no time counts towards the next one.
    refresh.set_starttime(i,
                          free == limit ? player.now() : refresh.starttime(i) + come * refresh.filltime(i));
    refresh.set_freenum(i, free - 1);
}

void pay(Player& player, SceGeneralRecruit::Type type, int tier) {
    switch (type) {
        case SceGeneralRecruit::Free:
            return payWithFree(player, tier);
        case SceGeneralRecruit::Prop:
            return takeItem(player, recruitRow(tier).integer("PropID"));
        case SceGeneralRecruit::Gem:
            return payGems(player, recruitRow(tier).integer("GemPrice"));
        case SceGeneralRecruit::Sprite:
            // The souls go first and the check follows, so this case relies on a refused request
            // leaving the player unchanged.
            gainSouls(player, -GameDataGeneral::recruitsprite);
            require(player.general().refresh().sprite() >= 0, Refusal::Impossible);
    }
}

int drawGeneral(Player& player, int tier) {
    // The number includes this recruit. With a "SureS" of 10, the 10th, 20th and 30th of the tier
    // are S without a roll; with 0 none is sure.
    const int number = player.recruits(tier - 1) + 1;
    player.set_recruits(tier - 1, number);
    if (tier == 2 && number == 1) return firstOfInn;
    const Row row = recruitRow(tier);
    std::string quality = "S";
    if (const int sure = row.integer("SureS"); sure == 0 || number % sure != 0) {
        // Each chance is taken off the roll until it falls below 0. With chances of 50, 30, 15 and
        // 5, a roll of 60 leaves 10 after C and -20 after B, so it is a B. If the chances add up
        // to less than the roll, S remains, being the last letter tried.
        int chance = roll(player, 100);
        for (const char* letter : {"C", "B", "A", "S"}) {
            quality = letter;
            if ((chance -= row.integer("Chance" + quality)) < 0) break;
        }
    }
    return pick(player, generalsOf(quality));
}

// Another S general of the same kind makes the first one better.
SseGeneral::General& admit(Player& player, int type) {
    const Row row = tables().get("General", type);
    auto& generals = *player.mutable_general()->mutable_general();
    const auto twin =
        std::ranges::find_if(generals, [&](const auto& general) { return general.typeid_() == type; });
    if (row.text("Quality") != "S" || twin == generals.end()) return join(player, type);
    // The row is that of the next star. If it needs 2 to combine, the first double sets `scombine`
    // to 1, and the second raises `slevel` and starts again from 0. After the last star there is
    // no row, and `scombine` just goes on counting.
    const Row next = tables().get("GeneralUpgrade", twin->slevel() + 1);
    twin->set_scombine(twin->scombine() + 1);
    if (next && twin->scombine() >= next.integer("CombineNeed")) {
        twin->set_slevel(twin->slevel() + 1);
        twin->set_scombine(0);
    }
    return *twin;
}

void requireRoom(const Player& player) {
    const int most = tables().get("PersonalLevel", player.user().level()).integer("MaxGenaral");
    require(player.general().general_size() < most, Refusal::Generals);
}

void recruit(Player& player, const SceGeneralRecruit& request, pb::SseGeneralRecruit& answer) {
    // Room is needed even if the draw then brings a double that takes none, because the check
    // comes before anything is paid or drawn.
    requireRoom(player);
    // Souls buy from the top tier whatever position the request names.
    const int tier = request.type() == SceGeneralRecruit::Sprite ? tiers : request.position() + 1;
    pay(player, request.type(), tier);
    const SseGeneral::General& general = admit(player, drawGeneral(player, tier));
    if (tier == tiers) earnFirstGeneral(player);
    countDeed(player, Deed::Recruiting);
    answer.set_typeid_(general.typeid_());
    answer.set_nameid(general.nameid());
    answer.set_slevel(general.slevel());
    answer.set_scombine(general.scombine());
    // This looks at the kind alone, so a double that merely improved an older general is
    // proclaimed too.
    if (tables().get("General", general.typeid_()).text("Quality") == "S")
        proclaim(player, "KV_Chat_Great_General",
                 tables().get("GeneralName", general.nameid()).text("EngName"));
}

void dismiss(Player& player, const pb::SceGeneralFree& request) {
    auto* generals = player.mutable_general()->mutable_general();
    for (const int id : request.id()) {
        const auto* general = find(generals, id);
        // A general with a march can't be dismissed. An id that is listed twice is refused as
        // well, since the first pass has removed him.
        require(general && general->marchid() == 0, Refusal::Impossible);
        gainSouls(player, tables().get("General", general->typeid_()).integer("JiangHun"));
        // Equipment knows its wearer by id. It must be released, or it would still count as worn
        // by someone who is gone.
        for (auto& item : *player.mutable_equipment()->mutable_equipment())
            if (item.generalid() == id) item.set_generalid(0);
        remove(generals, id);
    }
}

void teach(Player& player, const pb::SceGeneralUseExpProp& request) {
    const Row item = tables().get("Prop", request.propindex());
    auto* general = find(player.mutable_general()->mutable_general(), request.generalid());
    require(general && item.integer("type") == lessonItem, Refusal::Impossible);
    // Checked before the payment, so that nobody pays for a lesson at the last level.
    require(bool(tables().get("GeneralExp", general->level() + 1)), Refusal::LastLevel);
    if (request.buy())
        payPrice(player, item);
    else
        takeItem(player, request.propindex());
    learn(*general, item.integer("Param0"));
}

}  // namespace

void addGeneralRules(Rules& rules) {
    rules.begin(open);
    rules.mend(mend);
    rules.on(recruit);
    rules.on(dismiss);
    rules.on(teach);
}

// Leaves `recruits` alone, so a general given here doesn't bring the next sure S closer.
void giveGeneral(Player& player, int type) {
    requireRoom(player);
    admit(player, type);
}

std::vector<int> generalsOf(const std::string& quality) {
    std::vector<int> kinds;
    for (const Row general : tables().getAll("General"))
        if (general.text("Quality") == quality) kinds.push_back(general.integer("Id"));
    return kinds;
}

SseGeneral::General newGeneral(int type) {
    SseGeneral::General general;
    general.set_id(0);
    general.set_typeid_(type);
    general.set_nameid(tables().get("General", type).integer("NameId"));
    general.set_exp(0);
    general.set_level(1);
    general.set_marchid(0);
    general.set_slevel(0);
    general.set_scombine(0);
    return general;
}

// A negative number spends souls. Nothing here stops the total from falling below 0; whoever
// spends must check it.
void gainSouls(Player& player, int souls) {
    SseGeneral::Refresh& refresh = *player.mutable_general()->mutable_refresh();
    refresh.set_sprite(refresh.sprite() + souls);
}

}  // namespace korvalt::server
