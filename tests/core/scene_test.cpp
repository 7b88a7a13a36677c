/*
 * Checks that requested scenes are loaded by later frames, in order, and what survives the change.
 * Load only notes the request; Frame::Run carries it out, one scene a frame here, and then reports
 * it through Scenes::loaded. Frame::End clears the world, so a test can count what is left.
 */
#include "engine/core/console.h"
#include "engine/core/frame.h"
#include "engine/core/scene.h"

#include <gtest/gtest.h>

using namespace engine;

namespace
{

TEST(Scenes, ReportEachLoadOnceAndKeepWhatIsMarked)
{
    std::string loaded;
    // Named, so that the same callback can be taken off the event again.
    const Callback<void(Scene&, Scenes::Mode)> note = [&](Scene& scene, Scenes::Mode) { loaded += scene.Name() + " "; };
    Scenes::loaded += note;
    for (const char* name : {"one", "two"})
        Scenes::Register(name, [name] { return std::vector{Make<Node>(name)}; });
    const Ref<Node> kept = Node::New("kept"), moved = Node::New("moved"), lost = Node::New("lost");
    kept->Keep();
    moved->Keep();
    // The mark does not help a node below an unmarked parent: it goes with that parent.
    moved->Parent(lost);
    Scenes::Load("one");
    // The part before the slash is ignored, so this loads "two"; "three" is not registered and is
    // never reported.
    Scenes::Load("Somewhere/two");
    Scenes::Load("three");
    EXPECT_EQ(loaded, "");
    Frame::Run(0.1);
    EXPECT_TRUE(Node::FindInWorld("one"));
    EXPECT_TRUE(kept);
    EXPECT_FALSE(moved);
    Frame::Run(0.1);
    Frame::Run(0.1);
    EXPECT_EQ(loaded, "one two ");
    EXPECT_FALSE(Node::FindInWorld("one"));
    Scenes::loaded -= note;
    Frame::End();
    EXPECT_EQ(Object::CountLiving<Node>(), 0);
}

/// Makes another of its kind when it goes.
struct Phoenix : Component
{
    void EachFrame() { ++flights; }
    void Destroyed()
    {
        if (comesBack)
            Node::New("phoenix")->Add<Phoenix>();
    }
    // Has to be cleared before the last End, or there would always be one more node.
    static inline bool comesBack = true;
    static inline int flights = 0;
};

TEST(Scenes, SurviveNodesThatNeverStopComingBack)
{
    Node::New("phoenix")->Add<Phoenix>();
    Scenes::Register("one", [] { return std::vector{Make<Node>("one")}; });
    Scenes::Load("one");
    Frame::Run(0.1);
    EXPECT_EQ(Scenes::Active().Name(), "one");
    EXPECT_TRUE(Node::FindInWorld("one"));
    EXPECT_TRUE(Node::FindInWorld("phoenix"));
    EXPECT_EQ(Phoenix::flights, 1);
    Frame::End();
    Frame::Run(0.1);
    // The replacement made during End lives on and flies in the next frame.
    EXPECT_EQ(Phoenix::flights, 2);
    Phoenix::comesBack = false;
    Frame::End();
    EXPECT_EQ(Object::CountLiving<Node>(), 0);
}

TEST(Scenes, AFailingOneLeavesTheGameRunning)
{
    const Console::Recording console;
    Scenes::Register("broken", []() -> std::vector<Ref<Node>> { throw std::runtime_error("no ground"); });
    Scenes::Load("broken");
    Frame::Run(0.1);
    EXPECT_EQ(console.Count("no ground"), 1);
    // The scene becomes the active one although its function threw.
    EXPECT_EQ(Scenes::Active().Name(), "broken");
    Frame::Run(0.1);
}

} // namespace
