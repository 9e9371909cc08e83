/*
 * Fills one offer for each tier and turns a tap on its button into an order to GeneralData. How a
 * recruit is paid is not stored: payment works it out from the present state, both when refresh
 * paints the buttons and when recruit handles a tap. The constructor sets what stays the same, and
 * refresh repaints the rest whenever generals or storage change, and on a short clock.
 */
#include "game/general/RecruitPanel.h"

#include <algorithm>
#include <string>

#include "base/DBCManager.h"
#include "base/Format.h"
#include "base/IconsConfig.h"
#include "base/ServerTimeData.h"
#include "engine/Button.h"
#include "game/general/ExchangePanel.h"
#include "state/StorageData.h"
#include "state/UserData.h"
#include "ui/AlertMsg.h"
#include "ui/Player.h"
#include "ui/Price.h"

namespace korvalt {
namespace {

using Payment = GeneralModel::Payment;

constexpr const char* recruitButton = "btnZhaomu";

// Often enough for the seconds to pass evenly on the screen.
constexpr float countEvery = 0.25f;
constexpr int neverFound = 70;  // opacity of a quality that this tier never finds

Row rowOf(int tier) { return DBCManager->get("Recruit", tier); }
int cards(int tier) { return StorageData->count(rowOf(tier).integer("PropID")); }
std::string nameOfCard(int tier) { return phrase("KV_RECR_CARD_" + std::to_string(tier)); }
std::string item(int tier) { return "item" + std::to_string(tier); }

}  // namespace

RecruitPanel::RecruitPanel(const View& page) : View(page.fillWith("jianzhu_jgzhaomu")) {
    onClick("btnExchange", [] { ExchangePanel::create(); });
    for (int tier = 1; tier <= GeneralModel::tiers; ++tier) {
        const Row row = rowOf(tier);
        const View offer = view(item(tier)).fillWith("recruit_tier");
        offer.text("lblDesc", nameOfCard(tier));
        offer.icon("card", IconsConfig::prop(DBCManager->get("Prop", row.integer("PropID")).text("Icon")));
        // The loop variable is a std::string so that the names can be joined with +, as in
        // "ChanceS" and "qualityS".
        for (const std::string quality : {"C", "B", "A", "S"})
            if (row.integer("Chance" + quality) == 0) offer.get("quality" + quality).setOpacity(neverFound);
        offer.onClick(recruitButton, [this, tier] { recruit(tier); });
    }
    watch(*GeneralData, [this] { refresh(); });
    watch(StorageData->changed, [this] { refresh(); });
    // The waiting time runs down without any change of state, so the two watchers alone would
    // leave it standing.
    root().everySeen([this] { refresh(); }, countEvery);
    refresh();
}

// The order of the tests is the rule: a free turn goes before a card, a card before gems. Gems is
// also the answer for a player who has too few of them.
Payment RecruitPanel::payment(int tier) {
    return GeneralData->freeRecruits(tier) > 0 ? Payment::Free
           : cards(tier) > 0                   ? Payment::Card
                                               : Payment::Gems;
}

void RecruitPanel::refresh() {
    text("lblGenSoulCount", phrase("KV_OWN_GEN_SOUL_COUNT", GeneralData->souls()));
    // Relies on Free being less than Card, and Card less than Gems. Only a strictly cheaper tier
    // takes over, so on a tie the lowest keeps the primary button: Card, Free gives tier 2, but
    // Card, Card stays at tier 1.
    int cheapest = 1;
    for (int tier = 2; tier <= GeneralModel::tiers; ++tier)
        if (payment(tier) < payment(cheapest)) cheapest = tier;
    for (int tier = 1; tier <= GeneralModel::tiers; ++tier) {
        const View offer = view(item(tier));
        offer.get<engine::Button>(recruitButton).setSkin(tier == cheapest ? "btn_primary" : "btn_secondary");
        const Payment payment = RecruitPanel::payment(tier);
        const int wait = ServerTimeData->secondsUntil(GeneralData->nextFreeRecruit(tier));
        offer.text("lblFreeCount", phrase("KV_FREE_ZM_COUNT", GeneralData->freeRecruits(tier),
                                          rowOf(tier).integer("FreeLimit")));
        offer.show("btmPanel", wait > 0);
        offer.text("lblRemainTime", durationText(wait));
        offer.centre("btmPanel");
        offer.text("lblCardCount", std::to_string(cards(tier)));
        offer.text(recruitButton, phrase(payment == Payment::Free ? "KV_FREE_Recruit" : "KV_Recruit"));
        showPrice(offer.view(recruitButton),
                  payment == Payment::Gems
                      ? std::optional(Price{Currency::Gem, rowOf(tier).number("GemPrice")})
                      : std::nullopt);
        // One condition for all tiers: while it fails, no offer can be tapped.
        offer.enable(recruitButton, GeneralData->orders.free());
    }
}

void RecruitPanel::recruit(int tier) {
    if (GeneralData->count() >= UserData->mostGenerals()) return AlertMsg->showFloatMsg(phrase("ERROR_6006"));
    // Fixed at the tap: the order carries this payment, and stands compares it with the present
    // one. If a turn becomes free while the player is being asked for gems, stands answers false.
    const Payment payment = RecruitPanel::payment(tier);
    const auto send = [tier, payment] { GeneralData->recruit(tier, payment); };
    if (payment == Payment::Free) return send();
    // The same button may have been free a moment ago, so the player must confirm a card or gems.
    const auto stands = [=] { return RecruitPanel::payment(tier) == payment; };
    if (payment == Payment::Card)
        return ask({"KV_Recruit_Card", cards(tier), nameOfCard(tier)}, {.ok = send, .stands = stands});
    const double price = rowOf(tier).number("GemPrice");
    askToPay(*this, {"KV_Recruit_Gems", price}, {Currency::Gem, price}, {.ok = send, .stands = stands});
}

}  // namespace korvalt
