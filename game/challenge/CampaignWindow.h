#pragma once

#include "ui/BaseWindow.h"
#include "ui/List.h"

namespace korvalt {

// The campaign: a strip of chapters, and below it the chosen one with its story, its fights and its reward.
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
    static constexpr int firstFight = 2;  // its line in the list

    void initPage(View page, int) override;
    void openedCallback() override;

    void showChapter(int chapter);
    // Plays the opening of a chapter that is shown for the first time.
    void playOpening() const;
    // Shows what a fight has changed.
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
    // What the player has been shown; the model may know more already.
    int nextFight_ = 0;
    bool isComplete_ = false;  // the shown chapter
};

}  // namespace korvalt
