#include "state/DataManager.h"

#include "base/Timers.h"
#include "engine/Stage.h"
#include "host/Clock.h"
#include "net/Transport.h"
#include "protocol/player.pb.h"
#include "protocol/session.pb.h"
#include "state/ResourceData.h"
#include "state/UserData.h"

namespace korvalt {
namespace {

constexpr double second = 1000, heartBeatPeriod = 12 * second, longestSilence = 25 * second;
constexpr int growthPeriod = 5;

}  // namespace

ClientTick::ClientTick() : lastSent_(-heartBeatPeriod) {
    const auto replied = [this] { lastReply_ = host::getTimer(); };
    hold(Transport->on<pb::SseHeartBeat>(replied));
    hold(Transport->on<pb::SseAuthState>(replied));
    // While the game was in the background, it heard no answers, and much may have grown.
    watch(engine::stage().backgrounded(), [this, replied] {
        replied();
        untilGrowth_ = 1;
    });
    hold(Transport->on<pb::SseResource>([this] {
        if (!next_) begin();
    }));
}

void ClientTick::begin() {
    lastReply_ = host::getTimer();
    untilGrowth_ = growthPeriod;
    next_ = setTimeout([this] { beat(); }, second);
}

void ClientTick::beat() {
    next_ = setTimeout([this] { beat(); }, second);
    if (--untilGrowth_ == 0) {
        untilGrowth_ = growthPeriod;
        ResourceData->grow();
        UserData->grow();
    }
    heartBeat();
}

void ClientTick::heartBeat() {
    const double now = host::getTimer();
    if (now - lastSent_ >= heartBeatPeriod) {
        lastSent_ = now;
        // Sent with ask(), so that the answer isn't taken for that of another heartbeat that somebody waits
        // for.
        Transport->ask(pb::SceHeartBeat(), {}).keepForever();
    }
    if (now - lastReply_ < longestSilence) return;
    lastReply_ = now;
    Transport->lost.emit("timeout");
}

}  // namespace korvalt
