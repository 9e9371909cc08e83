/*
 * Keeps the marks in a map by kind and tile, and mirrors them in a file of the user. The file is
 * read at the first use, and each change writes it anew as a whole and then emits `changed`.
 */
#include "state/CollectData.h"

#include <string>

#include "base/Value.h"

namespace korvalt {
namespace {

constexpr const char* file = "collectData2";
constexpr const char *lords = "player", *points = "resource";

}  // namespace

void MarkModel::load() {
    // The flag is set before reading, so the file is read once until restoreOriginal() clears it.
    if (std::exchange(isLoaded_, true)) return;
    const Value kept = readUserFile(file);
    for (const char* kind : {lords, points})
        for (const auto& [key, mark] : kept[kind].entries()) {
            const auto number = [&mark = mark](const char* name) {
                return static_cast<int>(mark[name].number());
            };
            const WorldTarget target{.tile = {number("x"), number("y")},
                                     .uid = mark["uid"].text(),
                                     .name = mark["name"].text(),
                                     .level = number("level"),
                                     .res = number("res")};
            marks_[keyOf(target)] = {target, mark["enabled"].truth()};
        }
}

void MarkModel::write() {
    Value kept;
    for (const auto& [key, mark] : marks_) {
        const WorldTarget& target = mark.target;
        // The tile x 12, y 34 becomes "34_12". load() doesn't read this back but takes x and y
        // from the record.
        const std::string place = std::to_string(target.tile.y) + "_" + std::to_string(target.tile.x);
        kept[target.isCity() ? lords : points][place] = Value::Record{
            {"enabled", mark.enabled}, {"uid", target.uid},     {"name", target.name}, {"x", target.tile.x},
            {"y", target.tile.y},      {"level", target.level}, {"res", target.res}};
    }
    writeUserFile(file, kept);
    changed.emit();
}

std::vector<MarkModel::Mark> MarkModel::list(bool cities) {
    load();
    std::vector<Mark> list;
    for (const auto& [key, mark] : marks_)
        if (key.first == cities) list.push_back(mark);
    return list;
}

void MarkModel::add(const WorldTarget& target) {
    // Has to come first: write() saves just what is in the map, so marks not yet loaded would be
    // lost from the file.
    load();
    marks_[keyOf(target)] = {target};
    write();
}

void MarkModel::remove(const WorldTarget& target) {
    load();
    marks_.erase(keyOf(target));
    write();
}

void MarkModel::gray(std::string_view uid) {
    load();
    bool known = false;
    // exchange() gives the old value, so a lord whose marks are grey already causes no writing and
    // no signal.
    for (auto& [key, mark] : marks_)
        if (key.first && mark.target.uid == uid) known |= std::exchange(mark.enabled, false);
    if (known) write();
}

std::function<void(int)> MarkModel::missIfGone(const WorldTarget& target) {
    // The uid is copied, since the answer may come when the target is gone.
    return [this, uid = target.uid](int refusal) {
        constexpr int lordIsGone = 7010;
        if (refusal == lordIsGone) gray(uid);
    };
}

void MarkModel::restoreOriginal() {
    marks_.clear();
    isLoaded_ = false;
}

}  // namespace korvalt
