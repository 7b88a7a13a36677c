#pragma once

#include "engine/core/node.h"
#include "engine/core/sibling.h"
#include "engine/rendering/assets/material.h"
#include "engine/rendering/assets/mesh.h"

#include <span>

namespace engine
{

class ViewMeshes;

enum class ShadowCasting
{
    Off,
    On,
    TwoSided,
    ShadowsOnly
};

/// A component that shows something. Each kind says which mesh stands where; materials, order and bounds are common.
class Renderer : public Component
{
public:
    int sortingOrder = 0;
    ShadowCasting shadowCasting = ShadowCasting::On;
    bool receivesShadows = true;
    int lightMap = -1;
    vec4 lightMapArea{1, 1, 0, 0}; // scale and offset of the second texture coordinates
    // Only kept.
    bool isOccludee = true;
    int motionVectors = 1;

    /// Material i draws sub-mesh i. Changes to a shared material show on all its users.
    const std::vector<Ref<engine::Material>>& SharedMaterials() const { return mMaterials; }
    void SharedMaterials(std::vector<Ref<engine::Material>> materials);
    engine::Material* SharedMaterial() const { return mMaterials.empty() ? nullptr : mMaterials.front().Get(); }
    void SharedMaterial(engine::Material* material);

    /// Copies of the shared ones, made when first read; they are its shared materials from then on.
    const std::vector<Ref<engine::Material>>& Materials();
    void Materials(std::vector<Ref<engine::Material>> materials);
    engine::Material* Material() { return Materials().empty() ? nullptr : mMaterials.front().Get(); }
    void Material(engine::Material* material);

    /// Values of this renderer alone, copied out and in.
    const PropertyBlock& Block() const { return mBlock; }
    void Block(PropertyBlock block) { mBlock = std::move(block); }

    /// In the world; right at any time. Empty once it is destroyed.
    Box Bounds() const;

    /// By any camera in the last drawn frame; always without a screen.
    bool IsSeen() const;

    /// All enabled ones on active nodes, in no order.
    static const std::vector<Renderer*>& All();

    void Enabled();
    void Disabled();
    void Describe(Fields& f) override;

    // What a kind of renderer tells the pipeline.
    /// What there is to draw for a camera that sees it or its shadow; usually all of its shape.
    virtual MeshStretch Prepare(ViewMeshes& meshes);
    /// None for a kind that is shaped for each camera.
    virtual Mesh* Shape() const { return nullptr; }
    virtual const mat4& Placement() const { return GetTransform().LocalToWorld(); }
    /// From the mesh to the world, for shapes that bones move; these ignore the placement. As of Prepare.
    virtual std::span<const mat4> Pose() const { return {}; }
    /// Also where no camera looks.
    virtual bool IsAlwaysDrawn() const { return false; }

protected:
    /// The placement of what is given in the world.
    static inline const mat4 IN_WORLD{1};

    /// In the space of the placement.
    virtual Box ShapeBounds() const = 0;
    /// For values that change in every frame: written in place, they allocate nothing.
    PropertyBlock& OwnBlock() { return mBlock; }

private:
    friend class CameraDrawing;

    std::vector<Ref<engine::Material>> mMaterials;
    bool mHasOwnMaterials = false;
    PropertyBlock mBlock;
    std::uint32_t mSeenInFrame = 0;
    std::int32_t mPlace = -1;
};

/// Holds the mesh that a mesh renderer on the same node shows.
class MeshFilter : public Component
{
public:
    engine::Mesh* Mesh() const { return mMesh; }
    void Mesh(engine::Mesh* mesh);
    /// A copy of the mesh, made when first read, that stays with this filter.
    engine::Mesh* OwnMesh();

    void Describe(Fields& f) override;

private:
    Ref<engine::Mesh> mMesh;
    bool mIsOwn = false;
};

class MeshRenderer : public Renderer
{
public:
    Mesh* Shape() const override;

protected:
    Box ShapeBounds() const override;

private:
    Sibling<MeshFilter> mFilter;
};

/// Ready-made nodes with mesh, renderer, a plain material and a collider.
Ref<Node> NewCube();
Ref<Node> NewPlane();

} // namespace engine
