/*
 * Sums up a finger's movement and, when the finger lifts, calls back with the direction of the
 * swipe. Areas forward presses and drags to a detector, which they look up among their parents if
 * none is set. A press clears the sum, drags add to it and may set the direction, and the lift
 * reports the last one set.
 */
#include "ui/input/dragdrop/uidragrelease.h"

#include "engine/core/fields.h"
#include "engine/widgets/wiveltools.h"
#include "script/hook.h"

namespace
{

const auto dragReleaseType = engine::Register<UIDragRelease>("UIDragRelease").Base<engine::Component>();
const auto dragReleaseAreaType = engine::Register<UIDragReleaseArea>("UIDragReleaseArea").Base<engine::Component>();
const bool swipeDirectionsAreNamed =
    engine::Enumeration::Enter<UIDragRelease::Direction>({{"Up", 0}, {"Down", 1}, {"Left", 2}, {"Right", 3}});

} // namespace

void UIDragRelease::OnDragArea(const engine::vec2& delta)
{
    HOOK_VOID(this, delta);
    if (!mHold.IsCurrent())
        return;
    addDelta += delta;
    // The longer axis decides, and a tie counts as vertical. With a minimum of 40, a sum of (50,
    // -30) gives Right and (50, -60) gives Down.
    const engine::vec2 way = glm::abs(addDelta);
    const bool isSideways = way.x > way.y;
    // A sum that falls back below the minimum leaves the last direction standing: after (50, 0),
    // dragging back to (10, 0) still reports Right.
    if (!(isSideways ? way.x > minAddDelta.x : way.y > minAddDelta.y))
        return;
    isDragHappen = true;
    if (isSideways)
        dir = addDelta.x > 0 ? Direction::Right : Direction::Left;
    else
        dir = addDelta.y > 0 ? Direction::Up : Direction::Down;
}

void UIDragRelease::OnPressArea(bool isPress)
{
    HOOK_VOID(this, isPress);
    if (!mHold.Follows(isPress))
        return;
    if (isPress)
    {
        isDragHappen = false;
        addDelta = engine::vec2(0);
    }
    else if (isDragHappen)
        _callback(dir);
}

void UIDragRelease::Dead()
{
    _callback = nullptr;
    Component::Dead();
}

void UIDragRelease::Describe(engine::Fields& f)
{
    f("minAddDelta", minAddDelta);
}

void UIDragReleaseArea::First()
{
    HOOK_VOID(this);
    if (!_dragRelase)
        _dragRelase = engine::WivelTools::FindInParents<UIDragRelease>(GetNode());
}

void UIDragReleaseArea::OnPress(bool pressed)
{
    HOOK_VOID(this, pressed);
    if (const engine::Ref<UIDragRelease> detector = _dragRelase)
        detector->OnPressArea(pressed);
}

void UIDragReleaseArea::OnDrag(const engine::vec2& delta)
{
    HOOK_VOID(this, delta);
    if (_dragRelase)
        _dragRelase->OnDragArea(delta);
}

void UIDragReleaseArea::Describe(engine::Fields& f)
{
    f("_dragRelase", _dragRelase);
}
