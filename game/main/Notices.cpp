/*
 * Collects notices in a queue and rolls them through one strip, from right to left. The first
 * notice builds the strip and starts rollNext(); the end of each roll calls it again for the next
 * one. When the queue is empty, the strip fades out and is let go.
 */
#include "game/main/Notices.h"

#include "base/Format.h"
#include "base/GameData.h"
#include "engine/Action.h"
#include "engine/Label.h"
#include "net/Transport.h"
#include "protocol/chat.pb.h"
#include "state/UserData.h"
#include "ui/Layers.h"
#include "ui/View.h"

namespace korvalt {
namespace {

constexpr int belowWindows = -1;
constexpr float fading = 1;  // seconds

// A long notice rolls for a longer time, so that everybody can read it.
float rollingTime(const std::string& notice) { return 6 + static_cast<float>(notice.size()) / 15; }

}  // namespace

RollingNotices::RollingNotices() {
    hold(Transport->on([this](const pb::SseSystemNotification& message) {
        // New players don't see notices: they have enough to look at.
        if (UserData->level() < GameDataWorldMap::unlocklevel) return;
        showRollingSubtitles(message.type() == pb::SseSystemNotification::Notification
                                 ? toldText(message.notificationtext())
                                 : message.announce());
    }));
}

void RollingNotices::showRollingSubtitles(const std::string& notice) {
    if (notice.empty()) return;
    waiting_.push_back(notice);
    // The running roll ends in rollNext(), which will take this notice too.
    if (strip_) return;
    strip_ = View((*Layers)[Layer::Middle]).fillWith("paomadeng").root();
    strip_->setZ(belowWindows);
    strip_->setOpacity(0);
    strip_->run(engine::fadeIn(fading));
    rollNext();
}

void RollingNotices::rollNext() {
    if (waiting_.empty()) {
        strip_->run(engine::sequence(engine::fadeOut(fading), engine::removeSelf()));
        // Let go while it still fades, so that a notice arriving meanwhile builds a new strip. In
        // the old one no roll would come to fetch it.
        strip_ = {};
        return;
    }
    auto& label = View(*strip_).get<engine::Label>("Label_gonggao");
    const std::string notice = std::move(waiting_.front());
    waiting_.pop_front();
    label.setText(notice);
    label.setAnchor({0, 0.5f});
    const float height = label.position().y;
    // The anchor is at the left edge, so the label starts just outside on the right and ends just
    // outside on the left. 90 bytes take 6 + 90 / 15 = 12 seconds.
    label.setPosition(label.parent()->size().width, height);
    label.run(engine::sequence(engine::moveTo(rollingTime(notice), {-label.size().width, height}),
                               engine::call([this] { rollNext(); })));
}

}  // namespace korvalt
