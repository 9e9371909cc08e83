#pragma once

#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <utility>

#include "base/ActivityDates.h"
#include "base/Language.h"
#include "base/Watcher.h"
#include "net/OneAtATime.h"
#include "net/Transport.h"
#include "ui/AlertMsg.h"

namespace korvalt {

// Of a deed that is rewarded: not done yet, done, and the reward taken.
enum class Goal { Ahead, Ready, Taken };

// The model of a row of the table "Activity": what the server tells of it, and what it asks of the server.
//
//     class MonthCards : public ToldActivity<pb::SseActivityMonthCard> {
//     public:
//         MonthCards() : ToldActivity("MonthCardModel") {}
//         bool isFlash() const override { return state().days() > 0 && !state().taken(); }
//         bool take() { return orders.send(pb::SceMonthCardTake()); }
//     };
//     inline constinit Module<MonthCards> MonthCardModel;
//
// Windows ask it for state(), watch `changed`, and let their buttons rest while `orders` aren't free. The
// list of activities and the flashing button on the main screen follow by themselves.
class TimedActivity : public Watcher {
public:
    // By the name that stands in "modelClass".
    explicit TimedActivity(std::string_view name);
    virtual ~TimedActivity() = default;

    // Whether something waits for the player.
    virtual bool isFlash() const { return false; }
    // At each login while it runs: asks for what isn't told by itself.
    virtual void priorInit() {}
    // Decides when it runs; an empty span is never.
    virtual std::optional<Span> getSrvOpenedTime() const { return std::nullopt; }
    // True when it opens its window itself, as soon as the server has told what that shows.
    virtual bool delayOpenCallback(const std::function<void()>& /*open*/) { return false; }

    // The player has looked at it today, and it flashes no more for that.
    void markSeen();

    // What it shows, and whether it flashes.
    Signal<> changed;
    OneAtATime orders{changed};

protected:
    bool isSeenToday() const;
    // Tells the player that he has it, whenever the server has granted such a request.
    template <class Answer>
    void thankFor() {
        hold(Transport->on<Answer>([](const Answer& answer) {
            if (answer.result() == 0) AlertMsg->showFloatMsg(text("KV_Activity_LimitWar_getSucess"));
        }));
    }

private:
    const std::string name_;
};

// One whose last message holds all that there is to know.
template <class State>
class ToldActivity : public TimedActivity {
public:
    explicit ToldActivity(std::string_view name) : TimedActivity(name) {
        hold(Transport->on<State>([this](const State& state) { hear(state); }));
    }

    const State& state() const { return state_ ? *state_ : State::default_instance(); }
    // Since the login.
    bool isTold() const { return state_.has_value(); }

    void restoreOriginal() {
        state_.reset();
        forgotten();
    }

protected:
    // The server tells some of it in other messages, too.
    void hear(State state) {
        state_ = std::move(state);
        told();
        changed.emit();
    }
    // Before anybody hears of the new state.
    virtual void told() {}
    // Another login begins: whatever else was known of the player is forgotten too.
    virtual void forgotten() {}

private:
    std::optional<State> state_;
};

}  // namespace korvalt
