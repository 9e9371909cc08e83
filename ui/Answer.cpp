/*
 * Shows a sign in place of a panel while its answer is awaited or after it was refused.
 * showAnswer() hides the panel, lays a widget of the same size and position into its parent and
 * has addAnswerSign() fill it, which builds on addEmptySign(). The widget's name joins the answer
 * and the panel's name; by it a later call finds the sign, to keep or remove it.
 */
#include "ui/Answer.h"

#include <algorithm>

namespace korvalt {
namespace {

constexpr float margin = 12;    // beside the sign
constexpr float height = 142;   // of a sign with its button
constexpr float moment = 0.4f;  // in which most answers come

}  // namespace

Widget& addEmptySign(Widget& around, std::string_view text, std::string_view more, float down) {
    Widget& sign = around.add(loadLayout("kongbai_1"));
    sign.setSize({std::min(sign.size().width, around.size().width - 2 * margin), sign.size().height});
    sign.setAnchor({0.5f, 1});
    // The anchor is the middle of the upper edge, so `down` is the gap left above the sign.
    sign.setPosition(around.size().width / 2, around.size().height - down);
    sign.setStick(engine::Stick::Middle, engine::Stick::High);
    const View view(sign);
    view.text("wenzi", text);
    view.text("TextArea", more);
    view.show("TextArea", !more.empty());
    return sign;
}

Widget& addAnswerSign(Widget& around, Answer answer, std::function<void()> askAgain, float down) {
    const bool isRefused = answer == Answer::Refused;
    Widget& sign = addEmptySign(around, phrase(isRefused ? "KV_NOT_TOLD" : "KV_Loading"), "", down);
    const View view(sign);
    view.show("again", isRefused);
    view.onSafeClick("again", std::move(askAgain));
    if (isRefused) return sign;
    view.hide("wenzi");
    // The text waits for a moment, so that a quick answer comes without it flashing up.
    sign.after(moment, [view] { view.show("wenzi"); });
    return sign;
}

bool showAnswer(const View& panel, Answer answer, std::function<void()> askAgain) {
    Widget& shown = panel.root();
    engine::Node& around = *shown.parent();
    const auto nameFor = [&](Answer answer) {
        return "answer " + std::to_string(static_cast<int>(answer)) + shown.name();
    };
    const std::string name = nameFor(answer);
    // Told is neither of the two, so it clears both signs.
    for (const Answer other : {Answer::Awaited, Answer::Refused})
        if (engine::Node* sign = other == answer ? nullptr : around.find(nameFor(other))) sign->remove();
    shown.setVisible(answer == Answer::Told);
    // A sign for the same answer stays as it is, with the askAgain it was given first.
    if (answer == Answer::Told || around.find(name)) return answer == Answer::Told;
    Widget& place = around.make<Widget>();
    place.setName(name);
    place.setSize(shown.size());
    place.setAnchor(shown.anchor());
    place.setPosition(shown.position());
    // A panel 342 high gives (342 - 142) / 2 = 100, if belowTop allows as much; one lower than the
    // sign gives 0.
    const float down = std::clamp((shown.size().height - height) / 2, 0.f, belowTop);
    addAnswerSign(place, answer, std::move(askAgain), down);
    return false;
}

}  // namespace korvalt
