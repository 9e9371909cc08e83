/*
 * Works out what to tell a client when a state has changed, by comparing the old message with the
 * new one through reflection. For a state such as SseCity it looks for a type with "Update" added
 * to the name and fills it by matching field names; without such a type, or without an old state,
 * the whole state is sent. What is too large for one message is halved by list entries until the
 * parts fit. Fields are found by name at run time, so renaming one in a schema changes what is
 * sent without any error from the compiler.
 */
#include "server/Changes.h"

#include <memory>
#include <string>
#include <unordered_map>

#include "host/Log.h"

namespace korvalt::server {

namespace {

using google::protobuf::Descriptor;
using google::protobuf::FieldDescriptor;
using google::protobuf::Message;
using google::protobuf::MessageFactory;

// Compared with the serialized size. Anything larger goes through halfway().
constexpr std::size_t largestPayload = 65'535;

// Null when there is no such field, which is how the functions below learn what an update can
// hold.
const FieldDescriptor* find(const Message& message, const std::string& name) {
    return message.GetDescriptor()->FindFieldByName(name);
}

// Reads only enums and 32-bit signed numbers; reflection aborts on a field of another type. Keys,
// `time` and the counts must therefore be one of these.
std::int64_t number(const Message& message, const FieldDescriptor* field) {
    const auto& reflection = *message.GetReflection();
    return field->cpp_type() == FieldDescriptor::CPPTYPE_ENUM ? reflection.GetEnumValue(message, field)
                                                              : reflection.GetInt32(message, field);
}

// The first field of an entry is its key.
std::int64_t keyOf(const Message& entry) { return number(entry, entry.GetDescriptor()->field(0)); }

// The pointers lead into `message`, which has to outlive the map. Of two entries with the same
// key, the later one counts.
std::unordered_map<std::int64_t, const Message*> entriesOf(const Message& message,
                                                           const FieldDescriptor* list) {
    const auto& reflection = *message.GetReflection();
    std::unordered_map<std::int64_t, const Message*> entries;
    for (int i = 0; i < reflection.FieldSize(message, list); ++i) {
        const Message& entry = reflection.GetRepeatedMessage(message, list, i);
        entries[keyOf(entry)] = &entry;
    }
    return entries;
}

// A field that is set to its default is written too, so it differs from an absent one.
bool same(const Message& a, const Message& b) { return a.SerializeAsString() == b.SerializeAsString(); }

// Entries of an update may have a type of their own, with the same fields.
void copy(const Message& from, Message& to) {
    // CopyFrom() demands the same type. Between two types the bytes serve as the bridge, which
    // works as long as the field numbers agree.
    if (from.GetDescriptor() == to.GetDescriptor())
        to.CopyFrom(from);
    else
        to.ParseFromString(from.SerializeAsString());
}

// A time of 0, or none, never runs out. With a time of 100, the entry has run out at 100 but not
// at 99.
bool hasRunOut(const Message& entry, int now) {
    const FieldDescriptor* time = find(entry, "time");
    return time && number(entry, time) > 0 && number(entry, time) <= now;
}

// The fields of an update are named after those of the whole state. For the list `action`, changed entries
// are in `actionUpdate`; the keys of removed ones are in `actionComplete` if their time has run out, else in
// `actionDelete`. Where an update has no lists of keys, a removed entry is sent once more: with a count of 0,
// or a buff with an end of 0, which is over whatever the client's clock says.
void listChanges(const Message& before, const Message& after, const FieldDescriptor* list, int now,
                 Message& update) {
    const std::string name = list->name();
    // The most specific name wins: for `action` first `actionUpdate`, then `action`, then
    // `update`. One of them must exist for a list whose entries can be added or changed, since
    // AddMessage() below needs a field.
    const FieldDescriptor* changed = find(update, name + "Update");
    if (!changed) changed = find(update, name);
    if (!changed) changed = find(update, "update");
    const FieldDescriptor* deleted = find(update, name + "Delete");
    if (!deleted) deleted = find(update, "delete");
    const FieldDescriptor* complete = find(update, name + "Complete");

    const auto old = entriesOf(before, list), held = entriesOf(after, list);
    const auto &reflection = *after.GetReflection(), &out = *update.GetReflection();
    // Goes through the list and not the map, so that the entries are sent in the order of the
    // state.
    for (int i = 0; i < reflection.FieldSize(after, list); ++i) {
        const Message& entry = reflection.GetRepeatedMessage(after, list, i);
        const auto known = old.find(keyOf(entry));
        if (known == old.end() || !same(*known->second, entry))
            copy(entry, *out.AddMessage(&update, changed));
    }
    for (int i = 0; i < reflection.FieldSize(before, list); ++i) {
        const Message& entry = reflection.GetRepeatedMessage(before, list, i);
        if (held.contains(keyOf(entry))) continue;
        // At 100, a removed action with a time of 90 goes to `actionComplete` and one with 150 to
        // `actionDelete`. Without a list for completed ones, both count as deleted.
        const FieldDescriptor* end = complete && hasRunOut(entry, now) ? complete : deleted;
        if (end) {
            out.AddInt32(&update, end, static_cast<std::int32_t>(keyOf(entry)));
            continue;
        }
        const FieldDescriptor* count = find(entry, "num");
        const FieldDescriptor* expire = find(entry, "expire");
        // Such an entry has nothing that could be set to 0, so its removal isn't told.
        if (!count && !expire) continue;
        Message& none = *out.AddMessage(&update, changed);
        // The key must stay in the copy, or the client couldn't tell which entry is over.
        copy(entry, none);
        none.GetReflection()->SetInt32(&none, count ? count : expire, 0);
    }
}

void fillUpdate(const Message& before, const Message& after, int now, Message& update) {
    const auto& reflection = *after.GetReflection();
    const auto& out = *update.GetReflection();
    for (int i = 0; i < after.GetDescriptor()->field_count(); ++i) {
        const FieldDescriptor* field = after.GetDescriptor()->field(i);
        if (field->is_repeated()) {
            listChanges(before, after, field, now, update);
            continue;
        }
        // Single values go into every update: an absent one would read as 0.
        const FieldDescriptor* target = find(update, field->name());
        // What the update has no field for is not told.
        if (!target) continue;
        if (field->cpp_type() != FieldDescriptor::CPPTYPE_MESSAGE) {
            // Both fields must be 32-bit signed numbers, or reflection aborts.
            out.SetInt32(&update, target, reflection.GetInt32(after, field));
            continue;
        }
        // An absent part reads as the default instance of its type, so it needs no check. A part
        // whose update has a type of its own is compared field by field like the whole.
        const Message& part = reflection.GetMessage(after, field);
        Message& changed = *out.MutableMessage(&update, target);
        if (part.GetDescriptor() == changed.GetDescriptor())
            changed.CopyFrom(part);
        else
            fillUpdate(reflection.GetMessage(before, field), part, now, changed);
    }
}

// Some updates bring a single new entry, as SseUnionHelpListUpdate does. Returns false when old entries have
// changed too.
bool tellNewEntries(const Message& before, const Message& after, const Descriptor& type,
                    const TellMessage& tell) {
    // Only the first field of the state is looked at, and its old entries must still stand
    // unchanged at the same places. All are compared before anything is sent, so after a false the
    // caller can start afresh. From 2 entries to 5, three messages go out.
    const FieldDescriptor* list = after.GetDescriptor()->field(0);
    const auto& reflection = *after.GetReflection();
    const int known = reflection.FieldSize(before, list), size = reflection.FieldSize(after, list);
    for (int i = 0; i < known; ++i)
        if (i >= size || !same(reflection.GetRepeatedMessage(before, list, i),
                               reflection.GetRepeatedMessage(after, list, i)))
            return false;
    for (int i = known; i < size; ++i) {
        std::unique_ptr<Message> update(MessageFactory::generated_factory()->GetPrototype(&type)->New());
        update->GetReflection()
            ->MutableMessage(update.get(), type.field(0))
            ->CopyFrom(reflection.GetRepeatedMessage(after, list, i));
        tell(*update);
    }
    return true;
}

// Null when the schemas have no such type.
const Descriptor* updateOf(const Message& state) {
    const Descriptor* type = state.GetDescriptor();
    return type->file()->pool()->FindMessageTypeByName(type->full_name() + "Update");
}

// Accepts null, so tellChanges() may use its update once this has returned true.
bool bringsOneEntry(const Descriptor* update) {
    return update && update->field_count() == 1 && !update->field(0)->is_repeated() &&
           update->field(0)->message_type();
}

std::unique_ptr<Message> changesOf(const Message* before, const Message& after, int now) {
    const Descriptor* update = updateOf(after);
    // A type that holds a single entry can't express other changes. tellChanges() gets here with
    // one when old entries have changed or there is no old state, and then the whole state is
    // sent.
    if (!before || !update || bringsOneEntry(update)) {
        std::unique_ptr<Message> whole(after.New());
        whole->CopyFrom(after);
        return whole;
    }
    std::unique_ptr<Message> changes(MessageFactory::generated_factory()->GetPrototype(update)->New());
    fillUpdate(*before, after, now, *changes);
    return changes;
}

// The client is told once more of work that has run out, by a message such as SseTechnologyActionFinish.
void tellFinished(const Message& before, const Message& after, int now, const TellMessage& tell) {
    const Descriptor* type = after.GetDescriptor();
    const Descriptor* finish =
        type->file()->pool()->FindMessageTypeByName(type->full_name() + "ActionFinish");
    // Only a list named `action` is considered, and the message needs a field `id` for the key.
    const FieldDescriptor* list = find(after, "action");
    if (!finish || !list) return;
    const auto held = entriesOf(after, list);
    // The entries come from a hash map, so the order of these messages isn't fixed.
    for (const auto& [key, entry] : entriesOf(before, list)) {
        if (held.contains(key) || !hasRunOut(*entry, now)) continue;
        std::unique_ptr<Message> message(MessageFactory::generated_factory()->GetPrototype(finish)->New());
        message->GetReflection()->SetInt32(message.get(), find(*message, "id"), static_cast<int>(key));
        tell(*message);
    }
}

// For changes that are too large for a message: the state without half of the new entries of the list that
// has gained the most. Null when no list has gained several.
std::unique_ptr<Message> halfway(const Message* before, const Message& after) {
    const auto& reflection = *after.GetReflection();
    const FieldDescriptor* longest = nullptr;
    // Starting at 1 demands a gain of at least two. With a gain of one, half of it would be 0, the
    // state would stay the same, and the callers would recurse without end.
    int gained = 1;
    for (int i = 0; i < after.GetDescriptor()->field_count(); ++i) {
        const FieldDescriptor* list = after.GetDescriptor()->field(i);
        if (!list->is_repeated()) continue;
        const int more =
            reflection.FieldSize(after, list) - (before ? reflection.FieldSize(*before, list) : 0);
        if (more > gained) gained = more, longest = list;
    }
    if (!longest) return nullptr;
    std::unique_ptr<Message> half(after.New());
    half->CopyFrom(after);
    // From 10 entries to 17 the gain is 7, of which 3 are taken off. The 14 that remain lie
    // between the two states, so both remaining steps are smaller than the first.
    for (int i = 0; i < gained / 2; ++i) reflection.RemoveLast(half.get(), longest);
    return half;
}

// `all` without the entries of `listed`, with which its lists begin.
std::unique_ptr<Message> withoutListed(const Message& listed, const Message& all) {
    std::unique_ptr<Message> rest(all.New());
    rest->CopyFrom(all);
    const auto& reflection = *all.GetReflection();
    for (int i = 0; i < all.GetDescriptor()->field_count(); ++i) {
        const FieldDescriptor* list = all.GetDescriptor()->field(i);
        if (!list->is_repeated()) continue;
        const int number = reflection.FieldSize(listed, list), size = reflection.FieldSize(all, list);
        // Swapping moves the rest to the front in its order: with 2 listed, a b c d e becomes c d
        // e b a, and removing the last two leaves c d e. Single values stay as they are, so both
        // parts carry them.
        for (int j = number; j < size; ++j) reflection.SwapElements(rest.get(), list, j - number, j);
        for (int j = 0; j < number; ++j) reflection.RemoveLast(rest.get(), list);
    }
    return rest;
}

}  // namespace

void tellChanges(const Message* before, const Message& after, int now, const TellMessage& tell) {
    // Nothing is sent for a state that hasn't changed.
    if (before && same(*before, after)) return;
    const Descriptor* update = updateOf(after);
    if (before && bringsOneEntry(update) && tellNewEntries(*before, after, *update, tell)) return;
    const auto changes = changesOf(before, after, now);
    if (changes->ByteSizeLong() <= largestPayload) {
        // The update goes first, so the client has the new state when it hears of the finished
        // work.
        tell(*changes);
        if (before) tellFinished(*before, after, now, tell);
    } else if (const auto half = halfway(before, after)) {
        // The order matters: the second step is worked out from the state that the first one
        // leaves at the client.
        tellChanges(before, *half, now, tell);
        tellChanges(half.get(), after, now, tell);
    } else {
        // Reached when no list has gained more than one entry, so there is nothing left to split.
        host::fault("a ", changes->GetTypeName(), " is larger than a message can be");
    }
}

// An answer has no earlier state to compare with, so its parts are messages of the same type that
// share out the list entries between them. Of 9 entries, the first part gets 5 and the second the
// other 4, and each is split again if it is still too large.
void tellAnswer(const Message& answer, const TellMessage& tell) {
    if (answer.ByteSizeLong() <= largestPayload) {
        tell(answer);
    } else if (const auto half = halfway(nullptr, answer)) {
        tellAnswer(*half, tell);
        tellAnswer(*withoutListed(*half, answer), tell);
    } else {
        host::fault("a ", answer.GetTypeName(), " is larger than a message can be");
    }
}

}  // namespace korvalt::server
