/*
 * Lists the wounded by kind and sends the healing of one kind or of all. The buttons and heal both
 * take their prices from priceOf, so the price shown and the price checked follow one rule. Gold
 * is spent at once if there is enough, while gems are asked about first.
 */
#include "game/army/HealPanel.h"

#include <array>
#include <cmath>
#include <string>

#include "base/DBCManager.h"
#include "base/IconsConfig.h"
#include "base/Sound.h"
#include "state/SoilderData.h"
#include "ui/AlertMsg.h"
#include "ui/Price.h"

namespace korvalt {
namespace {

constexpr const char* rowButton = "btnHeal";
// The buttons that heal all kinds at once.
constexpr std::array allButtons{std::pair("healByGoldBtn", Currency::Gold),
                                std::pair("healByCoinBtn", Currency::Gem)};

// The price in gems is rounded up for each kind.
template <class Wounded>
Price priceOf(const Wounded& wounded, Currency currency) {
    // Kinds that come to 0.3 and 0.4 gems cost 1 + 1 = 2, not 1. Gold is added as it is: 7 at 8
    // gold and 12 at 16 make 56 + 192 = 248.
    Price price{currency};
    for (const auto& [soldier, number] : wounded) {
        const Row row = DBCManager->get("Soilder", soldier);
        price.amount += currency == Currency::Gold ? row.number("HealCost") * number
                                                   : std::ceil(row.number("HealCostGem") * number);
    }
    return price;
}

}  // namespace

HealPanel::HealPanel(const View& page)
    : View(page.fillWith("jianzhu_jiaotangzhiliao_1")),
      rows_(view("ScrollView_zhiliao"), "d_zhiliao_jiaotang") {
    rows_.whenEmpty(phrase("KV_CHURCH_EMPTY_TIP"));
    for (const auto& [button, currency] : allButtons)
        onClick(button, [this, currency = currency] {
            // Read at the tap, so that it covers all who are wounded by then.
            const auto& hurt = SoilderData->hurt();
            heal({hurt.begin(), hurt.end()}, currency);
        });
    watch(*SoilderData, [this] { refresh(); });
    refresh();
}

void HealPanel::refresh() {
    const auto& hurt = SoilderData->hurt();
    // While a request is on its way, no button here can start another.
    const bool free = SoilderData->orders.free();
    rows_.show({hurt.begin(), hurt.end()}, [this, free](ListRow row, const Wounded& wounded) {
        const Row soldier = DBCManager->get("Soilder", wounded.first);
        row.icon("icon", IconsConfig::soldier(soldier.text("Icon")));
        row.text("name", phrase(soldier.text("Name")));
        row.text("count", phrase("KV_Wounded_Soldier_COUNT") + std::to_string(wounded.second));
        showPrice(row.view(rowButton), priceOf(std::vector{wounded}, Currency::Gold));
        row.enable(rowButton, free);
        row.onClick(rowButton, [this, wounded] { heal({wounded}, Currency::Gold); });
    });
    for (const auto& [button, currency] : allButtons) {
        showPrice(view(button), priceOf(hurt, currency));
        enable(button, free && !hurt.empty());
    }
}

void HealPanel::heal(const std::vector<Wounded>& wounded, Currency currency) {
    const Price price = priceOf(wounded, currency);
    std::vector<int> kinds;
    for (const auto& [soldier, number] : wounded) kinds.push_back(soldier);
    // Holds its own copy of the kinds, since the question about gems is answered after heal has
    // returned.
    const auto send = [kinds, withGems = currency == Currency::Gem] {
        if (SoilderData->heal(kinds, withGems)) playEffect("sound/22.mp3");
    };
    if (currency == Currency::Gold) {
        if (canPay(price)) send();
        return;
    }
    // Only the button for all kinds takes gems, so the price can be compared with that of everyone
    // wounded now. If one more kind raises it from 2 to 3, the question no longer stands.
    askToPay(*this, {"KV_HEAL_GEMS", price.amount}, price,
             {.ok = send, .stands = [price] {
                  return priceOf(SoilderData->hurt(), Currency::Gem).amount == price.amount;
              }});
}

}  // namespace korvalt
