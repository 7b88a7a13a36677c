/*
 * Checks where widgets end up and how large they are: pivots, aspect ratios, edges anchored to
 * other rects, a root that fits the design to the screen, and measured bounds; the last test turns
 * to colour modes. Anchors are mostly resolved in Step, and a whole chain has to settle within
 * one, whatever order its widgets were made in. Areas are written as left, bottom, right, top, and
 * a new widget is 100 by 100 about its centre.
 */
#include "engine/core/meanwhile.h"
#include "foundation/nodes/transformextensions.h"
#include "recordedlog.h"
#include "stage.h"

#include "engine/core/console.h"
#include "engine/physics/collider.h"
#include "engine/rendering/camera.h"
#include "engine/widgets/events/uicamera.h"
#include "engine/widgets/wivelmath.h"
#include "script/state.h"
#include "ui/toolkit/zowidgethost.h"

#include <gtest/gtest.h>

using namespace engine;

namespace
{

struct Rects : Stage, testing::Test
{
    /// Root and camera on the panel's node.
    UIRoot* MakeRoot() const
    {
        Camera* camera = Add<Camera>();
        camera->isOrthographic = true;
        // Half the view is 1 unit high, and the root scales by 2 over its active height, so the
        // active height fills the view exactly.
        camera->orthographicSize = 1;
        camera->nearPlane = -10;
        return panel->GetNode()->Add<UIRoot>();
    }
    static vec4 AreaInParent(const UIWidget& widget)
    {
        const vec2 position = widget.GetTransform().LocalPosition();
        // The local area is measured from the pivot; adding the position gives it in the parent's
        // space. From -50 to 50 at 880 becomes 830 to 930. Scale and rotation are left out.
        return widget.LocalArea() + vec4(position, position);
    }
    static Color Bytes(float r, float g, float b, float a) { return {r / 255, g / 255, b / 255, a / 255}; }
};

TEST_F(Rects, KeepTheirPictureWhenThePivotChangesAndTheirRatioWhenSized)
{
    UIWidget* widget = Add<UIWidget>();
    const BoxCollider* box = widget->GetNode()->Add<BoxCollider>();
    widget->autoResizeBoxCollider = true;
    widget->SetDimensions(200, 100);
    // The position has to move to -100, 50 to keep the picture in place. The box, measured from
    // the new pivot, gets its centre at 100, -50.
    widget->pivot(UIWidget::Pivot::TopLeft);
    EXPECT_EQ(AreaInParent(*widget), vec4(-100, -50, 100, 50));
    EXPECT_EQ(box->centre, vec3(100, -50, 0));

    widget->keepAspectRatio(UIWidget::AspectRatioSource::BasedOnWidth);
    widget->SetDimensions(2400, 0);
    EXPECT_EQ(box->size, vec3(2400, 1200, 0));
    widget->keepAspectRatio(UIWidget::AspectRatioSource::BasedOnHeight);
    widget->SetDimensions(0, 300);
    EXPECT_EQ(widget->width(), 600);
    widget->keepAspectRatio(UIWidget::AspectRatioSource::Free);
    // Without a ratio to keep, sizes below the minimum of 2 are raised to it.
    widget->SetDimensions(-5, 0);
    EXPECT_EQ(widget->localSize(), vec2(2, 2));
}

TEST_F(Rects, ArePlacedOnceTheyHaveBegunToGrowFromNothing)
{
    UIWidget* window = Add<UIWidget>();
    UIWidget* inset = Add<UIWidget>(window);
    window->SetDimensions(900, 500);
    inset->SetAnchor(window->GetNode(), 40, 40, -40, -40);
    inset->updateAnchors(UIRect::AnchorUpdate::OnEnable);
    Step();
    window->GetNode()->Activate(false);                  // and in the next frame a tween begins
    window->GetTransform().LocalPosition({0, 10000, 0}); // where the world is too coarse for a tiny window
    // The node comes on in the first round only, at scale 0, so the placement must wait until it
    // can be measured. Floats near 10000 lie about 0.001 apart, while at scale 0.0001 an inset of
    // 40 is a mere 0.004: placing it then would give a wrong size.
    for (const float scale : {0.0f, 0.0001f, 0.5f})
    {
        window->GetTransform().LocalScale(vec3(scale));
        window->GetNode()->Activate(true);
        Step();
    }
    EXPECT_EQ(inset->localSize(), vec2(820, 420));

    inset->GetNode()->Activate(false); // it grows itself, where a script wants it
    inset->GetTransform().LocalScale(vec3(0));
    inset->GetNode()->Activate(true);
    Step();
    // Its own zero scale is no reason to wait. It was placed in the Step before, so this move has
    // to stand.
    inset->GetTransform().LocalPosition({7, 8, 0});
    Step();
    EXPECT_EQ(inset->GetTransform().LocalPosition(), vec3(7, 8, 0));
}

TEST_F(Rects, FitWhatIsOutsideOfTheirWindowBeforeItHasASize)
{
    UIWidget *window = Add<UIWidget>(), *outside = Add<UIWidget>();
    outside->SetDimensions(400, 300);
    // Neither scale can be inverted. The second is flat in depth alone, but a plain matrix inverse
    // fails there just as it does for 0.
    for (const vec3 scale : {vec3(0), vec3(1, 1, 0)})
    {
        window->GetTransform().LocalScale(scale);
        UIWidget* cover = Add<UIWidget>(window);
        cover->SetAnchor(outside->GetNode());
        Step();
        EXPECT_EQ(cover->localSize(), vec2(400, 300));
    }
}

TEST_F(Rects, FollowAChainOfAnchorsInOneFrame)
{
    MakeRoot();
    UIWidget *corner = Add<UIWidget>(), *inset = Add<UIWidget>(), *once = Add<UIWidget>();
    inset->SetAnchor(panel->GetNode(), 10, 20, -30, -40);
    once->SetAnchor(inset->GetNode());
    once->updateAnchors(UIRect::AnchorUpdate::OnEnable);
    // The corner was made before the inset it hangs on, so going by hierarchy would place it by
    // last frame's edge. The inset's right edge is 960 - 30 = 930, and the corner spans the 100
    // before it.
    corner->SetAnchor(UIRect::LEFT, {inset->GetNode(), 1, -100});
    corner->SetAnchor(UIRect::RIGHT, {inset->GetNode(), 1, 0});
    Step();
    EXPECT_EQ(AreaInParent(*inset), vec4(-950, -520, 930, 500));
    EXPECT_EQ(AreaInParent(*corner), vec4(830, -50, 930, 50));

    // At a height of 1080 this screen is 2400 wide, so the inset's right edge goes to 1200 - 30 =
    // 1170. The rect placed on enabling keeps 1880 until it is told to update, then takes 2400 -
    // 40 = 2360.
    Screen::Resize(1200, 540);
    Step();
    EXPECT_EQ(AreaInParent(*corner), vec4(1070, -50, 1170, 50));
    EXPECT_EQ(once->width(), 1880);
    once->GetNode()->Send("UpdateAnchors");
    EXPECT_EQ(once->width(), 2360);

    // Moving an anchored rect changes its offsets, so the shift from 1170 to 1100 outlasts the
    // Step. The corner has its updating off and stays.
    inset->MoveRect(-70, 0);
    corner->SetUpdateRect(false);
    Step();
    EXPECT_EQ(AreaInParent(*inset).z, 1100);
    EXPECT_EQ(AreaInParent(*corner).z, 1170);
    corner->SetUpdateRect(true);
    inset->SetRect(0, 0, 300, 200);
    Step();
    EXPECT_EQ(AreaInParent(*corner), vec4(200, -50, 300, 50));

    inset->SetAnchor(corner->GetNode()); // a ring ends
    Step();
    DestroyNow(corner->GetNode());
    Step();
    EXPECT_FALSE(inset->isAnchored());
}

TEST_F(Rects, FollowWhatStandsAboveAHiddenOne)
{
    UIWidget *title = Add<UIWidget>(), *optional = Add<UIWidget>(), *text = Add<UIWidget>();
    for (const auto& [next, above] : {std::pair(optional, title), std::pair(text, optional)})
    {
        next->SetAnchor(UIRect::BOTTOM, {above->GetNode(), 0, -100});
        next->SetAnchor(UIRect::TOP, {above->GetNode(), 0, 0});
    }
    Step();
    // A hidden widget still has to pass positions on. The title's bottom goes to -150, the hidden
    // one would span -250 to -150, and the text hangs below that.
    optional->GetNode()->Activate(false);
    Step();
    title->SetRect(-50, -150, 100, 200);
    Step();
    EXPECT_EQ(AreaInParent(*text), vec4(-50, -350, 50, -250));
}

TEST_F(Rects, StandBelowOneAnotherInALongPageWithoutMakingTheGameWait)
{
    UIWidget* last = Add<UIWidget>();
    for (int i = 0; i < 40; ++i)
    {
        UIWidget *const label = Add<UIWidget>(), *const text = Add<UIWidget>();
        for (UIWidget* const next : {label, text})
        {
            // Each text depends on the previous one twice, directly and through its label.
            // Followed naively, the work doubles with each of the 40 rows, to about 2 to the 40th;
            // so a rect must be resolved once and then reused. The last top edge is -50 - 39 * 100
            // = -3950.
            next->SetAnchor(UIRect::BOTTOM, {last->GetNode(), 0, -100});
            next->SetAnchor(UIRect::TOP, {last->GetNode(), 0, 0});
        }
        text->SetAnchor(UIRect::LEFT, {label->GetNode(), 0, 0});
        last = text;
    }
    Step(); // with each one followed for each that hangs on it, it would take hours
    EXPECT_EQ(AreaInParent(*last), vec4(-50, -4050, 50, -3950));
}

TEST_F(Rects, CanBePlacedByAScriptWheneverTheirTargetIsSized)
{
    const Console::Recording console;
    UIWidget *title = Add<UIWidget>(), *text = Add<UIWidget>();
    title->GetNode()->Name("title");
    text->GetNode()->Name("text");
    title->SetAnchor(Add<UIWidget>()->GetNode());
    text->SetAnchor(title->GetNode());
    script::State& state = script::State::Create();
    state.Start();
    // The hook makes the text update in the middle of the title's own placement. It must then see
    // the new width, 100 + 50, and the nested update must not upset the one under way.
    state.Run(R"(hotfix("UIWidget.SetDimensions", 1, function(widget)
                     if widget.Name == "title" then Node.FindInWorld("text"):Send("UpdateAnchors") end
                 end))");
    title->SetAnchor(UIRect::RIGHT, {title->Anchor(UIRect::RIGHT).target, 1, 50});
    Step();
    EXPECT_EQ(text->width(), 150);
    script::State::Close();
    EXPECT_TRUE(console.Lines().empty()) << console.Lines().front().text;
}

