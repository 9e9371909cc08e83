/*
 * Checks what a World promises beyond single rules: changes to several players succeed or fail
 * together, survive a killed process or a blocked file, and time never runs backwards. Several
 * tests make changes through attempt(), then build a second World or PlayerFiles on the same
 * folder, because only what reached the disk shows there. The tests share no state, as each makes
 * its own folder or uses none.
 */
#include "server/World.h"

#include <gtest/gtest.h>
#include <signal.h>
#include <sys/wait.h>
#include <unistd.h>

#include <chrono>
#include <thread>

#include "host/testing/LogCapture.h"
#include "host/testing/TestFolders.h"
#include "protocol/arena.pb.h"
#include "server/Lists.h"
#include "server/rules/Alliances.h"
#include "server/rules/Items.h"
#include "server/rules/Ladder.h"

namespace korvalt::server {
namespace {

constexpr int start = 1'700'000'000, item = 30001;

// Looks in players() and not with find(), which would turn a neighbour into a player. An unknown
// uid makes at() throw.
int itemsOf(const World& world, const std::string& uid) {
    return count(world.players().at(uid).prop().prop(), item);
}

TEST(WorldTest, WhatIsRefusedOrCannotBeKeptHappensToNobody) {
    const host::TestFolders folders;
    World world(start, folders.writable + "/");
    // No player has been admitted yet, so a uid on the land is that of a neighbour. The search
    // along row 50 has no end of its own and needs one to be there.
    const std::string neighbour = [&] {
        for (int x = 0;; ++x)
            if (const auto tile = world.land(1).at(x, 50); !tile.uid().empty()) return tile.uid();
    }();
    for (const char* uid : {"1", "2"}) world.admit(uid);
    // The refusal comes after all three gifts, so there are three changes to undo. The local
    // variable hides the function world(), hence server::world().
    const auto giveAll = [&](bool refuse) {
        return world.attempt([&] {
            for (const std::string& uid : {std::string("1"), std::string("2"), neighbour})
                giveItem(*server::world().find(uid), item, 1);
            require(!refuse, Refusal::Level);
        });
    };
    EXPECT_EQ(giveAll(true), Refusal::Level);
    EXPECT_EQ(itemsOf(world, "1") + itemsOf(world, "2") + itemsOf(world, neighbour), 0);
    EXPECT_EQ(giveAll(false), std::nullopt);
    EXPECT_EQ(itemsOf(World(0, folders.writable + "/"), neighbour), 1) << "after a restart";

    const host::LogCapture log;
    std::filesystem::remove(folders.writable + "/players/2.txt");
    // A folder that isn't empty can't be replaced by a file, so player 2 can't be saved. His old
    // file has to go first, or the folder couldn't be made.
    std::filesystem::create_directories(folders.writable + "/players/2.txt/in the way");
    EXPECT_EQ(giveAll(false), Refusal::Unsaved);
    // One each from the gift that succeeded; if the unsaved one had stayed, there would be 6.
    EXPECT_EQ(itemsOf(world, "1") + itemsOf(world, "2") + itemsOf(world, neighbour), 3);
    std::filesystem::remove_all(folders.writable + "/players/2.txt");
    // The file of player 1 was never blocked, yet he must not have a second item after a restart
    // either.
    EXPECT_EQ(itemsOf(World(0, folders.writable + "/"), "1"), 1);
}

TEST(WorldTest, WhatChangesTogetherIsKeptTogetherWheneverTheServerDies) {
    const host::TestFolders folders;
    const std::string folder = folders.writable + "/";
    // Each World here is a temporary, so none is open in this process when it forks.
    for (const char* uid : {"1", "2"}) World(start, folder).admit(uid);
    for (int death = 0; death < 20; ++death) {
        int begun[2];
        ASSERT_EQ(pipe(begun), 0);
        const pid_t server = fork();
        if (server == 0) {
            World world(start, folder);
            for (int payment = 0; payment < 10'000; ++payment) {
                // Both gifts and the payment belong to one change. However many were made, the
                // three counts must be equal after a restart.
                world.attempt([&] {
                    for (const char* uid : {"1", "2"}) giveItem(*world.find(uid), item, 1);
                    world.changePayments().add_paid("a receipt");
                });
                // Closing the pipe tells the parent that the first payment is saved. Nothing is
                // ever written to it.
                if (payment == 0) close(begun[1]);
            }
            // Leaves at once, so that the child doesn't go on with the parent's tests.
            _exit(0);
        }
        // While the parent held this end open, the read() below would never see the end of the
        // pipe.
        close(begun[1]);
        char nothing;
        EXPECT_EQ(read(begun[0], &nothing, 1), 0);
        close(begun[0]);
        // From 0 to 3287 microseconds, so that death comes at different points of the saving.
        std::this_thread::sleep_for(std::chrono::microseconds(death * 173));
        kill(server, SIGKILL);
        // The child must be gone before the folder is read, or it could still be writing.
        waitpid(server, nullptr, 0);
        const World world(start, folder);
        // Each round adds at least one payment: after the round with death = 3 there are 4 or
        // more.
        ASSERT_GT(world.payments().paid_size(), death);
        ASSERT_EQ(itemsOf(world, "1"), world.payments().paid_size());
        ASSERT_EQ(itemsOf(world, "2"), world.payments().paid_size());
    }
}

TEST(WorldTest, WhatTheDiskDidNotTakeIsFinishedLater) {
    const host::TestFolders folders;
    const std::string folder = folders.writable + "/", full = folder + "players/2.txt";
    std::filesystem::create_directories(full + "/in the way");
    Player players[2];
    for (int i = 0; i < 2; ++i) {
        players[i].set_uid(std::to_string(i + 1));
        players[i].set_now(start);
    }
    const host::LogCapture log;
    EXPECT_FALSE(PlayerFiles(folder).save({&players[0], &players[1]}));
    // The way is still blocked, so player 2 can't come from his own file: save() has noted him
    // elsewhere, although it returned false. Each PlayerFiles is new and remembers nothing.
    EXPECT_EQ(PlayerFiles(folder).readAll().size(), 2u);
    std::filesystem::remove_all(full);
    EXPECT_EQ(PlayerFiles(folder).readAll().size(), 2u);
    EXPECT_TRUE(host::fileExists(full));
    // The note is emptied once its players are in their files, but the file itself stays.
    EXPECT_EQ(*host::readFile(folder + "unfinished.txt"), "");
}

TEST(WorldTest, ARestartChangesNothing) {
    constexpr int yearsLater = 2'114'294'400;  // 31 December 2036
    // The second start is about 384 days below the largest int, where sums of times come close to
    // overflowing.
    for (const int begin : {start, yearsLater}) {
        const host::TestFolders folders;
        World world(begin, folders.writable + "/");
        world.admit("1");
        world.attempt([=] {
            // The first order ends after 100 seconds; the second has time 0, which means that it
            // waits for the first.
            for (const int time : {begin + 100, 0}) {
                auto& order = *server::world().find("1")->mutable_soilder()->mutable_barrack1()->add_call();
                order.set_id(1 + (time == 0));
                order.set_time(time);
                order.mutable_soilder()->set_index(10001);
                order.mutable_soilder()->set_num(50);
            }
        });
        // Must be built before world.pass(), so that it reads the state from before the 130
        // seconds and lives through them while loading.
        const World later(begin + 130, folders.writable + "/");
        const Player& player = later.players().at("1");
        ASSERT_EQ(player.soilder().barrack1().call_size(), 1) << "the second began when the first was done";
        world.pass(begin + 130);
        EXPECT_EQ(player.SerializeAsString(), world.players().at("1").SerializeAsString());
    }
}

TEST(WorldTest, AClockThatGoesBackHoldsNothingUp) {
    constexpr int month = 30 * 86'400;
    const host::TestFolders folders;
    const std::string folder = folders.writable + "/";
    // Plays for a minute, and returns when that began.
    const auto playAt = [&](int clock) {
        World world(clock, folder);
        world.admit("1");
        const int began = world.now();
        world.pass(began + 60);
        world.rest();
        return began;
    };
    EXPECT_EQ(playAt(start + month), start + month);
    // The clock is a month behind, so the world goes on from where it rested, 60 seconds after its
    // first start.
    EXPECT_EQ(playAt(start), start + month + 60);
    EXPECT_EQ(playAt(start + 3600), start + month + 60 + 3600) << "the time off counts";
    // The last game began at month + 3660 and lasted 60 seconds, which gives month + 3720.
    EXPECT_EQ(playAt(start + 1800), start + month + 120 + 3600) << "it has gone back again";
    // The clock is later than all the time that the world has known, so its lead is dropped.
    EXPECT_EQ(playAt(start + 2 * month), start + 2 * month) << "it is right again";
}

TEST(WorldTest, WhoeverHasNoFileAnyMoreIsLeftOut) {
    const host::TestFolders folders;
    const std::string folder = folders.writable + "/";
    {
        // This world must be gone before the files are removed, so that the next one knows only
        // the folder.
        World world(start, folder);
        for (const char* uid : {"1001", "1002", "1003"}) world.admit(uid);
        world.attempt([] {
            Player& owner = *server::world().find("1001");
            found(owner, "Oak");
            letIn(changeAllianceOf(owner), "1002");
            changeAllianceOf(owner).add_applicant("1003");
            fighterOf("1002");
            owner.mutable_arena()->add_rival("1002");
        });
    }
    for (const char* uid : {"1002", "1003"}) std::filesystem::remove(folder + "players/" + uid + ".txt");
    World world(start, folder);
    Player& owner = world.admit("1001");
    EXPECT_EQ(owner.alliance().selfunion().membernum(), 1);
    EXPECT_EQ(owner.alliance_applicants().apply_size(), 0);
    for (const Arena::Fighter& fighter : world.arena().fighter()) EXPECT_NE(fighter.uid(), "1002");
    world.answer(owner, pb::SceArena());
    EXPECT_EQ(owner.arena().rival_size(), 3) << "there are others";
    EXPECT_NE(owner.arena().rival(0), "1002");
}

TEST(WorldTest, CitiesThatWereFoundedBeforeTheMapFindAPlace) {
    const host::TestFolders folders;
    World world(start);
    Player& player = world.admit("1");
    Land::Tile mine;
    // Looks for a tile with a resource, where no city may stand.
    for (int x = 0; mine.res() == 0; ++x) mine = world.land(1).at(x, 50);
    player.mutable_march()->set_x(mine.x());
    player.mutable_march()->set_y(mine.y());
    // Admitting a player who exists already is what moves his city.
    world.admit("1");
    EXPECT_EQ(world.land(1).at(player.march().x(), player.march().y()).type(), pb::SseBattleField::SPACE);
}

// A message of so many fields gets a decoder of another shape, which must spare moments and ids as well.
TEST(WorldTest, ALordTravelsWithHisTimes) {
    Player player, copy;
    player.set_now(2'000'000'000);
    player.set_last_id(2'000'000'000);
    ASSERT_TRUE(copy.ParseFromString(player.SerializeAsString()));
    EXPECT_EQ(copy.DebugString(), player.DebugString());
}

}  // namespace
}  // namespace korvalt::server
