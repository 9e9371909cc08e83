#pragma once

#include <concepts>
#include <exception>

#include "host/Log.h"

namespace host {

// Calls something that may fail. A failure is reported, by the words that say what it was, and costs this one
// call; whatever comes after it goes on.
template <std::invocable Function, class... Words>
void protect(Function&& function, const Words&... words) {
    try {
        function();
    } catch (const std::exception& error) {
        fault(words..., " failed: ", error.what());
    }
}

}  // namespace host
