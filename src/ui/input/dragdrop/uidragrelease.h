#pragma once

#include "engine/core/node.h"
#include "engine/widgets/events/touchhold.h"

/// Tells which way a swipe went, when the finger is lifted. It hears of the touches from its areas.
class UIDragRelease : public engine::Component
{
public:
    enum class Direction
    {
        Up,
        Down,
        Left,
        Right
    };
    using DelegateDragRelease = engine::Callback<void(Direction dir)>;

    DelegateDragRelease _callback;
    engine::vec2 minAddDelta{40}; // pixels: a shorter drag is no swipe

    void OnDragArea(const engine::vec2& delta);
    void OnPressArea(bool isPress);

    void Describe(engine::Fields& f) override;

protected:
    void Dead() override;

private:
    engine::TouchHold mHold;
    bool isDragHappen = false;
    engine::vec2 addDelta{0}; // since the press
    Direction dir = Direction::Up;
};

/// Reports the touches on its node to a UIDragRelease.
class UIDragReleaseArea : public engine::Component, public engine::TouchHandler
{
public:
    engine::Ref<UIDragRelease> _dragRelase; // null: the nearest one above

    void OnPress(bool pressed) override;
    void OnDrag(const engine::vec2& delta) override;

    void First();
    void Describe(engine::Fields& f) override;
};
