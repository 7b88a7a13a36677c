/*
 * Writes a log entry when a watched animator state is entered or left, which shows how a layer
 * moves between its states. Both callbacks hand their event text to Log, which asks the static
 * helpers for the names of the object, clip and state; nothing is remembered between calls.
 */
#include "entity/animator/zoanimatordebug.h"

#include "diagnostics/zologman.h"
#include "engine/animation/animator.h"
#include "entity/animator/zoanimatordef.h"
#include "script/hook.h"

namespace
{

const auto registeredAnimatorDebug =
    engine::Register<ZoAnimatorDebug>("ZoAnimatorDebug").Base<engine::StateBehaviour>();

}

void ZoAnimatorDebug::Entered(engine::Animator& animator, const engine::StateInfo& state, int layer)
{
    HOOK_VOID(this, animator, state, layer);
    Log(" OnStateEnter+++++++++++++++++++++++++++", animator, state, layer);
}

void ZoAnimatorDebug::Left(engine::Animator& animator, const engine::StateInfo& state, int layer)
{
    HOOK_VOID(this, animator, state, layer);
    Log("----------OnStateExit ", animator, state, layer);
}

void ZoAnimatorDebug::Log(const char* event, engine::Animator& animator, const engine::StateInfo& state, int layer)
{
    // For an object hero whose clip run is on layer 3 and enters active0, the parts are hero, two
    // dots, run, the event text, active0 and the 3, in this order.
    ZoLogMan::LogError({GetObjName(animator), "..", GetCurrentAnimatorClipInfoName(animator, layer), event,
                        GetStateName(state), ", layerIndex == ", layer});
}

std::string ZoAnimatorDebug::GetObjName(engine::Animator& animator)
{
    HOOK(animator);
    return animator.Name();
}

std::string ZoAnimatorDebug::GetCurrentAnimatorClipInfoName(engine::Animator& animator, int layer)
{
    HOOK(animator, layer);
    const engine::Clip* const clip = animator.CurrentClip(layer);
    return clip ? clip->Name() : "[noclipinfo]";
}

// Tests the state against the three names from ZoAnimatorDef in turn; a state with another name
// becomes [unknown].
std::string ZoAnimatorDebug::GetStateName(const engine::StateInfo& state)
{
    HOOK(state);
    for (const char* name : {ZoAnimatorDef::ACTIVE_NAME0, ZoAnimatorDef::ACTIVE_NAME1, ZoAnimatorDef::STOP_NAME})
        if (state.Is(name))
            return name;
    return "[unknown]";
}
