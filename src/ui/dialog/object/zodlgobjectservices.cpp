// What every dialog object can do beyond being found and shown.
#include "diagnostics/transformextensions.h"
#include "ui/anim/changers/uichanges.h"
#include "ui/anim/zouitools.h"
#include "ui/dialog/dlgroot.h"
#include "ui/dialog/effects/uieffect.h"
#include "ui/dialog/effects/uieffectnode.h"
#include "ui/dialog/shared/uirespool.h"
#include "ui/dialog/uimanager.h"
#include "ui/toolkit/bindwithtransform.h"

using engine::Ref;

namespace
{

void SplitVector(const engine::vec3& value, float& x, float& y, float& z)
{
    x = value.x, y = value.y, z = value.z;
}

void SplitRotation(const engine::quat& value, float& x, float& y, float& z, float& w)
{
    x = value.x, y = value.y, z = value.z, w = value.w;
}

// Creates a change on the node but does not start it: the caller first fills in from and to, then
// calls StartToChange(). Gives null if either the node or the target is missing, so callers must
// test the result.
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
    // The callback set by SetPlayTweenCallback is only a fallback, for calls that bring none of
    // their own.
    const Action onFinished = callback ? callback : mPlayTweenCallback;
    return ZoUITools::PlayTween(mStellet, groupId, playForward, onFinished, continueIfPlaying, useCache);
}

// The callback stays for later PlayTween calls until another replaces it. An empty one removes the
// fallback.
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

// Reaches inactive tweens as well, and those on the node itself.
void ZoDlgObjectBase::SetTweenStyle(int groupId, engine::UITweener::Style style)
{
    HOOK_VOID(this, groupId, style);
    for (const auto& tween : GetComponentsInChildren<engine::UITweener>(true, true))
        if (tween->tweenGroup == groupId)
            tween->style = style;
}

// Renumbers one group, but the reset at the end of the loop goes to each tween on and below the
// node. With oldId 1 and newId 2, a tween of group 3 keeps its number and is still passed to
// ForceResetToBeginning.
void ZoDlgObjectBase::SetTweenNewID(int oldId, int newId, bool resetToBegin)
{
    HOOK_VOID(this, oldId, newId, resetToBegin);
    for (const auto& tween : GetComponentsInChildren<engine::UITweener>(true, true))
    {
        if (!tween)
            continue;
        if (tween->tweenGroup == oldId)
            tween->tweenGroup = newId;
        tween->ForceResetToBeginning(resetToBegin, true);
    }
}

// Gathers the tweens of a group at the first question about its id, and later questions look only
// at that list. This spares a walk through the hierarchy for callers that ask often.
bool ZoDlgObjectBase::IsPlayingTween(int groupId)
{
    HOOK(this, groupId);
    // try_emplace leaves an existing entry alone, and isNew tells the two cases apart. A group
    // without tweens keeps its empty entry, so it is not searched for again and counts as not
    // playing.
    const auto [entry, isNew] = mTweenPlayingInfoCache.try_emplace(groupId);
    Tweeners& group = entry->second;
    if (isNew)
    {
        group = GetComponentsInChildren<engine::UITweener>(true, true);
        std::erase_if(group, [groupId](const auto& tween) { return tween->tweenGroup != groupId; });
    }
    // A tween may have been destroyed since the list was made, hence the null test before
    // IsEnabled().
    return std::ranges::any_of(group, [](const auto& tween) { return tween && tween->IsEnabled(); });
}

// Copies and children

Ref<ZoDlgObjectBase> ZoDlgObjectBase::Clone()
{
    // Copies the node, wraps the copy through CreateControlObject and places it beside the
    // original with the same local transform.
    HOOK(this);
    const Ref<Node> copy = ZoDraxTools::Instantiate(mStellet);
    const Ref<ZoDlgObjectBase> clone = mStellet ? CreateControlObject(copy) : nullptr;
    if (IsOwnClass(clone))
        clone->CopyTransformInfo(this);
    else
        ZoUITools::LogException("ZoDlgObjectBase.Clone() fail, result == null || result.GetType() != this.GetType()");
    // Without a wrapper nobody would own the copied node, so it is destroyed here.
    if (!clone)
        ZoDraxTools::Destroy(copy);
    return clone;
}

// Clone() first puts the copy under the original's parent, and SetChildIdentity then moves it
// below this object. A null original gives a null clone, which SetChildIdentity ignores.
Ref<ZoDlgObjectBase> ZoDlgObjectBase::CreateChild(ZoDlgObjectBase* childOri)
{
    HOOK(this, childOri);
    const Ref<ZoDlgObjectBase> clone = childOri ? childOri->Clone() : nullptr;
    SetChildIdentity(clone);
    return clone;
}

