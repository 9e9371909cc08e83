#pragma once

#include <google/protobuf/repeated_field.h>

#include <functional>
#include <limits>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "base/Listed.h"
#include "protocol/Messages.h"
#include "server/player.pb.h"

namespace korvalt::server {

// Why a request is refused. The client shows the text "ERROR_" and this number.
enum class Refusal {
    Unknown = 1,       // the server has no rule for it
    Impossible = 200,  // the client shouldn't have offered it
    Resources = 201,
    Gems = 202,
    Level = 203,
    NameTaken = 204,
    Vip = 205,
    Queue = 206,
    Unsaved = 207,
    Shield = 208,
    Forgotten = 209,      // it isn't kept any more
    Affairs = 5001,       // there are no others that the player can do yet
    Generals = 6006,      // no room for more of them
    Equipment = 6007,     // likewise
    LastLevel = 6008,     // a general can't learn more
    Gone = 7010,          // the lord lives somewhere else now
    AllianceName = 8001,  // is taken
    AllianceFull = 8002,
    NoAlliance = 8003,  // only members of an alliance can do this
    Decided = 8004,     // somebody else has decided on that applicant
    Energy = 14001,
    NameForbidden = 15001,
    ActivityOver = 16001,
    CodeUnknown = 17001,
    CodeUsed = 17002,
    ArenaChallenges = 25001,  // none is left today
    ArenaWait = 25002,
    ArenaClosed = 25004,
};

// Refuses the request unless this is true. That undoes everything that the rule has changed, so a rule may
// pay first and check later.
void require(bool holds, Refusal otherwise);

// The rules of all features, each in a file of server/rules/. They only change the state of players, and
// clients are told of the changes automatically.
class Rules {
public:
    using Message = google::protobuf::Message;

    Rules();

    // What a part of the state holds at first, for a new player or when the feature is new:
    //     void found(Player& player, pb::SseCity& city) { … }
    template <class Function>
    void begin(Function function) {
        addBeginning(std::function(std::move(function)));
    }

    // The rule for a request. Its answer is SseNAME for SceNAME, with `result` and with what both have in
    // common:
    //     void upgrade(Player& player, const pb::SceCityUpgrade& request) { … }
    // A rule that puts more into the answer, or answers by another message, takes the answer as well:
    //     void recruit(Player& player, const pb::SceGeneralRecruit& request, pb::SseGeneralRecruit& answer)
    template <class Function>
    void on(Function function) {
        addRequest(std::function(std::move(function)));
    }

    // The actions of a list end at their `time` or `expire`, leave the list, and then this happens:
    //     rules.finish([](Player& player) { return player.mutable_city()->mutable_action(); }, finishWork);
    // An action that waits for another has the time 0. If the end of an action must be worked out, a third
    // function returns it, or 0.
    template <class Actions, class Function, class... End>
    void finish(Actions actions, Function function, End... end) {
        addActions(std::function(std::move(actions)), std::function(std::move(function)), end...);
    }

    // Works out what follows from the rest of the state, such as how fast resources grow. This is called
    // after every change, and for each player whom another rule looks up. So it must not remove anything from
    // a list that such a rule may be going through, such as those of an alliance.
    void always(std::function<void(Player&)> function) { consequences_.push_back(std::move(function)); }

    // Corrects what the files say where it doesn't fit together. This is called once all of them are read:
    // first for what belongs to no player, such as alliances, then for each player:
    //     rules.mend([] { … });
    //     rules.mend([](Player& player) { … });
    void mend(std::function<void()> function) { commonMends_.push_back(std::move(function)); }
    void mend(std::function<void(Player&)> function) { mends_.push_back(std::move(function)); }

    // Called at each login, before the state is sent to the player.
    void welcome(std::function<void(Player&)> function) { welcomes_.push_back(std::move(function)); }

    // The following functions are for World. This one adds the parts of the state that a player lacks:
    void fill(Player& player) const;
    // Call everything that was given to mend().
    void mendCommons() const;
    void mendState(Player& player) const;
    // When the next of his actions ends. end() carries out the end of those whose time has come.
    int nextEnd(Player& player) const;
    void end(Player& player) const;
    // Calls everything that was given to welcome().
    void receive(Player& player) const;
    // Calls everything that was given to always().
    void settle(Player& player) const;
    // The answer, or null when the client expects none. A refusal is thrown; refuse() makes the answer to it.
    std::unique_ptr<Message> answer(Player& player, const Message& request) const;
    std::unique_ptr<Message> refuse(const Message& request, Refusal reason) const;

    static constexpr int never = std::numeric_limits<int>::max();

private:
    struct Beginning {
        const google::protobuf::FieldDescriptor* part;
        std::function<void(Player&, Message&)> fill;
    };
    struct Request {
        std::function<void(Player&, const Message&, Message* answer)> rule;
        const Message* answer;  // an empty one; null if there is none
    };
    struct Actions {
        std::function<int(Player&)> nextEnd;
        std::function<void(Player&)> end;  // ends those whose time has come
    };

    template <class Part>
    void addBeginning(std::function<void(Player&, Part&)> function) {
        beginnings_.push_back({partOf(Part::descriptor()), [function](Player& player, Message& part) {
                                   function(player, static_cast<Part&>(part));
                               }});
    }
    template <class Asked>
    void addRequest(std::function<void(Player&, const Asked&)> function) {
        requests_[idOf<Asked>()] = {[function](Player& player, const Message& request, Message*) {
                                        function(player, static_cast<const Asked&>(request));
                                    },
                                    answerOf(Asked::default_instance())};
    }
    template <class Asked, class Answer>
    void addRequest(std::function<void(Player&, const Asked&, Answer&)> function) {
        requests_[idOf<Asked>()] = {[function](Player& player, const Message& request, Message* answer) {
                                        function(player, static_cast<const Asked&>(request),
                                                 static_cast<Answer&>(*answer));
                                    },
                                    &Answer::default_instance()};
    }
    template <class Action>
    void addActions(std::function<google::protobuf::RepeatedPtrField<Action>*(Player&)> actions,
                    std::function<void(Player&, const Action&)> function,
                    int (*endOf)(const Action&) = timeOf<Action>) {
        actions_.push_back({[actions, endOf](Player& player) {
                                int next = never;
                                for (const Action& action : *actions(player))
                                    if (endOf(action) > 0) next = std::min(next, endOf(action));
                                return next;
                            },
                            [actions, function, endOf](Player& player) {
                                auto& list = *actions(player);
                                for (int i = 0; i < list.size(); ++i) {
                                    if (endOf(list[i]) == 0 || endOf(list[i]) > player.now()) continue;
                                    const Action action = list[i];
                                    list.DeleteSubrange(i--, 1);
                                    function(player, action);
                                }
                            }});
    }

    template <class Action>
    static int timeOf(const Action& action) {
        if constexpr (requires { action.expire(); })
            return action.expire();
        else
            return action.time();
    }

    static const google::protobuf::FieldDescriptor* partOf(const google::protobuf::Descriptor* type);
    static const Message* answerOf(const Message& request);
    std::unique_ptr<Message> blankAnswer(const Message& request) const;

    std::vector<Beginning> beginnings_;
    std::map<std::uint16_t, Request> requests_;
    std::vector<Actions> actions_;
    std::vector<std::function<void(Player&)>> mends_, welcomes_, consequences_;
    std::vector<std::function<void()>> commonMends_;
};

// The rules of a feature, which stand in a file of their own and need no line elsewhere:
//     const Feature cakes([](Rules& rules) { rules.on(take); });
using Feature = Listed<void (*)(Rules&)>;

}  // namespace korvalt::server
