/*
 * Tests the way from a published version file to mounted packs, along with the readers of version
 * files and region lists on their own. The fixture plays the update server from the map files and
 * writes down in said what the update reports, so that a whole run becomes one line such as
 * "loading 1/1 loadRegion inGame done". Where a test runs the update several times, later runs
 * build on what earlier ones left in the download folder.
 */
#include "net/SelfUpdate.h"

#include <filesystem>
#include <fstream>

#include "base/Strings.h"
#include "host/Crypto.h"
#include "host/Settings.h"
#include "host/testing/Fuzz.h"
#include "host/testing/LogCapture.h"
#include "host/testing/TestServer.h"
#include "host/testing/Zip.h"
#include "net/IODefines.h"
#include "net/RegionList.h"
#include "net/testing/NetTest.h"

namespace korvalt {
namespace {

TEST(VersionFileTest, ComparesNumbersNotTexts) {
    const struct {
        // The pairs also fix where odd texts stand: what isn't made of four numbers, such as
        // "1.0.0", "1.x.0.0" or "1.0.0.0.0", comes before well-formed versions, in the last case
        // even before 0.0.0.0.
        const char *older, *newer;
    } cases[] = {
        {"1.0.0.9", "1.0.0.10"}, {"1.9.0.0", "2.0.0.0"},   {"1.0.0", "1.0.0.0"},
        {"", "0.0.0.0"},         {"1.x.0.0", "1.0.0.0"},   {"1.0.0.0", "1.0.0.99999999999"},
        {"1.-1.0.0", "1.0.0.0"}, {"1.0.0.0.0", "0.0.0.0"},
    };
    for (const auto& [older, newer] : cases) {
        EXPECT_TRUE(compareVersions(older, newer) < 0) << older << " " << newer;
        EXPECT_TRUE(compareVersions(newer, older) > 0) << older << " " << newer;
    }
    // Leading zeros don't count, and the same unreadable text twice is equal.
    EXPECT_TRUE(compareVersions("1.02.0.0", "1.2.0.0") == 0);
    EXPECT_TRUE(compareVersions("dev", "dev") == 0);
}

TEST(RegionListTest, ReadsWhatItCan) {
    for (const char* broken : {"", "{}", "[]", "<html>", R"({"root":{}})", R"({"root":5})"})
        EXPECT_FALSE(readRegionList(broken)) << broken;
    // The country 7 is dropped, while the one whose id is an array stays, which makes two. Of the
    // four regions in the first, "x", 9 and {} yield no number above 0, so just 3 remains.
    const auto countries = readRegionList(
        R"({"root":[7,{"id":1,"name":"KV_CHINA","list":[{"id":3.0,"default":true},{"id":"x"},9,{}]},{"id":[]}]})");
    ASSERT_TRUE(countries);
    ASSERT_EQ(countries->size(), 2u);
    ASSERT_EQ(countries->front().list.size(), 1u);
    EXPECT_EQ(countries->front().list[0].id, 3);
    EXPECT_TRUE(countries->front().list[0].isDefault);
}

TEST(SelfUpdateFilesTest, DamagedOnesHarmNobody) {
    const host::LogCapture log;
    host::fuzz({"verlua:1.0.0.5\nvercpp:1.0.0.0\nicons:0123abcd:5:icons.zip\nsignature:00ff\n"},
               [](const std::string& text) {
                   load_version_file(text);
                   compareVersions(text, "1.0.0.0");
                   // Whatever the text, a key that isn't one must not confirm it. For the other
                   // two readers it is enough that they return.
                   EXPECT_FALSE(readSignedVersionFile(text, "no key"));
               });
    host::fuzz({R"({"root":[{"id":1,"name":"a","icon":"b","list":[{"id":3,"default":true}]}]})"},
               [](const std::string& text) { readRegionList(text); });
}

struct SelfUpdateTest : NetTest {
    using Files = std::map<std::string, std::string>;

    SelfUpdateTest() {
        host::settings().downloadUrl = "http://127.0.0.1:" + updateServer.port + "/";
        const std::string package = folders.writable + "/package/";
        std::filesystem::create_directory(package);
        std::filesystem::copy("assets/update-key.pem", package);
        // The package already has old.zip with the content "same", so an equal pack on the server
        // needn't be fetched.
        std::ofstream(package + "version.txt")
            << "verlua:1.0.0.5\nvercpp:1.0.0.0\nold:" + host::md5("same") + ":4:old.zip\n";
        host::openFolders(package, folders.writable);
    }

    // Packs by their file names.
    void publish(const std::string& versions, const Files& packs = {}) {
        std::string text = versions;
        for (const auto& [name, content] : packs) {
            // The third field is 1 whatever the length of the content.
            text += name.substr(0, name.find('.')) + ":" + host::md5(content) + ":1:" + name + "\n";
            files["1.0.0.6/" + name] = content;
        }
        const std::string key = *host::readFile(std::filesystem::absolute("server/test-key.pem"));
        // The signature covers the text before it, so it has to be added last.
        files["version.txt"] = text + "signature:" + host::toHex(host::sign(text, key)) + "\n";
    }
    // What the player is told, with the number of packs that came in, and how it ended.
    std::string run() {
        said.clear();
        std::optional<SelfUpdate::End> result;
        update.start([&](SelfUpdate::End end) { result = end; });
        EXPECT_TRUE(pilot.until([&] { return result.has_value(); }, 60));
        // In the order of SelfUpdate::End, whose value is the index.
        const char* ends[] = {"done", "failed", "no room", "too old"};
        return said + ends[static_cast<int>(result.value_or(SelfUpdate::End::Failed))];
    }

