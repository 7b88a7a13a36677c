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

/// A shaded shape in the running scene, and a line.
class ZoDebugMeshRender : public ZoDebugRender
{
public:
    static constexpr char MatPath[] = "Assets&Resources&Effect&DebugMat&convexmat.mat";

    ZoDebugMeshRender();
    ~ZoDebugMeshRender() override;

    std::optional<::AABB> AABB;

    engine::Node* MeshNode() const;
    /// The mesh, and the outline of the box when there is one.
    void Create(std::span<const vec3> vertices, std::span<const std::uint32_t> triangles);
    /// In place of an earlier one, whose line goes too.
    void CreateMesh(std::span<const vec3> vertices, std::span<const std::uint32_t> triangles);
    void AddCollider();
    void Destroy() override;

private:
    void RequestMaterial();

    engine::Ref<engine::Node> mMeshObj;
    std::unique_ptr<AssetHold> mMaterial; // as long as it is shown
};
