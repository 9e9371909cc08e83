#pragma once

#include <functional>
#include <memory>

#include "ui/View.h"

namespace korvalt {

// How many? The player chooses a number from one to a limit, with the "Slider" of a panel, "Button_jian"
// (minus), "Button_jia" (plus) and "soilderNum", a label or a field to type in.
//     howMany_ = HowMany(part, std::min(100, idle), [this](int number) { showCosts(number); });
// When the limit changes while he chooses, his number stays within it. Copies share one choice.
class HowMany {
public:
    HowMany() = default;
    // `changed` is called whenever the number changes, whoever changes it, but not for the 1 with which it
    // begins.
    HowMany(const View& panel, int limit, std::function<void(int number)> changed);

    int number() const { return choice_ ? choice_->number : 1; }
    void choose(int number) const;
    void setLimit(int limit) const;

private:
    struct Choice {
        View panel;
        int limit, number = 1;
        std::function<void(int)> changed;
    };
    static void choose(const std::shared_ptr<Choice>& choice, int number, bool typing = false);

    std::shared_ptr<Choice> choice_;
};

}  // namespace korvalt
