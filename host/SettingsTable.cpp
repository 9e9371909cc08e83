/*
 * Registers settings and fills them from a file and the command line. Each kind of setting adds a
 * Setting whose take() checks a text and stores the value in a deque, to which the caller gets a
 * reference. read() goes through the file and then the options; both find the setting by name in
 * set() and call take(). Whatever is wrong is thrown as WrongSetting and ends in read().
 */
#include "host/SettingsTable.h"

#include <unistd.h>

#include <algorithm>
#include <charconv>
#include <cstdio>
#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <iostream>
#include <stdexcept>

namespace host {

namespace {

// Its text is the whole message for the user, except for the program's name, which read() puts in
// front.
struct WrongSetting : std::runtime_error {
    using runtime_error::runtime_error;
};

// Dropping "\r" lets files with Windows line ends work. For " a b " begin is 1 and the last
// character is at 3, so 3 characters remain: "a b".
std::string trimmed(const std::string& text) {
    const std::size_t begin = text.find_first_not_of(" \t\r");
    return begin == text.npos ? "" : text.substr(begin, text.find_last_not_of(" \t\r") + 1 - begin);
}

// "~" at the beginning is the user's home, also where no shell says so: in a file, and in --home=~/games.
std::string fromHome(const std::string& path) {
    // "~name/games" stays as it is, since only the user's own home is looked up.
    if (path != "~" && !path.starts_with("~/")) return path;
    const char* home = std::getenv("HOME");
    return (home ? home : ".") + path.substr(1);
}

// The one accepted spelling of a size, which screenSize() compares with the input.
std::string textOf(ScreenSize size) { return std::to_string(size.width) + "x" + std::to_string(size.height); }

}  // namespace

// Shared by the settings that are texts. accept() may rewrite the value, as by adding a "/", and
// the result is stored only if it returns true.
std::string& SettingsTable::add(const char* name, std::string standard, const char* help, const char* wanted,
                                std::function<bool(std::string& value)> accept) {
    // A deque leaves its elements in place when it grows at the end. The returned reference and
    // the one in the lambda depend on that; in a vector they would dangle after a later setting.
    std::string& setting = texts_.emplace_back(standard);
    settings_.push_back({name, help, std::move(standard), wanted, [&setting, accept](std::string value) {
                             const bool accepted = accept(value);
                             if (accepted) setting = value;
                             return accepted;
                         }});
    return setting;
}

std::string& SettingsTable::text(const char* name, std::string standard, const char* help) {
    return add(name, std::move(standard), help, "TEXT", [](std::string&) { return true; });
}

std::string& SettingsTable::folder(const char* name, std::string standard, const char* help) {
    return add(name, std::move(standard), help, "FOLDER", [](std::string& value) {
        std::error_code error;
        value = fromHome(value);
        // With the error argument a folder that can't be looked at counts as missing instead of
        // throwing.
        return std::filesystem::is_directory(value, error);
    });
}

std::string& SettingsTable::writableFolder(const char* name, std::string standard, const char* help) {
    return add(name, std::move(standard), help, "WRITABLE-FOLDER", [](std::string& value) {
        std::error_code error;
        value = fromHome(value);
        std::filesystem::create_directories(value, error);
        // create_directories() also returns false for a folder that was there already, so the
        // error decides and not the result.
        return !error && access(value.c_str(), W_OK) == 0;
    });
}

std::string& SettingsTable::address(const char* name, std::string standard, const char* help) {
    return add(name, std::move(standard), help, "http://HOST:PORT/", [](std::string& value) {
        // The slash goes to a copy. set() still has the text as it was given, and quotes that when
        // the address is refused.
        if (!value.ends_with('/')) value += '/';
        return value.starts_with("http://") || value.starts_with("https://");
    });
}

int& SettingsTable::number(const char* name, int standard, const char* help, const char* wanted, int most) {
    int& setting = numbers_.emplace_back(standard);
    settings_.push_back(
        {name, help, std::to_string(standard), wanted, [&setting, most](const std::string& value) {
             const char* end = value.data() + value.size();
             const auto [stop, error] = std::from_chars(value.data(), end, setting);
             // "12px" stops before the end and is refused; so are a number too large for an int
             // and one above most, while most itself is allowed.
             return error == std::errc() && stop == end && setting >= 0 && setting <= most;
         }});
    return setting;
}

std::optional<ScreenSize>& SettingsTable::screenSize(const char* name, const char* help) {
    std::optional<ScreenSize>& setting = sizes_.emplace_back();
    settings_.push_back({name, help, "", "WIDTHxHEIGHT", [&setting](const std::string& value) {
                             ScreenSize size{};
                             const int parts =
                                 std::sscanf(value.c_str(), "%5dx%5d", &size.width, &size.height);
                             // sscanf ignores what follows the second number: "640x960x2" gives
                             // 640 and 960, but these spell "640x960", which differs. Five digits
                             // at most keep both numbers within an int.
                             if (parts != 2 || size.width < 1 || size.height < 1 || textOf(size) != value)
                                 return false;
                             setting = size;
                             return true;
                         }});
    return setting;
}

bool& SettingsTable::flag(const char* name, const char* help) {
    bool& setting = flags_.emplace_back(false);
    // The null in place of a value's form marks a flag: readOptions() then takes the bare name as
    // "true".
    settings_.push_back({name, help, "", nullptr, [&setting](const std::string& value) {
                             setting = value == "true";
                             return setting || value == "false";
                         }});
    return setting;
}

std::string SettingsTable::userFolder(const std::string& program) {
    if (const char* folder = std::getenv("XDG_DATA_HOME")) return std::string(folder) + "/" + program;
    // Expanded here because a default doesn't pass through the checks, where "~" is replaced
    // otherwise.
    return fromHome("~/.local/share/" + program);
}

std::optional<int> SettingsTable::read(const std::string& file, int argc, const char* const* argv) {
    // "./korvalt" becomes "korvalt". Without a slash, npos + 1 is 0 and the whole name stays.
    const std::string program = std::string(argv[0]).substr(std::string(argv[0]).rfind('/') + 1);
    // Looked for before anything is read, so help comes even beside a wrong value or a wrong file.
    if (std::any_of(argv + 1, argv + argc, [](std::string_view option) { return option == "--help"; })) {
        tell(program);
        return 0;
    }
    try {
        // Later values overwrite earlier ones, so the file has to come first. A wrong line in it
        // ends the program even if an option names the same setting.
        readFile(file);
        readOptions(argc, argv);
        return std::nullopt;
    } catch (const WrongSetting& wrong) {
        std::cerr << program << ": " << wrong.what() << std::endl;
        return 2;
    }
}

void SettingsTable::readFile(const std::string& file) {
    // If the file is missing, the first getline() fails and nothing is set.
    std::ifstream lines(file);
    int number = 0;
    for (std::string line; std::getline(lines, line);) {
        // Blank lines and comments count too, so that the number matches what an editor shows.
        const std::string place = file + ", line " + std::to_string(++number) + ": ";
        line = trimmed(line);
        if (line.empty() || line.starts_with('#')) continue;
        // Only the first "=" divides the line; a value may contain more of them, and also a "#".
        const std::size_t sign = line.find('=');
        if (sign == line.npos) throw WrongSetting(place + "expected NAME = VALUE");
        set(trimmed(line.substr(0, sign)), trimmed(line.substr(sign + 1)), place);
    }
}

void SettingsTable::readOptions(int argc, const char* const* argv) {
    for (int i = 1; i < argc; ++i) {
        const std::string option = argv[i];
        // For "--store=TX" sign is 7, the name has 5 characters and the value begins at 8. Without
        // "=" sign is the length, so the name goes to the end.
        const std::size_t sign = std::min(option.find('='), option.size());
        const std::string name = option.starts_with("--") ? option.substr(2, sign - 2) : "";
        const Setting* setting = find(name);
        if (!setting) throw WrongSetting("there is no option " + option + ", --help lists them");
        // A value after "=" comes first, then the flag, which leaves the next argument alone: in
        // "--headless false" the second word is refused as an option. Other settings take the next
        // argument whatever it looks like.
        if (sign < option.size()) {
            set(name, option.substr(sign + 1), "--");
        } else if (!setting->wanted) {
            set(name, "true", "--");
        } else if (i + 1 < argc) {
            set(name, argv[++i], "--");
        } else {
            throw WrongSetting(option + " needs a value: " + setting->wanted);
        }
    }
}

void SettingsTable::set(const std::string& name, const std::string& value, const std::string& place) {
    const Setting* setting = find(name);
    if (!setting) throw WrongSetting(place + "there is no setting " + name);
    if (!setting->take(value)) {
        const char* wanted = setting->wanted ? setting->wanted : "true or false";
        throw WrongSetting(place + name + " can't be \"" + value + "\", expected " + wanted);
    }
}

// The pointer leads into settings_, so it holds only until another setting is registered.
const SettingsTable::Setting* SettingsTable::find(const std::string& name) const {
    const auto found = std::ranges::find(settings_, name, &Setting::name);
    return found == settings_.end() ? nullptr : &*found;
}

void SettingsTable::tell(const std::string& program) const {
    std::cout << "usage: " << program << " [--OPTION VALUE]...\n\n";
    for (const Setting& setting : settings_) {
        std::string option =
            "  --" + setting.name + (setting.wanted ? std::string(" ") + setting.wanted : "");
        option.resize(std::max<std::size_t>(option.size() + 2, 34), ' ');
        std::cout << option << setting.help;
        if (!setting.standard.empty()) std::cout << " (" << setting.standard << ")";
        std::cout << "\n";
    }
    std::cout << std::flush;
}

}  // namespace host
