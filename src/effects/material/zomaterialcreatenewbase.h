#pragma once

#include "effects/material/zomaterial.h"
#include "resources/assethold.h"

/// The kinds that put new materials on the renderers: copies of a template made from the kind's shader, each with the
/// main texture of the material whose place it takes.
class ZoMaterialCreateNewBase : public ZoMaterial
{
public:
    void Update(float deltaTime) override;
    bool CanResetMaterial() override;
    /// A renderer that somebody else has given other materials keeps those.
    void ResetCurMaterialsToOld() override;
    /// Shader and template stay for the next use.
    void OnResetClass() override;
    void OnDestroy() override;

protected:
    ZoMaterialCreateNewBase(ZoMaterialType type, std::string shaderName)
        : ZoMaterial(type), mShaderName(std::move(shaderName))
    {
    }

    void SetMaterial() override;
    bool CheckCanSetMaterial() const override;
    void ClearMaterial() override;
    void ChangeToNewMaterial(engine::Renderer* renderer, const Materials& sharedMaterials) override;
    void Internal_RecoverMaterial() override;
    void RecoverEachRendererOldMaterial(engine::Renderer* renderer, RenderMatInfo* info) override;
    bool CanUpdate() const override;

    /// The kind's values go on the template, each time before the look is put on.
    virtual void InitMaterial();
    /// The new materials are copies of the old ones, and no shader is needed.
    virtual bool IsCloneSharedMaterialAsNew() const;
    virtual void ClearNewMat();
    /// When the look comes off.
    virtual void ReleaseNewMaterialTextures();

    /// For a look that is on. The effect never holds a texture twice: one that it has is handed over again at once.
    void RequestTexture(AssetHold& hold, const std::string& path, const AssetCallback& arrived);
    /// None is an error line, and ends the effect.
    void SetNewMaterialTexture(engine::PropertyId nameId, engine::Texture* texture);
    virtual void SetNewMaterialTextureScale(engine::PropertyId nameId, float x, float y);

    RendererRecords mNewMatDic;
    engine::Ref<engine::Material> mOriMaterial; // the template
    bool mIsSetNormalTexture = false;           // the old normal map is taken over too

private:
    bool CreateMaterial();
    bool CheckOriMaterial() const;
    engine::Ref<RenderMatInfo> GetNewMatInfo(engine::Renderer* renderer, const Materials& oldMats);
    /// None for a renderer with an empty slot.
    engine::Ref<RenderMatInfo> CreateNewMatInfo(engine::Renderer* renderer, const Materials& oldMats);
    engine::Ref<engine::Material> GetNewMaterial(const engine::Ref<engine::Material>& old) const;
    engine::Ref<engine::Material> InstantiateMaterial(engine::Texture* mainTexture) const;
    void SetNormalTexture(engine::Texture* normal, engine::Material* material) const;
    /// Added materials would all draw the last sub-mesh.
    bool NeedReplaceMesh(engine::Renderer* renderer) const;
    /// A copy that has every sub-mesh twice.
    engine::Ref<engine::Mesh> CreateNewSharedMesh(engine::Renderer* renderer) const;
    void PutOn(engine::Renderer& renderer, const RenderMatInfo& info) const;
    bool IsCurMaterialReplacedBySomethingElse(engine::Renderer* renderer) const;
    static bool IsTheSameMaterial(const Materials& left, const Materials& right);
    void DestroyNewMaterial();

    Materials mCreatedMaterials;
    std::string mShaderName;
    engine::Ref<engine::Shader> mShader;
};
