#pragma once

#include "model/parts/zomodelimplement.h"
#include "model/parts/zoskincombinedata.h"

class ZoModelAttachImplement;
class ZoSkinData;

/// The skin on one part of the body. Its asset is never instantiated: this part looks up the asset's bones in the
/// skeleton by their names, and the model merges the meshes of all skins into one.
class ZoModelSkinImplement : public ZoModelImplement
{
public:
    /// Whether skins are bound and merged at all.
    static inline bool COMBINE = true;

    ZoModelSkinImplement();
    ~ZoModelSkinImplement() override;

    SkinModelType SkinType = SkinModelType::Body;
    bool UseNewPBR = false; // the setting at the time when the path was set
    /// The last dye. Each merge makes new materials, which are dyed again.
    engine::Ref<FashionDyeingInfo> DyeingInfo;

    /// The path that was asked for. Setting another one forgets the dye.
    const std::string& SkinPathName() const { return mSkinPathName; }
    void SkinPathName(const std::string& path);
    /// The path that is really loaded, since a skin may have a variant for new materials. An empty path stands for its
    /// own.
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
    /// Shows or hides the attachments that came with the skin.
    void SetVisible(bool visible) override;
    void DestoryObject() override;
    void OnResetClass() override;

    /// Whether it has something to show, even while it waits for another skin.
    bool IsBound() const { return mCompObj != nullptr; }
    bool NeedCombine() const;
    ZoSkinCombineData* SkinCombineData() const { return mSkinCombineData; }
    const ZoSkinCombineData::Materials& GetInstanceMaterials() const { return mSkinCombineData->InstanceMaterials; }
    void ClearInstanceMaterial();
    bool IsMaterialReady() const;
    /// Dyes the skin, at once or after the next merge.
    bool FashionDyeing(FashionDyeingInfo* info);
    /// Dyes the materials. Null stands for the last dye.
    bool Dyeing(FashionDyeingInfo* info) override;

    // What comes with the skin: attachments and effects. These attachments are not in the model's list of parts.
    void InitSkinAttachData();
    void LoadSkinAttach();
    void DestroyLstAttachImplement();
    void LoadSkinAttachRoleEffectData();

private:
    using Renderers = std::vector<engine::SkinnedMeshRenderer*>;
    using Bones = ZoSkinCombineData::Bones;

    bool HasAllMaterials(const Renderers& renderers) const;
    /// Finds the bones in the skeleton; `boneLists` gets one list for each renderer.
    bool BuildSkinBoneList(const Renderers& renderers, std::vector<Bones>& boneLists) const;
    bool SetSkinData(engine::SkinnedMeshRenderer& renderer, const Bones& bones);
    /// Shows another skin. False, and no change, when it does not fit the skeleton.
    bool ChangeTo(engine::Node& skin);
    void RemoveRoleEffects();

    std::string mSkinPathName;

    // These belong to the skin that it shows while another one loads.
    std::string mBoundPathName;
    bool mIsBoundNewPBR = false;
    engine::Ref<FashionDyeingInfo> mBoundDyeingInfo;

    bool mIsSimpleMeshRender = false; // no renderer of the asset follows bones
    const engine::Ref<ZoSkinCombineData> mSkinCombineData = engine::Make<ZoSkinCombineData>();
    std::vector<engine::Ref<ZoModelAttachImplement>> mLstAttachImplement;
    std::vector<std::uint32_t> mLstAttachRoleEffectID;
};
