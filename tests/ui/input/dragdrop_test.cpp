/*
 * Sends touches through the input code and checks how dragging, swiping, links, map regions and
 * similar small controls respond. The drag cases note callbacks as short words, and Heard returns
 * the words in the order they came, so one string checks both what was called and when. Places are
 * measured from the middle, and a second argument to Down, Move or Up names another finger. Frames
 * pass after the set-up so that new components are ready before the first touch.
 */
#include "ui/scriptstage.h"

#include "engine/core/enumname.h"
#include "ui/controls/view3d/ui3dcontroller.h"
#include "ui/input/dragdrop/uidragdropitemsetting.h"
#include "ui/input/dragdrop/uidragdropitemtomouse.h"
#include "ui/input/dragdrop/uidragrelease.h"
#include "ui/input/quilletfix.h"
#include "ui/input/uilinklabelclick.h"
#include "ui/input/uipolygonmapnode.h"

namespace
{

/// An item in the middle, and the targets A and B to its right.
struct DragAndDrop : ScriptStage
{
    // Most cases carry a copy, so cloneOnDrag is on here and a case that moves the item itself
    // turns it off. In the notes a plus stands for entering a target, a minus for leaving it and
    // an exclamation mark for a release on it.
    DragAndDrop()
    {
        item->cloneOnDrag = true;
        item->SetDragStartCallback(Noting("start"));
        item->SetDragEndCallback(Noting("end"));
        for (const auto& [name, x] : {std::pair<std::string, float>{"A", 200}, {"B", 300}})
        {
            auto* const target = Touchable({x, 0})->GetNode()->Add<UIDragDropTargetObjSetting>();
            target->SetDragHoverEnterCallback(Noting(name + "+"));
            target->SetDragHoverExitCallback(Noting(name + "-"));
            target->SetDragReleaseCallback(Noting(name + "!"));
        }
        Frames(2);
    }
    // The first place serves for the press and for a first move that goes nowhere. The list may
    // not be empty, as its first element is read without a check.
    static void Drag(std::initializer_list<vec2> places)
    {
        Down(*places.begin());
        for (const vec2& place : places)
            Move(place);
        Up();
    }

