#pragma once

#include <functional>
#include <string>
#include <vector>

#include "base/Table.h"
#include "net/Login.h"

namespace korvalt {

class LoginAnswer;

// A game server that players may choose, as the region list and the adapters name it.
struct ServerRegion {
    int id, pid, dId;  // its own number, that of its country, and the one to show
    std::string name;  // the key of a text
    bool newSrv = false, isDefault = false;
    std::string openTime = {};  // "2014/8/15 0:00:00"
};
struct ServerCountry {
    int id;
    std::string name, icon;
    std::vector<ServerRegion> list;
};

// A package that the player wants to buy: the id by which servers and stores know it, its row of the table
// "Pay", and how the store shows it. A limited package is sold under the id of its regular one.
struct PayPackage {
    int id;
    Row pay;
    std::string itemName, itemIcon;
};

// Milestones that stores want to hear of, each once for a player.
enum class Milestone { SecondDay, FifthDay, FifthLevel };

// How one app store logs players in and sells to them. Each store's adapter overrides what it does
// differently.
class PlatformBase {
public:
    virtual ~PlatformBase() = default;

    // The build's store id.
    std::string name;

    // False when the kit of the store is missing. Such a build can't be played.
    virtual bool isReady() const { return true; }
    // The buttons that some stores have and others don't.
    struct Buttons {
        bool registers = false, accounts = true, storePage = false;  // on the login screen
        bool otherAccount = true, center = false;                    // among the settings
    };
    virtual Buttons buttons() const { return {}; }
    // What the kit needs at the start.
    virtual void execute() {}
    virtual std::vector<ServerCountry> getServerList() const;
    virtual void showLogin();

    // getLoginInfo() will follow soon. What the player doesn't see of it may begin now.
    virtual void expectLogin() {}
    // Finds out who the player is. Without "retry" it asks only once.
    using IdentityCallback = std::function<void(const LoginAnswer&)>;
    virtual void getLoginInfo(IdentityCallback /*known*/, bool /*retry*/) {}
    // The login screen has closed, so nobody waits for an identity any more.
    virtual void clearLoginWindow() {}

    // What the store wants before the player enters; "ok" tells whether the player may.
    using PreLoginCallback = std::function<void(const std::string& openid, int region, bool ok)>;
    virtual void preLogin(const std::string& /*openid*/, int /*region*/, PreLoginCallback /*done*/) {}

    virtual void bindAccount(LoginScreens::Bind /*bind*/, const std::string& /*openid*/,
                             std::function<void(const Account&)> /*registered*/) {}
    virtual void switchAccount(IdentityCallback /*changed*/) {}
    virtual void loginOut() {}
    // Leaves the account in the middle of the game, and returns to the login screen.
    virtual void leaveAccount();

    // The sign before prices of the store.
    virtual const char* currency() const { return "$"; }
    // Sells the package in the store. The game server has agreed to it.
    virtual void serverCharge(const PayPackage& /*package*/) {}
    virtual void invokeActionComplete(Milestone /*reached*/) {}

    // The player's profile has arrived.
    virtual void extendData() {}
    virtual void openUrl(const std::string& /*address*/) {}
    // The store's own page about the player's account.
    virtual void showCenter() {}
};

}  // namespace korvalt
