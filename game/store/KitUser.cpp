/*
 * Guards the way from a store's kit back into the game. Callbacks are wrapped so that they run
 * once at most and only while the adapter lives; for purchases, an overlay can be tied to such a
 * callback. The selling methods all end in sell(), which tells the player when the kit can't be
 * called.
 */
#include "game/store/KitUser.h"

#include "base/Config.h"
#include "base/Language.h"
#include "base/Timers.h"
#include "net/IODefines.h"
#include "net/LoginServer.h"
#include "ui/AlertMsg.h"
#include "ui/Loading.h"

namespace korvalt {

Buyer Buyer::now() { return {Config->uid(), IODefines->openid, IODefines->region}; }

// A missing or unknown message counts as unsettled.
bool isFinal(const LoginAnswer& answer) {
    const std::string message = answer.text("msg");
    return message == "SUCCESS" || message == "ERROR_REPEAT" || message == "ERROR_INVALID";
}

// Copies of the callback share one function. It is taken out before it runs, so even an answer
// that arrives during the call finds nothing left.
host::NativeCallback KitUser::once(Told told) const {
    return whileAlive([told = std::make_shared<Told>(std::move(told))](const host::NativeValue& value) {
        if (const Told function = std::exchange(*told, nullptr)) function(value);
    });
}

host::NativeCallback KitUser::cover(Told told, double longest, std::function<void()> late) const {
    struct Cover {
        RequestLoading overlay;
        Subscription late;
    };
    // Only the kit's callback owns the cover, so without a kit it disappears at once.
    const auto cover = std::make_shared<Cover>();
    cover->overlay.show(true);
    // Holds the cover weakly, because the cover owns the timer that holds this function; a strong
    // pointer would keep both alive in a circle.
    const auto hide = [cover = std::weak_ptr(cover), late = std::move(late)] {
        if (const auto shown = cover.lock()) shown->overlay.hide();
        if (late) late();
    };
    if (longest != untilTold) cover->late = setTimeout(hide, longest);
    return once([cover, told = std::move(told)](const host::NativeValue& answer) {
        cover->late.reset();
        cover->overlay.hide();
        if (told) told(answer);
    });
}

void KitUser::sell(const std::string& method, const std::string& signature,
                   const host::NativeArguments& arguments) const {
    if (!kit_.call(method, signature, arguments)) tellMissing();
}

void KitUser::sellSoon(const std::string& method, const std::string& signature,
                       const host::NativeArguments& arguments) const {
    constexpr double milliseconds = 200;
    // The arguments are captured by value, as the caller's references may be gone after 200
    // milliseconds.
    setTimeout(whileAlive([=, this] { sell(method, signature, arguments); }), milliseconds).keepForever();
}

void KitUser::sellNamed(const std::string& method, const host::NativeFields& arguments) const {
    sell(method, "", {arguments});
}

void KitUser::tellMissing() { AlertMsg->showFloatMsg(phrase("KV_STORE_SILENT")); }

}  // namespace korvalt
