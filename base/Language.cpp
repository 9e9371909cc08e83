/*
 * Finds the texts of keys, fills arguments into them and writes numbers for the player. Languages
 * keeps English loaded beside the chosen language, and a key that the chosen one lacks is looked
 * up in English. While English itself is current, the chosen texts stay empty. The lookup hands
 * out pointers into these tables, so phrase() and its relatives return copies that outlive a
 * change of language.
 */
#include "base/Language.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <cstdio>
#include <random>

#include "base/LocalStore.h"
#include "base/Strings.h"
#include "host/Device.h"
#include "host/Files.h"
#include "host/Log.h"

namespace korvalt {
namespace {

// When two files have the same key, the one listed later wins. A folder without readable texts
// gives empty Texts, by which changeLang() knows that a language is missing.
Texts load(const std::string& language) {
    const std::string folder = "locales/" + language;
    Texts texts;
    for (const std::string& name : host::listFolder(folder))
        if (const auto file = host::readFile(folder + "/" + name)) texts.add(*file);
    return texts;
}

}  // namespace

std::string whole(std::int64_t number) {
    std::string text = std::to_string(number);
    // Counts the minus sign as one character, so that no comma follows it: -123456 becomes
    // -123,456. Going from right to left keeps the places still to come valid.
    const std::size_t sign = number < 0;
    if (text.size() - sign > 4)
        for (std::size_t at = text.size() - 3; at > sign; at = at > 3 ? at - 3 : 0) text.insert(at, ",");
    return text;
}

std::string outOf(std::int64_t number, std::int64_t most) { return whole(number) + "/" + whole(most); }

TextArgument::TextArgument(double number) {
    constexpr double exact = 1e14;
    char digits[32];
    // Infinity and NaN fail the first comparison, so they never reach the cast, which is undefined
    // for them. 3.0 becomes "3", while 2.5 goes through snprintf().
    if (std::abs(number) < exact && number == std::floor(number))
        text_ = whole(static_cast<std::int64_t>(number));
    else
        text_.assign(digits, std::snprintf(digits, sizeof digits, "%.14g", number));
}

// Arguments go straight to the result and are not searched for places. The limit holds back
// arguments alone; the pattern's own text is added in full. With a limit of 5, "{1}{1}" and "abc"
// give "abc", as the second would make 6 bytes.
std::string fill(std::string_view pattern, std::span<const std::string> arguments, size_t most) {
    std::string filled;
    for (size_t brace; (brace = pattern.find('{')) != pattern.npos;) {
        filled += pattern.substr(0, brace);
        pattern.remove_prefix(brace);
        size_t number = 0;
        const char* end = pattern.data() + pattern.size();
        const char* stop = std::from_chars(pattern.data() + 1, end, number).ptr;
        // Without digits, or with a number too large for size_t, from_chars() leaves the 0, which
        // is no place. "{0}", "{x}" and a number beyond the arguments therefore stay as text.
        const bool isPlace = stop != end && *stop == '}' && number > 0 && number <= arguments.size();
        if (!isPlace)
            filled += '{';
        else if (filled.size() + arguments[number - 1].size() <= most)
            filled += arguments[number - 1];
        // After a brace that opens no place, the search goes on right behind it, so "{{1}" still
        // fills the inner place.
        pattern.remove_prefix(isPlace ? static_cast<size_t>(stop - pattern.data()) + 1 : 1);
    }
    return filled.append(pattern);
}

std::optional<std::string> findPhrase(std::string_view key) {
    const std::string* found = LanguageManager->find(key);
    return found ? std::optional(*found) : std::nullopt;
}

std::string phrase(std::string_view key) {
    if (auto found = findPhrase(key)) return *std::move(found);
    host::log("WARING::cant find then language with " + std::string(key));
    return std::string(key);
}

// Stops at the first gap: with .1, .2 and .4 there are two texts. Each number falls back to
// English by itself, so a shorter list in the chosen language is continued in English.
std::vector<std::string> phrases(std::string_view key) {
    std::vector<std::string> all;
    const std::string start = std::string(key) + ".";
    while (const std::string* next = LanguageManager->find(start + std::to_string(all.size() + 1)))
        all.push_back(*next);
    return all;
}

void Texts::add(std::string_view file) {
    while (!file.empty()) {
        std::string_view line = file.substr(0, file.find('\n'));
        // The last line may have no line break, and then there is one character less to remove.
        file.remove_prefix(std::min(line.size() + 1, file.size()));
        if (line.ends_with('\r')) line.remove_suffix(1);
        const size_t tab = line.find('\t');
        if (tab == line.npos || line.starts_with('#')) continue;
        std::string text(line.substr(tab + 1));
        for (size_t at = 0; (at = text.find("\\n", at)) != text.npos; ++at) text.replace(at, 2, "\n");
        texts_.insert_or_assign(std::string(line.substr(0, tab)), std::move(text));
    }
}

const std::string* Texts::find(std::string_view key) const {
    const auto found = texts_.find(key);
    return found == texts_.end() ? nullptr : &found->second;
}

// A stored choice goes before the device's language, of which a beginning is enough: "zh" finds
// "zh-CN". If neither gives a language, English stays. LocalStore must be usable by now.
Languages::Languages() : english_(load("en")) {
    std::string first = LocalStore->getString("__language");
    const std::string& ofDevice = host::device().language;
    for (const Language& language : langs())
        if (first.empty() && !ofDevice.empty() && language.id.starts_with(ofDevice)) first = language.id;
    if (!first.empty()) changeLang(first);
}

void Languages::reload() {
    english_ = load("en");
    if (current_ != "en") chosen_ = load(current_);
}

// Loads before it changes anything, so a language without texts leaves the current one in place.
// The signal comes last because its listeners ask for texts and must get the new ones.
void Languages::changeLang(std::string_view id) {
    std::string wanted(id);
    if (const size_t place = wanted.find('_'); place != wanted.npos) wanted[place] = '-';
    if (wanted == current_) return;
    Texts texts = wanted == "en" ? Texts() : load(wanted);
    if (wanted != "en" && texts.empty()) {
        host::warn("There are no texts for the language ", wanted, "; ", current_, " stays");
        return;
    }
    current_ = wanted;
    chosen_ = std::move(texts);
    LocalStore->put("__language", current_);
    changed.emit();
}

const std::vector<Language>& Languages::langs() {
    static const std::vector<Language> all{{"en", "KV_EN", "icon/nations/server_britain.png"},
                                           {"zh-CN", "KV_ZH_CN", "icon/nations/server_china.png"}};
    return all;
}

// Null for an unknown id, and also without an id while custom texts are in use, since current_ is
// empty then.
const Language* Languages::getLang(std::string_view id) const {
    if (id.empty()) id = current_;
    for (const Language& language : langs())
        if (language.id == id) return &language;
    return nullptr;
}

void Languages::useCustom(std::string_view file) {
    // With no current id, changeLang() doesn't take the next choice for the current language, even
    // if it is the one used before.
    current_.clear();
    chosen_ = Texts();
    chosen_.add(file);
}

const std::string* Languages::find(std::string_view key) const {
    const std::string* found = chosen_.find(key);
    return found ? found : english_.find(key);
}

std::string Languages::getRndRoleName(int gender) const {
    static std::mt19937 random{std::random_device()()};
    std::string name;
    // Any gender other than 0 takes the girls' names. A part whose list is missing or empty is
    // left out, so the name can be empty.
    for (const char* part : {"strSurname", gender == 0 ? "strBoyName" : "strGirlName"}) {
        const std::string* pool = find(part);
        const auto names = words(pool ? *pool : "");
        if (!names.empty()) name += names[std::uniform_int_distribution<size_t>(0, names.size() - 1)(random)];
    }
    return name;
}

}  // namespace korvalt
