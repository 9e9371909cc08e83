#pragma once

#include <vector>

#include "base/Table.h"
#include "ui/Dialog.h"

namespace korvalt {

// The talks at the beginning of a chapter of the campaign, and after it is won.
enum class StoryPart { Opening = 1, Ending };

// A talk between two people, above everything else. A tap anywhere shows the next line.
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
