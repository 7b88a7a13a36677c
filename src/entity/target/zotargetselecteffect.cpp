/*
 * Plays the selection effect through an animator and tells from the state of its layer 0 whether
 * it still runs.
 */
#include "entity/target/zotargetselecteffect.h"

#include "engine/animation/animator.h"
#include "engine/core/node.h"
#include "script/hook.h"

namespace
{

const auto registeredSelectEffect =
    engine::Register<ZoTargetSelectEffect>("ZoTargetSelectEffect").Base<engine::Component>();

}

ZoTargetSelectEffect::ZoTargetSelectEffect() = default;
ZoTargetSelectEffect::~ZoTargetSelectEffect() = default;

void ZoTargetSelectEffect::Created()
{
    HOOK_VOID(this);
    animator = Get<engine::Animator>();
    // PlayEnter does not undo this, so the node has to be activated separately for the effect to
    // be seen.
    GetNode()->Activate(false);
}

void ZoTargetSelectEffect::PlayEnter()
{
    HOOK_VOID(this);
    if (animator)
        animator->Play(Enter, 0, 0);
}

bool ZoTargetSelectEffect::IsPlayingEnter() const
{
    HOOK(this);
    if (!animator || !animator->IsInitialised())
        return true;
    const engine::StateInfo state = animator->CurrentState(0);
    // One run counts as 1: a time of 0.5 is halfway and gives true, 1.2 is past the end and gives
    // false.
    return state.Is(Enter) && state.normalisedTime <= 1;
}
