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
    std::string EffectName; // the path of its asset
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

/// The skin for one part of the body, such as the head. Its name is the path of its asset.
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
    /// The part of the body by its name in SkinModelType. Setting an unknown name throws.
    std::string SkinType() const;
    void SkinType(const std::string& name);

    void Describe(engine::Fields& f) override;
    bool CloneData(const ZoModelCompData* other) override;
    void ReleaseData() override;

    // For the model editor: what the asset of the skin lists. It is read when it is first needed.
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
    // Each of these writes its list into a new instance of the skin, which the editor then stores.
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
    /// The names that editors show for the sets of skins.
    static const std::map<std::string, std::string> SkinSetTypeDic;

    ZoSkinSetData() : ZoModelCompData(ZoMODEL_TYPE::EDITER_SKINSET, true) {}

    std::vector<engine::Ref<ZoSkinData>> LstSkinData;

    /// The set of skins by its name in ZoModelSkinSetType. Setting an unknown name throws.
    std::string SkinSetType() const;
    void SkinSetType(const std::string& name);
    void AddSkinData();
    void RemoveSkinData(ZoSkinData* skin);

    /// Skins that are read are added to those that are there.
    void Describe(engine::Fields& f) override;
    bool CloneData(const ZoModelCompData* other) override;
    void ReleaseData() override;

private:
    ZoModelSkinSetType mSkinSetType = ZoModelSkinSetType::Default;
};
