#pragma once

#include <utility>
#include <vector>

namespace korvalt {

// A list that fills itself: whatever belongs in it says so in its own file, and no other has to name it.
//     using Feature = Listed<void (*)(Rules&)>;
//     const Feature supper([](Rules& rules) { … });  // in MoonSupper.cpp
//     for (const auto& add : Feature::all()) add(*this);
// It is complete before main() begins, in no order that anybody may rely on.
template <class Entry>
class Listed {
public:
    template <class... Parts>
    explicit Listed(Parts&&... parts) {
        list().push_back(Entry{std::forward<Parts>(parts)...});
    }
    static const std::vector<Entry>& all() { return list(); }

private:
    static std::vector<Entry>& list() {
        static std::vector<Entry> list;
        return list;
    }
};

}  // namespace korvalt
