/*
 * Rewards lords who bring others in by invite codes, and redeems gift codes. Entering a code puts
 * the guest on the host's list, where `reward` names the next row of "Friend" that he can bring
 * once his level is high enough. The host's first look at that list also plans a visit by a
 * neighbour, and each visit then plans the next until the neighbour has grown up. Arrivals and
 * visits send the host the whole list again.
 */
#include "server/rules/Friends.h"

#include <algorithm>
#include <cctype>
#include <cstdint>

#include "base/GameData.h"
#include "base/Strings.h"
#include "protocol/friends.pb.h"
#include "server/Lists.h"
#include "server/Tables.h"
#include "server/World.h"
#include "server/rules/Alliances.h"
#include "server/rules/Items.h"
#include "server/rules/Mail.h"
#include "server/rules/Neighbours.h"

namespace korvalt::server {

namespace {

using Guest = Player::Guest;

// The gift codes that docs/server.md names. Each player can use each of them once.
struct GiftCode {
    // Must be in capitals and without blanks at the ends, as it is compared with what `tidy`
    // returns.
    const char* code;
    std::vector<Reward> gifts;
};
const std::vector<GiftCode>& giftCodes() {
    static const std::vector<GiftCode> codes = {
        {"WELCOME", {{RewardType::Gem, "", 100}, {RewardType::Prop, "50002", 1}}},
        {"HARVEST", {{RewardType::Resource, "food", 50'000}, {RewardType::Resource, "wood", 50'000}}},
        {"FOUNDER", {{RewardType::Resource, "gold", GameDataUnion::createcost}}},
    };
    return codes;
}

constexpr int giftsOfCode = 10001, firstReward = 10002;  // rows of "Friend"
// A neighbour enters the player's code half an hour after the player has first seen it.
constexpr int secondsToVisit = 1800, secondsOfLevel = 3600;

// People may type a code in small letters and with blanks.
std::string tidy(const std::string& typed) {
    std::string code = trim(typed);
    // The letter is taken as unsigned because `toupper` isn't defined for negative characters.
    std::ranges::transform(code, code.begin(), [](unsigned char letter) { return std::toupper(letter); });
    return code;
}

// Past the last reward there is no row, so `takeReward` tests this before it calls `isDue`.
Row rewardOf(const Guest& guest) { return tables().get("Friend", guest.reward()); }
bool isDue(const Guest& guest) { return lordOf(guest.uid()).level >= rewardOf(guest).integer("RewardTerm"); }

pb::SseFriendsLoad friendsOf(const Player& player) {
    pb::SseFriendsLoad friends;
    friends.set_selfinvitecode(inviteCodeOf(player.uid()));
    friends.set_usedinvitecode(player.used_invite_code());
    for (const Guest& guest : player.guest()) {
        const Lord lord = lordOf(guest.uid());
        auto& told = *friends.add_friend_();
        told.set_uid(guest.uid());
        told.set_name(lord.name);
        told.set_level(lord.level);
        told.set_rewardid(guest.reward());
    }
    return friends;
}

// An empty `uid` stands for the first visit, for which `visit` has yet to find a neighbour.
void awaitGuest(Player& host, int seconds, const std::string& uid = "") {
    Player::Visit& visit = *host.add_visit();
    visit.set_id(newId(host));
    visit.set_time(host.now() + seconds);
    visit.set_uid(uid);
}

// Only the first request plans a visit. The mark is set at once, so that looking again doesn't
// bring a second neighbour.
void tellFriends(Player& player, const pb::SceFriendsLoad&, pb::SseFriendsLoad& answer) {
    answer = friendsOf(player);
    if (player.was_visited()) return;
    player.set_was_visited(true);
    awaitGuest(player, secondsToVisit);
}

// Serves players and neighbours alike. The guest keeps the host's code, and by that `enterCode`
// knows that he can't enter another.
void comeAsGuest(Player& guest, Player& host) {
    guest.set_used_invite_code(inviteCodeOf(host.uid()));
    Guest& entry = *host.add_guest();
    entry.set_uid(guest.uid());
    entry.set_reward(firstReward);
    world().tell(host.uid(), friendsOf(host));
}

// A neighbour enters the player's code, and rises a level each time from then on.
void visit(Player& host, const Player::Visit& visit) {
    // No reward asks for more than the last row does, so the neighbour needn't grow beyond its
    // level.
    const int highest = tables().getAll("Friend").back().integer("RewardTerm");
    if (visit.uid().empty()) {
        const int first = tables().get("Friend", firstReward).integer("RewardTerm");
        // He may not be above the level of the first reward, nor be among the world's players
        // already.
        const std::string uid = nearestNeighbour(host, [&](const Land::Tile& city) {
            return city.level() <= first && !world().players().contains(city.uid());
        });
        // When nobody fits, no further visit is planned, and the chain ends here.
        if (uid.empty()) return;
        comeAsGuest(*world().find(uid), host);
        // The player doesn't know this neighbour, so a letter tells him who has come.
        writeText(host, pb::PB_Mail::SystemText, "KV_LETTER_GUEST")
            .mutable_text()
            ->add_param()
            ->set_text(lordOf(uid).name);
        return awaitGuest(host, secondsOfLevel, uid);
    }
    Player* guest = world().find(visit.uid());
    if (!guest) return;
    // He grows before the host is told, so that the list shows his new level.
    growUp(*guest);
    world().tell(host.uid(), friendsOf(host));
    if (guest->user().level() < highest) awaitGuest(host, secondsOfLevel, visit.uid());
}

void enterCode(Player& player, const pb::SceFriendsInviteCodeExchange& request) {
    require(player.used_invite_code().empty(), Refusal::CodeUsed);
    const std::string code = tidy(request.invitecode());
    const auto& all = world().players();
    // No index of codes is kept: the code of each uid is worked out and compared until one
    // matches.
    const auto host =
        std::ranges::find_if(all, [&](const auto& entry) { return inviteCodeOf(entry.first) == code; });
    require(host != all.end() && host->first != player.uid(), Refusal::CodeUnknown);
    Player& friendly = *world().find(host->first);
    comeAsGuest(player, friendly);
    writeText(friendly, pb::PB_Mail::SystemText, "KV_LETTER_FRIEND")
        .mutable_text()
        ->add_param()
        ->set_text(player.user().name());
    // This is the newcomer's own gift. The host gets nothing yet; he takes his rewards as the
    // guest's level rises.
    giveRewards(player, tables().get("Friend", giftsOfCode));
}

// One reward of one guest, or all that are due.
void takeReward(Player& player, const pb::SceFriendsLevelRewardTake& request) {
    const bool takesAll = request.type() == pb::SceFriendsLevelRewardTake::TakeType_All;
    // For a single guest, the count stops the loop after one reward. When all are taken, a guest
    // at row 10002 who meets the terms up to 10004 brings three and is left at 10005.
    int taken = 0;
    for (Guest& guest : *player.mutable_guest())
        while ((takesAll || (taken == 0 && guest.uid() == request.uid())) && rewardOf(guest) &&
               isDue(guest)) {
            giveRewards(player, rewardOf(guest));
            guest.set_reward(guest.reward() + 1);
            ++taken;
        }
    require(taken > 0, Refusal::Impossible);
}

void redeem(Player& player, const pb::SceCdKeyExchange& request) {
    const auto& codes = giftCodes();
    const auto known = std::ranges::find(codes, tidy(request.cdkey()), &GiftCode::code);
    require(known != codes.end(), Refusal::CodeUnknown);
    // Used codes are kept with the player in their tidy form, so another spelling doesn't count as
    // a new code.
    require(std::ranges::count(player.gift_code(), known->code) == 0, Refusal::CodeUsed);
    player.add_gift_code(known->code);
    for (const Reward& gift : known->gifts)
        giveReward(player, gift.type, gift.index, static_cast<int>(gift.count));
}

}  // namespace

// Invite codes, what they bring to both sides, and gift codes.
const Feature feature([](Rules& rules) {
    rules.on(tellFriends);
    rules.on(enterCode);
    rules.on(takeReward);
    rules.on(redeem);
    rules.finish([](Player& player) { return player.mutable_visit(); }, visit);
});

// Hashes the uid with 64-bit FNV-1a and turns 40 bits of the result into eight letters. Codes
// aren't stored for their owners, so a change to the hash, the letters or the length would give
// every lord a new one.
std::string inviteCodeOf(const std::string& uid) {
    // There are exactly 32, so any five bits name one of them.
    constexpr std::string_view letters = "ABCDEFGHJKLMNPQRSTUVWXYZ23456789";  // none looks like another
    constexpr int length = 8, bits = 5;
    std::uint64_t hash = 14'695'981'039'346'656'037u;
    for (const unsigned char byte : uid) hash = (hash ^ byte) * 1'099'511'628'211u;
    // The letters use only the low 40 bits; this lets the high half count in them too.
    hash ^= hash >> 32;
    std::string code;
    // The third letter, with `i` = 2, comes from bits 10 to 14.
    for (int i = 0; i < length; ++i) code += letters[hash >> (i * bits) & 31];
    return code;
}

}  // namespace korvalt::server
