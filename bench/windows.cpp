// Measures that a window opens quickly if it was open before.
#include "base/Modules.h"
#include "bench/Ratio.h"
#include "engine/Layout.h"
#include "engine/Picture.h"
#include "engine/Stage.h"
#include "host/testing/TestFolders.h"
#include "ui/BaseWindow.h"
#include "ui/DialogManager.h"
#include "ui/Modules.h"

namespace {

using namespace korvalt;

// A window of 60 widgets.
class Measured : public BaseWindow {
public:
    // Without a motion, one step and one frame are enough to show the window.
    Measured() : BaseWindow(WindowTabs{{"One", "Two", "Three"}}, "Measured", {.motion = Motion::None}) {}

private:
    void initPage(View page, int) override { page.fillWith("libao_xinshou"); }
};

// Counts the node itself and everything below it, so a node without children gives 1.
size_t count(const engine::Node& node) {
    size_t all = 1;
    for (const auto& child : node.children()) all += count(*child);
    return all;
}

// The step and the frame belong to the opening, so work that is put off until then is measured
// too.
void show() {
    open<Measured>();
    engine::stage().step();
    engine::stage().draw();
}

void close() {
    DialogManager->closeAll(true);
    engine::stage().step();
}

}  // namespace

int main() {
    host::TestFolders folders;
    engine::Stage stage({.headless = true});
    Modules modules;
    makeBaseModules(modules);
    makeUiModules(modules);
    std::printf("a window of %zu widgets\n", count(open<Measured>().root()));
    printRatio(
        "opening it the second time : the first time", 0.5,
        [] {
            show();
            close();
        },
        [&] {
            // Without these two lines, layouts and pictures kept from an earlier opening would
            // make this one as quick as a second. Both sides also close the window, so closing
            // weighs on both.
            stage.layouts().forget();
            stage.pictures().forget();
            show();
            close();
        },
        close);
}
