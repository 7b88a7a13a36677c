/*
 * Keeps the skins of a model, the sets that group them, and the attachments and role effects that
 * the asset of a skin lists. Beyond the base fields a skin stores only its type and path; the two
 * lists come from components of the asset on first use and are then cached. Edits change the
 * cached lists alone, until the Save methods write them into a new instance of the skin. A set
 * shares ownership of its skins, but cloning a set clones the skins too.
 */
#include "model/data/zoskindata.h"

#include "engine/core/enumname.h"
#include "foundation/contentassets.h"
#include "foundation/nodes/zostelletutil.h"
#include "foundation/storednames.h"
#include "model/assets/zomodelskinconfig.h"
#include "script/hook.h"

namespace
{

// The constant exists so that the names are entered during static initialization, before
// SkinSetType needs them. Initializers in other source files cannot rely on that order.
const bool skinSetTypesEntered = engine::Enumeration::Enter<ZoModelSkinSetType>({{"Default", 0},
                                                                                 {"fashion1", 1},
                                                                                 {"fashion2", 2},
                                                                                 {"fashion3", 3},
                                                                                 {"fashion4", 4},
                                                                                 {"fashion5", 5},
                                                                                 {"fashion6", 6},
                                                                                 {"fashion7", 7},
                                                                                 {"fashion8", 8},
                                                                                 {"fashion9", 9}});

template <class Config>
engine::Ref<Config> ConfigOfSkin(const std::string& path)
{
    // The result is null for an empty path, for a node that is not there and for a node without
    // the component. The Load methods turn all three into an empty list.
    const engine::Ref<engine::Node> skin = path.empty() ? nullptr : LoadContent<engine::Node>(path);
    return skin ? skin->Get<Config>() : nullptr;
}

/// The component to write a list into. For an empty list none is added.
template <class Config>
Config* ConfigToWrite(engine::Node* instance, bool isListEmpty)
{
    // A component that exists is returned even for an empty list, so that saving a list whose last
    // entry was deleted also clears the old entries in the component.
    Config* const config = instance ? instance->Get<Config>() : nullptr;
    return config || !instance || isListEmpty ? config : instance->Add<Config>();
}

} // namespace

engine::vec3 ZoSkinAttachRoleEffectData::LocalRotationEuler() const
{
    HOOK(this);
    // Only the quaternion is kept, so the angles describe the same turn but need not be the
    // numbers that were set: 370 degrees about an axis is the same turn as 10.
    return engine::ToEuler(LocalRotation);
}

void ZoSkinAttachRoleEffectData::LocalRotationEuler(const engine::vec3& degrees)
{
    HOOK_VOID(this, degrees);
    LocalRotation = engine::FromEuler(degrees);
}

void ZoSkinAttachRoleEffectData::OnResetClass()
{
    HOOK_VOID(this);
    // The note is moved out first because the assignment resets every field; all but the note
    // return to their defaults, such as "default" for BindPoint.
    std::string note = std::move(PosRotDesc);
    *this = {};
    PosRotDesc = std::move(note);
}

void ZoSkinData::SkinPath(const std::string& path)
{
    HOOK_VOID(this, path);
    // Setting the same path again must not drop the cached attachments, which may hold edits that
    // are not saved yet. Another path drops them, and the next use reads the new asset.
    if (path == mSkinPath)
        return;
    mSkinPath = path;
    mListAttachData.reset();
}

std::string ZoSkinData::SkinType() const
{
    HOOK(this);
    return engine::EnumName(mSkinType);
}

void ZoSkinData::SkinType(const std::string& name)
{
    HOOK_VOID(this, name);
    // An unknown name throws before the assignment, so the old type stays.
    mSkinType = engine::EnumNamed<SkinModelType>(name);
}

void ZoSkinData::Describe(engine::Fields& f)
{
    ZoModelCompData::Describe(f);
    // The text form has its own keys, with the prefix "m". Reading and writing share this choice,
    // so changing a key here makes data stored under the old one unreadable.
    DescribeStoredName(f, f.Form(TEXT) ? "mSkinType" : "SkinType", mSkinType);
    f(f.Form(TEXT) ? "mSkinPath" : "SkinPath", mSkinPath);
    // Writing ends here, so saving a record keeps its cached lists. After reading, the path
    // replaces the name that the base has read, and both lists go because they belong to the
    // former path; mSkinPath was filled directly, without the reset in SkinPath.
    if (!f.IsReading())
        return;
    Name(mSkinPath);
    mListAttachData.reset();
    mLstRoleEffectData.reset();
}

