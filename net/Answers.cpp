#include "net/Answers.h"

#include <google/protobuf/message.h>

#include <algorithm>
#include <unordered_map>
#include <utility>

#include "protocol/MessageIds.h"

namespace korvalt {
namespace {

constexpr std::pair<MessageId, MessageId> pairs[] = {
#define ANSWER(request, answer) {ID_##request, ID_##answer},
    KORVALT_ANSWERS(ANSWER)
#undef ANSWER
};

}  // namespace

bool answers(MessageId answer, MessageId request) {
    return std::ranges::count(pairs, std::pair{request, answer}) > 0;
}

int resultOf(const google::protobuf::Message& answer) {
    using google::protobuf::FieldDescriptor;
    // The field "result" of each message type met so far.
    static std::unordered_map<const void*, const FieldDescriptor*> fields;
    const auto* type = answer.GetDescriptor();
    const auto [known, isNew] = fields.try_emplace(type);
    if (isNew) {
        const FieldDescriptor* field = type->FindFieldByName("result");
        if (field && field->cpp_type() == field->CPPTYPE_INT32 && !field->is_repeated())
            known->second = field;
    }
    return known->second ? answer.GetReflection()->GetInt32(answer, known->second) : 0;
}

}  // namespace korvalt
