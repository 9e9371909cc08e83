/*
 * Loads every layout in "ui/" and expects the log to stay empty, so whatever loading complains
 * about there fails the test.
 */
#include "host/testing/LogCapture.h"
#include "ui/View.h"
#include "ui/testing/UiTest.h"

namespace korvalt {
namespace {

TEST_F(UiTest, EveryLayoutFindsItsPicturesAndTexts) {
    const host::LogCapture log;
    for (const std::string& file : host::listFolder("ui/"))
        if (file.ends_with(".layout")) loadLayout(file.substr(0, file.find('.')));
    EXPECT_THAT(log.lines, testing::IsEmpty());
}

}  // namespace
}  // namespace korvalt
