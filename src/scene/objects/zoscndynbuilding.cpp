/*
 * Runs up to three material effects on one building and switches its animations. Start is the
 * common way in for the effects: it notes the building's materials for the end of the map, makes
 * the effect if there is none and initialises it. Update then drives the effects frame by frame
 * until UnLoad destroys them. A fade swaps the materials on the renderers, so Start takes it off
 * for a moment whenever another change is set up.
 */
#include "scene/objects/zoscndynbuilding.h"

#include "diagnostics/zologman.h"
#include "effects/art/delayplay.h"
#include "effects/art/zoscnskillaffected.h"
#include "effects/material/kinds/zomaterialchangeproperty.h"
#include "effects/material/kinds/zomaterialfade.h"
#include "effects/material/kinds/zomaterialscenedissolve.h"
#include "effects/material/zomaterialutil.h"
#include "engine/animation/animator.h"
#include "foundation/nodes/zostelletutil.h"
#include "frame/zoengineroot.h"
#include "scene/data/zomaterialproperty.h"
#include "scene/data/zoscnskillaffectedobj.h"
#include "scene/zoscene.h"
#include "script/hook.h"

#include <algorithm>

namespace
{

constexpr char NO_BUILDING_NODE[] = "zoscndynbuilding.PlayAnimation() dynbuilding is null or ani is: ";

// The pointers are turned into references before the first Enable, so a component that is dropped
// along the way does not leave a dangling entry in the list.
template <class T>
void EnableInBuilding(engine::Node* building, bool enable)
{
    if (!building)
        return;
    const std::vector<T*> found = building->GetAllBelow<T>();
    for (const engine::Ref<T>& component : std::vector<engine::Ref<T>>(found.begin(), found.end()))
        if (component)
            component->Enable(enable);
}

} // namespace

ZoScnDynBuilding::ZoScnDynBuilding() : ZoScnObject(ScnObjType::SOT_DYNBUILDING) {}
// Defined here because the header only declares the classes that the references point to.
ZoScnDynBuilding::~ZoScnDynBuilding() = default;

void ZoScnDynBuilding::Load(engine::Node* node)
{
    HOOK_OVER_VOID(ZoScnObject::Load(node), this, node);
    ZoScnObject::Load(node);
    // A null node leaves ID, Name and skillAni as they were, though the base class has dropped the
    // node by then.
    if (!node)
        return;
    ID = static_cast<std::uint32_t>(node->InstanceId());
    Name = node->Name();
    skillAni = node->Get<ZoScnSkillAffectedPlayAniObj>();
}

void ZoScnDynBuilding::UnLoad()
{
    HOOK_OVER_VOID(ZoScnObject::UnLoad(), this);
    ZoScnObject::UnLoad();
    // Each place is emptied before OnDestroy runs, so code called from there no longer finds the
    // effect.
    for (engine::Ref<ZoMaterial>* const place : {&mDissolve, &mFade, &mChangeProp})
        if (const engine::Ref<ZoMaterial> effect = std::exchange(*place, nullptr))
            effect->OnDestroy();
    skillAni = nullptr;
}

void ZoScnDynBuilding::Update(float seconds)
{
    HOOK_OVER_VOID(ZoScnObject::Update(seconds), this, seconds);
    ZoScnObject::Update(seconds);
    // Each goes on writing its values, also when it is over. The dissolve has the last word until it is stopped.
    for (const engine::Ref<ZoMaterial>* const place : {&mChangeProp, &mFade, &mDissolve})
        if (const engine::Ref<ZoMaterial> effect = *place)
            effect->Update(seconds);
}

void ZoScnDynBuilding::SetActive(bool active)
{
    HOOK_OVER_VOID(ZoScnObject::SetActive(active), this, active);
    // Only a fade in the other direction is stopped: SetActive(true) ends a fade out, but lets a
    // fade in go on.
    if (const auto fade = engine::Cast<ZoMaterialFade>(mFade); fade && fade->IsFadeIn() != active)
        StopFade();
    ZoScnObject::SetActive(active);
}

void ZoScnDynBuilding::OnEvent(ZoScnSkillAffectedObjParam* param)
{
    HOOK_VOID(this, param);
    if (param && skillAni && skillAni->IsSetOffBy(*param))
        skillAni->OnEvent(param);
}

// Its look

