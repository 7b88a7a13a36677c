#pragma once

#include "engine/rendering/renderers/renderer.h"

namespace engine
{

/// A mesh that follows bones: transform i moves bone i.
class SkinnedMeshRenderer : public Renderer
{
public:
    bool updatesOffScreen = false; // never culled then

    engine::Mesh* Mesh() const { return mMesh; }
    /// Takes the mesh's bounds.
    void Mesh(engine::Mesh* mesh);

    /// One may be none, and one transform may stand many times.
    const std::vector<Ref<Transform>>& Bones() const { return mBones; }
    void Bones(std::vector<Ref<Transform>> bones) { mBones = std::move(bones); }

    const Box& LocalBounds() const { return mLocalBounds; }
    void LocalBounds(const Box& bounds);

    /// Writes the pose of this moment: as seen from the node's position and rotation, with its scale in the vertices.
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
