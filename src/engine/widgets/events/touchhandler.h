#pragma once

#include "engine/core/math.h"

namespace engine
{

class Node;

/// What `UICamera` tells the enabled components of a touched node. A component derives from this too, and overrides
/// what it wants to hear.
class TouchHandler
{
public:
    virtual void OnPress(bool /*pressed*/) {}
    virtual void OnSelect(bool /*selected*/) {}
    virtual void OnDragStart() {}
    /// In pixels; the first one is the whole way since the touch came down.
    virtual void OnDrag(const vec2& /*delta*/) {}
    virtual void OnDragOut(Node* /*dragged*/) {}
    virtual void OnDragOver(Node* /*dragged*/) {}
    virtual void OnDragEnd() {}
    virtual void OnClick() {}
    virtual void OnDoubleClick() {}
    /// Notches of the mouse wheel, to the node under the pointer.
    virtual void OnScroll(float /*notches*/) {}
    /// No touch causes it; it can only be sent.
    virtual void OnHover(bool /*over*/) {}

protected:
    ~TouchHandler() = default;
};

} // namespace engine