bool ZoSkinData::CloneData(const ZoModelCompData* other)
{
    HOOK_OVER(ZoModelCompData::CloneData(other), this, other);
    if (!ZoModelCompData::CloneData(other))
        return false;
    const auto& skin = static_cast<const ZoSkinData&>(*other);
    mSkinType = skin.mSkinType;
    SkinPath(skin.mSkinPath);
    // SkinPath does not touch this list, so it is reset here and read again from the copied path
    // when needed.
    mLstRoleEffectData.reset();
    return true;
}

void ZoSkinData::ReleaseData()
{
    HOOK_OVER_VOID(ZoModelCompData::ReleaseData(), this);
    ZoModelCompData::ReleaseData();
    mSkinType = SkinModelType::All;
    mSkinPath.clear();
    mListAttachData.reset();
    mLstRoleEffectData.reset();
    mInstantiated.Release();
}

ZoSkinData::Attachments& ZoSkinData::ListAttachData()
{
    // No value means that the asset was not read yet, while an empty list means that it lists
    // nothing, so such an asset is not read again on each call. The empty list is put in first, so
    // the dereference below is valid even if loading sets none. The reference ends when the list
    // is reset, for example by a new path.
    if (!mListAttachData)
    {
        mListAttachData.emplace();
        LoadSkinAttachData();
    }
    return *mListAttachData;
}

void ZoSkinData::LoadSkinAttachData()
{
    HOOK_VOID(this);
    // A direct call replaces the cached list, edits included, with what the asset lists.
    const auto config = ConfigOfSkin<ZoModelSkinAttachConfig>(mSkinPath);
    mListAttachData = config ? config->GetLstSkinAttachInfo() : Attachments();
}

int ZoSkinData::GetAttachCount()
{
    HOOK(this);
    return static_cast<int>(ListAttachData().size());
}

void ZoSkinData::AddNewAttachData()
{
    HOOK_VOID(this);
    AddAttachData(engine::Make<ZoAttachData>());
}

void ZoSkinData::AddAttachData(const engine::Ref<ZoAttachData>& data)
{
    HOOK_VOID(this, data);
    // The list takes a reference to the same object, not a copy, so later changes to data show up
    // in it.
    if (data)
        ListAttachData().push_back(data);
}

void ZoSkinData::DeleteLastAttachData()
{
    HOOK_VOID(this);
    // The call in the condition also loads the list, so mListAttachData has a value when the last
    // entry is removed.
    if (!ListAttachData().empty())
        mListAttachData->pop_back();
}

ZoSkinData::RoleEffects& ZoSkinData::LstRoleEffectData()
{
    // Works like ListAttachData, but with a cache of its own: reading one list does not load the
    // other.
    if (!mLstRoleEffectData)
    {
        mLstRoleEffectData.emplace();
        LoadRoleEffectData();
    }
    return *mLstRoleEffectData;
}

void ZoSkinData::LoadRoleEffectData()
{
    HOOK_VOID(this);
    const auto config = ConfigOfSkin<ZoModelSkinAttachRoleEffectConfig>(mSkinPath);
    mLstRoleEffectData = config ? config->GetLstSkinAttachRoleEffectInfo() : RoleEffects();
}

int ZoSkinData::GetRoleEffectCount()
{
    HOOK(this);
    return static_cast<int>(LstRoleEffectData().size());
}

void ZoSkinData::AddNewRoleEffectData()
{
    HOOK_VOID(this);
    AddRoleEffectData(engine::Make<ZoSkinAttachRoleEffectData>());
}

void ZoSkinData::AddRoleEffectData(const engine::Ref<ZoSkinAttachRoleEffectData>& data)
{
    HOOK_VOID(this, data);
    if (data)
        LstRoleEffectData().push_back(data);
}

void ZoSkinData::DeleteLastRoleEffectData()
{
    HOOK_VOID(this);
    if (!LstRoleEffectData().empty())
        mLstRoleEffectData->pop_back();
}

