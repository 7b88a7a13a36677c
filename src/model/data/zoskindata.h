#pragma once

#include "model/data/zomodelrecords.h"
#include "resources/assethold.h"

#include <map>
#include <optional>

namespace engine
{
class Node;
}

/// An effect that plays on a character for as long as it wears a skin.
class ZoSkinAttachRoleEffectData : public engine::Counted
{
public:
    std::string EffectName; // its asset
    std::string BindPoint = "default", BindAttachHangerName = "default";
    bool FollowScale = true;
    engine::vec3 LocalPosition{0};
    engine::quat LocalRotation = engine::IDENTITY;
    std::string PosRotDesc; // a note for editors

    engine::vec3 LocalRotationEuler() const;
    void LocalRotationEuler(const engine::vec3& degrees);
    ZoMODEL_TYPE RelativeModelTypeEnum() const { return ZoMODEL_TYPE::NONE; }
    void OnResetClass();
};

/// The skin of one slot. Its name is its path.
class ZoSkinData : public ZoModelCompData
{
public:
    using Attachments = std::vector<engine::Ref<ZoAttachData>>;
    using RoleEffects = std::vector<engine::Ref<ZoSkinAttachRoleEffectData>>;

    static inline const ZoDisplayNameAttribute DisplayName{"模型蒙皮"};

    ZoSkinData() : ZoModelCompData(ZoMODEL_TYPE::SKIN, true) {}

    const std::string& SkinPath() const { return mSkinPath; }
    void SkinPath(const std::string& path);
    SkinModelType GetSkinType() const { return mSkinType; }
    /// By the member's name; any other text throws.
    std::string SkinType() const;
    void SkinType(const std::string& name);

    void Describe(engine::Fields& f) override;
    bool CloneData(const ZoModelCompData* other) override;
    void ReleaseData() override;

    // For the model editor: what the skin's asset lists. Read from it when first asked for.
    Attachments& ListAttachData();
    void ListAttachData(Attachments list) { mListAttachData = std::move(list); }
    void LoadSkinAttachData();
    int GetAttachCount();
    void AddNewAttachData();
    void AddAttachData(const engine::Ref<ZoAttachData>& data);
    void DeleteLastAttachData();

    RoleEffects& LstRoleEffectData();
    void LstRoleEffectData(RoleEffects list) { mLstRoleEffectData = std::move(list); }
    void LoadRoleEffectData();
    int GetRoleEffectCount();
    void AddNewRoleEffectData();
    void AddRoleEffectData(const engine::Ref<ZoSkinAttachRoleEffectData>& data);
    void DeleteLastRoleEffectData();

    engine::Ref<engine::Node> InstantiateSkinStellet();
    // Each writes its list into a new instance of the skin, which the editor then stores.
    void SaveSkinAttachData();
    void SaveSkinRoleEffectData();
    void SaveSkinAllAttachInfo();

private:
    SkinModelType mSkinType = SkinModelType::All;
    std::string mSkinPath;
    std::optional<Attachments> mListAttachData;
    std::optional<RoleEffects> mLstRoleEffectData;
    AssetHold mInstantiated;
};

/// The skins of one fashion. Only the model editor has them.
class ZoSkinSetData : public ZoModelCompData
{
public:
    static inline const ZoDisplayNameAttribute DisplayName{"模型蒙皮组"};
    /// What editors show for the fashions.
    static const std::map<std::string, std::string> SkinSetTypeDic;

    ZoSkinSetData() : ZoModelCompData(ZoMODEL_TYPE::EDITER_SKINSET, true) {}

    std::vector<engine::Ref<ZoSkinData>> LstSkinData;

    /// By the member's name; any other text throws.
    std::string SkinSetType() const;
    void SkinSetType(const std::string& name);
    void AddSkinData();
    void RemoveSkinData(ZoSkinData* skin);

    /// Reading adds to the skins that it has.
    void Describe(engine::Fields& f) override;
    bool CloneData(const ZoModelCompData* other) override;
    void ReleaseData() override;

private:
    ZoModelSkinSetType mSkinSetType = ZoModelSkinSetType::Default;
};
