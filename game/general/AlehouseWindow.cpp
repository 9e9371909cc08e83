/*
 * Builds the tavern's pages and brings up a card for a general whom the server reports as
 * recruited. The window listens itself, not one of its pages, so the card doesn't depend on the
 * open tab. It isn't part of a page either, so both a change of tab and the closing of the window
 * have to take it down.
 */
#include "game/general/AlehouseWindow.h"

#include "game/general/ObtainGeneralPanel.h"
#include "net/Transport.h"
#include "protocol/general.pb.h"
#include "ui/Windows.h"

namespace korvalt {

AlehouseWindow::AlehouseWindow()
    : BaseWindow({{phrase("KV_Recruit"), phrase("KV_MY_GENERAL"), phrase("KV_Tavern_State")}},
                 phrase("KV_MENU_GENERAL")) {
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
            // mayGoBack() dereferences generals_ while this tab is open, so it must be filled
            // here.
            generals_.emplace(page);
            return;
        case Explanation: {
            const View about = page.fillWith("jianzhu_shuoming_1").view("explain1");
            about.text("Label", phrase("KV_General"));
            about.text("TextArea", phrase("KV_Tavern_GeneralDesc"));
        }
    }
}

void AlehouseWindow::tabChosen(int, int) { ObtainGeneralPanel::closeShown(); }

void AlehouseWindow::preCloseCallback() { ObtainGeneralPanel::closeShown(); }

const NamedWindow named("AlehouseWindow", opens<AlehouseWindow>);

}  // namespace korvalt
