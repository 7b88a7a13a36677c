// How a dialog object moves: tweens, effects and timed changes.
#include "ui/dialog/object/zodlgobjectbase.h"

#include "ui/anim/changers/uichanges.h"
#include "ui/dialog/effects/uieffect.h"
#include "ui/dialog/effects/uieffectnode.h"
#include "ui/dialog/uimanager.h"
#include "ui/tools/zouitools.h"

using engine::Ref;

namespace
{

// Creates a change on node that acts on the target's node, but does not start it: the caller fills
// in the end values first. With a null node or target there is no change, and the callback is not
// run.
template <class Change>
Change* BeginChange(engine::Node* node, const ZoDlgObjectBase* target, float duration, float delay, bool forward,
                    const ZoDlgObjectBase::Action& callback)
{
    if (!node || !target)
        return nullptr;
    return UIChangeBase::CreateUIChange<Change>(node, target->GetStellet(), duration, delay, forward, callback);
}

} // namespace

// Tween groups

bool ZoDlgObjectBase::PlayTween(int groupId, bool playForward, const Action& callback, bool continueIfPlaying,
                                bool useCache)
{
    HOOK(this, groupId, playForward, callback, continueIfPlaying, useCache);
    // A callback given with the call wins. The stored one steps in only when none is given, and it
    // is not used up, so it serves later calls too.
    const Action onFinished = callback ? callback : mPlayTweenCallback;
    return ZoUITools::PlayTween(mStellet, groupId, playForward, onFinished, continueIfPlaying, useCache);
}

// Replaces the stored callback; passing an empty one clears it.
void ZoDlgObjectBase::SetPlayTweenCallback(Action callback)
{
    HOOK_VOID(this, callback);
    mPlayTweenCallback = std::move(callback);
}

void ZoDlgObjectBase::StopTween(int groupId)
{
    HOOK_VOID(this, groupId);
    ZoUITools::StopTween(mStellet, groupId);
}

void ZoDlgObjectBase::StopAllTween(bool invokeCallback)
{
    HOOK_VOID(this, invokeCallback);
    ZoUITools::StopAllTween(mStellet, invokeCallback);
}

void ZoDlgObjectBase::ResetTween(int groupId, bool isBegin, bool isForceReset)
{
    HOOK_VOID(this, groupId, isBegin, isForceReset);
    ZoUITools::ResetTween(mStellet, groupId, isBegin, isForceReset);
}

void ZoDlgObjectBase::SetTweenStyle(int groupId, engine::UITweener::Style style)
{
    HOOK_VOID(this, groupId, style);
    // Only the style field changes here; no tween is started or stopped.
    for (const auto& tween : GetComponentsInChildren<engine::UITweener>(true, true))
        if (tween->tweenGroup == groupId)
            tween->style = style;
}

void ZoDlgObjectBase::SetTweenNewID(int oldId, int newId, bool resetToBegin)
{
    HOOK_VOID(this, oldId, newId, resetToBegin);
    for (const auto& tween : GetComponentsInChildren<engine::UITweener>(true, true))
    {
        if (!tween)
            continue;
        if (tween->tweenGroup == oldId)
            tween->tweenGroup = newId;
        // The reset reaches each tween found, not just the renumbered ones. With oldId 1 and newId
        // 2, tweens in groups 1, 2 and 3 end up in 2, 2 and 3, and all three are reset. The first
        // two can no longer be told apart by group.
        tween->ForceResetToBeginning(resetToBegin, true);
    }
}

bool ZoDlgObjectBase::IsPlayingTween(int groupId)
{
    HOOK(this, groupId);
    // isNew is true only the first time a group is asked about. The tweens found then are kept, so
    // later calls skip the search through the children; a group without tweens is kept as an empty
    // list and gives false.
    const auto [entry, isNew] = mTweenPlayingInfoCache.try_emplace(groupId);
    Tweeners& group = entry->second;
    if (isNew)
    {
        group = GetComponentsInChildren<engine::UITweener>(true, true);
        std::erase_if(group, [groupId](const auto& tween) { return tween->tweenGroup != groupId; });
    }
    // A kept entry may have lost its tween since it was gathered, hence the null test.
    return std::ranges::any_of(group, [](const auto& tween) { return tween && tween->IsEnabled(); });
}

// Effects, timed changes and movement

