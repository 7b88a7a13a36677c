/*
 * Forwards a script's reads and writes to a UISprite and hands snapping and frame animation to
 * ZoUITools. The setter of spriteName is written out, unlike the other properties, because a new
 * picture may have to end a running animation first.
 */
#include "ui/controls/widgets/zodlgsprite.h"

#include "ui/anim/frames/uichangespriteanim.h"
#include "ui/controls/forward.h"
#include "ui/dialog/object/zodlginternaltools.h"
#include "ui/tools/zouitools.h"

namespace
{
const auto spriteWrappers =
    WrapperClass<ZoDlgSprite, ZoDlgBasicSprite>("ZoDialog.ZoDlgSprite").OfComponent<engine::UISprite>();
} // namespace

FORWARD_QUERY(ZoDlgSprite, mSprite, std::optional<std::string>, spriteName, std::nullopt)
FORWARD_PROPERTY(ZoDlgSprite, mSprite, engine::UIAtlas*, atlas, nullptr)
FORWARD_PROPERTY(ZoDlgSprite, mSprite, engine::Color, gradientTop, engine::WHITE)
FORWARD_PROPERTY(ZoDlgSprite, mSprite, engine::Color, gradientBottom, engine::WHITE)

void ZoDlgSprite::spriteName(const std::string& value)
{
    HOOK_VOID(this, value);
    const engine::Ref sprite = mSprite();
    if (!sprite)
        return;
    // The frames of another picture, such as that of a row's last item, go with it.
    auto* const frames = GetComponent<UIChangeSpriteAnim>();
    // With frames that start at "icon_1", setting "icon_1" again lets them run on, while "icon_7"
    // ends them before the new name is set. The test for an empty list must stay ahead of front().
    if (frames && frames->isOfPicture && !frames->_animSpriteNames.empty() && frames->_animSpriteNames.front() != value)
        frames->End();
    sprite->spriteName(value);
}

void ZoDlgSprite::Snap(bool keepScale)
{
    HOOK_VOID(this, keepScale);
    ZoUITools::SnapSprite(mSprite(), keepScale);
}

void ZoDlgSprite::MakeDynamic(float animDeltaTime)
{
    HOOK_VOID(this, animDeltaTime);
    ZoUITools::MakeDynamicSprite(mSprite(), animDeltaTime);
}

engine::UISprite* ZoDlgSprite::GetUISprite(bool showErrorLog) const
{
    HOOK(this, showErrorLog);
    // The flag decides only about the log entry; the sprite is returned either way.
    if (showErrorLog)
        ZoLogMan::LogError(
            "GetUISprite Error ! Do not use GetUISprite method directly, use encapsulated method instead.");
    return mSprite();
}
