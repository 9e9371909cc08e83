/*
 * Shows what can be dug up and runs the digs. A paid dig first asks for consent to its price; the
 * answer arrives through the signal found, and reveal() opens the chest. If the player wants to
 * dig again from there, digAgain() notes the kind in next_ and closes the chest, and the closing
 * callback sends the next dig. That way one show has ended before the next dig begins.
 */
#include <optional>
#include <string>
#include <vector>

#include "base/DBCManager.h"
#include "game/activity/ActivityData.h"
#include "game/activity/DrawWindow.h"
#include "game/activity/TreasureDig/FindFortuneModel.h"
#include "game/reward/OpenedChest.h"
#include "game/reward/PrizeList.h"
#include "ui/Player.h"
#include "ui/Price.h"
#include "ui/Windows.h"

namespace korvalt {
namespace {

using Dig = pb::SceActivityFindFortuneDig;
constexpr size_t onBoard = 11;  // the others are resources, behind one picture

std::vector<Reward> prizes() {
    std::vector<Reward> prizes;
    // Takes the first reward of each row, so each row must have at least one.
    for (const Row row : DBCManager->getAll("ActivityFindFortune")) prizes.push_back(rewardsOf(row).front());
    return prizes;
}

}  // namespace

// What can be dug up, and three ways to dig.
class FindFortune : public DrawWindow {
public:
    FindFortune();

private:
    using Kind = TreasureDig::Kind;

    void refresh() override;
    void askToDig(Kind kind, std::function<void()> agreed);
    void reveal(const TreasureDig::Found& found);
    void digAgain(Kind kind);

    engine::Handle<Dialog> show_;
    std::optional<Kind> next_;  // begins when the show has ended
};

FindFortune::FindFortune() : DrawWindow(*FindFortuneModel, phrase("KV_Find_Fortune"), "baozang") {
    std::vector<Reward> shown = prizes();
    // Copied before shown is cut, or these prizes would be lost. Of 14 prizes, 11 go on the board
    // and 3 into the list; of 9, all go on the board and the list is empty.
    const std::vector<Reward> resources(shown.begin() + std::min(onBoard, shown.size()), shown.end());
    shown.resize(std::min(onBoard, shown.size()));
    showRewards(view("board"), shown, "Label");
    show("icon12");
    // The list is captured by value, since the local one is gone by the time of the click.
    onClick("icon12", [resources] { open<PrizeList>(phrase("KV_Resource"), resources); });
    showTimeLeft(view("found"), "Label_time_Clone", ActivityData->endOf(ActivityId::TreasureDig));
    onClick("freeButton", [] { FindFortuneModel->dig(Dig::Free); });
    onClick("oneButton", [this] { askToDig(Dig::Gemx1, [] { FindFortuneModel->dig(Dig::Gemx1); }); });
    onClick("tenButton", [this] { askToDig(Dig::Gemx10, [] { FindFortuneModel->dig(Dig::Gemx10); }); });
    onSafeClick("btnGetReward", [] { openWindow("EquipWindow"); });
    onDrawn(FindFortuneModel->found, [this](const TreasureDig::Found& found) { reveal(found); });
}

void FindFortune::refresh() {
    const auto& digs = FindFortuneModel->state();
    text("free_num_lable", phrase("KV_Free_Time", digs.freenum()));
    text("one_num_label", phrase("KV_Half_Time", digs.discountnum()));
    for (const auto& [button, kind] :
         {std::pair("oneButton", Dig::Gemx1), std::pair("tenButton", Dig::Gemx10)})
        showPrice(view(button), Price{Currency::Gem, static_cast<double>(FindFortuneModel->price(kind))});
    // The same condition halves the price in the model, so the words and the price above change
    // together.
    text("oneButton", phrase(digs.discountnum() > 0 ? "KV_Half_Find" : "KV_One_Find"));
    enable("freeButton", digs.freenum() > 0 && canDraw());
    enable("oneButton", canDraw());
    enable("tenButton", canDraw());
    showUntil(view("free_time_lable"), "", FindFortuneModel->nextFree());
}

void FindFortune::askToDig(Kind kind, std::function<void()> agreed) {
    // The price is kept as it was when asked. If the last half-price dig is used up while the
    // question is open, price() gives another number and the consent no longer stands.
    const double price = FindFortuneModel->price(kind);
    askToPay(*this, {kind == Dig::Gemx10 ? "KV_Fortune_Ten" : "KV_Fortune_One", price},
             {Currency::Gem, price},
             {.ok = std::move(agreed), .stands = [=] { return FindFortuneModel->price(kind) == price; }});
}

void FindFortune::reveal(const TreasureDig::Found& found) {
    // Without prizes no chest opens whose closing could end the show, so it ends here.
    if (found.prizes.empty()) return endShow();
    std::function<void()> again;
    // After a free dig, again stays empty; only paid kinds can be repeated from the chest.
    if (found.kind != Dig::Free) again = whileOpen([this, kind = found.kind] { digAgain(kind); });
    show_ = open<OpenedChest>(found.prizes, std::move(again), whileOpen([this] {
                                  // The show ends first, then the noted dig is sent. Taking next_
                                  // out with exchange keeps it from being sent again when the next
                                  // chest closes.
                                  endShow();
                                  if (const auto next = std::exchange(next_, {}))
                                      FindFortuneModel->dig(*next);
                              }));
}

void FindFortune::digAgain(Kind kind) {
    askToDig(kind, [this, kind] {
        next_ = kind;
        // Nothing is sent here: closing the chest runs the callback given in reveal(), which finds
        // next_. So next_ has to be set before.
        if (show_) show_->close();
    });
}

const NamedWindow named("FindFortune", opens<FindFortune>);

}  // namespace korvalt
