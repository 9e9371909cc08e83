#include "game/battle/Regiment.h"

#include <algorithm>
#include <map>
#include <string>

#include "base/Sound.h"
#include "engine/Action.h"
#include "engine/Scheduler.h"
#include "engine/Sprite.h"
#include "engine/Stage.h"

namespace korvalt {

using namespace engine;

namespace {

constexpr char number[] = "numberShow";
constexpr Vec2 numberRests{0, 120}, labelStands{-60, -100};
constexpr float reach = 135;  // from which an enemy is struck
constexpr float leapTime = 0.12f;

Vec2 placeOf(bool attacks, int slot) {
    const Size screen = stage().size();
    const float fromEdge = slot < 3 ? 215 : 80;
    return {attacks ? fromEdge : screen.width - fromEdge,
            screen.height - 300 - static_cast<float>(slot % 3) * screen.height / 4};
}

std::string soundOf(int soldier) {
    static const std::map<int, const char*> sounds{
        {10001, "z7"},  {10002, "z7"}, {10003, "z7"},  {10004, "z7"},  {10005, "z7"},  {20001, "z10"},
        {20002, "z6"},  {20003, "z5"}, {20004, "z12"}, {20005, "z5"},  {30001, "z9"},  {30002, "z13"},
        {30003, "z13"}, {30004, "z4"}, {30005, "z4"},  {40001, "z11"}, {40002, "z11"}, {40003, "z11"}};
    const auto found = sounds.find(soldier);
    return std::string("sound/") + (found == sounds.end() ? "z8" : found->second) + ".mp3";
}

constexpr float steps(int count) { return static_cast<float>(count * Scheduler::step); }

}  // namespace

std::string figureOf(int soldier, bool attacks) {
    return std::string("animation/war/") + (attacks ? "" : "defender/") + "anim_" + std::to_string(soldier) +
           ".xml";
}

Regiment::Regiment(int soldier, int number, bool attacks, int slot, Node& field, Node& labels)
    : soldier_(soldier), left_(number), attacks_(attacks), place_(placeOf(attacks, slot)) {
    auto& figure = field.make<Animation>(figureOf(soldier, attacks), "standBy");
    figure.setPosition(place_);
    figure.setScale({facing(), 1});
    figure.setVisible(false);
    figure_ = figure;
    label_ = View(static_cast<Widget&>(labels.add(loadLayout("zhanchang_2"))));
    label_.root().setName((attacks ? "attacker" : "defender") + std::to_string(slot + 1));
    label_.root().setPosition(place_ + labelStands);
    label_.root().setVisible(false);
    constexpr const char* signs[] = {"archer", "infantry", "cavalry", "siege"};
    label_.icon("soilderPanel/arm",
                std::string("ui/sign/") + signs[std::clamp(soldier / 10'000, 1, 4) - 1] + ".png");
    count();
}

void Regiment::appear() {
    if (!figure_) return;
    figure_->setVisible(true);
    label_.root().setVisible(true);
    auto& smoke = figure_->parent()->make<Animation>("animation/war/anim_frog.xml");
    smoke.setPosition(place_ + Vec2{0, 50});
    smoke.playOnce();
}

void Regiment::leap(Vec2 place) {
    const Vec2 way = place - figure_->position();
    const float height = 40;
    figure_->run(bezierBy(leapTime, way * 0.25f + Vec2{0, height}, way * 0.75f + Vec2{0, height}, way));
}

void Regiment::attack(const Regiment& target, std::function<void()> ended) {
    figure_->parent()->add(figure_->detach(), 1);  // before all others
    playEffect(soundOf(soldier_));
    figure_->play("attack", [this, ended = std::move(ended)] {
        figure_->play("standBy");
        if (!shoots()) leap(place_);
        ended();
    });
    if (!shoots()) leap(target.place() - Vec2{reach * facing(), 0});
}

void Regiment::rain(const Regiment& target, bool alone, Node& layer, std::function<void()> ended) const {
    const Size screen = stage().size();
    auto& shots = layer.make<Animation>(figureOf(soldier_, attacks_), "effect");
    const float middle = arm() == Arm::Archers ? target.place().x : attacks_ ? 450 : 180;
    // Only the weakest archers aim.
    shots.setPosition(alone && soldier_ == 10001 ? target.place() : Vec2{middle, screen.height / 2});
    shots.setScale({facing(), 1});
    shots.playOnce(std::move(ended), "effect");
}

void Regiment::suffer(const pb::PB_BattleProfile::Hit& hit) {
    if (!stands()) return;
    left_ -= std::clamp(hit.drop(), 0, left_);
    figure_->play("hurt", [this, harm = hit.harm(), critical = hit.critical()] {
        figure_->play("standBy");
        showHarm(harm, critical);
    });
}

// The number rises, and while it is read the soldiers fall.
void Regiment::showHarm(int harm, bool critical) {
    Widget& holder = label_.get(number);
    for (const char* digits : {"bNumber", "sNumber"}) holder.find(digits)->removeChildren();
    holder.find("missIcon")->setVisible(harm <= 0);
    float digitsEnd = 0;
    if (harm > 0) {
        const std::string text = "-" + std::to_string(harm);
        Node& digits = *holder.find(critical ? "bNumber" : "sNumber");
        float x = text.size() < 4 ? 40 : 0;
        for (const char digit : text) {
            auto& picture =
                digits.make<Sprite>(std::string("icon/battle/") + (critical ? 'b' : 's') + digit + ".png");
            picture.setAnchor({0, 0});
            picture.setPosition(x, 0);
            x += critical ? 30 : 20;
        }
        digitsEnd = digits.position().x + x;
    }
    holder.stopActions();
    // Long ones would leave the screen at its right edge.
    const float end = label_.root().position().x + digitsEnd;
    holder.setPosition(numberRests - Vec2{std::max(0.f, end - stage().size().width), 0});
    holder.setVisible(true);
    holder.run(sequence(moveBy(steps(11), {0, 55}), call([this] { count(); }), delay(steps(20)),
                        moveBy(steps(6), {0, 30}), call([this, &holder] {
                            holder.setVisible(false);
                            if (!stands()) label_.root().remove();
                        })));
}

void Regiment::count() {
    label_.text("soilderPanel/count", std::to_string(left_));
    if (stands()) return;
    label_.hide("soilderPanel");
    figure_->run(sequence(eased(easeIn(2), rotateBy(0.25f, -80 * facing())), fadeOut(0.35f), removeSelf()));
}

}  // namespace korvalt
