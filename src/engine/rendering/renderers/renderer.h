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

/// A component that shows something. Derived classes give the mesh and its place; materials, order and bounds are the
/// same for all.
class Renderer : public Component
{
public:
    int sortingOrder = 0;
    ShadowCasting shadowCasting = ShadowCasting::On;
    bool receivesShadows = true;
    int lightMap = -1;
    vec4 lightMapArea{1, 1, 0, 0}; // scale and offset of the second texture coordinates
    // These are only kept.
    bool isOccludee = true;
    int motionVectors = 1;

    /// The materials: number i draws sub-mesh i. Other renderers may share them, and then show every change too.
    const std::vector<Ref<engine::Material>>& SharedMaterials() const { return mMaterials; }
    void SharedMaterials(std::vector<Ref<engine::Material>> materials);
    engine::Material* SharedMaterial() const { return mMaterials.empty() ? nullptr : mMaterials.front().Get(); }
    void SharedMaterial(engine::Material* material);

    /// Copies of the materials for this renderer alone. The first call makes them, and they take the place of the
    /// shared ones.
    const std::vector<Ref<engine::Material>>& Materials();
    void Materials(std::vector<Ref<engine::Material>> materials);
    engine::Material* Material() { return Materials().empty() ? nullptr : mMaterials.front().Get(); }
    void Material(engine::Material* material);

    /// The shader values of this renderer alone.
    const PropertyBlock& Block() const { return mBlock; }
    void Block(PropertyBlock block) { mBlock = std::move(block); }

    /// The box around everything that it shows, in the world. It is right at any time, and empty once the renderer is
    /// destroyed.
    Box Bounds() const;

    /// Whether a camera saw it in the last drawn frame. Without a device it is always true.
    bool IsSeen() const;

    /// All enabled renderers on active nodes, in no order.
    static const std::vector<Renderer*>& All();

    void Enabled();
    void Disabled();
    void Describe(Fields& f) override;

    // These tell the pipeline what to draw.
    /// Gives the sub-meshes to be drawn for a camera that sees the renderer or its shadow. Usually that is the whole
    /// shape.
    virtual MeshStretch Prepare(ViewMeshes& meshes);
    /// The mesh; null when it has a new shape for each camera.
    virtual Mesh* Shape() const { return nullptr; }
    virtual const mat4& Placement() const { return GetTransform().LocalToWorld(); }
    /// For shapes that bones move: the matrices from the mesh to the world, which replace the placement. They are right
    /// after Prepare.
    virtual std::span<const mat4> Pose() const { return {}; }
    /// Whether it is drawn even when no camera looks at it.
    virtual bool IsAlwaysDrawn() const { return false; }

protected:
    /// The placement of a shape whose points are given in the world.
    static inline const mat4 IN_WORLD{1};

    /// The box around the shape, in the space of the placement.
    virtual Box ShapeBounds() const = 0;
    /// The renderer's shader values, to be changed in place. For values that change in every frame.
    PropertyBlock& OwnBlock() { return mBlock; }

private:
    friend class CameraDrawing;

    std::vector<Ref<engine::Material>> mMaterials;
    bool mHasOwnMaterials = false;
    PropertyBlock mBlock;
    std::uint32_t mSeenInFrame = 0;
    std::int32_t mPlace = -1;
};

/// Holds the mesh that the mesh renderer on the same node shows.
class MeshFilter : public Component
{
public:
    engine::Mesh* Mesh() const { return mMesh; }
    void Mesh(engine::Mesh* mesh);
    /// A copy of the mesh for this filter alone. The first call makes it.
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

/// Makes a cube with a renderer, a plain material and a collider.
Ref<Node> NewCube();
/// Makes a square on the ground with a renderer, a plain material and a collider.
Ref<Node> NewPlane();

} // namespace engine
