#pragma once

#include <array>
#include <string>
#include <vector>

#include "base/Module.h"
#include "base/Watcher.h"
#include "net/Question.h"
#include "state/General.h"

namespace korvalt {

// What lords are compared by, in the order of the tabs.
enum class Ranking { Power = 1, Honor, Stars, Generals };

struct RankEntry {
    int rank = 0;  // from 1; 0 for the player himself while he has none
    std::string name = {}, alliance = {};
    int value = 0;         // power, prestige, stars, or the general's score
    General general = {};  // of a lord who has one
    int soldiers = 0;      // soldiers that this general adds to an army
};

// No two lords share a name.
inline const std::string& keyOf(const RankEntry& entry) { return entry.name; }

// The rankings, as far as the server has sent them: the last page of each.
class RankModel : public Watcher {
public:
    RankModel();

    // Asks for `length` lords of a ranking, beginning behind the first `start`.
    void load(Ranking ranking, int start, int length);
    Question& asked(Ranking ranking) { return asked_[static_cast<size_t>(ranking) - 1]; }

    struct Page {
        std::vector<RankEntry> entries;  // the player's own is always there
        int ranked = 0;                  // all who have a rank
    };
    const Page& page(Ranking ranking) const { return pages_[static_cast<size_t>(ranking) - 1]; }

    Signal<Ranking> changed;

    void restoreOriginal() { pages_ = {}; }

private:
    template <class Message>
    void hear(Ranking ranking);

    std::array<Page, 4> pages_;
    std::array<Question, 4> asked_;
};

inline constinit Module<RankModel> RankData;

}  // namespace korvalt
