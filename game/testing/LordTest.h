#pragma once

#include "base/ServerTimeData.h"
#include "game/testing/GameTest.h"
#include "server/World.h"
#include "server/testing/Riches.h"

namespace korvalt {

// A lord who owns some of everything, as the server has told it after a login. What a test changes of him is
// told by tell(), all of it or a part:
//     lord.mutable_user()->set_gem(3);
//     tell(lord.user());
class LordTest : public GameTest {
protected:
    explicit LordTest(engine::StageSettings settings = {}) : GameTest(settings) {
        server::World world(static_cast<int>(ServerTimeData->serverNowTimeS()));
        world.admit("1");
        const auto refusal = world.attempt([&] { server::enrich(*world.find("1")); });
        EXPECT_FALSE(refusal) << static_cast<int>(refusal.value_or(server::Refusal()));
        lord = world.players().at("1");
        tell();
    }

    void tell() {
        const auto& reflection = *lord.GetReflection();
        std::vector<const google::protobuf::FieldDescriptor*> parts;
        reflection.ListFields(lord, &parts);
        for (const auto* part : parts)
            if (part->message_type() && !part->is_repeated()) server.send(reflection.GetMessage(lord, part));
    }
    using GameTest::tell;
    void tell(const google::protobuf::Message& part) { server.send(part); }

    // What the player has asked the server for so often.
    auto asked(const std::string& name) const { return std::ranges::count(server.heard, name); }

    // To the question whether he wants to pay.
    void agree() {
        pilot.wait(0.5f);
        pilot.tap("queding");
        pilot.wait(0.5f);
    }

    server::Player lord;
};

}  // namespace korvalt
