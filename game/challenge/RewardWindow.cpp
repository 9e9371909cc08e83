/*
 * Builds one scrolling list of arena rewards, first by place and then by score. The constructor
 * lines up a title, the rows of "RankReward", a second title and the rows of "ScoreReward". The
 * list then picks a layout by the kind of line, and the function for that kind fills it. The
 * player's own place and score are read from PvpData while a line is filled, to mark the band he
 * stands in.
 */
#include "game/challenge/RewardWindow.h"

#include <vector>

#include "base/DBCManager.h"
#include "base/Format.h"
#include "game/challenge/PvpData.h"
#include "ui/List.h"
#include "ui/Rewards.h"

namespace korvalt {
namespace {

// A line of the list: a title, or a band of places or scores.
struct Line {
    enum Kind { Places, Place, Scores, Score } kind;
    Row row = {};
};
// Both tables may use the same Id, so the kind goes into the key: Id 7 gives 1007 for a place and
// 3007 for a score. This holds as long as the Ids stay between 0 and 999.
int keyOf(const Line& line) { return line.kind * 1000 + line.row.integer("Id"); }

constexpr auto layoutOf = [](const Line& line) {
    return line.kind == Line::Place   ? "pvp_reward_rankItem_ui"
           : line.kind == Line::Score ? "pvp_reward_scoreItem_ui"
                                      : "pvp_reward_title";
};

// A row without an upper end gets the phrase for an open band. Otherwise 4 and 10 give "4–10", and
// 1 and 1 give just "1".
std::string band(const Row& row, const char* from, const char* to, const char* open) {
    const int first = row.integer(from);
    if (!row.has(to)) return phrase(open, first);
    const int last = row.integer(to);
    return first == last ? std::to_string(first) : std::to_string(first) + "–" + std::to_string(last);
}

void showTitle(const ListRow& line, bool places) {
    line.text("title", phrase(places ? "KV_REWARD_RANK" : "KV_REWARD_SCORE"));
    line.text("desc", phrase(places ? "KV_REWARD_RANK_DESC" : "KV_REWARD_SCORE_DESC"));
    if (!places)
        line.text("own", phrase("KV_REWARD_CUR_SCORE", PvpData->score(), PvpData->title()));
    else if (PvpData->place() > 0)
        line.text("own", phrase("KV_REWARD_CUR_RANK", PvpData->place()));
    else
        line.text("own", phrase("KV_REWARD_NO_RANK"));
}

void showPlace(const ListRow& line, const Row& row) {
    const int place = PvpData->place();
    line.text("tf_rank", band(row, "RankUp", "RankLow", "KV_REWARD_SCORE_DOWN"));
    // A place of 0 means that he has no rank yet, so it must not be held against the bands.
    line.show("sign", place > 0 && isInBand(row, "RankUp", "RankLow", place));
    showRewards(line.view("rewards"), rewardsOf(row));
}

void showScore(const ListRow& line, const Row& row) {
    line.text("tf_score", band(row, "ScoreLow", "ScoreUp", "KV_REWARD_SCORE_UP"));
    line.text("tf_scoreTitle", phrase(row.text("Title")));
    line.show("sign", isInBand(row, "ScoreLow", "ScoreUp", PvpData->score()));
    // The columns count from 0 and the pictures from 1: "ItemType0" fills "icon1". A slot without
    // type or index is hidden and skipped.
    for (int i = 0; i < 5; ++i) {
        const std::string column = std::to_string(i), picture = "icon" + std::to_string(i + 1);
        const std::string type = row.text("ItemType" + column), index = row.text("ItemIndex" + column);
        line.show(picture, !type.empty() && !index.empty());
        if (type.empty() || index.empty()) continue;
        const int least = row.integer("ItemNumLow" + column), most = row.integer("ItemNumUp" + column);
        const std::string count =
            least == most ? shortNumber(least) : shortNumber(least) + "–" + shortNumber(most);
        RawItem item = Player->getRawItem(rewardType(type), index);
        // The item is a copy of its own, so the range can be added to its explanation here without
        // changing other items.
        if (least < most) item.explain += "\n" + phrase("KV_PVP_REWARD_RES_DESC", least, most);
        line.icon(picture, item.icon);
        line.text(picture + "/tf_num", count);
        // Item and count are captured by value, because the tap comes long after this loop has
        // ended.
        line.onClick(picture, [item, count] { loginRewardPrompt(item, count); });
    }
}

}  // namespace

RewardWindow::RewardWindow() : Dialog("pvp_reward_ui", {.messagesAt = aboveBoxes}) {
    closeWith("btn_close");
    std::vector<Line> lines{{Line::Places}};
    for (const Row row : DBCManager->getAll("RankReward")) lines.push_back({Line::Place, row});
    lines.push_back({Line::Scores});
    for (const Row row : DBCManager->getAll("ScoreReward")) lines.push_back({Line::Score, row});
    List<Line>(view("ScrollView"), layoutOf).show(lines, [](const ListRow& shown, const Line& line) {
        if (line.kind == Line::Place)
            showPlace(shown, line.row);
        else if (line.kind == Line::Score)
            showScore(shown, line.row);
        else
            showTitle(shown, line.kind == Line::Places);
    });
}

}  // namespace korvalt
