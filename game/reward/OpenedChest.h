#pragma once

#include <functional>
#include <string>
#include <vector>

#include "base/Reward.h"
#include "ui/Dialog.h"

namespace korvalt {

// A chest that opens in front of a dark screen. The prizes fly out of it, one after the other.
class OpenedChest : public Dialog {
public:
    // Texts that replace "You've found something!" and the explanation of a single prize.
    struct Words {
        std::string title, note;
    };
    // Without `again` the player can't ask for more. `ended` is called when all is gone from the screen.
    explicit OpenedChest(std::vector<Reward> prizes, std::function<void()> again = {},
                         std::function<void()> ended = {}, const Words& words = {});

private:
    void closeCallback() override {
        if (ended_) ended_();
    }
    void openChest();
    void fly(size_t prize);
    void glow(size_t prize);
    std::string iconOf(size_t prize) const;

    const std::vector<Reward> prizes_;
    const std::function<void()> again_, ended_;
};

}  // namespace korvalt
