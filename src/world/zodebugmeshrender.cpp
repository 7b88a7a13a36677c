/*
 * Shows a mesh for debugging on a scene node of its own. CreateMesh takes away the node it holds
 * before it makes the next, and Destroy clears the pointer, so that an instance holds at most one.
 */
#include "world/zodebugmeshrender.h"

#include "diagnostics/zostelletutil.h"
#include "engine/rendering/renderer.h"
#include "foundation/contentassets.h"
#include "foundation/zomacroconf.h"
#include "script/hook.h"

using engine::Ref;

namespace
{

Ref<engine::Material> DebugMaterial()
{
    // The asset comes first; without it a material is made from the shader.
    if (const Ref<engine::Material> material = LoadContent<engine::Material>(ZoDebugMeshRender::MatPath))
        return material;
    return engine::Make<engine::Material>(
        ZoMacroConf::GetShader("Assets&Resources&shader&Terrain&Terrain_collide_mesh.shader"));
}

} // namespace

ZoDebugMeshRender::ZoDebugMeshRender() = default;

ZoDebugMeshRender::~ZoDebugMeshRender() = default;

engine::Node* ZoDebugMeshRender::MeshNode() const
{
    return mMeshObj;
}

void ZoDebugMeshRender::CreateMesh(std::span<const vec3> vertices, std::span<const std::uint32_t> triangles)
{
    HOOK_VOID(this, vertices, triangles);
    if (mMeshObj)
        Destroy();
    mMeshObj = ZoStelletUtil::NewStellet("debugconvexdata");
    auto* filter = mMeshObj->Add<engine::MeshFilter>();
    mMeshObj->Add<engine::MeshRenderer>()->SharedMaterial(DebugMaterial());

    const auto mesh = engine::Make<engine::Mesh>();
    mesh->Vertices({vertices.begin(), vertices.end()});
    // A zero coordinate for each vertex, so that the two lists are equally long.
    mesh->Coordinates(0, std::vector<engine::vec2>(vertices.size()));
    mesh->Triangles({triangles.begin(), triangles.end()});
    mesh->RecomputeNormals();
    filter->Mesh(mesh);
}

void ZoDebugMeshRender::Destroy()
{
    HOOK_OVER_VOID(ZoDebugRender::Destroy(), this);
    ZoDebugRender::Destroy();
    // With no mesh, or on a second call, only the base part runs.
    if (mMeshObj)
        ZoStelletUtil::Destroy(mMeshObj);
    mMeshObj = nullptr;
}
