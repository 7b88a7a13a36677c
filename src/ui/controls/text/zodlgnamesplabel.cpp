/*
 * Wraps a name label and keeps a list of wrappers for the sprites added beside the name. Adding
 * goes to the setting first, then Wrap makes a wrapper for the new sprite and records it in
 * mSprites. RemoveSp and Clear take sprites out of both the label and the list, and OnRelease
 * releases the wrappers still listed.
 */
#include "ui/controls/text/zodlgnamesplabel.h"

#include "ui/controls/forward.h"
#include "ui/dialog/object/zodlginternaltools.h"

using engine::Ref;

namespace
{
const auto nameLabelWrappers =
    WrapperClass<ZoDlgNameSpLabel, ZoDlgViewBase>("ZoDialog.ZoDlgNameSpLabel").OfSetting<DlgNameSpLabel>();
} // namespace

// SetEffect turns its int straight into the label's enum, so the number must be one of those
// listed in the header.
FORWARD(ZoDlgNameSpLabel, mNameSpLabel, ShowBg, (bool isShow), isShow)
FORWARD(ZoDlgNameSpLabel, mNameSpLabel, SetName, (const std::optional<std::string>& text), text)
FORWARD_AS(ZoDlgNameSpLabel, mNameSpLabel, SetEffect, (int effect), SetEffect(engine::UILabel::Effect{effect}), effect)
FORWARD(ZoDlgNameSpLabel, mNameSpLabel, SetEffectColor, (const engine::Color& color), color)
FORWARD(ZoDlgNameSpLabel, mNameSpLabel, SetNameLabelColor, (const engine::Color& color), color)

Ref<ZoDlgSprite> ZoDlgNameSpLabel::Wrap(engine::UISprite* sprite)
{
    const Ref<ZoDlgSprite> wrapper = MakeWrapper<ZoDlgSprite>(this, sprite);
    mSprites.Add(wrapper);
    return wrapper;
}

Ref<ZoDlgSprite> ZoDlgNameSpLabel::AddLeftSp(const std::string& spriteName, engine::UIAtlas* atlas)
{
    HOOK(this, spriteName, atlas);
    // Without a setting the result is null and mSprites is left as it was.
    return mNameSpLabel() ? Wrap(mNameSpLabel()->AddLeftSp(spriteName, atlas)) : nullptr;
}

Ref<ZoDlgSprite> ZoDlgNameSpLabel::AddRightSp(const std::string& spriteName, engine::UIAtlas* atlas)
{
    HOOK(this, spriteName, atlas);
    return mNameSpLabel() ? Wrap(mNameSpLabel()->AddRightSp(spriteName, atlas)) : nullptr;
}

void ZoDlgNameSpLabel::RemoveSp(ZoDlgSprite* sprite)
{
    HOOK_VOID(this, sprite);
    if (sprite && mNameSpLabel())
        mNameSpLabel()->RemoveSp(sprite->GetUISprite(false));
    // This runs even when the setting is gone, so that the list does not keep the wrapper. It
    // comes after GetUISprite, which needs the wrapper.
    mSprites.Remove(sprite);
}

void ZoDlgNameSpLabel::Clear()
{
    HOOK_VOID(this);
    if (mNameSpLabel())
        mNameSpLabel()->Clear();
    mSprites.Clear();
}

void ZoDlgNameSpLabel::OnRelease()
{
    HOOK_OVER_VOID(ZoDlgViewBase::OnRelease(), this);
    ZoDlgViewBase::OnRelease();
    mSprites.ReleaseAll();
}
