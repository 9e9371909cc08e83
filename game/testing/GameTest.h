#pragma once

#include <google/protobuf/text_format.h>

#include <string>

#include "game/Modules.h"
#include "net/Events.h"
#include "net/PlatformManager.h"
#include "protocol/session.pb.h"
#include "state/testing/StateTest.h"
#include "ui/testing/UiTest.h"

namespace korvalt {

// A game without a screen. The test plays the game server: server.send(message).
class GameTest : public ConnectedTest<UiTest> {
protected:
    explicit GameTest(engine::StageSettings settings = {}) : ConnectedTest(settings) {
        modules.make(PlatformManager);
        PlatformManager->init("");
        makeGameModules(modules);
    }

    // The game server lets the player in. He has finished the guide already.
    void enter() {
        Config->dispather.send(stateComing);
        pb::SseInit told;
        told.set_guidecomplete(true);
        server.send(told);
    }

    // tell<pb::SseChat>("type: 1 text: 'Hello'");
    template <class Message>
    void tell(const std::string& text) {
        Message message;
        ASSERT_TRUE(google::protobuf::TextFormat::ParseFromString(text, &message)) << text;
        server.send(message);
        pilot.wait(0.1f);
    }
};

}  // namespace korvalt
