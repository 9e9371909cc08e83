#pragma once

#include <limits>
#include <map>
#include <string>
#include <string_view>

#include "host/Clock.h"

namespace korvalt {

// Lets a request go once, until its answer has come:
//     if (!guard.commit("heal")) return;
//     … send; the handler of the answer calls guard.remove("heal").
// With a time, the key is free again after so many milliseconds, answered or not. Setting the device's clock
// doesn't change that.
class AvoidDoubleRequest {
public:
    AvoidDoubleRequest() = default;
    explicit AvoidDoubleRequest(double milliseconds) : milliseconds_(milliseconds) {}

    bool isValid(std::string_view key = {}) const {
        const auto found = committed_.find(key);
        return found == committed_.end() || host::getTimer() - found->second >= milliseconds_;
    }
    // Takes the key, and answers whether it was free.
    bool commit(std::string_view key = {}) {
        if (!isValid(key)) return false;
        committed_.insert_or_assign(std::string(key), host::getTimer());
        return true;
    }
    void remove(std::string_view key = {}) {
        if (const auto found = committed_.find(key); found != committed_.end()) committed_.erase(found);
    }

private:
    double milliseconds_ = std::numeric_limits<double>::infinity();
    std::map<std::string, double, std::less<>> committed_;
};

}  // namespace korvalt
