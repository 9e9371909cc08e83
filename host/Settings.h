/*
 * Declares the client's settings, each with its name, default and help text in one line. The
 * initializer of a member registers the setting in the tables of SettingsTable and binds the
 * member to the value stored there. So read() changes what the members show, and the order of the
 * lines is the order in --help.
 */
#pragma once

#include "host/SettingsTable.h"

namespace host {

// How this client was built and started. A further setting is a further line.
struct Settings : SettingsTable {
    // A default is stored as it is, without the check that a given value passes, so it has to end
    // with "/" by itself.
    std::string& loginUrl = address("login-url", "http://127.0.0.1:8080/", "address of the login server");
    std::string& downloadUrl =
        address("download-url", "http://127.0.0.1:8080/", "address of the update server");
    std::string& data = folder("data", "assets", "folder of the packaged files");
    std::string& home = writableFolder("home", userFolder("korvalt"), "folder that the client writes to");
    // Stays empty until a size is given, so test it before use.
    std::optional<ScreenSize>& size =
        screenSize("size", "size of the window in pixels, instead of one that suits the screen");
    bool& headless =
        flag("headless", "plays the first steps by itself, without a window, and takes pictures");
    std::string& opened =
        text("opened", "2014/8/15 0:00:00", "when the first region opened, from which activities count");
    std::string& store = text("store", "", "id of the app store that this build is for");
    std::string& storePage = text("store-page", "", "page of this game in that app store");
    std::string& callbackOf360 = text("360-callback", "http://127.0.0.1:8080/360/payCallback.game",
                                      "page that the store 360 reports payments to");
    bool& debug = flag("debug", "writes the developer's log and skips the update");

    // With these settings developers can log in without the login server. While they are empty, nobody can.
    std::string& developerTaps =
        text("developer-taps", "", "corners of the login screen, as 3142, that let them type their id");
    std::string& developerAccount = text("developer-account", "", "account name of the developers");
    std::string& developerPassword = text("developer-password", "", "its password");
    std::string& developerServer = text("developer-server", "", "HOST:PORT of their game server");
    std::string& developerUid = text("developer-uid", "", "player's id that they enter it with");
    std::string& developerSecret = text("developer-secret", "", "secret that goes with the id");
};

// Returns the same object to each caller, so call read() on it before the values are used.
Settings& settings();

}  // namespace host
