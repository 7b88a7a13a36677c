/*
 * Keeps an animation's path, its hash and the values taken from the clip in step. SetAnimName is
 * the centre: the setters, reading and copying go through it, and in the editor it asks the owning
 * action for the clip's length and looping. Since it can overwrite AnimTime, the order of calls
 * around it matters.
 */
#include "action/data/zoactionanimationdata.h"

#include "action/data/zoentityactiondata.h"
#include "engine/core/enumname.h"
#include "engine/core/fields.h"
#include "engine/services/text.h"
#include "frame/zoengineroot.h"
#include "frame/zoengineutil.h"
#include "script/hook.h"

void ZoActionAnimationData::SetAnimName(const std::string& name)
{
    HOOK_VOID(this, name);
    mAnimPathName = name;
    // Path and hash are set before the early return, so they match in the game too, where no clip
    // is looked up.
    AnimPathNameHash = ZoEngineUtil::GetStringHashCode(name);

    ZoEntityActionData* const action = GetEntityActionData();
    if (!ZoEngineRoot::IsEditor() || name.empty() || name == "null" || !action)
        return;
    const float length = action->GetAnimTimeByAnimName(name);
    // A length of zero or less doesn't replace the time already held.
    if (length > 0)
        AnimTime = length;
    mIsLoop = action->IsAnimLoopOfAnimName(name);
    if (mDynTime)
        action->LiftTime = action->LiftTimeOnMove = length;
}

ZoAnimatorMixLayer ZoActionAnimationData::GetMixLayer() const
{
    HOOK(this);
    return mMixLayer;
}

void ZoActionAnimationData::DynTime(bool follow)
{
    mDynTime = follow;
    // Runs the lookup again, so that switching it on passes the clip's length to the action's lift
    // times at once.
    SetAnimName(mAnimPathName);
}

std::string ZoActionAnimationData::IsLoop() const
{
    return engine::Text(mIsLoop);
}

bool ZoActionAnimationData::IsLoop(std::string_view text)
{
    const auto loops = engine::ReadBool(text);
    // Text that can't be read as a bool keeps the old value and gives false.
    mIsLoop = loops.value_or(mIsLoop);
    return loops.has_value();
}

std::string ZoActionAnimationData::MixLayerStr() const
{
    return engine::EnumName(mMixLayer);
}

bool ZoActionAnimationData::MixLayerStr(std::string_view text)
{
    return engine::SetByNameOrNumber(mMixLayer, text);
}

void ZoActionAnimationData::Describe(engine::Fields& f)
{
    ZoActionData::Describe(f);
    f("Animation", mAnimPathName);
    if (f.IsReading())
        SetAnimName(mAnimPathName);
    // From version 30 on the stored hash replaces the one just computed; a version 29 record keeps
    // the computed one.
    if (f.Since(30) && !f.Form(WRITTEN))
        f("mAnimPathNameHash", AnimPathNameHash);

    const bool editorReads = f.IsReading() && ZoEngineRoot::IsEditor(); // it trusts the clip more than the file
    if (editorReads && IsFixedPoint(f))
        return f.Dropped<std::int32_t>();
    DescribeNumber(f, "AnimTime", AnimTime);
    // Needed a second time, because the line above has just put the file's time over the clip's.
    // With 1.0 in the file and a clip of 1.5, AnimTime ends as 1.5.
    if (editorReads)
        SetAnimName(mAnimPathName);

    if (f.Since(34))
        f.Byte("isOpenAtEnd", isOpenAtEnd);
    if (f.Since(36) && !f.Form(LINES))
        f("MixLayer", mMixLayer);
}

void ZoActionAnimationData::Copy(const ZoActionData& sameKind)
{
    const auto& source = static_cast<const ZoActionAnimationData&>(sameKind);
    SetAnimName(source.mAnimPathName);
    // Must follow SetAnimName, or the clip's length could replace the copied time.
    AnimTime = source.AnimTime;
    isOpenAtEnd = source.isOpenAtEnd;
    mMixLayer = source.mMixLayer;
}
