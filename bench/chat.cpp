// Measures that a busy chat costs little more while the player reads it.
#include "app/Modules.h"
#include "base/DBCManager.h"
#include "bench/Ratio.h"
#include "engine/Stage.h"
#include "game/chat/NChatWindow.h"
#include "host/Log.h"
#include "host/testing/TestFolders.h"
#include "net/Events.h"
#include "net/PlatformManager.h"
#include "net/Transport.h"
#include "net/testing/FakeServer.h"

namespace {

using namespace korvalt;

FakeServer server;
// Goes on rising through all runs, so no line repeats the id of an earlier one.
int lastId = 0;

void show() {
    engine::stage().step();
    engine::stage().draw();
}

void hearAThousandLines() {
    // 20 frames with 50 lines each make the thousand. Drawing after every 50 lines counts the cost
    // of showing them, too.
    for (int frame = 0; frame < 20; ++frame) {
        for (int i = 0; i < 50; ++i) {
            pb::SseChat line;
            line.set_type(pb::SseChat::World);
            line.set_uid("7");
            line.set_name("Rowan");
            line.set_vip(4);
            line.set_time(1'700'000'000);
            line.set_uniqid(++lastId);
            line.set_text("The north gate needs " + std::to_string(lastId) + " more marches tonight.");
            server.send(line);
        }
        show();
    }
    show();
}

// Lets 20 frames pass after the window opens or closes. It is called only from the preparations,
// so its time isn't counted.
void settle() {
    for (int i = 0; i < 20; ++i) show();
}

}  // namespace

int main() {
    host::setDebugFlag(false);
    host::TestFolders folders;
    // Declared before the modules, so it is destroyed after them.
    engine::Stage stage({.headless = true});
    Modules modules;
    makeModules(modules, {.socket = server.sockets()});
    DBCManager->loadAll();
    PlatformManager->init("");
    Transport->Connect("localhost", "1", "a");
    server.open();
    Config->dispather.send(entryGameOk);
    // Both sides run the same function; only the preparations differ. They run before every turn,
    // so the window is opened and closed again 50 times.
    printRatio(
        "a thousand lines while the chat is open : while it is closed", 5, hearAThousandLines,
        hearAThousandLines,
        [] {
            open<NChatWindow>();
            settle();
        },
        [] {
            DialogManager->closeAll(true);
            settle();
        });
}
