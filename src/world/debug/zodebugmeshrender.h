#pragma once

#include "world/debug/zodebugrender.h"
#include "world/geometry/aabb.h"

#include <memory>
#include <optional>
#include <span>

namespace engine
{
class Node;
}
class AssetHold;

/// Draws a shaded shape in the running scene, and a line, for developers.
class ZoDebugMeshRender : public ZoDebugRender
{
public:
    static constexpr char MatPath[] = "Assets&Resources&Effect&DebugMat&convexmat.mat";

    ZoDebugMeshRender();
    ~ZoDebugMeshRender() override;

    std::optional<::AABB> AABB; // Create draws its edges too

    engine::Node* MeshNode() const;
    /// Shows a mesh, and the edges of `AABB` if that is set.
    void Create(std::span<const vec3> vertices, std::span<const std::uint32_t> triangles);
    /// Shows a mesh in place of the earlier one, whose line goes too.
    void CreateMesh(std::span<const vec3> vertices, std::span<const std::uint32_t> triangles);
    /// Gives the mesh a collider of the physics engine.
    void AddCollider();
    void Destroy() override;

private:
    void RequestMaterial();

    engine::Ref<engine::Node> mMeshObj;
    std::unique_ptr<AssetHold> mMaterial; // held as long as the mesh is shown
};
