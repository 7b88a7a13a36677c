/*
 * Turns the frame's touches and mouse buttons into presses, drags, clicks and scrolls on nodes.
 * Each running touch has a record in mRunning that goes from Begin() through Continue() to
 * Release(), or there by way of Cancel(). Dispatch() makes the record the current touch while its
 * handlers run. Handlers may cancel touches at any point, so the steps look at isDown again after
 * notifying.
 */
#include "engine/widgets/events/touchdispatcher.h"

#include "engine/core/time.h"
#include "engine/input/screen.h"

#include <algorithm>

namespace engine
{

namespace
{

// The two ranges overlap: a touch with a reach of 15 is dragged and can still click where that is
// based on the distance.
constexpr float DRAG_THRESHOLD = 10, CLICK_THRESHOLD = 20; // as UITouch::reach
constexpr double DOUBLE_CLICK_SECONDS = 0.3;

} // namespace

bool UITouch::MayClick() const
{
    return clickNotification == ClickNotification::Always ||
           (clickNotification == ClickNotification::BasedOnDelta && reach < CLICK_THRESHOLD);
}

void TouchDispatcher::Process()
{
    // Further calls in the same frame do nothing, so no press or scroll is sent twice.
    if (std::exchange(mLastFrame, Time::FrameNumber()) == Time::FrameNumber())
        return;
    ProcessTouches();
    ProcessButton(Input::SECONDARY, UICamera::RIGHT_MOUSE);
    ProcessButton(Input::MIDDLE, UICamera::MIDDLE_MOUSE);
    if (Input::Wheel() != 0 && UICamera::Raycast(Input::Pointer()))
        UICamera::Notify(UICamera::lastHit, &TouchHandler::OnScroll, Input::Wheel());
}

void TouchDispatcher::ProcessTouches()
{
    // A touch that ended in a frame without events must not leave its node pressed.
    for (std::size_t i = mRunning.size(); i-- > 0;)
        if (i < mRunning.size() && mRunning[i].id >= 0 &&
            !std::ranges::count(Input::Touches(), mRunning[i].id, &Touch::index))
            Cancel(mRunning[i].id);

    for (const Touch& touch : Input::Touches())
        if (touch.phase == Touch::Phase::Began)
            Begin(touch.index, touch.position);
        else
            Continue(touch.index, touch.position, touch.phase);
}

void TouchDispatcher::ProcessButton(int button, int id)
{
    if (Input::ButtonWentDown(button))
        Begin(id, Input::Pointer());
    // A button that is up but didn't go up in this frame counts as cancelled. That ends a press
    // whose release was missed, and does nothing if none is running.
    const Touch::Phase phase = Input::IsButtonHeld(button)   ? Touch::Phase::Moved
                               : Input::ButtonWentUp(button) ? Touch::Phase::Ended
                                                             : Touch::Phase::Cancelled;
    Continue(id, Input::Pointer(), phase);
}

void TouchDispatcher::CancelAll()
{
    // Cancelling takes the record out of the list through Release(), which brings the loop to its
    // end.
    while (!mRunning.empty())
        Cancel(mRunning.back().id);
}

template <class F>
void TouchDispatcher::Dispatch(int id, Ref<UITouch> touch, F&& calls)
{
    // A handler may cancel another touch, so calls can be nested and the outer touch has to come
    // back afterwards. The reference passed by value keeps the record alive after it has left
    // mRunning.
    const Ref<UITouch> outerTouch = std::exchange(UICamera::currentTouch, touch);
    const int outerID = std::exchange(UICamera::currentTouchID, id);
    UICamera::lastEventPosition = touch->position;
    calls(*touch);
    UICamera::currentTouch = outerTouch;
    // After the outermost call the number of the last touch stays readable.
    if (outerTouch)
        UICamera::currentTouchID = outerID;
}

void TouchDispatcher::Begin(int id, const vec2& position)
{
    // A number has at most one record. A touch that begins again without having ended is cancelled
    // first.
    Cancel(id);
    if (UICamera::ignoreAllEvents || UICamera::list.empty())
        return;
    mRunning.push_back({id, Make<UITouch>()});
    mRunning.back().touch->position = position;
    Dispatch(id, mRunning.back().touch,
             [this](UITouch& touch)
             {
                 Look(touch);
                 touch.last = touch.pressed = touch.dragged = touch.current;
                 UICamera::Notify(touch.pressed, &TouchHandler::OnPress, true);
                 // The handler of the press may have cancelled the touch, and then nothing is
                 // selected.
                 if (touch.isDown)
                     UICamera::selectedObject(touch.pressed);
             });
}

void TouchDispatcher::Continue(int id, const vec2& position, Touch::Phase phase)
{
    if (phase == Touch::Phase::Cancelled)
        return Cancel(id);
    const auto running = std::ranges::find(mRunning, id, &Running::id);
    if (running == mRunning.end())
        return;
    // The old position is swapped out for the new one, so moving from 100 to 130 gives a delta of
    // 30.
    running->touch->delta = position - std::exchange(running->touch->position, position);
    // From here on only the record is used: handlers may change mRunning, and the iterator with
    // it.
    Dispatch(id, running->touch,
             [&](UITouch& touch)
             {
                 Look(touch);
                 // The last movement is counted before the release, since it can still turn a
                 // click into a drag.
                 Move(touch);
                 if (phase == Touch::Phase::Ended)
                     Release(touch, true);
             });
}

void TouchDispatcher::Cancel(int id)
{
    if (const auto running = std::ranges::find(mRunning, id, &Running::id); running != mRunning.end())
        Dispatch(id, running->touch,
                 [this](UITouch& touch)
                 {
                     mHovered = nullptr; // what is dragged is not dropped on anything
                     Release(touch, false);
                 });
}

void TouchDispatcher::Look(UITouch& touch)
{
    UICamera::Raycast(touch);
    mHovered = UICamera::lastHit;
}

void TouchDispatcher::Move(UITouch& touch)
{
    touch.totalDelta += touch.delta;
    // The greatest distance from the start so far, in units of a screen 1080 high: 30 pixels on
    // one of 2160 are 15. It doesn't fall when the finger returns, so a long way out and back is
    // no click based on distance.
    touch.reach = std::max(touch.reach, glm::length(touch.totalDelta) * 1080 / Screen::Size().y);
    if (!touch.isDragging && touch.reach > DRAG_THRESHOLD)
    {
        touch.isDragging = true;
        // The first drag includes the way that led up to the threshold. After two steps of 6 units
        // it reports 12, and what is dragged doesn't lag behind the finger.
        touch.delta = touch.totalDelta;
        UICamera::Notify(touch.dragged, &TouchHandler::OnDragStart);
    }
    if (touch.isDown && touch.last.Get() != touch.current.Get())
    {
        // The new node is stored before the old one is told, so a handler that gets here again
        // doesn't see the same change twice.
        UICamera::Notify(std::exchange(touch.last, touch.current), &TouchHandler::OnDragOut, touch.dragged);
        if (touch.isDown)
            UICamera::Notify(touch.current, &TouchHandler::OnDragOver, touch.dragged);
    }
    if (touch.isDown && touch.isDragging && touch.delta != vec2(0))
        UICamera::Notify(touch.dragged, &TouchHandler::OnDrag, vec2(touch.delta));
}

void TouchDispatcher::Release(UITouch& touch, bool mayClick)
{
    // A handler that cancels the touch during its own release ends here, so the release is sent
    // once.
    if (!std::exchange(touch.isDown, false))
        return;
    // The record leaves the list before the handlers run, so IsPressed() no longer counts this
    // touch when they hear of the release.
    std::erase_if(mRunning, [&](const Running& running) { return running.touch == &touch; });
    UICamera::Notify(touch.pressed, &TouchHandler::OnPress, false);
    if (touch.isDragging)
        UICamera::Notify(touch.dragged, &TouchHandler::OnDragEnd);

    if (mayClick && !touch.isDragging && touch.pressed != touch.current)
        Look(touch); // a button that had shrunk under the finger has its size again
    // A click needs the finger to end on the node where it began.
    if (mayClick && touch.MayClick() && touch.pressed && touch.pressed == touch.current)
        Click(touch.pressed);

    touch.current = touch.last = touch.pressed = touch.dragged = nullptr; // whoever keeps the record holds no nodes
    if (mRunning.empty())
        mHovered = nullptr;
}

void TouchDispatcher::Click(Ref<Node> node)
{
    const double now = Time::Real();
    // Old clicks go first, so a click on the same node that is still there makes this one a double
    // click.
    std::erase_if(mClicks, [=](const Clicked& click) { return now - click.time >= DOUBLE_CLICK_SECONDS; });
    const bool isDouble =
        std::erase_if(mClicks, [&](const Clicked& click) { return click.node == node->InstanceId(); }) > 0;
    // This click is noted even if it was a double one: clicks at 0, 0.2 and 0.4 seconds give two
    // double clicks. Only the node's number is kept, not the node.
    mClicks.push_back({node->InstanceId(), now});
    UICamera::Notify(node, &TouchHandler::OnClick);
    if (isDouble)
        UICamera::Notify(node, &TouchHandler::OnDoubleClick);
}

bool TouchDispatcher::IsPressed(const Node* node) const
{
    return node &&
           std::ranges::any_of(mRunning, [&](const Running& running) { return running.touch->pressed == node; });
}

UITouch* TouchDispatcher::Find(int id) const
{
    const auto running = std::ranges::find(mRunning, id, &Running::id);
    // The record belongs to the dispatcher and may be gone after the touch ends, unless the caller
    // holds a reference.
    return running != mRunning.end() ? running->touch.Get() : nullptr;
}

} // namespace engine
