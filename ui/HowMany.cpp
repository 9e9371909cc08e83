/*
 * Keeps a slider, two buttons and a text field in step on one number from 1 to a limit. Whatever
 * the player touches ends in the static choose(), which limits the number, stores it, sets the
 * controls and reports a change. The state lies in a shared Choice that the handlers hold too, so
 * they do not depend on the HowMany object.
 */
#include "ui/HowMany.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <string>
#include <utility>

#include "engine/TextField.h"

namespace korvalt {
namespace {

constexpr const char *slider = "Slider", *minus = "Button_jian", *plus = "Button_jia", *field = "soilderNum";

// An empty field counts as the least number, and one that is too large for an int as the limit.
int numberOf(const std::string& typed, int limit) {
    // Stays 0 if there is nothing to read, which choose() raises to 1. With a limit of 500,
    // "99999999999" gives 500.
    int number = 0;
    const auto [end, error] = std::from_chars(typed.data(), typed.data() + typed.size(), number);
    return error == std::errc::result_out_of_range ? limit : number;
}

}  // namespace

HowMany::HowMany(const View& panel, int limit, std::function<void(int)> changed)
    : choice_(std::make_shared<Choice>(Choice{panel, limit, 1, std::move(changed)})) {
    const auto choice = choice_;
    panel.onClick(minus, [choice] { choose(choice, choice->number - 1); });
    panel.onClick(plus, [choice] { choose(choice, choice->number + 1); });
    panel.onSlide(slider, [choice](double part) {
        // With a limit of 100, the middle of the slider gives 1 + lround(49.5) = 51, and its end
        // gives 100.
        choose(choice, 1 + static_cast<int>(std::lround(part * (choice->limit - 1))));
    });
    if (panel.find<engine::TextField>(field)) {
        panel.onType(field, [choice](const std::string& typed) {
            choose(choice, numberOf(typed, choice->limit), true);
        });
        // Once he has finished, the field is written again, so an empty one shows the number that
        // counts.
        panel.onTyped(field, [choice](const std::string&) { choose(choice, choice->number); });
    }
    // Sets the controls. The number is 1 already, so `changed` is not called for it.
    choose(1);
}

void HowMany::choose(int number) const {
    if (choice_) choose(choice_, number);
}

void HowMany::setLimit(int limit) const {
    if (!choice_) return;
    choice_->limit = limit;
    // A larger limit leaves the field alone. If 50 was chosen and the limit falls to 30, the field
    // shows 30 and `changed` hears of it.
    choose(choice_, choice_->number, true);  // he may be typing
}

void HowMany::choose(const std::shared_ptr<Choice>& choice, int wanted, bool typing) {
    // A limit of 0 or less counts as 1, because clamp() needs a range that is not upside down.
    const int limit = std::max(1, choice->limit), number = std::clamp(wanted, 1, limit);
    const bool isNew = number != std::exchange(choice->number, number);
    const View& panel = choice->panel;
    if (!panel) return;
    // A limit of 1 would divide by zero, so the slider then stands at its start.
    panel.progress(slider, limit > 1 ? (number - 1.) / (limit - 1) : 0);
    panel.enable(slider, limit > 1);
    panel.enable(minus, number > 1);
    panel.enable(plus, number < limit);
    // A player who has emptied the field is about to type another number.
    if (!typing || wanted > limit) panel.text(field, std::to_string(number));
    if (isNew && choice->changed) choice->changed(number);
}

}  // namespace korvalt
