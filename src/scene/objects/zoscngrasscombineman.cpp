/*
 * Swaps patches of grass for joined meshes while they bend. OnEvent sorts the patches in reach by
 * material and makes one holder for each group; Update moves the power of each holder on through
 * Bend and swaps the patches back when it is done. Whether a patch is active doubles as the mark
 * that it is free, so a patch that is hidden for one hit is passed over by the next.
 */
#include "scene/objects/zoscngrasscombineman.h"

#include "engine/core/time.h"
#include "engine/rendering/renderers/renderer.h"
#include "foundation/nodes/zostelletutil.h"
#include "script/hook.h"

#include <cmath>

ZoScnGrassCombineMan::CombineGrassHolder::CombineGrassHolder(Patches patches) : CombineGrassList(std::move(patches)) {}
ZoScnGrassCombineMan::CombineGrassHolder::~CombineGrassHolder() = default;

bool ZoScnGrassCombineMan::CombineGrassHolder::Create(engine::Material* material)
{
    HOOK(this, material);
    // Mesh and material are settled before anything else is made, so a false result leaves no node
    // behind.
    CombineMesh = material ? CombineGrassMesh(CombineGrassList) : nullptr;
    if (!CombineMesh)
        return false;
    // The power is written into a clone, as the shared material also draws patches out of reach.
    CombineMaterial = engine::Clone(engine::Ref(material));
    CombineGrassObj = ZoStelletUtil::NewStellet("CombineGrass");
    CombineGrassObj->Add<engine::MeshFilter>()->Mesh(CombineMesh);
    auto* const renderer = CombineGrassObj->Add<engine::MeshRenderer>();
    renderer->shadowCasting = engine::ShadowCasting::Off;
    renderer->receivesShadows = false;
    renderer->SharedMaterial(CombineMaterial);
    StartTime = engine::Time::Game();
    IsIncrease = true;
    return true;
}

void ZoScnGrassCombineMan::CombineGrassHolder::Destroy()
{
    HOOK_VOID(this);
    ZoStelletUtil::Destroy(CombineMaterial);
    ZoStelletUtil::Destroy(CombineMesh);
    ZoStelletUtil::Destroy(CombineGrassObj);
}

void ZoScnGrassCombineMan::OnEvent(ZoScnSkillAffectedObjParam* param, const Patches& grassList)
{
    HOOK_VOID(this, param, grassList);
    if (!param)
        return;
    using Group = std::pair<engine::Ref<engine::Material>, Patches>;
    std::vector<Group> groups;
    for (std::size_t i = 0; i < grassList.size(); ++i)
    {
        const engine::Ref<ZoScnGrass> patch = grassList[i];
        if (!patch || !patch->IsActive() || !patch->IsInRange(param->_centerPos, param->_effectRadius))
            continue;
        engine::Material* const material = patch->GetGrassMaterial();
        // Materials are compared by address. Patches with materials A, B, A give two groups, the
        // first and third patch in one and the second in the other, and so two joined meshes.
        const auto group = std::ranges::find(groups, material, [](const Group& one) { return one.first.Get(); });
        (group != groups.end() ? *group : groups.emplace_back(material, Patches())).second.push_back(patch);
    }
    for (auto& [material, patches] : groups)
    {
        const auto holder = engine::Make<CombineGrassHolder>(std::move(patches));
        // A group that fails here is skipped before its patches are hidden, so they stay visible.
        if (!holder->Create(material))
            continue;
        mAffectedGrass.push_back({param, holder});
        SetActiveGrassList(holder->CombineGrassList, false);
    }
}

bool ZoScnGrassCombineMan::Bend(CombineGrassHolder& holder, float power)
{
    static const engine::PropertyId POWER = "_power";
    const float seconds = engine::Time::Frame();
    if (holder.IsIncrease)
    {
        holder.CurPow = std::fmin(holder.CurPow + _increaseSpeed * seconds, power);
        holder.IsIncrease = engine::Time::Game() - holder.StartTime < _showTime;
    }
    else
        holder.CurPow -= _decreaseSpeed * seconds;
    // Only the written value is limited to 0 to 10. CurPow itself can go higher: a power of 20
    // gets to about 15 in 1.5 seconds, and the grass then stays at 10 for another second.
    if (holder.CombineMaterial)
        holder.CombineMaterial->Float(POWER, std::clamp(holder.CurPow, 0.0f, 10.0f));
    return holder.IsIncrease || holder.CurPow > 0;
}

void ZoScnGrassCombineMan::Update()
{
    HOOK_VOID(this);
    for (std::size_t i = 0; i < mAffectedGrass.size();)
    {
        // The copy holds the hit and the holder, which are still needed after the entry is erased.
        const Bent bent = mAffectedGrass[i];
        if (Bend(*bent.holder, bent.hit->_power))
        {
            // The index moves on only when the entry stays, since erasing brings the next one to
            // the same place.
            ++i;
            continue;
        }
        mAffectedGrass.erase(mAffectedGrass.begin() + static_cast<std::ptrdiff_t>(i));
        bent.holder->Destroy();
        SetActiveGrassList(bent.holder->CombineGrassList, true);
    }
}

void ZoScnGrassCombineMan::UnLoad()
{
    HOOK_VOID(this);
    for (const Bent& bent : std::exchange(mAffectedGrass, {}))
        bent.holder->Destroy();
}

void ZoScnGrassCombineMan::SetActiveGrassList(const Patches& grassList, bool active)
{
    HOOK_VOID(grassList, active);
    for (const engine::Ref<ZoScnGrass>& patch : grassList)
        if (patch)
            patch->SetActive(active);
}

engine::Ref<engine::Mesh> ZoScnGrassCombineMan::CombineGrassMesh(const Patches& grassList)
{
    HOOK(grassList);
    std::vector<engine::Mesh::Part> parts;
    for (const engine::Ref<ZoScnGrass>& patch : grassList)
    {
        if (!patch)
            return nullptr;
        patch->CombineGrassMesh(parts.emplace_back());
    }
    const auto mesh = engine::Make<engine::Mesh>();
    mesh->JoinAsOne(parts);
    return mesh;
}
