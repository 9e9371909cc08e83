/*
 * Shows the open missions as one list of titles and missions. refresh() builds the lines from
 * TaskData, has fill() ask missionState() for each mission, and then scrolls: to the end during
 * the guide, otherwise once to the sought or finished missions. Collecting only sends an order;
 * the row goes when the model has changed and the window refreshes the page. go() leads to the
 * place that missionState() named.
 */
#include "game/task/TaskGrowth.h"

#include <algorithm>
#include <ranges>
#include <string>
#include <utility>

#include "base/Sound.h"
#include "game/city/CityResource.h"
#include "game/task/TaskData.h"
#include "game/task/TaskDetail.h"
#include "game/task/TaskWindow.h"
#include "game/world/PointSearch.h"
#include "ui/EffectFactory.h"
#include "ui/Scenes.h"
#include "ui/Windows.h"

namespace korvalt {
namespace {

constexpr const char *collectButton = "getBtn", *goButton = "btnGo";

// At this step of the guide no mission can be collected, not even the last one.
constexpr GuideStep leavesQuests{6, 4};

// By "GroupID".
constexpr const char* titles[] = {"", "GrowMission_Grow", "GrowMission_Build", "GrowMission_Produce"};

}  // namespace

TaskGrowth::TaskGrowth(const View& page, Dialog& window, int mission)
    : window_(window),
      list_(addItemsPanel(page, "icon/res/Icon_Castle.png"),
            [](const Line& line) { return line.mission ? "d_chengzhang_renwu" : "d_renwuanniu"; },
            {.moves = true}),
      sought_(mission) {
    list_.leadsBy(collectButton);
    list_.whenEmpty(phrase("KV_GROWTH_EMPTY"), phrase("KV_GROWTH_EMPTY_MORE"));
}

// Groups are sorted by id and each is turned round, so the server's first mission of a group is
// its lowest row. Missions 209001, 101001, 210101, 102001 of the groups 2, 1, 2, 1 become: title
// 1, 102001, 101001, title 2, 210101, 209001.
void TaskGrowth::refresh() {
    auto groups = TaskData->missionGroups();
    std::ranges::sort(groups, {}, &TaskModel::Group::id);
    std::vector<Line> lines;
    for (const auto& group : groups) {
        lines.push_back({group.id});
        for (const Row& mission : group.missions | std::views::reverse) lines.push_back({group.id, mission});
    }
    list_.show(lines, [this](ListRow row, const Line& line) {
        line.mission ? fill(row, line.mission) : row.text("titleBar", phrase(titles[line.group]));
    });
    // During the guide seeksDone_ is left as it is, so the search for finished missions happens at
    // the first refresh after it.
    if (Config->guideStep)
        list_.reveal(list_.count());
    else if (std::exchange(seeksDone_, false))
        showPlace(lines);
}

void TaskGrowth::showPlace(const std::vector<Line>& lines) {
    // The first mission of a group is shown with the title above it.
    const auto reveal = [&](size_t line) {
        const int number = static_cast<int>(line) + 1;
        list_.reveal(number, 0, lines[line - 1].mission ? number : number - 1);
    };
    // The sought mission is used up here, so later refreshes go to the finished ones. If it is no
    // longer open, that happens at once.
    const auto sought =
        std::ranges::find(lines, std::exchange(sought_, 0), [](const Line& line) { return keyOf(line); });
    if (sought != lines.end()) return reveal(static_cast<size_t>(sought - lines.begin()));
    // Scrolls to the missions that are done, from the last to the first. So the first one is surely in sight,
    // and of the others as many as fit.
    for (size_t line = lines.size(); line-- > 0;)
        if (const Row& mission = lines[line].mission; mission && missionState(mission).done) reveal(line);
}

void TaskGrowth::fill(const ListRow& row, const Row& mission) const {
    const MissionState state = missionState(mission);
    const std::string name = missionName(mission);
    // False while an order for this mission is under way, which keeps the player from collecting
    // it twice.
    const bool free = TaskData->orders.free(mission.integer("Id"));
    // While the guide is on the screen, only the mission at which its arrow points can be collected.
    const bool answers =
        !Config->guideStep || (Config->guideStep != leavesQuests && row.number == list_.count());
    row.icon("icon", "icon/" + mission.text("IconDir") + mission.text("Icon") + ".png");
    row.text("nameText", name);
    row.text("desc", missionText(mission));
    row.text("jindu", state.done ? phrase("KV_HAS_COMPLETED") : state.progress);
    row.textColor("jindu", state.done ? "leaf700" : "paper700");
    row.show(collectButton, state.done);
    row.enable(collectButton, free && answers);
    row.effect(collectButton, Effect::Reward, state.done && free && answers);
    row.show(goButton, !state.done && state.place.kind != MissionPlace::None);
    row.onClick(collectButton, [this, mission] { collect(mission); });
    row.onSafeClick(goButton, [this, mission, place = state.place] { go(mission, place); });
    // Copies what it needs, so the details show the state that this row was filled with.
    row.onClick("chakan_xinxi", [=] {
        TaskDetail::viewDetail(
            {.name = name, .done = state.done, .progress = state.progress, .task = mission});
    });
}

void TaskGrowth::collect(const Row& mission) const {
    // The sound belongs to an order that was really sent, not to its answer.
    if (TaskData->collect(mission.integer("Id"))) playEffect("sound/5.mp3");
}

void TaskGrowth::go(const Row& mission, const MissionPlace& place) const {
    if (place.kind == MissionPlace::Window) {
        if (Dialog* there = openWindow(place.window, place.target)) {
            // The task window closes only once the other one has opened, and only if it is still
            // open itself.
            there->opened.subscribe(window_.whileOpen([this] { window_.close(); })).keepForever();
            // Holds just the id, because this page may be gone by then. The new task window
            // scrolls to the mission from which the player set out.
            there->wentBack.subscribe([id = mission.integer("Id")] { open<TaskWindow>(id); }).keepForever();
        }
        return;
    }
    if (place.kind == MissionPlace::World) {
        goTo(SceneKind::World);
        if (CityWorld* world = CityWorld::getWorld()) world->make<PointSearch>(*world, place.level);
        return;
    }
    // Runs after the window has closed, so it copies the field and the level and doesn't touch
    // this page.
    const auto show = [field = place.field, level = place.level] {
        if (Config->scene != SceneKind::Resource) goTo(SceneKind::Resource);
        if (CityResource* land = CityResource::getResourceLayer()) land->lookFor(field, level);
    };
    window_.closed.subscribe(show).keepForever();
    window_.close();
}

}  // namespace korvalt
