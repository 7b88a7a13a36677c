/*
 * Holds the animations of a model in three levels: the data owns states, and a state owns the
 * clips that play for it. Links also lead upwards, so a clip can reach the skeleton's clip list
 * through its state, the data and the model. Those upward links are plain pointers and are cleared
 * whenever a parent lets go of its children. States and clips are taken from two shared pools, and
 * resetting a parent gives its children back. The Describe methods define the stored form and
 * adapt what older files hold.
 */
#include "model/data/zoanimationdata.h"

#include "action/zoactiondef.h"
#include "engine/animation/clip.h"
#include "engine/core/enumname.h"
#include "engine/services/text.h"
#include "foundation/recordfields.h"
#include "foundation/recordtext.h"
#include "foundation/sparepool.h"
#include "frame/zoengineroot.h"
#include "frame/zoengineutil.h"
#include "model/assets/zoanimationclipconfig.h"
#include "model/data/zomodeldata.h"
#include "model/parts/zomodelskeleimplement.h"
#include "model/zoentitymodel.h"
#include "resources/zoresourceman.h"

namespace
{

// Shared by all models. Resetting fills these pools, the Get methods draw from them and
// ReleaseSpares empties them.
SparePool<ZoAnimationStateData> spareAnimationStates;
SparePool<ZoAnimationClipData> spareAnimationClips;

// Clears the links to the parent, since somebody may hold a record longer than its parent lives.
void Orphan(const std::vector<engine::Ref<ZoAnimationClipData>>& clips)
{
    for (const engine::Ref<ZoAnimationClipData>& clip : clips)
        clip->InitClipData(nullptr);
}

void Orphan(const std::vector<engine::Ref<ZoAnimationStateData>>& states)
{
    // Passing null also makes the state visible again in the search, since InitStateData sets
    // both.
    for (const engine::Ref<ZoAnimationStateData>& state : states)
        state->InitStateData(nullptr);
}

/// The layer of a file from before version 36, which put three layers before the sixth and one before the last.
ZoAnimatorLayer LayerFromOldFile(ZoAnimatorLayer layer)
{
    const auto stored = static_cast<std::int64_t>(layer);
    // For example, 5 stays 5, 6 becomes 9, 9 becomes 12 and 10 becomes 14.
    return static_cast<ZoAnimatorLayer>(stored <= 5 ? stored : stored <= 9 ? stored + 3 : stored + 4);
}

} // namespace

std::string ZoAnimationClipData::Layer() const
{
    HOOK(this);
    return engine::EnumName(mLayer);
}

void ZoAnimationClipData::Layer(const std::string& name)
{
    HOOK_VOID(this, name);
    mLayer = engine::EnumNamed<ZoAnimatorLayer>(name);
}

void ZoAnimationClipData::SetWeight(float weight)
{
    HOOK_VOID(this, weight);
    // A weight outside 0 to 1 is ignored and the old one stays. Not-a-number fails both
    // comparisons and is ignored as well.
    if (weight >= 0 && weight <= 1)
        mWeight = weight;
}

const std::string& ZoAnimationClipData::GetAnimName() const
{
    // The method gives a reference, so the empty text for a clip without a parent has to outlive
    // the call.
    static const std::string NO_PATH;
    return mParent ? mParent->AnimName() : NO_PATH;
}

engine::Clip* ZoAnimationClipData::GetClipFromSkeleton() const
{
    HOOK(this);
    // The search climbs from the state to the data, the model and its skeleton. If one of these is
    // absent, the result is null.
    return mParent ? mParent->GetAnimClip(ClipName) : nullptr;
}

bool ZoAnimationClipData::Load(ZoBinaryFile* file, std::uint32_t version)
{
    HOOK(this, file, version);
    return LoadRecord(file, *this, version);
}

bool ZoAnimationClipData::Save(ZoBinaryFile* file)
{
    HOOK(this, file);
    return SaveRecord(file, *this);
}

bool ZoAnimationClipData::SaveText(ZoEditTextFile* file)
{
    HOOK(this, file);
    return SaveRecordText(file, *this, ZoModelCompData::TEXT);
}

void ZoAnimationClipData::Describe(engine::Fields& f)
{
    const bool isText = f.Form(ZoModelCompData::TEXT);
    // The weight takes a detour through a local variable, so that a value from a file has to pass
    // the check in SetWeight.
    float weight = mWeight;
    f("ClipName", ClipName);
    f(isText ? "mLayer" : "Layer", mLayer);
    f("Weight", weight);
    f("FadeTime", FadeTime);
    f(isText ? "mMixType" : "MixType", mMixType);

    SetWeight(weight);
    if (!f.Since(4)) // the name was a path
    {
        // From "a&b&run" only "run" remains.
        const auto pieces = engine::Split(ClipName, '&', true);
        ClipName = pieces.empty() ? "" : std::string(pieces.back());
    }
    // The shift may be applied only once, so it depends on the version of the file and not on the
    // value.
    if (!f.Since(36))
        mLayer = LayerFromOldFile(mLayer);
}

