/*
 * Draws a GuideSight over the game: a frame and shade around the opening, an arrow, the steward's
 * words and the exit. The guide calls show again and again; an unchanged sight costs nothing, a
 * changed one is laid out anew. The order in show matters, since each part needs the place of the
 * one before: the arrow's area tells the words what to keep free, and the exit hangs on the words.
 * Taps on the words or the shade come back to the guide as GuideMoment::NewHand.
 */
#include "game/guide/GuideOverlay.h"

#include <algorithm>
#include <utility>

#include "engine/Action.h"
#include "ui/Guide.h"
#include "ui/Layers.h"

namespace korvalt {
namespace {

using namespace engine;

// The distance between the frame and the widget inside it.
constexpr float margin = 8;
// arrowMoves counts before the scale, so on the screen the arrow swings by 24 * 0.8 = 19.2.
constexpr float arrowSize = 0.8f, arrowMoves = 24, arrowSeconds = 0.3f;
constexpr float blinkSeconds = 0.8f;
constexpr int faint = 60;
// The distance between the steward's words and the widgets that they are about.
constexpr float gap = 14;
// The upper strip of the words contains only the steward's head.
constexpr float strip = 12;
// The height of the words when they point at nothing, as a part of the screen's.
constexpr float alone = 0.15f;
// How far the exit stays from the right edge of the words.
constexpr float beside = 28;
constexpr double betweenTaps = 1000;  // milliseconds

// With the anchor at 0, 0 the position is the lower left corner. An empty or negative size hides
// the widget, which is how an empty Rect switches a part off.
void place(Widget& widget, const Rect& rect) {
    widget.setAnchor({0, 0});
    widget.setPosition(rect.x, rect.y);
    widget.setSize({rect.width, rect.height});
    widget.setVisible(rect.width > 0 && rect.height > 0);
}

// Grows on all four sides: {20, 40, 600, 80} by 8 becomes {12, 32, 616, 96}.
Rect grown(const Rect& rect, float by) {
    return {rect.x - by, rect.y - by, rect.width + 2 * by, rect.height + 2 * by};
}

void goOn() { tellGuide(GuideMoment::NewHand); }

// The second move is the exact opposite of the first, so the node doesn't drift however long it
// runs.
void beat(Node& node, Vec2 way, float seconds) {
    node.run(forEver(sequence(moveBy(seconds, way), moveBy(seconds, Vec2{} - way))));
}

}  // namespace

GuideOverlay::GuideOverlay(std::function<void()> leave) : leave_(std::move(leave)) {
    const View layer((*Layers)[Layer::Highest]);
    const View overlay = layer.fillWith("UI_NewHandAdjustLayer");
    root_ = overlay.root();
    // Stays hidden until show gets a sight that differs from an empty one.
    root_->setVisible(false);
    overlay.onClick("close", [this] { leave_(); });
    for (const char* part : {"nothing", "top", "down", "left", "right"})
        overlay.onSafeClick(part, goOn, betweenTaps);
    Widget& frame = overlay.get("btn");
    frame.run(forEver(sequence(fadeTo(blinkSeconds, faint), fadeTo(blinkSeconds, 255))));
}

GuideOverlay::~GuideOverlay() {
    if (root_) root_->remove();
}

Widget* GuideOverlay::words() const {
    return bubble_ && !sight_.goesOn.empty() ? bubble_->find<Widget>("PromptBg") : nullptr;
}

void GuideOverlay::show(const GuideSight& sight) {
    // The sight contains the size of the screen, so a resized window gets past this comparison
    // even when nothing else has changed.
    if (!root_ || sight == sight_) return;
    const GuideSight before = std::exchange(sight_, sight);
    root_->setVisible(sight_ != GuideSight());
    // showWords fills the bubble only when it creates it, so other words need a new bubble. With
    // the same words the old one is just moved, and its arrow keeps its rhythm.
    if (before.words != sight_.words || before.goesOn != sight_.goesOn)
        if (bubble_) bubble_->remove();
    // The layout and the direction of the swing are chosen at creation, so the arrow is made anew
    // for each new sight.
    if (arrow_) arrow_->remove();
    showOpening();
    const Rect shown = showArrow();
    showWords(sight_.about ? shown.with(*sight_.about) : shown);
    showExit();
}

void GuideOverlay::showOpening() {
    const View overlay(*root_);
    const Size screen = stage().size();
    const Rect open = sight_.opening ? grown(*sight_.opening, margin) : Rect();
    const bool shaded = sight_.shaded && sight_.opening;
    const auto veil = [&](const char* name, const Rect& rect) {
        place(overlay.get(name), shaded ? rect : Rect());
        // The shade takes taps only in steps that go on by a tap.
        overlay.get(name).setTouchable(!sight_.goesOn.empty());
    };
    // Four strips leave the opening free. On a screen of 640 x 960 with the opening {12, 32, 616,
    // 96}, the top one is {0, 128, 640, 832} and the right one {628, 32, 12, 96}.
    veil("top", {0, open.top(), screen.width, screen.height - open.top()});
    veil("down", {0, 0, screen.width, open.y});
    veil("left", {0, open.y, open.x, open.height});
    veil("right", {open.right(), open.y, screen.width - open.right(), open.height});
    place(overlay.get("btn"), open);
    overlay.show("nothing", !sight_.goesOn.empty() && !sight_.opening);
}

Rect GuideOverlay::showArrow() {
    if (!sight_.opening) return {};
    const Rect open = grown(*sight_.opening, margin);
    if (sight_.arrow == Arrow::None) return open;
    constexpr float room = 110 * arrowSize;
    // An arrow needs 110 * 0.8 = 88 above or below the opening, else it changes sides: with open.y
    // at 32, Below becomes Above. Right stays as it is.
    const Arrow arrow = sight_.arrow == Arrow::Below && open.y < room                          ? Arrow::Above
                        : sight_.arrow == Arrow::Above && stage().height() - open.top() < room ? Arrow::Below
                                                                                               : sight_.arrow;
    if (!arrow_) {
        const char* layout = arrow == Arrow::Above   ? "arrow-down"
                             : arrow == Arrow::Below ? "arrow-up"
                                                     : "arrow-leftxxx";
        arrow_ = root_->add(loadLayout(layout));
        arrow_->setAnchor({0, 0});
        arrow_->setScale(arrowSize);
        const Vec2 away = arrow == Arrow::Above   ? Vec2{0, arrowMoves}
                          : arrow == Arrow::Below ? Vec2{0, -arrowMoves}
                                                  : Vec2{arrowMoves, 0};
        // Only the inner node swings; the position of arrow_ itself remains free to be set below.
        beat(View(*arrow_).get("Root"), away, arrowSeconds);
    }
    const Size size{arrow_->size().width * arrowSize, arrow_->size().height * arrowSize};
    const Vec2 middle = open.centre();
    const Vec2 corner = arrow == Arrow::Above   ? Vec2{middle.x - size.width / 2, open.top()}
                        : arrow == Arrow::Below ? Vec2{middle.x - size.width / 2, open.y - size.height}
                                                : Vec2{open.right(), middle.y - size.height / 2};
    // An arrow on the right swings further to the right, so the clamp keeps that much room at the
    // edge.
    const float way = arrow == Arrow::Right ? arrowMoves * arrowSize : 0;
    arrow_->setPosition(std::clamp(corner.x, 0.f, Stage::width - size.width - way), corner.y);
    return open.with(grown({corner.x, corner.y, size.width, size.height}, arrowMoves * arrowSize / 2));
}

// Shows the words below the widgets that they are about, or above them where there is no room below. Without
// an opening, that is above them, too.
void GuideOverlay::showWords(const Rect& keepFree) {
    if (sight_.words.empty()) return;
    if (!bubble_) {
        bubble_ = root_->add(loadLayout("NPCprompt"));
        bubble_->setAnchor({0, 0});
        const View bubble(*bubble_);
        bubble.text("PromptText", sight_.words);
        const bool goesOn = !sight_.goesOn.empty();
        for (const char* part : {"promptWord", "jiantou", "jiantou_touyin"}) bubble.show(part, goesOn);
        if (goesOn) {
            constexpr float up = 10, seconds = 0.5f;
            bubble.text("promptWord", sight_.goesOn);
            beat(bubble.get("jiantou"), {0, up}, seconds);
            bubble.onSafeClick("PromptBg", goOn, betweenTaps);
        }
    }
    const float height = bubble_->size().height, screen = stage().height();
    // The words may reach into the kept area by the strip. With a height of 200, keepFree.y = 195
    // still counts as below (195 >= 188), and y becomes 0 instead of -19; at 150 the words go
    // above.
    const bool below = keepFree.y >= height - strip;
    const float y = keepFree == Rect() ? screen * alone
                    : below            ? std::max(0.f, keepFree.y - gap - height)
                                       : std::min(keepFree.top() + gap, screen - height);
    bubble_->setPosition(0, y);
}

// The exit lies at the corner of the steward's words; anywhere else they could cover it.
void GuideOverlay::showExit() {
    Widget& exit = View(*root_).get("close");
    exit.setVisible(sight_.canLeave && bubble_);
    if (!bubble_) return;
    exit.setAnchor({1, 1});
    exit.setPosition(bubble_->frame().right() - beside, bubble_->frame().top() - strip);
    // The bubble is added to the root later than the exit and would otherwise lie over it.
    exit.setZ(1);
}

}  // namespace korvalt
