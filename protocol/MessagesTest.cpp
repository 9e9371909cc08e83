/*
 * Holds the list of message ids and the generated message code to fixed examples. Ids are turned
 * into messages and back, the schemas are searched for messages without an id, and sample messages
 * are compared with the bytes they travel as. The last tests cover what a reader gets for absent,
 * unknown and very large numbers. Types are handled through their default instances and text
 * format, so a new case is one more row in a table.
 */
#include "protocol/Messages.h"
#include "protocol/battle.pb.h"
#include "protocol/city.pb.h"
#include "protocol/friends.pb.h"
#include "protocol/general.pb.h"
#include "protocol/mail.pb.h"
#include "protocol/march.pb.h"
#include "protocol/player.pb.h"
#include "protocol/rank.pb.h"

#include <google/protobuf/text_format.h>
#include <gtest/gtest.h>

#include <set>

namespace korvalt {
namespace {

// Checked while compiling, so a changed number in a schema stops the build before any test runs.
static_assert(idOf<pb::SceInit>() == 1024 && ID_SceHeartBeat == 1029 && ID_SceActivityFirstPayTake == 1098,
              "these ids are what servers in use expect");

// makeMessage() goes by the list and idOf() by the option in the type's descriptor, so the round
// trip compares two separate sources.
TEST(Messages, EveryIdMakesItsOwnMessage) {
    for (std::uint16_t id : messageIds) {
        const auto message = makeMessage(id);
        ASSERT_TRUE(message) << id;
        EXPECT_EQ(idOf(*message), id) << message->GetTypeName();
    }
    // 0 is also what idOf() gives for a type without an id, as PB_Mail below, so no message may
    // have it.
    EXPECT_FALSE(makeMessage(0));
    EXPECT_FALSE(makeMessage(65535));
    EXPECT_EQ(idOf(pb::PB_Mail()), 0);
}

// A message that stands in a schema but not in the list could be neither sent nor received.
TEST(Messages, EveryMessageOfTheSchemasHasAnId) {
    // Files are found through their listed messages: a new schema file is searched once one of its
    // messages has an id.
    std::set<const google::protobuf::FileDescriptor*> files;
    for (std::uint16_t id : messageIds) files.insert(makeMessage(id)->GetDescriptor()->file());
    auto& factory = *google::protobuf::MessageFactory::generated_factory();
    for (const auto* file : files) {
        for (int i = 0; i < file->message_type_count(); ++i) {
            const auto* type = file->message_type(i);
            // These types have no id of their own. Nested types such as SseCity::Construction
            // don't come up here, since message_type() counts only those at the top of a file.
            if (type->name().starts_with("PB_") || type->name() == "SseArenaRival") continue;
            EXPECT_NE(idOf(*factory.GetPrototype(type)), 0) << type->full_name();
        }
    }
}

TEST(Messages, TravelAsTheServerWritesThem) {
    struct Case {
        const google::protobuf::Message& type;
        std::string text;
        std::string bytes;
    };
    // The first byte is the field's number times 8 plus its wire type: 0x10 is field 2 as a
    // varint, then 0x65 is 101, and 0xc9 0x01 is 73 + 128 = 201. The bytes with a zero need their
    // length, or the string would end before it.
    const Case cases[] = {
        // Repeated numbers travel one by one.
        {pb::SseCityUpdate::default_instance(), "constructionDelete: [101, 201]", {"\x10\x65\x10\xc9\x01"}},
        // Names that C++ reserves.
        {pb::SseMarchUpdate::default_instance(), "delete: 7", {"\x10\x07"}},
        {pb::SsePushOption::default_instance(), "union: true", {"\x28\x01"}},
        {pb::SseFriendsLoad::default_instance(), "friend { level: 9 }", {"\x1a\x02\x18\x09"}},
        {pb::PB_GeneralInfo::default_instance(), "typeid: 3", {"\x08\x03"}},
        {pb::SseBattle::default_instance(),
         "init { attackerGeneral { int: 5 } }",
         {"\x0a\x04\x0a\x02\x20\x05"}},
        // What differs from a default must be written even if it is zero.
        {pb::PB_Equipment::default_instance(), "active: false", {"\x30\x00", 2}},
        // Amounts beyond 32 bits.
        {pb::SseResource::default_instance(),
         "res { type: GOLD base: 4294967296 }",
         {"\x0a\x08\x08\x05\x10\x80\x80\x80\x80\x10"}},
    };
    for (const Case& c : cases) {
        const std::unique_ptr<google::protobuf::Message> message(c.type.New());
        ASSERT_TRUE(google::protobuf::TextFormat::ParseFromString(c.text, message.get())) << c.text;
        EXPECT_EQ(message->SerializeAsString(), c.bytes) << c.text;
        const std::unique_ptr<google::protobuf::Message> copy(c.type.New());
        ASSERT_TRUE(copy->ParseFromString(c.bytes)) << c.text;
        EXPECT_EQ(copy->DebugString(), message->DebugString());
    }
}

// An absent or unknown kind reads as the first one, so readers have to ask whether it is there.
TEST(Messages, AbsentKindsReadAsTheFirst) {
    // These bytes set only field 1, so the type is absent.
    pb::SseCity::Construction construction;
    ASSERT_TRUE(construction.ParseFromString("\x08\x01"));
    EXPECT_FALSE(construction.has_type());
    EXPECT_EQ(construction.type(), pb::SseCity::Castle);

    // Field 2 gets 99, which is no known kind. Parsing still succeeds, but the field counts as
    // absent.
    pb::PB_Mail mail;
    ASSERT_TRUE(mail.ParseFromString("\x10\x63"));
    EXPECT_FALSE(mail.has_type());

    EXPECT_EQ(pb::SseMarchIncome::MarchIncome().state(), pb::SseMarch::AttackCityForward);
    EXPECT_TRUE(pb::PB_Equipment().active());
    EXPECT_TRUE(pb::PB_Mail::Mail_SystemText().take());
}

TEST(Messages, AmountsAndLevelsAreLimited) {
    struct Case {
        const google::protobuf::Message& type;
        std::string told, read;
    };
    const Case cases[] = {
        {pb::SseRankPower::default_instance(), "rankItem { rank: -2147483648 power: 7 } num: 2147483647",
         "rankItem { rank: -1000000000 power: 7 } num: 1000000000"},
        {pb::SseResource::default_instance(),
         "res { base: 9223372036854775807 full: -9223372036854775808 protect: 5 }",
         "res { base: 4611686018427387903 full: -4611686018427387903 protect: 5 }"},
        {pb::SseUserData::default_instance(), "level: 2147483647 exp: -1", "level: 100000 exp: -1"},
        // Ids and times are not limited.
        {pb::SseMarchUpdate::default_instance(),
         "update { id: 2147483647 start: 2147483647 } delete: 2147483647",
         "update { id: 2147483647 start: 2147483647 } delete: 2147483647"},
    };
    for (const Case& c : cases) {
        const std::unique_ptr<google::protobuf::Message> told(c.type.New()), read(c.type.New());
        ASSERT_TRUE(google::protobuf::TextFormat::ParseFromString(c.told, told.get())) << c.told;
        // Only decoding limits the numbers. The text parser and the encoder pass them on as they
        // are, so `told` really sends the extremes.
        ASSERT_TRUE(read->ParseFromString(told->SerializeAsString()));
        // Parsing clears `told` first, so it now holds just the expected values.
        ASSERT_TRUE(google::protobuf::TextFormat::ParseFromString(c.read, told.get())) << c.read;
        EXPECT_EQ(read->DebugString(), told->DebugString());
    }
}

}  // namespace
}  // namespace korvalt
