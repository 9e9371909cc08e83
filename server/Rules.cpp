/*
 * Finds the rule for a request by the request's id, runs it on the player's state and builds the
 * answer by protobuf reflection, so that message types need no code of their own here. `answer`
 * throws a `Refusal` when it can't go on, and `refuse` turns such a reason into a message. The
 * other methods of `Rules` mostly run stored functions one after the other on a player or on the
 * common state.
 */
#include "server/Rules.h"

#include <algorithm>

#include "base/Strings.h"
#include "host/Log.h"

namespace korvalt::server {

namespace {

using google::protobuf::FieldDescriptor;

// Does nothing without an answer or without such a field. The field must be an int32, as
// reflection insists on the right type.
void setResult(google::protobuf::Message* answer, int result) {
    const FieldDescriptor* field = answer ? answer->GetDescriptor()->FindFieldByName("result") : nullptr;
    if (field) answer->GetReflection()->SetInt32(answer, field, result);
}

// An answer repeats the fields that it shares with the request, such as the building, the item or the lord.
void repeatRequest(const google::protobuf::Message& request, google::protobuf::Message& answer) {
    const auto& asked = *request.GetDescriptor();
    for (int i = 0; i < asked.field_count(); ++i) {
        const FieldDescriptor* from = asked.field(i);
        const FieldDescriptor* to = answer.GetDescriptor()->FindFieldByName(from->name());
        // Fields match by name, but the same name may stand for something else in the answer, and
        // setting a field of another type by reflection is a fatal error.
        if (!to || to->type() != from->type() || to->is_repeated() != from->is_repeated()) continue;
        const auto &in = *request.GetReflection(), &out = *answer.GetReflection();
        if (from->type() == FieldDescriptor::TYPE_STRING && !from->is_repeated())
            out.SetString(&answer, to, in.GetString(request, from));
        // An enum that wasn't set is left alone, so that the answer keeps its own default.
        if (from->type() == FieldDescriptor::TYPE_ENUM && !from->is_repeated() && in.HasField(request, from))
            out.SetEnumValue(&answer, to, in.GetEnumValue(request, from));
        if (from->type() != FieldDescriptor::TYPE_INT32) continue;
        if (!from->is_repeated()) out.SetInt32(&answer, to, in.GetInt32(request, from));
        for (int j = 0; from->is_repeated() && j < in.FieldSize(request, from); ++j)
            out.AddInt32(&answer, to, in.GetRepeatedInt32(request, from, j));
    }
}

// Whether others can read the texts of a request, since they may be shown to them.
bool isReadable(const google::protobuf::Message& request) {
    const auto& reflection = *request.GetReflection();
    std::vector<const FieldDescriptor*> fields;
    // Lists only the fields that are set; nested messages are checked by recursion.
    reflection.ListFields(request, &fields);
    return std::ranges::all_of(fields, [&](const FieldDescriptor* field) {
        if (field->is_repeated()) return true;  // lists hold only ids and numbers
        if (field->message_type()) return isReadable(reflection.GetMessage(request, field));
        // Checked line by line, so that line breaks are allowed between showable lines.
        return field->type() != FieldDescriptor::TYPE_STRING ||
               std::ranges::all_of(split(reflection.GetString(request, field), "\n"), isShowable);
    });
}

}  // namespace

void require(bool holds, Refusal otherwise) {
    // Throws the plain `Refusal`, so it must be caught as that type.
    if (!holds) throw otherwise;
}

const FieldDescriptor* Rules::partOf(const google::protobuf::Descriptor* type) {
    for (int i = 0; i < Player::descriptor()->field_count(); ++i)
        if (Player::descriptor()->field(i)->message_type() == type) return Player::descriptor()->field(i);
    throw std::logic_error(type->full_name() + " is no part of a player's state, see server/player.proto");
}

const Rules::Message* Rules::answerOf(const Message& request) {
    const auto& type = *request.GetDescriptor();
    // Replaces the first three letters of the request's name: "AbcLogin" would lead to
    // "pb.SseLogin". The result is a prototype that the factory owns, so callers make their own
    // with `New`.
    const auto* answer = type.file()->pool()->FindMessageTypeByName("pb.Sse" + type.name().substr(3));
    return answer ? google::protobuf::MessageFactory::generated_factory()->GetPrototype(answer) : nullptr;
}

void Rules::fill(Player& player) const {
    const auto& reflection = *player.GetReflection();
    // Must run before the loop below, which creates the remaining parts empty: after that
    // `HasField` holds for them, and no beginning would be filled in any more.
    for (const Beginning& beginning : beginnings_)
        if (!reflection.HasField(player, beginning.part))
            beginning.fill(player, *reflection.MutableMessage(&player, beginning.part));
    for (int i = 0; i < Player::descriptor()->field_count(); ++i) {
        const FieldDescriptor* field = Player::descriptor()->field(i);
        if (field->message_type() && !field->is_repeated()) reflection.MutableMessage(&player, field);
    }
}

void Rules::mendCommons() const {
    for (const auto& mend : commonMends_) mend();
}

void Rules::mendState(Player& player) const {
    for (const auto& mend : mends_) mend(player);
}

int Rules::nextEnd(Player& player) const {
    // Stays `never` if there are no actions.
    int next = never;
    for (const Actions& actions : actions_) next = std::min(next, actions.nextEnd(player));
    return next;
}

void Rules::end(Player& player) const {
    for (const Actions& actions : actions_) actions.end(player);
}

void Rules::receive(Player& player) const {
    for (const auto& welcome : welcomes_) welcome(player);
}

void Rules::settle(Player& player) const {
    for (const auto& follow : consequences_) follow(player);
}

std::unique_ptr<Rules::Message> Rules::answer(Player& player, const Message& request) const {
    const auto found = requests_.find(korvalt::idOf(request));
    if (found == requests_.end()) {
        host::warn("server: no rule for ", request.GetTypeName(), " yet, it is refused");
        throw Refusal::Unknown;
    }
    // Checked before the rule runs, so that an unreadable text doesn't get into the state.
    require(isReadable(request), Refusal::Impossible);
    auto answer = blankAnswer(request);
    // The rule gets a null pointer if the request has no kind of answer. Nothing here takes back
    // what a rule has changed before it throws.
    found->second.rule(player, request, answer.get());
    // Set last, so that it replaces whatever the rule or the request left in that field.
    setResult(answer.get(), 0);
    return answer;
}

std::unique_ptr<Rules::Message> Rules::refuse(const Message& request, Refusal reason) const {
    auto answer = blankAnswer(request);
    // An answer without a place for the reason would look like a result: an empty land, an empty mailbox.
    if (answer && !answer->GetDescriptor()->FindFieldByName("result")) return nullptr;
    setResult(answer.get(), static_cast<int>(reason));
    return answer;
}

std::unique_ptr<Rules::Message> Rules::blankAnswer(const Message& request) const {
    const auto found = requests_.find(korvalt::idOf(request));
    // A request without a rule still finds its answer by name, so that it can be refused with a
    // message.
    const Message* kind = found == requests_.end() ? answerOf(request) : found->second.answer;
    if (!kind) return nullptr;
    std::unique_ptr<Message> answer(kind->New());
    repeatRequest(request, *answer);
    return answer;
}

}  // namespace korvalt::server
