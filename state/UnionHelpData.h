#pragma once

#include <map>
#include <string>
#include <vector>

#include "base/Module.h"
#include "base/Watcher.h"
#include "net/OneAtATime.h"
#include "protocol/union.pb.h"

namespace pb {
// A key that no other request has.
inline std::string keyOf(const SseUnionHelpList::Help& request) {
    return request.uid() + "/" + std::to_string(request.type()) + "/" + std::to_string(request.actionid());
}
}  // namespace pb

namespace korvalt {

// Members of an alliance help each other to finish buildings and research sooner.
class UnionHelpModel : public Watcher {
public:
    using Kind = pb::SceUnionHelpRequest::HelpType;
    using Request = pb::SseUnionHelpList::Help;
    static constexpr int mostHelps = 5;  // for one request

    UnionHelpModel();

    // What the others ask for, the oldest first.
    const std::vector<Request>& others() const { return others_; }
    // False when nothing was sent.
    bool help(const Request& request);
    bool helpAll();

    // What the player builds or researches; the id is the construction or the technology.
    struct Work {
        Kind kind;
        int id;
        int level;  // which it has now
        auto operator<=>(const Work&) const = default;
    };
    static std::vector<Work> works();
    // The player can ask once for each work, as long as he has requests left today.
    bool hasAsked(const Work& work);
    bool canAsk(const Work& work);
    bool ask(const Work& work);
    // Asks for as many as are left today. False when they weren't enough for all.
    bool askForAll();

    // The requests of others or the player's own have changed.
    Signal<> changed;
    // The alliance has got a request of the player.
    Signal<> asked;
    // How many lords the player has helped, perhaps none.
    Signal<int> helped;
    // Somebody has helped the player.
    Signal<const pb::SseUnionHelpResultNotice&> received;

    OneAtATime orders;

    void restoreOriginal();

private:
    void keep(const Request& request);
    bool sendHelp(const std::vector<Request>& requests);
    void note(const Work& work);
    int left() const;

    void load();
    void write() const;
    // Work that is over may be asked for anew.
    void forgetFinished(Kind kind);

    std::vector<Request> others_;
    bool isStateComing_ = false;
    std::map<Work, std::string> asked_;  // in which alliance help was asked; the device keeps it
    int granted_ = 0;                    // how many requests of the player were granted
    bool isLoaded_ = false;
};

inline constinit Module<UnionHelpModel> UnionHelpData;

// Buildings and technologies may have the same ids, so those of technologies are inverted.
inline int keyOf(const UnionHelpModel::Work& work) {
    return work.kind == pb::SceUnionHelpRequest::City ? work.id : ~work.id;
}

// The name of the building or research that was helped.
std::string nameOf(const pb::SseUnionHelpResultNotice& notice);

}  // namespace korvalt
