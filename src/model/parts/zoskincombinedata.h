#pragma once

#include "engine/rendering/renderers/skinnedmeshrenderer.h"
#include "model/modeltypes.h"

class ZoModelSkeleImplement;
class ZoModelSkinImplement;

/// What one skin brings to a merge, and the actor's own copies of its materials. One more of them, the Instance,
/// gathers those of a model and puts them on the skeleton's renderer.
class ZoSkinCombineData : public engine::Counted
{
public:
    using Bones = std::vector<engine::Ref<engine::Transform>>;
    using Materials = std::vector<engine::Ref<engine::Material>>;

    /// A sub-mesh of a skin's asset.
    struct CombineInstance
    {
        engine::Ref<engine::Mesh> mesh;
        int subMesh = 0;
    };

    static constexpr char SKIN_TINT_COLOR_ONE[] = "_tintColor1";
    static constexpr char SKIN_TINT_COLOR_TWO[] = "_tintColor2";

    /// Empty between merges.
    static ZoSkinCombineData* Instance();

    ZoModelSkinImplement* ModelSkin = nullptr;
    engine::Ref<engine::SkinnedMeshRenderer> SkinRender; // the asset's, for a skin that is a whole character
    Materials InstanceMaterials;
    bool IsMaterialReady = false;
    std::vector<engine::Ref<ZoSkinCombineData>> CombineDataLst;

    // For a skin. Each sub-mesh needs one material, and a bone for each bind pose of its mesh.
    void SetCombineInfo(engine::SkinnedMeshRenderer* renderer, const Bones& bones, SkinModelType type);
    void SetCombineInfo(const CombineInstance& instance, const Bones& bones);
    void SetMaterials(const Materials& materials, SkinModelType type);
    int GetInstancesCount() const;
    void AddInstanceMaterial(engine::Material* material);
    void ClearInstanceMaterial();
    bool FashionDyeing(const FashionDyeingInfo& info);
    /// Makes the copies like the asset's materials again.
    void ResetInstanceMaterials();
    /// On devices with little memory.
    static void RemoveNormalMap(engine::Material* material);
    /// The copies stay.
    void Clear();
    void OnDestroy();

    // For the Instance.
    void AddCombineData(ZoSkinCombineData* skin);
    /// False for a whole character, which is shown as it is.
    bool CanCombineMesh() const;
    void SetSkinRender(ZoModelSkeleImplement* skeleton);
    /// A whole character: the renderer shows the asset's own mesh.
    void ProcessAllType(ZoModelSkeleImplement* skeleton);
    /// Else one mesh with all their sub-meshes.
    void ProcessSubType(ZoModelSkeleImplement* skeleton);

private:
    /// The copy for each of its materials, made if need be; none where the asset has none.
    Materials MaterialCopies();
    void Append(ZoSkinCombineData& skin);

    std::vector<CombineInstance> mCombineInstances;
    Materials mMaterials;
    Bones mBones;
};
