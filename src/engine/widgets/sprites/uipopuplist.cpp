/*
 * Registers two components and names their fields for Describe; the popup list offers its two font
 * references as one object, the bitmap font first.
 */
#include "engine/widgets/sprites/uipopuplist.h"

#include "engine/core/fields.h"
#include "script/hook.h"

namespace engine
{

namespace
{

const auto registeredButtonColor = Register<UIButtonColor>("UIButtonColor").Base<Component>();
const auto registeredPopupList = Register<UIPopupList>("UIPopupList").Base<Component>();

} // namespace

void UIButtonColor::Describe(Fields& f)
{
    f("defaultColor", defaultColor);
}

Object* UIPopupList::ambigiousFont() const
{
    return bitmapFont ? static_cast<Object*>(bitmapFont.Get()) : trueTypeFont.Get();
}

void UIPopupList::ambigiousFont(Object* font)
{
    HOOK_VOID(this, font);
    // The cast gives null for an object that is no Font, so a font set earlier does not linger
    // here.
    trueTypeFont = dynamic_cast<Font*>(font);
    bitmapFont = UIFont::Of(font);
}

void UIPopupList::Describe(Fields& f)
{
    f("atlas", atlas);
    f("font", trueTypeFont);
    f("bitmapFont", bitmapFont);
}

} // namespace engine
