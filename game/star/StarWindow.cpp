/*
 * Shows the constellations as pages side by side and keeps them in step with StarMapData. next_ is
 * the star that the map shows as next, while nextStar() is the one in the data. When they differ,
 * refresh() first lets the lit star burst, if it can be seen, and moveOn() catches up afterwards.
 * showPages() then builds the visible page with its neighbours and gives each star on them its
 * animation.
 */
#include "game/star/StarWindow.h"

#include <algorithm>
#include <cmath>
#include <string>
#include <utility>

#include "engine/Action.h"
#include "engine/Scheduler.h"
#include "game/star/StarDialog.h"
#include "state/StarMapData.h"
#include "ui/DialogManager.h"

namespace korvalt {
namespace {

constexpr const char *stones = "Label_xingshi", *forwards = "Button_fanye_y", *back = "Button_fanye_z",
                     *closed = "jiesuo";
constexpr float turning = 0.3f;
constexpr float flight = 50 / 60.f, explosion = 50 / 60.f;  // the next star flies in, a lit one bursts
constexpr float belowMiddle = 20;  // keeps the highest stars clear of the name on short screens
constexpr int darkest = 50, brightest = 255;

std::string nameOf(const char* animation) {
    return "ui/star/animation/anim_" + std::string(animation) + ".xml";
}
// The last star of a constellation is larger, and so is its burst.
float scaleOf(Star star) { return star.place == Star::last ? 1.5f : 1; }
std::string buttonOf(Star star) { return "Button_" + std::to_string(star.place); }

// The star comes from near the viewer: its scale falls from 3 to 1, or from 3.5 to 1.5 for a last
// star, while it fades in.
engine::ActionPtr flyIn(float scale) {
    return engine::tween(flight, [scale](engine::Node& star, float part) {
        constexpr float far = 2;
        star.setScale(scale + far * (1 - part));
        star.setOpacity(static_cast<int>(255 * part));
    });
}

}  // namespace

StarWindow::StarWindow(const View& tab)
    : View(tab.fillWith("xingtu")), pages_(get<engine::PageView>("ScrollView")) {
    // Every constellation gets an empty room at once, so that the pages can be counted and turned.
    // showPages() finds a room by its index, which is the constellation less one.
    for (int i = 0; i < Star::constellations; ++i) {
        auto& room = pages_->content().make<Widget>();
        room.setAnchor({0, 0});
        room.setSize(pages_->size());
        room.setStick(engine::Stick::Low, engine::Stick::Both);
    }
    // Pages are rebuilt only when another one comes into view, not at each step of the scrolling.
    scrolled_ = pages_->scrolled().subscribe([this] {
        if (page() != seen_) showPages();
    });
    onClick(forwards, [this] { turnTo(page() + 1, turning); });
    onClick(back, [this] { turnTo(page() - 1, turning); });
    get("Panel_0/ImageView_xingshi").make<Animation>(nameOf("jingshi"));
    root().everySeen([this] { twinkle(); }, engine::Scheduler::beat, "twinkle");
    refresh();
}

void StarWindow::turnTo(int page, float seconds) const {
    // The clamp also serves an empty Star, whose constellation 0 leads to the first page. The view
    // counts from 0, the rest of this class from 1.
    pages_->turnTo(std::clamp(page, 1, Star::constellations) - 1, seconds);
}

void StarWindow::refresh() {
    text(stones, std::to_string(StarMapData->starStones()));
    const bool mayLight = whyClosed(1).empty();
    // look() is called once, when the map is first found open. mayLight_ has to be set before
    // showPages(), which reads it for the arrows.
    if (mayLight && !std::exchange(mayLight_, true)) StarMapData->look();
    pages_->setDirection(mayLight ? engine::ScrollView::Direction::Horizontal
                                  : engine::ScrollView::Direction::None);
    // The end of the burst calls moveOn(), which reads the data again, so a change that comes
    // meanwhile isn't lost.
    if (bursts_) return;
    const Star next = nextStar();
    if (next != next_ && !burst(next_)) return moveOn();
    showPages();
}

void StarWindow::letChoose(int star) const {
    DialogManager->close<StarDialog>();
    open<StarDialog>(star);
}

void StarWindow::moveOn() {
    // The first time, the view jumps to its page instead of turning there.
    const bool isFirst = next_ == Star();
    next_ = nextStar();
    // When all are lit, the next star is 12-8, one place behind the last.
    const bool isAll = next_.place > Star::last;
    text("Panel_0/Label", isAll ? phrase("KV_Star_AllDone") : phrase("Star_now", next_.name()));
    turnTo(next_.constellation, isFirst ? 0 : turning);
    // Needed even if the page stays the same, because the stars on it have changed.
    showPages();
}

bool StarWindow::burst(Star star) {
    // Nothing bursts at the first refresh, after the last star, when the data has gone back to an
    // earlier star, or while the view is hidden.
    if (star == Star() || star.place > Star::last || star > nextStar() || !root().shown()) return false;
    Page& page = constellations_[star.constellation - 1];
    const auto& waiting = page.stars[star.place - 1];
    if (!waiting || page.shines[star.place - 1] != Shine::Waiting) return false;
    auto& burst = waiting->parent()->make<Animation>(nameOf("bomb"));
    burst.setPosition(waiting->position());
    burst.setScale(scaleOf(star));
    burst.playOnce({}, "normal");
    // Only hidden, so that showStar() still finds it and removes it when the star becomes Lit.
    waiting->setVisible(false);
    bursts_ = true;
    // Timed on the whole view, since the star's page may be gone by then.
    root().after(explosion, [this] {
        bursts_ = false;
        open<StarShines>();
        moveOn();
    });
    return true;
}

void StarWindow::showPages() {
    seen_ = page();
    showWhereWeAre();
    const auto& rooms = pages_->content().children();
    for (int constellation = 1; constellation <= Star::constellations; ++constellation) {
        Page& page = constellations_[constellation - 1];
        engine::Node& room = *rooms[constellation - 1];
        // With page 5 in view, 4 to 6 are kept. The others lose their picture and their record
        // together, so that coming back builds their stars anew.
        if (std::abs(constellation - seen_) > 1) {
            if (page.picture) room.removeChildren();
            page = {};
            continue;
        }
        if (!page.picture) {
            page.picture = room.add(loadLayout("xing" + std::to_string(constellation)));
            Widget& picture = page.picture.root();
            picture.setAnchor({0, 0});
            picture.setStick(engine::Stick::Low, engine::Stick::Middle);
            picture.setPosition(0, (room.size().height - picture.size().height) / 2 - belowMiddle);
        }
        showStars(constellation);
    }
}

void StarWindow::showStars(int constellation) {
    const bool isOpen = next_ != Star() && whyClosed(constellation).empty();
    // Stars compare by constellation, then by place. If 2-3 is next, 1-7 and 2-2 are Lit, 2-3 is
    // Waiting and 2-4 is Locked.
    for (Star star{constellation, 1}; star.place <= Star::last; ++star.place)
        showStar(star, !isOpen         ? Shine::None
                       : star < next_  ? Shine::Lit
                       : star == next_ ? Shine::Waiting
                                       : Shine::Locked);
}

void StarWindow::showStar(Star star, Shine shine) {
    // Indexed by Shine, so both must keep the same order. The comparisons with Shine::Locked rely
    // on that order too.
    constexpr const char* animations[] = {"", "lock", "wait", "unlock"};
    Page& page = constellations_[star.constellation - 1];
    auto& shown = page.stars[star.place - 1];
    Widget& seat = page.picture.get(buttonOf(star));
    // A star that hasn't changed keeps its animation, which would otherwise start again at each
    // refresh.
    if (std::exchange(page.shines[star.place - 1], shine) == shine && (shown || shine == Shine::None)) {
        seat.setTouchable(shine > Shine::Locked);
        return;
    }
    if (shown) shown->remove();
    if (shine != Shine::None) {
        auto& animation = seat.make<Animation>(nameOf(animations[static_cast<int>(shine)]));
        animation.setPosition(seat.size().width / 2, seat.size().height / 2);
        animation.setScale(scaleOf(star));
        if (shine == Shine::Waiting) animation.run(flyIn(scaleOf(star)));
        shown = animation;
    }
    if (shine > Shine::Locked)
        page.picture.onSafeClick(buttonOf(star), [star] { open<StarDialog>(star.id()); });
    seat.setTouchable(shine > Shine::Locked);
}

void StarWindow::showWhereWeAre() const {
    text("Label_name", phrase("Star_" + std::to_string(seen_)));
    const std::string reason = whyClosed(seen_);
    show(closed, !reason.empty());
    text("gottenText", reason);
    show(back, mayLight_ && seen_ > 1);
    show(forwards, mayLight_ && seen_ < Star::constellations);
}

// Two layers of small stars, one of which fades while the other one lights up.
void StarWindow::twinkle() {
    get("ImageView1").setOpacity(brightness_);
    get("ImageView2").setOpacity(darkest + brightest - brightness_);
    // Turns round at both ends. It starts at 255, so the first step leads to 250, and 41 steps
    // lead down to 50. The two layers always add up to 305.
    if (brightness_ <= darkest || brightness_ >= brightest) brighter_ = -brighter_;
    brightness_ += brighter_;
}

}  // namespace korvalt
