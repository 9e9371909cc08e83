#include "game/general/AlehouseWindow.h"

#include "game/general/ObtainGeneralPanel.h"
#include "net/Transport.h"
#include "protocol/general.pb.h"
#include "ui/Windows.h"

namespace korvalt {

AlehouseWindow::AlehouseWindow()
    : BaseWindow({{text("KV_Recruit"), text("KV_MY_GENERAL"), text("KV_Tavern_State")}},
                 text("KV_MENU_GENERAL")) {
    hold(Transport->on([](const pb::SseGeneralRecruit& answer) {
        if (answer.result() != 0) return;
        ObtainGeneralPanel::create({.typeId = answer.typeid_(),
                                    .nameId = answer.nameid(),
                                    .stars = answer.slevel(),
                                    .doubles = answer.scombine()});
    }));
}

void AlehouseWindow::initPage(View page, int tab) {
    switch (tab) {
        case Recruit:
            recruits_.emplace(page);
            return;
        case MyGenerals:
            generals_.emplace(page);
            return;
        case Explanation: {
            const View about = page.fillWith("jianzhu_shuoming_1").view("explain1");
            about.text("Label", text("KV_General"));
            about.text("TextArea", text("KV_Tavern_GeneralDesc"));
        }
    }
}

void AlehouseWindow::tabChosen(int, int) { ObtainGeneralPanel::gClose(); }

void AlehouseWindow::preCloseCallback() { ObtainGeneralPanel::gClose(); }

const NamedWindow named("AlehouseWindow", opens<AlehouseWindow>);

}  // namespace korvalt
