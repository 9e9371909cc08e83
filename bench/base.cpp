/*
 * Compares two basics with bare loops that do similar work: loading the config tables, and telling
 * the listeners of a Signal. printRatio() runs both sides in turn and prints the ratio beside its
 * limit, but a ratio above the limit doesn't change the exit code. The folders must be open before
 * anything else, since both sides of the first comparison read from them.
 */
#include <functional>
#include <string_view>
#include <vector>

#include "base/DBCManager.h"
#include "base/Observer.h"
#include "bench/Ratio.h"
#include "host/Files.h"

using namespace korvalt;

// One argument: the folder with the packaged files.
int main(int argc, char** argv) {
    host::openFolders(argc > 1 ? argv[1] : "build/assets", "build/bench");

    // Listed once beforehand, so the plain side isn't charged for it.
    const std::vector<std::string> files = host::listFolder("config");
    printRatio(
        "loading all tables : reading and splitting their files", 3,
        [] {
            ConfigTables tables;
            tables.loadAll();
        },
        [&] {
            for (const std::string& file : files) {
                const std::string text = *host::readFile("config/" + file);
                std::vector<std::string_view> cells;
                std::string_view rest = text;
                // The cells are views into `text`, which therefore has to outlive them. "a\tb\r\n"
                // gives "a" in the inner loop and "b" after it; text behind the last line break is
                // left out.
                for (size_t end; (end = rest.find("\r\n")) != rest.npos; rest.remove_prefix(end + 2)) {
                    std::string_view row = rest.substr(0, end);
                    for (size_t tab; (tab = row.find('\t')) != row.npos; row.remove_prefix(tab + 1))
                        cells.push_back(row.substr(0, tab));
                    cells.push_back(row);
                }
            }
        });

    long sum = 0;
    const auto listener = [&sum](int number) { sum += number; };
    Signal<int> changed;
    std::vector<Subscription> subscriptions;
    std::vector<std::function<void(int)>> plain;
    for (int i = 0; i < 100; ++i) {
        subscriptions.push_back(changed.subscribe(listener));
        plain.push_back(listener);
    }
    printRatio(
        "a notice to 100 listeners : 100 plain calls", 3,
        [&] {
            for (int i = 0; i < 1000; ++i) changed.emit(i);
        },
        [&] {
            for (int i = 0; i < 1000; ++i)
                for (const auto& call : plain) call(i);
        });
    // Using the sum keeps the calls from being optimized away. Both sides only add to it, so it
    // ends above zero and the program returns 0.
    return sum == 0;
}
