#pragma once

#include <functional>
#include <string_view>

#include "base/Observer.h"
#include "ui/View.h"

namespace korvalt {

// What has become of something that the server was asked to tell.
enum class Answer { Awaited, Told, Refused };

// Such a thing, whoever asks for it (net/Question.h).
class Asked {
public:
    // Told stays so while it is asked again. Refused is also what isn't answered within 15 seconds, until it
    // is, or before the connection was lost.
    Answer answer() const { return answer_; }
    Signal<> changed;

protected:
    ~Asked() = default;

    Answer answer_ = Answer::Awaited;
};

constexpr float belowTop = 50;  // of a panel, where signs stand

// The sign in a panel that has nothing to show, so far below its top: a text, and a smaller one.
Widget& addEmptySign(Widget& around, std::string_view text, std::string_view more, float down);
// That it isn't told yet, after a moment; or won't be, with a button that asks again.
Widget& addAnswerSign(Widget& around, Answer answer, std::function<void()> askAgain, float down);

// Shows a panel once the server has told what belongs there, and until then how that stands. Call it again
// whenever the answer changes; lists do so by themselves (ui/List.h, `tells`).
//     if (showAnswer(view("lord"), PvpData->profile.answer(), [this] { ask(); })) showLord();
bool showAnswer(const View& panel, Answer answer, std::function<void()> askAgain);

}  // namespace korvalt
