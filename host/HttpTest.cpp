/*
 * Checks requests and downloads against a server in the same process, which chooses its behaviour
 * by the path asked for. The server answers on a thread of its own, while callbacks and
 * expectations belong to the test's thread. Two helpers start a request and wait for its outcome;
 * tests about subscriptions hold these themselves. Limits are lowered where a failure would
 * otherwise take long or need much data.
 */
#include "host/Http.h"

#include <gmock/gmock.h>
#include <sys/resource.h>

#include <atomic>
#include <csignal>
#include <optional>
#include <thread>

#include "host/Files.h"
#include "host/testing/LogCapture.h"
#include "host/testing/TestFolders.h"
#include "host/testing/TestServer.h"
#include "host/testing/Wait.h"

namespace host {

using testing::_;
using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::Not;

class HttpTest : public testing::Test {
protected:
    // The limits are global, so a lowered one would reach the next test.
    ~HttpTest() override { httpLimits = {}; }

    // The answer to one request, or "nothing" when none came.
    std::string ask(const std::string& address, const Query& query = {}) {
        // A failed request answers "", so this word tells a callback that hasn't come from one
        // that has.
        std::string result = "nothing";
        const Subscription request =
            httpGet(address, query, [&](const std::string& answer) { result = answer; });
        waitUntil([&] { return result != "nothing"; });
        return result;
    }

    Fetched fetch(const std::string& address, const std::string& name = "pack.zip") {
        std::optional<Fetched> result;
        const Subscription request = download(address, name, [&](Fetched how) { result = how; });
        // A refused download gives an empty subscription and no callback, so waiting for one would
        // be in vain.
        EXPECT_TRUE(request && waitUntil([&] { return result.has_value(); }));
        return result.value_or(Fetched::NoAnswer);
    }

    static std::string answer(const std::string& body) {
        return "HTTP/1.1 200 OK\r\nContent-Length: " + std::to_string(body.size()) + "\r\n\r\n" + body;
    }

