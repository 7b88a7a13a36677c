/*
 * Leaves fading copies of a body behind as it moves. At each interval AddPhantom has Snapshot join
 * the meshes below the node into one and shows it on a node of its own; Fade then colours each
 * phantom by its age and ends it when its life is over. Meshes and materials of ended phantoms go
 * to free lists, from which new ones are served first, and TrimFreeLists keeps those lists short.
 */
#include "effects/art/phantomcreator.h"

#include "effects/material/zomaterialutil.h"
#include "engine/core/fields.h"
#include "engine/core/finite.h"
#include "engine/core/time.h"
#include "entity/zorenderlayerdef.h"
#include "foundation/nodes/zostelletutil.h"
#include "foundation/zomacroconf.h"
#include "script/hook.h"

#include <utility>

namespace
{

const auto registeredPhantomCreator = engine::Register<PhantomCreator>("PhantomCreator");

template <class T>
engine::Ref<T> TakeOldestPhantomPart(std::vector<engine::Ref<T>>& list)
{
    if (list.empty())
        return nullptr;
    engine::Ref<T> first = list.front();
    list.erase(list.begin());
    return first;
}

} // namespace

// With a list, the part goes there for reuse; with null it is destroyed. The phantom is empty
// afterwards.
void PhantomCreator::PhantomParam::Release(Materials* freeMaterials, Meshes* freeMeshes)
{
    if (obj)
        obj->Activate(false); // its mesh may be in use again before the frame ends
    ZoStelletUtil::Destroy(obj);
    if (freeMaterials && mat)
        freeMaterials->push_back(mat);
    else
        ZoStelletUtil::Destroy(mat);
    if (freeMeshes && mesh)
    {
        mesh->Clear();
        freeMeshes->push_back(mesh);
    }
    else
        ZoStelletUtil::Destroy(mesh);
    *this = {};
}

// The life is copied into each phantom when it is made, so a new value affects later ones. The
// colours are read in each Fade and change the living ones too.
void PhantomCreator::InitPhantomCreator(float newInterval, float newLifeCycle, const engine::Color& start,
                                        const engine::Color& end)
{
    HOOK_VOID(this, newInterval, newLifeCycle, start, end);
    interval = newInterval;
    lifeCycle = newLifeCycle;
    startColor = start;
    endColor = end;
}

// Takes stock of the renderers at this moment; those added below the node later appear in phantoms
// only after another call.
void PhantomCreator::UpdateRenderers()
{
    HOOK_VOID(this);
    if (!GetNode())
        return;
    const auto filters = GetNode()->GetAllBelow<engine::MeshFilter>();
    const auto skins = GetNode()->GetAllBelow<engine::SkinnedMeshRenderer>();
    meshFilters.assign(filters.begin(), filters.end());
    skinnedMeshRenderers.assign(skins.begin(), skins.end());
}

void PhantomCreator::RemoveAdded(const engine::Node& node)
{
    HOOK_VOID(node);
    // Creators that were read from an asset stay; those added in code go.
    for (PhantomCreator* const creator : node.GetAllBelow<PhantomCreator>(true))
        if (!creator->mIsOfAsset)
            engine::DestroyNow(creator);
}

engine::Ref<engine::Mesh> PhantomCreator::GetFreeMesh()
{
    HOOK(this);
    engine::Ref<engine::Mesh> mesh = TakeOldestPhantomPart(savedMeshList);
    if (!mesh)
        return engine::Make<engine::Mesh>();
    mesh->Clear();
    return mesh;
}

engine::Ref<engine::Material> PhantomCreator::GetFreeMaterial()
{
    HOOK(this);
    // Asks for the shader once, even if the answer is null.
    if (!std::exchange(mHasAskedForShader, true))
        mShader = ZoMacroConf::GetShader("Assets&Resources&shader&Effect&Effect_Blend_0.shader");
    engine::Ref<engine::Material> material = TakeOldestPhantomPart(savedMaterialList);
    if (!material)
        material = engine::Make<engine::Material>(mShader.Get());
    SetMatColor(material, {});
    return material;
}

void PhantomCreator::SetMatColor(engine::Material* material, const engine::Color& color)
{
    HOOK_VOID(this, material, color);
    ZoMaterialUtil::SetColor(material, "_tintColor", color);
}

void PhantomCreator::Begin()
{
    HOOK_VOID(this);
    UpdateRenderers();
}

void PhantomCreator::EachFrame()
{
    HOOK_VOID(this);
    // A new phantom is added before Fade runs, so it gets its colour in the same frame.
    if (engine::Time::Game() - lastCombinedTime > interval)
        AddPhantom();
    Fade();
    TrimFreeLists();
}

