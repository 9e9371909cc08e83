#pragma once

#include <string>

#include "game/battle/ToldBattle.h"
#include "game/mail/ReportWindow.h"

namespace korvalt {

// What a battle on the world map has brought and cost. The player can watch the battle here, answer it with
// an army or a letter, and share the report.
class BattleReportWindow : public ReportWindow {
public:
    explicit BattleReportWindow(const WindowTarget& about);
    // A report that somebody has shared, told from his side:
    //     open<BattleReportWindow>(answer.battleprofile(), answer.uid());
    BattleReportWindow(const pb::PB_Mail& report, const std::string& sharer);

private:
    void initPage(View page, int) override;
    const ToldBattle::Record& record() const;
    std::string result() const;
    // The city or place that the player attacks when he answers with an army.
    WorldTarget target() const;
    void showLosses();
    void showSpoils();
    void showButtons();

    const std::string sharer_;
    const ToldBattle battle_;
};

}  // namespace korvalt
