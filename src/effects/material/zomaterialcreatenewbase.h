#pragma once

#include "effects/material/zomaterial.h"
#include "resources/assethold.h"

/// The base of kinds that put new materials on the renderers. These are copies of a template made from the kind's
/// shader, each with the main texture of the material whose place it takes.
class ZoMaterialCreateNewBase : public ZoMaterial
{
public:
    void Update(float deltaTime) override;
    bool CanResetMaterial() override;
    /// Puts the old materials back. A renderer that somebody else has given other materials keeps those.
    void ResetCurMaterialsToOld() override;
    /// Clears the effect, but keeps its shader and template for the next use.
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

    /// Writes the kind's values to the template. It is called each time before the look is put on.
    virtual void InitMaterial();
    /// Whether the new materials are copies of the old ones. Such a kind needs no shader.
    virtual bool IsCloneSharedMaterialAsNew() const;
    virtual void ClearNewMat();
    /// Called when the look comes off: gives the loaded textures back.
    virtual void ReleaseNewMaterialTextures();

    /// Loads a texture and calls `arrived`, but only while the look is on. If `hold` has the texture already, `arrived`
    /// is called at once.
    void RequestTexture(AssetHold& hold, const std::string& path, const AssetCallback& arrived);
    /// Writes a texture to all new materials. Null ends the effect and is logged as an error.
    void SetNewMaterialTexture(engine::PropertyId nameId, engine::Texture* texture);
    virtual void SetNewMaterialTextureScale(engine::PropertyId nameId, float x, float y);

    RendererRecords mNewMatDic;
    engine::Ref<engine::Material> mOriMaterial; // the template
    bool mIsSetNormalTexture = false;           // the old normal map is taken over too

private:
    bool CreateMaterial();
    bool CheckOriMaterial() const;
    engine::Ref<RenderMatInfo> GetNewMatInfo(engine::Renderer* renderer, const Materials& oldMats);
    /// The new materials for a renderer; null if one of its old materials is missing.
    engine::Ref<RenderMatInfo> CreateNewMatInfo(engine::Renderer* renderer, const Materials& oldMats);
    engine::Ref<engine::Material> GetNewMaterial(const engine::Ref<engine::Material>& old) const;
    engine::Ref<engine::Material> InstantiateMaterial(engine::Texture* mainTexture) const;
    void SetNormalTexture(engine::Texture* normal, engine::Material* material) const;
    /// Whether the renderer needs a mesh with more sub-meshes; otherwise all added materials would draw the last one.
    bool NeedReplaceMesh(engine::Renderer* renderer) const;
    /// A copy of the renderer's mesh that has every sub-mesh twice.
    engine::Ref<engine::Mesh> CreateNewSharedMesh(engine::Renderer* renderer) const;
    void PutOn(engine::Renderer& renderer, const RenderMatInfo& info) const;
    bool IsCurMaterialReplacedBySomethingElse(engine::Renderer* renderer) const;
    static bool IsTheSameMaterial(const Materials& left, const Materials& right);
    void DestroyNewMaterial();

    Materials mCreatedMaterials;
    std::string mShaderName;
    engine::Ref<engine::Shader> mShader;
};
