#pragma once

#include "protocol/chat.pb.h"
#include "ui/Dialog.h"

namespace korvalt {

// A lord's card: who he is, and two ways to write to him.
class ChatAlertWindow : public Dialog {
public:
    explicit ChatAlertWindow(const pb::SseLoadUserInfo& lord);
};

// Shows the sign of a VIP level beside a name, and none for level 0.
void showVip(const View& view, int level);

}  // namespace korvalt
