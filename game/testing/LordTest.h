#pragma once

#include "base/ServerTimeData.h"
#include "game/testing/GameTest.h"
#include "server/World.h"
#include "server/testing/Riches.h"

namespace korvalt {

// A lord who owns some of everything, after his login. A test can change him, and then sends everything or a
// part of it with tell():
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

    // How often the player has sent this request.
    auto asked(const std::string& name) const { return std::ranges::count(server.heard, name); }

    // The player agrees to pay.
    void agree() {
        pilot.wait(0.5f);
        pilot.tap("queding");
        pilot.wait(0.5f);
    }

    server::Player lord;
};

}  // namespace korvalt
