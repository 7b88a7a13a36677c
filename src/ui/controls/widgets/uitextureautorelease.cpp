/*
 * Holds a node's ZoDlgTexture from Init until Dead, which calls its ReleaseTexture, and passes
 * loaded and hasFrames to Describe.
 */
#include "ui/controls/widgets/uitextureautorelease.h"

#include "engine/core/fields.h"
#include "script/hook.h"
#include "ui/controls/widgets/zodlgtexture.h"

namespace
{
const auto registeredAutoRelease =
    engine::Register<UITextureAutoRelease>("UITextureAutoRelease").Base<engine::Component>();
} // namespace

UITextureAutoRelease::UITextureAutoRelease() = default;
UITextureAutoRelease::~UITextureAutoRelease() = default;

void UITextureAutoRelease::Init(ZoDlgTexture* dlgTexture)
{
    HOOK_VOID(this, dlgTexture);
    mDlgTexture = dlgTexture;
}

void UITextureAutoRelease::Dead()
{
    // The member is emptied before the call, so a further Dead, or one without Init, releases
    // nothing.
    if (const engine::Ref<ZoDlgTexture> texture = std::exchange(mDlgTexture, nullptr))
        texture->ReleaseTexture();
    Component::Dead();
}

void UITextureAutoRelease::Describe(engine::Fields& f)
{
    f("loaded", loaded);
    f("hasFrames", hasFrames);
}