TEST_F(Rects, AnEdgeThatIsAnchoredAloneHoldsWhenTheWidgetChoosesItsOwnSize)
{
    const UISprite* icon = Sprite();
    UILabel* label = Label("abc");
    label->overflowMethod(UILabel::Overflow::ResizeFreely);
    label->SetAnchor(UIRect::LEFT, {icon->GetNode(), 1, 10});
    label->SetAnchor(UIRect::TOP, {icon->GetNode(), 1, 0});
    for (const char* text : {"abc", "a longer text\non two lines", "a"})
    {
        label->text(text);
        Step();
        // Corner 1 is the top left one: the icon's right edge at 50 plus 10, and its top at 50.
        // Growing and shrinking must move the free edges alone.
        EXPECT_EQ(label->worldCorners()[1], vec3(60, 50, 0)) << text;
        EXPECT_EQ(label->localSize(), label->printedSize());
    }
}

TEST_F(Rects, ARootFitsTheDesignToTheScreen)
{
    UIRoot* root = MakeRoot();
    Screen::Resize(1024, 768);
    EXPECT_EQ(root->activeHeight(), 1080);
    root->fitWidth = true;
    root->fitHeight = false;
    Step();
    // Fitting the width of 1920 to 1024 pixels gives 1920 * 768 / 1024 = 1440 units of height, and
    // so 2 units a pixel at a height of 720.
    EXPECT_EQ(root->activeHeight(), 1440);
    EXPECT_EQ(root->GetTransform().LocalScale(), vec3(2.0f / 1440));
    EXPECT_FLOAT_EQ(root->GetPixelSizeAdjustment(720), 2);
}