Ref<ZoDlgObjectBase> ZoDlgObjectBase::CreateControlObject(Node* node)
{
    HOOK(this, node);
    Ref<ZoDlgObjectBase> result = node ? Internal_CreateControlObject(node) : nullptr;
    // A result of another class is logged but still returned, so a caller that needs the exact
    // class has to check it, as Clone() does before copying the transform.
    if (!IsOwnClass(result))
        ZoUITools::LogException("CreateControlObjectfail, result == null || result.GetType() != this.GetType()");
    return result;
}

// This version makes no wrapper. Where it is the one that runs, CreateControlObject and
// GetResFromPool give null, and Clone() destroys its copy.
Ref<ZoDlgObjectBase> ZoDlgObjectBase::Internal_CreateControlObject(Node* node)
{
    HOOK(this, node);
    return nullptr;
}

void ZoDlgObjectBase::CopyTransformInfo(const ZoDlgObjectBase* obj)
{
    HOOK_VOID(this, obj);
    if (!obj)
        return;
    // The parent has to be set first: the local values below are relative to it, and a later
    // change of parent could alter them.
    SetParentTransform(obj->GetParent(), true);
    localRotation(obj->localRotation());
    localPosition(obj->localPosition());
    localScale(obj->localScale());
}

void ZoDlgObjectBase::SetChildIdentity(ZoDlgObjectBase* child, bool changeLayer, bool reactiveIfParentChanged)
{
    HOOK_VOID(this, child, changeLayer, reactiveIfParentChanged);
    // Holds the child through the change of parent and Reactive(), either of which may run code
    // that lets go of it.
    const Ref<ZoDlgObjectBase> keep = child;
    // Reactive() runs only if both nodes' owners exist, the tool reports true and the caller asked
    // for it. The order of the tests matters, as the third one does the actual work.
    if (mStellet && child && ZoDraxTools::SetChildIdentity(mStellet, child->mStellet, changeLayer) &&
        reactiveIfParentChanged)
        child->Reactive();
}

// Takes a bare node, so there is no wrapper to call Reactive() on, unlike in SetChildIdentity.
void ZoDlgObjectBase::SetChildIdentityByStellet(Node* childNode, bool changeLayer)
{
    HOOK_VOID(this, childNode, changeLayer);
    if (mStellet)
        ZoDraxTools::SetChildIdentity(mStellet, childNode, changeLayer);
}

// The pool of clones

void ZoDlgObjectBase::InitResPool()
{
    // Sets the pool and the list of taken clones together, so code that finds mResPool set may use
    // mPoolObjs too. Without a parent dialog both stay unset, and GetResFromPool gives null.
    HOOK_VOID(this);
    const ZoDlgObjectBase* const parent = mParentDlg.Get();
    if (!parent)
        return;
    mResPool = engine::Make<UIResPool>(parent->mStellet, mStellet);
    mPoolObjs = std::make_shared<std::vector<DlgLink>>();
}

Ref<ZoDlgObjectBase> ZoDlgObjectBase::GetResFromPool(bool setActiveWhenInUse)
{
    HOOK(this, setActiveWhenInUse);
    if (!mResPool)
        InitResPool();
    // Local copies keep this pool and its list in use to the end of the call, even if making the
    // clone leads to ReleasePool() on this object.
    const Ref<UIResPool> pool = mResPool;
    const auto taken = mPoolObjs;
    if (!pool)
        return nullptr;
    const Ref<Node> node = pool->GetRes(setActiveWhenInUse);
    const Ref<ZoDlgObjectBase> clone = CreateControlObject(node);
    if (!clone)
    {
        // A node that got no wrapper goes straight back, or the pool would count it as in use with
        // no clone to return it.
        pool->ReleaseRes(node);
        return nullptr;
    }
    // The clone shares the pool and the list with its source. That lets it return itself through
    // ReleaseRes, and it also means that ReleaseAllRes on a clone gives back its siblings.
    clone->mResPool = pool;
    clone->mPoolObjs = taken;
    taken->emplace_back(clone.Get());
    clone->HandleResCloneObject();
    return clone;
}

// Returns this clone's node to the pool, then releases the wrapper. The object that made the pool
// is not in the list of taken clones, so calling this on it does nothing.
void ZoDlgObjectBase::ReleaseRes(bool resetParent)
{
    HOOK_VOID(this, resetParent);
    // One that was given back before: its node may serve another wrapper by now.
    if (!mResPool || !std::erase_if(*mPoolObjs, [this](const DlgLink& link) { return link.Get() == this; }))
        return;
    // Keeps the wrapper alive until TryRelease has returned, even if the pool's work drops the
    // other references.
    const Ref<ZoDlgObjectBase> keep = this;
    Ref(mResPool)->ReleaseRes(mStellet, resetParent);
    TryRelease(false);
}

