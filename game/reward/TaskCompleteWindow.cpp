/*
 * Shows rewards with a burst and a sound, then closes by a timer or a tap. Callers go through
 * tellRewards, which cuts the list to four; the constructor takes it as it is.
 */
#include "game/reward/TaskCompleteWindow.h"

#include <utility>

#include "base/Sound.h"
#include "ui/Animation.h"
#include "ui/DialogManager.h"

namespace korvalt {
namespace {

// Seconds for which the window stays open. The burst alone would be over too soon for reading.
constexpr float timeToRead = 1, timeForEach = 0.5f;

}  // namespace

void TaskCompleteWindow::tellRewards(std::vector<Reward> rewards, std::function<void()> onClose) {
    constexpr std::size_t most = 4;
    if (rewards.size() > most) rewards.resize(most);
    open<TaskCompleteWindow>(rewards, std::move(onClose));
}

TaskCompleteWindow::TaskCompleteWindow(const std::vector<Reward>& rewards, std::function<void()> onClose)
    : Dialog("sec_fuchuang_renwujiangli", {.layer = Layer::Top, .motion = Motion::None, .tapCloses = true}),
      onClose_(std::move(onClose)) {
    showRewards(view("container"), rewards);
    centre("container");
    bringIn(view("container"));
    playEffect("sound/huode.mp3");
    auto& burst = get("burst").make<Animation>("animation/anim_missionComplete.xml");
    burst.play({}, [&burst] { burst.stop(); });
    // More rewards take longer to read: one stays for 1.5 seconds, four for 3. An empty list still
    // leaves 1 second.
    root().after(timeToRead + timeForEach * static_cast<float>(rewards.size()), [this] { close(); });
}

}  // namespace korvalt
