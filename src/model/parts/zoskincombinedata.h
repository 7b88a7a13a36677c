#pragma once

#include "engine/rendering/renderers/skinnedmeshrenderer.h"
#include "model/modeltypes.h"

class ZoModelSkeleImplement;
class ZoModelSkinImplement;

/// What one skin adds when the skins of a model are merged, and the actor's own copies of its materials. One more
/// object of this class, the Instance, collects those of all skins of a model and puts them on the renderer of the
/// skeleton.
class ZoSkinCombineData : public engine::Counted
{
public:
    using Bones = std::vector<engine::Ref<engine::Transform>>;
    using Materials = std::vector<engine::Ref<engine::Material>>;

    /// A sub-mesh of the asset of a skin.
    struct CombineInstance
    {
        engine::Ref<engine::Mesh> mesh;
        int subMesh = 0;
    };

    static constexpr char SKIN_TINT_COLOR_ONE[] = "_tintColor1";
    static constexpr char SKIN_TINT_COLOR_TWO[] = "_tintColor2";

    /// The object that collects. It is empty between two merges.
    static ZoSkinCombineData* Instance();

    ZoModelSkinImplement* ModelSkin = nullptr;
    /// The renderer of the asset, for a skin that is a whole character.
    engine::Ref<engine::SkinnedMeshRenderer> SkinRender;
    Materials InstanceMaterials;
    bool IsMaterialReady = false;
    std::vector<engine::Ref<ZoSkinCombineData>> CombineDataLst;

    // These are for the object of one skin. Each sub-mesh needs one material, and a bone for each bind pose of its
    // mesh.
    void SetCombineInfo(engine::SkinnedMeshRenderer* renderer, const Bones& bones, SkinModelType type);
    void SetCombineInfo(const CombineInstance& instance, const Bones& bones);
    void SetMaterials(const Materials& materials, SkinModelType type);
    int GetInstancesCount() const;
    void AddInstanceMaterial(engine::Material* material);
    void ClearInstanceMaterial();
    bool FashionDyeing(const FashionDyeingInfo& info);
    /// Makes the copies like the materials of the asset again.
    void ResetInstanceMaterials();
    /// Takes the normal map off a material, which saves memory on small devices.
    static void RemoveNormalMap(engine::Material* material);
    /// Forgets all but the copies of the materials.
    void Clear();
    void OnDestroy();

    // These are for the Instance.
    void AddCombineData(ZoSkinCombineData* skin);
    /// Whether there are meshes to merge. False for a whole character, which is shown as it is.
    bool CanCombineMesh() const;
    void SetSkinRender(ZoModelSkeleImplement* skeleton);
    /// Shows a whole character: the renderer gets the mesh of the asset.
    void ProcessAllType(ZoModelSkeleImplement* skeleton);
    /// Shows the skins of a model: the renderer gets one mesh with the sub-meshes of all.
    void ProcessSubType(ZoModelSkeleImplement* skeleton);

private:
    /// The copies of its materials, which are made if need be; null where the asset has no material.
    Materials MaterialCopies();
    void Append(ZoSkinCombineData& skin);

    std::vector<CombineInstance> mCombineInstances;
    Materials mMaterials;
    Bones mBones;
};
