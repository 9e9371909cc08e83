#pragma once

#include <functional>
#include <string>

#include "net/Login.h"
#include "ui/Dialog.h"

namespace korvalt {

// Where players enter the game, in a region and with an account of their choice. A player without an account
// becomes a guest, and isn't asked for anything.
class LoginScreen : public Dialog {
public:
    // The name of the game flies in on the first login screen since the start.
    explicit LoginScreen(bool first);

    // Covers the screen until the server lets the player in or refuses him. When no answer comes for too
    // long, the login starts anew.
    void waitForEntry();
    // Shows or hides the buttons. They are hidden while the player chooses a name.
    void showButtons(bool shown);
    void adapt(const LoginLook& look);

private:
    void closeCallback() override;

    // Finds out who the player is.
    void requestLoginInfo();
    void takeIdentity(const LoginAnswer& info);
    // Whether the player can get back to his city with an account, on any device.
    bool isSaved() const { return isBind_ || !account_.act.empty(); }
    void updateView();

    void preLogin();
    void doLogin(const std::string& openid, int region);
    void handleLoginTimeout(double milliseconds);

    void chooseRegion();
    void changeAccount();
    void changeAccountCallback(const LoginAnswer& answer);
    void bindAccount();
    // Calls the function, which leaves the present city. Asks the player first if he might not be able to get
    // back to it.
    void leaveCity(std::function<void()> leave);

    // The developers' own way in: a few places of the screen, tapped in the order that the settings name.
    void listenToTaps();
    void tapped(char panel);
    bool isSuperUser() const;

    std::string openid_;
    Account account_;
    int region_ = 0;
    bool regionChosen_ = false;  // the player has chosen it himself
    bool isBind_ = false;
    bool showsButtons_ = false;
    std::optional<bool> registers_;  // whether the app store wants a button to register
    Subscription timeout_, identityLate_, entryLate_;
    size_t taps_ = 0;  // so far, in the right order
    bool wrongTap_ = false;
};

}  // namespace korvalt
