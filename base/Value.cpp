/*
 * Holds values of changing kind and turns them into text and back, for the player's own files.
 * serialize() walks a value recursively, and Reader is its counterpart: it consumes the text from
 * the front and gives up as a whole at the first mistake. Reading a value as the wrong kind gives
 * an empty default instead of an error. The file functions at the end join both halves to a path
 * made from the name.
 */
#include "base/Value.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <cstdio>
#include <optional>

#include "base/LocalStore.h"
#include "host/Files.h"

namespace korvalt {
namespace {

// A line break is written as a backslash and a real line break. A zero byte takes all three
// digits, so that a digit after it isn't read as part of the code: zero and '5' give "\\0005".
void writeText(std::string& out, std::string_view text) {
    out += '"';
    for (const char c : text) {
        if (c == '"' || c == '\\' || c == '\n')
            (out += '\\') += c;
        else if (c == '\r')
            out += "\\r";
        else if (c == '\0')
            out += "\\000";
        else
            out += c;
    }
    out += '"';
}

// Reads the text form of a value, and fails at the first thing that doesn't belong there.
class Reader {
public:
    explicit Reader(std::string_view text) : rest_(text) {}

    std::optional<Value> whole() {
        // Anything but blanks after the value spoils it: "1 2" gives nothing.
        auto value = read(0);
        skipBlanks();
        return rest_.empty() ? value : std::nullopt;
    }

private:
    static constexpr int deepest = 100;

    void skipBlanks() { rest_.remove_prefix(std::min(rest_.find_first_not_of(" \t\r\n"), rest_.size())); }

    // Blanks are skipped even if the token isn't there, so readNumber() starts at the number
    // itself, as from_chars needs.
    bool take(std::string_view token) {
        skipBlanks();
        if (!rest_.starts_with(token)) return false;
        rest_.remove_prefix(token.size());
        return true;
    }

    std::optional<Value> read(int depth) {
        // Bounds the recursion, so that deeply nested text can't use up the stack.
        if (depth > deepest) return {};
        if (take("true")) return true;
        if (take("false")) return false;
        if (take("\"")) return readText();
        if (take("{")) return readRecord(depth);
        return readNumber();
    }

    std::optional<Value> readNumber() {
        // A digit must come first, or right after a minus. This keeps out "inf" and "nan", which
        // from_chars would take, and also ".5".
        const bool digit = rest_.find_first_of("0123456789") <= (rest_.starts_with('-') ? 1 : 0);
        double number;
        const auto [end, error] = std::from_chars(rest_.data(), rest_.data() + rest_.size(), number);
        if (!digit || error != std::errc()) return {};
        rest_.remove_prefix(end - rest_.data());
        return number;
    }

    std::optional<Value> readText() {
        std::string text;
        while (!rest_.empty()) {
            const char c = rest_.front();
            rest_.remove_prefix(1);
            if (c == '"') return Value(std::move(text));
            if (c != '\\') {
                text += c;
            } else if (const size_t digits = std::min<size_t>(rest_.find_first_not_of("0123456789"), 3)) {
                // Up to three decimal digits name one byte: "\\65" is 'A', "\\256" fails.
                int byte = 0;
                const std::string_view code = rest_.substr(0, digits);
                std::from_chars(code.data(), code.data() + code.size(), byte);
                if (byte > 255) return {};
                text += static_cast<char>(byte);
                // By the length of code, because digits is 3 even where the text ends sooner.
                rest_.remove_prefix(code.size());
            } else {
                // Paired by position: the n-th code stands for the n-th meaning.
                constexpr std::string_view codes = "\"'\\\nabfnrtv", meanings = "\"'\\\n\a\b\f\n\r\t\v";
                const size_t place = rest_.empty() ? codes.npos : codes.find(rest_.front());
                if (place == codes.npos) return {};
                text += meanings[place];
                rest_.remove_prefix(1);
            }
        }
        return {};
    }

