#pragma once

#include <google/protobuf/repeated_field.h>

#include <algorithm>

#include "server/player.pb.h"

namespace korvalt::server {

// The key of an entry in a list of a player's state: its id, index or type.
template <class Entry>
int keyOf(const Entry& entry) {
    if constexpr (requires { entry.id(); })
        return entry.id();
    else if constexpr (requires { entry.uniqid(); })
        return entry.uniqid();
    else if constexpr (requires { entry.index(); })
        return entry.index();
    else
        return entry.type();
}
// An id that no other entry of the player has had.
inline int newId(Player& player) {
    player.set_last_id(player.last_id() + 1);
    return player.last_id();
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

template <class List, class Condition>
void removeIf(List* list, Condition condition) {
    list->erase(std::remove_if(list->begin(), list->end(), condition), list->end());
}
template <class Entry>
void remove(google::protobuf::RepeatedPtrField<Entry>* list, int key) {
    removeIf(list, [&](const Entry& entry) { return keyOf(entry) == key; });
}

// For lists that count things, such as items and soldiers. If there is none of a thing, it has no entry.
template <class Entry>
int count(const google::protobuf::RepeatedPtrField<Entry>& list, int index) {
    const Entry* entry = find(list, index);
    return entry ? entry->num() : 0;
}
template <class Entry>
void add(google::protobuf::RepeatedPtrField<Entry>* list, int index, int number) {
    Entry* entry = find(list, index);
    if (!entry) {
        entry = list->Add();
        entry->set_index(index);
    }
    entry->set_num(entry->num() + number);
    if (entry->num() <= 0) remove(list, index);
}

// The part of a long list that a client asks for, from `first` up to, but without, `end`.
struct Page {
    int first, end;
};
template <class Request>
Page pageOf(const Request& request, int size) {
    const int first = std::clamp(request.start(), 0, size);
    return {first, first + std::clamp(request.length(), 0, size - first)};
}

// For work that is done one after the other: starts the first order of the queue, unless it has started
// already.
template <class Action, class Seconds>
void beginFirst(google::protobuf::RepeatedPtrField<Action>* queue, int now, Seconds seconds) {
    if (!queue->empty() && queue->Get(0).time() == 0)
        queue->Mutable(0)->set_time(now + seconds(std::as_const(*queue)[0]));
}

}  // namespace korvalt::server
