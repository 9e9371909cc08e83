/*
 * Runs actions on a headless stage, step by step, and compares the state they leave behind with
 * the expected one. The numbers rest on sixty steps to a second, so an action of 0.1 seconds fills
 * six of them. One group of tests checks where a node stands after so many steps, another what
 * happens when callbacks end or start actions in the middle of a step. The last one asks how long
 * the main loop may sleep and whether there is anything new to draw.
 */
#include "engine/Action.h"

#include <gtest/gtest.h>

#include <sstream>

#include "engine/Actions.h"
#include "engine/Node.h"
#include "engine/Stage.h"

namespace engine {
namespace {

class ActionTest : public testing::Test {
protected:
    ActionTest() { node_->setAnchor({0, 0}); }

    void steps(int count) {
        while (count-- > 0) stage_.step();
    }

    // Must stand before node_, which is made from its root and has to go first when the test ends.
    Stage stage_{{.headless = true}};
    Handle<Node> node_{stage_.root().make<Node>()};
};

// How the node differs from a new one, as a text.
std::string looks(const Node& node) {
    std::ostringstream out;
    const auto say = [&out](const char* name, Vec2 value, Vec2 habit) {
        // Steps add up in floats, so a tiny remainder counts as no difference, and what is printed
        // is rounded to hundredths.
        if ((value - habit).length() > 0.001f)
            out << name << ' ' << std::round(value.x * 100) / 100 << ' ' << std::round(value.y * 100) / 100
                << ' ';
    };
    say("at", node.position(), {0, 0});
    say("scale", node.scale(), {1, 1});
    if (node.rotation() != 0) out << "rotation " << node.rotation() << ' ';
    if (node.flip() != 0) out << "flip " << node.flip() << ' ';
    if (node.opacity() != 255) out << "opacity " << node.opacity() << ' ';
    return out.str();
}

// Takes a function instead of an action because an ActionPtr can't be copied: each place in the
// vector needs an action of its own.
std::vector<ActionPtr> many(int count, ActionPtr (*make)()) {
    std::vector<ActionPtr> actions;
    while (count-- > 0) actions.push_back(make());
    return actions;
}

TEST_F(ActionTest, LeadsTheNodeWhereItSays) {
    struct Row {
        const char* what;
        ActionPtr action;
        int steps;
        const char* looks;
        bool running;
    };
    // Some results worked out: the curve at one half gives x = 3/8 * 80 + 1/8 * 80 = 40 and y =
    // 6/8 * 80 = 60. Eased out, one half becomes 1 - 0.5 * 0.5 = 0.75, so 60 of 80; eased in twice
    // it becomes 0.25 and then 0.0625, so 10 of 160. Ten moves of one and a half steps end after
    // 15 steps, but would need 20 if each began on a whole step. The fade from 255 to 15 has lost
    // 220 after 11 of its 12 steps. To and fro takes 12 steps, so 603 are 50 rounds and half of a
    // way.
    Row rows[] = {
        {"half way", moveTo(1, {60, -30}), 30, "at 30 -15 ", true},
        {"on time", moveTo(0.3f, {60, -30}), 18, "at 60 -30 ", false},
        {"no time at all", moveTo(0, {60, -30}), 1, "at 60 -30 ", false},
        {"mirrored", scaleTo(0.1f, {-1, 1}), 6, "scale -1 1 ", false},
        {"moved twice", repeat(2, moveBy(0.1f, {2, 3})), 12, "at 4 6 ", false},
        {"turned", rotateBy(1, 90), 30, "rotation 45 ", true},
        {"faded", fadeOut(1), 30, "opacity 128 ", true},
        {"flipped", flipX(1), 15, "flip 90 ", true},
        {"a curve", bezierBy(1, {0, 80}, {80, 80}, {80, 0}), 30, "at 40 60 ", true},
        {"eased", eased(easeOut(2), moveTo(1, {80, 0})), 30, "at 60 0 ", true},
        {"eased twice", eased(easeIn(2), sequence(eased(easeIn(2), moveTo(1, {160, 0})))), 30, "at 10 0 ",
         true},
        {"what is left over counts",
         sequence(many(10,
                       [] {
                           return moveBy(0.025f, {1, 0});
                       })),
         15, "at 10 0 ", false},
        {"the longest decides", sequence(together(moveBy(0.1f, {5, 0}), fadeTo(0.2f, 15)), rotateBy(0, 3)),
         11, "at 5 0 opacity 35 ", true},
        {"and what follows is on time",
         sequence(together(moveBy(0.1f, {5, 0}), fadeTo(0.2f, 15)), rotateBy(0, 3)), 12,
         "at 5 0 rotation 3 opacity 15 ", false},
        {"to and fro", forEver(sequence(moveBy(0.1f, {30, 0}), moveBy(0.1f, {-30, 0}))), 603, "at 15 0 ",
         true},
        {"nothing", sequence(repeat(0, moveBy(1, {1, 0})), sequence({}), together({}), moveBy(0, {7, 0})), 1,
         "at 7 0 ", false},
    };
    for (Row& row : rows) {
        SCOPED_TRACE(row.what);
        // A new node for each row, since the expected texts count from an untouched one.
        Node& node = stage_.root().make<Node>();
        const int id = node.run(std::move(row.action));
        steps(row.steps);
        EXPECT_EQ(looks(node), row.looks);
        EXPECT_EQ(node.isRunning(id), row.running);
        node.remove();
    }
}

TEST_F(ActionTest, EasingsStartAndEndInPlace) {
    const Easing easings[] = {sineIn, backIn, backOut, backInOut, easeIn(3), easeOut(5)};
    for (const Easing& easing : easings) {
        SCOPED_TRACE(&easing - easings);
        EXPECT_NEAR(easing(0), 0, 0.002);
        EXPECT_NEAR(easing(1), 1, 1e-5);
        // Looks for jumps: between two neighbouring points the value may change by 0.03 at most,
        // thirty times as much as without easing.
        for (float t = 0; t < 1; t += 0.001f) EXPECT_NEAR(easing(t), easing(t + 0.001f), 0.03) << t;
    }
}

// Each callback ends the actions of its own node, in the middle of a sequence that runs beside another
// action. Neither of them may go on.
TEST_F(ActionTest, CallbacksMayEndTheirOwnNode) {
    // The callbacks hold a reference to the id, because they are made before run() returns it.
    int id = 0;
    const std::pair<const char*, std::function<void()>> ends[] = {
        {"stop", [&] { node_->stop(id); }},
        {"stop all", [&] { node_->stopActions(); }},
        {"remove", [&] { node_->remove(); }},
        {"remove the parent's children", [&] { stage_.root().removeChildren(); }},
        {"destroy at once", [&] { node_->detach().reset(); }},
    };
    for (const auto& [what, end] : ends) {
        SCOPED_TRACE(what);
        node_ = stage_.root().make<Node>();
        int later = 0;
        // The delay fills six steps. In the first five only the endless action counts, once a
        // step; in the sixth the callback ends everything before that action has its turn, so the
        // second count stays 0.
        id = node_->run(together(sequence(delay(0.1f), call(end), call([&] { ++later; })),
                                 forEver(call([&] { ++later; }))));
        steps(5);
        EXPECT_EQ(std::exchange(later, 0), 5);
        steps(5);
        EXPECT_EQ(later, 0);
        // The full 60 seconds come back only if no action is left running.
        EXPECT_EQ(stage_.actions().idle(60), 60);
    }
}

TEST_F(ActionTest, BelongsToItsNode) {
    int calls = 0;
    node_->run(forEver(call([&] { ++calls; })));
    auto owned = node_->detach();
    steps(3);
    EXPECT_EQ(calls, 3) << "without a parent, the action still runs once in each step";

    // The inner action is added while the step is under way, so in this step only the endless one
    // counts, from 3 to 4. In the next step that one counts first, as it is older, and then the
    // inner one sets 100.
    owned->run(sequence(call([&] { owned->run(call([&] { calls = 100; })); })));
    steps(1);
    EXPECT_EQ(calls, 4) << "what a callback starts begins with the next step";
    steps(1);
    EXPECT_EQ(calls, 100);

    // One count is the test's own, the other the callback's. It must be back at 1 without another
    // step.
    auto held = std::make_shared<int>();
    owned->run(sequence(delay(1), call([held] {})));
    owned->stopActions();
    EXPECT_EQ(held.use_count(), 1) << "what a callback holds is let go when it ends";
    steps(1);
    EXPECT_EQ(calls, 100);
}

TEST_F(ActionTest, LetsTheScreenRest) {
    // Gets the first picture out of the way, so that the later results of draw() tell of changes
    // made since.
    stage_.draw();
    EXPECT_EQ(stage_.actions().idle(60), 60);

    node_->run(sequence(delay(2), moveBy(0.1f, {10, 0})));
    steps(60);
    EXPECT_NEAR(stage_.actions().idle(60), 1, 0.001) << "during a delay the main loop can sleep";
    EXPECT_FALSE(stage_.draw());
    // 121 steps in all: the delay of 120 is over and the movement has begun.
    steps(61);
    EXPECT_EQ(stage_.actions().idle(60), Scheduler::step) << "a movement needs every step";
    EXPECT_TRUE(stage_.draw());

    node_->setVisible(false);
    // Hiding the node changes the picture too, so that is drawn before the turning is tested.
    stage_.draw();
    node_->run(forEver(rotateBy(1, 360)));
    steps(1);
    EXPECT_FALSE(stage_.draw()) << "nobody sees it turn";
    node_->setVisible(true);
    node_->stopActions();
    // This action needs every step and yet sets the position that the node already has, which must
    // not cause a new picture.
    node_->run(forEver(moveTo(1, node_->position())));
    stage_.draw();
    steps(1);
    EXPECT_FALSE(stage_.draw()) << "it stays where it is";
}

}  // namespace
}  // namespace engine
