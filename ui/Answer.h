#pragma once

#include <functional>
#include <string_view>

#include "base/Observer.h"
#include "ui/View.h"

namespace korvalt {

// What has become of something that the server was asked to tell.
enum class Answer { Awaited, Told, Refused };

// Something that the server is asked to tell (see net/Question.h).
class Asked {
public:
    // What was told stays Told while it is asked for again. It is also Refused when no answer has come within
    // 15 seconds, until one comes after all, or when the connection is lost before.
    Answer answer() const { return answer_; }
    Signal<> changed;

protected:
    ~Asked() = default;

    Answer answer_ = Answer::Awaited;
};

constexpr float belowTop = 50;  // how far below the top of a panel signs stand

// Adds a sign to a panel that has nothing to show: a text, and a smaller one below. `down` is how far below
// the top of the panel it stands.
Widget& addEmptySign(Widget& around, std::string_view text, std::string_view more, float down);
// Adds a sign which says, after a moment, that the answer isn't there yet, or that there was none, with a
// button that asks again.
Widget& addAnswerSign(Widget& around, Answer answer, std::function<void()> askAgain, float down);

// Shows a panel once the server has told what belongs there. Until then, such a sign stands in its place.
// Call it again whenever the answer changes; lists do so by themselves (ui/List.h, `tells`).
//     if (showAnswer(view("lord"), PvpData->profile.answer(), [this] { ask(); })) showLord();
bool showAnswer(const View& panel, Answer answer, std::function<void()> askAgain);

}  // namespace korvalt
