#include "host/Files.h"

#include <gmock/gmock.h>
#include <sys/resource.h>
#include <sys/wait.h>
#include <unistd.h>

#include <csignal>
#include <filesystem>
#include <fstream>

#include "host/testing/LogCapture.h"
#include "host/testing/TestFolders.h"
#include "host/testing/Zip.h"

namespace host {

using testing::Contains;
using testing::ElementsAre;
using testing::Not;
using testing::Optional;

class FilesTest : public testing::Test {
protected:
    FilesTest() {
        std::filesystem::create_directories(packaged + "config");
        std::ofstream(packaged + "config/Castle.txt") << "packaged";
        std::ofstream(packaged + "config/Farm.txt") << "farm";
        openFolders(packaged, folders.writable + "/home");
    }

    void pack(const std::string& name, const std::vector<ZipEntry>& entries) {
        ASSERT_TRUE(writeFile(name, makeZip(entries)));
    }

    TestFolders folders{"."};
    const std::string packaged = folders.writable + "/packaged/";
};

TEST_F(FilesTest, PacksTakeThePlaceOfPackagedFiles) {
    pack("first.zip", {{"config/Castle.txt", "first"}, {"config/New.txt", "new"}});
    pack("second.zip", {{"config/Castle.txt", "second"}});
    EXPECT_THAT(readFile("config/Castle.txt"), Optional(std::string("packaged")));
    EXPECT_TRUE(mountPack("tables", "first.zip"));
    EXPECT_THAT(readFile("config/Castle.txt"), Optional(std::string("first")));
    EXPECT_THAT(readFile("config/Farm.txt"), Optional(std::string("farm")));
    EXPECT_THAT(listFolder("config"), ElementsAre("Castle.txt", "Farm.txt", "New.txt"));

    EXPECT_TRUE(mountPack("tables", "second.zip"));  // the same key: the first pack is gone
    EXPECT_THAT(readFile("config/Castle.txt"), Optional(std::string("second")));
    EXPECT_FALSE(fileExists("config/New.txt"));

    pack("second.zip", {{"config/Castle.txt", "third, longer"}});  // downloaded anew under the same name
    EXPECT_TRUE(mountPack("tables", "second.zip"));
    EXPECT_THAT(readFile("config/Castle.txt"), Optional(std::string("third, longer")));
}

TEST_F(FilesTest, PacksDontHideOwnAndPackagedFiles) {
    pack("pack.zip", {{"config/Castle.txt", "a pack's"}, {"accounts", "a pack's"}});
    EXPECT_TRUE(mountPack("any", "pack.zip"));
    EXPECT_EQ(readOwnFile("accounts"), std::nullopt);
    EXPECT_EQ(readFile(fullPath("config/Castle.txt")), "packaged");
    ASSERT_TRUE(writeFile("config/Castle.txt", "the client's own"));
    EXPECT_EQ(readFile(fullPath("config/Castle.txt")), "the client's own");
    EXPECT_EQ(readPackagedFile("config/Castle.txt"), "packaged");
    EXPECT_EQ(readOwnFile("config/Castle.txt"), "the client's own");
    for (const char* path : {"../packaged/config/Castle.txt", "config/../config/Castle.txt", ""}) {
        EXPECT_EQ(readPackagedFile(path), std::nullopt) << path;
        EXPECT_EQ(readOwnFile(path), std::nullopt) << path;
    }
}

TEST_F(FilesTest, OneProcessAtATimeHasTheFolder) {
    int pipes[2];
    ASSERT_EQ(pipe(pipes), 0);
    const pid_t other = fork();
    if (other == 0) {
        const char claimed = claimWritableFolder() ? 'y' : 'n';
        (void)!write(pipes[1], &claimed, 1);
        while (true) pause();
    }
    char claimed = 0;
    ASSERT_EQ(read(pipes[0], &claimed, 1), 1);
    EXPECT_EQ(claimed, 'y');
    EXPECT_FALSE(claimWritableFolder());
    kill(other, SIGKILL);
    waitpid(other, nullptr, 0);
    for (int i = 0; i < 2; ++i) EXPECT_TRUE(claimWritableFolder()) << "a process may claim it again";

    const pid_t late = fork();
    if (late == 0) _exit(claimWritableFolder());
    int status = -1;
    waitpid(late, &status, 0);
    EXPECT_EQ(status, 0);
    for (const int end : pipes) close(end);
}

TEST_F(FilesTest, HostilePacksReachNothingOutside) {
    std::ofstream(folders.writable + "/secret") << "secret";
    pack("hostile.zip", {{"../secret", "up"},
                         {"/etc/absolute", "absolute"},
                         {"config/../../secret", "up again"},
                         {"link", "/etc/passwd", ZipEntry::Link},
                         {"config/Castle.txt", "../../secret", ZipEntry::Link},
                         {"good", "good"}});
    mountPack("hostile", "hostile.zip");
    for (const char* path : {"../secret", "config/../../secret", "link", "./good", "", "config"}) {
        EXPECT_EQ(readFile(path), std::nullopt) << path;
    }
    EXPECT_THAT(readFile("config/Castle.txt"), Optional(std::string("packaged")));
    EXPECT_THAT(readFile("good"), Optional(std::string("good")));

    LogCapture log;
    ASSERT_TRUE(writeFile("broken.zip", "PK, but no zip"));
    EXPECT_FALSE(mountPack("broken", "broken.zip"));
    EXPECT_FALSE(mountPack("outside", "../packaged"));
    EXPECT_FALSE(mountPack("missing", "missing.zip"));
    EXPECT_EQ(log.lines.size(), 3u);
}

TEST_F(FilesTest, NamesFromOutside) {
    for (const char* name : {"version.txt", "..hidden", "a b", "城.png"})
        EXPECT_TRUE(isPlainName(name)) << name;
    for (const char* name : {"", ".", "..", "a/b", "/a", "a\\b", "C:a", "a\nb"}) {
        EXPECT_FALSE(isPlainName(name)) << name;
    }
    EXPECT_FALSE(isPlainName(std::string_view("a\0b", 3)));
    for (const char* path : {"a", "a/b.txt", "a/..b/c"}) EXPECT_TRUE(isPathInside(path)) << path;
    for (const char* path : {"", "/a", "a/", "a//b", "../a", "a/../b", "a/..", "./a"}) {
        EXPECT_FALSE(isPathInside(path)) << path;
    }
}

TEST_F(FilesTest, WritesWholeFilesOrNone) {
    EXPECT_TRUE(writeFile("caches/mail", "old"));
    EXPECT_TRUE(writeFile(writableFolder() + "caches/mail", std::string(100'000, 'x')));
    EXPECT_EQ(readFile("caches/mail")->size(), 100'000u);

    // A full disk: the system refuses to let a file grow further.
    LogCapture log;
    const auto previous = std::signal(SIGXFSZ, SIG_IGN);
    rlimit before;
    getrlimit(RLIMIT_FSIZE, &before);
    const rlimit small{4096, before.rlim_max};
    setrlimit(RLIMIT_FSIZE, &small);
    EXPECT_FALSE(writeFile("caches/mail", std::string(100'000, 'y')));
    setrlimit(RLIMIT_FSIZE, &before);
    std::signal(SIGXFSZ, previous);
    EXPECT_EQ(readFile("caches/mail"), std::string(100'000, 'x'));
    EXPECT_THAT(listFolder("caches"), ElementsAre("mail"));

    EXPECT_FALSE(writeFile("../outside", "x"));
    EXPECT_FALSE(writeFile("caches", "a folder stands there"));
    EXPECT_EQ(log.lines.size(), 3u);
}

TEST_F(FilesTest, SetsAsideWhatCantBeRead) {
    LogCapture log;
    for (const char* content : {"{broken", "{broken again"}) {
        ASSERT_TRUE(writeFile("store", content));
        setAside("store");
    }
    EXPECT_FALSE(fileExists("store"));
    EXPECT_EQ(readFile("store.unreadable1"), "{broken");
    EXPECT_EQ(readFile("store.unreadable2"), "{broken again");
    EXPECT_TRUE(removeFile("store.unreadable1"));
    EXPECT_TRUE(removeFile("store.unreadable1"));
    EXPECT_THAT(listFolder(""), ElementsAre("config", "store.unreadable2"));
}

}  // namespace host
