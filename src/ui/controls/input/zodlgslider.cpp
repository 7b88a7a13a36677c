/*
 * Wraps sliders and scroll bars, so that scripts can read and set the value, shape the foreground
 * and listen for changes. Calls about the foreground go to the slider's foreground widget and fall
 * back to zeros when there is none. Handlers live on the slider component. Creating the wrapper
 * stops the slider from calling back at its start, and releasing it removes the handlers.
 */
#include "ui/controls/input/zodlgslider.h"

#include "engine/widgets/events/uicamera.h"
#include "engine/widgets/uiwidget.h"
#include "ui/controls/forward.h"
#include "ui/dialog/object/zodlginternaltools.h"

namespace
{
const auto sliderWrappers =
    WrapperClass<ZoDlgSlider, ZoWivelObject>("ZoDialog.ZoDlgSlider").OfComponent<engine::UISlider>();
// ZoDlgScrollBar adds nothing to ZoDlgSlider, but gives scroll bars a script class of their own.
const auto scrollBarWrappers =
    WrapperClass<ZoDlgScrollBar, ZoDlgSlider>("ZoDialog.ZoDlgScrollBar").OfComponent<engine::UIScrollBar>();
} // namespace

FORWARD_PROPERTY(ZoDlgSlider, mSlider, float, value, 0)
FORWARD_PROPERTY(ZoDlgSlider, mSlider, float, alpha, 0)
FORWARD(ZoDlgSlider, mSlider, ForceUpdate, ())

FORWARD_QUERY_AS(ZoDlgSlider, Foreground, int, foregroundWidth, (), width(), 0)
FORWARD_AS(ZoDlgSlider, Foreground, foregroundWidth, (int width), width(width), width)
FORWARD_QUERY_AS(ZoDlgSlider, Foreground, int, foregroundHeight, (), height(), 0)
FORWARD_AS(ZoDlgSlider, Foreground, foregroundHeight, (int height), height(height), height)
FORWARD_QUERY_AS(ZoDlgSlider, Foreground, int, foregroundDepth, (), depth(), 0)
FORWARD_AS(ZoDlgSlider, Foreground, foregroundDepth, (int depth), depth(depth), depth)
FORWARD_QUERY_AS(ZoDlgSlider, Foreground, engine::vec3, foregroundLocalPosition, (), GetTransform().LocalPosition(),
                 vec3(0))
FORWARD_AS(ZoDlgSlider, Foreground, foregroundLocalPosition, (const vec3& to), GetTransform().LocalPosition(to), to)

FORWARD_AS(ZoDlgSlider, mSlider, SetDragFinished, (const Action& handler), onDragFinished = handler, handler)
FORWARD_AS(ZoDlgSlider, mSlider, AddOnChangeEventDelegate, (const Action& callback), onChange.Set(callback), callback)
FORWARD_AS(ZoDlgSlider, mSlider, ClearOnChangeEventDelegate, (), onChange.Clear())

void ZoDlgSlider::GetForegroundLocalPositionFloat3(float& x, float& y, float& z) const
{
    HOOK_VOID(this, x, y, z);
    // Uses the getter above, so all three numbers are 0 when there is no foreground.
    const vec3 place = foregroundLocalPosition();
    x = place.x, y = place.y, z = place.z;
}

bool ZoDlgSlider::IsThumbSlider() const
{
    HOOK(this);
    const Node* const hovered = engine::UICamera::hoveredObject();
    // False when nothing is hovered or the slider is missing. The hovered node need not belong to
    // the slider: a button elsewhere gives true, the thumb gives false. For a slider without a
    // thumb, any hovered node gives true.
    return mSlider() && hovered && &hovered->GetTransform() != mSlider()->thumb.Get();
}

void ZoDlgSlider::OnCreate()
{
    HOOK_OVER_VOID(ZoWivelObject::OnCreate(), this);
    ZoWivelObject::OnCreate();
    // Done at creation, before a script can set its handler through this wrapper.
    if (mSlider())
        mSlider()->SetInvokeCallbackOnStart(false);
}

void ZoDlgSlider::OnRelease()
{
    HOOK_OVER_VOID(ZoWivelObject::OnRelease(), this);
    ZoWivelObject::OnRelease();
    if (engine::UISlider* const slider = mSlider()) // past the hot fixes of the setters
    {
        // Clears the handlers of AddOnChangeEventDelegate and SetDragFinished, including any the
        // slider had before this wrapper set its own.
        slider->onChange.Clear();
        slider->onDragFinished = {};
    }
}
