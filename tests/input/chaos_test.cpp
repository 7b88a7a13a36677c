/*
 * Changes a tree of widgets at random, from the test itself and from inside the handlers that its
 * touches set off, and checks that the picture kept up to date step by step equals one built from
 * nothing. A shared budget of changes for each frame keeps handlers that trigger handlers from
 * running on forever. A second test replaces the step by which components sign off and checks that
 * the later passes still leave destroyed ones alone.
 */
#include "input/touchstage.h"

#include "engine/core/console.h"
#include "engine/rendering/assets/mesh.h"
#include "engine/widgets/controls/uidragdropitem.h"
#include "engine/widgets/controls/uidragscrollview.h"
#include "engine/widgets/controls/uiinput.h"
#include "engine/widgets/controls/uiscrollview.h"
#include "engine/widgets/controls/uislider.h"
#include "engine/widgets/tween/transformtweens.h"
#include "engine/widgets/tween/uiplaytween.h"
#include "engine/widgets/tween/widgettweens.h"
#include "script/state.h"
#include "ui/input/uitouchdragmove.h"

#include <random>

using namespace engine;

namespace
{

// Turns every touch event into the same callback, so the tree can change, and this very node can
// vanish, in the middle of an event being passed on.
struct Meddler : Component, TouchHandler
{
    Callback<void()> act;

    void OnPress(bool) override { Act(); }
    void OnSelect(bool) override { Act(); }
    void OnDragStart() override { Act(); }
    void OnDrag(const vec2&) override { Act(); }
    void OnDragOut(Node*) override { Act(); }
    void OnDragEnd() override { Act(); }
    void OnClick() override { Act(); }
    // Calls a copy, because the callback may destroy this component and its act with it. The copy
    // lives until the call has returned.
    void Act() const { Callback<void()>{act}(); }
};
const auto meddlerType = Register<Meddler>("Test.Meddler").Base<Component>();

/// Fingers wander over controls whose handlers add, move, hide and destroy at random.
struct WidgetChaos : TouchStage
{
    // Gives 0 to end - 1. The end must be above 0, as it is used as a divisor.
    int Below(int end) { return static_cast<int>(random() % static_cast<unsigned>(end)); }
    vec2 AnyPlace() { return vec2(Below(300) - 150, Below(300) - 150); }
    Ref<Node> AnyNode()
    {
        // Hidden nodes are included, so they can be shown again. The panel's own node is among
        // them as well, which is why ChangeAnything() has to look out for it.
        const std::vector<Transform*> all = panel->GetNode()->GetAllBelow<Transform>(true);
        return all[random() % all.size()]->GetNode();
    }

    void AddControl(Node& parent)
    {
        const Ref<Node> node = WivelTools::AddChild(&parent);
        node->Add<BoxCollider>()->size = {150, 150, 0};
        node->Add<Meddler>()->act = act;
        node->Add<UIDragScrollView>();
        // Values 0 to 5 add a kind of control. With 6 to 8 the node stays a plain one with a
        // collider and a meddler, which happens in a third of the cases.
        switch (Below(9))
        {
        case 0:
            node->Add<UIPanel>()->clipping(UIPanel::Clipping::SoftClip);
            node->Get<UIPanel>()->onClipMove = [this](UIPanel*) { act(); };
            node->Add<UIScrollView>()->movement = UIScrollView::Movement::Unrestricted;
            node->Get<UIScrollView>()->onDragFinished = node->Get<UIScrollView>()->onDraggedToEndPosition = act;
            // Most nodes have no scroll bar, so this often passes null. A bar that is found may be
            // destroyed later, while the view still refers to it.
            node->Get<UIScrollView>()->verticalScrollBar(AnyNode()->Get<UIScrollBar>());
            break;
        case 1:
            node->Add<UIInput>()->label = Label("name", &node->GetTransform());
            node->Get<UIInput>()->onChange.Add(act);
            break;
        case 2:
            node->Add<UIScrollBar>()->foregroundWidget(Sprite("framed", &node->GetTransform()));
            node->Get<UIScrollBar>()->onChange.Add(act);
            break;
        case 3:
            node->Add<UIDragDropItem>()->cloneOnDrag = Below(2);
            break;
        case 4:
            node->Add<UITouchDragMove>()->SetTouchDragMoveCallback(act);
            break;
        case 5:
            node->Add<UIPlayTween>()->includeChildren = true;
            node->Get<UIPlayTween>()->onFinished.Add(act);
            break;
        }
        for (int i = 0; i < 2; ++i)
            Sprite("plain", &node->GetTransform())->GetTransform().LocalPosition({AnyPlace(), 0});
    }

