#include "protocol/Messages.h"

#include "protocol/all.pb.h"

namespace korvalt {

std::unique_ptr<google::protobuf::Message> makeMessage(std::uint16_t id) {
    // The default message of each type makes the new one. To construct all types here would cost the compiler
    // ten seconds.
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
    return static_cast<std::uint16_t>(message.GetDescriptor()->options().GetExtension(pb::wire));
}

}  // namespace korvalt
