/*
 * Scrolls a clipped list by finger, bar, wheel, spring and code, and checks how far it went and
 * which callbacks came. Scrolling builds a panel with its scroll view, a grid of cells that pass
 * drags on to the view, and a scroll bar linked to it. Pull() leaves the finger down, so a test
 * decides when the lift ends the drag and a fling may begin. Scrolled() reads the view's position
 * and checks on the way that the clip offset is its exact opposite. Sliding does the same kind of
 * test for sliders, whose value follows a finger along a track.
 */
#include "input/touchstage.h"

#include "engine/widgets/controls/springpanel.h"
#include "engine/widgets/controls/uidragscrollview.h"
#include "engine/widgets/controls/uiscrollview.h"
#include "engine/widgets/controls/uislider.h"
#include "engine/widgets/wivelmath.h"
#include "ui/toolkit/uicenteronposition.h"

namespace engine
{
namespace
{

/// A vertical list of 101 cells, 50 high, in a region of 200 x 400. It can be scrolled by 4650.
struct Scrolling : TouchStage
{
    Scrolling()
    {
        clip->clipping(UIPanel::Clipping::SoftClip);
        clip->baseClipRegion({0, 0, 200, 400});
        clip->softBorderPadding = false;
        view->movement = UIScrollView::Movement::Vertical;
        view->onDragStarted = Noting("started");
        view->onDragFinished = Noting("finished");
        view->onDraggedToStartPosition = Noting("top");
        view->onDraggedToEndPosition = Noting("bottom");
        // Cell i has its centre at 175 - 50 * i, so the first one touches the region's upper edge
        // at 200. A press at 0 is on the border of cells 3 and 4 and goes to 4, the later one. 101
        // * 50 - 400 gives the 4650.
        for (int i = 0; i < 101; ++i)
            Touchable({0, 175 - 50 * i}, {200, 50}, grid)->GetNode()->Add<UIDragScrollView>();
        bar->foregroundWidget(Touchable({0, 0}, {20, 400}, bar));
        bar->GetTransform().LocalPosition({300, 0, 0});
        bar->fillDirection(UIProgressBar::FillDirection::TopToBottom);
        bar->value(0);
        view->verticalScrollBar(bar);
        Frames(2);
    }

    static void Pull(float way) { Down({0, 0}), Move({0, way}); }
    float Scrolled() const
    {
        EXPECT_AT(clip->clipOffset(), -PlaceOf(view));
        return PlaceOf(view).y;
    }
    void KeepCells(int count) const
    {
        // Children go from the end, so the rest keep their places and indices.
        while (grid->GetNode()->ChildCount() > count)
            DestroyNow(grid->GetNode()->Children().back());
    }