TEST_F(Rects, AnAnchorPlacesItselfOnceAndAgainOnEveryResize)
{
    MakeRoot();
    UIWidget* safeArea = Add<UIWidget>();
    safeArea->SetAnchor(panel->GetNode(), 60, 0, -60, 0);
    UIAnchor *safe = Add<UIAnchor>(), *screen = Add<UIAnchor>();
    safe->container = screen->container = safeArea->GetNode();
    safe->side = screen->side = UIAnchor::Side::TopRight;
    safe->pixelOffset = {-10, -20};
    screen->adaptType = UIAnchor::AdaptType::Screen;
    int placements = 0;
    safe->SetOnUpdatedCallback([&] { ++placements; });
    Step();
    Step();
    // The safe area ends at 960 - 60 = 900, and the offset of -10, -20 gives 890, 520. With Screen
    // the container is ignored.
    EXPECT_LT(glm::distance(safe->GetTransform().LocalPosition(), vec3(890, 520, 0)), 0.01f);
    EXPECT_LT(glm::distance(screen->GetTransform().LocalPosition(), vec3(960, 540, 0)), 0.01f);
    EXPECT_FALSE(safe->IsEnabled());
    EXPECT_EQ(placements, 1);

    for (const int width : {2400, 1440})
    {
        Screen::Resize(width, 1080);
        // There is no Step here: the event itself must place the anchors, though they have
        // switched themselves off, and by the safe area at its new width. For 2400 that is 1200 -
        // 60 - 10 = 1130.
        UICamera::onScreenResize.Raise();
        EXPECT_NEAR(safe->GetTransform().LocalPosition().x, width / 2 - 70, 0.01f);
        EXPECT_NEAR(screen->GetTransform().LocalPosition().x, width / 2, 0.01f);
    }
    DestroyNow(safe);
    UICamera::onScreenResize.Raise();
    EXPECT_EQ(placements, 3);
}