bool ZoAnimationClipData::Clone(const ZoAnimationClipData& other)
{
    HOOK(this, other);
    // The assignment below copies the other clip's parent too, so the own one is saved here and
    // put back.
    ZoAnimationStateData* const parent = mParent;
    *this = other;
    mParent = parent;
    return true;
}

void ZoAnimationClipData::OnResetClass()
{
    HOOK_VOID(this);
    *this = {};
}

void ZoAnimationClipData::Clear()
{
    HOOK_VOID(this);
}

ZoAnimationStateData::~ZoAnimationStateData()
{
    // Clips that are still held elsewhere must not keep a pointer to this state.
    Orphan(AnimList);
}

void ZoAnimationStateData::InitStateData(ZoAnimationData* parent)
{
    HOOK_VOID(this, parent);
    mParent = parent;
    mSearchDisplay = true;
}

void ZoAnimationStateData::SetPathName(const std::string& path)
{
    HOOK_VOID(this, path);
    // An empty path changes nothing. Otherwise the name is set first, because the length is looked
    // up by it, and of the clips only the first is renamed.
    if (path.empty())
        return;
    SetAnimClipName(path);
    SetClipLength();
    if (!AnimList.empty())
        AnimList.front()->ClipName = mAnimDataClipName;
}

void ZoAnimationStateData::SetAnimClipName(const std::string& path)
{
    HOOK_VOID(this, path);
    mAnimName = path;
    // Dots become dividers, so the file's ending is a piece of its own and the name is the one
    // before it: "Model&hero&run.anim" gives "run". A text with a single piece leaves the clip
    // name as it was.
    const std::string divided = engine::Replace(path, ".", "&");
    if (const auto pieces = engine::Split(divided, '&', true); pieces.size() >= 2)
        SetClipName(std::string(pieces[pieces.size() - 2]));
}

void ZoAnimationStateData::SetClipLength()
{
    HOOK_VOID(this);
    // The length is looked up only in the editor. Elsewhere AnimLength keeps its value.
    if (!ZoEngineRoot::IsEditor() || !mParent || !ZoEngineRoot::ResMgr())
        return;
    if (const auto clip = engine::Cast<engine::Clip>(ZoEngineRoot::ResMgr()->GetObjectInResources(mAnimName)))
        AnimLength = clip->Length();
}

engine::Clip* ZoAnimationStateData::GetAnimClip(const std::string& clipName) const
{
    HOOK(this, clipName);
    const ZoAnimationClipConfig* clips = mParent ? mParent->GetClipConf() : nullptr;
    return clips ? clips->GetAnimationClipByName(clipName) : nullptr;
}

ZoAnimatorLayer ZoAnimationStateData::GetAnimLayer() const
{
    HOOK(this);
    // A state without clips gives None.
    ZoAnimatorLayer highest = ZoAnimatorLayer::None;
    for (const engine::Ref<ZoAnimationClipData>& clip : AnimList)
        highest = std::max(highest, clip->mLayer);
    return highest;
}

void ZoAnimationStateData::SetAnimLayer(ZoAnimatorLayer layer)
{
    HOOK_VOID(this, layer);
    for (const engine::Ref<ZoAnimationClipData>& clip : AnimList)
        clip->mLayer = layer;
}

bool ZoAnimationStateData::IsClipNameValid(const std::string& clipName) const
{
    HOOK(this, clipName);
    return std::ranges::any_of(AnimList, [&](const auto& clip) { return clip->ClipName == clipName; });
}

bool ZoAnimationStateData::Load(ZoBinaryFile* file, std::uint32_t version)
{
    HOOK(this, file, version);
    return LoadRecord(file, *this, version);
}

bool ZoAnimationStateData::Save(ZoBinaryFile* file)
{
    HOOK(this, file);
    return SaveRecord(file, *this);
}

bool ZoAnimationStateData::SaveText(ZoEditTextFile* file)
{
    HOOK(this, file);
    return SaveRecordText(file, *this, ZoModelCompData::TEXT);
}

