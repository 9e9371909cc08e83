#pragma once

#include <string>
#include <unordered_map>

#include "base/Module.h"
#include "base/Watcher.h"
#include "protocol/MessageIds.h"

namespace google::protobuf {
class FieldDescriptor;
}

namespace korvalt {

// Tells the player why the server refused something. Any message with a "result" other than 0 is a refusal;
// who handles it need only leave out what a success would do.
class RefusalAlerts : Watcher {
public:
    RefusalAlerts();

private:
    void alertError(int code);
    void offerEnergy(const std::string& key);

    std::unordered_map<MessageId, const google::protobuf::FieldDescriptor*>
        resultFields_;  // those met so far
    int energyPurchases_ = 0;
};

inline constinit Module<RefusalAlerts> ErrorCodeManager;

}  // namespace korvalt
