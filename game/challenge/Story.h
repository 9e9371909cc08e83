#pragma once

#include <vector>

#include "base/Table.h"
#include "ui/Dialog.h"

namespace korvalt {

// What is said when a chapter of the campaign begins, and when it has fallen.
enum class StoryPart { Opening = 1, Ending };

// Two people talk above everything else, a line a tap anywhere.
class Story : public Dialog {
public:
    // Rows of "DramaDialogue".
    static std::vector<Row> lines(int chapter, StoryPart part);

    explicit Story(std::vector<Row> lines);

private:
    void next();

    const std::vector<Row> lines_;
    size_t spoken_ = 0;
};

void playStory(int chapter, StoryPart part);

}  // namespace korvalt
