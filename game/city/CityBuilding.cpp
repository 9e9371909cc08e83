#include "game/city/CityBuilding.h"

#include <algorithm>
#include <string>
#include <utility>

#include "base/Language.h"
#include "base/Sound.h"
#include "game/city/Highlight.h"
#include "state/UnionData.h"
#include "ui/AlertMsg.h"
#include "ui/Windows.h"

namespace korvalt {
namespace {

constexpr int faded = 153;
constexpr float padlockScale = 0.55f;  // the building behind it can still be recognised
constexpr engine::Vec2 workPlace{155, 0};
constexpr GuideStep firstTraining{1, 3};
// Nameplates and hammers stand a little nearer to the middle of the city than their buildings, so that the
// columns of buttons at the edges of the screen don't cover them. This is the part of the way to the middle.
constexpr float lean = 0.34f;

std::string model(std::string_view name) { return "animation/scene/" + std::string(name) + ".xml"; }

// These buildings stand from the beginning.
bool alwaysOpen(Building type) {
    return type == Building::Castle || type == Building::Union || type == Building::Pata;
}

}  // namespace

CityBuilding::CityBuilding(const BuildingSite& site, engine::Node& plates)
    : site_(site), picture_(make<Animation>(model(nameOf(site.type)))) {
    setName(std::string(nameOf(site.type)));
    setAnchor({0, 0});
    setSize(site.size);
    setPosition(site.corner - engine::Vec2{0, site.size.height});
    picture_.setPosition(0, site.size.height);
    picture_.stop();
    if (!alwaysOpen(site.type)) {
        padlock_ = make<Animation>(model("Lock"));
        padlock_->setPosition(site.size.width / 2, site.size.height / 2);
        padlock_->setScale(padlockScale);
        padlock_->stop();
    }
    const float aside = lean * (plates.size().width / 2 - frame().centre().x);
    const engine::Vec2 place = position() + engine::Vec2{aside, 0};
    plate_ = Nameplate(plates, place - engine::Vec2{0, 20}, site.size.width, place + workPlace);
}

void CityBuilding::refresh(bool atOnce) {
    const Construction construction = CityData->at(idOf(site_.type));
    built_ = alwaysOpen(site_.type) || construction.level > 0;
    picture_.setOpacity(built_ ? 255 : faded);
    if (padlock_ && CityData->unlocked(site_.type)) {
        const engine::Handle<Animation> opening = std::exchange(padlock_, {});
        if (atOnce)
            opening->remove();
        else
            opening->playOnce();
    }
    // The alliance's hall shows the level of the alliance, and none when the player has no alliance.
    const int allied = UnionData->isMember() ? UnionData->level() : 0;
    const int level =
        site_.type == Building::Union ? allied : std::max<int>(alwaysOpen(site_.type), construction.level);
    plate_.show({construction.id, site_.type, level}, locked());
}

void CityBuilding::stir(bool moves) {
    if (std::exchange(stirs_, moves) == moves) return;
    if (moves)
        picture_.resume();
    else
        picture_.stop();
}

void CityBuilding::tap() {
    if (locked()) {
        playEffect("sound/29.mp3");
        AlertMsg->showDialog(
            {"KV_BUILDING_NEED_CASTLE_LEVEL", levelRow(site_.type, 1).integer("CastleLevel")});
        return;
    }
    // This step of the guide goes on inside the barracks, so they must be finished first.
    if (Config->guideStep == firstTraining && !built()) return;
    playEffect("sound/" + std::to_string(site_.sound) + ".mp3");
    highlight(picture_, [this] { openWindow(site_.window, {.building = idOf(site_.type)}); });
}

}  // namespace korvalt
