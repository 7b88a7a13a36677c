/*
 * Builds small trees of widgets below a stage's panel, steps frames and reads back what the panels
 * drew: how widgets fall into draw calls, in which render queues, with which alpha and clip
 * regions, and when a mesh is written anew. A test changes state, calls Step and then looks,
 * because panels gather widgets and fill geometry in that step. Expectations placed before a Step
 * check what must hold at once, such as a draw call given up by a widget just switched off.
 */
#include "stage.h"

#include "engine/animation/clipplayer.h"
#include "engine/core/console.h"
#include "engine/widgets/uiinvisiblewidget.h"
#include "script/state.h"

#include <gmock/gmock.h>

using namespace engine;
using testing::ElementsAre;

namespace
{

struct Panels : Stage, testing::Test
{
    static std::vector<int> Batches(const UIPanel& of)
    {
        std::vector<int> counts;
        for (const auto& call : of.drawCalls())
            counts.push_back(call->widgetCount());
        return counts;
    }
    static std::vector<int> Queues(const UIPanel& of)
    {
        std::vector<int> queues;
        for (const auto& call : of.drawCalls())
            queues.push_back(call->renderQueue());
        return queues;
    }
    /// Brings a field from 0 to 1 by a clip.
    static void Raise(const UIRect* rect, const char* type, const char* field)
    {
        auto* const player = rect->GetNode()->Add<ClipPlayer>();
        // The keys stand at times 0 and 0.1, so a Step of 0.05 stops halfway and a Step of 0.2
        // runs past the end, where the field must stay at 1.
        const std::vector<Track> tracks = {{"", Channel::Field, {0, 0.1f}, {vec4(0), vec4(1)}, type, field}};
        player->Add(Make<Clip>("raise", 0.0f, tracks), "raise");
        player->Play("raise");
    }
    /// With a sprite and a label.
    UIPanel* PanelOfTwoCalls(int depth) const
    {
        UIPanel* made = Add<UIPanel>();
        made->depth(depth);
        Sprite("plain", made);
        Label("a", made);
        return made;
    }
};

TEST_F(Panels, BatchByDepthThenHierarchy)
{
    UISprite *first = Sprite(), *second = Sprite("framed");
    UILabel* label = Label("a");
    UISprite* last = Sprite();
    Add<UIWidget>(); // draws nothing, and parts nothing
    Step();
    // The label's material differs and it stands between the sprites, which cuts their run. A
    // greater depth below moves it behind them, and the three sprites close up.
    EXPECT_THAT(Batches(*panel), ElementsAre(2, 1, 1));
    EXPECT_EQ(first->drawCall(), second->drawCall());
    EXPECT_EQ(first->drawCall()->dynamicMaterial()->MainTexture(), texture.Get());
    // The draw call has a material of its own: the queue is set on it, and the atlas's material is
    // shared with other panels.
    EXPECT_NE(first->drawCall()->dynamicMaterial(), atlas->spriteMaterial.Get());

    label->depth(1);
    Step();
    EXPECT_THAT(Batches(*panel), ElementsAre(3, 1));

    last->GetNode()->SiblingIndex(0);
    second->Enable(false);
    EXPECT_EQ(second->drawCall(), nullptr);
    Step();
    EXPECT_EQ(panel->widgets().front(), last);
    EXPECT_EQ(last->drawCall()->Shape()->Vertices().size(), 8u);

    first->mainTexture(nullptr); // a sprite takes none
    first->spriteName("missing");
    last->atlas(nullptr);
    Step();
    EXPECT_THAT(Batches(*panel), ElementsAre(1));
    EXPECT_EQ(first->spriteName(), "missing");
}

TEST_F(Panels, SortAnewWhenSiblingsUnderAPlainNodeChangePlaces)
{
    const Ref<Node> group = Node::New("group");
    group->Parent(panel->GetNode());
    UISprite *first = Sprite(), *second = Sprite();
    first->GetNode()->Parent(group);
    second->GetNode()->Parent(group);
    Step();
    EXPECT_EQ(panel->widgets().front(), first);

    // The parent of the two carries no widget that could pass the change on, yet the panel's order
    // must be renewed.
    second->GetNode()->SiblingIndex(0);
    Step();
    EXPECT_EQ(panel->widgets().front(), second);
}

TEST_F(Panels, CountQueuesByModeAndCamera)
{
    UIPanel *automatic = PanelOfTwoCalls(1), *effect = Add<UIPanel>(), *startAt = PanelOfTwoCalls(3),
            *fixed = PanelOfTwoCalls(4), *after = PanelOfTwoCalls(5), *inWorld = PanelOfTwoCalls(2);
    effect->depth(2);
    effect->renderQueue = fixed->renderQueue = UIPanel::RenderQueue::Explicit;
    effect->startingRenderQueue = 3010;
    Add<UIInvisibleWidget>(effect);
    startAt->renderQueue = UIPanel::RenderQueue::StartAt;
    startAt->startingRenderQueue = 3005;
    fixed->startingRenderQueue = 3008;
    inWorld->MarkRenderByMainCamera(true);
    Step();
    EXPECT_THAT(Queues(*automatic), ElementsAre(3000, 3001));
    EXPECT_THAT(Queues(*effect), ElementsAre(3010));
    EXPECT_THAT(Queues(*startAt), ElementsAre(3005, 3006));
    EXPECT_THAT(Queues(*fixed), ElementsAre(3008, 3008));
    // Goes on behind the highest queue used so far, not behind the panel just below: effect took
    // 3010, while fixed ended at 3008.
    EXPECT_THAT(Queues(*after), ElementsAre(3011, 3012));
    // A panel drawn by the main camera counts on its own from 3000, though automatic has used 3000
    // and 3001.
    EXPECT_THAT(Queues(*inWorld), ElementsAre(3000, 3001));
    EXPECT_EQ(after->drawCalls()[0]->dynamicMaterial()->Queue(), 3011);
}

TEST_F(Panels, TouchNoMeshWhileIdleOrMovedAsAWhole)
{
    UISprite* sprite = Sprite();
    UILabel* label = Label("a");
    sprite->GetTransform().LocalPosition({0.1f, 7.3f, 0});
    Step();
    Step();
    // These references are read again after later Steps, so they rely on the draw calls keeping
    // their mesh objects and rewriting them in place.
    const Mesh &sprites = *sprite->drawCall()->Shape(), &glyphs = *label->drawCall()->Shape();
    const std::uint32_t spritesBefore = sprites.Version(), glyphsBefore = glyphs.Version();
    // Positions taken through a turn of 30 degrees and a scale of 0.37 come back with rounding
    // errors. Such noise must not count as a widget's own move, or idle meshes would be rebuilt.
    panel->GetTransform().SetLocal({3.3f, 1, 0}, FromEuler({0, 0, 30}), vec3(0.37f));
    Step();
    EXPECT_EQ(glyphs.Version(), glyphsBefore);
    label->text("b");
    Step();
    EXPECT_NE(glyphs.Version(), glyphsBefore);
    EXPECT_EQ(sprites.Version(), spritesBefore);

    sprite->GetTransform().LocalPosition({100, 0, 0});
    Step();
    // Vertices are in the panel's space: the corner at -50 moves by 100 to 50, and the panel's own
    // turn and scale do not show.
    EXPECT_EQ(sprites.Vertices()[0], vec3(50, -50, 0));
}

TEST_F(Panels, FadeInByClipsAlsoWhileGray)
{
    UISprite* const sprite = Sprite();
    Raise(panel, "UIPanel", "alpha");
    Raise(sprite, "UIWidget", "color.a");
    Step(0);
    EXPECT_EQ(sprite->drawCall(), nullptr);
    sprite->SetGray(true);
    // The clips run out while gray has a marker in the place of the colour; the alpha they raise
    // must reach the sprite's own colour too.
    Step(0.2);
    sprite->SetGray(false);
    Step();
    ASSERT_NE(sprite->drawCall(), nullptr);
    EXPECT_EQ(sprite->geometry.cols[0].a, 1);

    sprite->SetGray(true);
    Raise(sprite, "UISprite", "color.g");
    Step(0.05);
    EXPECT_TRUE(UIWidget::IsMarker(sprite->geometry.cols[0])) << "a clip takes it out of its mode";
    Step(0.05);
    sprite->SetGray(false);
    Step();
    EXPECT_EQ(sprite->geometry.cols[0], WHITE);
}

TEST_F(Panels, LeaveAloneWhatAClipIsNotAbout)
{
    UITexture* const picture = Add<UITexture>();
    const UILabel* const label = Label("a", picture);
    picture->mainTexture(texture);
    Step();
    const std::uint32_t glyphs = label->drawCall()->Shape()->Version();
    Raise(picture, "UITexture", "intensity");
    Step(0.05), Step(0.2);
    EXPECT_EQ(picture->intensity(), 1);
    EXPECT_EQ(label->drawCall()->Shape()->Version(), glyphs) << "the text below is drawn anew in each frame";
    EXPECT_EQ(picture->layoutTexture(), nullptr) << "a script's picture passes for the layout's";
}

TEST_F(Panels, ClipAnAnchoredRowWhereverItsSlideShowsIt)
{
    UIWidget* const list = Add<UIWidget>();
    UIPanel* const row = Add<UIPanel>(list);
    row->clipping(UIPanel::Clipping::SoftClip);
    row->SetAnchor(list->GetNode());
    Step();
    const vec4 region = row->baseClipRegion();
    row->GetTransform().TakeSeat();
    // The row now shows 500 to the side of its seat. Its region follows from the anchors and must
    // not shift by that distance.
    row->GetTransform().ShowAt({500, 0, 0});
    Step();
    EXPECT_EQ(row->baseClipRegion(), region);
}

TEST_F(Panels, HandAlphaDownAndLeaveOutWhatIsHiddenOrClipped)
{
    UIWidget* frame = Add<UIWidget>();
    UIPanel* inner = Add<UIPanel>(frame);
    UISprite* sprite = Sprite("plain", inner);
    EXPECT_TRUE(sprite->isVisible());
    Step();
    panel->alpha(0.5f);
    frame->alpha(0.5f);
    Step();
    // 0.5 of the outer panel times 0.5 of the frame: the inner panel also takes on the alpha of a
    // widget above it.
    EXPECT_FLOAT_EQ(sprite->geometry.cols[0].a, 0.25f);
    frame->alpha(0);
    EXPECT_FALSE(sprite->isVisible());
    Step();
    EXPECT_TRUE(inner->drawCalls().empty());
    frame->alpha(1);

    panel->clipping(UIPanel::Clipping::SoftClip);
    inner->clipping(UIPanel::Clipping::SoftClip);
    int moves = 0;
    inner->onClipMove = [&](UIPanel*) { ++moves; };
    // The inner region is 300 by 200 by default. Moved up by 151 it begins at 51, just above the
    // sprite's top edge at 50; moved by 149 it begins at 49, and one unit of the sprite shows.
    inner->clipOffset({0, 151});
    EXPECT_FALSE(sprite->isVisible());
    Step();
    EXPECT_EQ(sprite->drawCall(), nullptr);
    // Silences the next move alone: the count is still 1 after two moves, and the flag is back at
    // true.
    inner->callOnMoveWhenClipRegionChangeThisTime = false;
    inner->clipOffset({0, 149});
    Step();
    ASSERT_NE(sprite->drawCall(), nullptr);
    EXPECT_EQ(sprite->drawCall()->Clips().count, 2);
    EXPECT_EQ(moves, 1);
    EXPECT_TRUE(inner->callOnMoveWhenClipRegionChangeThisTime);
    EXPECT_TRUE(inner->IsVisible({0, 60, 0}));
    EXPECT_FALSE(inner->IsVisible({0, 120, 0})) << "the outer panel clips it";
}

TEST_F(Panels, FollowWidgetsThatMoveAndPanelsThatComeAndGo)
{
    UIWidget* frame = Add<UIWidget>();
    UISprite* sprite = Sprite("plain", frame);
    Step();
    // The new panel comes between the sprite and its former panel, which must hand the sprite over
    // though the sprite itself has not changed.
    UIPanel* inner = frame->GetNode()->Add<UIPanel>();
    inner->alpha(0.5f);
    Step();
    EXPECT_EQ(sprite->drawCall()->panel(), inner);
    EXPECT_FLOAT_EQ(sprite->geometry.cols[0].a, 0.5f);
    EXPECT_TRUE(panel->drawCalls().empty());

    DestroyNow(inner);
    Step();
    EXPECT_EQ(sprite->drawCall()->panel(), panel.Get());
    EXPECT_FLOAT_EQ(sprite->geometry.cols[0].a, 1);

    UIPanel* other = Add<UIPanel>();
    frame->GetNode()->Parent(other->GetNode());
    other->GetNode()->Layer(17);
    Step();
    EXPECT_EQ(sprite->drawCall()->panel(), other);
    EXPECT_EQ(sprite->GetNode()->Layer(), 17);
    EXPECT_EQ(sprite->drawCall()->GetNode()->Layer(), 17);

    DestroyNow(texture);
    Step();
    EXPECT_TRUE(other->drawCalls().empty()) << "an unloaded texture is not drawn white";
    DestroyNow(panel->GetNode());
    // Counts living objects, so a draw call set aside and no longer in drawCalls() would show here
    // too.
    EXPECT_EQ(Object::CountLiving<UIDrawCall>(), 0);
}

TEST_F(Panels, LieBelowThoseInsideThemWhicheverCameFirst)
{
    struct List : Component
    {
        Ref<Node> view;
        void Enabled() { WivelTools::AddChild(view)->Add<UIPanel>(); }
    };
    Node* const node = WivelTools::AddChild(panel->GetNode());
    node->Activate(false);
    auto* const list = node->Add<List>();
    list->view = Add<UIPanel>(list)->GetNode();
    node->Activate(true); // which fills the list before its view comes on
    // The inner panel came on first, so a list kept in order of arrival would end with the view's
    // panel instead.
    EXPECT_EQ(UIPanel::list.back()->GetNode()->Parent(), list->view.Get());
}

TEST_F(Panels, RestWhileSwitchedOffAndWakeAllTheirWidgets)
{
    UISprite *shown = Sprite(), *hiddenMeanwhile = Sprite();
    Step();
    panel->SetUpdatePanel(false);
    EXPECT_EQ(shown->drawCall(), nullptr);
    EXPECT_FALSE(shown->IsUpdateRect());
    panel->GetNode()->Activate(false);
    hiddenMeanwhile->Enable(false);
    // Coming on again must not start a resting panel: it draws nothing until SetUpdatePanel(true).
    panel->GetNode()->Activate(true);
    Step();
    EXPECT_TRUE(panel->drawCalls().empty());
    EXPECT_TRUE(hiddenMeanwhile->IsUpdateRect()) << "a picture that comes now would not show it again";

    panel->SetUpdatePanel(true);
    hiddenMeanwhile->Enable(true);
    Step();
    EXPECT_THAT(Batches(*panel), ElementsAre(2));
}

TEST_F(Panels, SurviveWhatAFillCallbackDoes)
{
    // These run inside onPostFill, while a panel is still working through its widgets. Between
    // them they remove the widget, its panel or a neighbour, stop a panel, start a second update
    // within the first, add widgets and move one away.
    const std::vector<std::function<void(UIWidget&)>> deeds{
        [](UIWidget& widget) { DestroyNow(widget.GetNode()); },
        [](UIWidget& widget) { DestroyNow(widget.panel()->GetNode()); },
        [](UIWidget& widget) { DestroyNow(widget.panel()); },
        [](UIWidget& widget) { widget.panel()->SetUpdatePanel(false); },
        [](UIWidget& widget) { DestroyNow(widget.panel()->widgets().front()); },
        [](UIWidget&) { UIPanel::list.back()->Enable(false); },
        [](UIWidget&) { UIPanel::list.front()->Refresh(), UIPanel::LateUpdateUIPanels(); },
        [this](UIWidget& widget)
        {
            for (int i = 0; i < 40; ++i)
                Sprite("plain", &widget);
        },
        [this](UIWidget& widget) { widget.GetNode()->Parent(panel->GetNode()); },
    };
    for (const auto& deed : deeds)
    {
        const Ref<Node> home = PanelOfTwoCalls(1)->GetNode(), next = PanelOfTwoCalls(2)->GetNode();
        Step();
        Sprite("plain", &home->GetTransform())->onPostFill = [&](UIWidget& widget, auto&&...)
        {
            widget.onPostFill = nullptr;
            deed(widget);
        };
        Step();
        Step();
        for (const UIPanel* one : UIPanel::list)
            for (const UIWidget* widget : one->widgets())
                EXPECT_EQ(widget->drawCall() != nullptr, one->IsUpdatePanel());
        DestroyNow(home);
        DestroyNow(next);
    }
}

TEST_F(Panels, CanBeMendedByScripts)
{
    const Console::Recording console;
    script::State& state = script::State::Create();
    state.Start();
    // Mode 1 runs the script along with the method, so the sprite still draws. Mode 3 puts the
    // script in its place, so the label fills nothing, and leaving a panel must work without the
    // widget's own Disabled.
    state.Run(R"(fills = 0
                 hotfix("UISprite.OnFill", 1, function(sprite) fills = fills + UIWidget.Pivot.Top end)
                 hotfix("UISprite.OnUpdate", 1, function() isSteppedThoughIdle = true end)
                 hotfix("UILabel.OnFill", 3, function() end)
                 hotfix("UIWidget.Disabled", 3, function() end))");
    UISprite* sprite = Sprite();
    Label("a");
    Step();
    EXPECT_THAT(Batches(*panel), ElementsAre(1));
    DestroyNow(sprite);
    Step();
    EXPECT_TRUE(panel->drawCalls().empty());
    // The sum is 1 just if OnFill ran once and the script reads Pivot.Top as 1.
    state.Run("assert(fills == 1 and isSteppedThoughIdle)");
    script::State::Close();
    // The message is put together only when the check fails, so front() is not called on an empty
    // list.
    EXPECT_TRUE(console.Lines().empty()) << console.Lines().front().text;
}

TEST_F(Panels, ConstrainContentToTheirRegion)
{
    panel->clipping(UIPanel::Clipping::SoftClip);
    panel->softBorderPadding = false;
    UISprite* sprite = Sprite();
    sprite->GetTransform().LocalPosition({140, -90, 0});
    // The region is 300 by 200 and the sprite 100 by 100, so its centre may be 100 off sideways
    // and 50 up or down: 140, -90 becomes 100, -50. True means it had to move; the second call
    // finds nothing to do.
    EXPECT_TRUE(panel->ConstrainTargetToBounds(&sprite->GetTransform(), true));
    EXPECT_EQ(sprite->GetTransform().LocalPosition(), vec3(100, -50, 0));
    EXPECT_FALSE(panel->ConstrainTargetToBounds(&sprite->GetTransform(), true));

    sprite->width(400); // wider than the region, which it is to cover
    // The sprite now spans -100 to 300 and leaves the region bare from -150 to -100, so it must go
    // 50 to the left. With false the move is spread over later frames, hence the Steps.
    EXPECT_TRUE(panel->ConstrainTargetToBounds(&sprite->GetTransform(), false));
    for (int i = 0; i < 60; ++i)
        Step();
    EXPECT_EQ(sprite->GetTransform().LocalPosition(), vec3(50, -50, 0));
}

} // namespace
