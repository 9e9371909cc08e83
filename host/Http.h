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

// Fetches a file into the writable folder, under a plain name. An older file of that name stays until the new
// one is whole. Refused, with an empty subscription, while the same name is being fetched. The total is 0
// when the server doesn't tell it.
Subscription download(const std::string& address, const std::string& name,
                      std::function<void(bool done)> ended,
                      std::function<void(std::int64_t bytes, std::int64_t total)> progress = {});

// The same, and the whole program waits for it.
bool downloadNow(const std::string& address, const std::string& name);

struct HttpLimits {
    int answerMilliseconds = 15'000;
    std::size_t answerBytes = 4 << 20;
    int stalledSeconds = 20;  // a download without a byte for so long has failed
    std::size_t downloadBytes = 512 << 20;
};
extern HttpLimits httpLimits;

}  // namespace host
