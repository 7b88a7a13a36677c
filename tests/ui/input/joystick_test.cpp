/*
 * Puts a moving joystick and a skill's aiming stick under simulated fingers and compares what
 * their handlers report. The fixture turns each callback into a short text. Heard returns the
 * texts gathered since it was last asked, so a bare Heard() throws away what a test does not
 * check. Calls such as Down, Move and Up take places in stage units, and the reported moves are
 * scaled back to those units. The joystick's events belong to the class and not to an object, so
 * each fixture must release them when it ends.
 */
#include "ui/scriptstage.h"

#include "ui/input/joystick/uijoystick.h"
#include "ui/input/joystick/uijoystickskill.h"

namespace
{

/// A moving joystick that rests at (-500, -200) and a skill's at (500, -200). Both reach 100 units.
struct Joysticks : ScriptStage
{
    static constexpr float UNITS = 540; // for one of the world

    Joysticks()
    {
        DlgRoot::Instance().Camera2D = camera;
        DlgRoot::Instance().Enable(false); // the stage runs the loops
        stick->_center = NodeAt({-500, -200});
        stick->_button = NodeAt({-500, -200});
        stick->_beginMove = NodeAt({-490, -200});
        stick->_border = NodeAt({-400, -200});
        stick->_maxEdge = NodeAt({-350, -200});
        stick->_dynamicTouchArea3D = NodeAt({0, 0});
        stick->_dynamicTouchArea2D = NodeAt({-600, 0});
        stick->TouchMoveMinPoint = NodeAt({-5000, -5000});
        stick->TouchMoveMaxPoint = NodeAt({0, 0});
        UIJoystick::On_JoystickMoveStart += [this](float, float) { Note("start"); };
        UIJoystick::On_JoystickMove += [this](float x, float y) { NoteWay("", x * UNITS, y * UNITS); };
        UIJoystick::On_JoystickMoveEnd += [this](float x, float y) { NoteWay("end", x, y); };
        UIJoystick::On_JoystickTap += [this](float, float) { Note("tap"); };

        skill->_center = NodeAt({500, -200});
        skill->_button = NodeAt({500, -200});
        skill->_touchAreaR = NodeAt({550, -200});
        skill->_btnMoveAreaR = NodeAt({600, -200});
        skill->_cancelBtnMinPos = &NodeAt({700, 200})->GetTransform();
        skill->_cancelBtnMaxPos = &NodeAt({600, 300})->GetTransform();
        // The handler gets parts of the reach, so 0.6 and 0.8 are noted as 60 and 80 units.
        skill->SetOnJoystickMoveHandler([this](float x, float y) { NoteWay("aim", x * 100, y * 100); });
        // The hover must be read inside the handler, because it is already forgotten when the lift
        // is over.
        skill->SetOnJoystickMoveEndHandler([this](float, float)
                                           { Note(skill->IsHoverCancelBtn() ? "cancel" : "use"); });
        Frames(2);
    }
    // The handlers hold this, and static events outlive the fixture, so without the release the
    // next test would call into a destroyed object.
    ~Joysticks() override { UIJoystick::ReleaseEvents(); }

    void NoteWay(const std::string& what, float x, float y)
    {
        Note(what + "(" + std::to_string(std::lround(x)) + "," + std::to_string(std::lround(y)) + ")");
    }

