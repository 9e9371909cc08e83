#pragma once

#include <functional>
#include <string>

#include "net/Login.h"
#include "ui/Dialog.h"

namespace korvalt {

// Where players enter the game, in a region and with an account of their choice. Who has none becomes a guest
// without being asked anything.
class LoginScreen : public Dialog {
public:
    // On the first one since the start, the name of the game flies in.
    explicit LoginScreen(bool first);

    // Covers the screen until the player is in or refused. When nothing is heard for long, it starts anew.
    void waitForEntry();
    // Whether there is anything to press; not while the player chooses a name.
    void showButtons(bool shown);
    void adapt(const LoginLook& look);

private:
    void closeCallback() override;

    // Finds out who the player is.
    void requestLoginInfo();
    void takeIdentity(const LoginAnswer& info);
    // Whether an account leads back to his city, on any device.
    bool isSaved() const { return isBind_ || !account_.act.empty(); }
    void updateView();

    void preLogin();
    void doLogin(const std::string& openid, int region);
    void handleLoginTimeout(double milliseconds);

    void chooseRegion();
    void changeAccount();
    void changeAccountCallback(const LoginAnswer& answer);
    void bindAccount();
    // Asks first when he may not find back to it.
    void leaveCity(std::function<void()> leave);

    // The developers' own way in: a few places of the screen, tapped in the order that the settings name.
    void listenToTaps();
    void tapped(char panel);
    bool isSuperUser() const;

    std::string openid_;
    Account account_;
    int region_ = 0;
    bool regionChosen_ = false;  // since this identity is known
    bool isBind_ = false;
    bool showsButtons_ = false;
    std::optional<bool> registers_;  // as the app store says
    Subscription timeout_, identityLate_, entryLate_;
    size_t taps_ = 0;  // in the right order
    bool wrongTap_ = false;
};

}  // namespace korvalt
