/*
 * Plays a talk line by line. playStory picks the rows for a chapter and part and opens the dialog
 * only if there are some; the constructor shows the first row, and each tap calls next() until the
 * rows run out and the dialog closes.
 */
#include "game/challenge/Story.h"

#include <utility>

#include "base/DBCManager.h"
#include "engine/Action.h"
#include "ui/DialogManager.h"

namespace korvalt {
namespace {

constexpr int onTheLeft = 1;

}  // namespace

std::vector<Row> Story::lines(int chapter, StoryPart part) {
    std::vector<Row> lines;
    // Rows keep the order of the table, which is the order in which they are spoken.
    for (const Row line : DBCManager->getAll("DramaDialogue"))
        if (line.text("value") == std::to_string(chapter) &&
            line.integer("trigger") == static_cast<int>(part))
            lines.push_back(line);
    return lines;
}

Story::Story(std::vector<Row> lines)
    : Dialog("juqing_duihua", {.layer = Layer::Upper, .motion = Motion::None, .messagesAt = belowBars}),
      lines_(std::move(lines)) {
    // While a step of the guide is set, the talk can't be skipped.
    show("TextButton_tiaoguo", !Config->guideStep);
    onClick("TextButton_tiaoguo", [this] { close(); });
    for (const char* place : {"niupizhi_1", "ImageView_duihuakuang"}) onClick(place, [this] { next(); });
    constexpr float up = 10, seconds = 0.5f;
    get("Button_jixu")
        .run(engine::forEver(
            engine::sequence(engine::moveBy(seconds, {0, up}), engine::moveBy(seconds, {0, -up}))));
    next();
}

void Story::next() {
    // spoken_ is the index of the row to show next, so with three rows the fourth call closes.
    if (spoken_ == lines_.size()) return close();
    const Row line = lines_[spoken_++];
    const bool left = line.integer("posIndex") == onTheLeft;
    // Both sides are set every time, since the speaker may have changed.
    for (const char* widget : {"leftNPC", "left_plate"}) show(widget, left);
    for (const char* widget : {"rightNPC", "right_plate"}) show(widget, !left);
    icon(left ? "leftNPC" : "rightNPC", "icon/juqing_renwu/" + line.text("resIndex") + ".png");
    text(left ? "left_mingzi" : "right_mingzi", phrase(line.text("roleName")));
    text("TextArea", phrase(line.text("dramaText")));
}

void playStory(int chapter, StoryPart part) {
    if (auto lines = Story::lines(chapter, part); !lines.empty()) open<Story>(std::move(lines));
}

}  // namespace korvalt
