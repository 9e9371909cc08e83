/*
 * Compares a price or a VIP level with the player's state and opens a box when it falls short. The
 * ways to ask for a payment all end in the askToPay() that takes a function for the price, and
 * that one relies on canPay(). A lack of gems or of VIP level goes through offerGems(), whose box
 * leads to the charge window.
 */
#include "ui/Player.h"

#include "ui/AlertMsg.h"
#include "ui/Windows.h"

namespace korvalt {

void offerGems(BoxText text) {
    AlertMsg->showDialog(std::move(text),
                         {.okText = phrase("KV_Charge"), .ok = [] { openWindow("ChargeWindow"); }});
}

void askToPay(const View& window, BoxText question, std::function<Price()> price, AlertOptions options) {
    if (!canPay(price())) return;
    // The caller's `ok` moves into the new one, which works the price out again: if it rose from
    // 50 to 80 while the box was open, 80 must be affordable before `ok` runs.
    options.ok = [price, ok = std::move(options.ok)] {
        if (canPay(price())) ok();
    };
    window.ask(std::move(question), std::move(options));
}

void askToPay(const View& window, BoxText question, Price price, AlertOptions options) {
    askToPay(
        window, std::move(question), [price] { return price; }, std::move(options));
}

void askForGems(const View& window, BoxText question, std::function<int()> gems, AlertOptions options) {
    const auto price = [gems = std::move(gems)] { return Price{Currency::Gem, static_cast<double>(gems())}; };
    askToPay(window, std::move(question), price, std::move(options));
}

bool canPay(const Price& price) {
    if (Player->hasEnoughMoney(price.currency, price.amount)) return true;
    const BoxText message{"KV_Not_Enough_Money", currencyName(price.currency), price.amount,
                          someOf(price.currency), Player->money(price.currency)};
    if (price.currency == Currency::Gem)
        offerGems(message);
    else
        AlertMsg->showDialog(message);
    return false;
}

bool checkVipLevel(int level) {
    if (Player->vipLevel() >= level) return true;
    offerGems({"KV_VIP_NEEDED", level, Player->vipLevel()});
    return false;
}

}  // namespace korvalt