void ZoDlgObjectBase::ReleaseAllRes(bool resetParent)
{
    HOOK_VOID(this, resetParent);
    if (!mResPool)
        return;
    // The shared list is emptied before anything is released. A clone that calls ReleaseRes on
    // itself during the steps below finds no entry and returns, so its node is not given back
    // twice.
    const std::vector<DlgLink> taken = std::exchange(*mPoolObjs, {});
    Ref(mResPool)->ReleaseAllRes(resetParent);
    for (const DlgLink& link : taken)
        if (ZoDlgObjectBase* const clone = link.Get())
            clone->TryRelease(false);
}

// Clears this object's fields before the pool is released, so code run by that release sees no
// pool here. Clones hold their own references to pool and list, and a later GetResFromPool makes a
// new pool.
void ZoDlgObjectBase::ReleasePool()
{
    HOOK_VOID(this);
    mPoolObjs = nullptr;
    if (const Ref<UIResPool> pool = std::exchange(mResPool, nullptr))
        pool->ReleasePool();
}

bool ZoDlgObjectBase::IsAnyResInUse() const
{
    HOOK(this);
    return mResPool && mResPool->IsAnyResInUse();
}

void ZoDlgObjectBase::HandleResCloneObject()
{
    HOOK_VOID(this);
    // The panels are gathered once and kept until RemoveUIPanelsFromParentPanel clears them, so
    // that the same ones are removed that were added.
    if (!mResCloneUIPanels)
        mResCloneUIPanels = GetComponentsInChildren<engine::UIPanel>(true, true);
    AddUIPanelsToParentPanel();
}

void ZoDlgObjectBase::AddUIPanelsToParentPanel()
{
    HOOK_VOID(this);
    if (ZoDlgPanel* const owner = ParentPanel(); owner && mStellet && mResCloneUIPanels)
        for (const Ref<engine::UIPanel>& panel : *mResCloneUIPanels)
            owner->AddUIPanel(panel);
}

void ZoDlgObjectBase::RemoveUIPanelsFromParentPanel()
{
    HOOK_VOID(this);
    ZoDlgPanel* const owner = ParentPanel();
    if (!owner || !mStellet || !mResCloneUIPanels)
        return;
    for (const Ref<engine::UIPanel>& panel : *mResCloneUIPanels)
        owner->RemoveUIPanel(panel);
    // Makes the next HandleResCloneObject gather the panels anew. The early return above leaves
    // the list as it is, since nothing was removed then.
    mResCloneUIPanels.reset();
}

// Effects, timed changes and movement

bool ZoDlgObjectBase::AddEffect(const std::string& name, DelegateAddEffect callback, const script::Value& param,
                                bool destoryAllChildren, bool changeLayer)
{
    // Allows one load at a time per node: a second call during a load returns false, and its
    // callback is not run. The callback of an accepted call may run before this method returns or
    // later.
    HOOK(this, name, callback, param, destoryAllChildren, changeLayer);
    if (!mStellet)
        return false;
    Ref<UIEffectNode> effectNode = GetComponent<UIEffectNode>();
    // Only a node component made here gets UseDepth turned off. One that was there before keeps
    // its setting.
    if (!effectNode)
        (effectNode = AddComponent<UIEffectNode>())->UseDepth = false;
    if (effectNode->IsLoadingEffect())
        return false;
    // Set before the old children go, so that an AddEffect called from their teardown is refused
    // instead of starting a second load.
    effectNode->SetLoadingEffect(true);
    if (destoryAllChildren)
    {
        EndEffectsBelow();
        DestroyAllChildren();
    }

    // Shared, because the lambda is moved away and may be copied, and this method still has to see
    // what it noted.
    const auto isAnswered = std::make_shared<bool>(false);
    auto complete = [=](UIEffect* effect) mutable
    {
        *isAnswered = true;
        // Cleared before the callback runs, so the callback may itself start the next effect on
        // this node.
        effectNode->SetLoadingEffect(false);
        // The exchange empties the stored callback, so whatever it holds is let go after this call
        // and not kept as long as the lambda.
        std::exchange(callback, nullptr)(effect);
    };
    const bool hasStarted = UIManager::Instance().AddEffect(name, this, std::move(complete), param, changeLayer);
    // Covers a start that failed without an answer, which would otherwise block the node for good.
    // If an answer came, the flag is already cleared, and its callback may have set it again for a
    // new load that must not be disturbed.
    if (!hasStarted && !*isAnswered)
        effectNode->SetLoadingEffect(false);
    return hasStarted;
}

