#pragma once

#include <google/protobuf/repeated_field.h>

#include <algorithm>

namespace korvalt::server {

// The lists of a player's state are found by what their entries begin with: an id, an index or a type.
template <class Entry>
int keyOf(const Entry& entry) {
    if constexpr (requires { entry.id(); })
        return entry.id();
    else if constexpr (requires { entry.index(); })
        return entry.index();
    else
        return entry.type();
}

// Nothing when there is no such entry.
template <class Entry>
const Entry* find(const google::protobuf::RepeatedPtrField<Entry>& list, int key) {
    const auto found = std::ranges::find_if(list, [&](const Entry& entry) { return keyOf(entry) == key; });
    return found == list.end() ? nullptr : &*found;
}
template <class Entry>
Entry* find(google::protobuf::RepeatedPtrField<Entry>* list, int key) {
    return const_cast<Entry*>(find(std::as_const(*list), key));
}

template <class Entry>
void remove(google::protobuf::RepeatedPtrField<Entry>* list, int key) {
    list->erase(
        std::remove_if(list->begin(), list->end(), [&](const Entry& entry) { return keyOf(entry) == key; }),
        list->end());
}

}  // namespace korvalt::server