    void ChangeAnything()
    {
        // References and not plain pointers, since a change may set off handlers that destroy
        // either node.
        const Ref<Node> node = AnyNode(), other = AnyNode();
        const int what = Below(16);
        // The panel's own node only ever gets new children. Destroying or moving it would take the
        // whole stage away.
        if (what < 2 || node == panel->GetNode())
        {
            // The size is tested before adding, so the tree may end a little above 80 but can't
            // keep growing.
            if (panel->GetNode()->GetAllBelow<Transform>(true).size() < 80)
                AddControl(*node);
            return;
        }
        UIWidget* const widget = node->Get<UIWidget>();
        UIRect* const rect = node->Get<UIRect>();
        const Ref<Component> part = node->Components()[random() % node->Components().size()];
        // Below(3) used as a switch means off for 0 and on for 1 and 2, so things are shown more
        // often than hidden. Moving or anchoring a node to one below it is ruled out, as that
        // would make a circle. A case whose condition fails, such as 9 on a node without a rect,
        // falls through to the last two branches and plays or stops a tween, just as 15 does.
        if (what == 2 && Below(2))
            DestroyNow(node);
        else if (what == 2)
            Destroy(node);
        else if (what == 3)
            DestroyNow(part);
        else if (what == 4)
            part->Enable(Below(3));
        else if (what == 5)
            node->Activate(Below(3));
        else if (what == 6 && !other->IsBelow(node))
            node->Parent(other, false);
        else if (what == 7)
            node->SiblingIndex(Below(3));
        else if (what == 8)
            node->GetTransform().LocalPosition({AnyPlace(), 0});
        else if (what == 9 && rect)
            rect->alpha(static_cast<float>(Below(3)) / 2);
        else if (what == 10 && widget)
            widget->depth(Below(2));
        else if (what == 11 && widget && !other->IsBelow(node))
            widget->SetAnchor(UIRect::LEFT, {other, 0, Below(20)});
        else if (UIPanel* own = node->Get<UIPanel>(); what == 12)
            if (own)
                own->SetUpdatePanel(Below(3));
            else
                node->Add<UIPanel>();
        else if (what == 13)
            TweenPosition::Begin(*node, 0.1f, {AnyPlace(), 0})->SetOnFinished(act);
        else if (what == 14)
            TweenAlpha::Begin(*node, 0.1f, 1);
        else if (UIPlayTween* play = node->GetAbove<UIPlayTween>(true); play && Below(3))
            play->Play(Below(2));
        else if (play)
            play->Stop();
    }

    void MoveAFinger()
    {
        // The second finger is used one time in five. Of eight values one lifts, two press and
        // five move, in no sensible order: a finger may be lifted that was never down.
        const int finger = Below(5) == 0, what = Below(8);
        if (what == 0)
            InputFeed::FingerUp(finger);
        else if (what < 3)
            InputFeed::FingerDown(finger, Pixel(AnyPlace()));
        else
            InputFeed::FingerMove(finger, Pixel(AnyPlace()));
        // Typed every time, so whichever input is selected changes its text too.
        InputFeed::Text("a");
    }