    std::optional<Value> readRecord(int depth) {
        // Starts as a record, so that "{}" gives an empty record and not nothing.
        Value record = Value::Record();
        // A comma must part two entries and may follow the last: "{[1]=5}" and "{[1]=5,}" are both
        // read.
        for (bool more = true; !take("}");) {
            if (!more || !take("[")) return {};
            const auto key = read(depth + 1);
            if (!key || !take("]") || !take("=")) return {};
            auto value = read(depth + 1);
            if (!value) return {};
            // A key that comes twice keeps its last value.
            record[*key] = std::move(*value);
            more = take(",");
        }
        return record;
    }

    std::string_view rest_;
};

}  // namespace

// Nothing is converted: the text "5" reads as 0 here.
double Value::number() const {
    const double* number = std::get_if<double>(&data_);
    return number ? *number : 0;
}

const std::string& Value::text() const {
    // Returned by reference, so the default has to outlive the call.
    static const std::string none;
    const std::string* text = std::get_if<std::string>(&data_);
    return text ? *text : none;
}

bool Value::truth() const {
    const bool* truth = std::get_if<bool>(&data_);
    return truth && *truth;
}

const Value::Record& Value::entries() const {
    static const Record none;
    const Record* record = std::get_if<Record>(&data_);
    return record ? *record : none;
}

const Value& Value::operator[](const Value& key) const {
    static const Value nothing;
    // Adds no entry, unlike the other operator[]. Both calls of entries() give the same map, so
    // the iterators can be compared.
    const auto found = entries().find(key);
    return found == entries().end() ? nothing : found->second;
}

Value& Value::operator[](const Value& key) {
    // Any other kind of value is lost here and becomes an empty record.
    if (!std::holds_alternative<Record>(data_)) data_ = Record();
    return std::get<Record>(data_)[key];
}

// Expects the keys 1 to n without gaps: two entries make the next key 3.
void Value::push(Value value) { (*this)[entries().size() + 1] = std::move(value); }

std::string serialize(const Value& value) {
    std::string out;
    // A lambda can't name itself, so it is handed to itself for the recursion.
    const auto write = [&out](const auto& write, const Value& value) -> void {
        if (const double* number = std::get_if<double>(&value.data_)) {
            // Keeps 14 significant digits, so 0.1 + 0.2 is written as 0.3. Infinity and NaN become
            // 0, as Reader takes neither.
            char digits[32];
            out.append(digits,
                       std::snprintf(digits, sizeof digits, "%.14g", std::isfinite(*number) ? *number : 0));
        } else if (const bool* truth = std::get_if<bool>(&value.data_)) {
            out += *truth ? "true" : "false";
        } else if (const std::string* text = std::get_if<std::string>(&value.data_)) {
            writeText(out, *text);
        } else if (!value.isNothing()) {
            out += "{\n";
            for (const auto& [key, entry] : value.entries()) {
                // Nothing has no text form, and a "[1]=" without a value would make the whole text
                // unreadable.
                if (entry.isNothing()) continue;
                out += '[';
                write(write, key);
                out += "]=";
                write(write, entry);
                out += ",\n";
            }
            out += '}';
        }
    };
    write(write, value);
    return out;
}

Value unserialize(std::string_view text) { return Reader(text).whole().value_or(Value()); }

std::string userFile(std::string_view name) { return ownKey(name) + ".txt"; }

Value readUserFile(std::string_view name) {
    const std::string path = userFile(name);
    const auto text = host::readOwnFile(path);
    Value value = unserialize(text.value_or(""));
    // Nothing serializes to an empty text, so a blank file is a valid one and stays. It is set
    // aside if its text gives no value, or if no text came back at all.
    const bool isBlank = text && text->find_first_not_of(" \t\r\n") == text->npos;
    if (value.isNothing() && !isBlank) host::setAside(path);
    return value;
}

bool writeUserFile(std::string_view name, const Value& value, host::SafeFrom danger) {
    return host::writeFile(userFile(name), serialize(value), "", danger);
}

}  // namespace korvalt
