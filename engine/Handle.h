#pragma once

#include <memory>

namespace engine {

class Node;

// Remembers a node without owning it, and knows when the node is gone. A null handle and a handle of a gone
// node behave alike.
template <class T = Node>
class Handle {
public:
    Handle() = default;
    Handle(T& node) : node_(&node), life_(node.life()) {}
    Handle(T* node) {
        if (node) *this = Handle(*node);
    }

    T* get() const { return life_ && *life_ ? node_ : nullptr; }
    T* operator->() const { return get(); }
    T& operator*() const { return *get(); }
    explicit operator bool() const { return get() != nullptr; }
    bool operator==(const Handle& other) const { return get() == other.get(); }

private:
    T* node_ = nullptr;
    std::shared_ptr<const bool> life_;
};

}  // namespace engine
