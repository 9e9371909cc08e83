/*
 * Keeps the server's notice options: SsePushOption fills them, and choose asks for new ones.
 */
#include "game/settings/PushOptionData.h"

#include "net/Transport.h"
#include "protocol/player.pb.h"

namespace korvalt {

PushOptionModel::PushOptionModel() {
    hold(Transport->on([this](const pb::SsePushOption& message) {
        options_ = {.attack = message.attack(),
                    .buildFinish = message.buildfinish(),
                    .developFinish = message.developfinish(),
                    .energy = message.energy(),
                    .alliance = message.union_()};
        changed.emit();
    }));
}

void PushOptionModel::choose(const PushOptions& options) {
    // Unknown options must not be replaced by defaults from a window.
    if (!options_) return;
    pb::SceSetPushOption request;
    request.set_attack(options.attack);
    request.set_buildfinish(options.buildFinish);
    request.set_developfinish(options.developFinish);
    request.set_energy(options.energy);
    request.set_union_(options.alliance);
    // The new options count only once the server grants them; after a refusal the old ones stay.
    orders.send(request, 0, [this, options] {
        options_ = options;
        changed.emit();
    });
}

}  // namespace korvalt
