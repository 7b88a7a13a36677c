/*
 * Feeds simulated touches to components that drag, turn, pinch and click, then compares where
 * their targets come to rest. Most drag tests build a map of 600 x 200 over an area of 300 x 200,
 * so its centre may rest between -150 and 150. StartedMap applies a test's settings before the
 * first frame and then lets the map start. Gestures run frame by frame, while input fed straight
 * to InputFeed waits for the next frame, which is how a slow frame is imitated. Runs of up to 100
 * frames give momentum, springs and tweens time to finish before a place is read.
 */
#include "input/touchstage.h"

#include "engine/services/weblinks.h"
#include "engine/widgets/sprites/uitexture.h"
#include "engine/widgets/tween/springposition.h"
#include "engine/widgets/tween/transformtweens.h"
#include "engine/widgets/wivelmath.h"
#include "recordedlog.h"
#include "ui/anim/changers/uichanges.h"
#include "ui/controls/buttons/dlgbutton.h"
#include "ui/controls/widgets/textureload.h"
#include "ui/input/uiopenurlonclick.h"
#include "ui/input/uitouchdragmove.h"
#include "ui/input/uitouchdragrotate.h"
#include "ui/input/uitouchpinchzoom.h"
#include "ui/toolkit/bindwithtransform.h"
#include "ui/toolkit/uiobjectstate.h"

