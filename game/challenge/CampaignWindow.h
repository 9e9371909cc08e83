#pragma once

#include "ui/BaseWindow.h"
#include "ui/List.h"

namespace korvalt {

// The campaign: a strip of chapters, and the fights of the chosen one between what it is about and what it
// pays.
class CampaignWindow : public BaseWindow {
public:
    CampaignWindow();

    // Shows the fights of a chapter.
    void turnToChapter(int chapter);

    // What the guide points at.
    Widget* getFirstWarBtn() const { return chapter_.row(firstFight).find("kaizhananniu_Clone"); }
    Widget* closeBtn() const { return find("Button_guanbi"); }
    ListPanel* getContentView() const { return chapter_.panel(); }

private:
    struct Line {
        enum Kind { About, Fight, Detail, Reward } kind;
        int id = 0;  // of the fight
        friend int keyOf(const Line& line) { return line.id * 4 + line.kind; }
    };
    static constexpr int firstFight = 2;  // its line

    void initPage(View page, int) override;
    void openedCallback() override;

    void showChapter(int chapter);
    // Each chapter begins once.
    void playOpening() const;
    // Shows what has come of a fight.
    void catchUp();

    void refresh();
    void reveal(float seconds) const;
    void pointAtNextFight() const;
    void showTitles();
    void fillFight(const ListRow& row, int id);
    void fillDetail(const ListRow& row, int id) const;
    void fillReward(const ListRow& row) const;

    List<int> titles_;
    List<Line> chapter_;
    std::vector<Line> lines_;
    int shown_ = 0;   // the chapter
    int opened_ = 0;  // the fight whose details are seen
    // What the player knows.
    int nextFight_ = 0;
    bool isComplete_ = false;  // the shown chapter
};

}  // namespace korvalt
