#pragma once

#include "protocol/chat.pb.h"
#include "ui/Dialog.h"

namespace korvalt {

// A lord's card: who he is, and two ways to write to him.
class ChatAlertWindow : public Dialog {
public:
    explicit ChatAlertWindow(const pb::SseLoadUserInfo& lord);
};

// The sign of a VIP level behind or before a name; there is none for 0.
void showVip(const View& view, int level);

}  // namespace korvalt
