/*
 * Spoils protobuf messages at random, working through reflection so that it needs no knowledge of
 * their types. learn() gathers numbers and texts from real messages, and number() and text() mix
 * them with extreme ones. spoil() and exaggerate() walk through a message in the same way and
 * differ only in the test that picks the fields. All choices come from one generator, so the same
 * seed with the same calls in the same order gives the same nonsense.
 */
#pragma once

#include <google/protobuf/message.h>

#include <algorithm>
#include <cstdint>
#include <functional>
#include <limits>
#include <map>
#include <random>
#include <string>
#include <vector>

namespace korvalt {

// Says what no sound peer says: numbers beyond all sense, texts that break fonts and files, lists that are
// empty, doubled or endless. It also repeats numbers and texts of real messages in the wrong places, so that
// some of its nonsense is about things that exist.
class Nonsense {
public:
    using Message = google::protobuf::Message;
    using Field = google::protobuf::FieldDescriptor;

    explicit Nonsense(unsigned seed) : random_(seed) {}

    // A random number from 0 to `limit` - 1.
    std::size_t below(std::size_t limit) { return random_() % limit; }
    // True once in so many times on average, and always for 1. Zero isn't allowed, as below()
    // would divide by it.
    bool once(std::size_t times) { return below(times) == 0; }
    template <class List>
    const auto& oneOf(const List& list) {
        // The list must not be empty, so callers check what has been learned first.
        return std::begin(list)[below(std::size(list))];
    }

    // Remembers the numbers and texts of a message that makes sense.
    void learn(const Message& message) {
        const auto& reflection = *message.GetReflection();
        // ListFields() names only fields that are present, so absent ones teach nothing.
        std::vector<const Field*> fields;
        reflection.ListFields(message, &fields);
        for (const Field* field : fields)
            for (int i = 0; i < sizeOf(message, *field); ++i) {
                const bool list = field->is_repeated();
                if (field->cpp_type() == Field::CPPTYPE_MESSAGE)
                    learn(list ? reflection.GetRepeatedMessage(message, field, i)
                               : reflection.GetMessage(message, field));
                // Only 32-bit numbers and texts are kept. Repeated values are stored again each
                // time, which makes frequent ones likelier to be picked.
                if (field->cpp_type() == Field::CPPTYPE_INT32)
                    numbers_.push_back(list ? reflection.GetRepeatedInt32(message, field, i)
                                            : reflection.GetInt32(message, field));
                if (field->cpp_type() == Field::CPPTYPE_STRING)
                    texts_.push_back(list ? reflection.GetRepeatedString(message, field, i)
                                          : reflection.GetString(message, field));
            }
    }

    // Turns one value in `oneIn` into nonsense; with 1, all of them.
    void spoil(Message& message, std::size_t oneIn) {
        spoil(message, [&](const Field&) { return once(oneIn); });
    }
    // Turns the numbers of some fields into nonsense, wherever these fields stand, until the next
    // changeSubject(). All other values make sense, so that the things which are counted so absurdly are
    // there.
    void exaggerate(Message& message) {
        spoil(message, [&](const Field& field) {
            const bool isNumber =
                field.cpp_type() == Field::CPPTYPE_INT32 || field.cpp_type() == Field::CPPTYPE_INT64;
            // The first draw for a field is kept, so on average a quarter of the number fields are
            // exaggerated. The descriptor is the same wherever the field occurs, hence the same
            // answer in each element of a list.
            return isNumber && subject_.try_emplace(&field, once(4)).first->second;
        });
    }
    void changeSubject() { subject_.clear(); }

    std::int64_t number() {
        constexpr std::int64_t least = std::numeric_limits<int>::min(),
                               most = std::numeric_limits<int>::max();
        constexpr std::int64_t extremes[] = {least,         least + 1,     -1'000'000'000, -1, most,
                                             most - 1,      2'000'000'000, 1'073'741'824,  0,  46'341,
                                             1'000'000'000, 100'000'000,   65'536,         1,  2};
        // Once something is learned, a quarter of the numbers are real ones, an eighth are from 0
        // to 29, and the rest are extremes. They all fit into an int, so the casts to int below
        // lose nothing.
        if (once(4) && !numbers_.empty()) return oneOf(numbers_);
        return once(6) ? static_cast<std::int64_t>(below(30)) : oneOf(extremes);
    }

    std::string text() {
        // The text with a zero inside needs its length of 9, or it would end after "with".
        static const std::string odd[] = {
            "",
            "\xff\xfe\x80 no text",
            std::string("with\0zero", 9),
            "{1}{2}{99999999999}{",
            "%s%n%d",
            "../../etc/passwd",
            "\n\n\r\n\t",
            "99999999999999999999999",
            "-1",
            "e\xcc\x81\xcc\x81\xcc\x81\xcc\x81\xcc\x81\xcc\x81\xcc\x81\xcc\x81",
            "\xe2\x80\xae\xd7\xa9\xd7\x9c\xd7\x95\xd7\x9d abc \xe2\x80\xac",
            "\xf0\x9f\x91\xa8\xe2\x80\x8d\xf0\x9f\x91\xa9\xe2\x80\x8d\xf0\x9f\x91\xa7",
            std::string(3000, 'W'),
            std::string(500, '\n')};
        return once(2) && !texts_.empty() ? oneOf(texts_) : oneOf(odd);
    }

private:
    using Lies = std::function<bool(const Field&)>;

