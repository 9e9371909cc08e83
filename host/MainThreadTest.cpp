/*
 * Checks the order, the wake-ups and the handling of exceptions for functions posted to the main
 * thread, and that a Worker finishes its jobs before it is destroyed.
 */
#include "host/MainThread.h"

#include <gmock/gmock.h>

#include <stdexcept>
#include <thread>

#include "host/Worker.h"
#include "host/testing/LogCapture.h"

namespace host {

TEST(MainThread, DoesWhatWorkersPostInOrderAndWakesOncePerBatch) {
    std::vector<int> done;
    int wakes = 0;
    setWakeUp([&] { ++wakes; });
    std::thread worker([&] {
        for (int i = 0; i < 1000; ++i) post([&, i] { done.push_back(i); });
    });
    worker.join();
    // Only the first of the 1000 posts found the list empty.
    EXPECT_EQ(wakes, 1);
    runPosted();
    ASSERT_EQ(done.size(), 1000u);
    EXPECT_TRUE(std::ranges::is_sorted(done));

    // What is posted meanwhile waits for the next frame, and a failure costs one function only.
    LogCapture log;
    post([&] { post([&] { done.clear(); }); });
    post([] { throw std::runtime_error("broken"); });
    post([&] { done.push_back(-1); });
    runPosted();
    EXPECT_EQ(done.back(), -1);
    EXPECT_EQ(log.lines.size(), 1u);
    // One for each batch so far, and one for the function posted during the second.
    EXPECT_EQ(wakes, 3);
    runPosted();
    EXPECT_TRUE(done.empty());
    // The function refers to a local variable, so it must not outlive this test.
    setWakeUp({});
}

TEST(Worker, HasDoneAllBeforeItEnds) {
    LogCapture log;
    std::vector<int> done;
    {
        Worker worker;
        worker.add([] { throw std::runtime_error("broken"); });
        for (int i = 0; i < 100; ++i) worker.add([&, i] { done.push_back(i); });
    }
    // The closing brace has waited for the jobs, so `done` can be read without a lock. The failed
    // first job stopped none of them.
    EXPECT_EQ(done.size(), 100u);
    EXPECT_TRUE(std::ranges::is_sorted(done));
    EXPECT_EQ(log.lines.size(), 1u);
    // A worker without a job must end too.
    Worker idle;
}

}  // namespace host
