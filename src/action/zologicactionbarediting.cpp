/*
 * Lets the editor work on an action bar: set its time by hand, read and change clips by name, and
 * edit the records of its action. Clip calls go from a name through the owner model's state to the
 * resource manager, and find no clip without a model, state or manager. Edits work on mActData,
 * which EnsureAction creates when needed. SetActionData follows an addition or a copy, while a
 * deletion releases the matching element itself.
 */
#include "action/zologicactionbar.h"

#include "action/elements/zoactionbase.h"
#include "engine/animation/clip.h"
#include "entity/zoactorentity.h"
#include "entity/zodraxhelperutil.h"
#include "frame/zoengineroot.h"
#include "model/data/zoanimationdata.h"
#include "model/zoentitymodel.h"
#include "resources/zoresourceman.h"
#include "script/hook.h"

// The clock

bool ZoLogicActionBar::SetActionLocalTime(float time)
{
    HOOK(this, time);
    if (!ZoEngineRoot::IsEditor() || mLifeOver)
        return false;
    // Setting a time turns mEnable off; the next SetEnable turns it on again.
    mEnable = false;
    LocalTime = time;
    ForEachElement([&](ZoActionBase& element) { element.SetActionLocalTime(time); });
    return true;
}

void ZoLogicActionBar::SetEnable()
{
    HOOK_VOID(this);
    if (ZoEngineRoot::IsEditor())
        mEnable = !mEnable;
}

void ZoLogicActionBar::SetLifeTimeByAnimName(float time)
{
    HOOK_VOID(this, time);
    // The time goes into the action's data, not into the bar. Zero and negative times are ignored.
    if (ZoEngineRoot::IsEditor() && mActData && time > 0)
        mActData->LiftTime = time;
}

// Clips

engine::Ref<engine::Clip> ZoLogicActionBar::ClipInEditor(const ZoAnimationStateData* state)
{
    const ZoResourceMan* const resources = ZoEngineRoot::ResMgr();
    if (!state || !resources)
        return nullptr;
    return engine::Cast<engine::Clip>(resources->GetObjectInResources(state->GetAnimNamePath()));
}

engine::Ref<engine::Clip> ZoLogicActionBar::ClipNamed(const std::string& clipName) const
{
    // Without an owner model the state is null, which ClipInEditor answers with null, so callers
    // have one check to make.
    return ClipInEditor(mOwnerModel ? mOwnerModel->GetAnimDataByClipName(clipName) : nullptr);
}

float ZoLogicActionBar::GetAnimTimeByAnimName(const std::string& clipName) const
{
    HOOK(this, clipName);
    const auto clip = ClipNamed(clipName);
    // 0 also stands for a clip that was not found.
    return clip ? clip->Length() : 0;
}

bool ZoLogicActionBar::IsAnimLoopOfAnimName(const std::string& clipName) const
{
    HOOK(this, clipName);
    const auto clip = ClipNamed(clipName);
    return clip && clip->wrapMode == engine::WrapMode::Loop;
}

bool ZoLogicActionBar::SetAnimLoopByAnimName(const std::string& clipName, engine::WrapMode mode)
{
    HOOK(this, clipName, mode);
    if (const auto clip = ClipNamed(clipName))
        clip->wrapMode = mode;
    return false;
}

std::optional<std::vector<std::string>> ZoLogicActionBar::GetAnimationClipPathNameList() const
{
    HOOK(this);
    const ZoEntityModel* const model = mActorEntity ? mActorEntity->Model() : nullptr;
    // No value means that there is no actor or model, which a caller can tell from an empty list.
    return model ? model->GetAnimationClipPathNameList() : std::nullopt;
}

std::optional<std::vector<std::string>> ZoLogicActionBar::GetAnimationClipNameList() const
{
    HOOK(this);
    const ZoEntityModel* const model = mActorEntity ? mActorEntity->Model() : nullptr;
    return model ? model->GetAnimationClipList() : std::nullopt;
}

// Its action

const engine::Ref<ZoEntityActionData::BarLink>& ZoLogicActionBar::Link()
{
    // Made on first use with its pointer back to this bar; later calls return the same link.
    if (!mLink)
        (mLink = engine::Make<ZoEntityActionData::BarLink>())->bar = this;
    return mLink;
}

void ZoLogicActionBar::EnsureAction()
{
    if (!mActData)
        (mActData = engine::Make<ZoEntityActionData>())->InitClass(this);
}

bool ZoLogicActionBar::CloneData(const ZoLogicActionBar* source)
{
    HOOK(this, source);
    // Comes before the check of source, so a call that fails still leaves the bar with an action.
    EnsureAction();
    return source && mActData->CloneData(source->mActData) && SetActionData(mActData, true);
}

ZoEntityActionData* ZoLogicActionBar::AddAction(engine::Ref<ZoActionData> record)
{
    HOOK(this, record);
    EnsureAction();
    // A call without a record adds a new AnimationQueue record.
    if (!record)
    {
        record = ZoDraxHelperUtil::GetActionDataClass(ZoActionDataType::AnimationQueue);
        record->InitClass(mActData);
    }
    mActData->AddActionData(record);
    // The same data is set again because its records have changed.
    SetActionData(mActData, true);
    return mActData;
}

ZoActionData* ZoLogicActionBar::GetActionData(std::int32_t index) const
{
    HOOK(this, index);
    return mActData ? mActData->GetActionData(index) : nullptr;
}

std::int32_t ZoLogicActionBar::GetDataCount() const
{
    HOOK(this);
    return mActData ? mActData->GetDataCount() : 0;
}

void ZoLogicActionBar::DelActionData(std::int32_t index)
{
    HOOK_VOID(this, index);
    if (!mActData)
        return;
    const ZoActionData* const record = mActData->GetActionData(index);
    if (!record)
        return ZoLogMan::LogMsg({"DelActionData error: ", index});
    // The record is the key to its element, so the element is found and released before DelData
    // removes the record. The local reference holds the element between the erase and the release.
    // If there is no element, just the record goes.
    if (const engine::Ref<ZoActionBase> element = GetActionBaseByType(record))
    {
        std::erase(mListComponent, element);
        ZoDraxHelperUtil::ReleaseActionBaseClass(element);
    }
    mActData->DelData(index);
}

bool ZoLogicActionBar::Save(ZoBinaryFile* file)
{
    HOOK(this, file);
    return mActData && mActData->Save(file);
}
