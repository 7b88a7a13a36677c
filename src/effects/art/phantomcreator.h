#pragma once

#include "effects/art/replayed.h"
#include "engine/rendering/renderers/skinnedmeshrenderer.h"

/// Leaves fading afterimages of all meshes below its node. A component that a script has added is removed when the
/// entity goes back to its pool.
class PhantomCreator : public Replayed<PhantomCreator>
{
public:
    using Materials = std::vector<engine::Ref<engine::Material>>;
    using Meshes = std::vector<engine::Ref<engine::Mesh>>;

    struct PhantomParam
    {
        engine::Ref<engine::Node> obj;
        float lifeCycle = 0;
        double startTime = 0;
        engine::Ref<engine::Material> mat;
        engine::Ref<engine::Mesh> mesh;

        /// Removes the afterimage. Its material and mesh go to these lists for the next one; without a list they are
        /// destroyed.
        void Release(Materials* freeMaterials, Meshes* freeMeshes);
    };

    float interval = 1, lifeCycle = 2; // seconds
    engine::Color startColor{0, 0, 1, 0.5f}, endColor{0, 1, 1, 0.5f};

    /// Sets how many seconds lie between two afterimages and how long each one lasts, and from which colour to which it
    /// fades.
    void InitPhantomCreator(float newInterval, float newLifeCycle, const engine::Color& start,
                            const engine::Color& end);
    void UpdateRenderers();
    /// Removes the PhantomCreators that scripts have added to a node and below it.
    static void RemoveAdded(const engine::Node& node);
    engine::Ref<engine::Mesh> GetFreeMesh();
    engine::Ref<engine::Material> GetFreeMaterial();
    void SetMatColor(engine::Material* material, const engine::Color& color);

    void Begin();
    void EachFrame();
    void Disabled();
    void Describe(engine::Fields& f) override;

private:
    engine::Ref<engine::Mesh> Snapshot();
    void AddPhantom();
    void Fade();
    void TrimFreeLists();

    double lastCombinedTime = 0;
    std::vector<engine::Ref<engine::MeshFilter>> meshFilters;
    std::vector<engine::Ref<engine::SkinnedMeshRenderer>> skinnedMeshRenderers;
    std::vector<PhantomParam> savedPhantomList; // oldest first
    Materials savedMaterialList;
    Meshes savedMeshList;
    engine::Ref<engine::Shader> mShader;
    bool mHasAskedForShader = false;
    bool mIsOfAsset = false;
};
