/*
 * Keeps the running actions in the order of their start and advances them in that order. Ending
 * one only takes its node away; its entry stays until advance() has gone through the list, so
 * callbacks may start and end actions without upsetting the loop. Entries are held by pointer, so
 * current_ stays valid when the list grows.
 */
#include "engine/Actions.h"

#include <algorithm>
#include <iterator>

#include "engine/Node.h"
#include "engine/Scheduler.h"
#include "host/Protect.h"

namespace engine {

int Actions::run(Node& node, ActionPtr action) {
    running_.push_back(std::make_unique<Running>(++lastId_, &node, std::move(action)));
    Running& running = *running_.back();
    // Lets stopAll() give up its search as soon as the node has no more actions.
    node.actions_++;
    running.action->begin(node);
    return running.id;
}

void Actions::end(Running& running) {
    running.node->actions_--;
    running.node = nullptr;
    // Frees what its callbacks hold, unless one of them is just running.
    if (&running != current_) ActionPtr(std::move(running.action)).reset();
}

void Actions::stop(int id) {
    for (auto& running : running_)
        if (running->id == id && running->node) return end(*running);
}

void Actions::stopAll(Node& node) {
    for (size_t i = 0; i < running_.size() && node.actions_ > 0; ++i)
        if (running_[i]->node == &node) end(*running_[i]);
}

bool Actions::isRunning(int id) const {
    return std::any_of(running_.begin(), running_.end(),
                       [id](const auto& running) { return running->id == id && running->node; });
}

void Actions::advance(float seconds) {
    // Taken beforehand, so that actions added by callbacks wait for the next step.
    const size_t count = running_.size();
    for (size_t i = 0; i < count; ++i) {
        current_ = running_[i].get();
        if (!current_->node) continue;
        bool over = true;
        host::protect([&] { over = current_->action->advance(*current_->node, seconds) >= 0; }, "An action");
        // A callback may have ended the action already, and its node must not be counted down
        // twice.
        if (over && current_->node) end(*current_);
    }
    current_ = nullptr;
    // Ended entries leave the list before they are destroyed, because freeing a callback can run
    // code that comes back here.
    std::vector<std::unique_ptr<Running>> ended;
    const auto place =
        std::stable_partition(running_.begin(), running_.end(), [](auto& r) { return r->node; });
    std::move(place, running_.end(), std::back_inserter(ended));
    running_.erase(place, running_.end());
}

double Actions::idle(double most) const {
    for (const auto& running : running_)
        if (running->node) most = std::min(most, std::max(running->action->idle(), Scheduler::step));
    return most;
}

}  // namespace engine
