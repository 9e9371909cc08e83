#pragma once

#include "ui/BaseWindow.h"

namespace korvalt {

enum class Challenge { Campaign = 1, Tower, Arena };

// Opens the challenge. If the lord's level is too low, it tells which one opens it, and returns false.
bool enter(Challenge challenge);

// The Challenge Tower of the city: a picture for each challenge.
class FuBenWindow : public BaseWindow {
public:
    FuBenWindow();

    // What the guide points at.
    Widget* getFightButton() const { return find("ImageView_1"); }
    Widget* closeBtn() const { return find("Button_guanbi"); }

private:
    void initPage(View page, int) override;
};

}  // namespace korvalt
