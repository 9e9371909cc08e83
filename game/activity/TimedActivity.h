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

// A deed that is rewarded: it isn't done yet, it is done, or the reward has been taken, too.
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
    // The name is the one in the column "modelClass".
    explicit TimedActivity(std::string_view name);
    virtual ~TimedActivity() = default;

    // Whether something waits for the player.
    virtual bool isFlash() const { return false; }
    // Asks the server for what it doesn't tell by itself. Called at each login and midnight while the
    // activity runs, and when its window opens.
    virtual void load() {}
    // When it runs, if the server decides that. With an empty span, it doesn't run.
    virtual std::optional<Span> toldSpan() const { return std::nullopt; }
    // What has become of the question that load() has asked.
    virtual Answer answer() const { return Answer::Told; }
    // True when it opens its window itself, as soon as the server has told what that shows.
    virtual bool delayOpenCallback(const std::function<void()>& /*open*/) { return false; }

    // Remembers that the player has looked at it today, so that it doesn't flash for that any more.
    void markSeen();

    // Emitted when something that it shows has changed, or whether it flashes.
    Signal<> changed;
    OneAtATime orders{changed};

protected:
    bool isSeenToday() const;

private:
    const std::string name_;
};

// The module by which everybody reaches such a model. It is made together with all others, without a line
// elsewhere.
using ActivityModels = Listed<std::function<void(Modules&)>>;
template <class Model>
class ActivityModule : public Module<Model> {
public:
    ActivityModule() {
        ActivityModels([this](Modules& modules) { modules.make(*this); });
    }
};

// An activity whose last message holds all that there is to know.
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
    // Whether the server has told the state since the login.
    bool isTold() const { return state_.has_value(); }
    // Without a question it is always Told: the server tells the state by itself, or there is nothing to
    // tell.
    Answer answer() const override {
        const bool isAsked = question_.isOpen() || question_.answer() == Answer::Refused;
        return isTold() || !isAsked ? Answer::Told : question_.answer();
    }

    void restoreOriginal() {
        state_.reset();
        forgotten();
    }

protected:
    // Takes a new state. To be called when the server tells a part of it in another message.
    void hear(State state) {
        state_ = std::move(state);
        told();
        changed.emit();
    }
    // Changes the state once the server has granted a request. The function must set new values, and never
    // add to the old ones, since the server may have told the new state already.
    template <class Change>
    void change(Change change) {
        State state = this->state();
        change(state);
        state_ = std::move(state);
        changed.emit();
    }
    void ask(const google::protobuf::Message& request) { question_.ask(request); }
    // Called with each new state, before anybody else hears of it.
    virtual void told() {}
    // Called at the next login, to forget whatever else was known of the player.
    virtual void forgotten() {}

private:
    std::optional<State> state_;
    Question question_;
};

// An activity that rewards what the player has reached: the rows of a table, each of which is taken once.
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
    // What the player is told when he takes the reward, if not the usual words.
    virtual std::string thanks(int /*reward*/) const { return {}; }

private:
    const char* const table_;
};

}  // namespace korvalt
