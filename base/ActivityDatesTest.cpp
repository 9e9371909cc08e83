/*
 * Checks which columns decide about an activity's dates and hours. Small tables are written as
 * text in a short notation, turned into the format of a table file and parsed by Table, so the
 * tests use the same row lookups as the game. Expected dates go through parseTime() too, which
 * makes them independent of the device's time zone.
 */
#include "base/ActivityDates.h"

#include <gtest/gtest.h>

#include "base/Dates.h"
#include "base/testing/AtHour.h"

namespace korvalt {
namespace {

// A table file with these rows. '/' separates cells, '|' ends a row and '-' stands for a slash.
std::string table(const std::string& rows) {
    // Three header rows come before the data: the types, the names of the columns, and one with
    // only a slash in its first cell.
    const std::string all =
        "INT/STRING/STRING/INT/STRING/STRING/INT/INT/STRING/STRING/INT/INT|"
        "Id/StartTime/EndTime/Region1/RegionStartTime1/RegionEndTime1/Region2/Region3/ActStartTime/"
        "ActEndTime/"
        "AfterServerOpened_ST/AfterServerOpened_ET|-|" +
        rows;
    std::string text;
    for (const char letter : all)
        text += letter == '/' ? "\t" : letter == '-' ? "/" : letter == '|' ? "\r\n" : std::string(1, letter);
    return text;
}

TEST(ActivityDatesTest, RunOnTheirDays) {
    const std::int64_t opened = parseTime("2027/01/01 00:00:00");
    struct Case {
        std::string row;
        int region;
        std::string start, end;  // empty for never
    };
    // Each row lacks its id, which is added below. In the fifth, Region2 is empty, so Region3 with
    // its 5 isn't reached and the general dates count. In the last, a start of 0 days is still a
    // value: it outranks the dates in March, and without a length the span is empty.
    const Case cases[] = {
        {"2027-03-01/2027-03-08/////////", 1, "2027/03/01", "2027/03/08"},
        {"2027-03-01//////////", 1, "2027/03/01", ""},
        {"2027-03-01/2027-03-08/3/2027-04-01/2027-04-02//////", 3, "2027/04/01", "2027/04/02"},
        {"2027-03-01/2027-03-08/3////////", 3, "", ""},
        {"2027-03-01/2027-03-08/3////5////", 5, "2027/03/01", "2027/03/08"},
        {"2027-03-01/2027-03-08/1///////2/3", 1, "2027/01/03", "2027/01/06"},
        {"2027-03-01/2027-03-08////////0/", 1, "2027/01/01", "2027/01/01"},
    };
    for (const Case& expected : cases) {
        SCOPED_TRACE(expected.row);
        const Table dates(table("1/" + expected.row + "|"));
        const Span span = activityDates(dates.find(1), expected.region, opened);
        EXPECT_EQ(span.start, parseTime(expected.start));
        EXPECT_EQ(span.end, parseTime(expected.end));
    }
    // The start belongs to the span and the end doesn't, so adjoining spans never share a moment.
    EXPECT_TRUE((Span{5, 7}.has(5)));
    EXPECT_FALSE((Span{5, 7}.has(7)));
}

TEST(ActivityDatesTest, BeginAtMidnightAlsoWhenTheClocksWereChanged) {
    // Summer time ends on the last Sunday of October, between the opening and both results. Adding
    // 20 times 86400 seconds would give 23:00 on 8 November.
    const AtHour autumn("CET-1CEST,M3.5.0,M10.5.0/3");
    const Table dates(table("1//////////20/4|"));
    const Span span = activityDates(dates.find(1), 1, parseTime("2027/10/20"));
    EXPECT_EQ(dateAndTime(span.start), "2027/11/09 00:00:00");
    EXPECT_EQ(dateAndTime(span.end), "2027/11/13 00:00:00");
}

TEST(ActivityDatesTest, HaveTheirHours) {
    const Table hours(table("1////////20:00/21:30//|2////////20:00///|3///////////|"));
    EXPECT_EQ(activityHours(hours.find(1))->end, 21 * 60 + 30);
    // An hour without an end lasts until midnight.
    EXPECT_EQ(activityHours(hours.find(2))->end, 24 * 60);
    EXPECT_FALSE(activityHours(hours.find(3)));
}

}  // namespace
}  // namespace korvalt
