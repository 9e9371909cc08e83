#include "game/activity/ActivityData.h"
#include "game/activity/ActivityWindow.h"
#include "ui/BaseWindow.h"
#include "ui/Scenes.h"
#include "ui/Windows.h"

namespace korvalt {

// Tells that guards of resource points leave equipment, and leads to the world map.
class WorldEquipWindow : public BaseWindow {
public:
    WorldEquipWindow();
};

WorldEquipWindow::WorldEquipWindow() : BaseWindow(WindowTabs{}, phrase("KV_First_E")) {
    page(1).fillWith("huodong_dazhuangbei");
    showTimeLeft(view("time"), "Label_Clone", ActivityData->endOf(ActivityId::WorldTreasures));
    onSafeClick("TextButton", [] { goTo(SceneKind::World); });
}

const NamedWindow named("WorldEquipWindow", opens<WorldEquipWindow>);

}  // namespace korvalt
