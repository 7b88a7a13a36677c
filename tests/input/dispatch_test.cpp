/*
 * Plays touches and mouse buttons into UICamera and compares the handler calls that come out with
 * an expected text. Button() puts a Listener on a sprite; the Listener turns a call into a word,
 * Button() adds the node's name and notes it, and Heard() hands over the notes collected since it
 * was last asked. The later tests cover picking by depth and clipping, resize callbacks and a
 * dragged item. Settings such as ignoreAllEvents and fallThrough are static, so the tests that
 * change them put them back.
 */
#include "input/touchstage.h"

#include "engine/core/application.h"
#include "engine/input/input.h"
#include "engine/widgets/controls/uidragdropitem.h"
#include "engine/widgets/events/uicamerafix.h"

namespace engine
{
namespace
{

// The note function has to be set before the first touch arrives, since calling an empty
// std::function throws.
struct Listener : Component, TouchHandler
{
    std::function<void(const std::string&)> note;

    void OnPress(bool pressed) override { note(pressed ? "press" : "release"); }
    void OnSelect(bool selected) override { note(selected ? "select" : "deselect"); }
    void OnDragStart() override { note("start"); }
    void OnDrag(const vec2& delta) override { note("drag" + std::to_string(Rounded(delta.x))); }
    void OnDragOut(Node*) override { note("out"); }
    void OnDragOver(Node*) override { note("over"); }
    void OnDragEnd() override { note("end"); }
    void OnClick() override { note("click"); }
    void OnDoubleClick() override { note("double"); }
};

struct Dispatch : TouchStage
{
    /// Notes "name:call", then does what it is told.
    Ref<UISprite> Button(const std::string& name, const vec2& place, std::function<void(const std::string&)> then = {})
    {
        UISprite* sprite = Touchable(place);
        // Both parameters are copied into the handler, because it is called long after Button()
        // has returned.
        sprite->GetNode()->Add<Listener>()->note = [=, this](const std::string& call)
        {
            // Noted first, so that the call is on record even if what follows destroys the node.
            Note(name + ":" + call);
            if (then)
                then(call);
        };
        return sprite;
    }
    // lastHit is read only after a successful cast, so a miss gives null and not the node of an
    // earlier hit.
    static Node* Hit(const vec2& place) { return UICamera::Raycast(Pixel(place)) ? UICamera::lastHit.Get() : nullptr; }
};

TEST_F(Dispatch, TapsClickAndSelect)
{
    Button("a", {0, 0});
    Button("b", {200, 0});
    Tap({0, 0});
    EXPECT_EQ(Heard(), "a:press a:select a:release a:click");
    Tap({0, 0});
    EXPECT_EQ(Heard(), "a:press a:release a:click a:double");
    // Long enough to break the double click: the same tap now gives a plain click.
    Frames(20);
    Tap({0, 0});
    EXPECT_EQ(Heard(), "a:press a:release a:click");
    Tap({200, 0});
    // The new node is pressed before the old selection is dropped, and that happens before the new
    // one is made.
    EXPECT_EQ(Heard(), "b:press a:deselect b:select b:release b:click");
    Tap({0, 0});
    EXPECT_TRUE(Heard().ends_with("a:double")) << "the other thumb tapped in between";
    Tap({500, 0});
    EXPECT_EQ(Heard(), "a:deselect");
    EXPECT_FALSE(UICamera::currentTouch || UICamera::hoveredObject());
}

TEST_F(Dispatch, ATapOnTheEdgeOfAButtonThatShrinksClicks)
{
    // Declared ahead of Button(), since the handler captures it by reference and reads it when the
    // first call comes.
    Ref<UISprite> a;
    a = Button("a", {0, 0},
               [&](const std::string& call)
               {
                   if (call == "press" || call == "release")
                       a->GetTransform().LocalScale(vec3(call == "press" ? 0.9f : 1));
               });
    Tap({48, 0});
    EXPECT_TRUE(Heard().ends_with("a:release a:click"));
}

TEST_F(Dispatch, ADragLeavesAndEntersNodesAndItsDeltasAddUp)
{
    const auto a = Button("a", {0, 0}), b = Button("b", {200, 0});
    Down({0, 0});
    Heard();
    // Six units are too short to begin a drag. Six more begin it, and the first delta is then the
    // whole 12, so the deltas add up to the full way: 12 + 188 = 200.
    Move({6, 0});
    EXPECT_EQ(Heard(), "");
    Move({12, 0});
    EXPECT_EQ(Heard(), "a:start a:drag12");
    Frames();
    Move({200, 0});
    EXPECT_EQ(Heard(), "a:out b:over a:drag188");
    // The press stays with a for the whole drag, while hovering follows the finger to b.
    EXPECT_TRUE(UICamera::IsPressed(a->GetNode()));
    EXPECT_EQ(UICamera::hoveredObject(), b->GetNode());
    Up();
    EXPECT_EQ(Heard(), "a:release a:end");
    EXPECT_FALSE(UICamera::IsPressed(a->GetNode()));
}

TEST_F(Dispatch, APressAlwaysGetsItsReleaseButNoClickWhenCancelled)
{
    const auto a = Button("a", {0, 0});
    // The last three lift the finger themselves while the obstacle is in place, so the loop's own
    // Up() finds nothing held.
    const std::function<void()> disturbances[] = {
        [] { Application::Focus(false); },
        [&] { camera->Get<UICamera>()->Enable(false), camera->Get<UICamera>()->Enable(true); },
        [&] { a->Get<Collider>()->Enable(false), Up(), a->Get<Collider>()->Enable(true); },
        [] { UICamera::ignoreAllEvents = true, Up(), UICamera::ignoreAllEvents = false; },
        [&] { root->Get<Loops>()->Enable(false), Up(), root->Get<Loops>()->Enable(true); }};
    for (const auto& disturb : disturbances)
    {
        Down({0, 0});
        // Also drops the notes of the round before, so a release found below belongs to this
        // round.
        Heard();
        disturb();
        Up();
        // Searches the notes directly, because Heard() would empty them before the second check.
        EXPECT_NE(heard.find("a:release"), heard.npos) << &disturb - disturbances;
        EXPECT_EQ(heard.find("click"), heard.npos) << &disturb - disturbances;
    }
}

TEST_F(Dispatch, EveryCallMayDestroyItsNodeOrTheCamera)
{
    for (const bool destroysCamera : {false, true})
        for (const std::string last : {"press", "select", "start", "drag20", "out", "over", "release", "end", "click"})
        {
            Ref<UISprite> a;
            a = Button("a", {0, 0},
                       [&](const std::string& call)
                       {
                           if (call != last)
                               return;
                           DestroyNow(a->GetNode());
                           if (destroysCamera)
                               DestroyNow(camera->Get<UICamera>());
                       });
            // Goes out and back so that one gesture yields all nine calls: 20 units begin the
            // drag, 300 leaves the node, 0 enters it again and makes a click possible.
            Down({0, 0}), Move({20, 0}), Move({300, 0}), Move({0, 0}), Up();
            // Ending with this call shows that the node heard nothing after it was destroyed.
            EXPECT_TRUE(Heard().ends_with("a:" + last)) << last;
            if (destroysCamera)
                camera->GetNode()->Add<UICamera>();
        }
}

TEST_F(Dispatch, OtherMouseButtonsHaveIdsOfTheirOwn)
{
    Button("a", {0, 0}, [this](const std::string&) { Note(std::to_string(UICamera::currentTouchID)); });
    InputFeed::PointerMove(Pixel({0, 0}));
    InputFeed::Button(Input::SECONDARY, true);
    InputFeed::Button(Input::SECONDARY, false);
    Frames();
    EXPECT_EQ(Heard(), "a:press -2 a:select -2 a:release -2 a:click -2");
    UICamera::selectedObject(nullptr);
}

TEST_F(Dispatch, PicksWhatIsDrawnOnTopAndNothingThatIsClippedAway)
{
    UISprite *high = Touchable({0, 0}), *low = Touchable({0, 0});
    EXPECT_EQ(Hit({0, 0}), low->GetNode()); // the later one of equal depths
    high->depth(5);
    EXPECT_EQ(Hit({0, 0}), high->GetNode());

    // A collider without a widget lies under its own buttons.
    UIPanel* above = Add<UIPanel>();
    above->depth(1);
    BoxCollider* group = Add<BoxCollider>(above);
    group->size = {400, 400, 0};
    // Without a widget below it the group does not cover high, although its panel is the higher
    // one.
    EXPECT_EQ(Hit({0, 0}), high->GetNode());
    // With a button below it the group counts as part of the upper panel and beats high, but stays
    // under the button.
    UISprite* button = Touchable({100, 0}, {100, 100}, group);
    EXPECT_EQ(Hit({0, 0}), group->GetNode());
    EXPECT_EQ(Hit({100, 0}), button->GetNode());

    above->clipping(UIPanel::Clipping::SoftClip);
    // Leaves x from 80 to 120 visible. At 0 the pick falls to high on the other panel; at 140 the
    // button is there but clipped, so nothing is hit.
    above->baseClipRegion({100, 0, 40, 40});
    EXPECT_EQ(Hit({0, 0}), high->GetNode());
    EXPECT_EQ(Hit({140, 0}), nullptr);
    UICamera::fallThrough = root;
    EXPECT_EQ(UICamera::GetRayHitObject(), root);
    UICamera::fallThrough = nullptr;

    camera->Get<UICamera>()->eventReceiverMask = 1 << 16;
    EXPECT_EQ(Hit({0, 0}), nullptr);
}

TEST_F(Dispatch, OwnersHearOfAResizeOnceAndMayLeaveInsideIt)
{
    // Two variables that serve as owners by their addresses; their values play no part.
    const int first = 0, second = 0;
    UICameraFix::AddOnScreenResize(&first, [&] { Note("first"), UICameraFix::RemoveOnScreenResize(&first); });
    UICameraFix::AddOnScreenResize(&second, Noting("second"));
    // A second callback for the same owner is not taken: "again" is never heard.
    UICameraFix::AddOnScreenResize(&second, Noting("again"));
    // The repeated 1000 is no resize, so there are two notifications, and "first" has left during
    // the first of them.
    for (const int width : {1000, 1000, 900})
        Screen::Resize(width, 600), Frames();
    EXPECT_EQ(Heard(), "first second second");
    UICameraFix::RemoveOnScreenResize(&second);
}

struct DroppedItem : UIDragDropItem
{
    static inline std::vector<Ref<Node>> surfaces;

