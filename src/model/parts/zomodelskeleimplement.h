#pragma once

#include "entity/actor/ownmaterials.h"
#include "model/parts/zomodelimplement.h"

class ZoAnimationClipConfig;
class ZoEyeMovements;
class ZoEyeMovementsParam;

namespace engine
{
class Mesh;
class SkinnedMeshRenderer;
} // namespace engine

/// The bones and hang points of a model. The instance of its asset becomes the node of the actor, and one renderer on
/// it shows all skins.
class ZoModelSkeleImplement : public ZoModelImplement
{
public:
    ZoModelSkeleImplement();
    ~ZoModelSkeleImplement() override;

    engine::Ref<engine::SkinnedMeshRenderer> SkeletonRender; // there from the first merge of skins on
    engine::Ref<ZoAnimationClipConfig> ClipConf;
    bool IsMeshCombining = false; // true from a merge of skins until the next LateUpdate
    bool TryLoadRagdoll = false;  // must be set before SetData
    bool IsRagdoll = false;

    void SetData(ZoModelCompData* record) override;
    bool OnLoadModelAsset(const std::string& name, engine::Object* asset) override;
    void OnSkeletonLoaded(const ZoEyeMovementsParam* look);
    void LateUpdate() override;
    void OnBegin() override;
    void OnReset() override;
    void DestoryObject() override;
    void OnResetClass() override;

    bool IsObjectExist() const;
    bool HaveRagdollData() const;
    /// All transforms, the root first; inactive ones too.
    std::vector<engine::Transform*> GetSkeletonTransform() const;

    void SetSkinRenderer();
    void RemoveSkinRenderer();
    /// The mesh into which skins are merged. No other mesh may be changed for that: the renderer may be showing the
    /// mesh of an asset, or the copy of a material effect.
    engine::Mesh& CombinedMesh();
    /// Destroys the mesh of CombinedMesh.
    void RemoveMesh();
    /// Tells whether the last merge has used CombinedMesh.
    void SetCombineMesh(bool isCombined);
    void SetMeshCombining();
    void SetRendererEnabled(bool enabled);
    void SetUpdateWhenOffscreen(bool update);
    void SetVisible(bool visible) override;
    void GetActiveRenderer(std::vector<engine::Renderer*>& renderers, bool inAttach, bool inCombine) const override;

    void OpenEyeMovementControl(bool enable, bool immediately);
    void OpenEyeMovementsCamControl(bool enable);
    void EnableEyeMovementsComponent(bool enable);
    void SetEyeMoventsWeight(float weight, bool isTweenClose, float tweenTime);
    void SetEyeMovementsCenter(engine::Transform* center);
    engine::Transform* GetEyeMovementsCenter() const;
    void SetEyeMovementsParam(const ZoEyeMovementsParam* param);
    void ResetEyeMovementsParam();

private:
    engine::Ref<engine::Mesh> mCombinedMesh;
    engine::Ref<ZoEyeMovements> mEyeMovements;
    int mLookFrame = -1;
    OwnMaterials mMaterials; // of a mesh without bones, whose look an actor changes that carries this one as a weapon
};
