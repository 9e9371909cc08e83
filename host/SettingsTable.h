#pragma once

#include <deque>
#include <functional>
#include <iosfwd>
#include <limits>
#include <optional>
#include <string>
#include <vector>

namespace host {

struct ScreenSize {
    int width, height;
};

// Reads settings from a file and from the options of the command line, under the same names. A class of
// settings derives from it and has one line for each:
//     bool& headless = flag("headless", "plays without a window");
class SettingsTable {
public:
    SettingsTable() = default;
    SettingsTable(const SettingsTable&) = delete;
    SettingsTable& operator=(const SettingsTable&) = delete;

    // The file has lines of the form "name = value"; it may be missing. Options win over it. Returns the exit
    // status when the program should end: after --help, or after a wrong value, which it has reported by
    // then.
    std::optional<int> read(const std::string& file, int argc, const char* const* argv);

protected:
    std::string& text(const char* name, std::string standard, const char* help);
    // The first wants a folder that exists, the second makes a missing one.
    std::string& folder(const char* name, std::string standard, const char* help);
    std::string& writableFolder(const char* name, std::string standard, const char* help);
    // The address of a server; ends with "/".
    std::string& address(const char* name, std::string standard, const char* help);
    // Not below 0.
    int& number(const char* name, int standard, const char* help, const char* wanted = "NUMBER",
                int most = std::numeric_limits<int>::max());
    // Nothing unless named.
    std::optional<ScreenSize>& screenSize(const char* name, const char* help);
    // False unless named.
    bool& flag(const char* name, const char* help);

    // Where a program keeps the files of this user.
    static std::string userFolder(const std::string& program);

private:
    struct Setting {
        std::string name, help, standard;
        const char* wanted;  // what a value must look like; null for a flag, which needs none
        std::function<bool(const std::string& value)> take;
    };

    std::string& add(const char* name, std::string standard, const char* help, const char* wanted,
                     std::function<bool(std::string& value)> accept);
    void readFile(const std::string& file);
    void readOptions(int argc, const char* const* argv);
    void set(const std::string& name, const std::string& value, const std::string& place);
    const Setting* find(const std::string& name) const;
    void tell(const std::string& program) const;

    std::vector<Setting> settings_;
    std::deque<std::string> texts_;
    std::deque<int> numbers_;
    std::deque<std::optional<ScreenSize>> sizes_;
    std::deque<bool> flags_;
};

}  // namespace host
