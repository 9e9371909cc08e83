/*
 * Turns four kinds of ranking messages into the common RankEntry and keeps the latest page of
 * each. load() only sends a question; the answer arrives later at the handler that hear()
 * registered in the constructor, which replaces the page and emits changed. The read() overloads
 * take the value that a message type carries, and readOwn() fills in from local state what is
 * absent about the player.
 */
#include "game/rank/RankData.h"

#include <algorithm>

#include "game/challenge/CampaignData.h"
#include "net/Transport.h"
#include "protocol/rank.pb.h"
#include "state/UnionData.h"
#include "state/UserData.h"

namespace korvalt {
namespace {

// The protocol numbers the rankings differently from the tabs, so a cast won't do: the second tab,
// Honor, is sent as type 1.
pb::SceRankLoad::Type typeOf(Ranking ranking) {
    switch (ranking) {
        case Ranking::Power:
            return pb::SceRankLoad::Power;
        case Ranking::Honor:
            return pb::SceRankLoad::Honor;
        case Ranking::Stars:
            return pb::SceRankLoad::Star;
        default:
            return pb::SceRankLoad::General;
    }
}

void read(RankEntry& entry, const pb::SseRankPower::RankItem& item) { entry.value = item.power(); }
void read(RankEntry& entry, const pb::SseRankHonor::RankItem& item) { entry.value = item.honor(); }
void read(RankEntry& entry, const pb::SseRankStar::RankItem& item) { entry.value = item.star(); }
void read(RankEntry& entry, const pb::SseRankGeneral::RankItem& item) {
    const pb::PB_GeneralInfo& told = item.general();
    entry.value = told.rankscore();
    entry.soldiers = told.cmdsoilder();
    entry.general = {
        .typeId = told.typeid_(), .nameId = told.nameid(), .level = told.level(), .stars = told.slevel()};
    // The pieces get the places 1, 2, 3 and so on as they arrive, and a level below 1 counts as 1.
    for (const auto& worn : told.equipment())
        entry.general.worn.push_back({static_cast<int>(entry.general.worn.size()) + 1,
                                      {.kind = worn.cfgid(), .level = std::max(1, worn.level())}});
}

// When the player has no rank, the server may leave out everything else about him.
void readOwn(RankEntry& entry, Ranking ranking) {
    entry.name = UserData->name();
    entry.alliance = UnionData->own().name();
    if (ranking == Ranking::Power) entry.value = UserData->power();
    if (ranking == Ranking::Honor) entry.value = UserData->honor();
    if (ranking == Ranking::Stars) entry.value = CampaignData->allStars();
}

}  // namespace

template <class Message>
void RankModel::hear(Ranking ranking) {
    hold(Transport->on<Message>([this, ranking](const Message& message) {
        Page page{.ranked = message.num()};
        for (const auto& item : message.rankitem()) {
            RankEntry& entry = page.entries.emplace_back();
            // The server counts from 0 and sends -1 for no rank, which becomes 0 here.
            entry.rank = item.rank() + 1;
            entry.name = item.name();
            // Message types without a union name skip this at compile time.
            if constexpr (requires { item.unionname(); }) entry.alliance = item.unionname();
            read(entry, item);
            if (entry.rank == 0 || entry.name.empty()) readOwn(entry, ranking);
        }
        // Stored before the signal, because listeners read the page back through page().
        pages_[static_cast<size_t>(ranking) - 1] = std::move(page);
        changed.emit(ranking);
    }));
}

RankModel::RankModel() {
    hear<pb::SseRankPower>(Ranking::Power);
    hear<pb::SseRankHonor>(Ranking::Honor);
    hear<pb::SseRankStar>(Ranking::Stars);
    hear<pb::SseRankGeneral>(Ranking::Generals);
}

void RankModel::load(Ranking ranking, int start, int length) {
    pb::SceRankLoad request;
    request.set_type(typeOf(ranking));
    request.set_start(start);
    request.set_length(length);
    asked(ranking).ask(request);
}

}  // namespace korvalt
