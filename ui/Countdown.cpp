/*
 * Writes the time left until a moment on the server's clock, at once and then again at intervals.
 * The repetition hangs on the root of the view under a name, by which endCountDown() ends it.
 */
#include "ui/Countdown.h"

#include <algorithm>

#include "base/Format.h"
#include "base/ServerTimeData.h"

namespace korvalt {
namespace {

constexpr char counting[] = "countdown";
// Often enough for the seconds to pass evenly.
constexpr float countEvery = 0.25f;

void show(const View& panel, std::int64_t end, double whole) {
    const int left = ServerTimeData->secondsUntil(end);
    panel.text("Label", durationText(left));
    // With 90 of 120 seconds left the bar stands at 1 - 0.75 = 0.25. Clamping keeps it at 0 when
    // more is left than the whole, and a whole of 0 isn't divided by.
    panel.progress("LoadingBar", whole > 0 ? std::clamp(1 - left / whole, 0., 1.) : 0);
}

}  // namespace

void countDown(const View& panel, std::int64_t end, double wholeSeconds) {
    panel.show("");
    show(panel, end, wholeSeconds);
    panel.root().everySeen([=] { show(panel, end, wholeSeconds); }, countEvery, counting);
}

void endCountDown(const View& panel) {
    panel.hide("");
    panel.root().endEvery(counting);
}

void showTimeLeft(const View& view, std::string_view label, std::int64_t end) {
    // The label is copied into a string because the caller's characters may be gone at the next
    // repetition.
    const auto show = [view, label = std::string(label), end] {
        view.text(label, longDurationText(ServerTimeData->secondsUntil(end)));
    };
    show();
    view.root().everySeen(show, 1, "time left");
}

void showUntil(const View& panel, std::string_view label, std::int64_t end) {
    const auto show = [panel, label = std::string(label), end] {
        const int left = ServerTimeData->secondsUntil(end);
        panel.show("", left > 0);
        panel.text(label, durationText(left));
    };
    show();
    panel.root().everySeen(show, 1, "time left");
}

}  // namespace korvalt
