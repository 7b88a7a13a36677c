#include "ui/anim/frames/uichangespriteanim.h"

#include "engine/core/fields.h"
#include "script/hook.h"

namespace
{
const auto spriteAnimType = engine::Register<UIChangeSpriteAnim>("UIChangeSpriteAnim").Base<UIFrameAnimationBase>();
} // namespace

void UIChangeSpriteAnim::First()
{
    HOOK_VOID(this);
    if (!_animSprite)
        _animSprite = Get<engine::UISprite>();
    Reset();
}

void UIChangeSpriteAnim::Reset()
{
    HOOK_VOID(this);
    Init(static_cast<int>(_animSpriteNames.size()));
}

void UIChangeSpriteAnim::End()
{
    _animSpriteNames.clear(); // nothing is left to play for a step that still comes
    Reset();
    Stop();
}

void UIChangeSpriteAnim::UpdateFrame(int ainmIndex)
{
    HOOK_VOID(this, ainmIndex);
    if (_animSprite && _animSprite->isVisible() && HasFrame(_animSpriteNames, ainmIndex))
        _animSprite->spriteName(_animSpriteNames[static_cast<std::size_t>(ainmIndex)]);
}

void UIChangeSpriteAnim::Describe(engine::Fields& f)
{
    UIFrameAnimationBase::Describe(f);
    f("_animSprite", _animSprite);
    f("_animSpriteNames", _animSpriteNames);
    f("isOfPicture", isOfPicture); // no layout has it, but a copy needs it
}
