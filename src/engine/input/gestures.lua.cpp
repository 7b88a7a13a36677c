/*
 * Offers the fields of Gesture and Gestures to scripts under the names they have in C++. Each
 * Describe lists the fields of one type and is handed over when that type's constant is built,
 * during static initialization.
 */
#include "engine/input/gestures.h"
#include "script/class.h"

namespace engine
{

namespace
{

void Describe(script::Members<Gesture>& c)
{
    c.Field("touchIndex", &Gesture::touchIndex);
    c.Field("startPosition", &Gesture::startPosition);
    c.Field("position", &Gesture::position);
    c.Field("movement", &Gesture::movement);
    c.Field("time", &Gesture::time);
    c.Field("fingerCount", &Gesture::fingerCount);
    c.Field("pickedNode", &Gesture::pickedNode);
    c.Field("isOverUI", &Gesture::isOverUI);
    c.Field("pinchChange", &Gesture::pinchChange);
}
const script::Class<Gesture> offeredGesture("Gesture", Describe);

void Describe(script::Members<Gestures>& c)
{
    c.Field("touchStart", &Gestures::touchStart);
    c.Field("touchDown", &Gestures::touchDown);
    c.Field("touchUp", &Gestures::touchUp);
    c.Field("pinchIn", &Gestures::pinchIn);
    c.Field("pinchOut", &Gestures::pinchOut);
    c.Field("pinchEnd", &Gestures::pinchEnd);
}
// The type in the angle brackets picks the overload of Describe that takes the members of
// Gestures.
const script::Class<Gestures> offeredGestures("Gestures", Describe);

} // namespace

} // namespace engine
