/*
 * Runs a book of three children step by step and compares which of them is visible with the
 * expected row.
 */
#include "engine/FlipBook.h"

#include <gtest/gtest.h>

#include "engine/Stage.h"

namespace engine {
namespace {

TEST(FlipBookTest, ShowsItsPicturesInTurn) {
    struct Row {
        float hold, rounds, rest;
        std::string shown;  // at each step, "-" for none
    };
    const Row rows[] = {
        {5, 1, 0, "1111122222333331111122222"},
        {2, 2, 0, "112233112233112233"},
        {2, 2, 3, "112233112233----1122"},
        {1, 1, 2, "123--123--"},
    };
    for (const Row& row : rows) {
        Stage stage({.headless = true});
        auto& book = stage.root().make<FlipBook>();
        for (int i = 0; i < 3; ++i) book.make<Node>();
        book.setHold(row.hold);
        book.setRounds(row.rounds);
        book.setRest(row.rest);
        std::string shown;
        // Looks before it steps, so the first character is the state before any time has passed.
        // In the third row the rest of 3 steps, at 2 a turn, takes 2 turns and gives four dashes.
        while (shown.size() < row.shown.size()) {
            std::string now;
            for (int i = 0; i < 3; ++i)
                if (book.children()[i]->visible()) now += static_cast<char>('1' + i);
            shown += now.empty() ? "-" : now;
            stage.step();
        }
        EXPECT_EQ(shown, row.shown);
    }
}

}  // namespace
}  // namespace engine
