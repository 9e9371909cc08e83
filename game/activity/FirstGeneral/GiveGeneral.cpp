/*
 * Shows the gift general with his quality, profession and base values, all filled in once by the
 * constructor. What changes while the window is open is the button to take him, which refresh()
 * sets from the goal. A tap on it goes to FirstGeneralData, and another button leads to the
 * tavern.
 */
#include <string>

#include "base/IconsConfig.h"
#include "game/activity/ActivityData.h"
#include "game/activity/ActivityWindow.h"
#include "game/activity/FirstGeneral/FirstGeneralData.h"
#include "game/general/AlehouseWindow.h"
#include "ui/Quality.h"
#include "ui/Windows.h"

namespace korvalt {
namespace {

constexpr const char* takeButton = "TextButton";

}  // namespace

// A general as a gift, and the way to the tavern where she is earned.
class GiveGeneral : public ActivityWindow {
public:
    GiveGeneral();

private:
    void refresh() override;
};

GiveGeneral::GiveGeneral()
    : ActivityWindow(*FirstGeneralData, phrase("KV_First_S"), "huodong_baoshishoushua") {
    const General general = FirstGeneralData->general();
    const Row type = general.type();
    icon("icon", general.picture());
    icon("ImageView_pinjie", IconsConfig::generalQuality(general.quality(), IconsConfig::QualityArt::Badge));
    text("heroName", general.name());
    textColor("heroName", generalColor(general.quality()));
    text("typeText", general.profession());
    text("Panel_liliang/value", type.text("StrBase"));
    text("Panel_minjie/value", type.text("AgiBase"));
    text("Panel_zhili/value", type.text("IntBase"));
    text("Panel_naili/value", type.text("DuraBase"));
    text("meilin/LabelAtlas", "+" + type.text("SoilderAdd"));
    text("txtDesc", phrase("KV_General_Desc", general.name()));
    showTimeLeft(view("jiangli"), "Label_Clone", ActivityData->endOf(ActivityId::FirstGeneral));
    onSafeClick("btnGetReward", [] { open<AlehouseWindow>({}); });
    onClick(takeButton, [] { FirstGeneralData->take(); });
}

void GiveGeneral::refresh() {
    const Goal goal = FirstGeneralData->goal();
    show(takeButton);
    // Needs both a Ready goal and no order under way, so a second tap cannot send the request
    // again before the answer.
    enable(takeButton, goal == Goal::Ready && FirstGeneralData->orders.free());
    showCollected(*this, takeButton, goal == Goal::Taken);
}

// Registers the window under the name by which it is opened.
const NamedWindow named("GiveGeneral", opens<GiveGeneral>);

}  // namespace korvalt
