#pragma once

#include <functional>

namespace host {

// The one road from worker threads to the game, which runs on the main thread alone.

// From any thread: has the main thread do this at the start of its next frame.
void post(std::function<void()> work);

// On the main thread, at the start of a frame: does what was posted so far, in order.
void runPosted();

// Called from the posting thread when there is something to do again, to wake a sleeping main loop.
void setWakeUp(std::function<void()> wakeUp);

}  // namespace host