template <class Kind>
bool ZoScnDynBuilding::Start(engine::Ref<ZoMaterial>& effect, MaterialParam& param)
{
    if (!_ScnObj)
        return false;
    // A fade shows copies, but these are the building's own materials.
    const engine::Ref<ZoMaterial> fade = mFade && mFade->MaterialSeted() ? mFade : nullptr;
    // With the old materials back on the renderers, Note and Init meet the building's own.
    // ChangeMaterial below puts the copies on again.
    if (fade)
        fade->ResetCurMaterialsToOld();
    // Has to come before Init, which may write at once; the changed values would otherwise be
    // noted as the original ones.
    if (ZoScene* const scene = ZoEngineRoot::Scene())
        scene->Materials().Note(*_ScnObj);
    // Dissolve and fade are made once and initialised again for later calls. ChangeMatPropDynBuild
    // empties its place first and so gets a new effect each time.
    if (!effect)
        effect = engine::Make<Kind>();
    param.MatObj = _ScnObj;
    param.CanPlay = true;
    // The temporary reference keeps the effect alive through Init, even if the member is emptied
    // meanwhile.
    engine::Ref(effect)->Init(param);
    if (fade)
        fade->ChangeMaterial();
    return true;
}

bool ZoScnDynBuilding::DissolveDynBuild(MaterialParam param)
{
    HOOK(this, param);
    StopDissolve();
    // The base version is called by name, as the one of this class would stop a fade out.
    ZoScnObject::SetActive(true); // a fade goes on
    return Start<ZoMaterialSceneDissolve>(mDissolve, param);
}

bool ZoScnDynBuilding::FadeDynBuild(MaterialParam param)
{
    HOOK(this, param);
    return Start<ZoMaterialFade>(mFade, param);
}

bool ZoScnDynBuilding::ChangeMatPropDynBuild(MaterialParam param)
{
    HOOK(this, param);
    // A new effect writes at once, before a fade copies the materials; one that is on would wait for the next frame.
    if (const auto running = std::exchange(mChangeProp, nullptr); running && !running->IsTimeOver())
        running->Update(1e6f); // the last change ends at once, with all its properties
    // Update lets the dissolve write last, so one still running would overwrite the dissolve
    // factor that this change sets.
    if (std::ranges::count(param.ChangePropParam.propertys, ZoMaterialUtil::Property_DissolveRandFactorID,
                           &ZoMaterialProperty::propertyID))
        StopDissolve(); // this builds the building up again
    param.ReStart = true;
    return Start<ZoMaterialChangeProperty>(mChangeProp, param);
}

void ZoScnDynBuilding::StopDissolve()
{
    HOOK_VOID(this);
    if (mDissolve)
        mDissolve->Enable(false);
}

void ZoScnDynBuilding::StopFade()
{
    HOOK_VOID(this);
    if (mFade)
        mFade->Enable(false);
}

/// Does nothing: an engine that batches meshes would batch them again here.
void ZoScnDynBuilding::OnDissolveOverCallBack(const MaterialParam& param)
{
    HOOK_VOID(this, param);
}

// Its animations

bool ZoScnDynBuilding::PlayAnimation(const std::string& ani)
{
    HOOK(this, ani);
    if (!_ScnObj)
    {
        ZoLogMan::LogError({NO_BUILDING_NODE, ani});
        return false;
    }
    ZoScnObject::SetActive(true); // a fade goes on
    EnableAllAnimation(true);
    // The node is tested again, since the calls before this one run code outside this class.
    auto* const animator = _ScnObj ? _ScnObj->Get<engine::Animator>() : nullptr;
    // False from here still leaves the building shown and its animations enabled.
    if (!animator || ani.empty())
        return false;
    animator->Play(ani);
    return true;
}

bool ZoScnDynBuilding::StopAnimation()
{
    HOOK(this);
    if (!_ScnObj)
    {
        ZoLogMan::LogError(NO_BUILDING_NODE);
        return false;
    }
    // Animations stop by disabling their components; the building itself stays as visible as it
    // was.
    EnableAllAnimation(false);
    return true;
}

void ZoScnDynBuilding::EnableAllAnimation(bool enable)
{
    HOOK_VOID(this, enable);
    EnableInBuilding<engine::Animator>(_ScnObj, enable);
    EnableInBuilding<DelayPlayEffect>(_ScnObj, enable);
    EnableInBuilding<DelayPlayAnimation>(_ScnObj, enable);
}

engine::Transform* ZoScnDynBuilding::GetLookAtTrans() const
{
    HOOK(this);
    return ZoStelletUtil::GetStelletTransform(_ScnObj, "LOOK");
}