TEST_F(Rects, AnAnchorWaitsForItsCamera)
{
    UIAnchor* anchor = Add<UIAnchor>();
    anchor->side = UIAnchor::Side::Right;
    // Without a camera there is nothing to fit to, and this must not use up the one placement.
    Step();
    MakeRoot();
    Step();
    EXPECT_NEAR(anchor->GetTransform().LocalPosition().x, 960, 0.01f);
}

TEST_F(Rects, AnAnchorThatMovesACameraShowsInTheLogOfItsMoves)
{
    const RecordedLog log;
    const Meanwhile logged(TransformExtensions::IS_SHOW_LOG, true);
    ZoWidgetHost::Install();
    MakeRoot();
    UIAnchor* anchor = Add<UIAnchor>();
    anchor->GetNode()->Name("MainCamera");
    anchor->side = UIAnchor::Side::TopRight;
    anchor->runOnlyOnce = false;
    Step();
    Step();
    WidgetHost::Current(nullptr);
    // It runs in both Steps, but the second finds it in place, and what does not move is not
    // logged.
    EXPECT_EQ(log.Count("MainCamera : "), 1);
}

TEST_F(Rects, BoundsLeaveOutWhatIsMarkedHiddenOrClipped)
{
    using Mark = WivelMath::ContentIgnoreMark;
    UIWidget *content = Add<UIWidget>(), *child = Add<UIWidget>(content), *grandchild = Add<UIWidget>(child);
    child->GetTransform().LocalPosition({200, 0, 0});
    grandchild->GetTransform().LocalPosition({0, 300, 0});
    const auto size = [&](bool inactive = false, bool children = true, bool cached = false)
    {
        return vec2(WivelMath::CalculateRelativeWidgetBounds(&panel->GetTransform(), &content->GetTransform(), inactive,
                                                             children, cached)
                        .Size());
    };
    // The squares reach from -50 to 250 across and from -50 to 350 upward.
    EXPECT_EQ(size(false, true, true), vec2(300, 400));
    EXPECT_EQ(size(false, false), vec2(100, 100));
    WivelMath::MarkAsContentIgnore(child->GetNode(), Mark::IgnoreAll);
    EXPECT_EQ(size(), vec2(100, 100));
    EXPECT_EQ(size(false, true, true), vec2(300, 400)) << "the cache keeps the old tag";
    WivelMath::ClearCache();
    WivelMath::MarkAsContentIgnore(child->GetNode(), Mark::None);
    WivelMath::MarkAsContentIgnore(content->GetNode(), Mark::IgnoreSelf);
    // IgnoreSelf drops the content's own square and goes on to those below it, even though
    // children is false here.
    EXPECT_EQ(size(false, false, true), vec2(100, 400));

    UIPanel* clip = child->GetNode()->Add<UIPanel>();
    clip->clipping(UIPanel::Clipping::SoftClip);
    // A clipping panel counts with its region of 300 by 200 in place of what lies below it, so the
    // grandchild at 300 adds nothing.
    EXPECT_EQ(size(), vec2(300, 200));
    child->GetNode()->Activate(false);
    EXPECT_EQ(size(), vec2(0, 0));
    EXPECT_EQ(size(true), vec2(300, 200));

    const Console::Recording console;
    WivelMath::MarkAsContentIgnore(content->GetNode(), Mark::None);
    content->width(10001);
    EXPECT_EQ(size(), vec2(0, 0));
    EXPECT_EQ(console.Count("size too large : widget.width : 10001, widget.height : 100, the stellet is :\npanel\\"),
              1);
}