    // For each field, a list is resized first, then single values are set or messages added, and
    // then the contents are spoiled. The size is read after that, so new elements are spoiled too.
    void spoil(Message& message, const Lies& lies, int depth = 0) {
        const auto& type = *message.GetDescriptor();
        const auto& reflection = *message.GetReflection();
        // From this depth on no list is resized and no message added, so a type that contains
        // itself comes to an end. Values in messages already there are still spoiled.
        constexpr int deepest = 5;  // texts may hold texts, and so on
        for (int i = 0; i < type.field_count(); ++i) {
            const Field& field = *type.field(i);
            const bool isMessage = field.cpp_type() == Field::CPPTYPE_MESSAGE, list = field.is_repeated();
            if (list && depth < deepest && lies(field)) resize(message, field);
            if (!list && !isMessage && lies(field)) set(message, field, 0);
            if (!list && isMessage && depth < deepest && lies(field))
                reflection.MutableMessage(&message, &field);
            for (int j = 0; j < sizeOf(message, field); ++j) {
                if (isMessage)
                    spoil(list ? *reflection.MutableRepeatedMessage(&message, &field, j)
                               : *reflection.MutableMessage(&message, &field),
                          lies, depth + 1);
                else if (list && lies(field))
                    set(message, field, j);
            }
            // Clearing comes last and may remove what was just set. With one value in 4 spoiled,
            // about one single field in 40 is cleared here.
            if (!list && once(10) && lies(field)) reflection.ClearField(&message, &field);
        }
    }

    // A single field counts as 1 if present and 0 if not, so that loops can treat it like a list.
    static int sizeOf(const Message& message, const Field& field) {
        const auto& reflection = *message.GetReflection();
        return field.is_repeated() ? reflection.FieldSize(message, &field)
                                   : static_cast<int>(reflection.HasField(message, &field));
    }

    void resize(Message& message, const Field& field) {
        const auto& reflection = *message.GetReflection();
        const int size = reflection.FieldSize(message, &field);
        // Mostly 0 to 3 elements, but once in 20 times up to 399. A list of 5 that is to have 2
        // loses its last three.
        const auto wanted = static_cast<int>(once(20) ? below(400) : below(4));
        for (int i = size; i > wanted; --i) reflection.RemoveLast(&message, &field);
        for (int i = size; i < wanted; ++i) {
            if (field.cpp_type() == Field::CPPTYPE_MESSAGE) {
                Message& added = *reflection.AddMessage(&message, &field);
                // About half of the added messages start as copies of the one before, which makes
                // doubled entries. The first has none before it.
                if (i > 0 && once(2)) added.CopyFrom(reflection.GetRepeatedMessage(message, &field, i - 1));
            } else if (field.cpp_type() == Field::CPPTYPE_INT32) {
                reflection.AddInt32(&message, &field, static_cast<int>(number()));
            } else if (field.cpp_type() == Field::CPPTYPE_STRING) {
                reflection.AddString(&message, &field, text());
            }
        }
    }

    // The place matters only for lists.
    void set(Message& message, const Field& field, int place) {
        const auto& reflection = *message.GetReflection();
        const bool list = field.is_repeated();
        switch (field.cpp_type()) {
            case Field::CPPTYPE_INT32: {
                const auto value = static_cast<int>(number());
                return list ? reflection.SetRepeatedInt32(&message, &field, place, value)
                            : reflection.SetInt32(&message, &field, value);
            }
            case Field::CPPTYPE_INT64: {
                constexpr auto most = std::numeric_limits<std::int64_t>::max();
                // A quarter of these are the largest value and three sixteenths the smallest,
                // written so that it doesn't overflow. The others come from number().
                return reflection.SetInt64(&message, &field, once(4) ? most : once(4) ? -most - 1 : number());
            }
            case Field::CPPTYPE_STRING:
                return list ? reflection.SetRepeatedString(&message, &field, place, text())
                            : reflection.SetString(&message, &field, text());
            case Field::CPPTYPE_BOOL:
                return reflection.SetBool(&message, &field, once(2));
            case Field::CPPTYPE_ENUM: {
                const auto& values = *field.enum_type();
                // Picks by position among the declared values, so an enum never gets an undeclared
                // number here.
                return reflection.SetEnum(&message, &field,
                                          values.value(static_cast<int>(below(values.value_count()))));
            }
            // Floating-point and unsigned fields stay as they are.
            default:
                return;
        }
    }

    std::mt19937 random_;
    // These two only grow; nothing in the class empties them.
    std::vector<int> numbers_;
    std::vector<std::string> texts_;
    std::map<const Field*, bool> subject_;
};

}  // namespace korvalt
