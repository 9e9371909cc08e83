/*
 * Finds out from protobuf descriptors which messages answer a request, and reads the result from
 * an answer. A request that makeMessage doesn't know has no answers, and names missing from the
 * descriptor pool are skipped.
 */
#include "net/Answers.h"

#include <algorithm>
#include <string>
#include <unordered_map>

#include "protocol/Messages.h"
#include "protocol/wire.pb.h"

namespace korvalt {

std::vector<MessageId> answersTo(MessageId request) {
    const auto message = makeMessage(request);
    if (!message) return {};
    const auto& type = *message->GetDescriptor();
    const auto& named = type.options().GetRepeatedExtension(pb::answer);
    std::vector<std::string> names(named.begin(), named.end());
    // Without the option the name decides: the first three letters give way to "Sse", so a type
    // called AbcLogin would be answered by SseLogin.
    if (names.empty()) names.push_back("Sse" + type.name().substr(3));
    std::vector<MessageId> ids;
    for (const std::string& name : names)
        if (const auto* answer = type.file()->pool()->FindMessageTypeByName("pb." + name))
            ids.push_back(MessageId{static_cast<std::uint16_t>(answer->options().GetExtension(pb::wire))});
    return ids;
}

bool answers(MessageId answer, MessageId request) {
    return std::ranges::count(answersTo(request), answer) > 0;
}

int resultOf(const google::protobuf::Message& answer) {
    using google::protobuf::FieldDescriptor;
    // The field "result" of each message type met so far.
    static std::unordered_map<const void*, const FieldDescriptor*> fields;
    const auto* type = answer.GetDescriptor();
    const auto [known, isNew] = fields.try_emplace(type);
    // A type without a single int32 "result" keeps the null pointer that try_emplace stored, so it
    // is examined only once and gives 0 from then on.
    if (isNew) {
        const FieldDescriptor* field = type->FindFieldByName("result");
        if (field && field->cpp_type() == field->CPPTYPE_INT32 && !field->is_repeated())
            known->second = field;
    }
    return known->second ? answer.GetReflection()->GetInt32(answer, known->second) : 0;
}

}  // namespace korvalt
