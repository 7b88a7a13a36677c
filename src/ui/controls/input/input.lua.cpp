/*
 * Offers the input wrappers to scripts: text input, slider, scroll bar, touch gestures, joysticks,
 * drag and drop, link labels and polygon nodes. Each class has a Describe overload that lists its
 * members, followed by a static script::Class object that takes the script name and that overload.
 * The objects are constructed during static initialisation, so adding a class means adding such a
 * pair, and nothing here has to call it. The touch gestures share a template for what they have in
 * common.
 */
#include "ui/controls/input/zodlgdragdrop.h"
#include "ui/controls/input/zodlghittests.h"
#include "ui/controls/input/zodlginput.h"
#include "ui/controls/input/zodlgjoystick.h"
#include "ui/controls/input/zodlgslider.h"
#include "ui/controls/input/zodlgtouch.h"

#include "engine/input/input.h"
#include "script/class.h"
#include "ui/dialog/object/offerwrapper.h"

namespace
{

// The strings are the names scripts use, and the compiler does not check them against the members.
// Renaming a C++ member leaves scripts working as long as its string stays; changing a string
// breaks the scripts that use it.
void Describe(script::Members<ZoDlgInput>& c)
{
    OfferWrapperConstructors(c);
    // The same member name stands twice because value is an overloaded pair, one to read and one
    // to write. The parameter types of Property pick the right overload for each place, so both
    // must exist with matching types.
    c.Property("value", &ZoDlgInput::value, &ZoDlgInput::value);
    c.Property("defaultText", &ZoDlgInput::defaultText, &ZoDlgInput::defaultText);
    c.Property("isSelected", &ZoDlgInput::isSelected, &ZoDlgInput::isSelected);
    c.Operation("RemoveFocus", &ZoDlgInput::RemoveFocus);
    c.Operation("EnableInput", &ZoDlgInput::EnableInput);
    c.Operation("UpdateLabel", &ZoDlgInput::UpdateLabel);
    c.Operation("SetCharacterLimit", &ZoDlgInput::SetCharacterLimit);
    c.Operation("GetInputLabelWidth", &ZoDlgInput::GetInputLabelWidth);
    c.Operation("GetInputLabelHeight", &ZoDlgInput::GetInputLabelHeight);
    c.Operation("SetOnSubmitCallback", &ZoDlgInput::SetOnSubmitCallback);
    c.Operation("SetOnChangeCallback", &ZoDlgInput::SetOnChangeCallback);
    c.Operation("SetCustomKeyboardCallback", &ZoDlgInput::SetCustomKeyboardCallback);
    // A question that takes part as an operation, not a property: scripts call it, while value
    // above is read and assigned like a field.
    c.Operation("IsUseCustomKeyboard", &ZoDlgInput::IsUseCustomKeyboard);
    c.Operation("InputStringFromCustomKeyboard", &ZoDlgInput::InputStringFromCustomKeyboard);
    c.Operation("InputKeyCodeFromCustomKeyboard", &ZoDlgInput::InputKeyCodeFromCustomKeyboard);
    c.Operation("NotifyCloseCustomKeyboard", &ZoDlgInput::NotifyCloseCustomKeyboard);
}
// The Describe for a class has to be declared above its object, because its name is looked up at
// this point.
const script::Class<ZoDlgInput> offeredInput("ZoDialog.ZoDlgInput", Describe);

void Describe(script::Members<ZoDlgSlider>& c)
{
    OfferWrapperConstructors(c);
    // Of the classes described here only the slider offers OnCreate to scripts.
    c.Operation("OnCreate", &ZoDlgSlider::OnCreate);
    c.Property("value", &ZoDlgSlider::value, &ZoDlgSlider::value);
    c.Property("alpha", &ZoDlgSlider::alpha, &ZoDlgSlider::alpha);
    c.Operation("ForceUpdate", &ZoDlgSlider::ForceUpdate);
    c.Property("foregroundWidth", &ZoDlgSlider::foregroundWidth, &ZoDlgSlider::foregroundWidth);
    c.Property("foregroundHeight", &ZoDlgSlider::foregroundHeight, &ZoDlgSlider::foregroundHeight);
    c.Property("foregroundDepth", &ZoDlgSlider::foregroundDepth, &ZoDlgSlider::foregroundDepth);
    c.Property("foregroundLocalPosition", &ZoDlgSlider::foregroundLocalPosition, &ZoDlgSlider::foregroundLocalPosition);
    // Out marks the parameters numbered 1, 2 and 3 as outputs, so the position comes back as three
    // separate numbers, where foregroundLocalPosition above deals in one value. The list must be
    // kept in step with the member's signature.
    c.Operation("GetForegroundLocalPositionFloat3", &ZoDlgSlider::GetForegroundLocalPositionFloat3,
                script::Out<1, 2, 3>());
    c.Operation("SetDragFinished", &ZoDlgSlider::SetDragFinished);
    c.Operation("AddOnChangeEventDelegate", &ZoDlgSlider::AddOnChangeEventDelegate);
    c.Operation("ClearOnChangeEventDelegate", &ZoDlgSlider::ClearOnChangeEventDelegate);
    c.Operation("IsThumbSlider", &ZoDlgSlider::IsThumbSlider);
}
// Describe names a set of overloads by now. The class argument ZoDlgSlider selects the one that
// takes Members<ZoDlgSlider>&, which is why the overloads can share one name.
const script::Class<ZoDlgSlider> offeredSlider("ZoDialog.ZoDlgSlider", Describe);

// Registers no members of its own beyond the constructors, yet the overload is still needed for
// the object below to take.
void Describe(script::Members<ZoDlgScrollBar>& c)
{
    OfferWrapperConstructors(c);
}
const script::Class<ZoDlgScrollBar> offeredScrollBar("ZoDialog.ZoDlgScrollBar", Describe);

// The part common to the three touch gestures. It is a template so that the member pointers are
// taken through the concrete class T; a new gesture can use it if it has target, speed and enable,
// each as a pair for reading and writing.
template <class T>
void OfferTouchGesture(script::Members<T>& c)
{
    OfferWrapperConstructors(c);
    c.Property("target", &T::target, &T::target);
    c.Property("speed", &T::speed, &T::speed);
    c.Property("enable", &T::enable, &T::enable);
}

void Describe(script::Members<ZoDlgTouchDragMove>& c)
{
    // This offers the constructors too, so the gestures do not call OfferWrapperConstructors
    // themselves; doing both would offer them twice.
    OfferTouchGesture(c);
    c.Property("dragEffect", &ZoDlgTouchDragMove::dragEffect, &ZoDlgTouchDragMove::dragEffect);
    c.Property("center", &ZoDlgTouchDragMove::center, &ZoDlgTouchDragMove::center);
    c.Property("size", &ZoDlgTouchDragMove::size, &ZoDlgTouchDragMove::size);
    c.Operation("SetTouchDragMoveCallback", &ZoDlgTouchDragMove::SetTouchDragMoveCallback);
    c.Operation("SetOnTargetMoveCallback", &ZoDlgTouchDragMove::SetOnTargetMoveCallback);
    c.Operation("SetTargetPosition", &ZoDlgTouchDragMove::SetTargetPosition);
    c.Operation("RefreshDragMove", &ZoDlgTouchDragMove::RefreshDragMove);
    c.Operation("IsUseCustomDirection", &ZoDlgTouchDragMove::IsUseCustomDirection);
    c.Operation("SetCustomContentStartAndEnd", &ZoDlgTouchDragMove::SetCustomContentStartAndEnd);
    c.Operation("GetCustomMoveDirection", &ZoDlgTouchDragMove::GetCustomMoveDirection);
    c.Operation("GetCustomAreaStartPosition", &ZoDlgTouchDragMove::GetCustomAreaStartPosition);
    c.Operation("GetCustomAreaEndPosition", &ZoDlgTouchDragMove::GetCustomAreaEndPosition);
}
const script::Class<ZoDlgTouchDragMove> offeredTouchDragMove("ZoDialog.ZoDlgTouchDragMove", Describe);

void Describe(script::Members<ZoDlgTouchDragRotate>& c)
{
    OfferTouchGesture(c);
    // Only a writing member is given for these two, so a script can set them but not read them
    // back. A script that needs the value later has to remember it.
    c.WriteOnly("maxAngle", &ZoDlgTouchDragRotate::maxAngle);
    c.WriteOnly("defaultRotate", &ZoDlgTouchDragRotate::defaultRotate);
    c.Operation("SetOnDragCallback", &ZoDlgTouchDragRotate::SetOnDragCallback);
}
const script::Class<ZoDlgTouchDragRotate> offeredTouchDragRotate("ZoDialog.ZoDlgTouchDragRotate", Describe);

void Describe(script::Members<ZoDlgTouchPinchZoom>& c)
{
    OfferTouchGesture(c);
    c.Property("minScale", &ZoDlgTouchPinchZoom::minScale, &ZoDlgTouchPinchZoom::minScale);
    c.Property("maxScale", &ZoDlgTouchPinchZoom::maxScale, &ZoDlgTouchPinchZoom::maxScale);
    c.Property("minScaleFinal", &ZoDlgTouchPinchZoom::minScaleFinal, &ZoDlgTouchPinchZoom::minScaleFinal);
    c.Property("maxScaleFinal", &ZoDlgTouchPinchZoom::maxScaleFinal, &ZoDlgTouchPinchZoom::maxScaleFinal);
    c.Operation("SetScaleRatio", &ZoDlgTouchPinchZoom::SetScaleRatio);
}
const script::Class<ZoDlgTouchPinchZoom> offeredTouchPinchZoom("ZoDialog.ZoDlgTouchPinchZoom", Describe);

// These three operations are registered on the base only; the descriptions of ZoDlgJoystick and
// ZoDlgJoystickSkill below do not repeat them.
void Describe(script::Members<ZoDlgJoystickBase>& c)
{
    OfferWrapperConstructors(c);
    c.Operation("ResetJoystick", &ZoDlgJoystickBase::ResetJoystick);
    c.Operation("SetJoystickEnable", &ZoDlgJoystickBase::SetJoystickEnable);
    c.Operation("IsJoystickEnable", &ZoDlgJoystickBase::IsJoystickEnable);
}
const script::Class<ZoDlgJoystickBase> offeredJoystickBase("ZoDialog.ZoDlgJoystickBase", Describe);

void Describe(script::Members<ZoDlgJoystick>& c)
{
    OfferWrapperConstructors(c);
    c.Operation("SetJoystickType", &ZoDlgJoystick::SetJoystickType);
    // A default argument is not part of a member pointer's type, so a default meant for scripts
    // has to be stated here. If the one in C++ changes, this one does not follow by itself.
    c.Operation("GetJoystickType", &ZoDlgJoystick::GetJoystickType, script::Default(UIJoystickType::CenterFixed));
    c.Operation("CacheValue", &ZoDlgJoystick::CacheValue);
    c.Operation("SwitchJoystickTouchAreaMode", &ZoDlgJoystick::SwitchJoystickTouchAreaMode);
    c.Operation("SetJoystickMoveStartCallback", &ZoDlgJoystick::SetJoystickMoveStartCallback);
}
const script::Class<ZoDlgJoystick> offeredJoystick("ZoDialog.ZoDlgJoystick", Describe);

void Describe(script::Members<ZoDlgJoystickSkill>& c)
{
    OfferWrapperConstructors(c);
    c.Operation("SetCenter", &ZoDlgJoystickSkill::SetCenter);
    // The move and the end of the move have separate handlers, so a script that starts something
    // on the first should set the second as well.
    c.Operation("SetOnJoystickMoveHandler", &ZoDlgJoystickSkill::SetOnJoystickMoveHandler);
    c.Operation("SetOnJoystickMoveEndHandler", &ZoDlgJoystickSkill::SetOnJoystickMoveEndHandler);
    c.Operation("IsHoverCancelBtn", &ZoDlgJoystickSkill::IsHoverCancelBtn);
}
const script::Class<ZoDlgJoystickSkill> offeredJoystickSkill("ZoDialog.ZoDlgJoystickSkill", Describe);

void Describe(script::Members<ZoDlgDragDropItem>& c)
{
    OfferWrapperConstructors(c);
    // The drop target below has an operation of the same name. The two are separate members,
    // registered class by class, so a change to one signature leaves the other alone.
    c.Operation("SetDragReleaseCallback", &ZoDlgDragDropItem::SetDragReleaseCallback);
    c.Operation("GetCurrentHoveredObject", &ZoDlgDragDropItem::GetCurrentHoveredObject);
    c.Operation("GetSpecifiedPosHoveredObject", &ZoDlgDragDropItem::GetSpecifiedPosHoveredObject);
}
const script::Class<ZoDlgDragDropItem> offeredDragDropItem("ZoDialog.ZoDlgDragDropItem", Describe);

void Describe(script::Members<ZoDlgDragDropItemToMouse>& c)
{
    OfferWrapperConstructors(c);
    c.Operation("SetDragStartCallback", &ZoDlgDragDropItemToMouse::SetDragStartCallback);
    c.Operation("SetDragEndCallback", &ZoDlgDragDropItemToMouse::SetDragEndCallback);
    c.Operation("SetDragDropObj", &ZoDlgDragDropItemToMouse::SetDragDropObj);
    // The string repeats the member's spelling exactly. Correcting it on one side only is
    // possible, but scripts go by the string.
    c.Operation("SetDragStellet", &ZoDlgDragDropItemToMouse::SetDragStellet);
    // Offered here and on ZoDlgDragDropTargetObj, but not on ZoDlgDragDropItem.
    c.Operation("SetInteractable", &ZoDlgDragDropItemToMouse::SetInteractable);
}
const script::Class<ZoDlgDragDropItemToMouse> offeredDragDropItemToMouse("ZoDialog.ZoDlgDragDropItemToMouse", Describe);

void Describe(script::Members<ZoDlgDragDropTargetObj>& c)
{
    OfferWrapperConstructors(c);
    c.Operation("SetDragReleaseCallback", &ZoDlgDragDropTargetObj::SetDragReleaseCallback);
    c.Operation("SetDragHoverEnterCallback", &ZoDlgDragDropTargetObj::SetDragHoverEnterCallback);
    c.Operation("SetDragHoverExitCallback", &ZoDlgDragDropTargetObj::SetDragHoverExitCallback);
    c.Operation("SetInteractable", &ZoDlgDragDropTargetObj::SetInteractable);
}
const script::Class<ZoDlgDragDropTargetObj> offeredDragDropTargetObj("ZoDialog.ZoDlgDragDropTargetObj", Describe);

void Describe(script::Members<ZoDlgDragRelease>& c)
{
    OfferWrapperConstructors(c);
    // Mind the name: it has an On that SetDragReleaseCallback of the drag item and the drop target
    // lacks.
    c.Operation("SetOnDragReleaseCallback", &ZoDlgDragRelease::SetOnDragReleaseCallback);
}
const script::Class<ZoDlgDragRelease> offeredDragRelease("ZoDialog.ZoDlgDragRelease", Describe);

void Describe(script::Members<ZoDlgLinkLabelClick>& c)
{
    OfferWrapperConstructors(c);
    // Separate from the button wrapper's member of the same name; the pointer binds this class's
    // own one.
    c.Operation("SetOnClickCallback", &ZoDlgLinkLabelClick::SetOnClickCallback);
}
const script::Class<ZoDlgLinkLabelClick> offeredLinkLabelClick("ZoDialog.ZoDlgLinkLabelClick", Describe);

void Describe(script::Members<ZoDlgPolygonMapNode>& c)
{
    OfferWrapperConstructors(c);
    // The argument and result types come from the member pointer, so a changed signature changes
    // what scripts must pass without any edit here.
    c.Operation("CheckPositionIn", &ZoDlgPolygonMapNode::CheckPositionIn);
    c.Operation("SetPolygonColliderPoints", &ZoDlgPolygonMapNode::SetPolygonColliderPoints);
}
const script::Class<ZoDlgPolygonMapNode> offeredPolygonMapNode("ZoDialog.ZoDlgPolygonMapNode", Describe);

} // namespace
