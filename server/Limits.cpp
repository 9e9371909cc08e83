/*
 * Walks through a message and everything nested in it, and clamps its signed integers in place.
 * The range of a field follows from its descriptor: from an option that marks moments, from the
 * end of its name, or else from its width. It is worked out once per thread and then looked up,
 * since states with long lists ask for the same fields over and over.
 */
#include "server/Limits.h"

#include <algorithm>
#include <cstdint>
#include <string>
#include <unordered_map>
#include <vector>

#include "protocol/wire.pb.h"

namespace korvalt::server {

namespace {

using google::protobuf::FieldDescriptor;
using google::protobuf::Message;

// Both ends belong to the range.
struct Range {
    std::int64_t least, most;
};

// Two numbers of this size still add up within 32 signed bits, which end at 2,147,483,647.
constexpr std::int64_t billion = 1'000'000'000;
// Up to October 2037. The 32 bits of a moment end three months later, so that the longest work still fits.
constexpr Range moment{0, 2'140'000'000};

// The range of the fields whose full names, in small letters, end like this. -1 means "nothing" in some of
// them.
constexpr struct {
    // Compared with the message's full name, a dot and the field's name. An ending with a dot is
    // thus tied to messages, while "level" also fits longer field names that end in it. The first
    // entry that fits wins.
    const char* ending;
    Range range;
} ranges[] = {
    {"day", {0, 9999'12'31}},
    {"level", {0, 1000}},
    {"effect", {0, 1000}},
    {"fightpoint.star", {0, 3}},
    {"soilder.num", {0, 1'000'000}},
    {"exp", {0, 100'000'000}},
    {"power", {0, 10'000'000}},
    {"star.value", {0, 10'000'000}},
    {"gemmarathonload.gem", {0, 100'000'000}},
    {"gemrock.first", {-1, 9}},
    {"gemrock.second", {-1, 9}},
    {"gemrock.third", {-1, 9}},
    {"side.places", {-billion, billion}},
    {"side.score", {-billion, billion}},
};

Range rangeOf(const FieldDescriptor* field) {
    // One map per thread needs no lock.
    thread_local std::unordered_map<const FieldDescriptor*, Range> known;
    const auto [found, isNew] = known.try_emplace(field);
    if (!isNew) return found->second;
    std::string name = field->containing_type()->full_name() + "." + field->lowercase_name();
    // The field's name is in small letters already, but the message's name has capitals.
    std::ranges::transform(name, name.begin(), [](unsigned char letter) { return std::tolower(letter); });
    const auto named =
        std::ranges::find_if(ranges, [&](const auto& entry) { return name.ends_with(entry.ending); });
    const bool isLarge = field->cpp_type() == FieldDescriptor::CPPTYPE_INT64;
    // The moment option goes before the table. Without either, a number may lie between -1 and a
    // billion, or a million times that in 64 bits.
    return found->second = field->options().GetExtension(pb::moment) ? moment
                           : named != std::end(ranges)               ? named->range
                                                       : Range{-1, isLarge ? billion * 1'000'000 : billion};
}

}  // namespace

void limit(Message& state) {
    const auto& reflection = *state.GetReflection();
    std::vector<const FieldDescriptor*> fields;
    // Lists only fields that are set, so absent ones stay absent and aren't filled with a lower
    // limit.
    reflection.ListFields(state, &fields);
    for (const FieldDescriptor* field : fields) {
        // Compares in 64 bits and then returns to the field's own type. A level of 2,147,483,647
        // becomes 1000, and one of -5 becomes 0.
        const auto within = [range = rangeOf(field)](auto number) {
            return static_cast<decltype(number)>(std::clamp<std::int64_t>(number, range.least, range.most));
        };
        // A single field counts as a list of one, so that one loop serves both.
        const int size = field->is_repeated() ? reflection.FieldSize(state, field) : 1;
        for (int i = 0; i < size; ++i) switch (field->cpp_type()) {
                case FieldDescriptor::CPPTYPE_MESSAGE:
                    limit(field->is_repeated() ? *reflection.MutableRepeatedMessage(&state, field, i)
                                               : *reflection.MutableMessage(&state, field));
                    break;
                case FieldDescriptor::CPPTYPE_INT32:
                    if (field->is_repeated())
                        reflection.SetRepeatedInt32(&state, field, i,
                                                    within(reflection.GetRepeatedInt32(state, field, i)));
                    else
                        reflection.SetInt32(&state, field, within(reflection.GetInt32(state, field)));
                    break;
                case FieldDescriptor::CPPTYPE_INT64:
                    reflection.SetInt64(&state, field, within(reflection.GetInt64(state, field)));
                    break;
                // Other types, such as strings, booleans and enums, stay as they are.
                default:
                    break;
            }
    }
}

}  // namespace korvalt::server
