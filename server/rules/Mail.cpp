/*
 * Stores letters in each player's own list and answers requests to read, send, empty and delete
 * them. write() gives a letter its number, kind and time; writeText() adds text keys for those
 * from the server, and enclose() puts items in. Letters of the reward kind are listed apart from
 * the others and must be emptied before they can be deleted.
 */
#include "server/rules/Mail.h"

#include "base/ItemId.h"
#include "base/Strings.h"
#include "server/Lists.h"
#include "server/World.h"
#include "server/rules/Items.h"

namespace korvalt::server {

namespace {

using pb::PB_Item;
using pb::PB_Mail;

void load(Player& player, const pb::SceLoadMail& request, pb::SseMail& answer) {
    // Rewards are left out, since loadRewards() lists them.
    for (const PB_Mail& letter : world().letters(player, request.maxid()))
        if (letter.type() != PB_Mail::SystemReward) *answer.add_mail() = letter;
}

void loadRewards(Player& player, const pb::SceRewardMailLoad&, pb::SseRewardMail& answer) {
    answer = rewardsOf(player);
}

void send(Player& player, const pb::SceMailSend& request) {
    constexpr std::size_t longestTitle = 8 * 4, longestText = 150 * 4;  // characters of up to 4 bytes
    Player* reader = world().find(request.reciever());
    require(reader && reader->region() == player.region(), Refusal::Impossible);
    // size() counts bytes, so a title may have 32 Latin letters but just 8 characters of 4 bytes.
    require(isShowable(request.title()) && !request.title().empty() && !request.text().empty() &&
                request.title().size() <= longestTitle && request.text().size() <= longestText,
            Refusal::Impossible);
    // Written into the reader's list, with his numbering and his clock.
    PB_Mail::Mail_Text& letter = *write(*reader, PB_Mail::Text).mutable_text();
    letter.set_sender(player.uid());
    letter.set_sendername(player.user().name());
    letter.set_title(request.title());
    letter.set_text(request.text());
}

void takeItems(Player& player, const pb::SceMailItemTake& request) {
    PB_Mail* letter = find(player.mutable_letter(), request.id());
    require(letter && !letter->systemtext().take(), Refusal::Impossible);
    // Set before the items are given; a second request then finds it and is refused.
    letter->mutable_systemtext()->set_take(true);
    for (const PB_Item& item : letter->systemtext().item()) giveReward(player, item);
}

// A reward can only be deleted once its items are taken, so nothing gets lost.
void throwAway(Player& player, const pb::SceRewardMailDel& request) {
    const PB_Mail* letter = find(player.letter(), request.mailid());
    require(letter && letter->type() == PB_Mail::SystemReward && letter->systemtext().take(),
            Refusal::Impossible);
    remove(player.mutable_letter(), request.mailid());
}

}  // namespace

// Letters, from other players and from the server.
const Feature feature([](Rules& rules) {
    rules.on(load);
    rules.on(loadRewards);
    rules.on(send);
    rules.on(takeItems);
    rules.on(throwAway);
});

pb::SseRewardMail rewardsOf(const Player& player) {
    pb::SseRewardMail rewards;
    for (const PB_Mail& letter : player.letter())
        if (letter.type() == PB_Mail::SystemReward) *rewards.add_mail() = letter;
    return rewards;
}

PB_Mail& write(Player& player, PB_Mail::Type type) {
    // Numbers only rise and don't depend on the list's size: after 1, 2 and 3, deleting 3 still
    // makes the next one 4, so an old number doesn't come to mean a new letter.
    player.set_last_letter(player.last_letter() + 1);
    PB_Mail& letter = *player.add_letter();
    letter.set_id(player.last_letter());
    letter.set_type(type);
    letter.set_time(player.now());
    return letter;
}

PB_Mail::Mail_SystemText& writeText(Player& player, PB_Mail::Type type, const std::string& key) {
    PB_Mail::Mail_SystemText& letter = *write(player, type).mutable_systemtext();
    // Only keys are stored: KV_LETTER_GIFT gets the title key KV_LETTER_GIFT_TITLE.
    letter.mutable_title()->set_dickey(key + "_TITLE");
    letter.mutable_text()->set_dickey(key);
    return letter;
}

void enclose(PB_Mail::Mail_SystemText& letter, PB_Item::Type type, int index, int number) {
    PB_Item& item = *letter.add_item();
    item.set_type(type);
    item.set_index(index);
    item.set_num(number);
    // Each item put in marks the letter as not yet emptied, so takeItems() accepts it and
    // throwAway() refuses.
    letter.set_take(false);
}

// Two letters of different kinds: load() shows the first and loadRewards() the second, whose 1000
// gold and 5 gems come only when he takes them.
void greet(Player& player) {
    enclose(writeText(player, PB_Mail::SystemText, "KV_LETTER_WELCOME"), PB_Item::Prop, ItemId::BlindMap, 1);
    PB_Mail::Mail_SystemText& gift = writeText(player, PB_Mail::SystemReward, "KV_LETTER_GIFT");
    enclose(gift, PB_Item::Resource, pb::SseResource::GOLD, 1000);
    enclose(gift, PB_Item::Gem, 0, 5);
}

}  // namespace korvalt::server
