#pragma once

#include "engine/core/math.h"

namespace engine
{

class Node;

/// The calls that `UICamera` makes on the enabled components of a touched node. A component derives from this class
/// too, and overrides the calls that it needs.
class TouchHandler
{
public:
    virtual void OnPress(bool /*pressed*/) {}
    virtual void OnSelect(bool /*selected*/) {}
    virtual void OnDragStart() {}
    /// How far the touch has moved, in pixels. The first call has the whole way since the touch began.
    virtual void OnDrag(const vec2& /*delta*/) {}
    virtual void OnDragOut(Node* /*dragged*/) {}
    virtual void OnDragOver(Node* /*dragged*/) {}
    virtual void OnDragEnd() {}
    virtual void OnClick() {}
    virtual void OnDoubleClick() {}
    /// The notches of the mouse wheel, for the node under the pointer.
    virtual void OnScroll(float /*notches*/) {}
    /// Touches never cause this call; only `UICamera::Notify` does.
    virtual void OnHover(bool /*over*/) {}

protected:
    ~TouchHandler() = default;
};

} // namespace engine
