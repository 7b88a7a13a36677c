/*
 * Lets scenery react to skill hits through a base class whose own OnEvent does nothing and whose
 * GetMaterial gives null. The grass gives out its mesh and shared material and leaves OnEvent as
 * it is. The animated object splits the work: IsSetOffBy judges a hit, and OnEvent plays without
 * judging, so a caller has to ask before it sends the event.
 */
#include "effects/art/zoscnskillaffected.h"

#include "engine/animation/clipplayer.h"
#include "engine/core/fields.h"
#include "engine/core/node.h"
#include "engine/rendering/renderers/renderer.h"
#include "foundation/zomathutil.h"
#include "scene/data/zoscnskillaffectedobj.h"
#include "script/hook.h"

namespace
{

const auto registeredSkillAffected = engine::Register<ZoScnSkillAffectedObjBase>("ZoScnSkillAffectedObjBase");
const auto registeredSkillAffectedGrass =
    engine::Register<ZoScnSkillAffectedGrass>("ZoScnSkillAffectedGrass").Base<ZoScnSkillAffectedObjBase>();
const auto registeredSkillAffectedAnimation =
    engine::Register<ZoScnSkillAffectedPlayAniObj>("ZoScnSkillAffectedPlayAniObj").Base<ZoScnSkillAffectedObjBase>();

} // namespace

void ZoScnSkillAffectedObjBase::OnEvent(ZoScnSkillAffectedObjParam* param)
{
    HOOK_VOID(this, param);
}

engine::Material* ZoScnSkillAffectedObjBase::GetMaterial() const
{
    HOOK(this);
    return nullptr;
}

// Grass

ZoScnSkillAffectedGrass::ZoScnSkillAffectedGrass() = default;
ZoScnSkillAffectedGrass::~ZoScnSkillAffectedGrass() = default;

void ZoScnSkillAffectedGrass::Created()
{
    HOOK_VOID(this);
    if (const auto* const filter = Get<engine::MeshFilter>())
        _ownMesh = filter->Mesh();
}

void ZoScnSkillAffectedGrass::First()
{
    HOOK_VOID(this);
    if (const auto* const renderer = Get<engine::Renderer>())
        _sharedMaterial = renderer->SharedMaterial();
    // The material is shared, so this also resets the value for other renderers that use it.
    if (_sharedMaterial)
        _sharedMaterial->Float("_power", 0);
}

engine::Material* ZoScnSkillAffectedGrass::GetMaterial() const
{
    HOOK_OVER(ZoScnSkillAffectedObjBase::GetMaterial(), this);
    return _sharedMaterial;
}

engine::Mesh* ZoScnSkillAffectedGrass::GetMesh() const
{
    HOOK(this);
    return _ownMesh;
}

// What plays once

ZoScnSkillAffectedPlayAniObj::ZoScnSkillAffectedPlayAniObj() = default;
ZoScnSkillAffectedPlayAniObj::~ZoScnSkillAffectedPlayAniObj() = default;

void ZoScnSkillAffectedPlayAniObj::First()
{
    HOOK_VOID(this);
    // A stored 25 becomes 10, so that a hit of power 10 can still reach it.
    _activePower = std::clamp(_activePower, 0.0f, 10.0f);
    _ani = GetNode()->GetBelow<engine::ClipPlayer>();
    if (!_ani)
        return;
    _ani->playsAutomatically = false;
    // If a hit came before this, _ani was still null and OnEvent could just set _isPlayed. The
    // animation that began by itself then goes on in its place.
    if (!_isPlayed)
        _ani->Stop(); // it began when it was enabled
}

// Squares are compared, which saves the root: with a radius of 3, a hit that is 2 away in x and 2
// in z gives 8 <= 9 and counts. A hit exactly at the radius counts too.
bool ZoScnSkillAffectedPlayAniObj::IsSetOffBy(const ZoScnSkillAffectedObjParam& hit) const
{
    return !_isPlayed && GetNode()->IsActive() && hit._power >= _activePower &&
           ZoMathUtil::SqrMagnitudeH(GetTransform().Position() - hit._centerPos) <=
               hit._effectRadius * hit._effectRadius;
}

void ZoScnSkillAffectedPlayAniObj::OnEvent(ZoScnSkillAffectedObjParam* param)
{
    HOOK_OVER_VOID(ZoScnSkillAffectedObjBase::OnEvent(param), this, param);
    if (_ani)
        _ani->Play();
    // Set even when there is no clip player, so IsSetOffBy turns down later hits in that case too.
    _isPlayed = true;
}

void ZoScnSkillAffectedPlayAniObj::Describe(engine::Fields& f)
{
    Component::Describe(f);
    f("_isPlayed", _isPlayed);
    f("_activePower", _activePower);
}