    TestFolders folders{"."};
    // Declared before the server, whose function uses it, and so destroyed after it.
    std::atomic<int> served = 0;
    // Answers by path; some paths misbehave.
    TestServer server{[this](TestServer::Client& client) {
        const std::string head = client.readHead();
        // The part between the method and the version. In "GET /echo HTTP/1.1" the text " HTTP/"
        // starts at 9, which leaves 5 characters from position 4: "/echo".
        const std::string target = head.substr(4, head.find(" HTTP/") - 4);
        const std::string path = target.substr(0, target.find('?'));
        ++served;
        // Sends back the target with its query, so a test sees what was encoded.
        if (path.starts_with("/echo")) client.send(answer(target));
        if (path == "/missing") client.send("HTTP/1.1 404 Not Found\r\nContent-Length: 4\r\n\r\nnone");
        if (path == "/moved")
            client.send("HTTP/1.1 302 Found\r\nLocation: /echo\r\nContent-Length: 4\r\n\r\nthere");
        if (path == "/outside")
            client.send("HTTP/1.1 302 Found\r\nLocation: file:///etc/hostname\r\nContent-Length: 0\r\n\r\n");
        if (path == "/large") client.send(answer(std::string(100'000, 'x')));
        // Promises 100 bytes and sends 9.
        if (path == "/cut") client.send("HTTP/1.1 200 OK\r\nContent-Length: 100\r\n\r\nonly this");
        if (path == "/stalls") client.send("HTTP/1.1 200 OK\r\nContent-Length: 100\r\n\r\n");
        // Both keep the connection open: one after the head of an answer, the other without a
        // word.
        if (path == "/stalls" || path == "/silent") client.waitForHangUp();
    }};
    const std::string url = "http://127.0.0.1:" + server.port;
};

TEST_F(HttpTest, EncodesValuesAndAnswersOnce) {
    // The last character of the first value is three bytes in UTF-8, and each is escaped. A
    // repeated name and an empty value are both kept.
    EXPECT_EQ(ask(url + "/echo", {{"roleName", "a b&c=d+%/?#城"}, {"device", "linux-1_2.3"}, {"device", ""}}),
              "/echo?roleName=a%20b%26c%3Dd%2B%25%2F%3F%23%E5%9F%8E&device=linux-1_2.3&device=");
    EXPECT_EQ(ask(url + "/echo?a=1", {{"b", "2"}}), "/echo?a=1&b=2");
}

TEST_F(HttpTest, AFailedRequestGivesAnEmptyAnswerAndKeepsItsQueryToItself) {
    // Short enough for "/silent", while the next limit is half of what "/large" sends.
    httpLimits.answerMilliseconds = 200;
    httpLimits.answerBytes = 50'000;
    LogCapture log;
    const std::vector<std::string> addresses = {
        url + "/missing", url + "/moved",        url + "/large",         url + "/cut",
        url + "/silent",  "http://127.0.0.1:1/", "file:///etc/hostname", "no address"};
    for (const std::string& address : addresses) EXPECT_EQ(ask(address, {{"pwd", "secret"}}), "") << address;
    // One line for each address, in order. The last three fail in curl before any answer, and
    // their wording is left open.
    EXPECT_THAT(log.lines,
                ElementsAre(HasSubstr("/missing: status 404"), HasSubstr("status 302"),
                            HasSubstr("too large"), HasSubstr("partial"), HasSubstr("imeout"), _, _, _));
    EXPECT_THAT(log.lines, Not(Contains(HasSubstr("secret"))));
}

TEST_F(HttpTest, RefusesACertificateThatNobodyVouchesFor) {
    TestServer server([](TestServer::Client& client) { client.send(answer("trust me")); }, true);
    LogCapture log;
    EXPECT_EQ(ask("https://localhost:" + server.port + "/"), "");
    // Downloads set their own options, so they are tried as well as plain requests.
    EXPECT_EQ(fetch("https://localhost:" + server.port + "/"), Fetched::NoAnswer);
    EXPECT_THAT(log.lines, ElementsAre(HasSubstr("certificate"), HasSubstr("certificate")));
}

TEST_F(HttpTest, LettingGoEndsTheCallbacks) {
    int answers = 0;
    {
        // Dropped at the closing brace, after the server has seen the request. An answer that
        // arrives later must find no callback.
        const Subscription one = httpGet(url + "/echo", {}, [&](const std::string&) { ++answers; });
        while (served == 0) std::this_thread::yield();  // its answer may be under way
    }
    Subscription self;
    self = httpGet(url + "/echo", {}, [&](const std::string&) {
        // The subscription ends inside its own callback, which must still be able to go on to the
        // next line.
        self.reset();
        ++answers;
    });
    // Without keepForever() the returned subscription would end with this statement.
    httpGet(url + "/echo", {}, [&](const std::string&) { answers += 10; }).keepForever();
    // 1 from the second request and 10 from the third; the first adds nothing.
    EXPECT_TRUE(waitUntil([&] { return answers == 11; }));
}

TEST_F(HttpTest, DownloadsReplaceTheOldFileOnlyWhenWhole) {
    const std::string file = downloads + "pack.zip";
    // A download follows the redirect that a plain request reports as a failure, so the file holds
    // the answer of "/echo".
    EXPECT_EQ(fetch(url + "/moved"), Fetched::Whole);
    EXPECT_EQ(readFile(file), "/echo");

    LogCapture log;
    // For "/stalls", which sends no byte of its body; the next limit is for "/large".
    httpLimits.stalledSeconds = 1;
    httpLimits.downloadBytes = 50'000;
    for (const char* path : {"/missing", "/cut", "/stalls", "/large", "/outside"})
        EXPECT_EQ(fetch(url + path), Fetched::NoAnswer) << path;
    httpLimits = {};
    // Only the limit for texts is low now, so "/large" fails as a text here but succeeds as a
    // download below.
    httpLimits.textBytes = 50'000;
    std::optional<Fetched> text;
    const Subscription large = downloadText(url + "/large", "pack.zip", [&](Fetched how) { text = how; });
    // The name is taken as soon as downloadText() returns, so this is refused however fast the
    // network is.
    EXPECT_FALSE(download(url + "/echo", "pack.zip", [](Fetched) {})) << "already being fetched";
    EXPECT_TRUE(waitUntil([&] { return text == Fetched::NoAnswer; }));
    EXPECT_EQ(readFile(file), "/echo");

    // Given up halfway: nothing is left over and the name is free again.
    {
        // Ends at the brace. The next download of the same name must not be refused or meet the
        // old file.
        const Subscription fetch = download(url + "/stalls", "pack.zip", [](Fetched) {});
    }
    bool done = false;
    std::int64_t bytes = 0, total = 0;
    const Subscription fetch = download(
        url + "/large", "pack.zip", [&](Fetched how) { done = how == Fetched::Whole; },
        [&](std::int64_t now, std::int64_t all) {
            EXPECT_GE(now, bytes);
            bytes = now;
            total = all;
        });
    EXPECT_TRUE(waitUntil([&] { return done; }));
    // The last progress report comes before the end is told, so both counts are complete by now.
    EXPECT_EQ(bytes, 100'000);
    EXPECT_EQ(total, 100'000);
    EXPECT_EQ(readFile(file)->size(), 100'000u);
    // The folder is named without its final slash. Nothing but the finished file may lie there, so
    // the failed attempts have left no partial files.
    EXPECT_THAT(listFolder(downloads.substr(0, downloads.size() - 1)), ElementsAre("pack.zip"));
}

TEST_F(HttpTest, DownloadsStayInTheirFolderAndSayWhenThereIsNoRoom) {
    LogCapture log;
    // A way up, an absolute path, a detour that leaves the folder, and no name at all.
    for (const char* name : {"../pack.zip", "/tmp/pack.zip", "a/../../b", ""})
        EXPECT_FALSE(download(url + "/echo", name, [](Fetched) {})) << name;
    EXPECT_EQ(fetch(url + "/echo", "lantern/back.png"), Fetched::Whole);
    EXPECT_EQ(readFile(downloads + "lantern/back.png"), "/echo");

    // The download before this one has made "lantern" a folder, which a file can't replace.
    EXPECT_EQ(fetch(url + "/echo", "lantern"), Fetched::CantBeKept) << "a folder stands there";
    // A full disk: the system refuses to let a file grow further.
    const auto previous = std::signal(SIGXFSZ, SIG_IGN);
    rlimit before;
    getrlimit(RLIMIT_FSIZE, &before);
    // Only the soft limit drops. The hard one stays, or the old value couldn't be restored.
    const rlimit small{4096, before.rlim_max};
    setrlimit(RLIMIT_FSIZE, &small);
    EXPECT_EQ(fetch(url + "/large"), Fetched::CantBeKept);
    // Restored before the signal, so that no write can meet the low limit with the default action
    // in force.
    setrlimit(RLIMIT_FSIZE, &before);
    std::signal(SIGXFSZ, previous);
}

}  // namespace host
