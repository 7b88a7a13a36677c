#pragma once

#include "model/parts/zomodelimplement.h"
#include "model/parts/zoskincombinedata.h"

class ZoModelAttachImplement;
class ZoSkinData;

/// The skin of one slot. Its asset is never instantiated: the part finds the asset's bones in the skeleton by their
/// names, and the model merges its meshes with those of the other skins.
class ZoModelSkinImplement : public ZoModelImplement
{
public:
    /// Without it skins are neither bound nor merged.
    static inline bool COMBINE = true;

    ZoModelSkinImplement();
    ~ZoModelSkinImplement() override;

    SkinModelType SkinType = SkinModelType::Body;
    bool UseNewPBR = false; // the setting that the path was given under
    /// The last dye; each merge makes new materials, which get it again.
    engine::Ref<FashionDyeingInfo> DyeingInfo;

    /// As it was asked for. Another path forgets the dye.
    const std::string& SkinPathName() const { return mSkinPathName; }
    void SkinPathName(const std::string& path);
    /// The variant that is really loaded for a path; for its own when that is empty.
    std::string GetSkinPathName(const std::string& path) const;
    bool IsSkinType(SkinModelType type) const;
    bool IsSkinChanged(const ZoSkinData* record) const;

    void SetData(ZoModelCompData* record) override;
    bool Load() override;
    bool OnLoadModelAsset(const std::string& name, engine::Object* asset) override;
    bool BindToSkeleton() override;
    bool KeepWhatItHas() override;
    bool IsLoaded() const override;
    ZoEntityMessageParam CreateMessageParam(ZoMODEL_TYPE type) const override;
    void OnBegin() override;
    void OnReset() override;
    void DestoryObject() override;
    void OnResetClass() override;

    /// It has something to show, whatever it waits for.
    bool IsBound() const { return mCompObj != nullptr; }
    bool NeedCombine() const;
    ZoSkinCombineData* SkinCombineData() const { return mSkinCombineData; }
    const ZoSkinCombineData::Materials& GetInstanceMaterials() const { return mSkinCombineData->InstanceMaterials; }
    void ClearInstanceMaterial();
    bool IsMaterialReady() const;
    /// Now, or after the next merge.
    bool FashionDyeing(FashionDyeingInfo* info);
    /// None stands for the last one.
    bool Dyeing(FashionDyeingInfo* info) override;

    // What comes with the skin. Its attachments are not among the model's parts.
    void InitSkinAttachData();
    void LoadSkinAttach();
    void DestroyLstAttachImplement();
    void LoadSkinAttachRoleEffectData();

private:
    using Renderers = std::vector<engine::SkinnedMeshRenderer*>;
    using Bones = ZoSkinCombineData::Bones;

    bool HasAllMaterials(const Renderers& renderers) const;
    /// One list for each renderer.
    bool BuildSkinBoneList(const Renderers& renderers, std::vector<Bones>& boneLists) const;
    bool SetSkinData(engine::SkinnedMeshRenderer& renderer, const Bones& bones);
    /// False, and all as before, for a skin that doesn't fit the skeleton.
    bool ChangeTo(engine::Node& skin);
    void RemoveRoleEffects();

    std::string mSkinPathName;

    // Of the skin that it shows while another is on its way.
    std::string mBoundPathName;
    bool mIsBoundNewPBR = false;
    engine::Ref<FashionDyeingInfo> mBoundDyeingInfo;

    bool mIsSimpleMeshRender = false; // nothing in the asset follows bones
    const engine::Ref<ZoSkinCombineData> mSkinCombineData = engine::Make<ZoSkinCombineData>();
    std::vector<engine::Ref<ZoModelAttachImplement>> mLstAttachImplement;
    std::vector<std::uint32_t> mLstAttachRoleEffectID;
};
