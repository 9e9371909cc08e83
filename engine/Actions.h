#pragma once

#include <memory>
#include <vector>

#include "engine/Action.h"

namespace engine {

// Runs the actions of all nodes. Callbacks may start, stop and remove whatever they like, themselves
// included. Actions that they start begin with the next step.
class Actions {
public:
    // The id is positive.
    int run(Node& node, ActionPtr action);
    // Ids that are unknown or ended are ignored.
    void stop(int id);
    void stopAll(Node& node);
    bool isRunning(int id) const;

    void advance(float seconds);
    // Seconds until one of them does something, at most the given number.
    double idle(double most) const;
    // Whether the action that is just being advanced was stopped meanwhile: its node may be gone then.
    bool stopped() const { return !current_ || !current_->node; }

private:
    struct Running {
        int id;
        Node* node;  // null once it has ended
        ActionPtr action;
    };
    void end(Running& running);

    std::vector<std::unique_ptr<Running>> running_;  // by id
    Running* current_ = nullptr;
    int lastId_ = 0;
};

}  // namespace engine
