/*
 * Presents a general on a card that turns over. The constructor fills the card completely, and the
 * animation only uncovers it: openedCallback() darkens the scene and fades in the glow, turnOver()
 * swaps back and face, and shine() adds the ribbon and lets a click close the dialog. These three
 * run strictly one after the other, each started by the end of the one before. A general with
 * promotion shows stars and doubles, another one his soldier bonus.
 */
#include "game/general/ObtainGeneralPanel.h"

#include <algorithm>
#include <string>

#include "base/IconsConfig.h"
#include "base/Sound.h"
#include "engine/Action.h"
#include "state/GeneralData.h"
#include "ui/Animation.h"
#include "ui/DialogManager.h"
#include "ui/EffectFactory.h"
#include "ui/Quality.h"

namespace korvalt {
namespace {

constexpr const char *face = "imgQuality1", *back = "back", *glow = "imgQuality", *ribbon = "ribbon";
// In seconds. The back takes halfTurn to close and the face twice as long to open: 0.16 + 0.32 =
// 0.48 for the whole turn.
constexpr float dawn = 0.3f, halfTurn = 0.16f;
constexpr int darkness = 110;

// Ties the widgets of one attribute to the member it shows, so that one loop can write the values
// and one search can find the highest.
struct Attribute {
    const char *panel, *caption, *value;
    double General::Attributes::*number;
};
constexpr Attribute attributes[] = {
    {"liliang", "Label_liliang", "Label_liliang_ll", &General::Attributes::strength},
    {"minjie", "Label_minjie", "Label_liliang_mj", &General::Attributes::agility},
    {"zhili", "Label_zhili", "Label_liliang_zl", &General::Attributes::intelligence},
    {"naili", "Label_naili", "Label_liliang_nl", &General::Attributes::endurance},
};

// If the player has this general already, he is shown as strong as he has become.
General::Attributes attributesOf(const General& general) {
    if (!general.promoted()) return general.attributes();
    // Stays the general passed in unless the player has one of the same type and name; if several
    // match, the last one counts.
    General now = general;
    for (const General& known : GeneralData->all())
        if (known.typeId == general.typeId && known.nameId == general.nameId) now = known;
    // The stars are taken from the general passed in, so that the attributes fit the stars on the
    // card.
    now.stars = general.stars;
    return GeneralData->attributes(now);
}

}  // namespace

ObtainGeneralPanel::ObtainGeneralPanel(const General& general)
    : Dialog("jianzhu_jgtanchu_1", {.motion = Motion::Flip, .messagesAt = aboveBoxes}),
      best_(general.type().text("Quality") == "S") {
    using IconsConfig::QualityArt;
    // Pictures and colours follow general.quality(), whereas best_ comes from the "Quality" of his
    // type.
    const std::string quality = general.quality();
    const Row type = general.type();
    view(back).fillWith("jianzhu_jgtanchu_0");
    icon(glow, IconsConfig::generalQuality(quality, QualityArt::Glow));
    icon(face, IconsConfig::generalQuality(quality, QualityArt::Plate));
    icon("ImageView_pinjie", IconsConfig::generalQuality(quality, QualityArt::Badge));
    icon("ImageView_touxiang", general.picture());
    text("Label_name", general.name());
    textColor("Label_name", generalColor(quality));
    showAttributes(attributesOf(general), generalColor(quality));
    if (general.promoted()) {
        showPromotion(general);
        // Panel_1 with the soldier bonus is for generals without promotion; the others have got
        // Panel_3 or Panel_4 by now.
        return;
    }
    show("Panel_1");
    text("Panel_1/LabelAtlas", type.text("SoilderAdd"));
}

void ObtainGeneralPanel::showAttributes(const General::Attributes& sum, std::string_view color) const {
    // The highest attribute gets the mark and the colour. In a tie the first in the table wins:
    // with strength and endurance both at 74 it is strength.
    const auto& best = *std::ranges::max_element(
        attributes, {}, [&](const Attribute& attribute) { return sum.*attribute.number; });
    for (const Attribute& attribute : attributes)
        text(attribute.value, std::string(TextArgument(sum.*attribute.number)));
    get("best").setPosition(get(best.panel).position());
    textColor(best.caption, color);
    textColor(best.value, color);
}

void ObtainGeneralPanel::showPromotion(const General& general) const {
    text("ribbon/lblTitle", phrase("KV_GENERAL_KNOWN"));
    const int needed = general.doublesNeeded();
    // With 1 double of 4 needed, Panel_3 shows both numbers. With 0 doubles, or when none are
    // needed any more, Panel_4 shows the stars without a count.
    const bool grows = general.doubles > 0 && needed > 0;
    const View panel = view(grows ? "Panel_3" : "Panel_4");
    panel.show("");
    panel.text("LabelAtlas", std::to_string(general.starsShown()));
    // Enough doubles bring a star, and then their count begins anew at 0.
    panel.text("lblDesc", phrase(general.doubles > 0 ? "KV_GENERAL_DOUBLE" : "KV_GENERAL_2_SOUL"));
    if (!grows) return;
    panel.text("LabelAtlas_Cur", std::to_string(general.doubles));
    panel.text("LabelAtlas_Max", std::to_string(needed));
}

void ObtainGeneralPanel::create(const General& general) {
    // Closing first keeps a second general from opening a panel on top of the last one.
    closeShown();
    open<ObtainGeneralPanel>(general);
}

void ObtainGeneralPanel::closeShown() { DialogManager->close<ObtainGeneralPanel>(); }

Widget* ObtainGeneralPanel::shownPicture() {
    const auto* shown = DialogManager->find<ObtainGeneralPanel>();
    // Null while no such panel is open, so the caller has to check.
    return shown ? shown->find(face) : nullptr;
}

// turnOver() hangs at the end of the glow's sequence, so the card can't turn before the glow is
// fully there.
void ObtainGeneralPanel::openedCallback() {
    // The light shows the quality a little before the card turns over.
    get("night").run(engine::fadeTo(dawn, darkness));
    get(glow).run(engine::sequence(engine::fadeIn(dawn), engine::call(whileOpen([this] { turnOver(); }))));
}

// The back shrinks to width 0, and just then the two sides are swapped. The face starts at width 0
// as well, so the change can't be seen; backOut carries it slightly past full width before it
// settles.
void ObtainGeneralPanel::turnOver() {
    using namespace engine;
    playEffect("sound/4.mp3");
    get(back).run(sequence(eased(sineIn, scaleTo(halfTurn, {0, 1})), call([this] {
                               hide(back);
                               show(face);
                               get(face).setScale({0, 1});
                               get(face).run(sequence(eased(backOut, scaleTo(2 * halfTurn, {1, 1})),
                                                      call(whileOpen([this] { shine(); }))));
                           })));
}

void ObtainGeneralPanel::shine() {
    playEffect("sound/huode.mp3");
    effect(glow, Effect::Pulse);
    show(ribbon);
    EffectFactory::zoomIn(get(ribbon));
    // The extra light is made only for a type of quality "S", and starts at opacity 0 so that it
    // can fade in.
    if (best_) {
        auto& light = get("light").make<Animation>("animation/effect/anim_effect.xml");
        light.setOpacity(0);
        light.run(engine::fadeIn(dawn));
    }
    // Set last, so that an impatient click during the turn doesn't close the dialog before the
    // general has been seen.
    root().onClick([this] { close(); });
}

}  // namespace korvalt
