#pragma once

#include <string>

#include "state/MailData.h"

namespace korvalt {

// Opens the window that shows such a mail, with its id as WindowTarget::letter, and marks it as read. Each
// takes the mail from MailData->find(), and closes itself once that is gone.
void openMail(const pb::PB_Mail& mail);

std::string senderOf(const pb::PB_Mail& mail);
// "Attack on Ann"
std::string titleOf(const pb::PB_Mail& mail);
// The key of "Victory" or "Defeat", where there is one or the other.
std::string outcomeOf(const pb::PB_Mail& mail);
// The player was attacked.
bool isAttack(const pb::PB_Mail& mail);

}  // namespace korvalt
