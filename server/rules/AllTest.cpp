/*
 * Sends requests full of senseless numbers to a well-equipped player and demands that his state
 * stays the same to the byte. requestFor() fills the messages by protobuf reflection, so a new
 * request is tested as soon as its id is among messageIds.
 */
#include <limits>

#include "host/testing/LogCapture.h"
#include "server/testing/RulesTest.h"

namespace korvalt::server {
namespace {

using google::protobuf::FieldDescriptor;

class AllRulesTest : public RulesTest {
protected:
    // A request with this number in all its number fields. Null for messages without any.
    static std::unique_ptr<google::protobuf::Message> requestFor(int number, std::uint16_t id) {
        auto request = makeMessage(id);
        const auto& type = *request->GetDescriptor();
        const auto& reflection = *request->GetReflection();
        bool asks = false;
        for (int i = 0; i < type.field_count(); ++i) {
            const FieldDescriptor* field = type.field(i);
            // A tag means nothing to the server.
            if (field->cpp_type() != FieldDescriptor::CPPTYPE_INT32 || field->name() == "tagId") continue;
            asks = true;
            // A repeated field gets one element, since an empty list would ask for nothing.
            if (field->is_repeated())
                reflection.AddInt32(request.get(), field, number);
            else
                reflection.SetInt32(request.get(), field, number);
        }
        return asks && type.name().starts_with("Sce") ? std::move(request) : nullptr;
    }
};

TEST_F(AllRulesTest, NumbersThatStandForNothingChangeNothing) {
    const host::LogCapture missingRules;
    // Buildings, resources and gems are plentiful, so that a request isn't refused merely because
    // he lacks the means.
    for (auto& building : *player.mutable_city()->mutable_construction()) building.set_level(10);
    for (auto& resource : *player.mutable_resource()->mutable_res()) resource.set_base(1'000'000);
    player.mutable_user()->set_gem(10'000);
    // Lets the rules work out what follows from these changes before the state is copied.
    pass(0);
    const std::string before = player.SerializeAsString();
    // 1073741825 times 100 overflows to 100.
    for (const int number :
         {0, -1, 1'073'741'825, std::numeric_limits<int>::max(), std::numeric_limits<int>::min()})
        for (const std::uint16_t id : messageIds)
            if (const auto request = requestFor(number, id)) {
                world.answer(player, *request);
                // Stops at the first difference, because all later comparisons would fail too.
                ASSERT_EQ(player.SerializeAsString(), before) << request->GetTypeName() << " " << number;
            }
}

}  // namespace
}  // namespace korvalt::server
