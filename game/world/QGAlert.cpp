/*
 * Fills the dialog with its texts and the number of horns in store, and runs the given action once
 * it has closed.
 */
#include "game/world/QGAlert.h"

#include <string>
#include <utility>

#include "base/ItemId.h"
#include "state/StorageData.h"

namespace korvalt {

QGAlert::QGAlert(std::function<void()> blow) : Dialog("sec_qiancheng") {
    closeWith("Button_guanbix");
    text("Label_dengji", phrase("KV_PROTECTEDING"));
    text("Label_mengzhu", phrase("KV_QG_MSG"));
    text("Label_mengzhu_Clone_Clone", phrase("KV_QG_NUM"));
    text("Label_mengzhu_Clone_Clone_Clone", std::to_string(StorageData->count(ItemId::WarHorn)));
    text("TextButton_gongji", phrase("KV_QG"));
    onSafeClick("TextButton_gongji", [this, blow = std::move(blow)] {
        // close() may destroy this function along with its captured action, so a copy is called.
        const auto kept = blow;
        close();
        kept();
    });
}

}  // namespace korvalt
