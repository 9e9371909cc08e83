#include "game/battle/Regiment.h"

#include <algorithm>
#include <cmath>
#include <map>
#include <string>

#include "base/Sound.h"
#include "engine/Action.h"
#include "engine/Picture.h"
#include "engine/Scheduler.h"
#include "engine/Sprite.h"
#include "engine/Stage.h"
#include "game/battle/Battlefield.h"

namespace korvalt {

using namespace engine;

namespace {

constexpr char number[] = "numberShow";
constexpr Vec2 numberRests{0, 120}, labelStands{-60, -100};
constexpr float widestNumber = 150;
constexpr float reach = 135;  // distance at which an enemy is struck
constexpr float leapTime = 0.12f, dazed = 0.33f;
constexpr float lag = 0.035f, breath = 0.13f;  // delays between the soldiers

// Where the figures of a squad stand: from its middle to one side, and from its first rank to the last one. A
// small squad takes the first places.
constexpr Vec2 ranks[] = {{0, 0.08f},  {-0.72f, 0.16f}, {0.72f, 0},  {-0.28f, 0.54f}, {0.45f, 0.46f},
                          {-1, 0.62f}, {0.1f, 0.96f},   {-0.64f, 1}, {0.84f, 0.88f}};
constexpr Vec2 wideRanks[] = {{0.2f, 0},       {-0.72f, 0.12f}, {0.62f, 0.46f},
                              {-0.32f, 0.58f}, {-1, 0.92f},     {0.16f, 1}};

// What a figure takes to each side and upwards, how far the ranks spread, and how large the figures are where
// nobody is in their way.
struct Build {
    Size figure, least, most;
    float size;
};
constexpr Build onFoot{{30, 70}, {30, 22}, {62, 62}, 1.25f};
// Horses and machines need more room.
constexpr Build wide{{43, 76}, {28, 24}, {60, 80}, 1.08f};

bool isWide(Regiment::Arm arm) { return arm == Regiment::Arm::Cavalry || arm == Regiment::Arm::Machines; }

// Each doubling of the number adds one figure.
int figuresFor(int soldiers, Regiment::Arm arm) {
    constexpr int least = 3, most = std::size(ranks);
    constexpr double smallSquad = 50;
    const int figures = std::clamp(least + static_cast<int>(std::log2(soldiers / smallSquad)), least, most);
    return isWide(arm) ? least + (figures - least + 1) / 2 : figures;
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

Animation& addSoldier(Node& field, int soldier, bool attacks, std::string_view action) {
    return field.make<Animation>("animation/war/anim_" + std::to_string(soldier) + ".xml", action,
                                 attacks ? "" : "defender_");
}

Regiment::Regiment(int soldier, int number, bool attacks, int slot, Node& field, Node& labels)
    : soldier_(soldier), number_(number), left_(number), attacks_(attacks), slot_(slot) {
    auto& squad = field.make<Node>();
    squad.setVisible(false);
    squad_ = squad;
    for (int i = 0; i < figuresFor(number, arm()); ++i) {
        auto& figure = addSoldier(squad, soldier, attacks, "standBy");
        // The figures don't all breathe at the same moment.
        figure.stop();
        figure.after(breath * static_cast<float>(i * 4 % 9), [&figure] { figure.resume(); });
        figures_.emplace_back(figure);
    }
    // Foot soldiers, horses and machines have a texture each. It is loaded before the squad appears.
    constexpr int textures[] = {0, 0, 1, 2};
    const int kind = std::clamp(soldier / 10'000, 1, 4) - 1;
    stage().pictures().prepare(std::string("animation/war/") + (attacks ? "soilder" : "defender") +
                               "Resource" + std::to_string(textures[kind]) + ".png");
    label_ = View(static_cast<Widget&>(labels.add(loadLayout("zhanchang_2"))));
    label_.root().setName((attacks ? "attacker" : "defender") + std::to_string(slot + 1));
    label_.root().setVisible(false);
    constexpr const char* signs[] = {"archer", "infantry", "cavalry", "siege"};
    label_.icon("soilderPanel/arm", std::string("ui/sign/") + (attacks ? "" : "foe_") + signs[kind] + ".png");
    count();
}

void Regiment::stand(Size room) {
    if (!stands()) return;
    place_ = placeOf(attacks_, slot_);
    const Build& build = isWide(arm()) ? wide : onFoot;
    size_ = std::min({build.size * (1 + nearness(place_) / 5),
                      room.width / (build.figure.width + build.least.width),
                      room.height / (build.figure.height + build.least.height)});
    const Size spread{
        std::clamp(room.width / size_ - build.figure.width, build.least.width, build.most.width),
        std::clamp(room.height / size_ - build.figure.height, build.least.height, build.most.height)};
    squad_->stopActions();
    squad_->setPosition(place_);
    squad_->setScale(size_);
    for (size_t i = 0; i < figures_.size(); ++i) {
        const Vec2 rank = isWide(arm()) ? wideRanks[i] : ranks[i];
        // Weapons reach ahead, and the plate lies below.
        figures_[i]->setPosition((rank.x * spread.width - 6) * facing(), rank.y * spread.height - 3);
        figures_[i]->setZ(-static_cast<int>(figures_[i]->position().y));
    }
    label_.root().setPosition(place_ + labelStands - Vec2{0, 12 * spare()});
}

void Regiment::appear() {
    if (!squad_) return;
    squad_->setVisible(true);
    label_.root().setVisible(true);
    auto& smoke = squad_->parent()->make<Animation>("animation/war/anim_frog.xml");
    smoke.setPosition(place_ + Vec2{0, 50});
    smoke.playOnce();
}

void Regiment::act(std::string_view action, std::function<void()> ended) {
    for (size_t i = 0; i < figures_.size(); ++i) {
        Animation& figure = *figures_[i];
        const auto begin = [&figure, action = std::string(action), ended = i == 0 ? ended : nullptr] {
            figure.play(action, [&figure, ended] {
                figure.play("standBy");
                if (ended) ended();
            });
        };
        if (i == 0)
            begin();
        else
            figure.after(lag * static_cast<float>(i * 5 % 4), begin);
    }
}

Vec2 Regiment::before() const {
    // An enemy who strikes the rear line stands level with the front line. On short screens that place is
    // taken, so he stands a little lower.
    const float lower = isInFront(slot_) ? 0 : 36 * std::max(0.f, 1 - spare());
    return place_ + Vec2{reach * facing(), -lower};
}

void Regiment::leap(Vec2 place) {
    const Vec2 way = place - squad_->position();
    const float height = 40;
    squad_->run(bezierBy(leapTime, way * 0.25f + Vec2{0, height}, way * 0.75f + Vec2{0, height}, way));
}

void Regiment::attack(const Regiment& target, std::function<void()> ended) {
    squad_->parent()->add(squad_->detach(), 1);  // in front of all others
    playEffect(soundOf(soldier_));
    act("attack", [this, ended = std::move(ended)] {
        if (!shoots()) leap(place_);
        ended();
    });
    if (!shoots()) leap(target.before());
}

void Regiment::rain(const Regiment& target, Node& layer, std::function<void()> ended) const {
    auto& shots = addSoldier(layer, soldier_, attacks_, "effect");
    shots.setPosition(target.place_);
    shots.setScale(target.size_);
    shots.playOnce(std::move(ended), "effect");
}

void Regiment::suffer(const pb::PB_BattleProfile::Hit& hit) {
    if (!stands()) return;
    left_ -= std::clamp(hit.drop(), 0, left_);
    act("hurt");
    // The label's own timer shows the harm, also when the squad strikes back before it has recovered.
    label_.root().after(dazed,
                        [this, harm = hit.harm(), critical = hit.critical()] { showHarm(harm, critical); });
    if (hit.harm() <= 0) return;
    auto& star = squad_->parent()->make<Animation>("animation/war/anim_blow.xml");
    star.setPosition(place_ + Vec2{-20 * facing(), 46} * size_);
    star.setScale(hit.critical() ? 1.5f : 1);
    star.setZ(2);
    star.playOnce();
}

// The number rises, and while it is read the soldiers fall.
void Regiment::showHarm(int harm, bool critical) {
    Widget& holder = label_.get(number);
    for (const char* digits : {"bNumber", "sNumber"}) holder.find(digits)->removeChildren();
    holder.find("missIcon")->setVisible(harm <= 0);
    holder.stopActions();
    holder.setPosition(numberRests);
    if (harm > 0) {
        const std::string text = "-" + std::to_string(harm);  // only digits and the sign have pictures
        Node& digits = *holder.find(critical ? "bNumber" : "sNumber");
        const float step = critical ? 26 : 17, width = step * static_cast<float>(text.size());
        for (size_t i = 0; i < text.size(); ++i) {
            auto& picture =
                digits.make<Sprite>(std::string("icon/battle/") + (critical ? 'b' : 's') + text[i] + ".png");
            picture.setAnchor({0, 0});
            picture.setPosition(step * static_cast<float>(i), 0);
        }
        // Over the middle of the squad, and never beyond the edge of the screen.
        const float size = std::min(1.f, widestNumber / width), reaches = width * size / 2 + 4;
        const float middle = std::clamp(place_.x, reaches, stage().size().width - reaches);
        digits.setScale(size);
        digits.setPosition(middle - width * size / 2 - label_.root().position().x, digits.position().y);
    }
    holder.setVisible(true);
    holder.run(sequence(moveBy(steps(11), {0, 55}), call([this] { count(); }), delay(steps(20)),
                        moveBy(steps(6), {0, 30}), call([this, &holder] {
                            holder.setVisible(false);
                            if (!stands()) label_.root().remove();
                        })));
}

// Figures fall in proportion to the soldiers.
void Regiment::count() {
    label_.text("soilderPanel/count", whole(left_));
    const auto all = static_cast<double>(figuresFor(number_, arm()));
    while (static_cast<double>(figures_.size()) > std::ceil(all * left_ / number_)) {
        figures_.back()->run(
            sequence(eased(easeIn(2), rotateBy(0.25f, -80 * facing())), fadeOut(0.35f), removeSelf()));
        figures_.pop_back();
    }
    if (!stands()) label_.hide("soilderPanel");
}

}  // namespace korvalt
