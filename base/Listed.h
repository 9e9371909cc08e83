#pragma once

#include <utility>
#include <vector>

namespace korvalt {

// A list that fills itself: each entry is defined in its own file, and no other file has to name it.
//     using Feature = Listed<void (*)(Rules&)>;
//     const Feature supper([](Rules& rules) { … });  // in MoonSupper.cpp
//     for (const auto& add : Feature::all()) add(*this);
// The list is complete before main() begins. Its order is arbitrary.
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
