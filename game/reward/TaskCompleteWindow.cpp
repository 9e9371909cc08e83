#include "game/reward/TaskCompleteWindow.h"

#include <utility>

#include "base/Format.h"
#include "base/Sound.h"
#include "ui/Animation.h"
#include "ui/DialogManager.h"

namespace korvalt {
namespace {

constexpr size_t mostRewards = 4;
constexpr float timeToRead = 1.5f;  // the burst alone would be over too soon

}  // namespace

void TaskCompleteWindow::alertByTask(const std::vector<Reward>& rewards, std::function<void()> onClose) {
    open<TaskCompleteWindow>(rewards, std::move(onClose));
}

TaskCompleteWindow::TaskCompleteWindow(const std::vector<Reward>& rewards, std::function<void()> onClose)
    : Dialog("sec_fuchuang_renwujiangli", {.layer = Layer::Top, .motion = Motion::None, .tapCloses = true}),
      onClose_(std::move(onClose)) {
    for (size_t i = 0; i < mostRewards; ++i) {
        const View line = view("container/item" + std::to_string(i + 1));
        line.show("", i < rewards.size());
        if (i >= rewards.size()) continue;
        const RawItem item = Player->getRawItem(rewards[i].type, rewards[i].index);
        line.icon("icon", item.smallIcon.empty() ? item.icon : item.smallIcon);
        line.text("textField", item.name + " " + rnum(rewards[i].count));
    }
    fitHeight("renwujiangli", "container");
    playEffect("sound/huode.mp3");
    auto& burst = get("burst").make<Animation>("animation/anim_missionComplete.xml");
    burst.play({}, [&burst] { burst.stop(); });
    root().after(timeToRead, [this] { close(); });
}

}  // namespace korvalt
