/*
 * Puts a mesh on a scene node of its own and, when a box is set, adds a line along the box's
 * edges. Making a mesh first tears down the earlier node, line and material, so the new line has
 * to come last. The material arrives through a callback that looks up the node's renderer at that
 * moment. In the editor the node also gets its own layer and a collider.
 */
#include "world/debug/zodebugmeshrender.h"

#include "engine/physics/collider.h"
#include "engine/rendering/renderers/renderer.h"
#include "foundation/config/commonutility.h"
#include "foundation/nodes/zostelletutil.h"
#include "foundation/zomacroconf.h"
#include "frame/zoengineroot.h"
#include "resources/assethold.h"
#include "script/hook.h"
#include "world/debug/zodebugaabb.h"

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

void ZoDebugMeshRender::Create(std::span<const vec3> vertices, std::span<const std::uint32_t> triangles)
{
    HOOK_VOID(this, vertices, triangles);
    CreateMesh(vertices, triangles);
    if (!AABB)
        return;
    // These points reach the renderer at the next Update; CreateLineRender makes only the
    // renderer.
    PosList = ZoDebugAABB::Outline(*AABB);
    CreateLineRender();
}

void ZoDebugMeshRender::CreateMesh(std::span<const vec3> vertices, std::span<const std::uint32_t> triangles)
{
    HOOK_VOID(this, vertices, triangles);
    if (mMeshObj)
        Destroy();
    mMeshObj = ZoStelletUtil::NewStellet("debugconvexdata");
    auto* filter = mMeshObj->Add<engine::MeshFilter>();
    mMeshObj->Add<engine::MeshRenderer>();
    RequestMaterial();

    const auto mesh = engine::Make<engine::Mesh>();
    mesh->Vertices({vertices.begin(), vertices.end()});
    // One zero coordinate per vertex keeps this list as long as the vertex list.
    mesh->Coordinates(0, std::vector<engine::vec2>(vertices.size()));
    mesh->Triangles({triangles.begin(), triangles.end()});
    mesh->RecomputeNormals();
    filter->Mesh(mesh);
    if (!ZoEngineRoot::IsEditor())
        return;
    mMeshObj->Layer(DEBUG_MESH_LAYER);
    // The collider takes its mesh from the filter, so this comes after the filter has been given
    // one.
    AddCollider();
}

void ZoDebugMeshRender::RequestMaterial()
{
    const auto show = [this](const std::string&, const engine::Ref<engine::Object>& asset)
    {
        // Finds nothing to change once Destroy has cleared the node.
        if (auto* const renderer = mMeshObj ? mMeshObj->Get<engine::MeshRenderer>() : nullptr)
            renderer->SharedMaterial(engine::Cast<engine::Material>(asset));
    };
    if (ZoEngineRoot::IsRunning())
    {
        mMaterial = std::make_unique<AssetHold>();
        mMaterial->Request(MatPath, show);
    }
    else if (const auto material = engine::Cast<engine::Material>(CommonUtility::GetAsset(MatPath, false)))
        show(MatPath, material);
    else
        show(MatPath, engine::Make<engine::Material>(
                          ZoMacroConf::GetShader("Assets&Resources&shader&Terrain&Terrain_collide_mesh.shader")));
}

void ZoDebugMeshRender::AddCollider()
{
    HOOK_VOID(this);
    // A second call changes nothing, so an existing collider keeps the mesh it was given.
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
    mMaterial = nullptr;
}
