/*
 * Ties each scheduled call to a subscription, so that ending the subscription cancels the call.
 */
#include "base/Timers.h"

#include "engine/Stage.h"

namespace korvalt {
namespace {

struct Timer : engine::Subscription::Slot {
    explicit Timer(int i) : id(i) {}
    void end() override {
        // A subscription may outlast the stage, and then there is no scheduler to cancel in.
        if (engine::hasStage()) engine::stage().scheduler().cancel(id);
    }
    int id;
};

engine::Subscription hold(int id) { return engine::Subscription(std::make_shared<Timer>(id)); }

}  // namespace

engine::Subscription addEnterFrame(std::function<void()> function) {
    return hold(engine::stage().scheduler().every(0, std::move(function)));
}

engine::Subscription setTimeout(std::function<void()> function, double milliseconds) {
    // The scheduler counts in seconds: 500 ms become 0.5.
    return hold(
        engine::stage().scheduler().after(static_cast<float>(milliseconds / 1000), std::move(function)));
}

}  // namespace korvalt
