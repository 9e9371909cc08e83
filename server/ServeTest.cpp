/*
 * Tests serve() with real processes, because its locks and its takeover depend on how processes
 * end. Each Program forks a child that serves in the shared test folder, and the parent steers it
 * through two pipes. A test waits for the address, tells programs to end or kills them, and then
 * looks at who still answers and who is over.
 */
#include "server/Serve.h"

#include <gtest/gtest.h>
#include <signal.h>
#include <sys/resource.h>
#include <sys/wait.h>
#include <unistd.h>

#include <array>
#include <list>

#include "host/testing/TestFolders.h"
#include "server/testing/Client.h"
#include "server/testing/PlainSocket.h"

namespace korvalt::server {
namespace {

// One of the programs that want a server, until it is told to end.
class Program {
public:
    // `handles` limits how many files it may open; 0 is no limit.
    explicit Program(rlim_t handles = 0) {
        // The pipes must exist before the fork, so that both processes have them.
        for (auto& ends : {&told_, &ending_}) EXPECT_EQ(pipe(ends->data()), 0);
        process_ = fork();
        if (process_ != 0) {
            char letter;
            // With this end closed, the loop below stops if the child dies before it has told an
            // address.
            close(told_[1]);
            while (read(told_[0], &letter, 1) == 1 && letter != '\n') address += letter;
            return;
        }
        const rlimit few{handles, handles};
        if (handles > 0) {
            EXPECT_EQ(setrlimit(RLIMIT_NOFILE, &few), 0);
        }
        Settings settings;
        settings.port = 0;
        // The newline tells the parent that the address is complete, as the pipe itself stays
        // open.
        serve(
            settings,
            [&](const std::string& address) {
                (void)!write(told_[1], (address + "\n").data(), address.size() + 1);
            },
            [&] {
                char end;
                (void)!read(ending_[0], &end, 1);
            });
        // The child must not return into the test, which only the parent carries on.
        _exit(0);
    }
    ~Program() {
        if (!isOver()) {
            kill();
            waitpid(process_, nullptr, 0);
        }
        for (const int end : {told_[0], ending_[0], ending_[1]}) close(end);
    }
    void end() { EXPECT_EQ(write(ending_[1], "!", 1), 1); }
    void kill() { EXPECT_EQ(::kill(process_, SIGKILL), 0); }
    // A process can be waited for successfully only once, so the result is remembered for later
    // calls.
    bool isOver() { return isOver_ = isOver_ || waitpid(process_, nullptr, WNOHANG) == process_; }

    std::string address;

private:
    std::array<int, 2> told_, ending_;
    pid_t process_;
    bool isOver_ = false;
};

TEST(ServeTest, ProgramsOnTheSameFilesShareOneServerUntilTheLastHasLeft) {
    const host::TestFolders folders;
    Program first, second;
    EXPECT_NE(first.address, "");
    EXPECT_EQ(second.address, first.address);
    first.end();
    const auto answer = [&] { return Client(first.address).ask("index.game", {{"mac", "1"}})["ret"]; };
    // The first program runs the server and has to wait for its guest, though it was told to end.
    EXPECT_FALSE(host::waitUntil([&] { return first.isOver(); }, std::chrono::seconds(1)))
        << "the second plays on";
    EXPECT_EQ(answer(), 0);
    second.end();
    EXPECT_TRUE(host::waitUntil([&] { return second.isOver(); }));
    EXPECT_TRUE(host::waitUntil([&] { return first.isOver(); }));
    Program third;
    EXPECT_NE(third.address, "");
    third.end();
    EXPECT_TRUE(host::waitUntil([&] { return third.isOver(); }));
}

TEST(ServeTest, WhoeverIsLeftTakesOverFromAServerThatIsKilled) {
    const host::TestFolders folders;
    Program first, second;
    const auto answers = [&] { return Client(second.address).fetch("version.txt") != ""; };
    first.kill();
    // It may become a guest or claim the folder before the second does. The address is the same
    // either way: the killed server left its address file, and the second still holds the guest
    // book, so a new server takes the old port.
    Program third;
    EXPECT_EQ(third.address, second.address);
    EXPECT_TRUE(host::waitUntil(answers));
    for (Program* program : {&second, &third}) program->end();
    for (Program* program : {&first, &second, &third})
        EXPECT_TRUE(host::waitUntil([&] { return program->isOver(); }));
}

TEST(ServeTest, HearsWhoeverAsksAmongManyWhoAreSilent) {
    const host::TestFolders folders;
    Program program(64);
    const std::string port = program.address.substr(program.address.rfind(':') + 1);
    std::list<PlainSocket> silent;
    // These are far more connections than the 64 files that the program may open, and the list
    // keeps them all until the test ends.
    for (int i = 0; i < 200; ++i) silent.emplace_back(std::stoi(port));
    EXPECT_EQ(Client(program.address).ask("index.game", {{"mac", "1"}}).value("ret", -1), 0);
}

}  // namespace
}  // namespace korvalt::server