    // Order matters for these members: the view and the grid are added to the panel, so it must be
    // initialised first.
    UIPanel* clip = Add<UIPanel>();
    UIScrollView* view = clip->GetNode()->Add<UIScrollView>();
    UICenterOnPosition* grid = Add<UICenterOnPosition>(clip);
    UIScrollBar* bar = Add<UIScrollBar>();
};

TEST_F(Scrolling, ADragMovesTheContentAndAFlingGoesOn)
{
    Pull(93);
    EXPECT_NEAR(Scrolled(), 93, 0.01f);
    // The bar's value is the share of the way, 93 / 4650; its size is the share of the content in
    // view, 400 / 5050.
    EXPECT_NEAR(bar->value(), 0.02f, 1e-4f);
    EXPECT_NEAR(bar->barSize(), 400.0f / 5050, 1e-4f);
    Up(), Frames(100);
    EXPECT_EQ(Heard(), "started finished");
    // About 226: the 93 that were dragged and some 133 that the fling adds.
    EXPECT_NEAR(Scrolled(), 93 + 93 * 0.35f * 0.67f * (1 - std::exp(-0.18f)) / 0.18f * 60 / 9, 1);
    EXPECT_EQ(view->currentMomentum, vec3(0));

    Pull(100), Up(), Heard();
    Tap({0, 0}); // stops it
    const float stopped = Scrolled();
    Frames(10), Tap({0, 0});
    EXPECT_EQ(Scrolled(), stopped);
    EXPECT_EQ(Heard(), "finished");
}

TEST_F(Scrolling, AFingerThatStopsAFlingChoosesNothing)
{
    struct Clicks : Component, TouchHandler
    {
        void OnClick() override { ++*count; }
        // Points to the test's counter, which the cells share; it must be set before a click
        // comes.
        int* count = nullptr;
    };
    int clicks = 0;
    for (const Ref<Node>& cell : grid->GetNode()->Children())
        cell->Add<Clicks>()->count = &clicks;
    // This tap catches the list in full motion and is swallowed. The same tap on the resting list
    // clicks.
    Pull(100), Up(), Tap({0, 0});
    EXPECT_EQ(clicks, 0);
    Tap({0, 0});
    EXPECT_EQ(clicks, 1);
    Pull(100), Up(), Frames(40), Tap({0, 0}); // it hardly moves any more
    EXPECT_EQ(clicks, 2);
    for (const int frames : {5, 60}) // as lists end a fling that align their rows
    {
        // Glides to cell 25 or 80. After 5 frames it is under way and the tap is swallowed, so the
        // count stays 2; after 60 it clicks.
        grid->CenterOn(&grid->GetNode()->Child(20 + frames)->GetTransform(), vec3(0));
        Frames(frames), Tap({0, 0});
        EXPECT_EQ(clicks, frames == 5 ? 2 : 3);
    }
}

TEST_F(Scrolling, ASwipeCarriesAsFarAtAnyFrameRate)
{
    const auto swipe = [this](int frames)
    {
        view->SetDragAmount(0, 0);
        InputFeed::FingerDown(0, Pixel({0, -150}));
        // The swipe takes 0.4 seconds for 300 units whatever the number of frames: 24 steps of
        // 12.5 or 2 of 150.
        Frame::Run(0.4 / frames);
        for (int frame = 1; frame <= frames; ++frame)
        {
            // Multiplying before the integer division keeps the loss below one unit a step; the
            // last step lands on 150 exactly.
            InputFeed::FingerMove(0, Pixel({0, -150 + 300 * frame / frames}));
            Frame::Run(0.4 / frames);
        }
        Up(), Frames(100);
        return Scrolled();
    };
    const float smooth = swipe(24);
    // More than the 300 of the finger itself, so the comparison below includes a real fling.
    EXPECT_GT(smooth, 400);
    EXPECT_NEAR(swipe(8), smooth, 10);
    EXPECT_NEAR(swipe(2), smooth, 10);
}

TEST_F(Scrolling, ContentComesBackFromBeyondABound)
{
    // Above the first cell there is nothing, yet the content follows the finger to -90 and springs
    // back after the lift.
    Pull(-80), Move({0, -90});
    EXPECT_NEAR(Scrolled(), -90, 0.01f);
    Up(), Frames(100);
    EXPECT_NEAR(Scrolled(), 0, 0.11f);
    EXPECT_EQ(Heard(), "started top finished");

    // 0.98 of the way is 4557 and the pull leads to 4637, 13 short of the end, so the fling
    // crosses it.
    view->SetDragAmount(0, 0.98f);
    Pull(80), Up(), Frames(100); // flung over the end
    EXPECT_NEAR(Scrolled(), 4650, 0.11f);

    view->isDisableEdgeDrag = true;
    Heard(), Pull(80);
    // With edge dragging off the content stays at the bound, but reaching it is still reported.
    EXPECT_NEAR(Scrolled(), 4650, 0.11f);
    EXPECT_EQ(Heard(), "started bottom");
}

TEST_F(Scrolling, ContentThatBecomesShorterAsItSpringsBackEndsWithinTheRegion)
{
    int cells = 101;
    for (const bool instant : {true, false})
        for (const int frames : {1, 10})
        {
            view->SetDragAmount(0, 1);
            Pull(100), Frames(20), Up(), Frames(frames);
            ASSERT_TRUE(view->IsSpringing()) << instant << frames;
            // The count is carried from round to round: 98, 95, 92, 89. The spring was aimed at
            // the old end and has to finish at the new one, at first 98 * 50 - 400 = 4500.
            KeepCells(cells -= 3);
            view->InvalidateBounds();
            view->RestrictSpring(true, true);
            view->RestrictWithinBounds(instant);
            Frames(100);
            EXPECT_NEAR(Scrolled(), 50 * cells - 400, 0.11f) << instant << frames;
        }
}

TEST_F(Scrolling, AGlideThatWouldLeadPastTheEndGoesOnToTheEnd)
{
    // Aims 350 beyond the end. RestrictSpring() must bring the target back to 4650 without ending
    // the glide.
    SpringPanel::Begin(*view->GetNode(), {0, 5000, 0}, 8);
    Frames(5);
    view->RestrictSpring(true, true);
    // False, because the content is within its bounds at this moment and needs no correction.
    EXPECT_FALSE(view->RestrictWithinBounds(true));
    Frames(200);
    EXPECT_NEAR(Scrolled(), 4650, 0.11f);
}

TEST_F(Scrolling, ContentThatFitsRestsAtItsPivot)
{
    view->SetDragAmount(0, 0.5f);
    // Two cells are 100 high in a region of 400, so there is nothing to scroll.
    KeepCells(2);
    view->UpdateScrollbars();
    EXPECT_FALSE(view->shouldMoveVertically());
    EXPECT_TRUE(view->RestrictWithinBounds(true));
    EXPECT_NEAR(Scrolled(), 0, 0.01f);
    view->contentPivot = UIWidget::Pivot::BottomLeft;
    view->UpdatePosition();
    // At the bottom pivot the content lies 400 - 100 = 300 lower than at the top.
    EXPECT_NEAR(Scrolled(), -300, 0.01f);
    Frames(20);
    EXPECT_EQ(bar->alpha(), 0);

    view->disableDragIfFits = true;
    // Begins at -150, where the two cells now lie, so the drag does reach the view and is refused
    // there.
    Down({0, -150}), Move({0, -100}), Move({0, 0});
    EXPECT_NEAR(Scrolled(), -300, 0.01f);
}

TEST_F(Scrolling, ABoundWidgetStandsForCellsThatDoNotExist)
{
    KeepCells(6);
    view->boundWidget = Add<UIWidget>(clip);
    WivelMath::MarkAsContentIgnore(view->boundWidget->GetNode(), WivelMath::ContentIgnoreMark::IgnoreSelf);
    // Reaches from -19800 to 200, flush with the region's upper edge. The way is 20000 - 400 =
    // 19600, although six cells are only 300 high.
    view->boundWidget->SetRect(-100, -19800, 200, 20000);
    view->InvalidateBounds();
    bar->value(1);
    EXPECT_NEAR(Scrolled(), 19600, 0.1f);
}

TEST_F(Scrolling, TheBarAndTheWheelMoveTheContent)
{
    // The middle of the bar is half the way. A finger beyond its lower end is held at the full
    // 4650.
    Down({300, 0});
    EXPECT_NEAR(Scrolled(), 2325, 0.1f);
    Move({300, -500}), Up();
    EXPECT_NEAR(Scrolled(), 4650, 0.1f);
    EXPECT_NEAR(bar->foregroundWidget()->drawRegion().w, 400.0f / 5050, 1e-4f);

    // The wheel moves what lies under the pointer, so the pointer has to be over the list first.
    // Two steps then go back by 200.
    InputFeed::PointerMove(Pixel({0, 0}));
    InputFeed::Wheel(2);
    Frames(100);
    EXPECT_NEAR(Scrolled(), 4450, 1);
}

TEST_F(Scrolling, ACellThatIsSwitchedOffUnderTheFinger)
{
    Pull(20);
    // The cell under the finger takes the drag with it: the end is reported at once, not at the
    // lift.
    grid->GetNode()->Child(4)->Activate(false);
    EXPECT_EQ(Heard(), "started finished");
    Up();

    view->SetDragAmount(0, 0);
    grid->GetNode()->Child(4)->Activate(true);
    Pull(20), Down({0, -100}, 1);
    // The second finger does not hold the list, so losing its cell ends nothing.
    grid->GetNode()->Child(6)->Activate(false); // under the other one
    EXPECT_EQ(Heard(), "started");
    Up(1), Up();
    EXPECT_EQ(Heard(), "finished");

    view->SetDragAmount(0, 0);
    // With a component of this type on the grid, the drag outlives the cell that was pressed. The
    // setting is static and is cleared below.
    UIDragScrollView::SetStopDraggingIgnoreComponent(&TypeOf<UICenterOnPosition>()); // as a recycling grid
    Pull(20);
    grid->GetNode()->Child(4)->Activate(false);
    Move({0, 60});
    EXPECT_NEAR(Scrolled(), 60, 0.01f);
    Up();
    EXPECT_EQ(Heard(), "started finished");
    UIDragScrollView::SetStopDraggingIgnoreComponent(nullptr);
}

TEST_F(Scrolling, TheFirstFingerMovesTheContentUntilItIsLifted)
{
    // Without an effect the content stays where the finger leaves it, so the distances below are
    // exact.
    view->dragEffect = UIScrollView::DragEffect::None;
    Pull(20), Down({0, -100}, 1), Move({0, -50}, 1);
    EXPECT_FALSE(UICamera::TouchOf(1)->MayClick()) << "two that scroll together would click the second one's row";
    Up(1), Down({0, -100}, 1);
    UICamera::TouchOf(1)->clickNotification = UITouch::ClickNotification::None;
    Move({0, -85}, 1);
    EXPECT_FALSE(UICamera::TouchOf(1)->MayClick()) << "a small way brought back a click that was ruled out";
    Up(1);
    view->Press(true); // from code, without a touch
    Move({0, 40});
    EXPECT_NEAR(Scrolled(), 40, 0.01f);
    // The first finger has left sideways and is lifted, but the second, which went down during its
    // drag, does not take over: the content stays at 40.
    Down({0, -100}, 1), Move({500, 40}), Up(), Move({0, -50}, 1), Up(1);
    EXPECT_NEAR(Scrolled(), 40, 0.01f);
    EXPECT_EQ(Heard(), "started finished");

    // A release from code does not end the drag of a real finger either.
    Pull(20), view->Press(false), Move({0, 60});
    EXPECT_NEAR(Scrolled(), 60, 0.01f);
    Up();
    EXPECT_EQ(Heard(), "started finished");
}

TEST_F(Scrolling, AViewThatComesBackUnderItsFingerIsFreeForOthers)
{
    view->dragEffect = UIScrollView::DragEffect::None;
    // Switching the view off and on makes it forget the finger, whose further way to 60 has no
    // effect.
    Pull(20), view->Enable(false), view->Enable(true), Move({0, 60});
    EXPECT_NEAR(Scrolled(), 20, 0.01f);
    // The view takes the second finger even while the first is still down: 20 + 40 = 60.
    Down({0, -100}, 1), Move({0, -80}, 1), Up(), Move({0, -60}, 1);
    EXPECT_NEAR(Scrolled(), 60, 0.01f);
    Up(1);

    view->enableDrag = false;
    Down({0, 0});
    view->enableDrag = true;
    Down({0, -100}, 1), Move({0, -80}, 1);
    EXPECT_NEAR(Scrolled(), 80, 0.01f) << "a finger that found it switched off holds it";
}

TEST_F(Scrolling, CentringJumpsOrSlidesAndLooksAheadOfAFling)
{
    grid->onFinished = [this] { Note(std::to_string(Rounded(Scrolled()))); };
    // So strong that one frame covers the whole way. Cell 50 is at 175 - 2500 = -2325, which is
    // also half of 4650.
    grid->springStrength = 200000;
    grid->CenterOn(&grid->GetNode()->Child(50)->GetTransform(), vec3(0));
    Frames();
    EXPECT_EQ(Heard(), "2325");
    EXPECT_NEAR(bar->value(), 0.5f, 1e-4f);

    int ahead = 0;
    grid->springStrength = 8;
    view->onDragFinished = [&]
    {
        // Asked at the lift with the fling still ahead. The content is at 2425, where cell 52 is
        // in the middle, but the answer is 54, and the glide ends at 2525.
        ahead = grid->GetClosestToPos(vec3(0));
        grid->CenterOn(&grid->GetNode()->Child(ahead)->GetTransform(), vec3(0));
    };
    Pull(100), Up(), Frames(100);
    EXPECT_EQ(ahead, 54);
    EXPECT_EQ(Heard(), "started 2525");
}

TEST_F(Scrolling, AListenerMayDestroyTheView)
{
    const Ref<Node> node = clip->GetNode();
    // Destroys the view in the middle of its own move. The rest of the drag and the bar, which is
    // not below the panel, then have to do without it.
    clip->onClipMove = [&](UIPanel*) { DestroyNow(node); };
    Pull(50), Move({0, 80}), Up();
    bar->value(1);
    EXPECT_FALSE(node);
}

struct Sliding : TouchStage
{
};

TEST_F(Sliding, ASliderFollowsTheFingerAndItsThumbDoesNotJump)
{
    auto* slider = Add<UISlider>();
    slider->backgroundWidget(Touchable({0, 0}, {400, 20}, slider));
    UISprite* fill = Sprite("plain", slider);
    fill->SetDimensions(400, 20);
    fill->type(UIBasicSprite::Type::Filled);
    fill->fillDirection(UIBasicSprite::FillDirection::Horizontal);
    slider->foregroundWidget(fill);
    slider->thumb = &Touchable({0, 0}, {40, 40}, slider)->GetTransform();
    slider->onChange.Add([&] { Note(std::to_string(Rounded(UIProgressBar::current->value() * 100))); });
    slider->onDragFinished = Noting("lifted");
    Frames();
    EXPECT_EQ(Heard(), "100");

    // The track runs from -200 to 200, so -100 is (-100 + 200) / 400 = 0.25.
    Tap({-100, 0});
    EXPECT_EQ(Heard(), "25 lifted");
    EXPECT_NEAR(fill->fillAmount(), 0.25f, 1e-4f);
    EXPECT_AT(PlaceOf(slider->thumb), -100, 0);
    // Takes the thumb 10 beside its centre, and that distance is kept: no change at the press, and
    // 50 at 10, not 53. The height is ignored, and 900 is held at the end.
    Down({-90, 0}), Move({10, 300}), Move({900, 0}), Up();
    EXPECT_EQ(Heard(), "50 100 lifted");
    // A value that is not a number becomes 0.
    slider->value(NAN);
    EXPECT_EQ(Heard(), "0");

    Down({-100, 0}), Down({100, 0}, 1), Move({150, 0}, 1), Up(1);
    EXPECT_EQ(Heard(), "25"); // the first finger has it
    Move({0, 0}), Up();
    EXPECT_EQ(Heard(), "50 lifted");

    // The press lands on the thumb, which is already at 50, so no change is noted. The second
    // finger inherits nothing from the first.
    Down({0, 0}), Down({100, 0}, 1), Up(), Move({150, 0}, 1), Up(1);
    EXPECT_EQ(Heard(), "lifted"); // once, when the first finger goes

    slider->value(1), Frames();
    // The value stays 1, and the thumb moves to the new end, 600 / 2 = 300.
    fill->width(600), Frames(); // as on a wider screen
    EXPECT_AT(PlaceOf(slider->thumb), 300, 0);
}

TEST_F(Sliding, AThumbStandsOnTheValueThatItsSliderGotWhileItGrew)
{
    auto* slider = Add<UISlider>();
    slider->backgroundWidget(Touchable({0, 0}, {400, 20}, slider));
    slider->thumb = &Touchable({0, 0}, {40, 40}, slider)->GetTransform();
    // At a scale of 0 or nearly 0, positions in the world hardly differ or not at all, so the
    // thumb's place must not be lost there. At full size it has to be at 0.25 * 400 - 200 = -100.
    for (const float scale : {0.0f, 0.001f})
    {
        slider->GetTransform().LocalScale(vec3(scale));
        slider->value(scale), Frames(2);
        slider->value(0.25f), Frames(2);
        slider->GetTransform().LocalScale(vec3(1)), Frames(2);
        EXPECT_AT(PlaceOf(slider->thumb), -100, 0);
    }
}

} // namespace
} // namespace engine
