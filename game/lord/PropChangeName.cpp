/*
 * Takes a new name from a text field, checks it, and hands it to UserData to be sent. Typed text
 * passes through askForName, which stops at an unchanged, empty or too long name, and the server's
 * answer comes back through hear. The flag asked_ joins the two halves, so an answer that no
 * request from here is waiting for changes nothing.
 */
#include "game/lord/PropChangeName.h"

#include <string>
#include <utility>

#include "base/Strings.h"
#include "net/Transport.h"
#include "protocol/player.pb.h"
#include "state/UserData.h"
#include "ui/AlertMsg.h"
#include "ui/Windows.h"

namespace korvalt {
namespace {

constexpr const char *field = "shuru", *okButton = "queding", *takenTip = "tishi";
constexpr int nameTaken = 204;

}  // namespace

PropChangeName::PropChangeName() : BaseWindow("xiugaixingming_1", {}, {}) {
    closeWith("quxiao");
    closeWith("btnClose");
    onClick(okButton, [this] { askForName(); });
    onEnter(field, [this] { press(okButton); });
    onType(field, [this](const std::string&) { hide(takenTip); });
    watch(UserData->orders.changed, [this] { enable(okButton, UserData->orders.free()); });
    hold(Transport->on([this](const pb::SseChangeName& answer) { hear(answer.result()); }));
    // Gives the button its starting state; the watch above sets it again when the orders change.
    enable(okButton, UserData->orders.free());
}

void PropChangeName::openedCallback() { startTyping(field); }

void PropChangeName::askForName() {
    const std::string name = textOf(field);
    if (name == UserData->name()) return close();  // nothing changes, and nothing is paid
    if (name.empty()) {
        AlertMsg->showDialog("KV_CHANGE_NAME_NIL", {.closed = whileOpen([this] { startTyping(field); })});
        return;
    }
    if (!isShortName(name)) return void(AlertMsg->showDialog("KV_MAX_ROLE_NAME_LEN"));
    hide(takenTip);
    // The flag takes rename's own result, so hear stays deaf if that was false.
    asked_ = UserData->rename(name);
}

void PropChangeName::hear(int result) {
    // Reading the flag also clears it, so one request uses up one answer.
    if (!std::exchange(asked_, false)) return;
    // The tip appears for 204 and goes for any other result. Another failure leaves the window
    // open, so the player can try again.
    show(takenTip, result == nameTaken);
    if (result != 0) return;
    AlertMsg->showDialog({"KV_CHANGE_NAME_SUCESS", UserData->name()});
    close();
}

const NamedWindow named("PropChangeName", opens<PropChangeName>);

}  // namespace korvalt