namespace engine
{
namespace
{

struct TouchComponents : TouchStage
{
    /// Content of 600 x 200 in the area of 300 x 200.
    UITouchDragMove* Map() const
    {
        // The drag component sits on the touchable node itself, under a plain widget as parent.
        return Touchable({0, 0}, {600, 200}, Add<UIWidget>())->GetNode()->Add<UITouchDragMove>();
    }
    /// With a child that takes the touches, since its own collider is switched off.
    UITouchDragMove* StartedMap(const std::function<void(UITouchDragMove&)>& setUp = {}) const
    {
        UITouchDragMove* map = Map();
        Touchable({0, 0}, {600, 200}, map);
        // It must run before the frames below, so that the map starts with these settings.
        if (setUp)
            setUp(*map);
        Frames(2);
        return map;
    }
    /// Lets it move along a way of its own, that begins in the middle.
    UITouchDragMove::CustomDirection& LeadTo(UITouchDragMove& map, const vec3& end) const
    {
        map.moveDirection = UITouchDragMove::MoveDirection::Horizontal;
        // emplace replaces an earlier direction, and the returned reference is good until that
        // happens again.
        auto& custom = map.customDirection.emplace();
        custom.enable = true;
        custom.areaStart = &Sprite()->GetTransform();
        custom.areaEnd = &Sprite()->GetTransform();
        custom.areaEnd->LocalPosition(end);
        return custom;
    }
};

// Content larger than the area is shifted until no gap is left: a left edge at -100 goes to -150,
// an offset of -50. Smaller content goes to the upper left corner: from (0,0,100,50) the left edge
// moves by -150 and the top by 50.
TEST(ConstrainRect3D, CoversTheAreaOrPinsSmallerContent)
{
    const std::tuple<vec4, vec2> cases[] = {{{-100, -100, 500, 100}, {-50, 0}},
                                            {{-500, -100, 100, 100}, {50, 0}},
                                            {{-300, -100, 300, 100}, {0, 0}},
                                            {{0, 0, 100, 50}, {-150, 50}}};
    for (const auto& [content, offset] : cases)
        EXPECT_EQ(WivelMath::ConstrainRect3D({LowOf(content), 0}, {HighOf(content), 0}, {-150, -100, 0}, {150, 100, 0}),
                  vec3(offset, 0));
}

TEST_F(TouchComponents, ContentIsDraggedAndSpringsBackIntoItsArea)
{
    UITouchDragMove* map = StartedMap();
    map->moveDirection = UITouchDragMove::MoveDirection::Horizontal;
    // The 40 units upwards are ignored, and the finger may pull the content past 150 as long as it
    // is down.
    Down({0, 0}), Move({250, 40});
    EXPECT_AT(PlaceOf(map), 250, 0);
    Up(), Frames(60);
    EXPECT_AT(PlaceOf(map), 150, 0);

    // The drag from 150 ends at 110, so a rest below 100 shows the momentum. The rest is also
    // expected on a whole unit.
    Down({0, 0}), Move({-40, 0}), Up(), Frames(100); // with momentum
    const float rest = PlaceOf(map).x;
    EXPECT_TRUE(rest < 100 && rest == std::round(rest)) << rest;
    Down({0, 0}), Move({40, 0}), Up(), map->SetTargetPosition({-100, 0, 0}), Frames(100);
    EXPECT_AT(PlaceOf(map), -100, 0) << "its momentum held it back";

    // From -100 the drag leads to -145, which leaves 5 units for the momentum before the limit.
    Down({0, 0}), Move({-45, 0}), Up();
    for (int i = 0; i < 30; ++i)
        Frame::Run(0.1);
    EXPECT_AT(PlaceOf(map), -150, 0) << "large steps carry it no further";

    map->dragEffect = UITouchDragMove::DragEffect::None;
    // Without a drag effect the limit holds during the drag already, not just after the lift.
    Down({0, 0}), Move({-800, 0});
    EXPECT_AT(PlaceOf(map), -150, 0);
    Up();

    Touchable({0, 300});
    Down({0, 300}), Move({100, 300}), Up(); // not on the valid area
    // Two fingers are no drag, so the move to 100 is ignored. Once the second finger lifts, the
    // first counts from there: -150 + (120 - 100) = -130.
    Down({0, 0}), Down({0, 50}, 1), Move({100, 0});
    EXPECT_AT(PlaceOf(map), -150, 0);
    Up(1), Move({120, 0});
    EXPECT_AT(PlaceOf(map), -130, 0) << "the first finger still holds it, and goes on from its place";
}

TEST_F(TouchComponents, AButtonOnTheContentIsPressedButNotByADrag)
{
    UITouchDragMove* map = StartedMap();
    auto* const button = Touchable({0, 0}, {50, 50}, map)->GetNode()->Add<DlgButton>();
    // The first press is held for 20 frames, long enough for a long press, so it shows that a drag
    // prevents both callbacks.
    button->LongPressTime = 0.2f;
    button->SetOnClickCallback(Noting("click"));
    button->SetOnLongPressCallback(Noting("long"));
    Down({0, 0}), Move({40, 0}), Frames(20), Up();
    EXPECT_EQ(Heard(), "");
    const vec2 place = PlaceOf(map);
    // The button travels with the content, so the press has to start at the content's present
    // place.
    Down(place), Move(place + vec2(40, 0)), Move(place), Up();
    EXPECT_EQ(Heard(), "") << "also when the finger has brought it back";
    Down(PlaceOf(map)), Frames(20), Up();
    EXPECT_EQ(Heard(), "long click");
}

TEST_F(TouchComponents, ContentGoesWhereItWasSentBeforeItsFirstFrame)
{
    // The target is set before the component has started, and its start must not overwrite it.
    UITouchDragMove* map = StartedMap([](UITouchDragMove& own) { own.SetTargetPosition({-100, 0, 0}); });
    Frames(100);
    EXPECT_AT(PlaceOf(map), -100, 0);
}

TEST_F(TouchComponents, ContentGoesWhereItWasSentWhileATweenBroughtItIn)
{
    UITouchDragMove* map = StartedMap();
    map->GetTransform().LocalPosition({2000, 0, 0});
    // The tween would end at 0, so arriving at -100 shows that the requested target wins over it.
    TweenPosition::Begin(*map->GetNode(), 0.3f, vec3(0));
    map->SetTargetPosition({-100, 0, 0}), Frames(100);
    EXPECT_AT(PlaceOf(map), -100, 0);
}

// Whatever a drag has left running must give way to a place set from outside. The frame counts
// from 1 to 10 catch it at different stages, and the 100 frames afterwards would reveal a late
// pull. Each round leaves the content at -20, where the next drag begins.
TEST_F(TouchComponents, ContentStaysWhereAScriptPutsItAfterADrag)
{
    const UITouchDragMove* map = StartedMap();
    for (const float drag : {-40, -75, 250}) // which ends with momentum, a spring back, or both
        for (const int later : {1, 2, 3, 4, 5, 10})
        {
            Down({0, 0}), Move({drag, 0}), Up(), Frames(later);
            map->GetTransform().LocalPosition({-20, 0, 0});
            Frames(100);
            EXPECT_AT(PlaceOf(map), -20, 0) << drag << ' ' << later;

            Down({0, 0}), Move({drag, 0}), Up(), Frames(later);
            panel->GetNode()->Activate(false), Frames(3);
            map->GetTransform().LocalPosition({-20, 0, 0});
            panel->GetNode()->Activate(true), Frames(100);
            EXPECT_AT(PlaceOf(map), -20, 0) << drag << ' ' << later << " in its dialog's next opening";

            Down({0, 0}), Move({drag, 0}), Up(), Frames(later);
            map->GetTransform().LocalPosition({-20, 0, 0});
            // Finishing the spring must not carry the content to the spring's old goal.
            SpringPosition::Finish(*map->GetNode()), Frames(100);
            EXPECT_AT(PlaceOf(map), -20, 0) << drag << ' ' << later << " when its dialog closes";
        }
}

TEST_F(TouchComponents, ContentStaysInItsPlaceWhileItIsHidden)
{
    const auto icon = Touchable({0, 0}, {600, 200});
    // The icon has to lie above the map's own touchable child, or it would not get the click.
    icon->depth(9);
    Node* const content = icon->GetNode();
    StartedMap([&](UITouchDragMove& own) { own.target = &content->GetTransform(); });
    content->Add<DlgButton>()->SetOnClickCallback([&] { content->Activate(false); });
    Down({0, 0}), Up(), Frames(9), content->Activate(true), Frames(100);
    EXPECT_AT(PlaceOf(icon), 0, 0) << "its icon has hidden it";
    // How far the glide gets before the hiding is not fixed, hence the tolerance of 20 units.
    Down({0, 0}), Move({-40, 0}), Up(), content->Activate(false), Frames(9), content->Activate(true), Frames(100);
    EXPECT_NEAR(PlaceOf(icon).x, -50, 20) << "gliding";
    // From about -50 the drag leads to about 200, past the limit of 150. The way back is
    // interrupted by the hiding and must still end at 150 when the content is shown again.
    Down({0, 0}), Move({250, 0}), Frames(9), Up(), content->Activate(false), Tap({0, 400});
    content->Activate(true), Frames(100);
    EXPECT_AT(PlaceOf(icon), 150, 0) << "on its way back, with a tap elsewhere";
}

TEST_F(TouchComponents, ContentStaysInItsPlaceWhileItIsEmpty)
{
    Node* const tree = WivelTools::AddChild(panel->GetNode());
    tree->GetTransform().LocalPosition({-100, 0, 0});
    StartedMap([&](UITouchDragMove& own) { own.target = &tree->GetTransform(); });
    // The tap comes while there is nothing to measure. The content added then reaches from -400 to
    // 200, which covers the area, so there is no reason to move it.
    Tap({900, 0}), Touchable({0, 0}, {600, 200}, &tree->GetTransform()), Frames(9);
    EXPECT_AT(tree->GetTransform().LocalPosition(), -100, 0);
}

TEST_F(TouchComponents, AMapStaysInItsPlaceWhileItsNextPictureLoads)
{
    auto* const picture = Add<UITexture>();
    picture->SetDimensions(600, 200);
    picture->GetTransform().LocalPosition({-20, 0, 0});
    // While the picture is disabled, this mark is all that could be measured. It reaches from 70
    // to 90, and pinning something so small to the left edge at -150 would drag the map 220 units
    // away.
    Touchable({100, 0}, {20, 20}, picture); // a mark on it
    StartedMap([&](UITouchDragMove& own) { own.target = &picture->GetTransform(); });
    TextureLoad load;
    load.Begin(*picture, "next.png");
    picture->Enable(false), Tap({900, 0}), Frames(9), picture->Enable(true), Frames(9);
    EXPECT_AT(PlaceOf(picture), -20, 0);
}

TEST_F(TouchComponents, TheAreaComesAlongWhenADialogSlidesIn)
{
    // The map starts while its panel is far to the right. An area remembered from that moment
    // would pull the content towards 2000 after the drag.
    panel->GetTransform().LocalPosition({2000, 0, 0});
    UITouchDragMove* map = StartedMap();
    panel->GetTransform().LocalPosition({0, 0, 0});
    Down({0, 0}), Move({-40, 0}), Up(), Frames(100);
    EXPECT_GE(PlaceOf(map).x, -150);
    EXPECT_LT(PlaceOf(map).x, 0);
}

// The node is still near 2000 in its first frames, but the area has to be taken at the tween's
// end, where the content then fits without a shift.
TEST_F(TouchComponents, TheAreaIsWhereItsNodeSlidesIn)
{
    UITouchDragMove* map = StartedMap(
        [](UITouchDragMove& own)
        {
            own.GetTransform().LocalPosition({2000, 0, 0});
            TweenPosition::Begin(*own.GetNode(), 10, vec3(0));
        });
    map->Get<TweenPosition>()->RestToEnd(), map->Get<TweenPosition>()->Enable(false);
    map->RefreshDragMove(), Frames(100);
    EXPECT_AT(PlaceOf(map), 0, 0);
}

TEST_F(TouchComponents, AMapIsMeasuredAsItWillBeWhenAScriptHasBroughtItIn)
{
    UITouchDragMove* map = StartedMap(
        [](UITouchDragMove& own)
        {
            Node* const node = own.GetNode();
            node->Add<UITouchPinchZoom>();
            auto* const slide = UIChangeBase::CreateUIChange<UIChangePosition>(node, node, 1, 0, true, {});
            slide->from = {2000, 0, 0};
            slide->StartToChange();
            auto* const growth = UIChangeBase::CreateUIChange<UIChangeScale>(node, node, 1, 0, true, {});
            growth->from = vec3(0.1f);
            growth->StartToChange();
        });
    Frames(100), map->RefreshDragMove(), Frames(100);
    EXPECT_AT(PlaceOf(map), 0, 0);
    // The ratio counts from the full size of 1. Counted from the 0.1 at which the growth began,
    // the result would be 0.125.
    map->Get<UITouchPinchZoom>()->SetScaleRatio(1.25f);
    EXPECT_EQ(map->GetTransform().LocalScale(), vec3(1.25f));
}

// The target is swapped with no call that tells the component, so the next press must find the new
// content by itself.
TEST_F(TouchComponents, ContentThatReplacesOtherContentIsDraggedToo)
{
    const auto content = [this] { return &Touchable({0, 0}, {600, 200})->GetTransform(); };
    UITouchDragMove* map = StartedMap([&](UITouchDragMove& own) { own.target = content(); });
    DestroyNow(map->target->GetNode());
    map->target = content();
    Down({0, 0}), Move({40, 0});
    EXPECT_AT(map->target->LocalPosition(), 40, 0);
}

TEST_F(TouchComponents, ASwipeWithinOneSlowFrameMovesTheContent)
{
    const UITouchDragMove* map = StartedMap();
    // The move is fed without a frame of its own, so it arrives together with the lift.
    const auto swipe = [](const vec2& to, int finger) { engine::InputFeed::FingerMove(finger, Pixel(to)), Up(finger); };
    Down({0, 0}), swipe({40, 0}, 0), Frames(100);
    const float rest = PlaceOf(map).x;
    EXPECT_GT(rest, 50) << "with momentum, as after any drag";
    Down({0, 0}, 0), Down({900, 0}, 1), swipe({-40, 0}, 0), swipe({800, 0}, 1), Frames(100);
    EXPECT_AT(PlaceOf(map), rest, 0) << "a pinch is no swipe";
    Down({0, 0}), swipe({3, 0}, 0), Frames(100);
    EXPECT_AT(PlaceOf(map), rest, 0) << "nor is a tap whose finger rolls as it lifts";
    // Finger 1 comes down in the same frame in which finger 0 moves and lifts. Their places are
    // 100 units apart, and that distance must not be taken for a drag.
    Down({0, 0}), engine::InputFeed::FingerDown(1, Pixel({100, 0})), swipe({-40, 0}, 0), Up(1), Frames(100);
    EXPECT_AT(PlaceOf(map), rest, 0) << "it jumped to the next finger";
}

TEST_F(TouchComponents, APressThatWasDisabledDoesNotBlockTheNextOne)
{
    UITouchDragMove* map = Map();
    map->touchAnyWhere = false;
    Frames(2);
    // The lift happens while the component is disabled, so it has to forget the press without
    // seeing its end.
    Down({0, 0}, 0), map->Enable(false), Up(0), map->Enable(true);
    Down({900, 0}, 0), Down({0, 0}, 1), Up(0), Up(1); // no press while two fingers are down
    map->SetTouchDragMoveCallback(Noting("step"));
    Down({0, 0}), Move({20, 0}), Move({50, 0});
    // The drag counts from the place after the first move: 50 - 20 = 30.
    EXPECT_AT(PlaceOf(map), 30, 0);
    EXPECT_EQ(Heard(), "step step");
}

TEST_F(TouchComponents, APressEndsAlsoWhileDraggingIsSwitchedOff)
{
    UITouchDragMove* map = StartedMap();
    map->dragEffect = UITouchDragMove::DragEffect::None;
    map->moveDirection = UITouchDragMove::MoveDirection::Horizontal;
    // This clears the component's own field and not its enabled state, and the lift must be
    // noticed all the same.
    Down({0, 0}), map->enable = false, Up(), map->enable = true;
    Down({100, 0});
    EXPECT_AT(PlaceOf(map), 0, 0) << "it jumped to the new finger";
    Move({120, 0});
    EXPECT_AT(PlaceOf(map), 20, 0);
}

TEST_F(TouchComponents, ACustomDirectionAndUniformMotion)
{
    UITouchDragMove* map = StartedMap([this](UITouchDragMove& own) { LeadTo(own, {100, 100, 0}); });
    EXPECT_AT(map->center, 50, 50);
    Down({0, 0}), Move({10, 0});
    // The finger's 10 units are laid along the diagonal, which gives 10 / sqrt(2) = 7.07 on each
    // axis.
    EXPECT_AT(PlaceOf(map), 7, 7);
    map->isUniformMotion = true;
    map->uniformMotionSpeed = 1000 * std::sqrt(2.0f);
    // With uniform motion the finger's step of -1 gives the direction and the speed gives the
    // length. Each axis goes from 7 to -13, 20 units, which fits 1000 a second and a frame of 0.02
    // seconds.
    Move({9, 0});
    EXPECT_AT(PlaceOf(map), -13, -13);
}

TEST_F(TouchComponents, AKnobOnATrackGoesBackToItsStart)
{
    const UITouchDragMove* knob = StartedMap(
        [this](UITouchDragMove& own)
        {
            auto& custom = LeadTo(own, {200, 0, 0});
            // With the same transform at both ends the content has no length, so it is pinned to
            // the start of the track.
            custom.contentStart = custom.contentEnd = &own.GetTransform();
        });
    Down({0, 0}), Move({100, 0});
    EXPECT_AT(PlaceOf(knob), 100, 0);
    Up(), Frames(100);
    EXPECT_AT(PlaceOf(knob), 0, 0);
}

TEST_F(TouchComponents, ADragTurnsWithinTheLargestAngle)
{
    auto* turner = Touchable({0, 0})->GetNode()->Add<UITouchDragRotate>();
    turner->target = &Sprite()->GetTransform();
    turner->maxAngle = 60;
    turner->SetOnDragCallback([&] { Note(std::to_string(Rounded(turner->target->LocalEuler().y))); });
    // 100 units turn by -50 degrees, read as 310. The next 22 would make -61, so that step is
    // refused without a callback. The way back counts from 122, not from 100: 20 units give -40,
    // which is 320.
    Down({0, 0}), Move({100, 0}), Move({122, 0}), Move({102, 0});
    EXPECT_EQ(Heard(), "310 320");
}

TEST_F(TouchComponents, TheFrameOfAModelThatIsGoneIsNeitherTurnedNorScaled)
{
    Node* const frame = Touchable({0, 0}, {1000, 200})->GetNode();
    const Ref<engine::Transform> model = &Sprite()->GetTransform();
    frame->Add<UITouchDragRotate>()->target = model;
    frame->Add<UITouchPinchZoom>()->target = model;
    const auto touch = [&] {
        Down({0, 0}), Move({50, 0}), Up(), Down({-100, 0}, 0), Down({100, 0}, 1), Move({125, 0}, 1), Up(0), Up(1);
    };
    touch();
    // These two checks prove that the gestures have an effect, without which the same gestures
    // after the destruction would show nothing.
    EXPECT_NE(model->LocalEuler().y, 0);
    EXPECT_NE(model->LocalScale(), vec3(1));
    DestroyNow(model->GetNode());
    touch();
    EXPECT_EQ(frame->GetTransform().LocalEuler().y, 0);
    EXPECT_EQ(frame->GetTransform().LocalScale(), vec3(1));
}

TEST_F(TouchComponents, APinchScalesAndSnapsIntoTheFinalLimits)
{
    Touchable({0, 0}, {1000, 200});
    auto* zoom = Add<UITouchPinchZoom>();
    zoom->GetTransform().LocalScale(vec3(2));
    Down({-100, 0}, 0), Down({100, 0}, 1), Move({125, 0}, 1);
    // The fingers' distance grows from 200 to 225, which makes the scale 1.5 times the starting 2.
    EXPECT_NEAR(zoom->curScale().x, 3, 1e-3f);
    Move({-90, 0}, 1);
    // While the fingers are down the scale may fall to 0.3 of the starting 2. The lift brings it
    // up to half, which is 1.
    EXPECT_NEAR(zoom->curScale().x, 0.6f, 1e-3f);
    Up(0), Up(1);
    EXPECT_NEAR(zoom->curScale().x, 1, 1e-3f);
    Down({-100, 400}, 0), Down({100, 400}, 1), Move({300, 400}, 1); // not over the UI
    EXPECT_NEAR(zoom->curScale().x, 1, 1e-3f);
    zoom->SetScaleRatio(3);
    // The ratio of 3 is cut to 2, so the result is 2 * 2.
    EXPECT_EQ(zoom->curScale(), vec3(4));
    zoom->GetTransform().LocalScale(vec3(5));
    // A scale of 5 set from outside is beyond the limits, but fingers that are not over the UI
    // must not snap it back.
    Down({-100, 400}, 0), Down({100, 400}, 1), Up(0), Up(1);
    EXPECT_EQ(zoom->curScale(), vec3(5));
}

TEST_F(TouchComponents, AMapThatIsPinchedToItsLeastAgainStaysInItsArea)
{
    UITouchDragMove* map = StartedMap([](UITouchDragMove& own) { own.GetNode()->Add<UITouchPinchZoom>(); });
    for (int i = 0; i < 2; ++i)
    {
        map->Get<UITouchPinchZoom>()->SetScaleRatio(1.5f);
        Down({-100, 0}, 0), Down({100, 0}, 1), Move({-90, 0}, 1), Up(0), Up(1), Frames(100);
        EXPECT_EQ(map->GetTransform().LocalScale(), vec3(0.5f));
        // At half size the map is 300 x 100. Its width just fills the area, and its top at 50 is
        // pinned to 100, so it moves up by 50. The second round reaches the same least scale again
        // and must be fitted again.
        EXPECT_AT(PlaceOf(map), 0, 50) << "pinch " << i;
    }
}

TEST_F(TouchComponents, APinchBeginsAtTheScaleThatItsTargetHas)
{
    Touchable({0, 0}, {1000, 200});
    auto* zoom = Add<UITouchPinchZoom>();
    const auto pinch = [&] { Down({-100, 0}, 0), Down({100, 0}, 1), Move({125, 0}, 1), Up(0), Up(1); };
    pinch();
    EXPECT_NEAR(zoom->curScale().x, 1.5f, 1e-3f);
    const Ref<engine::Transform> first = zoom->target, second = &Sprite()->GetTransform();
    second->LocalScale(vec3(10));
    // The second target begins at 10 and grows to 15. Back on the first, the scale goes on from
    // its own 1.5 and ends at 2, twice its original size.
    zoom->target = second, pinch();
    EXPECT_NEAR(zoom->curScale().x, 15, 1e-2f);
    zoom->target = first, pinch();
    EXPECT_NEAR(zoom->curScale().x, 2, 1e-3f);
}

TEST_F(TouchComponents, APictureThatGrowsInIsPinchedFromItsFullSize)
{
    auto* zoom = Add<UITouchPinchZoom>();
    zoom->GetTransform().LocalScale(vec3(0));
    TweenScale::Begin(*zoom->GetNode(), 10, vec3(1));
    Frames(2);
    // The tween is stopped when it has barely begun, so the full size can only come from its end
    // value of 1.
    zoom->Get<TweenScale>()->Enable(false);
    zoom->SetScaleRatio(1.25f);
    EXPECT_EQ(zoom->curScale(), vec3(1.25f));
}

TEST_F(TouchComponents, AStateIsChosenByWhatIsHidden)
{
    const RecordedLog log;
    const Ref<Node> a = Sprite()->GetNode(), b = Sprite()->GetNode(), node = Sprite()->GetNode();
    a->Name("A"), b->Name("B");
    a->Activate(false), node->Activate(false);
    auto* looks = node->Add<UIObjectState>();
    looks->objs = {a, b};
    looks->changeScale = looks->changeWidth = true;
    looks->InitState();
    // The index has one bit for each hidden object, 1 for A and 2 for B. Thus 1 means that A alone
    // is hidden, and 3 that both are.
    EXPECT_EQ(looks->states.at(2).stateName, "A(Show) && B(Hide)");
    looks->states[1].width = 11;
    looks->states[3].position = {3, 0, 0};
    looks->states[3].scale = vec3(0);
    node->Activate(true);
    EXPECT_EQ(node->Get<UIWidget>()->width(), 11);

    auto* follower = Add<BindWithTransform>();
    follower->Bind(&node->GetTransform());
    // This leads to state 3. Its scale of zero is refused with a log entry, while its position is
    // still applied.
    b->Activate(false);
    EXPECT_EQ(node->GetTransform().LocalScale(), vec3(1));
    EXPECT_EQ(log.Count("Cannot scale a widget by setting scale to zero ! "), 1);
    Frames();
    EXPECT_AT(PlaceOf(follower), 3, 0);
}

TEST_F(TouchComponents, AClickOpensWebLinksButNotOnTheFirstCharacter)
{
    // The browser's lambda captures nothing, so the list must be static for it to be reached.
    static std::vector<std::string> opened;
    WebLinks::browser = [](const std::string& address) { opened.push_back(address); };
    const Console::Recording console;
    UILabel* label = Label("[url=https://a.example]ab[/url]cd[url=file:///etc]ef[/url]");
    label->MakePixelPerfect();
    label->GetNode()->Add<BoxCollider>()->size = {60, 20, 0};
    label->GetNode()->Add<UIOpenUrlOnClick>();
    // Six letters share 60 units, so the taps hit a, b, c and f. The first character is left out,
    // c has no link, and the address of f is no web address, which leaves b.
    for (const float x : {-25, -15, -5, 25})
        Tap({x, 0});
    EXPECT_EQ(opened, std::vector<std::string>{"https://a.example"});
    WebLinks::browser = nullptr;
}

} // namespace
} // namespace engine
