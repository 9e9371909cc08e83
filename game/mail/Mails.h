#pragma once

#include <string>

#include "state/MailData.h"

namespace korvalt {

// Opens the window for this kind of mail and marks the mail as read. The window gets its id as
// WindowTarget::letter, takes the mail from MailData->find(), and closes itself once the mail is gone.
void openMail(const pb::PB_Mail& mail);

std::string senderOf(const pb::PB_Mail& mail);
// "Attack on Ann"
std::string titleOf(const pb::PB_Mail& mail);
// The key of "Victory" or "Defeat"; empty for mail that tells of neither.
std::string outcomeOf(const pb::PB_Mail& mail);
// Whether the mail reports an attack on the player.
bool isAttack(const pb::PB_Mail& mail);

}  // namespace korvalt
