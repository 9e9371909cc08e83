/*
 * Opens a small dialog whose two channel buttons hand the choice to the caller's function and then
 * close it.
 */
#include "game/chat/ShareChoice.h"

#include <utility>

#include "ui/DialogManager.h"

namespace korvalt {

void chooseChannel(std::function<void(pb::SceShareInfo::ShareType)> share, bool hasAlliance) {
    Dialog& choice = open<Dialog>("junqing_zhanbao_fenxiang");
    const auto bind = [&](const char* button, pb::SceShareInfo::ShareType channel) {
        // The function is copied into each button, since the tap comes after chooseChannel has
        // returned.
        choice.onClick(button, [&choice, share, channel] {
            share(channel);
            choice.close();
        });
    };
    bind("TextButton_shijie", pb::SceShareInfo::WorldShare);
    bind("TextButton_lianmeng", pb::SceShareInfo::UnionShare);
    choice.enable("TextButton_lianmeng", hasAlliance);
    choice.onClick("touming_mengban", [&choice] { choice.close(); });
}

}  // namespace korvalt
