/*
 * Lets a lord show a battle or a card of his power in the chat, and lets others open it later.
 * Sharing checks the request, has announce add a chat line, and then attaches either the id of a
 * letter or the card itself to that line. Loading finds the line by its id and returns the stored
 * card, or fetches the letter from the speaker's mail at that moment.
 */
#include "server/Rules.h"
#include "server/World.h"
#include "server/rules/Alliances.h"
#include "server/rules/Chat.h"

namespace korvalt::server {

namespace {

using pb::SceShareInfo;

constexpr std::size_t largestCard = 2000;  // bytes

// A line of the chat that leads to what is shared.
Player::Said& announce(Player& player, const SceShareInfo& request) {
    const Alliance* alliance = allianceOf(player.uid());
    const bool isForAllies = request.sharetype() == SceShareInfo::UnionShare;
    // The alliance is checked before say adds a line, and the check also guards the use of
    // alliance->id() below.
    require(!isForAllies || alliance, Refusal::NoAlliance);
    Player::Said& said = say(player, pb::SseChat::Share, isForAllies ? alliance->id() : "");
    pb::SseChat& line = *said.mutable_line();
    pb::SseShareNotification& share = *line.mutable_sharenotification();
    share.set_uid(line.uid());
    share.set_name(line.name());
    share.set_vip(line.vip());
    share.set_time(line.time());
    share.set_infotype(request.infotype());
    // Whatever else the client sends as a channel is stored as WorldShare, matching the empty
    // alliance id given to say.
    share.set_sharetype(isForAllies ? SceShareInfo::UnionShare : SceShareInfo::WorldShare);
    share.set_notificationid(static_cast<int>(line.uniqid()));
    return said;
}

// Stores a key and one parameter, not a finished sentence; the parameter is added even if it is
// empty.
void write(Player::Said& said, const std::string& key, const std::string& name) {
    auto& text = *said.mutable_line()->mutable_sharenotification()->mutable_notificationtext();
    text.set_dickey(key);
    text.add_param()->set_text(name);
}

void shareBattle(Player& player, const SceShareInfo& request) {
    const auto letter = world().letter(player, request.battlemailid());
    require(letter && letter->type() == pb::PB_Mail::BattleReport, Refusal::Impossible);
    const pb::PB_BattleProfile& battle = letter->battlereport().battle();
    const bool attacked = battle.attacker().player().uid() == player.uid();
    // Equal values mean victory: a defender has attacked false, so he has won when attackerwin is
    // false too.
    const bool won = attacked == battle.info().attackerwin();
    const std::string& enemy = (attacked ? battle.defender() : battle.attacker()).player().name();
    Player::Said& said = announce(player, request);
    // Only the id is kept, so load depends on the letter still being there.
    said.set_letter(letter->id());
    // A single fight against the giant has no winner, as he stands until many have struck him.
    if (battle.info().type() == pb::PB_BattleProfile::WorldBoss)
        return write(said, "KV_Chat_Shared_Giant", "");
    write(said,
          std::string(won ? "KV_Chat_Shared_Victory" : "KV_Chat_Shared_Defeat") +
              (enemy.empty() ? "" : "_Over"),
          enemy);
}

// The client has put the card together, but the server fills in what it knows better.
void sharePower(Player& player, const SceShareInfo& request) {
    // The limit applies to the serialized size, as the whole card is copied into the chat line.
    require(request.has_pwoerdata() && request.pwoerdata().ByteSizeLong() <= largestCard,
            Refusal::Impossible);
    Player::Said& said = announce(player, request);
    SceShareInfo::PowerData& card = *said.mutable_power();
    card = request.pwoerdata();
    // These fields replace the client's claims, and the text below uses the corrected power. The
    // rest of the card stays as it was sent.
    card.set_name(player.user().name());
    card.set_level(player.user().level());
    card.set_power(player.user().power());
    write(said, "KV_Chat_Shared_Power", std::to_string(card.power()));
}

void share(Player& player, const SceShareInfo& request) {
    // A protobuf enum field can carry unknown numbers; without this check they would be taken for
    // a power card.
    require(SceShareInfo::InfoType_IsValid(request.infotype()), Refusal::Impossible);
    request.infotype() == SceShareInfo::Battle ? shareBattle(player, request) : sharePower(player, request);
}

void load(Player& player, const pb::SceLoadShareData& request, pb::SseLoadShareData& answer) {
    const Player::Said& said = lineFor(player, request.shareid());
    answer.set_infotype(said.line().sharenotification().infotype());
    if (said.has_power()) {
        *answer.mutable_powerdata() = said.power();
        return;
    }
    const Player* speaker = world().known(said.line().uid());
    // An unknown speaker and a missing letter both end as an empty optional, and so in the same
    // refusal.
    const auto letter = speaker ? world().letter(*speaker, said.letter()) : std::nullopt;
    require(letter.has_value(), Refusal::Forgotten);
    answer.mutable_battlesharedata()->set_uid(said.line().uid());
    *answer.mutable_battlesharedata()->mutable_battleprofile() = *letter;
}

}  // namespace

// What lords show each other in the chat: a battle, or how powerful they are.
const Feature feature([](Rules& rules) {
    rules.on(share);
    rules.on(load);
});

}  // namespace korvalt::server
