#pragma once

#include <map>
#include <string>
#include <string_view>
#include <type_traits>
#include <utility>
#include <variant>

#include "host/NewFile.h"

namespace korvalt {

// What the client keeps in files of its own: a number, a text of any bytes, true or false, or a record of
// these. A list is a record whose keys are 1, 2, 3 …
//     Value report;
//     report["type"] = 3;
//     reports.push(report);
// A missing entry is nothing, which reads as 0, "" and false.
class Value {
public:
    using Record = std::map<Value, Value>;

    Value() = default;
    Value(bool truth) : data_(truth) {}
    template <class Number>
    requires(std::is_arithmetic_v<Number> && !std::is_same_v<Number, bool>) Value(Number number)
        : data_(static_cast<double>(number)) {}
    Value(std::string_view text) : data_(std::string(text)) {}
    Value(std::string text) : data_(std::move(text)) {}
    Value(const char* text) : data_(std::string(text)) {}
    Value(Record record) : data_(std::move(record)) {}

    double number() const;
    const std::string& text() const;
    bool truth() const;
    const Record& entries() const;
    bool isNothing() const { return std::holds_alternative<std::monostate>(data_); }

    const Value& operator[](const Value& key) const;
    // Makes the entry, and the record, if need be.
    Value& operator[](const Value& key);
    void push(Value value);

    bool operator<(const Value& other) const { return data_ < other.data_; }
    bool operator==(const Value& other) const { return data_ == other.data_; }

private:
    friend std::string serialize(const Value& value);
    std::variant<std::monostate, bool, double, std::string, Record> data_;
};

// The text form of a value, "{\n[1]=5,\n[\"x\"]=true,\n}", and back. A text that isn't one gives nothing.
std::string serialize(const Value& value);
Value unserialize(std::string_view text);

// Read and write such a file of the current player, by its name: "mailData". A file that can't be read is
// kept under another name, see host::setAside().
Value readUserFile(std::string_view name);
bool writeUserFile(std::string_view name, const Value& value,
                   host::SafeFrom danger = host::SafeFrom::PowerCut);
// The path of such a file.
std::string userFile(std::string_view name);

}  // namespace korvalt
