#pragma once

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <string>
#include <utility>

#include "base/Language.h"
#include "base/Modules.h"
#include "engine/Pilot.h"
#include "host/Files.h"
#include "host/testing/TestFolders.h"
#include "ui/DialogManager.h"
#include "ui/Modules.h"
#include "ui/testing/ReadAloud.h"

namespace korvalt {

// A fresh game without a screen, with all that ships: for tests of windows and of what windows are made of.
class UiTest : public testing::Test {
protected:
    explicit UiTest(engine::StageSettings settings = {}) : pilot(settings) {
        makeBaseModules(modules);
        makeUiModules(modules);
    }

    host::TestFolders folders;
    engine::Pilot pilot;
    Modules modules;
};

// The smallest, the tallest, the widest and the commonest screen, for what has to look right on all of them:
//     INSTANTIATE_TEST_SUITE_P(Screens, HarbourTest, allScreens(), screenName);
inline auto allScreens() {
    using engine::StageSettings;
    return testing::Values(
        StageSettings{.width = 640, .height = 960}, StageSettings{.width = 720, .height = 1600},
        StageSettings{.width = 1080, .height = 2340}, StageSettings{.width = 1536, .height = 2048});
}
inline std::string screenName(const testing::TestParamInfo<engine::StageSettings>& info) {
    return "Width" + std::to_string(info.param.width);
}

// A test that runs on each of them, in Chinese on the tallest, so that its pictures show all that players
// see:
//     class HarbourTest : public OnAllScreens<LordTest> {
//     protected:
//         HarbourTest() : OnAllScreens("harbour") {}
//     };
template <class Base>
class OnAllScreens : public Base, public testing::WithParamInterface<engine::StageSettings> {
protected:
    // The names of the pictures begin with `name`.
    explicit OnAllScreens(std::string name, engine::StageSettings screen = GetParam())
        : Base(screen), name_(std::move(name)), width_(std::to_string(screen.width)) {
        if (screen.width == 720) LanguageManager->changeLang("zh-CN");
    }

    // Takes a picture once all has come to rest. In English, the window on top (or the whole screen without
    // one) and the message above it have to say these words among others (ui/testing/ReadAloud.h):
    //     picture("ranking", "first Ursula 5001 … Your place: 12");
    void picture(const std::string& what, const std::string& words = "…") {
        this->pilot.wait(0.5f);
        pictureNow(what, words);
    }
    // Takes the picture at once, while something moves.
    void pictureNow(const std::string& what, const std::string& words = "…") {
        this->pilot.picture(name_ + "_" + what + "_" + width_);
        if (width_ != "640") return;
        const Dialog* window = DialogManager->topDialog();
        const std::string said = window && window->style().modal
                                     ? readAloud(window->root()) + " " + readAloud((*Layers)[Layer::Messages])
                                     : readAloud(engine::stage().root());
        EXPECT_THAT(said, Says(words)) << what;
    }

private:
    const std::string name_, width_;
};

}  // namespace korvalt