void ZoDlgObjectBase::EndEffectsBelow()
{
    // An empty list is searched for again at each call, while a filled one is reused, so its
    // entries may be null by now.
    if (mCachedEffectNodes.empty())
        mCachedEffectNodes = GetComponentsInChildren<UIEffectNode>(true, true);
    // Runs over a copy, as Destroyed() may lead to code that changes the cached list.
    for (const Ref<UIEffectNode>& node : std::vector(mCachedEffectNodes))
        if (node)
            node->Destroyed();
}

// Same path as AddEffect, including its limit of one load per node.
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
    // Nothing happens without a node or a target, and the callback is then not called from here.
    if (auto* const change = BeginChange<UIChangeAlpha>(mStellet, target, duration, delay, forward, callback))
    {
        change->from = from;
        change->to = to;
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
        // Must be set before the start, like from and to, as it tells which space the two
        // positions are in.
        change->isLocal = isLocal;
        change->StartToChange();
    }
}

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

// Coordinates and marks

engine::vec3 ZoDlgObjectBase::GetLocalPositionByScreenPosition(const engine::vec2& touchPos) const
{
    // Goes from screen to world with the 2D camera, at depth 0, and from there to local. A missing
    // camera or transform gives the zero vector, which cannot be told from a real hit on the
    // origin.
    HOOK(this, touchPos);
    const engine::Camera* const camera = DlgRoot::Instance().Camera2D;
    return camera ? GetLocalPositionByWorldPosition(camera->ScreenToWorld(vec3(touchPos, 0))) : vec3(0);
}

engine::vec3 ZoDlgObjectBase::GetLocalPositionByWorldPosition(const vec3& worldPos) const
{
    HOOK(this, worldPos);
    return mTransform ? mTransform->ToLocal(worldPos) : vec3(0);
}

engine::vec3 ZoDlgObjectBase::GetWorldPositionByLocalPostion(const vec3& localPos) const
{
    HOOK(this, localPos);
    return mTransform ? mTransform->ToWorld(localPos) : vec3(0);
}

// The object's own transform is passed for both arguments, so the box is relative to the object
// itself. Without a transform it is a default Box.
engine::Box ZoDlgObjectBase::CalculateRelativeWidgetBounds() const
{
    HOOK(this);
    return mTransform ? engine::WivelMath::CalculateRelativeWidgetBounds(mTransform, mTransform) : engine::Box{};
}

void ZoDlgObjectBase::MarkAsIgnoreJoystick(bool isIgnoreJoystick)
{
    HOOK_VOID(this, isIgnoreJoystick);
    // The mark is the node's tag as a whole, so either value replaces a tag set for another
    // purpose.
    if (mStellet)
        mStellet->Tag(isIgnoreJoystick ? "<IgnoreJoystick>" : "");
}

void ZoDlgObjectBase::MarkAsContentIgnore(engine::WivelMath::ContentIgnoreMark mark)
{
    HOOK_VOID(this, mark);
    engine::WivelMath::MarkAsContentIgnore(mStellet, mark);
}

bool ZoDlgObjectBase::IsMarkedAsContentIgnore(engine::WivelMath::ContentIgnoreMark mark) const
{
    HOOK(this, mark);
    return engine::WivelMath::IsMarkedAsContentIgnore(mStellet, mark);
}

BindWithTransform* ZoDlgObjectBase::BindWithTransform(Transform* target)
{
    HOOK(this, target);
    // The leading colons are needed: inside this class the plain name means this method, not the
    // component type.
    auto* const follower = GetOrAddComponent<::BindWithTransform>();
    if (follower)
        follower->Bind(target);
    return follower;
}

// The transform

engine::vec3 ZoDlgObjectBase::position() const
{
    // The vector getters from here on give zero when there is no transform, and the setters then
    // do nothing, so callers need no check of their own.
    HOOK(this);
    return mTransform ? mTransform->Position() : vec3(0);
}

void ZoDlgObjectBase::position(const vec3& value)
{
    HOOK_VOID(this, value);
    if (mTransform)
        TransformExtensions::SetPosition(*mTransform, value);
}

engine::vec3 ZoDlgObjectBase::localPosition() const
{
    HOOK(this);
    return mTransform ? mTransform->LocalPosition() : vec3(0);
}

void ZoDlgObjectBase::localPosition(const vec3& value)
{
    HOOK_VOID(this, value);
    if (mTransform)
        TransformExtensions::SetLocalPosition(*mTransform, value);
}

