/*
 * Checks how raw events from InputFeed become the state that Input shows for one frame: touches,
 * buttons, keystrokes and text, and how Screen scales positions. Events are queued first and take
 * effect when Next() runs a frame, which also writes the touches out as text to compare. The queue
 * and the screen size are static, so the destructor restores both.
 */
#include "engine/core/application.h"
#include "engine/core/frame.h"
#include "engine/input/input.h"
#include "engine/input/inputfeed.h"
#include "engine/input/screen.h"

#include <gtest/gtest.h>

namespace engine
{
namespace
{

class InputTest : public testing::Test
{
protected:
    ~InputTest() override
    {
        InputFeed::Reset();
        Screen::Resize(1920, 1080);
    }

    /// Runs a frame and gives its touches: "0 began 10,20".
    static std::string Next()
    {
        // Indexed by the phase, so the order must be that of its enumerators.
        static constexpr const char* PHASES[] = {"began", "moved", "rests", "ended", "cancelled"};
        Frame::Run(0.02);
        std::ostringstream text;
        for (const Touch& touch : Input::Touches())
            text << (text.tellp() ? "; " : "") << touch.index << ' ' << PHASES[static_cast<int>(touch.phase)] << ' '
                 << touch.position.x << ',' << touch.position.y;
        return text.str();
    }
};

TEST_F(InputTest, AFingerKeepsTheLowestIndexThatWasFree)
{
    // Indices go by arrival, not by the finger's id: 70 gets 0 and 50 gets 1.
    InputFeed::FingerDown(70, {1, 1});
    InputFeed::FingerDown(50, {2, 2});
    EXPECT_EQ(Next(), "0 began 1,1; 1 began 2,2");
    InputFeed::FingerUp(70);
    InputFeed::FingerMove(50, {3, 2});
    // Moves within one frame are merged: from 2,2 to 5,6 gives the movement 3,4.
    InputFeed::FingerMove(50, {5, 6});
    EXPECT_EQ(Next(), "0 ended 1,1; 1 moved 5,6");
    EXPECT_EQ(Input::Touches()[1].movement, vec2(3, 4));
    // The finger that ended is still listed in this frame but no longer counts as down. Its index
    // is free from the next frame on.
    EXPECT_EQ(Input::FingersDown(), 1);
    InputFeed::FingerDown(9, {7, 7});
    EXPECT_EQ(Next(), "0 began 7,7; 1 rests 5,6");
}

TEST_F(InputTest, ClicksBetweenTwoFramesAreShownOneAfterTheOther)
{
    // Feeds two whole clicks before any frame. Each press and each release gets a frame of its
    // own, with the position it had, so four frames follow.
    for (const float x : {10.0f, 30.0f})
    {
        InputFeed::PointerMove({x, 0});
        InputFeed::Button(Input::PRIMARY, true);
        InputFeed::PointerMove({x + 5, 0});
        InputFeed::Button(Input::PRIMARY, false);
    }
    EXPECT_EQ(Next(), "0 began 10,0");
    EXPECT_TRUE(Input::ButtonWentDown(Input::PRIMARY));
    EXPECT_EQ(Next(), "0 ended 15,0");
    EXPECT_TRUE(Input::ButtonWentUp(Input::PRIMARY));
    // Five pixels, from 10 to 15, at a tenth each.
    EXPECT_FLOAT_EQ(Input::Axis("Mouse X"), 0.5f);
    EXPECT_EQ(Next(), "0 began 30,0");
    EXPECT_EQ(Next(), "0 ended 35,0");
    EXPECT_EQ(Next(), "");
}

TEST_F(InputTest, LostFocusAndAPauseEndEverything)
{
    InputFeed::FingerDown(0, {1, 1});
    InputFeed::KeyDown(Key('w'));
    Next();
    Application::Focus(false);
    EXPECT_EQ(Next(), "0 cancelled 1,1");
    EXPECT_FALSE(Input::IsKeyHeld(Key('w')));
    // A cancelled finger stays unknown until it goes down again.
    InputFeed::FingerMove(0, {2, 2});
    EXPECT_EQ(Next(), "");

    InputFeed::FingerDown(0, {3, 3});
    Next();
    Application::Pause(true);
    // A frame begun during the pause must not use up the cancellation; it is shown after the
    // return.
    Input::BeginFrame(); // nobody would see the end now
    Application::Pause(false);
    EXPECT_EQ(Next(), "0 cancelled 3,3");

    InputFeed::FingerDown(0, {3, 3});
    Next();
    // The move and the lift were queued but not yet shown when the focus went, so the touch is
    // cancelled at 3,3, where it was last seen.
    InputFeed::FingerMove(0, {3, 90});
    InputFeed::FingerUp(0);
    Application::Focus(false);
    EXPECT_EQ(Next(), "0 cancelled 3,3") << "it has left the game by a swipe, and tapped nothing";
    EXPECT_EQ(Next(), "");
}

TEST_F(InputTest, KeysAndTextKeepTheirOrderAndLastOneFrame)
{
    InputFeed::Text("a");
    InputFeed::KeyDown(Key::Backspace);
    InputFeed::KeyDown(Key::Backspace);
    InputFeed::KeyUp(Key::Backspace);
    InputFeed::Text("中");
    InputFeed::KeyDown(Key(100000));
    Next();
    // Two texts and three key presses; the KeyUp is no keystroke.
    ASSERT_EQ(Input::Keystrokes().size(), 5u);
    EXPECT_EQ(Input::Keystrokes()[2].key, Key::Backspace);
    EXPECT_EQ(Input::Keystrokes()[3].text, "中");
    EXPECT_TRUE(Input::KeyWentDown(Key::Backspace) && Input::KeyWentUp(Key::Backspace));
    // Down and up in the same frame leave the key not held. Keys outside the range are never held,
    // and asking for them is allowed.
    EXPECT_FALSE(Input::IsKeyHeld(Key::Backspace) || Input::IsKeyHeld(Key(100000)) || Input::IsKeyHeld(Key(-1)));
    Next();
    EXPECT_TRUE(Input::Keystrokes().empty());
    EXPECT_FALSE(Input::KeyWentUp(Key::Backspace));
}

TEST_F(InputTest, ALowerResolutionScalesTouchesAndFollowsTheWindow)
{
    Screen::SetResolution(1333, 750);
    // The new resolution takes effect with the next frame, not at once.
    EXPECT_EQ(Screen::Width(), 1920);
    InputFeed::FingerDown(0, {960, 540});
    // 960 * 1333 / 1920 = 666.5 and 540 * 750 / 1080 = 375.
    EXPECT_EQ(Next(), "0 began 666.5,375");
    EXPECT_EQ(Screen::Size(), vec2(1333, 750));

    Screen::panel.height = 2160;
    Screen::panel.width = 0;
    Next();
    // The scale stays 750 / 1080, so 2160 becomes 1500; a width of 0 is raised to 1.
    EXPECT_EQ(Screen::Size(), vec2(1, 1500));
}

} // namespace
} // namespace engine
