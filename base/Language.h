#pragma once

#include <array>
#include <concepts>
#include <cstdint>
#include <map>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "base/Module.h"
#include "base/Observer.h"

namespace korvalt {

// A number told in full: 9999, 12,345.
std::string whole(std::int64_t number);
// An amount and its limit: 3600/18,000.
std::string outOf(std::int64_t number, std::int64_t most);

// One argument of phrase(): a text, or a number.
class TextArgument {
public:
    TextArgument(std::string_view text) : text_(text) {}
    TextArgument(const std::string& text) : text_(text) {}
    TextArgument(const char* text) : text_(text) {}
    TextArgument(std::integral auto number) : text_(whole(static_cast<std::int64_t>(number))) {}
    TextArgument(double number);

    operator const std::string&() const { return text_; }

private:
    std::string text_;
};

// Replaces "{1}", "{2}" and so on by the arguments. A "{1}" inside an argument stays as it is. An argument
// that would make the text longer than `most` bytes is left out.
std::string fill(std::string_view pattern, std::span<const std::string> arguments,
                 size_t most = std::string::npos);
template <class... Arguments>
std::string substitute(std::string_view pattern, const Arguments&... arguments) {
    return fill(pattern, std::array<std::string, sizeof...(arguments)>{TextArgument(arguments)...});
}

// The text of a key in the player's language, else in English, else the key itself.
std::string phrase(std::string_view key);

// Nothing for a key that has no text.
std::optional<std::string> findPhrase(std::string_view key);

// phrase("KV_Attack_Won", name, level)
template <class... Arguments>
requires(sizeof...(Arguments) > 0) std::string phrase(std::string_view key, const Arguments&... arguments) {
    return substitute(phrase(key), arguments...);
}

// The texts of a key that has several: KV_Power_List.1, KV_Power_List.2 and so on.
std::vector<std::string> phrases(std::string_view key);

// The texts of one language: one a line, KEY, a TAB and the text, in which "\n" is a line break. Lines that
// begin with "#" are notes.
class Texts {
public:
    void add(std::string_view file);
    const std::string* find(std::string_view key) const;
    bool empty() const { return texts_.empty(); }

private:
    std::map<std::string, std::string, std::less<>> texts_;
};

struct Language {
    std::string_view id, name, icon;  // name is the key of a text
};

// The languages of the game. Each has a folder in "locales/".
class Languages {
public:
    Languages();

    // Shows all texts in another language from now on. "zh_CN" means the same as "zh-CN".
    void changeLang(std::string_view id);
    // Reads the texts anew, as after a pack was mounted.
    void reload();
    // Tells windows that stay open to write their texts again.
    Signal<> changed;

    // What the player may choose from, and which of them is current (or has the given id).
    static const std::vector<Language>& langs();
    const Language* getLang(std::string_view id = {}) const;
    const std::string& current() const { return current_; }
    bool isCnLan() const { return current_ == "zh-CN"; }

    // Uses texts that the player has written himself, a file of the same form, until he chooses a language.
    void useCustom(std::string_view file);

    // A surname and a boy's (0) or a girl's given name.
    std::string getRndRoleName(int gender = 0) const;

private:
    friend std::optional<std::string> findPhrase(std::string_view key);
    friend std::vector<std::string> phrases(std::string_view key);
    const std::string* find(std::string_view key) const;

    std::string current_ = "en";
    Texts english_, chosen_;
};

inline constinit Module<Languages> LanguageManager;

}  // namespace korvalt
