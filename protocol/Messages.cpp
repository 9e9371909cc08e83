#include "protocol/Messages.h"

#include "protocol/activity.pb.h"
#include "protocol/arena.pb.h"
#include "protocol/army.pb.h"
#include "protocol/attack.pb.h"
#include "protocol/battle.pb.h"
#include "protocol/campaign.pb.h"
#include "protocol/chat.pb.h"
#include "protocol/city.pb.h"
#include "protocol/friends.pb.h"
#include "protocol/general.pb.h"
#include "protocol/halloween.pb.h"
#include "protocol/item.pb.h"
#include "protocol/mail.pb.h"
#include "protocol/march.pb.h"
#include "protocol/mission.pb.h"
#include "protocol/pay.pb.h"
#include "protocol/player.pb.h"
#include "protocol/rank.pb.h"
#include "protocol/reward.pb.h"
#include "protocol/session.pb.h"
#include "protocol/share.pb.h"
#include "protocol/starmap.pb.h"
#include "protocol/technology.pb.h"
#include "protocol/tower.pb.h"
#include "protocol/union.pb.h"
#include "protocol/world.pb.h"

#include <unordered_map>

namespace korvalt {

std::unique_ptr<google::protobuf::Message> makeMessage(std::uint16_t id) {
    // Each type makes its own: to make all of them here would take the compiler ten seconds.
    const auto like = [](const google::protobuf::Message& message) {
        return std::unique_ptr<google::protobuf::Message>(message.New());
    };
    switch (id) {
#define MESSAGE(id, name) \
    case id:              \
        return like(pb::name::default_instance());
        KORVALT_MESSAGES(MESSAGE)
#undef MESSAGE
    }
    return nullptr;
}

std::uint16_t idOf(const google::protobuf::Message& message) {
    static const auto ids = [] {
        std::unordered_map<const google::protobuf::Descriptor*, std::uint16_t> ids;
        for (std::uint16_t id : messageIds) ids[makeMessage(id)->GetDescriptor()] = id;
        return ids;
    }();
    const auto found = ids.find(message.GetDescriptor());
    return found == ids.end() ? 0 : found->second;
}

}  // namespace korvalt
