/*
 * Binds each setting of the server to a reference that a helper of the base class returns for its
 * name, default and description. The program can then use plain members, while the values stay
 * where the helpers keep them. The references are bound once, in the order written here, after the
 * base class is constructed, and can't be pointed elsewhere later.
 */
#pragma once

#include "host/SettingsTable.h"

namespace korvalt::server {

struct Settings : host::SettingsTable {
    // The limit stands here twice, as text and as a number, and both have to change together.
    int& port = number("port", 8080, "where clients reach it on this machine, by HTTP and by WebSocket",
                       "0-65535", 65'535);
    int& speed = number("speed", 1, "seconds of the game in a real one; 0 stops the time");
    std::string& data =
        folder("data", "assets", "folder of the client's packaged files, whose tables it reads");
    std::string& home =
        writableFolder("home", userFolder("korvalt-server"), "folder that it keeps accounts and players in");
    // Updates takes an empty folder to mean that there are no packs.
    std::string& packs =
        text("packs", "", "folder of the packs that clients are to fetch, named by their script version");
    std::string& key = text("key", "server/test-key.pem", "private key that signs the version file");

    std::string& opened =
        text("opened", "2014/8/15 0:00:00", "when the first region opened, from which activities count");

    bool& settled = flag("settled", "new players have been through the guide");

    bool& debug = flag("debug", "writes a line for every request");

    int& delay = number("delay", 0, "misbehave: milliseconds that every answer takes longer");
    int& split = number("split", 0, "misbehave: payload bytes in one frame at most");
    int& refuse = number("refuse", 0, "misbehave: the code that every request is refused with");
    bool& mute = flag("mute", "misbehave: say nothing");
    bool& cut = flag("cut", "misbehave: break off in the middle of the first message or file");
    bool& noise = flag("noise", "misbehave: send a message of an unknown kind before every other");
    bool& terse = flag("terse", "say no more than clients need to know");
    bool& stateFirst =
        flag("state-first", "tell how things stand before the answer to what has changed them");
};

}  // namespace korvalt::server
