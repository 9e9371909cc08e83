// Measures that a long list costs no more to scroll than a short one.
#include <string>

#include "base/Modules.h"
#include "bench/Ratio.h"
#include "engine/Stage.h"
#include "host/testing/TestFolders.h"
#include "ui/List.h"
#include "ui/Modules.h"

namespace {

using namespace korvalt;

class Measured {
public:
    explicit Measured(int count) {
        Widget& screen = engine::stage().root().make<Widget>();
        screen.setSize(engine::stage().size());
        screen.setVisible(false);
        screen_ = screen;
        list_ = List<int>(screen, "d_ziyuanlie");
        std::vector<int> items;
        while (static_cast<int>(items.size()) < count) items.push_back(static_cast<int>(items.size()));
        list_.show(items, [](ListRow row, int item) {
            // The same texts in both lists, so that neither has letters to draw anew.
            row.text("ImageView_1/Label", std::to_string(item % 50));
        });
    }

    // Down by 50 rows and up again, seven units a frame, as a finger would.
    void scroll() {
        screen_->setVisible(true);
        const float start = list_.panel()->contentSize().height / 4;
        for (float way = 0; way < 7000; way += 7) {
            list_.panel()->scrollTo({0, start + (way < 3500 ? way : 7000 - way)});
            engine::stage().step();
            engine::stage().draw();
        }
        screen_->setVisible(false);
    }

    size_t widgets() const { return count(*list_.panel()); }

private:
    static size_t count(const engine::Node& node) {
        size_t all = 1;
        for (const auto& child : node.children()) all += count(*child);
        return all;
    }

    engine::Handle<Widget> screen_;
    List<int> list_;
};

}  // namespace

int main() {
    host::TestFolders folders;
    engine::Stage stage({.headless = true});
    Modules modules;
    makeBaseModules(modules);
    makeUiModules(modules);

    Measured longList(10000), shortList(100);
    printRatio(
        "scrolling a list of 10,000 rows : one of 100 rows", 1.1, [&] { longList.scroll(); },
        [&] { shortList.scroll(); });
    std::printf("%-60s %6.2f times (at most 1.1)   %zu, %zu\n", "its widgets",
                static_cast<double>(longList.widgets()) / static_cast<double>(shortList.widgets()),
                longList.widgets(), shortList.widgets());
}
