/*
 * Holds the dialogs for what is made of pumpkins, from the hint that there are enough to the blaze
 * of an activated helmet. The hint and the announcement are filled once from a recipe, while
 * PumpkinPiece keeps a copy of a real piece and renews it when EquipData changes. Activation goes
 * from PumpkinPiece through ActHalloweenData to the server, and its success opens HelmetShines,
 * which closes PumpkinPiece and ends in the helmet's details.
 */
#include "game/activity/PumpkinNight/PumpkinPieces.h"

#include <memory>
#include <string>

#include "base/Sound.h"
#include "engine/Stage.h"
#include "game/activity/ActivityWindow.h"
#include "game/activity/PumpkinNight/ActHalloweenData.h"
#include "game/battle/BattleAccountWindow.h"
#include "game/equipment/EquipInfoWindow.h"
#include "game/equipment/EquipItem.h"
#include "game/equipment/EquipWindow.h"
#include "game/shop/ItemWindow.h"
#include "state/EquipData.h"
#include "ui/Animation.h"
#include "ui/Player.h"
#include "ui/Price.h"
#include "ui/Windows.h"

namespace korvalt {
namespace {

constexpr const char* activateButton = "activate";
constexpr DialogStyle aboveAll{.layer = Layer::Top, .motion = Motion::None, .tapCloses = true};

bool isHelmet(int kind) { return kind == GameDataEquipment::pumpkinhelmetid; }

// The days come from the table row of the kind, so an Equipment with nothing but its kind is
// enough to find them.
std::string lastsFor(int kind) {
    const int days = Equipment{.kind = kind}.row().integer("Days");
    return phrase(isHelmet(kind) ? "KV_Hallow_20" : "KV_Hallow_21", days);
}

// Makes the box lower by the 86 that the button takes up, and keeps its width.
void leaveOutButton(Widget& box) {
    constexpr float height = 86;
    box.setSize({box.size().width, box.size().height - height});
}

}  // namespace

void showPumpkinPiece(const View& box, int kind) {
    // No real piece exists yet, so a sample is built from the kind. It is active unless it is the
    // helmet, which therefore appears with the picture it has before activation.
    const Equipment piece{.kind = kind, .active = !isHelmet(kind)};
    box.icon("icon", piece.icon());
    box.text("name", phrase(piece.row().text("Name")));
    box.text("effect", phrase(piece.row().text("EffectDesc")) + piece.effect());
    box.text("lasts", lastsFor(kind));
}

PumpkinHint::PumpkinHint(const GameDataHalloween::Recipe& recipe) : Dialog("UI_Daily_wanshengjie", aboveAll) {
    showPumpkinPiece(*this, recipe.equipment);
    text("text", phrase(isHelmet(recipe.equipment) ? "KV_Hallow_30" : "KV_Hallow_31"));
    onClick("later", [this] { close(); });
    // The item is copied into the handler, since the recipe is just a reference given to the
    // constructor. The battle's account is closed too, so that it doesn't stay open with the bag.
    onClick("bag", [this, item = recipe.item] {
        ItemWindow::openAt(ItemWindow::Bag, item);
        close();
        DialogManager->close<BattleAccountWindow>();
    });
}

PumpkinMade::PumpkinMade(const GameDataHalloween::Recipe& recipe)
    : Dialog("huodong_wanshengjie_1", aboveAll) {
    showPumpkinPiece(*this, recipe.equipment);
    text("text", phrase(isHelmet(recipe.equipment) ? "KV_Hallow_18" : "KV_Hallow_19"));
    onClick("equipment", [this] {
        open<EquipWindow>(WindowTarget());
        close();
    });
    playEffect("sound/huode.mp3");
    auto& burst = get("burst").make<Animation>("animation/anim_missionItem.xml");
    // The burst is stopped when its animation has played through.
    burst.play("normal", [&burst] { burst.stop(); });
}

PumpkinPiece::PumpkinPiece(const Equipment& piece) : Dialog("huodong_wanshengjie_2"), piece_(piece) {
    closeWith("close_btn");
    text("lasts", lastsFor(piece_.kind));
    // An active piece needs no button, so the box is made smaller. This is done here and not in
    // refresh(), which runs many times and would shrink it again and again.
    if (piece_.active) leaveOutButton(get("box"));
    showPrice(view(activateButton), Price{Currency::Gem, GameDataHalloween::activecost});
    onClick(activateButton, [this, id = piece_.id] {
        constexpr int price = GameDataHalloween::activecost;
        // The handler for the payment takes the id by value and so doesn't depend on this dialog.
        askToPay(*this, {"KV_Hallow_Activate", price}, {Currency::Gem, price},
                 {.ok = [id] { ActHalloweenData->activate(id); }});
    });
    showTimeLeft(*this, "time", piece_.expires);
    watch(EquipData->changed, [this] {
        const Equipment* piece = EquipData->find(piece_.id);
        // The piece may have run out or changed into something else while it is shown. Then the
        // dialog closes and returns before the pointer is used.
        if (!piece || !piece->ofEvent()) return close();
        piece_ = *piece;
        refresh();
    });
    // An order that is sent or answered changes whether the button can be pressed, even when the
    // equipment itself stays the same.
    watch(EquipData->orders.changed, [this] { refresh(); });
    refresh();
}

void PumpkinPiece::refresh() {
    showEquipDetail(*this, piece_);
    show(activateButton, !piece_.active);
    // While an order for this piece waits for its answer the button is off, so it can't be paid
    // for twice.
    enable(activateButton, EquipData->orders.free(piece_.id));
}

// Its root is an empty widget placed at the middle of the screen, so the animation plays around
// that point. The equipment is kept by id and looked up again when the animation ends.
HelmetShines::HelmetShines(int equipment)
    : Dialog(std::make_unique<Widget>(), {.layer = Layer::Upper, .motion = Motion::None}),
      equipment_(equipment) {
    const engine::Size screen = engine::stage().size();
    root().setPosition(screen.width / 2, screen.height / 2);
    DialogManager->close<PumpkinPiece>();
    root().make<Animation>("animation/anim_level1.xml").playOnce([this] { end(); });
}

void HelmetShines::end() {
    constexpr int behind = -1;
    constexpr float large = 5;
    close();
    const Equipment* helmet = EquipData->find(equipment_);
    // The helmet may have gone while the animation was playing, and then there is nothing to open.
    if (!helmet) return;
    Widget& box = open<EquipInfoWindow>(*helmet).root();
    // The order of -1 puts the glow behind the contents of the box.
    auto& glow = box.add(std::make_unique<Animation>("animation/findFortune/effect1.xml"), behind);
    glow.setPosition(box.size().width / 2, box.size().height / 2);
    glow.setScale(large);
}

const NamedWindow named("PumpkinPiece", [](const WindowTarget& target) -> Dialog& {
    // A dialog must be returned in any case, so an id that isn't found opens one with an empty
    // Equipment.
    const Equipment* piece = EquipData->find(target.equipment);
    return open<PumpkinPiece>(piece ? *piece : Equipment());
});

}  // namespace korvalt
