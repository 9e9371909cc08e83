#include "server/testing/Hostile.h"

#include <algorithm>
#include <cctype>
#include <limits>

namespace korvalt::server {
namespace {

using google::protobuf::Message;
using Field = google::protobuf::FieldDescriptor;

// The entries of all lists.
void collect(const Message& state, std::vector<std::vector<const Message*>>& things) {
    const auto& reflection = *state.GetReflection();
    std::vector<const Field*> fields;
    reflection.ListFields(state, &fields);
    for (const Field* field : fields) {
        if (!field->message_type()) continue;
        if (!field->is_repeated()) {
            collect(reflection.GetMessage(state, field), things);
            continue;
        }
        std::vector<const Message*> list;
        for (int i = 0; i < reflection.FieldSize(state, field); ++i)
            list.push_back(&reflection.GetRepeatedMessage(state, field, i));
        collect(*list.back(), things);
        things.push_back(std::move(list));
    }
}

// SceMarchSpeed is about what stands in SseMarch and SseMarchIncome.
std::string subjectOf(const google::protobuf::Descriptor* message) {
    const std::string name = message->name().substr(3);
    return name.substr(0, std::ranges::find_if(name.begin() + 1, name.end(), ::isupper) - name.begin());
}

std::vector<std::vector<const Message*>> thingsFor(const Message& request, const Player& player) {
    std::vector<const Field*> parts;
    player.GetReflection()->ListFields(player, &parts);
    std::vector<std::vector<const Message*>> things;
    for (const Field* part : parts)
        if (part->message_type() && !part->is_repeated() &&
            subjectOf(part->message_type()) == subjectOf(request.GetDescriptor()))
            collect(player.GetReflection()->GetMessage(player, part), things);
    if (things.empty()) collect(player, things);
    return things;
}

}  // namespace

std::unique_ptr<Message> Hostile::request(const Player& player) {
    constexpr int first = ID_SceInit, last = ID_SceEquipmentActive;
    player_ = &player;
    target_ = &any(world_.players()).second;
    isFair_ = below(2) == 0;
    auto request = makeMessage(static_cast<std::uint16_t>(first + below(last - first + 1)));
    things_ = thingsFor(*request, player);
    fill(*request);
    return request;
}

void Hostile::fill(Message& message) {
    const auto& reflection = *message.GetReflection();
    const Message* thing = any(any(things_));
    for (int i = 0; i < message.GetDescriptor()->field_count(); ++i) {
        const Field* field = message.GetDescriptor()->field(i);
        const bool adds = field->is_repeated();
        for (int left = adds ? 1 + below(3) : isFair_ || below(8) > 0; left > 0; --left) {
            switch (field->cpp_type()) {
                case Field::CPPTYPE_MESSAGE:
                    fill(adds ? *reflection.AddMessage(&message, field)
                              : *reflection.MutableMessage(&message, field));
                    break;
                case Field::CPPTYPE_INT32:
                    adds ? reflection.AddInt32(&message, field, number(*field, thing))
                         : reflection.SetInt32(&message, field, number(*field, thing));
                    break;
                case Field::CPPTYPE_ENUM:
                    reflection.SetEnum(&message, field,
                                       field->enum_type()->value(below(field->enum_type()->value_count())));
                    break;
                case Field::CPPTYPE_BOOL:
                    reflection.SetBool(&message, field, below(2) == 0);
                    break;
                case Field::CPPTYPE_STRING:
                    reflection.SetString(&message, field, text(*field, thing));
                    break;
                default:
                    break;
            }
        }
    }
}

int Hostile::number(const Field& field, const Message* thing) {
    constexpr int limits[] = {std::numeric_limits<int>::min(), -1, 0, 1, 100, 30'000,
                              std::numeric_limits<int>::max()};
    const std::string& name = field.lowercase_name();
    if (!isFair_ && below(4) == 0) return any(limits);
    if (name.starts_with("general") && !player_->general().general().empty())
        return any(player_->general().general()).id();
    if (field.containing_type()->name().ends_with("Soilder") && !player_->soilder().idle().empty())
        return name == "index" ? any(player_->soilder().idle()).index() : 1 + below(20);
    // Takes the value of the field with the same name, or else of the first one, which is the key.
    for (const Field* same :
         {thing->GetDescriptor()->FindFieldByLowercaseName(name), thing->GetDescriptor()->field(0)}) {
        if (!same || same->is_repeated() || same->cpp_type() != Field::CPPTYPE_INT32 || below(4) == 0)
            continue;
        if (same->lowercase_name() == name || name.ends_with("id") || name == "index")
            return thing->GetReflection()->GetInt32(*thing, same);
    }
    if (name == "x" || name == "srcx") return target_->march().x();
    if (name == "y" || name == "srcy") return target_->march().y();
    return name.ends_with("id") || name == "index" ? 10'000 * (1 + below(5)) + below(6) : below(5);
}

std::string Hostile::text(const Field& field, const Message* thing) {
    const std::string& name = field.lowercase_name();
    if (!isFair_ && below(4) == 0) return below(2) == 0 ? std::string(30'000, 'x') : "\xff";
    const Field* same = thing->GetDescriptor()->FindFieldByLowercaseName(name);
    if (same && same->cpp_type() == Field::CPPTYPE_STRING && below(4) > 0)
        return thing->GetReflection()->GetString(*thing, same);
    if (name == "id") return std::to_string(1 + below(15));  // an alliance
    return name.ends_with("id") || name == "reciever" ? target_->uid() : "Name" + std::to_string(below(100));
}

}  // namespace korvalt::server
