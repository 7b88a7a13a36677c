#include "world/debug/zodebugmeshrender.h"

#include "diagnostics/commonutility.h"
#include "diagnostics/zostelletutil.h"
#include "engine/physics/collider.h"
#include "engine/rendering/renderers/renderer.h"
#include "frame/zoengineroot.h"
#include "script/hook.h"

namespace
{

constexpr int DEBUG_MESH_LAYER = 28; // which the game's camera leaves out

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
    mMaterial = engine::Cast<engine::Material>(CommonUtility::GetAsset(MatPath));
    mMeshObj->Add<engine::MeshRenderer>()->SharedMaterial(
        mMaterial ? mMaterial : engine::Make<engine::Material>(engine::Shader::Find("Diffuse")));

    const auto mesh = engine::Make<engine::Mesh>();
    mesh->Vertices({vertices.begin(), vertices.end()});
    mesh->Coordinates(0, std::vector<engine::vec2>(vertices.size()));
    mesh->Triangles({triangles.begin(), triangles.end()});
    mesh->RecomputeNormals();
    filter->Mesh(mesh);
    if (!ZoEngineRoot::IsEditor())
        return;
    mMeshObj->Layer(DEBUG_MESH_LAYER);
    AddCollider();
}

void ZoDebugMeshRender::AddCollider()
{
    HOOK_VOID(this);
    if (!mMeshObj || mMeshObj->Get<engine::MeshCollider>())
        return;
    const auto* filter = mMeshObj->Get<engine::MeshFilter>();
    mMeshObj->Add<engine::MeshCollider>()->mesh = filter ? filter->Mesh() : nullptr;
}

void ZoDebugMeshRender::Destroy()
{
    HOOK_OVER_VOID(ZoDebugRender::Destroy(), this);
    ZoDebugRender::Destroy();
    if (mMeshObj)
        ZoStelletUtil::Destroy(mMeshObj);
    mMeshObj = nullptr;
    if (mMaterial)
        CommonUtility::ReleaseAsset(MatPath);
    mMaterial = nullptr;
}