    // Stands before the server that reads it, as update stands before its subscriptions, because
    // members are built in this order and destroyed in reverse.
    Files files;
    host::TestServer updateServer{[this](host::TestServer::Client& client) {
        // The second word of "GET /version.txt HTTP/1.1", without its slash, is the key in files.
        const auto file = files.find(words(client.readHead())[1].substr(1));
        const std::string body = file == files.end() ? "" : file->second;
        client.send("HTTP/1.1 " + std::string(file == files.end() ? "404 No" : "200 OK") +
                    "\r\nContent-Length: " + std::to_string(body.size()) + "\r\nConnection: close\r\n\r\n" +
                    body);
    }};
    SelfUpdate update;
    std::string said;
    Subscription status = update.status.subscribe([this](std::string_view words) {
        if (words != "updateSuc") said += std::string(words) + " ";
    });
    Subscription progress = update.progress.subscribe([this](const SelfUpdate::Progress& now) {
        // Writes down the announcement of a pack but not its growing bytes, which would make the
        // line depend on how the data arrives.
        if (now.bytes == 0) said += std::to_string(now.pack) + "/" + std::to_string(now.packs) + " ";
    });
};

TEST_F(SelfUpdateTest, FetchesWhatIsNewOnce) {
    const std::string icons = host::makeZip({{"icon/bread.txt", "new"}}),
                      texts = host::makeZip({{"locales/en/test.txt", "KV_TEST\tBread"}});
    // Two of the four are to be fetched: old.zip equals the packaged one, and sound.zip is left
    // for later.
    publish("verlua:1.0.0.6\nvercpp:1.0.0.0\n",
            {{"icons.zip", icons}, {"texts.zip", texts}, {"old.zip", "same"}, {"sound.zip", "later"}});
    files["region_list.txt"] = R"({"root":[{"id":1,"list":[]}]})";
    files["1.0.0.6/texts.zip"] = "damaged on its way";
    EXPECT_EQ(run(), "loading 1/2 2/2 downloadFail failed");
    // icons.zip came in whole, but nothing is mounted until the last pack is right.
    EXPECT_FALSE(host::fileExists("icon/bread.txt"));

    files["1.0.0.6/texts.zip"] = texts;
    // One pack instead of two, since icons.zip was kept from the failed run.
    EXPECT_EQ(run(), "loading 1/1 loadRegion inGame done");
    EXPECT_EQ(host::readFile("icon/bread.txt"), "new");
    EXPECT_EQ(IODefines->scriptVersion, "1.0.0.6");
    EXPECT_EQ(update.regions()->size(), 1u);

    EXPECT_EQ(run(), "loading loadRegion inGame done");

    for (const auto& [file, told] : {std::pair{"icons.zip", "loading 1/1 downloadFail no room"},
                                     {"versionS.txt", "loading downloadFail no room"}}) {
        const std::string here = folders.writable + "/" + host::downloads + file;
        std::filesystem::remove(here);
        // A directory under the file's name keeps the download from being stored, which must end
        // as lack of room and not as a failed connection.
        std::filesystem::create_directory(here);  // as on a full disk
        EXPECT_EQ(run(), told);
    }
}

TEST_F(SelfUpdateTest, TrustsOnlyTheSignedFile) {
    const struct {
        const char *versions, *changed, *told;
    } cases[] = {
        {"verlua:1.0.0.5\nvercpp:1.0.0.0\n", nullptr, "loading loadRegion inGame done"},
        {"verlua:1.0.0.4\nvercpp:1.0.0.0\nnew:1:1:new.zip\n", nullptr, "loading loadRegion inGame done"},
        {"verlua:1.0.0.6\nvercpp:1.0.1.0\n", nullptr, "loading downloadnew too old"},
        {"verlua:1.0.0.6\nvercpp:1.0.0.0\nnew:1:1:../../new.zip\n", nullptr,
         "loading loadRegion inGame done"},
        {"verlua:1.0.0.5\nvercpp:1.0.0.0\n", "1.0.0.5", "loading linkFail failed"},
        {"verlua:1.0.0.5\nvercpp:1.0.0.0\n", "signature", "loading linkFail failed"},
    };
    for (const auto& [versions, changed, told] : cases) {
        publish(versions);
        if (changed) files["version.txt"][files["version.txt"].find(changed)] = '9';
        EXPECT_EQ(run(), told) << versions;
    }
    files.clear();
    EXPECT_EQ(run(), "loading linkFail failed");
}

// The files here come from somebody who isn't the publisher.
TEST_F(SelfUpdateTest, DownloadedFilesDontDecideWhatIsDownloaded) {
    const std::string pack = host::makeZip({{"update-key.pem", "another key"}});
    for (const std::string& folder : {std::string(), host::downloads}) {
        ASSERT_TRUE(host::writeFile(folder + "update-key.pem", "another key"));
        ASSERT_TRUE(host::writeFile(folder + "version.txt", "verlua:9.0.0.0\nvercpp:9.0.0.0\n"));
    }
    publish("verlua:1.0.0.6\nvercpp:1.0.0.0\n", {{"key.zip", pack}});
    EXPECT_EQ(run(), "loading 1/1 loadRegion inGame done");
    // By now the pack with its own update-key.pem is mounted, and the signature must still be
    // checked with the packaged key.
    EXPECT_EQ(run(), "loading loadRegion inGame done") << "with the pack's own key at hand";
    EXPECT_EQ(IODefines->scriptVersion, "1.0.0.6");
}

}  // namespace
}  // namespace korvalt
