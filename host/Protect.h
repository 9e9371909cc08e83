#pragma once

#include <concepts>
#include <exception>

#include "host/Log.h"

namespace host {

// Calls a function that may throw. An exception is logged, after the words that say what was tried, and goes
// no further.
template <std::invocable Function, class... Words>
void protect(Function&& function, const Words&... words) {
    try {
        function();
    } catch (const std::exception& error) {
        fault(words..., " failed: ", error.what());
    }
}

}  // namespace host
