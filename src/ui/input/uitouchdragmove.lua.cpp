/*
 * Offers two enums of UITouchDragMove to scripts under dotted names, through objects built at
 * static initialisation.
 */
#include "ui/input/uitouchdragmove.h"

#include "script/class.h"

namespace
{

const script::Enumeration<UITouchDragMove::DragEffect> offeredDragEffects("UITouchDragMove.DragEffect");
const script::Enumeration<UITouchDragMove::MoveDirection> offeredMoveDirections("UITouchDragMove.MoveDirection");

} // namespace
