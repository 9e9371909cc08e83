#pragma once

namespace korvalt::server {

// How the server misbehaves on request, so that the client shows that it can bear it. All of it may change at
// any time, on the server's thread.
struct Mischief {
    int delay = 0;      // milliseconds that every answer takes longer
    int split = 0;      // payload bytes in one frame at most; 0 sends every message whole
    int refuse = 0;     // the code that every request is refused with, by message or by HTTP
    bool deaf = false;  // takes no notice of what it is asked, as when a request is lost
    bool mute = false;  // hears everything and says nothing
    // Ends the connection in the middle of the next message or file. Heartbeats don't count, since they may
    // come at any time.
    bool cut = false;
    bool noise = false;  // sends a message of an unknown kind before every other
};

// This is no misbehaviour, as other servers may do it too: a terse one leaves out what clients needn't be
// told, and with `stateFirst` it sends the changes of the state before the answer to the request that caused
// them.
struct Manner {
    bool terse = false, stateFirst = false;
};

}  // namespace korvalt::server
