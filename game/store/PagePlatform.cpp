#include "game/store/PagePlatform.h"

#include "net/IODefines.h"
#include "net/LoginData.h"

namespace korvalt {

void PagePlatform::preLogin(const std::string& openid, int region, PreLoginCallback done) {
    if (LoginData->accountIsBound(openid)) return done(openid, region, true);
    askForEntry(openid, region, std::move(done));
    logIn();
}

void PagePlatform::pageClosed() {
    if (!isIdentifying()) fail();
}

void PagePlatform::useLogin(const host::Query& credentials) {
    LoginData->forgetIdentity();
    identify(credentials);
}

void PagePlatform::identified(const LoginAnswer& answer) {
    LoginData->putIdentity(answer);
    LoginData->setLocalBind(answer.text("openid"), true);
}

// The login screen keeps the player whom it shows. When it has just opened after a game, that is the one who
// played.
void PagePlatform::fail() {
    endLogin();
    if (const std::string& last = IODefines->openid; asked() == Asked::Identity && !last.empty())
        report(LoginAnswer(toJson({{"openid", last}})));
    else if (asked() == Asked::Identity || asked() == Asked::Entry)
        reportNobody();
}

}  // namespace korvalt
