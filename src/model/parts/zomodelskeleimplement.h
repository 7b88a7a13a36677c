#pragma once

#include "model/parts/zomodelimplement.h"

class ZoAnimationClipConfig;
class ZoEyeMovements;
class ZoEyeMovementsParam;

namespace engine
{
class Mesh;
class SkinnedMeshRenderer;
} // namespace engine

/// The bones and hang points. Its instance is the actor's node, and one renderer on it shows all skins.
class ZoModelSkeleImplement : public ZoModelImplement
{
public:
    ZoModelSkeleImplement();
    ~ZoModelSkeleImplement() override;

    engine::Ref<engine::SkinnedMeshRenderer> SkeletonRender; // from the first merge on
    engine::Ref<ZoAnimationClipConfig> ClipConf;
    bool IsMeshCombining = false; // from a merge to the next late step
    bool TryLoadRagdoll = false;  // read when it gets its record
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
    /// The root first; inactive ones too.
    std::vector<engine::Transform*> GetSkeletonTransform() const;

    void SetSkinRenderer();
    void RemoveSkinRenderer();
    /// The only mesh that merges may fill: the renderer may be showing a skin's asset, or a material effect's copy.
    engine::Mesh& CombinedMesh();
    /// Destroys that mesh.
    void RemoveMesh();
    /// Whether the last merge needed it.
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
};
