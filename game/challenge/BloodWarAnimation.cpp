/*
 * Draws a tower that grows upwards as the army climbs. refresh takes over a new state of the run
 * and rebuilds the tower if need be; step then runs at every beat while the panel is seen and
 * places the figures by the time gone since the current step began. Nothing adds up from beat to
 * beat except the scrolling, so the picture is right again after a pause. Places are in the
 * tower's coordinates, and scrolling moves the tower as a whole.
 */
#include "game/challenge/BloodWarAnimation.h"

#include <algorithm>
#include <cmath>

#include "base/DBCManager.h"
#include "base/Format.h"
#include "engine/Action.h"
#include "engine/Scheduler.h"
#include "state/bloodWarData.h"

namespace korvalt {
namespace {

using engine::Vec2;
using Run = BloodWarModel::Run;

// A storey holds two floors, so a floor is 137.5 high. The ground lies under the first storey when
// the tower starts at floor 1.
constexpr float storeyHeight = 275, storeyLeft = 63, floorHeight = storeyHeight / 2, groundHeight = 54;
constexpr float walkAcross = 310, walkUp = 120;
constexpr Vec2 guardStands{0, 60}, greatGuardStands{5, 60}, walkerStands{0, 30}, fightStands{0, 84},
    follows{50, -18}, fightPanelHangs{22, -10};
constexpr float scrollsFrom = 0.7f, scrollTime = 0.5f;  // a part of the panel's height, and seconds
constexpr int greatGuardEvery = 10;
// The values count up from 900, while storeys take 900 and less: the third gets 898. So figures
// and panel stay in front of all storeys.
enum Depth { Storeys = 900, Ground, Guards, Walker, Fight, Panel };

Row rowOf(int tier) { return DBCManager->get("EndlessTower", tier); }

// How high the army has climbed after this part of the way. The stairs begin behind the ledge of one floor
// and end before that of the next.
float riseAt(float way) {
    // Level up to 0.2 of the way and from 0.8 on. Halfway, (0.5 - 0.2) / 0.6 is a half, which
    // makes a rise of 60.
    constexpr float foot = 0.2f, top = 0.8f;
    return walkUp * std::clamp((way - foot) / (top - foot), 0.f, 1.f);
}

}  // namespace

BloodWarAnimation::BloodWarAnimation(const View& panel)
    : panel_(panel), tower_(panel.view("pataPanel_Clone")) {
    panel_.root().everySeen([this] { step(); }, engine::Scheduler::beat, "climb");
    refresh();
}

void BloodWarAnimation::refresh() {
    const Run& run = bloodWarData->run();
    const int tier = std::max(1, run.currentlevel());
    const int from = std::max(1, tier - 1);  // where the army comes from
    // A run about to start gets a fresh tower if the present one begins elsewhere or has scrolled.
    // Otherwise the tower is kept as long as it has the floor the army comes from. At first there
    // are no floors, so it is built.
    const bool isAnew = run.status() == Run::Init && (lowest_ != from || scrolled_ > 0);
    if (isAnew || !floor(from)) build(from);
    showGuards();
    step();
}

float BloodWarAnimation::height() const { return foot_ + static_cast<float>(storeys_) * storeyHeight; }

// The pointer leads into floors_, so it must not be used after addStoreys, which may move the
// elements.
const BloodWarAnimation::Floor* BloodWarAnimation::floor(int number) const {
    const auto found = std::ranges::find(floors_, number, &Floor::number);
    return found == floors_.end() ? nullptr : &*found;
}

void BloodWarAnimation::build(int lowest) {
    // A scroll still running would go on moving the new tower.
    tower_.root().stopActions();
    tower_.root().removeChildren();
    tower_.root().setPosition(0, 0);
    floors_.clear();
    lowest_ = lowest;
    storeys_ = 0;
    scrolled_ = 0;
    // Must be set before the storeys are added, since height() starts from it.
    foot_ = lowest == 1 ? groundHeight : 0;
    if (lowest == 1) tower_.root().add(loadLayout("pata_dimian"), Ground);
    addStoreys();

    walker_ = figure("walk", {});
    // A child of the first walker, so it moves, turns and hides with it.
    auto& second = walker_->make<Animation>("animation/other/anim_pata.xml", "walk");
    second.setPosition(follows);
    walker_->setZ(Walker);
    fight_ = figure("attack", {});
    fight_->setZ(Fight);
    fightPanel_ = tower_.root().add(loadLayout("pata_zhuandou"), Panel);
    // Reads the level at the time of the click, as the panel outlasts a single fight.
    fightPanel_.onClick("guanzhan", [] { bloodWarData->watchFight(bloodWarData->run().currentlevel()); });
}

void BloodWarAnimation::addStoreys() {
    while (height() < scrolled_ + panel_.root().size().height) addStorey();
}

// Each storey is drawn behind the one below it.
void BloodWarAnimation::addStorey() {
    const View storey = tower_.root().add(loadLayout("pata_ta"), Storeys - storeys_);
    // Has to come before the count goes up: height() is still the top of the storeys below, 604
    // for the third one above the ground.
    storey.root().setPosition(storeyLeft, height());
    ++storeys_;
    for (const int slot : {1, 2}) addFloor(storey, slot);
}

void BloodWarAnimation::addFloor(const View& storey, int slot) {
    const std::string name = "ta" + std::to_string(slot);
    // Follows from the floors already in the list, so the lower slot must be added first and every
    // floor must be stored, even an empty one.
    const int number = lowest_ + static_cast<int>(floors_.size());
    Floor floor{.number = number, .marker = storey.view(name), .road = storey.view(name + "_0")};
    const engine::Rect frame = floor.marker.root().frame();
    // The middle of the marker, moved from the storey's coordinates into the tower's.
    floor.place = storey.root().position() + Vec2{frame.x + frame.width / 2, frame.y + frame.height / 2};
    floor.marker.text("labelNum", phrase("KV_bloodWar_tierNumText", number));
    // Above the last tier of the table the storey is still drawn, but without number and guard.
    floor.marker.root().setVisible(bool(rowOf(number)));
    if (rowOf(number)) {
        const bool great = number % greatGuardEvery == 0;
        Animation& guard =
            figure(great ? "boss3" : "boss", floor.place + (great ? greatGuardStands : guardStands));
        if (slot == 1) guard.setScale(Vec2{-1, 1});
        floor.guard = guard;
    }
    floors_.push_back(floor);
}

Animation& BloodWarAnimation::figure(const char* action, Vec2 place) {
    auto& figure = tower_.root().make<Animation>("animation/other/anim_pata.xml", action);
    figure.setName(action);
    // The common depth for guards; walker and fight are raised by build afterwards.
    figure.setZ(Guards);
    figure.setPosition(place);
    return figure;
}

// Hides the guards of the floors that are won, and the guard whom the army is fighting: the animation of the
// fight shows him.
void BloodWarAnimation::showGuards() {
    const Run& run = bloodWarData->run();
    // In a fight on floor 7 the guards up to 7 are hidden; on the way to 7 only those up to 6 are.
    const int beaten = run.status() == Run::Battle   ? run.currentlevel()
                       : run.status() == Run::Finish ? bloodWarData->endTier()
                                                     : run.currentlevel() - 1;
    for (const Floor& floor : floors_)
        if (floor.guard) floor.guard->setVisible(floor.number > beaten);
}

// The army picks up the buff that lies on the stairs when it is halfway.
void BloodWarAnimation::showBuffs(double gone) {
    const Run& run = bloodWarData->run();
    const int tier = run.currentlevel();
    // With a RunTime of 8 seconds the buff disappears once more than 4 have gone.
    const bool pickedUp = run.status() != Run::Climb || gone > rowOf(tier).number("RunTime") / 2;
    for (const Floor& floor : floors_) {
        // The road of a floor shows the buff of the floor it leads to.
        const int next = floor.number + 1;
        floor.road.show("buff", bloodWarData->buff(next) > 0 && (next > tier || (next == tier && !pickedUp)));
    }
}

// When the army comes too high in the panel, the tower moves down, and the floors above appear.
void BloodWarAnimation::scroll() {
    const Floor* floor = this->floor(bloodWarData->run().currentlevel());
    const float height = panel_.root().size().height;
    if (floor && floor->place.y - scrolled_ <= scrollsFrom * height) return;
    // If the floor isn't built yet, aims one floor above the highest there is; later steps go on
    // from there.
    const float top = floor ? floor->place.y : floors_.back().place.y + floorHeight;
    // Moves by whole floors and leaves the army's floor between one and two floors above the
    // panel's lower edge. At a height of 450, 450 / 137.5 gives 3, less 1 makes 2 floors, so it
    // moves by 275 and ends at 175.
    scrolled_ += floorHeight * (std::floor((top - scrolled_) / floorHeight) - 1);
    // scrolled_ already holds the goal, so the new storeys are there before the tower starts to
    // move, and the next steps don't start the same scroll again.
    addStoreys();
    tower_.root().stopActions();
    tower_.root().run(engine::moveTo(scrollTime, {0, -scrolled_}));
}

void BloodWarAnimation::step() {
    const Run& run = bloodWarData->run();
    // Checked at each beat, as the panel may have become higher.
    addStoreys();
    if (run.status() == Run::Climb || run.status() == Run::Battle) scroll();
    const double gone = bloodWarData->secondsOfStep();
    // Visibility by status comes first, because walk and fight may still hide their figure.
    walker_->setVisible(run.status() == Run::Climb);
    fight_->setVisible(run.status() == Run::Battle);
    fightPanel_.show("", run.status() == Run::Battle);
    showBuffs(gone);
    if (run.status() == Run::Climb) walk(gone);
    if (run.status() == Run::Battle) fight(gone);
}

void BloodWarAnimation::walk(double gone) {
    const int tier = bloodWarData->run().currentlevel();
    const Floor *from = floor(tier - 1), *to = floor(tier);
    const double whole = rowOf(tier).number("RunTime");
    // A RunTime of 0 counts as arrived, which also avoids dividing by it.
    const auto way = static_cast<float>(whole > 0 ? std::min(1., gone / whole) : 1);
    // On the way to floor 1 there is no floor below to come from, so no walker is shown.
    if (!from || !to) return walker_->setVisible(false);
    const bool toTheRight = from->place.x < to->place.x;
    walker_->setScale(Vec2{toTheRight ? -1.f : 1.f, 1});
    // At 0.4 of the way the army is 124 across and 40 up.
    walker_->setPosition(from->place + walkerStands +
                         Vec2{(toTheRight ? 1 : -1) * walkAcross * way, riseAt(way)});
}

void BloodWarAnimation::fight(double gone) {
    const int tier = bloodWarData->run().currentlevel();
    const Floor* floor = this->floor(tier);
    if (!floor) return;
    // Counts in whole seconds: 3.7 gone of 20 leave 17. At 0 the fighting figure disappears, but
    // the panel stays until the status changes.
    const double left = std::max(0., rowOf(tier).number("FightTime") - std::floor(gone));
    fight_->setPosition(floor->place + fightStands);
    fight_->setVisible(left > 0);
    const engine::Size marker = floor->marker.root().size();
    fightPanel_.root().setPosition(floor->place + fightPanelHangs -
                                   Vec2{marker.width / 2, marker.height / 2});
    fightPanel_.text("daojishi", durationText(left));
    const std::string buff = nameOfBuff(bloodWarData->buff(tier));
    fightPanel_.show("buff", !buff.empty());
    fightPanel_.text("buff/text", buff);
}

}  // namespace korvalt