    // Default initialisers run after the base is built and before the constructor's body, which
    // can therefore place the nodes of both sticks.
    Ref<UIJoystick> stick = Add<UIJoystick>();
    Ref<UIJoystickSkill> skill = Add<UIJoystickSkill>();
};

// The centre starts at x -600, so the finger is 50, 100 and then 150 units away. The last is cut
// to the reach of 100, and the centre follows to -450 - 100 = -550.
TEST_F(Joysticks, TheCentreJumpsToTheFingerAndIsDraggedAlong)
{
    Down({-600, -100});
    for (const float x : {-550.0f, -500.0f, -450.0f})
        Move({x, -100});
    EXPECT_EQ(Heard(), "start (50,0) (100,0) (100,0)");
    EXPECT_AT(stick->_center->GetTransform().LocalPosition(), -550, -100);
    Up();
    EXPECT_EQ(Heard(), "end(0,0)");
    EXPECT_AT(stick->_button->GetTransform().LocalPosition(), -500, -200);

    Down({-950, -530});
    // The centre stops short of a finger in the corner: -810 and -390 are 150 units, the distance
    // from _center to _maxEdge, inside -960 and -540.
    EXPECT_AT(stick->_center->GetTransform().LocalPosition(), -810, -390);
    Up(), Heard();
    Tap({-502, -200});
    EXPECT_EQ(Heard(), "tap end(0,0)");
}

TEST_F(Joysticks, OnlyTheFreeAreaTakesAFinger)
{
    Touchable({-300, -300});
    Frames();
    Tap({-300, -300});
    Tap({100, -300});
    stick->SwitchJoystickTouchAreaMode(true);
    Tap({-500, -200});
    EXPECT_EQ(Heard(), "");
}

TEST_F(Joysticks, OneFingerRunsWhileTheOtherAims)
{
    // Finger 0 stays down to the end, so the joystick reports (50,0) in every later frame, between
    // the skill's notes.
    Down({-500, -200}, 0), Down({500, -200}, 1), Move({-450, -200}, 0);
    Heard();
    // The finger is (150,200) from the centre, 250 units away. Cut to 100 this gives (60,80).
    Move({650, 0}, 1);
    EXPECT_EQ(Heard(), "(50,0) aim(60,80)");
    Move({650, 250}, 1), Heard();
    Up(1);
    EXPECT_EQ(Heard(), "(50,0) cancel");
    EXPECT_FALSE(skill->IsHoverCancelBtn());
    Down({540, -160}, 1), Up(1);
    EXPECT_EQ(Heard(), "(50,0) (50,0) use");
}

TEST_F(Joysticks, AFingerThatMovesAndLiftsInOneSlowFrameIsFollowedToItsEnd)
{
    const auto flick = [this](std::initializer_list<vec2> places)
    {
        Heard();
        for (const vec2& place : places)
            engine::InputFeed::FingerMove(0, Pixel(place));
        Up();
    };
    // The end at (650,250) is (150,450) from the centre, which shortens to (32,95), and it lies
    // between the two cancel corners.
    Down({500, -200}), Move({550, -200}), flick({{600, 0}, {650, 250}});
    EXPECT_EQ(Heard(), "aim(32,95) cancel");
    Down({500, -200}), flick({{500, -130}});
    EXPECT_EQ(Heard(), "aim(0,70) use");
    Down({500, -200}), Move({650, 250}), flick({{500, -100}});
    EXPECT_EQ(Heard(), "aim(0,100) use");
    Down({500, -200}), flick({});
    EXPECT_EQ(Heard(), "use");
    Down({500, -200}), flick({{503, -200}});
    EXPECT_EQ(Heard(), "use") << "it only rolled as it lifted";
}

TEST_F(Joysticks, ALostFingerEndsTheMove)
{
    // Its last step drops the start and the moves, so that what follows is compared alone.
    const auto run = [this] { Down({-500, -200}), Move({-450, -200}), Heard(); };
    run();
    engine::InputFeed::CancelAll();
    Frames(3);
    EXPECT_EQ(Heard(), "end(0,0)");

    run();
    stick->GetNode()->Activate(false);
    Frames(3), Up();
    EXPECT_EQ(Heard(), "end(0,0)");
    stick->GetNode()->Activate(true);

    run();
    // Switching off drops the finger without an end event, unlike the two cases above.
    stick->SetEnable(false);
    Up();
    stick->SetEnable(true);
    Down({300, 300}), Move({400, 300}), Up(); // the same index, far from its area
    EXPECT_EQ(Heard(), "");
}

TEST_F(Joysticks, AreInPlaceWhenTheirDialogComesBack)
{
    engine::Node& dialog = *panel->GetNode();
    Down({-600, -100});
    dialog.GetTransform().LocalPosition({-2000, 0, 0}); // it slides out under the finger
    Up();
    dialog.GetTransform().LocalPosition({0, 0, 0});
    EXPECT_AT(stick->_center->GetTransform().LocalPosition(), -500, -200);

    engine::Node* const home = dialog.Parent();
    const Ref<engine::Node> parking = NodeAt({0, -10000});
    parking->Parent(nullptr);
    parking->Activate(false);
    dialog.Parent(parking, false);
    dialog.Parent(home, false);
    EXPECT_AT(stick->_center->GetTransform().LocalPosition(), -500, -200);
    EXPECT_AT(skill->_center->GetTransform().LocalPosition(), 500, -200);
}

TEST_F(Joysticks, AScriptMayEndThemInAHandler)
{
    Offer("stick", stick);
    Lua(R"(stick:Subscribe()
           UIJoystick.On_JoystickMoveStart = UIJoystick.On_JoystickMoveStart + function() stick:Unsubscribe() end)");
    Down({-500, -200}), Move({-450, -200}), Frames(2), Up();
    EXPECT_EQ(Heard(), "start end(0,0)");

    // This replaces the handler that notes the aim. The end is still reported once, and the later
    // Up adds nothing.
    skill->SetOnJoystickMoveHandler([this](float, float) { engine::DestroyNow(skill->GetNode()); });
    Down({500, -200}), Move({550, -200}), Frames(2), Up();
    EXPECT_EQ(Heard(), "use");
}

} // namespace