TEST_F(Rects, ColorModesEndInTheOwnColorInAnyOrder)
{
    // Capitals switch gray, highlight and lowlight on.
    for (const std::string_view order : {"Gg", "GHgh", "GHhg", "HGgh", "HGhg", "HHh", "GGg", "g", "h", "GgHGhg", "LLl",
                                         "GLgl", "LGlg", "HLhl", "LHhl", "l"})
        for (UIWidget* widget : std::initializer_list<UIWidget*>{Sprite(), Label("a")})
        {
            const Color own = dynamic_cast<UILabel*>(widget) ? WHITE : Bytes(10, 20, 30, 128);
            widget->color(own);
            for (const char step : order)
                if (step == 'G' || step == 'g')
                    widget->SetGray(step == 'G');
                else if (step == 'H' || step == 'h')
                    widget->SetHighlight(step == 'H');
                else
                    widget->SetLowlight(step == 'L');
            EXPECT_EQ(widget->color(), own) << order;
            widget->color(BLACK);
            widget->color(own);
            widget->SetGray(false);
            EXPECT_EQ(widget->color(), own) << "no mode was on";
        }

    UISprite* sprite = Sprite();
    sprite->SetLowlight(false);
    sprite->SetHighlight(false);
    EXPECT_EQ(sprite->color(), WHITE);
    sprite->alpha(128 / 255.0f);
    sprite->SetGray(true);
    sprite->SetHighlight(true);
    sprite->SetHighlight(false);
    // Leaving highlight falls back to gray, which is held as the marker 2, 2, 2 with the widget's
    // own alpha.
    EXPECT_TRUE(Near(sprite->color(), Bytes(2, 2, 2, 128)));
    sprite->color(BLACK);
    // Setting the marker itself is not taken for a new colour, so BLACK remains the one to return
    // to.
    sprite->color(UIWidget::msGrayColor);
    sprite->SetGray(false);
    EXPECT_EQ(sprite->color(), BLACK) << "what was set meanwhile, but not a marker";
    sprite->SetLowlight(true);
    sprite->SetLowlight(false);
    EXPECT_EQ(sprite->color(), BLACK);
    EXPECT_EQ(sprite->GetOriColor(), WHITE);

    sprite->SetGray(true);
    sprite->alpha(0.5f);
    // The list is built before the loop's body runs, so the clone is made from a sprite that is
    // still gray, and must know its own colour as well as its mode.
    for (UIWidget* widget : std::initializer_list<UIWidget*>{sprite, Clone(Ref(sprite->GetNode()))->Get<UIWidget>()})
    {
        EXPECT_TRUE(widget->IsGray());
        widget->SetGray(false);
        EXPECT_EQ(widget->color(), (Color{0, 0, 0, 0.5f})) << "it has faded meanwhile";
    }
}

} // namespace
