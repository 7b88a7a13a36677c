#pragma once

#include "world/debug/zodebugrender.h"

#include <span>

namespace engine
{
class Material;
class Node;
} // namespace engine

/// A shaded shape in the running scene, and a line.
class ZoDebugMeshRender : public ZoDebugRender
{
public:
    static constexpr char MatPath[] = "Assets&Resources&Effect&DebugMat&convexmat.mat";

    ZoDebugMeshRender();
    ~ZoDebugMeshRender() override;

    engine::Node* MeshNode() const;
    /// In place of an earlier one, whose line goes too.
    void CreateMesh(std::span<const vec3> vertices, std::span<const std::uint32_t> triangles);
    void AddCollider();
    void Destroy() override;

private:
    engine::Ref<engine::Node> mMeshObj;
    engine::Ref<engine::Material> mMaterial; // of the content, as long as it is shown
};