bool ZoDlgObjectBase::AddEffect(const std::string& name, DelegateAddEffect callback, const script::Value& param,
                                bool destoryAllChildren, bool changeLayer)
{
    HOOK(this, name, callback, param, destoryAllChildren, changeLayer);
    if (!mStellet)
        return false;
    Ref<UIEffectNode> effectNode = GetComponent<UIEffectNode>();
    if (!effectNode)
        (effectNode = AddComponent<UIEffectNode>())->UseDepth = false;
    // One load at a time: a call made while another is loading returns false, and its callback is
    // dropped.
    if (effectNode->IsLoadingEffect())
        return false;
    if (destoryAllChildren)
        DestroyAllChildren();

    effectNode->SetLoadingEffect(true);
    // Read after the flag is set, so that it identifies this very load. The completion and the
    // failure branch both compare against it.
    const int loading = effectNode->Loading();
    auto complete = [=](UIEffect* effect) mutable
    {
        // If this load was number 5 and the node now reports 6, the late effect is destroyed,
        // while the flag and the callback are left untouched.
        if (effectNode->Loading() != loading) // the node has another use by now
            return effect ? effect->Destory() : void();
        // Cleared before the callback runs, so that the callback can itself start another effect
        // on this object.
        effectNode->SetLoadingEffect(false);
        // The callback is moved out of the closure first, so whatever it holds is let go once it
        // has run.
        std::exchange(callback, nullptr)(effect);
    };
    const bool hasStarted = UIManager::Instance().AddEffect(name, this, std::move(complete), param, changeLayer);
    // The completion may already have run inside the call above, and its callback may have begun a
    // new load. Comparing the number keeps that newer load's flag from being cleared.
    if (!hasStarted && effectNode->Loading() == loading)
        effectNode->SetLoadingEffect(false);
    return hasStarted;
}

// Shares the loading flag with AddEffect, so either kind of load blocks the other on the same
// object.
bool ZoDlgObjectBase::AddSkelvor(const std::string& name, DelegateAddEffect callback, const script::Value& param,
                                 bool destoryAllChildren, bool changeLayer)
{
    HOOK(this, name, callback, param, destoryAllChildren, changeLayer);
    return AddEffect(name, std::move(callback), param, destoryAllChildren, changeLayer);
}

void ZoDlgObjectBase::StartChangeAlpha(float from, float to, ZoDlgObjectBase* target, float duration, float delay,
                                       bool forward, const Action& callback)
{
    HOOK_VOID(this, from, to, target, duration, delay, forward, callback);
    if (auto* const change = BeginChange<UIChangeAlpha>(mStellet, target, duration, delay, forward, callback))
    {
        change->from = from;
        change->to = to;
        // Started last, once both end values are in place.
        change->StartToChange();
    }
}

void ZoDlgObjectBase::StartChangePosition(const vec3& from, const vec3& to, bool isLocal, ZoDlgObjectBase* target,
                                          float duration, float delay, bool forward, const Action& callback)
{
    HOOK_VOID(this, from, to, isLocal, target, duration, delay, forward, callback);
    if (auto* const change = BeginChange<UIChangePosition>(mStellet, target, duration, delay, forward, callback))
    {
        change->from = from;
        change->to = to;
        // Has to be set before the start as well, since it goes with the two positions above.
        change->isLocal = isLocal;
        change->StartToChange();
    }
}

// As with the other timed changes, a null target means nothing is started; it does not fall back
// to this object.
void ZoDlgObjectBase::StartChangeScale(const vec3& from, const vec3& to, ZoDlgObjectBase* target, float duration,
                                       float delay, bool forward, const Action& callback)
{
    HOOK_VOID(this, from, to, target, duration, delay, forward, callback);
    if (auto* const change = BeginChange<UIChangeScale>(mStellet, target, duration, delay, forward, callback))
    {
        change->from = from;
        change->to = to;
        change->StartToChange();
    }
}

// Nothing random is chosen here: both control points come from the caller, who has to vary them to
// get different paths.
void ZoDlgObjectBase::MoveOnRandomBezier(const vec3& from, const vec3& to, const vec3& firstControl,
                                         const vec3& secondControl, float flightTime, float delay,
                                         engine::EaseType easeType)
{
    HOOK_VOID(this, from, to, firstControl, secondControl, flightTime, delay, easeType);
    ZoUITools::MoveOnRandomBezier(mStellet, from, to, firstControl, secondControl, flightTime, delay, easeType);
}

void ZoDlgObjectBase::StopRandomBezier(bool includeChildren)
{
    HOOK_VOID(this, includeChildren);
    ZoUITools::StopRandomBezier(mStellet, includeChildren);
}
