#pragma once

#include <cstddef>
#include <cstdint>
#include <functional>
#include <string>
#include <utility>
#include <vector>

#include "host/Subscription.h"

namespace host {

// Names and plain values, in order; a name may stand twice. The values are encoded here, not by the caller.
using Query = std::vector<std::pair<std::string, std::string>>;

// Asks an HTTP server. The answer comes once, on the main thread, and is empty when the request failed.
// Letting go of the subscription gives the request up.
Subscription httpGet(const std::string& address, const Query& query,
                     std::function<void(const std::string& answer)> answered);

// Downloads lie below this subfolder of the writable folder, so that none of them can replace a file that the
// client ships with or has written itself.
inline const std::string downloads = "downloads/";

enum class Fetched {
    Whole,
    NoAnswer,   // or a wrong one
    CantBeKept  // the disk is full, or a permission is missing
};

// Fetches a file; its name is a path below `downloads`. An older file of that name stays until the new one is
// whole. Refused, with an empty subscription, while the same name is being fetched. The total is 0 when the
// server doesn't tell it.
Subscription download(const std::string& address, const std::string& name,
                      std::function<void(Fetched result)> ended,
                      std::function<void(std::int64_t bytes, std::int64_t total)> progress = {});
// The same for a text that is read as a whole: a large one is refused.
Subscription downloadText(const std::string& address, const std::string& name,
                          std::function<void(Fetched result)> ended);

struct HttpLimits {
    int answerMilliseconds = 15'000;
    std::size_t answerBytes = 4 << 20;
    int stalledSeconds = 20;  // a download without a byte for so long has failed
    std::size_t downloadBytes = 512 << 20, textBytes = 512 << 10;
};
extern HttpLimits httpLimits;

}  // namespace host