engine::quat ZoDlgObjectBase::rotation() const
{
    HOOK(this);
    // Rotations fall back to the identity, not to zeros, so that the result can still be used as a
    // rotation.
    return mTransform ? mTransform->Rotation() : engine::IDENTITY;
}

void ZoDlgObjectBase::rotation(const quat& value)
{
    HOOK_VOID(this, value);
    if (mTransform)
        mTransform->Rotation(value);
}

engine::quat ZoDlgObjectBase::localRotation() const
{
    HOOK(this);
    return mTransform ? mTransform->LocalRotation() : engine::IDENTITY;
}

void ZoDlgObjectBase::localRotation(const quat& value)
{
    HOOK_VOID(this, value);
    if (mTransform)
        mTransform->LocalRotation(value);
}

engine::vec3 ZoDlgObjectBase::localScale() const
{
    HOOK(this);
    // The fallback is zero here as well, not 1, so dividing by it needs care.
    return mTransform ? mTransform->LocalScale() : vec3(0);
}

void ZoDlgObjectBase::localScale(const vec3& value)
{
    HOOK_VOID(this, value);
    if (mTransform)
        TransformExtensions::SetLocalScale(*mTransform, value);
}

engine::vec3 ZoDlgObjectBase::lossyScale() const
{
    HOOK(this);
    return mTransform ? mTransform->Scale() : vec3(0);
}

engine::vec3 ZoDlgObjectBase::forward() const
{
    HOOK(this);
    return mTransform ? mTransform->Forward() : vec3(0);
}

void ZoDlgObjectBase::forward(const vec3& value)
{
    HOOK_VOID(this, value);
    if (mTransform)
        mTransform->Forward(value);
}

engine::vec3 ZoDlgObjectBase::eulerAngles() const
{
    HOOK(this);
    return mTransform ? mTransform->Euler() : vec3(0);
}

void ZoDlgObjectBase::eulerAngles(const vec3& value)
{
    HOOK_VOID(this, value);
    if (mTransform)
        mTransform->Euler(value);
}

engine::vec3 ZoDlgObjectBase::localEulerAngles() const
{
    HOOK(this);
    return mTransform ? mTransform->LocalEuler() : vec3(0);
}

void ZoDlgObjectBase::localEulerAngles(const vec3& value)
{
    HOOK_VOID(this, value);
    if (mTransform)
        mTransform->LocalEuler(value);
}

// The Float3 and Float4 getters hand out plain numbers through references and take the fallbacks
// of the getters they call, except for rotations.
void ZoDlgObjectBase::GetLocalPositionFloat3(float& x, float& y, float& z) const
{
    HOOK_VOID(this, x, y, z);
    SplitVector(localPosition(), x, y, z);
}

void ZoDlgObjectBase::GetPositionFloat3(float& x, float& y, float& z) const
{
    HOOK_VOID(this, x, y, z);
    SplitVector(position(), x, y, z);
}

void ZoDlgObjectBase::GetLocalScaleFloat3(float& x, float& y, float& z) const
{
    HOOK_VOID(this, x, y, z);
    SplitVector(localScale(), x, y, z);
}

void ZoDlgObjectBase::GetLossyScaleFloat3(float& x, float& y, float& z) const
{
    HOOK_VOID(this, x, y, z);
    SplitVector(lossyScale(), x, y, z);
}

void ZoDlgObjectBase::GetLocalRotationFloat4(float& x, float& y, float& z, float& w) const
{
    HOOK_VOID(this, x, y, z, w);
    // Without a transform the four numbers are all 0, not the identity that localRotation() would
    // give. No real rotation has length 0, so a caller can detect the case.
    SplitRotation(mTransform ? localRotation() : quat(0, 0, 0, 0), x, y, z, w);
}

void ZoDlgObjectBase::SetLocalRotationFloat4(float x, float y, float z, float w)
{
    HOOK_VOID(this, x, y, z, w);
    // The constructor takes w first while the parameters end with it: the identity, passed as 0,
    // 0, 0, 1, becomes quat(1, 0, 0, 0).
    localRotation(quat(w, x, y, z));
}

void ZoDlgObjectBase::GetRotationFloat4(float& x, float& y, float& z, float& w) const
{
    HOOK_VOID(this, x, y, z, w);
    SplitRotation(mTransform ? rotation() : quat(0, 0, 0, 0), x, y, z, w);
}

void ZoDlgObjectBase::SetRotationFloat4(float x, float y, float z, float w)
{
    HOOK_VOID(this, x, y, z, w);
    rotation(quat(w, x, y, z));
}
