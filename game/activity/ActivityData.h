#pragma once

#include <cstdint>
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "base/ActivityDates.h"
#include "base/Module.h"
#include "base/Table.h"

namespace korvalt {

class TimedActivity;

// Which activities there are, and when they run: the table "Activity", as it holds for this player.
class ActivityCalendar {
public:
    // Those that run now, the highest id first.
    std::vector<Row> running() const;
    bool isRunning(const Row& row) const;
    Span spanOf(const Row& row) const;
    // 0 when there is none of that id.
    std::int64_t endOf(int id) const;

    // Null where the row names none.
    TimedActivity* getModel(const Row& row) const;
    void add(const std::string& name, TimedActivity& model) { models_[name] = &model; }

    // Some rows run only once the server has opened them: until `end`, or without that on their own dates.
    void open(int id, std::optional<std::int64_t> end = {}) { openUntil_[id] = end; }
    void close(int id) { openUntil_.erase(id); }
    void restoreOriginal() { openUntil_.clear(); }

private:
    std::map<std::string, TimedActivity*, std::less<>> models_;  // by "modelClass"
    std::map<int, std::optional<std::int64_t>> openUntil_;
};

inline constinit Module<ActivityCalendar> ActivityData;

}  // namespace korvalt
