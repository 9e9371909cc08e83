/*
 * Shows one star in the form that its state asks for, and a short message when a star has been
 * lit. Each change of the stones, values or orders leads to refresh(), which compares the star
 * with nextStar() and fills one of two panels. showNext(), showLast(), showLit() and showChoice()
 * then set the right button through offer(), whose action goes to StarMapData. The dialog keeps no
 * copy of a value, so each refresh works from the current state.
 */
#include "game/star/StarDialog.h"

#include <cstdio>
#include <string>

#include "base/DBCManager.h"
#include "engine/Action.h"
#include "game/star/Stars.h"
#include "state/StarMapData.h"
#include "ui/Price.h"

namespace korvalt {
namespace {

// offer() sets up the first button. The second one closes the dialog, and in showChoice() it also
// refuses the new value.
constexpr const char *actButton = "TextButton_fanhui", *backButton = "TextButton_jihuo";

std::string told(double value) {
    char number[32];
    std::snprintf(number, sizeof number, "%.1f", value);
    return number;
}
std::string effectOf(const Row& row, const std::string& value) {
    return phrase(row.text("ConstellationEffectDes"), value);
}

// The range from which the star's value is drawn, or the only value that it can have.
std::string rangeOf(const Row& row) {
    // The bounds are compared as they are shown, so two that differ only behind the first decimal
    // become one value instead of "5.0-5.0".
    const std::string lowest = told(row.number("ValueDown")), highest = told(row.number("ValueUp"));
    return phrase("KV_EffectRange", lowest == highest ? lowest : lowest + "-" + highest);
}

// The colour tells how good the value is within its range. The colours are those for the quality of items.
const char* colorOf(const Row& row, double value) {
    // Keeps rounding errors from moving a value across a bound. A quarter still has the lowest
    // colour, while a half and three quarters have the higher one. In a range from 1.0 to 3.0, 1.4
    // is a part of 0.2 (leaf700) and 2.9 one of 0.95 (ember700).
    constexpr double aHair = 1e-6;
    const double lowest = row.number("ValueDown"), range = row.number("ValueUp") - lowest;
    const double part = range > 0 ? (value - lowest) / range : 1;
    if (part <= 0.25 + aHair) return "leaf700";
    if (part < 0.5 - aHair) return "sky700";
    return part < 0.75 - aHair ? "plum700" : "ember700";
}

}  // namespace

StarDialog::StarDialog(int star)
    : Dialog("xingtu_tishi1", {.motion = Motion::None}), star_(star), row_(DBCManager->get("StarMap", star)) {
    icon("star", "ui/star/xingtu_star.png");
    text("biaoti", Star::of(star).name());
    onSafeClick(backButton, [this] { close(); });
    watch(StarMapData->changed, [this] { refresh(); });
    watch(StarMapData->valuesChanged, [this] { refresh(); });
    watch(StarMapData->orders.changed, [this] { refresh(); });
    // Asks even if a value is known already, while showLit() asks only if there is none.
    if (Star::of(star) < nextStar()) StarMapData->askFor(star);
    refresh();
}

void StarDialog::refresh() {
    const bool isLit = Star::of(star_) < nextStar();
    show("Panel1", !isLit);
    show("Panel2", isLit);
    if (!isLit) return showNext();
    Star::of(star_).place == Star::last ? showLast() : showLit();
}

void StarDialog::offer(const char* caption, int price, bool enabled, void (*act)(int)) {
    text(actButton, phrase(caption));
    const bool canPay = price <= StarMapData->starStones();
    if (price > 0)
        showPrice(view(actButton), price, "sky_stone.png", canPay);
    else
        showPrice(view(actButton), std::nullopt);
    // While an order is on its way the button stays off, so a second one can't be sent from here.
    // The watch on orders.changed brings it back.
    enable(actButton, enabled && canPay && StarMapData->orders.free());
    // The action is a plain function pointer, so the lambdas passed in capture nothing and get the
    // star as their argument.
    onSafeClick(actButton, [this, act] {
        act(star_);
        close();
    });
}

void StarDialog::showNext() {
    const View panel = view("Panel1");
    const bool isLast = Star::of(star_).place == Star::last;
    panel.text("effect", effectOf(row_, isLast ? row_.text("ValueDown") : "?"));  // always the same value
    panel.text("range", isLast ? phrase("KV_Star_7") : rangeOf(row_));
    offer("KV_Activate", row_.integer("ActivateCost"), true, [](int) { StarMapData->light(); });
}

void StarDialog::showLast() {
    const View panel = view("Panel2");
    panel.hide("new");
    panel.hide("old/value");
    panel.text("old/effect", effectOf(row_, row_.text("ValueDown")));
    panel.text("range", phrase("KV_Star_7"));
    offer("KV_Reset", 0, false, [](int) {});
}

void StarDialog::showLit() {
    // Null until the value is known. Until then a "…" stands for it and the button is off.
    const StarMapModel::Values* values = StarMapData->values(star_);
    const bool mayChoose = values && values->offered > 0;
    const View panel = view("Panel2");
    panel.show("new", mayChoose);
    panel.show("range", !mayChoose);
    for (const char* range : {"range", "new/range"}) panel.text(range, rangeOf(row_));
    if (!values) StarMapData->askFor(star_);
    panel.text("old/effect", effectOf(row_, values ? "" : "…"));
    panel.show("old/value", values);
    if (values) showValue(panel.view("old"), values->now);
    if (mayChoose) return showChoice(values->now, values->offered);
    // A star at the top of its range can't be drawn again: with 1.0 to 3.0, 1.4 may be reset and
    // 3.0 may not.
    offer("KV_Reset", row_.integer("ResetCost"), values && values->now < row_.number("ValueUp"),
          [](int star) { StarMapData->drawAgain(star); });
}

void StarDialog::showChoice(double now, double offered) {
    const View line = view("Panel2/new");
    line.text("effect", effectOf(row_, ""));
    showValue(line, offered);
    // Neither arrow shows when both values are equal.
    line.show("ImageView+", offered > now);
    line.show("ImageView-", offered < now);
    line.placeBehind("value", "ImageView+", 2);
    line.placeBehind("value", "ImageView-", 2);
    offer("KV_Replace", 0, true, [](int star) { StarMapData->choose(star, StarMapModel::Choice::Replace); });
    // An offered value has to be answered, so this button now sends a choice too, and has to wait
    // for a running order like the other one.
    text(backButton, phrase("KV_Star_Keep"));
    enable(backButton, StarMapData->orders.free());
    onSafeClick(backButton, [this] {
        StarMapData->choose(star_, StarMapModel::Choice::Keep);
        close();
    });
}

void StarDialog::showValue(const View& line, double value) const {
    // The text is set before the value is placed, and callers set the effect's text before that,
    // since the places follow from the texts.
    line.text("value", told(value));
    line.textColor("value", colorOf(row_, value));
    line.placeBehind("effect", "value", 2);
}

StarShines::StarShines()
    : Dialog("sec_xingtu_jiesuo", {.layer = Layer::Highest, .motion = Motion::None, .modal = false}) {}

void StarShines::postInit() {
    using namespace engine;
    constexpr float grow = 1, stay = 1;
    Widget& popup = get("popup");
    popup.setScale(0);
    popup.setOpacity(0);
    // It grows for one second, stays for another, and then closes itself.
    popup.run(sequence(together(eased(backInOut, scaleTo(grow, 1)), fadeIn(grow)), delay(stay),
                       call([this] { close(); })));
}

}  // namespace korvalt