engine::Ref<engine::Mesh> PhantomCreator::Snapshot()
{
    std::vector<engine::Mesh::Part> parts;
    Meshes baked;
    // Runs over a copy, so that a change to the member list during the loop can't invalidate it.
    for (const auto& skin : std::vector(skinnedMeshRenderers))
    {
        if (!skin || !skin->GetNode()->IsActive())
            continue;
        const engine::Transform& place = skin->GetTransform();
        // With a scale of 2, a point baked at 2 is halved here and doubled again by LocalToWorld,
        // so it ends at 2 and not at 4. A scale of 0 gives infinity, and the skin is left out.
        const engine::vec3 unscale = 1.0f / place.Scale(); // the baked vertices have the scale in them
        if (!engine::IsFinite(unscale))
            continue;
        const engine::mat4 matrix = place.LocalToWorld() * engine::Matrix(engine::vec3(0), engine::IDENTITY, unscale);
        engine::Mesh& mesh = *baked.emplace_back(GetFreeMesh());
        mesh.Name("originalSkinMesh");
        skin->Bake(mesh);
        for (int i = 0; i < mesh.SubMeshCount(); ++i)
            parts.push_back({&mesh, i, matrix});
    }
    for (const auto& filter : meshFilters)
    {
        if (!filter || !filter->GetNode()->IsActive() || filter->GetNode()->Layer() == ZoRenderLayerDef::RL_EFFECT)
            continue;
        const engine::Mesh* const mesh = filter->Mesh();
        const engine::mat4& matrix = filter->GetTransform().LocalToWorld();
        // Just the first submesh is taken. A matrix with determinant 0 flattens the mesh, which is
        // then left out.
        if (mesh && mesh->isReadable && mesh->SubMeshCount() > 0 && glm::determinant(matrix) != 0)
            parts.push_back({mesh, 0, matrix});
    }
    engine::Ref<engine::Mesh> whole = GetFreeMesh();
    whole->Name("onePiece");
    whole->JoinAsOne(parts);
    // Only now may the baked meshes be reused: the parts point to them, and had they been in the
    // list earlier, GetFreeMesh could have picked and cleared one for the whole.
    savedMeshList.insert(savedMeshList.end(), baked.begin(), baked.end());
    return whole;
}

void PhantomCreator::AddPhantom()
{
    lastCombinedTime = engine::Time::Game();
    PhantomParam phantom{ZoStelletUtil::NewStellet(), lifeCycle, lastCombinedTime, GetFreeMaterial(), Snapshot()};
    phantom.obj->Add<engine::MeshFilter>()->Mesh(phantom.mesh);
    phantom.obj->Add<engine::MeshRenderer>()->SharedMaterial(phantom.mat);
    savedPhantomList.push_back(std::move(phantom));
}

void PhantomCreator::Fade()
{
    // Goes backwards, so erasing an entry doesn't make it skip another; the second test holds if
    // the list shrinks meanwhile.
    for (std::size_t i = savedPhantomList.size(); i-- > 0 && i < savedPhantomList.size();)
    {
        PhantomParam& phantom = savedPhantomList[i];
        const auto age = static_cast<float>(engine::Time::Game() - phantom.startTime);
        if (age <= phantom.lifeCycle)
        {
            // With a life of 2 s, an age of 0.5 s gives a quarter of the way from start to end
            // colour. A life of 0 gives the end colour at once.
            SetMatColor(phantom.mat,
                        engine::Mix(startColor, endColor, phantom.lifeCycle > 0 ? age / phantom.lifeCycle : 1));
            continue;
        }
        // Taken out of the list before its release, so the list never holds a half-released
        // phantom.
        PhantomParam ended = std::move(phantom);
        savedPhantomList.erase(savedPhantomList.begin() + static_cast<std::ptrdiff_t>(i));
        ended.Release(&savedMaterialList, &savedMeshList);
    }
}

void PhantomCreator::TrimFreeLists()
{
    // Each list keeps at most as many spares as there are living phantoms. A body with 3 skins
    // frees 3 baked meshes per snapshot, so without this the spares could pile up.
    while (savedMaterialList.size() > savedPhantomList.size())
        ZoStelletUtil::Destroy(TakeOldestPhantomPart(savedMaterialList));
    while (savedMeshList.size() > savedPhantomList.size())
        ZoStelletUtil::Destroy(TakeOldestPhantomPart(savedMeshList));
}

void PhantomCreator::Disabled()
{
    HOOK_VOID(this);
    for (PhantomParam& phantom : std::exchange(savedPhantomList, {}))
        phantom.Release(nullptr, nullptr);
    // No phantom is left now, so this empties both free lists.
    TrimFreeLists();
}

void PhantomCreator::Describe(engine::Fields& f)
{
    Component::Describe(f);
    f("interval", interval);
    f("lifeCycle", lifeCycle);
    f("startColor", startColor);
    f("endColor", endColor);
    mIsOfAsset |= f.IsReading(); // one that was added in code is not read
}
