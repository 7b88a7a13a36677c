/*
 * Links a grass node with the component on it that reacts to hits. The class of that component
 * decides what the patch does: OnEvent serves the kind that plays an animation, CombineGrassMesh
 * the kind that bends, and each of them passes over the other kind.
 */
#include "scene/objects/zoscngrass.h"

#include "foundation/zomathutil.h"
#include "scene/data/zoscnskillaffectedobj.h"
#include "script/hook.h"

void ZoScnGrass::Load(engine::Node* node)
{
    HOOK_OVER_VOID(ZoScnObject::Load(node), this, node);
    ZoScnObject::Load(node);
    if (node)
        _GrassAnim = node->Get<ZoScnSkillAffectedObjBase>();
}

void ZoScnGrass::UnLoad()
{
    HOOK_OVER_VOID(ZoScnObject::UnLoad(), this);
    ZoScnObject::UnLoad();
    _GrassAnim = nullptr;
}

engine::Material* ZoScnGrass::GetGrassMaterial() const
{
    HOOK(this);
    return _GrassAnim ? _GrassAnim->GetMaterial() : nullptr;
}

bool ZoScnGrass::IsInRange(const engine::vec3& position, float radius) const
{
    HOOK(this, position, radius);
    // Squares are compared, which saves the root: a patch 3 and 4 away along the two ground axes
    // gives 25 and is just within a radius of 5.
    return _ScnObj && ZoMathUtil::SqrMagnitudeH(_ScnObj->GetTransform().Position() - position) <= radius * radius;
}

void ZoScnGrass::OnEvent(ZoScnSkillAffectedObjParam* param)
{
    HOOK_VOID(this, param);
    const auto playsOnce = engine::Cast<ZoScnSkillAffectedPlayAniObj>(_GrassAnim);
    if (param && playsOnce && playsOnce->IsSetOffBy(*param))
        playsOnce->OnEvent(param);
}

bool ZoScnGrass::CombineGrassMesh(engine::Mesh::Part& part) const
{
    HOOK(this, part);
    const auto grass = engine::Cast<ZoScnSkillAffectedGrass>(_GrassAnim);
    // On false the part is left untouched.
    if (!grass)
        return false;
    part.mesh = grass->GetMesh();
    part.matrix = grass->GetTransform().LocalToWorld();
    return true;
}