    /// Each panel's vertices and their alphas, in the order of drawing.
    std::vector<vec4> Picture() const
    {
        spare->Refresh(); // lets the pass run again
        UIPanel::LateUpdateUIPanels();
        std::vector<vec4> picture;
        // Position and alpha go into one vec4, so a plain comparison finds a vertex that has
        // moved, faded, vanished or changed its place in the order.
        for (const UIPanel* own : UIPanel::list)
            for (const Ref<UIDrawCall>& call : own->drawCalls())
                for (std::size_t i = 0; i < call->Shape()->Vertices().size(); ++i)
                    picture.emplace_back(call->Shape()->Vertices()[i], call->Shape()->Colors()[i].a);
        return picture;
    }

    // Not seeded, so every run draws the same numbers and a failing frame can be reached again.
    std::mt19937 random;
    int actsLeft = 0;
    const Callback<void()> act = [this]
    {
        // Counted down before the change, because the change may call this again from within. At 0
        // nothing happens and no random number is drawn.
        if (actsLeft > 0 && Below(2))
            --actsLeft, ChangeAnything();
    };
    // Lies outside the test's panel, so no random change can destroy it.
    const Ref<UIPanel> spare = Node::New("spare")->Add<UIPanel>();
};

TEST_F(WidgetChaos, PanelsShowWhatARebuildWouldShow)
{
    const Console::Recording console;
    for (int frame = 0; frame < 3000; ++frame)
    {
        if (frame % 100 == 0) // or all would be hidden in the end
        {
            while (panel->GetNode()->ChildCount() > 0)
                DestroyNow(panel->GetNode()->Child(0));
            for (int i = 0; i < 12; ++i)
                AddControl(*AnyNode());
        }
        // One direct change and up to six from handlers make at most 7 in a frame.
        actsLeft = 6;
        ChangeAnything();
        MoveAFinger();
        Frames();
        // From here on handlers must change nothing, or the two pictures would be of different
        // trees.
        actsLeft = 0;

        const std::vector<vec4> kept = Picture();
        // Marks every panel for a full rebuild. Whatever the step by step update had missed now
        // shows as a difference.
        for (UIPanel* own : UIPanel::list)
            own->Refresh();
        ASSERT_TRUE(kept == Picture()) << "in frame " << frame;
    }
    // Odd sizes and anchors make these two messages normal here. Any other line on the console
    // fails the test.
    for (const Console::Line& line : console.Lines())
        EXPECT_TRUE(line.text.starts_with("Check content") || line.text.starts_with("widget.width")) << line.text;
}

TEST_F(WidgetChaos, NoPassMeetsADestroyedObjectWhoseDisableStepAScriptReplaced)
{
    script::State& state = script::State::Create();
    state.Start();
    for (const std::string name : {"UITweener", "UIPlayTween", "UIProgressBar", "UIScrollView", "UITouchDragMove",
                                   "BindWithTransform", "UICamera"})
    {
        const Ref<Node> node = WivelTools::AddChild(root);
        // The tweener is tried through TweenScale, one of its kinds, while the replaced methods
        // remain those of UITweener.
        node->Add(name == "UITweener" ? "TweenScale" : name);
        Frames(2);
        // With an empty Disabled the component can't sign off when it is destroyed, so a pass may
        // still have it on its list.
        state.Run("hotfix('" + name + ".Disabled', 3, function() end)");
        DestroyNow(node);
        // Replaced only after the destruction, so steps counts just the calls made in the one
        // frame that follows. The scroll view does its work in _LateUpdate, the others in _Update.
        state.Run("steps = 0 hotfix('" + name + (name == "UIScrollView" ? "._LateUpdate" : "._Update") +
                  "', 1, function() steps = steps + 1 end)");
        Frames();
        // The comparison becomes "1" for UICamera, as the stage's own camera is still alive and
        // runs once, and "0" for the rest.
        state.Run("assert(steps == " + std::to_string(name == "UICamera") + ", '" + name + "')");
    }
    script::State::Close();
}

} // namespace
