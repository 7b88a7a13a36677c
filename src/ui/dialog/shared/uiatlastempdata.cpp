/*
 * Copies an atlas's sprite list and later writes the borders back by sprite name. Sprites that
 * aren't in the copy keep the border they have, and copied names that the atlas lacks are passed
 * over.
 */
#include "ui/dialog/shared/uiatlastempdata.h"

#include "engine/core/fields.h"
#include "script/hook.h"

namespace
{

const auto atlasTempDataType = engine::Register<UIAtlasTempData>("ZoDialog.UIAtlasTempData").Base<engine::Component>();

} // namespace

void UIAtlasTempData::CopyFromAtlas(const engine::UIAtlas* atlas)
{
    HOOK_VOID(this, atlas);
    if (atlas)
        spriteList = atlas->spriteList;
}

void UIAtlasTempData::CopyBorderToAtlas(engine::UIAtlas* atlas) const
{
    HOOK_VOID(this, atlas);
    for (const engine::UISpriteData& kept : spriteList)
        if (engine::UISpriteData* const sprite = atlas ? atlas->GetSprite(kept.name) : nullptr)
            sprite->border = kept.border;
}

void UIAtlasTempData::Describe(engine::Fields& f)
{
    f("spriteList", spriteList);
}
