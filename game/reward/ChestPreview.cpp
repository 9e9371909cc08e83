/*
 * Puts four fixed pictures for a chest on a row and explains them at a tap. previewsOf() chooses
 * the pictures by the chest's id, and explain() decides what a tap opens: a picture with a row
 * number of "Dailylottery" tells of that one prize, while one without lists what prizesOf() finds
 * for its kind. Nothing is looked up for the lists until the tap.
 */
#include "game/reward/ChestPreview.h"

#include <algorithm>
#include <array>
#include <cstdlib>
#include <string>
#include <vector>

#include "base/DBCManager.h"
#include "game/reward/PrizeList.h"
#include "state/StorageData.h"
#include "ui/DialogManager.h"
#include "ui/Rewards.h"

namespace korvalt {
namespace {

// A prize of 0 makes the picture stand for its whole kind. Where showsCount is set there must be a
// prize too, since the number is read from that row.
struct Preview {
    const char* picture;
    RewardType kind;
    int prize = 0;  // the row of "Dailylottery", if the picture stands for a single prize
    bool showsCount = false;
};

std::array<Preview, 4> previewsOf(const DailyChest& chest) {
    using enum RewardType;
    switch (chest.id) {
        case pb::SceTakeLottery::FreeLottery:
            return {{{"prop0/xiaoxingmucaibao", Resource},
                     {"prop0/zhaomuka_1", Prop},
                     {"prop0/dijijingyandan", Prop, 10069},
                     {"tubiao_bingzhong0/yuandunqibing", Soilder}}};
        case pb::SceTakeLottery::BigGemLottery:
            return {{{"prop0/daxingmucaibao", Resource},
                     {"prop0/zhaomuka_2", Prop},
                     {"res/huodong_shouchong", Gem, 10071, true},
                     {"tubiao_bingzhong0/gongchengpao", Soilder}}};
        default:
            // Each of these has a row of its own, so explain() doesn't get to prizesOf() for such
            // a chest, which would search the pool "Gem50".
            return {{{"tubiao_bingzhong0/huajiasheshou", Soilder, 10078, true},
                     {"tubiao_bingzhong0/huangjiawushi", Soilder, 10079, true},
                     {"tubiao_bingzhong0/huangjiaqishi", Soilder, 10080, true},
                     {"tubiao_bingzhong0/huangjiahuopao", Soilder, 10081, true}}};
    }
}

// All prizes of a kind that the chest may hold. Lessons are left out, since they have a picture of their own.
std::vector<Reward> prizesOf(const DailyChest& chest, RewardType kind) {
    // The pool is the column of "Dailylottery" that marks which rows belong to the chest.
    const char* const pool = chest.id == pb::SceTakeLottery::FreeLottery ? "Free" : "Gem50";
    std::vector<Reward> prizes;
    for (const Row row : DBCManager->getAll("Dailylottery")) {
        const Reward prize = rewardsOf(row).front();
        // Only props are compared with the lessons, so a soldier with the same number would stay
        // in the list.
        const bool isLesson = kind == RewardType::Prop &&
                              std::ranges::count(BagModel::lessons, std::atoi(prize.index.c_str())) > 0;
        if (prize.type == kind && row.integer(pool) != 0 && !isLesson) prizes.push_back(prize);
    }
    return prizes;
}

void explain(const DailyChest& chest, const Preview& preview) {
    if (preview.prize == 0) {
        // Any kind other than resources and props gets the heading for soldiers. A picture of gems
        // therefore needs a prize of its own, as it has above.
        const char* const name = preview.kind == RewardType::Resource ? "KV_Resource"
                                 : preview.kind == RewardType::Prop   ? "KV_Prop"
                                                                      : "KV_Soilder";
        open<PrizeList>(phrase(name), prizesOf(chest, preview.kind));
        return;
    }
    const Reward prize = rewardsOf(DBCManager->get("Dailylottery", preview.prize)).front();
    loginRewardPrompt(Player->getRawItem(prize.type, prize.index), prize.count);
}

}  // namespace

void showPreviews(const View& row, const DailyChest& chest) {
    const auto previews = previewsOf(chest);
    for (size_t i = 0; i < previews.size(); ++i) {
        const Preview& preview = previews[i];
        // The widgets count from 1: icon1 to icon4.
        const std::string name = "icon" + std::to_string(i + 1);
        row.icon(name, "icon/" + std::string(preview.picture) + ".png");
        row.show(name + "/numLabel", preview.showsCount);
        if (preview.showsCount)
            row.text(name + "/numLabel",
                     "x" + std::to_string(DBCManager->get("Dailylottery", preview.prize).integer("ItemNum")));
        // Both are copied, because previews is gone when this function returns and the tap comes
        // later.
        row.onClick(name, [chest, preview] { explain(chest, preview); });
    }
}

}  // namespace korvalt
