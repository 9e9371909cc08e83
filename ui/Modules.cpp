/*
 * Gives the stage's layouts the function that turns text keys into phrases, then makes the modules
 * of the user interface one after another.
 */
#include "ui/Modules.h"

#include "base/Language.h"
#include "engine/Layout.h"
#include "engine/Stage.h"
#include "ui/AlertMsg.h"
#include "ui/AnimationModel.h"
#include "ui/DialogManager.h"
#include "ui/Layers.h"
#include "ui/Windows.h"

namespace korvalt {

void makeUiModules(Modules& modules) {
    engine::stage().layouts().text = [](std::string_view key) { return phrase(key); };
    modules.make(Animations);
    modules.make(Layers);
    modules.make(DialogManager);
    modules.make(AlertMsg);
    modules.make(Windows);
}

}  // namespace korvalt