void ZoAnimationStateData::Describe(engine::Fields& f)
{
    f("AnimName", mAnimName);
    // Files before version 11 do not store the clip name, so it is derived from the path. When
    // writing, it is derived afresh before it is stored.
    if (!f.IsReading() || !f.Since(11))
        SetAnimClipName(mAnimName);
    if (f.Since(11))
    {
        f("mAnimDataClipName", mAnimDataClipName);
        // Setting the name to itself brings the hash up to date, since the line above changes the
        // name alone. The argument is a copy, so nothing is moved onto itself.
        SetClipName(mAnimDataClipName);
    }
    // The length is not part of the stored form, so it is looked up once the name is known.
    if (f.IsReading())
        SetClipLength();
    f.Byte("IsSplitAnim", mIsSplitAnim);
    f.List(f.Form(ZoModelCompData::TEXT) ? "count" : "Clips", AnimList,
           [&](engine::Ref<ZoAnimationClipData>& clip)
           {
               // A place that is still empty gets a clip from the pool, already linked to this
               // state.
               if (!clip)
                   clip = NewClip();
               DescribePart(f, nullptr, *engine::Ref(clip));
           });
}

bool ZoAnimationStateData::Clone(const ZoAnimationStateData& other)
{
    HOOK(this, other);
    // The parent is not copied, so a clone stays with its own data.
    mAnimName = other.mAnimName;
    mAnimDataClipName = other.mAnimDataClipName;
    mClipNameHash = other.mClipNameHash;
    mIsSplitAnim = other.mIsSplitAnim;
    AnimLength = other.AnimLength;
    // The copies are complete before the old clips are dropped. This keeps the method correct even
    // when a state is cloned from itself.
    std::vector<engine::Ref<ZoAnimationClipData>> copies;
    for (const engine::Ref<ZoAnimationClipData>& clip : other.AnimList)
        copies.emplace_back(NewClip())->Clone(*clip);
    Clear();
    AnimList = std::move(copies);
    return true;
}

void ZoAnimationStateData::OnResetClass()
{
    HOOK_VOID(this);
    // The order counts: the links are cut and the clips given to the pool before the assignment
    // below empties the list.
    Orphan(AnimList);
    spareAnimationClips.Give(AnimList, &ZoAnimationClipData::OnResetClass);
    *this = {};
}

void ZoAnimationStateData::Clear()
{
    HOOK_VOID(this);
    // Unlike OnResetClass, this drops the clips without giving them to the pool.
    Orphan(AnimList);
    AnimList.clear();
}

engine::Ref<ZoAnimationClipData> ZoAnimationStateData::GetClipData()
{
    HOOK();
    // The clip has no parent yet; NewClip adds that link.
    return spareAnimationClips.Take();
}

void ZoAnimationStateData::CreateClipData()
{
    HOOK_VOID(this);
    // Afterwards the state has exactly one clip, whatever it had before.
    Clear();
    AnimList.push_back(NewClip());
}

void ZoAnimationStateData::SearchName(const std::string& text)
{
    HOOK_VOID(this, text);
    // Case and surrounding blanks do not matter, so " Run " finds "hero_run". An empty text is
    // found in every name and shows all states.
    mSearchDisplay = engine::ToLower(mAnimDataClipName).find(engine::ToLower(engine::Trim(text))) != std::string::npos;
}

void ZoAnimationStateData::PlayAnim()
{
    HOOK_VOID(this);
    if (mParent && mParent->ModelData)
        mParent->ModelData->PlayAnimByClipNameInEditor(mAnimDataClipName);
}

bool ZoAnimationStateData::NeedRelativeName(const std::string& path) const
{
    HOOK(this, path);
    return path.find("Model&") != std::string::npos || path.find("MapRes&") != std::string::npos;
}

std::string ZoAnimationStateData::GetDisplayNameInEditor() const
{
    HOOK(this);
    std::string name = mAnimDataClipName;
    // The layers are added only in the editor and for at most two clips, which keeps the name
    // short.
    if (!ZoEngineRoot::IsEditor() || AnimList.size() > 2)
        return name;
    for (const engine::Ref<ZoAnimationClipData>& clip : AnimList)
    {
        const std::string_view label = ZoActionDef::AnimationLayerType.Of(clip->Layer());
        // A layer without a label appears under the name of its enumeration member.
        name += "-" + (label.empty() ? clip->Layer() : std::string(label));
    }
    return name;
}

void ZoAnimationStateData::SetClipName(std::string name)
{
    mAnimDataClipName = std::move(name);
    // Name and hash have to change together, because GetAnimStateDataByClipNameHash relies on the
    // hash alone. Code that changes the name should therefore go through here.
    mClipNameHash = ZoEngineUtil::GetStringHashCode(mAnimDataClipName);
}