engine::Ref<engine::Node> ZoSkinData::InstantiateSkinStellet()
{
    HOOK(this);
    // The hold is a member, so the asset stays held after the call, while each call makes another
    // instance from it.
    return ZoStelletUtil::Instantiate(engine::Cast<engine::Node>(mInstantiated.Load(mSkinPath)));
}

void ZoSkinData::SaveSkinAttachData()
{
    HOOK_VOID(this);
    // ListAttachData reads the asset first if that has not happened, so a save without edits
    // writes back the entries that were there instead of an empty list.
    if (auto* config = ConfigToWrite<ZoModelSkinAttachConfig>(InstantiateSkinStellet(), ListAttachData().empty()))
        config->SetSkinAttachInfo(ListAttachData());
}

void ZoSkinData::SaveSkinRoleEffectData()
{
    HOOK_VOID(this);
    const RoleEffects& effects = LstRoleEffectData();
    if (auto* config = ConfigToWrite<ZoModelSkinAttachRoleEffectConfig>(InstantiateSkinStellet(), effects.empty()))
        config->SetSkinAttachRoleEffectInfo(effects);
}

void ZoSkinData::SaveSkinAllAttachInfo()
{
    HOOK_VOID(this);
    SaveSkinAttachData();
    SaveSkinRoleEffectData();
}

// The keys must be the names entered for ZoModelSkinSetType above, since SkinSetType returns
// those.
const std::map<std::string, std::string> ZoSkinSetData::SkinSetTypeDic = {
    {"Default", "默认皮肤"}, {"fashion1", "时装1"}, {"fashion2", "时装2"}, {"fashion3", "时装3"},
    {"fashion4", "时装4"},   {"fashion5", "时装5"}, {"fashion6", "时装6"}, {"fashion7", "时装7"},
    {"fashion8", "时装8"},   {"fashion9", "时装9"}};

std::string ZoSkinSetData::SkinSetType() const
{
    HOOK(this);
    return engine::EnumName(mSkinSetType);
}

void ZoSkinSetData::SkinSetType(const std::string& name)
{
    HOOK_VOID(this, name);
    mSkinSetType = engine::EnumNamed<ZoModelSkinSetType>(name);
}

void ZoSkinSetData::AddSkinData()
{
    HOOK_VOID(this);
    LstSkinData.push_back(engine::Make<ZoSkinData>());
}

void ZoSkinSetData::RemoveSkinData(ZoSkinData* skin)
{
    HOOK_VOID(this, skin);
    // Skins are compared by identity, not by path, and a skin that is not in the set changes
    // nothing. Erasing drops the set's reference, so the caller's pointer may be invalid
    // afterwards.
    if (const auto found = std::find(LstSkinData.begin(), LstSkinData.end(), skin); found != LstSkinData.end())
        LstSkinData.erase(found);
}

void ZoSkinSetData::Describe(engine::Fields& f)
{
    ZoModelCompData::Describe(f);
    if (f.Form(TEXT))
        return;
    DescribeStoredName(f, "SkinSetType", mSkinSetType);
    // Skins are read into a list of their own and then appended: with 2 present and 3 read, the
    // set has 5, the old ones first. When writing, this list stays empty and the insertion does
    // nothing.
    std::vector<engine::Ref<ZoSkinData>> read;
    f("Skins", f.IsReading() ? read : LstSkinData);
    LstSkinData.insert(LstSkinData.end(), read.begin(), read.end());
}

bool ZoSkinSetData::CloneData(const ZoModelCompData* other)
{
    HOOK_OVER(ZoModelCompData::CloneData(other), this, other);
    if (!ZoModelCompData::CloneData(other))
        return false;
    const auto& set = static_cast<const ZoSkinSetData&>(*other);
    mSkinSetType = set.mSkinSetType;
    // The copies are collected apart and replace the old skins at the end, so the loop runs over
    // an unchanged list even if a set is cloned from itself.
    std::vector<engine::Ref<ZoSkinData>> copies;
    for (const engine::Ref<ZoSkinData>& skin : set.LstSkinData)
        copies.emplace_back(engine::Make<ZoSkinData>())->CloneData(skin);
    LstSkinData = std::move(copies);
    return true;
}

void ZoSkinSetData::ReleaseData()
{
    HOOK_OVER_VOID(ZoModelCompData::ReleaseData(), this);
    ZoModelCompData::ReleaseData();
    mSkinSetType = ZoModelSkinSetType::Default;
    LstSkinData.clear();
}