    Ref<UIDragDropItemToMouseSetting> item = Touchable({0, 0})->GetNode()->Add<UIDragDropItemToMouseSetting>();
};

TEST_F(DragAndDrop, ACopyTellsTargetsAndItemInOrder)
{
    const int nodes = panel->GetNode()->ChildCount();
    // B is entered before A is left, and the target hears of the release before it is left and
    // before the item's end. The item itself stays where it was.
    Drag({{0, 0}, {100, 0}, {200, 0}, {210, 0}, {300, 0}, {310, 0}});
    EXPECT_EQ(Heard(), "start A+ B+ A- B! B- end");
    EXPECT_EQ(PlaceOf(item), vec2(0, 0));

    // A copy dropped over nothing reports no end, only the log line, and the child count shows
    // that it was removed.
    Drag({{0, 0}, {0, 200}, {0, 300}});
    EXPECT_EQ(Heard(), "start");
    EXPECT_EQ(log.Count("surface == null"), 1);
    EXPECT_EQ(panel->GetNode()->ChildCount(), nodes);

    Drag({{0, 0}, {200, 0}, {210, 0}, {200, 300}}); // off a target
    EXPECT_EQ(Heard(), "start A+ A-");
    Down({0, 0}), Move({200, 0}), Move({210, 0});
    // The page vanishes in the middle of a drag over A. A is told that the item left, but there is
    // no release, and the lift comes when nothing is being carried any more.
    panel->GetNode()->Activate(false);
    EXPECT_EQ(Heard(), "start A+ A-");
    Up();
}

TEST_F(DragAndDrop, AnItemDroppedOverNothingCanBeDraggedAgain)
{
    item->cloneOnDrag = false;
    Drag({{0, 0}, {0, 100}, {0, 300}});
    // The second drag starts where the first ended, as the item stays where it is dropped. Without
    // a copy the end comes before the release on the target, the other way round than with one.
    Drag({{0, 300}, {0, 200}, {200, 0}});
    EXPECT_EQ(Heard(), "start end start A+ end A! A-");
}

TEST_F(DragAndDrop, AnItemHiddenAtTheStartLeavesNothingBehind)
{
    engine::Node* const shelf = NodeAt({});
    item->GetNode()->Parent(shelf);
    // The start callback hides a node while the drag is still being set up. As it replaces the one
    // from the constructor, no "start" is heard here. The shelf holds the item alone, so a count
    // of 1 proves that no copy is left.
    const auto dragHiding = [&](engine::Node* hidden)
    {
        item->SetDragStartCallback([hidden] { hidden->Activate(false); });
        Drag({{0, 0}, {100, 0}, {200, 0}, {210, 0}});
        hidden->Activate(true);
        Frames(2);
        EXPECT_EQ(shelf->ChildCount(), 1);
        EXPECT_FALSE(item->IsDragging());
        return Heard();
    };
    EXPECT_EQ(dragHiding(item->GetNode()), "A+ A! A- end");
    // The copy is under the shelf too and goes with it, so the targets hear nothing, unlike when
    // the item alone is hidden.
    EXPECT_EQ(dragHiding(shelf), "");
    item->SetDragStartCallback([this] { item->Enable(false); });
    Drag({{0, 0}, {100, 0}, {200, 0}, {210, 0}});
    EXPECT_EQ(Heard(), "A+ A! A- end") << "switched off, its copy is carried all the same";
    EXPECT_EQ(shelf->ChildCount(), 1);
    item->Enable(true);
    // Now the item is what would be carried, so hiding it ends the drag.
    item->cloneOnDrag = false;
    EXPECT_EQ(dragHiding(item->GetNode()), "");

    // The callback destroys the component that is calling it, so the drag code may not touch the
    // item once the callback returns.
    item->SetDragStartCallback([this] { engine::DestroyNow(item->GetNode()); });
    Drag({{0, 0}, {100, 0}, {200, 0}});
    EXPECT_FALSE(item);
    EXPECT_TRUE(log.Lines().empty());
}

TEST_F(DragAndDrop, AnItemThatHasComeToAnotherPageCanStillBeCarried)
{
    for (const char* const page : {"first", "second"})
    {
        engine::Node* const parent = NodeAt({});
        item->GetNode()->Parent(parent);
        Drag({{0, 0}, {100, 0}, {200, 0}, {210, 0}});
        EXPECT_EQ(Heard(), "start A+ A! A- end") << page;
        // The page of the first round is switched off before the second drag. A copy put under a
        // remembered parent would be invisible there and reach no target.
        parent->Activate(false);
    }
}

TEST_F(DragAndDrop, AnItemFollowsTheFirstFingerUntilThatIsLifted)
{
    item->cloneOnDrag = false;
    // The second finger moves and lifts while the first holds the item, and neither may move or
    // drop it.
    Down({0, 0}), Down({10, 0}, 1), Move({10, 50}, 1), Up(1);
    EXPECT_AT(PlaceOf(item), 0, 0);
    Move({50, 0}), item->OnPress(true), item->OnPress(false); // by code, without a touch
    Move({100, 0});
    EXPECT_AT(PlaceOf(item), 100, 0);
    Up();

    // Once its finger is up the item rests; the other finger, though still down on it, doesn't
    // inherit it.
    Down({100, 0}), Down({110, 0}, 1), Up(), Move({110, 50}, 1), Up(1);
    EXPECT_AT(PlaceOf(item), 100, 0);

    Down({100, 0}), item->Enable(false), item->Enable(true), Move({50, 0});
    EXPECT_AT(PlaceOf(item), 100, 0) << "it forgets its finger while it is hidden";
    // The first finger is still down from before, but the item has let go of it. A new finger can
    // take over, and lifting the old one doesn't end its drag.
    Down({100, 0}, 1), Move({100, 20}, 1), Up(), Move({100, 50}, 1);
    EXPECT_AT(PlaceOf(item), 100, 50);
    Up(1);
}

TEST_F(DragAndDrop, EachFingerCarriesACopyOfItsOwn)
{
    const int nodes = panel->GetNode()->ChildCount();
    Down({0, 0}), Move({0, 100}), Down({10, 0}, 1), Move({200, 0}, 1);
    EXPECT_EQ(panel->GetNode()->ChildCount(), nodes + 2);
    // The first finger passes from 100 to 300 without touching A, and its drop on B may not end
    // the drag of the second, which is still over A.
    Move({100, 0}), Move({300, 0}), Up(), Move({210, 0}, 1), Up(1);
    EXPECT_EQ(Heard(), "start start A+ B+ B! B- end A! A- end");
    EXPECT_EQ(panel->GetNode()->ChildCount(), nodes);
}

TEST_F(DragAndDrop, ADragStartedByCodeReleasesTheItemUnderItsOwnTouch)
{
    struct Listener : engine::Component, engine::TouchHandler
    {
        // Keeps only the last call, and counts a lift just if a touch is current at that moment.
        void OnPress(bool pressed) override { isReleased = !pressed && engine::UICamera::currentTouch; }
        bool isReleased = false;
    };
    const Listener* const listener = item->GetNode()->Add<Listener>();
    Down({0, 0});
    // The item is told of the lift while its touch is current, and afterwards no touch may be left
    // current. The finger is still down and goes on to carry the copy.
    item->StartDragging();
    EXPECT_TRUE(listener->isReleased);
    EXPECT_FALSE(engine::UICamera::currentTouch);
    Move({100, 0}), Move({200, 0}), Move({210, 0}), Up();
    EXPECT_EQ(Heard(), "start A+ A! A- end");
}

TEST_F(DragAndDrop, APlainItemAsksWhatItWasDroppedOn)
{
    auto* const plain = Touchable({-300, 0})->GetNode()->Add<UIDragDropItemSetting>();
    // The question is asked inside the release callback, so the answer has to be ready by then.
    plain->SetDragReleaseCallback([&] { Note(plain->GetCurrentHoveredObject() == item->GetNode() ? "item" : "none"); });
    Frames(2);
    Drag({{-300, 0}, {-300, 100}, {-300, 200}});
    Drag({{-300, 200}, {-100, 100}, {0, 0}});
    EXPECT_EQ(Heard(), "none item");
    EXPECT_FALSE(plain->GetSpecifiedPosHoveredObject({1, 1}));
}

TEST_F(DragAndDrop, ASwipeGoesTheWayOfItsSum)
{
    auto* const swipe = panel->GetNode()->Add<UIDragRelease>();
    swipe->_callback = [this](UIDragRelease::Direction dir) { Note(engine::EnumName(dir)); };
    Touchable({-500, 0}, {400, 400})->GetNode()->Add<UIDragReleaseArea>();
    Frames(2);
    // The sum is 30 to the right and 50 up, so it counts as up although it began sideways. The
    // next one, 30 left and 30 up, is a tie and goes to the side. The third returns to its start
    // and gives no direction.
    Drag({{-500, 0}, {-470, 0}, {-470, 50}});
    Drag({{-500, 0}, {-530, 30}});
    Drag({{-500, 0}, {-560, 0}, {-500, 0}});
    EXPECT_EQ(Heard(), "Up Left");
    Down({-500, 0}), Move({-500, 60}), Down({-400, 0}, 1), Move({-300, 0}, 1), Up(), Up(1);
    EXPECT_EQ(Heard(), "Up"); // that of the first finger
}

using SmallInputs = ScriptStage;

TEST_F(SmallInputs, AClickNamesTheLinkUnderIt)
{
    engine::UILabel* const label = Label("[url=first]ab[/url]cd");
    label->overflowMethod(engine::UILabel::Overflow::ResizeFreely);
    auto* const click = Touchable({0, 0}, {400, 100})->GetNode()->Add<UILinkLabelClick>();
    click->Target = panel->GetNode();
    click->SetOnClickCallback([this](const std::optional<std::string>& url) { Note(url.value_or("none")); });
    Frames(2);
    // The width is read after the frames, since ResizeFreely takes it from the text. The three
    // taps fall on the link, on the plain text and outside of the label, where the wider touch
    // area still catches them.
    const float edge = static_cast<float>(label->width()) / 2;
    for (const float x : {2 - edge, edge - 2, -edge - 30})
        Tap({x, 0});
    EXPECT_EQ(Heard(), "first none none");
}

TEST_F(SmallInputs, AMapRegionMovesWithItsNode)
{
    auto* const region = engine::Node::New()->Add<UIPolygonMapNode>();
    EXPECT_FALSE(region->CheckPositionIn({0, 0}));
    // The shape has a notch from above that reaches down to (2, 1). With the node at 10, the point
    // (12, 0.5) lies under the notch and inside, while (12, 2) lies in the notch and outside.
    region->SetPolygonColliderPoints({{0, 0}, {4, 0}, {4, 4}, {2, 1}, {0, 4}});
    region->GetTransform().Position({10, 0, 0});
    EXPECT_TRUE(region->CheckPositionIn({12, 0.5f}));
    EXPECT_FALSE(region->CheckPositionIn({12, 2}));
    EXPECT_FALSE(region->CheckPositionIn({2, 0.5f}));
}

TEST_F(SmallInputs, A3DControllerKeepsItsSizeInThePicture)
{
    auto* const controller = engine::Node::New()->Add<UI3DController>();
    controller->_targetCamera = engine::Node::New()->Add<engine::Camera>();
    // A quarter turn makes the camera look along x, so the controller is 1000 in front of it. It
    // has to grow to 3 there and face the same way as the camera.
    controller->_targetCamera->GetTransform().Euler({0, 90, 0});
    controller->GetTransform().Position({1000, 5, 7});
    UI3DController::LateUpdateUI3DController();
    EXPECT_AT(controller->GetTransform().LocalScale(), 3, 3);
    EXPECT_AT(controller->GetTransform().Forward(), 1, 0);
}

TEST_F(SmallInputs, AnOwnerHasOneTouchStartAction)
{
    const auto noting = [this](const char* what) { return [this, what](const engine::Gesture&) { Note(what); }; };
    QuilletFix::AddOnTouchStart(this, noting("first"));
    // The owner already has an action, so this one is ignored instead of replacing it. Only after
    // a removal is there room for the third.
    QuilletFix::AddOnTouchStart(this, noting("second"));
    Tap({0, 0});
    QuilletFix::RemoveOnTouchStart(this);
    QuilletFix::AddOnTouchStart(this, noting("third"));
    Tap({0, 0});
    QuilletFix::RemoveAll();
    Tap({0, 0});
    EXPECT_EQ(Heard(), "first third");
}

} // namespace
