/*
 * Builds a row for each entry of the table ways, which ties a rating to the window that improves
 * it, and paints the rating as five stars. The constructor sets captions and buttons once;
 * refresh() redraws only the stars, then and whenever UserData->changed fires. Entry i, phrase i
 * of KV_Power_List and the widget funcPanel with number i + 1 belong together, so their orders
 * must match.
 */
#include "game/power/PowerGrowWindow.h"

#include <string>

#include "game/challenge/FuBenWindow.h"
#include "state/UserData.h"
#include "ui/Windows.h"

namespace korvalt {
namespace {

using Stars = LordModel::PowerStars;

constexpr struct Way {
    int Stars::*halfStars;
    const char* window;  // null for the tower, for which enter() asks whether it is open
    int tab = 0;
} ways[] = {{&Stars::vip, "ChargeWindow"},
            {&Stars::general, "AlehouseWindow"},
            {&Stars::equipment, nullptr},
            {&Stars::skill, "PlayerInfoWindow", 2},
            {&Stars::technology, "CollegeWindow", 2},
            {&Stars::soldier, "CampWindow", 2}};

bool take(const Way& way) {
    return way.window ? openWindow(way.window, {.tab = way.tab}) != nullptr : enter(Challenge::Tower);
}

View rowOf(const View& page, size_t way) { return page.view("funcPanel" + std::to_string(way + 1)); }

}  // namespace

PowerGrowWindow::PowerGrowWindow(const View& page, Dialog& owner) : View(page.fillWith("zhandouli_2_fenxi")) {
    const auto names = phrases("KV_Power_List");
    for (size_t i = 0; i < std::size(ways); ++i) {
        const View row = rowOf(*this, i);
        row.text("Label_pingjia", names.at(i));
        // If the target doesn't open, the owner stays.
        row.onSafeClick("TextButton_tisheng", [&owner, way = ways[i]] {
            if (take(way)) owner.close();
        });
    }
    watch(UserData->changed, [this] { refresh(); });
    refresh();
}

void PowerGrowWindow::refresh() const {
    constexpr int stars = 5;
    for (size_t i = 0; i < std::size(ways); ++i)
        for (int star = 1; star <= stars; ++star) {
            // What is left for this star after each earlier one took two halves: a rating of 5
            // gives 5, 3, 1, -1 and -3, thus the pictures 1, 1, 2, 0 and 0.
            const int halves = UserData->powerStars().*ways[i].halfStars - 2 * (star - 1);
            const char* picture = halves >= 2 ? "1" : halves == 1 ? "2" : "0";
            rowOf(*this, i).icon("star" + std::to_string(star),
                                 std::string("icon/common/zhandoulistar") + picture + ".png");
        }
}

}  // namespace korvalt
