#include "net/ErrorCodeManager.h"

#include <google/protobuf/message.h>

#include "base/Config.h"
#include "base/DBCManager.h"
#include "base/Language.h"
#include "net/Events.h"
#include "net/Transport.h"
#include "protocol/player.pb.h"
#include "ui/AlertMsg.h"

namespace korvalt {
namespace {

enum Code { Silent = 204, PlayerGone = 7010, NoEnergy = 14001 };

// Null for messages that tell of no result.
const google::protobuf::FieldDescriptor* resultField(const google::protobuf::Message& message) {
    const auto* field = message.GetDescriptor()->FindFieldByName("result");
    return field && field->cpp_type() == field->CPPTYPE_INT32 && !field->is_repeated() ? field : nullptr;
}

std::string titleOf(const std::string& key) {
    const std::string title = text(key + "_TITLE");
    return title == key + "_TITLE" ? text("ERROR_TITLE") : title;
}

}  // namespace

RefusalAlerts::RefusalAlerts() {
    watch(Transport->received, [this](MessageId id, const google::protobuf::Message& message) {
        const auto known = resultFields_.find(id);
        const auto* field = known != resultFields_.end()
                                ? known->second
                                : resultFields_.emplace(id, resultField(message)).first->second;
        if (!field) return;
        if (const int code = message.GetReflection()->GetInt32(message, field)) alertError(code);
    });
    hold(Transport->on<pb::SseEnergy>(
        [this](const pb::SseEnergy& energy) { energyPurchases_ = energy.fillnum(); }));
}

void RefusalAlerts::alertError(int code) {
    if (code == PlayerGone) Config->dispather.send(playerGone, Config->attackUid);
    host::log("ErrorCodeManager.alertError -------->>>pkg.result = " + std::to_string(code));
    if (code == Silent) return;
    const std::string key = "ERROR_" + std::to_string(code);
    if (code == NoEnergy)
        offerEnergy(key);
    else
        AlertMsg->showDialog(text(key), {.title = titleOf(key)});
}

void RefusalAlerts::offerEnergy(const std::string& key) {
    const Row next = DBCManager->get("RecoverEnergy", energyPurchases_ + 1);
    AlertMsg->showDialog(text(key, next.integer("CostGemNum"), next.integer("RecoverEnergyNum")),
                         {.title = titleOf(key), .ok = [] {
                              Transport->Send(pb::SceEnergyFill());
                              host::log("SceEnergyFill >>>>>>>");
                          }});
}

}  // namespace korvalt