    void OnDragDropRelease(Node* surface) override
    {
        surfaces.push_back(surface);
        UIDragDropItem::OnDragDropRelease(surface);
    }
};
const auto droppedItemType = Register<DroppedItem>("DroppedItem").Base<UIDragDropItem>();

TEST_F(Dispatch, AnItemOrItsCopyFollowsTheFingerToASurface)
{
    const Ref<Node> slot = Touchable({300, 0})->GetNode();
    auto* item = Touchable({0, 0})->GetNode()->Add<DroppedItem>();
    item->cloneOnDrag = true;
    Down({0, 0}), Move({50, 0}), Move({300, 20});
    // The copy is the newest child of the panel. It follows the finger while the item itself stays
    // at 0,0.
    const Ref<Node> copy = panel->GetNode()->Children().back();
    EXPECT_AT(copy->GetTransform().LocalPosition(), 300, 20);
    Up();
    EXPECT_FALSE(copy);
    EXPECT_AT(PlaceOf(item), 0, 0);

    item->cloneOnDrag = false;
    Down({0, 0}), Move({300, 0});
    // Switching the item off ends its drag where it is and reports a null surface, the second
    // entry checked below.
    item->Enable(false); // without a surface
    Up();
    EXPECT_AT(PlaceOf(item), 300, 0);
    EXPECT_TRUE(item->Get<Collider>()->IsEnabled());
    // The exchange also empties the static list, so it holds no nodes after the test.
    EXPECT_EQ(std::exchange(DroppedItem::surfaces, {}), (std::vector<Ref<Node>>{slot, nullptr}));
}

} // namespace
} // namespace engine
