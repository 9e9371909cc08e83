/*
 * Fills the nameplate of a building or field: its name, its level or a padlock, an arrow if it can
 * grow, and a countdown with a hammer while work goes on. The constructor places the layout among
 * the plates; show() can then be called for each change and ends with showWork().
 */
#include "game/city/Nameplate.h"

#include <memory>

#include "engine/Label.h"
#include "state/Requirements.h"
#include "ui/Countdown.h"

namespace korvalt {
namespace {

constexpr float behindSign = 34, gap = 8, endGap = 14;

// Also true for what can be built anew, such as a farm on an empty plot.
bool canGrow(const Construction& construction) {
    if (CityData->actions().find(construction.id) ||
        static_cast<int>(CityData->actions().size()) >= CityData->queues())
        return false;
    // The type comes from the argument, because CityData has None for an empty plot that is shown
    // as a farm. There the level is 0, so the row for level 1 is asked for. Without a next row
    // nothing can grow.
    const Row next = levelRow(construction.type, CityData->at(construction.id).level + 1);
    return next && allMet(requirementsOf(next));
}

}  // namespace

Nameplate::Nameplate(engine::Node& plates, engine::Vec2 place, float width, engine::Vec2 work) {
    auto layout = loadLayout("zhucheng_jianzhu");
    layout->setAnchor({0, 0});
    layout->setPosition(place + engine::Vec2{(width - layout->size().width) / 2, 0});
    // From here on the place of the work is counted from the layout, whose children the hammer and
    // the bar are.
    work_ = work - layout->position();
    view_ = View(plates.add(std::move(layout)));
}

void Nameplate::show(const Construction& construction, bool locked) {
    view_.root().setVisible(true);
    view_.text("Label_jianzhu", titleOf(construction.type));
    view_.text("Label_dengji", std::to_string(construction.level));
    const bool hasLevel = !locked && construction.level > 0;
    view_.show("level", hasLevel);
    view_.show("ImageView_suo_x", locked);

    // The plate is as wide as its contents, and centred.
    const bool grows = !locked && canGrow(construction);
    view_.show("can_grow", grows);
    auto& name = view_.get<engine::Label>("Label_jianzhu");
    const float start = hasLevel || locked ? behindSign : endGap;
    name.setPosition(start + name.anchor().x * name.size().width, name.position().y);
    Widget &plate = view_.get("plate"), &arrow = view_.get("can_grow");
    // Measured by the text and not by the label's box. With a start of 34 and a text of 80 this is
    // 114, and the plate is 128 wide; an arrow of 30 goes from 122 to 152 and makes it 160.
    const float end = name.frame().x + name.textSize().width;
    arrow.setPosition(end + gap + arrow.anchor().x * arrow.size().width, arrow.position().y);
    const float width = grows ? arrow.frame().right() + gap : end + endGap;
    plate.setSize({width, plate.size().height});
    plate.setPosition((view_.root().size().width - width) / 2, plate.position().y);

    showWork(construction);
}

void Nameplate::showWork(const Construction& construction) {
    const View bar = view_.view("jindutiao");
    const TimedAction* work = CityData->actions().find(construction.id);
    if (!work) {
        endCountDown(bar);
        if (hammer_) hammer_->remove();
        return;
    }
    // Set at every call, so that a changed end time shows, while the hammer below is made just
    // once for each work.
    countDown(bar, work->time, CityData->upgradeTime(construction.id));
    if (hammer_) return;
    auto hammer = std::make_unique<Animation>("animation/scene/LevelUpPoint.xml");
    hammer_ = view_.root().add(std::move(hammer), -1);  // behind the name
    hammer_->setPosition(work_);
    // Puts the bar's right edge at the place of the work, whatever its anchor: 100 wide and
    // anchored at 0.5, it stands 50 to the left.
    bar.root().setPosition(work_.x - bar.root().size().width * (1 - bar.root().anchor().x),
                           bar.root().position().y);
}

}  // namespace korvalt