engine::Ref<ZoAnimationClipData> ZoAnimationStateData::NewClip()
{
    engine::Ref<ZoAnimationClipData> clip = GetClipData();
    clip->InitClipData(this);
    return clip;
}

ZoAnimationData::~ZoAnimationData()
{
    Orphan(ClipData);
}

ZoAnimationStateData* ZoAnimationData::GetAnimStateDataByClipName(const std::string& clipName) const
{
    HOOK(this, clipName);
    // With equal names the first state wins and the later ones cannot be reached this way.
    const auto found = std::ranges::find(ClipData, clipName, &ZoAnimationStateData::AnimDataClipName);
    return found == ClipData.end() ? nullptr : found->Get();
}

ZoAnimationStateData* ZoAnimationData::GetAnimStateDataByClipNameHash(std::uint32_t hash) const
{
    HOOK(this, hash);
    // The names are not compared, so if two of them share a hash, the first state is given.
    const auto found = std::ranges::find(ClipData, hash, &ZoAnimationStateData::ClipNameHashCode);
    return found == ClipData.end() ? nullptr : found->Get();
}

ZoAnimationClipConfig* ZoAnimationData::GetClipConf() const
{
    HOOK(this);
    const ZoEntityModel* model = GetEntityModel();
    // Null until the model has a skeleton, so the clips above cannot be resolved before that.
    return model && model->Skeleton() ? model->Skeleton()->ClipConf.Get() : nullptr;
}

void ZoAnimationData::Describe(engine::Fields& f)
{
    f.List(f.Form(TEXT) ? "animstatedata-count" : "Animations", ClipData,
           [&](engine::Ref<ZoAnimationStateData>& state)
           {
               if (!state)
                   state = NewState();
               DescribePart(f, nullptr, *engine::Ref(state));
           });
}

bool ZoAnimationData::CloneData(const ZoModelCompData* other)
{
    HOOK_OVER(ZoModelCompData::CloneData(other), this, other);
    // The base class decides whether the other part is of the same kind, and the cast below relies
    // on its answer. If it is not, this list ends up empty and the result is false.
    const bool isAnimation = ZoModelCompData::CloneData(other);
    std::vector<engine::Ref<ZoAnimationStateData>> copies;
    if (isAnimation)
        for (const engine::Ref<ZoAnimationStateData>& state : static_cast<const ZoAnimationData*>(other)->ClipData)
            copies.emplace_back(NewState())->Clone(*state);
    // The old states are released only after the copies are made, so the source may be this object
    // itself.
    Orphan(ClipData);
    ClipData = std::move(copies);
    return isAnimation;
}

void ZoAnimationData::OnResetClass()
{
    HOOK_OVER_VOID(ZoModelCompData::OnResetClass(), this);
    ZoModelCompData::OnResetClass();
    Orphan(ClipData);
    // Each state is reset on its way into the pool, which passes its clips on to their own pool.
    spareAnimationStates.Give(ClipData, &ZoAnimationStateData::OnResetClass);
    mSearchText.clear();
}

engine::Ref<ZoAnimationStateData> ZoAnimationData::GetStateData()
{
    HOOK();
    return spareAnimationStates.Take();
}

void ZoAnimationData::ReleaseSpares()
{
    spareAnimationStates.Clear();
    spareAnimationClips.Clear();
}

ZoAnimationStateData* ZoAnimationData::CreateAnimationStateData()
{
    HOOK(this);
    // The list owns the new state; the pointer is for the caller to fill it in.
    ZoAnimationStateData* const state = ClipData.emplace_back(NewState());
    state->CreateClipData();
    return state;
}

void ZoAnimationData::SetClipData(const ZoAnimationStateData& state)
{
    HOOK_VOID(this, state);
    // The clip name serves as the key: a state with that name is overwritten in place, and
    // otherwise one is added. Clone leaves the parent alone, so the state remains linked to this
    // data.
    ZoAnimationStateData* own = GetAnimStateDataByClipName(state.AnimDataClipName());
    if (!own)
        own = ClipData.emplace_back(engine::Make<ZoAnimationStateData>(this));
    own->Clone(state);
}

void ZoAnimationData::SearchName()
{
    HOOK_VOID(this);
    for (const engine::Ref<ZoAnimationStateData>& state : ClipData)
        state->SearchName(mSearchText);
}

engine::Ref<ZoAnimationStateData> ZoAnimationData::NewState()
{
    engine::Ref<ZoAnimationStateData> state = GetStateData();
    // A state from the pool has lost its parent, and without this link it could find neither clips
    // nor model.
    state->InitStateData(this);
    return state;
}
