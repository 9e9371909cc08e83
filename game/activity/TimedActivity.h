#pragma once

#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <utility>

#include "base/ActivityDates.h"
#include "base/DBCManager.h"
#include "base/Language.h"
#include "base/Listed.h"
#include "base/Module.h"
#include "base/Watcher.h"
#include "net/OneAtATime.h"
#include "net/Question.h"
#include "net/Transport.h"
#include "ui/Rewards.h"

namespace korvalt {

// Of a deed that is rewarded: not done yet, done, and the reward taken.
enum class Goal { Ahead, Ready, Taken };

// The model of a row of the table "Activity": what the server tells of it, and what it asks of the server.
//
//     class MonthCards : public ToldActivity<pb::SseActivityMonthCard> {
//     public:
//         MonthCards() : ToldActivity("MonthCardModel") {}
//         bool isFlash() const override { return state().days() > 0 && !state().taken(); }
//         bool take() {
//             return orders.send(pb::SceMonthCardTake(), 0, [this] {
//                 change([](auto& state) { state.set_taken(true); });
//                 thank();
//             });
//         }
//     };
//     inline ActivityModule<MonthCards> MonthCardModel;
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
    // Asks for what isn't told by itself: at each login and midnight while it runs, and when its window
    // opens.
    virtual void load() {}
    // Decides when it runs; an empty span is never.
    virtual std::optional<Span> toldSpan() const { return std::nullopt; }
    // What has become of that.
    virtual Answer answer() const { return Answer::Told; }
    // True when it opens its window itself, as soon as the server has told what that shows.
    virtual bool delayOpenCallback(const std::function<void()>& /*open*/) { return false; }

    // The player has looked at it today, and it flashes no more for that.
    void markSeen();

    // What it shows, and whether it flashes.
    Signal<> changed;
    OneAtATime orders{changed};

protected:
    bool isSeenToday() const;

private:
    const std::string name_;
};

// Where everybody reaches such a model. It is made with all others, without a line elsewhere.
using ActivityModels = Listed<std::function<void(Modules&)>>;
template <class Model>
class ActivityModule : public Module<Model> {
public:
    ActivityModule() {
        ActivityModels([this](Modules& modules) { modules.make(*this); });
    }
};

// One whose last message holds all that there is to know.
template <class Told>
class ToldActivity : public TimedActivity {
public:
    using State = Told;

    explicit ToldActivity(std::string_view name) : TimedActivity(name) {
        hold(Transport->on<State>([this](const State& state) { hear(state); }));
        watch(question_.changed, [this] {
            if (!isTold()) changed.emit();
        });
    }

    const State& state() const { return state_ ? *state_ : State::default_instance(); }
    // Since the login.
    bool isTold() const { return state_.has_value(); }
    // What isn't asked for, is told by itself, or there is nothing to tell.
    Answer answer() const override {
        const bool isAsked = question_.isOpen() || question_.answer() == Answer::Refused;
        return isTold() || !isAsked ? Answer::Told : question_.answer();
    }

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
    // What a request that the server has granted means: the function says what is so from then on, never what
    // is added, since the server may have told it already.
    template <class Change>
    void change(Change change) {
        State state = this->state();
        change(state);
        state_ = std::move(state);
        changed.emit();
    }
    void ask(const google::protobuf::Message& request) { question_.ask(request); }
    // Before anybody hears of the new state.
    virtual void told() {}
    // Another login begins: whatever else was known of the player is forgotten too.
    virtual void forgotten() {}

private:
    std::optional<State> state_;
    Question question_;
};

// One with rewards for what the player has reached: the rows of a table, each of which is taken once.
template <class State, class Take>
class GoalActivity : public ToldActivity<State> {
public:
    GoalActivity(std::string_view name, const char* table) : ToldActivity<State>(name), table_(table) {}

    const Table& goals() const { return DBCManager->getAll(table_); }
    bool isFlash() const override {
        for (const Row reward : goals())
            if (goal(reward) == Goal::Ready) return true;
        return false;
    }
    Goal goal(const Row& reward) const {
        if (isTaken(reward.integer("Id"))) return Goal::Taken;
        return isReached(reward) ? Goal::Ready : Goal::Ahead;
    }
    bool take(int reward) {
        return this->orders.send(&Take::set_id, reward, [this, reward] {
            if (!isTaken(reward)) this->change([&](State& state) { markTaken(state, reward); });
            thank(thanks(reward));
        });
    }

protected:
    virtual bool isReached(const Row& reward) const = 0;
    virtual bool isTaken(int reward) const = 0;
    virtual void markTaken(State& state, int reward) const = 0;
    // In other words than usual.
    virtual std::string thanks(int /*reward*/) const { return {}; }

private:
    const char* const table_;
};

}  // namespace korvalt
