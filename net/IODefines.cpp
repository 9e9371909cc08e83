/*
 * Compares a typed account with the developers' in the host settings; empty texts never match,
 * even when the settings are empty too.
 */
#include "net/IODefines.h"

#include "host/Settings.h"

namespace korvalt {

bool LoginValues::isSuperUser(const std::string& account, const std::string& password) {
    const host::Settings& settings = host::settings();
    return !account.empty() && account == settings.developerAccount && !password.empty() &&
           password == settings.developerPassword;
}

}  // namespace korvalt
