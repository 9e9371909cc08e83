#pragma once

#include "base/Language.h"
#include "ui/BaseWindow.h"
#include "ui/List.h"

namespace korvalt {

// Lets the player choose the language of the game.
class SelectLanguageWindow : public BaseWindow {
public:
    SelectLanguageWindow();

private:
    List<Language> languages_;
};

}  // namespace korvalt
