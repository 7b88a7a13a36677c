/*
 * Plays a list of nodes as frames: First gives their number to the base class, whose steps then
 * call UpdateFrame to switch the nodes.
 */
#include "ui/anim/frames/uiactiveuianim.h"

#include "engine/core/fields.h"
#include "script/hook.h"

namespace
{
const auto activeAnimType = engine::Register<UIActiveUIAnim>("UIActiveUIAnim").Base<UIFrameAnimationBase>();
} // namespace

void UIActiveUIAnim::First()
{
    HOOK_VOID(this);
    Init(static_cast<int>(_animStellets.size()));
}

void UIActiveUIAnim::UpdateFrame(int ainmIndex)
{
    HOOK_VOID(this, ainmIndex);
    // The node to be shown is switched off too, so an index outside the list leaves none of them
    // active.
    for (std::size_t i = 0; i < _animStellets.size(); ++i)
        if (const engine::Ref<engine::Node> node = _animStellets[i])
            node->Activate(false);
    if (ainmIndex >= 0 && ainmIndex < std::ssize(_animStellets))
        if (const engine::Ref<engine::Node> node = _animStellets[static_cast<std::size_t>(ainmIndex)])
            node->Activate(true);
}

void UIActiveUIAnim::Describe(engine::Fields& f)
{
    UIFrameAnimationBase::Describe(f);
    f("_animStellets", _animStellets);
}
