#pragma once

#include "engine/rendering/renderers/renderer.h"

namespace engine
{

/// A mesh that is moved by bones: transform i moves bone i.
class SkinnedMeshRenderer : public Renderer
{
public:
    bool updatesOffScreen = false; // it is drawn even when no camera looks at it

    engine::Mesh* Mesh() const { return mMesh; }
    /// Sets the mesh, and takes over its bounds.
    void Mesh(engine::Mesh* mesh);

    /// The transforms that move the bones. Some may be null, and the same one may move several bones.
    const std::vector<Ref<Transform>>& Bones() const { return mBones; }
    void Bones(std::vector<Ref<Transform>> bones) { mBones = std::move(bones); }

    const Box& LocalBounds() const { return mLocalBounds; }
    void LocalBounds(const Box& bounds);

    /// Writes the mesh as it stands at this moment into another one. The vertices are in the space of the node's
    /// position and rotation, and include its scale.
    void Bake(engine::Mesh& into) const;

    vec3 VertexInWorld(std::size_t vertex) const;

    void Describe(Fields& f) override;

    MeshStretch Prepare(ViewMeshes& meshes) override;
    engine::Mesh* Shape() const override { return mMesh; }
    std::span<const mat4> Pose() const override { return mPose; }
    bool IsAlwaysDrawn() const override { return updatesOffScreen; }

protected:
    Box ShapeBounds() const override { return mLocalBounds; }

private:
    mat4 PoseOf(std::size_t bone) const;
    void ComputePose(std::vector<mat4>& pose) const;

    Ref<engine::Mesh> mMesh;
    std::vector<Ref<Transform>> mBones;
    Box mLocalBounds;
    std::vector<mat4> mPose;
};

} // namespace engine
