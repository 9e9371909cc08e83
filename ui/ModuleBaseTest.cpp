/*
 * Runs the download window against a local HTTP server that answers from the map `files` and notes
 * the name of each file it is asked for. A test fills the map, calls enter(), and then looks at
 * whether the window opened, what was requested and what lies on disk. The fixture points the
 * download URL at its server for as long as it lives.
 */
#include "ui/ModuleBase.h"

#include "host/Crypto.h"
#include "host/Settings.h"
#include "host/testing/LogCapture.h"
#include "host/testing/TestServer.h"
#include "ui/testing/UiTest.h"

namespace korvalt {
namespace {

class ModuleBaseTest : public UiTest {
protected:
    ~ModuleBaseTest() override { host::settings().downloadUrl = before; }

    // Whether the window opened.
    bool enter() {
        // The handle turns empty once the loading dialog is gone, whether it succeeded or failed.
        // Waiting for that also keeps `entered` alive while the dialog may still write to it
        // through the reference.
        bool entered = false;
        engine::Handle<Dialog> loading = open<ModuleBase>("lantern", [&] { entered = true; });
        EXPECT_TRUE(pilot.until([&] { return !loading; }));
        return entered;
    }
    // Empties the list as it hands it out, so that the next check sees only the requests made
    // since.
    std::vector<std::string> takeAsked() {
        const std::lock_guard lock(mutex);
        return std::exchange(asked, {});
    }

    std::map<std::string, std::string> files;
    std::vector<std::string> asked;
    std::mutex mutex;
    // Declared after the map, the list and the mutex, which its handler uses, so that it is
    // destroyed before them.
    host::TestServer server{[this](host::TestServer::Client& client) {
        // From "GET /modules/lamp.png HTTP/1.1" this skips the four characters of "GET " and stops
        // before " HTTP/". The next line keeps what follows the last slash, "lamp.png", so the
        // folder plays no part in the answer.
        const std::string head = client.readHead(), path = head.substr(4, head.find(" HTTP/") - 4);
        const std::string file = path.substr(path.rfind('/') + 1);
        const std::lock_guard lock(mutex);
        asked.push_back(file);
        const auto found = files.find(file);
        const std::string body = found == files.end() ? "" : found->second;
        client.send("HTTP/1.1 " + std::string(found == files.end() ? "404 Not Found" : "200 OK") +
                    "\r\nContent-Length: " + std::to_string(body.size()) + "\r\n\r\n" + body);
    }};
    // Must come after `server`, whose port it needs. The exchange keeps the old URL for the
    // destructor to put back.
    const std::string before =
        std::exchange(host::settings().downloadUrl, "http://127.0.0.1:" + server.port + "/");
};

// The steps build on each other: each visit finds on disk what the visits before it have left.
TEST_F(ModuleBaseTest, FetchesWhatIsMissingAndChecksIt) {
    using testing::ElementsAre;
    const auto list = [&](const std::string& back) {
        return "back.png " + host::md5(back) + "\nlamp.png " + host::md5("lamp") + "\n";
    };
    // The list has the sum of "lamp", but the server sends "another", so only back.png passes the
    // check.
    files = {{"lantern_md5.txt", list("back")}, {"back.png", "back"}, {"lamp.png", "another"}};
    host::LogCapture log;
    EXPECT_FALSE(enter());  // a file isn't what the list says
    EXPECT_TRUE(pilot.sees("sec_goumaichenggong"));
    EXPECT_FALSE(host::fileExists(host::downloads + "lantern_md5.txt") ||
                 host::fileExists(ModuleBase::path("lantern", "lamp.png")));

    files["lamp.png"] = "lamp";
    // Drops the requests of the failed visit. Since back.png was kept from it, the next one asks
    // only for the list and lamp.png.
    takeAsked();
    EXPECT_TRUE(enter());
    EXPECT_THAT(takeAsked(), ElementsAre("lantern_md5.txt", "lamp.png"));

    // Only the sum of back.png differs now, so lamp.png must not be fetched again.
    files["lantern_md5.txt"] = list("new back");
    files["back.png"] = "new back";
    EXPECT_TRUE(enter());
    EXPECT_THAT(takeAsked(), ElementsAre("lantern_md5.txt", "back.png"));

    files.clear();  // the server is down
    EXPECT_TRUE(enter());
}

// Nobody has signed the list.
TEST_F(ModuleBaseTest, AHostileListChangesNothingOutsideOfItsFolder) {
    const std::map<std::string, std::string> kept = {{"shareobjectdata.dat", R"({"accounts":"mine"})"},
                                                     {"8mailData.txt", "{}"},
                                                     {".key", std::string(32, 'k')},
                                                     {"korvalt.conf", "home = /tmp"},
                                                     {host::downloads + "icons.zip", "a pack"},
                                                     {host::downloads + "versionS.txt", "signed"},
                                                     {host::downloads + "other/lamp.png", "lamp"}};
    // Written before the visit, so that a download landing on one of these files would show as
    // changed content.
    for (const auto& [file, content] : kept) ASSERT_TRUE(host::writeFile(file, content));
    std::string list;
    for (const std::string name :
         {"shareobjectdata.dat", "8mailData.txt", ".key", "korvalt.conf", "icons.zip", "versionS.txt",
          "update-key.pem", "version.txt", "look.txt", "lantern_md5.txt", "lantern_md5S.txt"}) {
        // The sums match what the server sends, so the check of the content can't be what protects
        // the files outside.
        files[name] = "hostile";
        list += name + " " + host::md5("hostile") + "\n";
    }
    // Replaces the "hostile" entry that the loop made for this name. The list thus names itself
    // with a sum that isn't its own, which is why the result of enter() isn't checked below.
    files["lantern_md5.txt"] = list;
    const auto look = host::readFile("look.txt");
    enter();
    for (const auto& [file, content] : kept) EXPECT_EQ(host::readOwnFile(file), content) << file;
    EXPECT_EQ(host::readFile("look.txt"), look);
    // Shows that the list was really acted on: the file arrived, but in the module's own folder.
    EXPECT_EQ(host::readFile(ModuleBase::path("lantern", "look.txt")), "hostile");
    for (const char* file : {"update-key.pem", "version.txt"})
        EXPECT_EQ(host::readFile(file), host::readPackagedFile(file));

    // Each name has a slash in it or is "..", so it would lead out of the folder or into another
    // one. Such a list must be refused before anything but the list itself is requested.
    for (const std::string name : {"../lamp.png", "../../update-key.pem", "/tmp/lamp.png", "..", "other/a"}) {
        files["lantern_md5.txt"] = name + " " + host::md5("lamp");
        takeAsked();
        EXPECT_FALSE(enter()) << name;
        EXPECT_THAT(takeAsked(), testing::ElementsAre("lantern_md5.txt")) << name;
    }
}

}  // namespace
}  // namespace korvalt
