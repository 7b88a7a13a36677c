/*
 * Lends out used objects from free lists and collects them again, so that entities and their parts
 * need not be made anew each time. Classes without a kind have one list, the others a map with one
 * list for each kind. A Release passes GiveBack the method that clears the object and in some
 * cases a limit for the list. The lists are static and thus shared by the whole program, until
 * Destroy empties them.
 */
#include "entity/zodraxhelperutil.h"

#include "action/elements/zoactionbase.h"
#include "action/zologicactionbar.h"
#include "action/zologicactionbarman.h"
#include "attack/data/zoattackactiondata.h"
#include "camera/zoshakealgorithmnew.h"
#include "diagnostics/zologman.h"
#include "effects/material/zomaterial.h"
#include "effects/material/zomaterialman.h"
#include "engine/core/enumname.h"
#include "entity/zoentity.h"
#include "entity/zoentitycomponent.h"
#include "frame/zoengineroot.h"
#include "model/data/zomodeldata.h"
#include "model/parts/zomodelimplement.h"
#include "script/hook.h"

namespace
{

// Empties the lists and then forgets the kinds too. A later Release makes the entry for its kind
// again.
template <class Kind>
void ClearFreeLists(std::map<Kind, FreeList>& lists)
{
    for (auto& [kind, list] : lists)
        list.Clear();
    lists.clear();
}

template <class Kind>
void PrintFreeLists(const char* title, const std::map<Kind, FreeList>& lists)
{
    // A kind that was never given back has no entry and so no line. One whose objects are all lent
    // out again is still printed, with the count 0.
    for (const auto& [kind, list] : lists)
        ZoLogMan::LogError({title, engine::EnumName(kind), " Count: ", list.Count()});
}

} // namespace

bool ZoDraxHelperUtil::Takes(const void* object)
{
    // Null is refused here, so the Release methods can read the kind from the object once this has
    // said yes.
    return object && !ZoEngineRoot::IsEditor();
}

// Entities

void ZoDraxHelperUtil::ReleaseZoEntityClass(ZoEntity* entity)
{
    HOOK_VOID(entity);
    // In the editor the limit is 0: the entity still passes through GiveBack and is destroyed, but
    // does not wait. Takes would skip the destruction there, so only null is checked. The limit is
    // read at each call, so a change of it counts from the next Release on.
    if (entity)
        mCachedEntityLst.GiveBack(*entity, &ZoEntity::Destroy, ZoEngineRoot::IsEditor() ? 0 : MAX_ENTITY_CALSS_CACHED);
}

void ZoDraxHelperUtil::ReleaseEntityCompClass(ZoEntityComponent* component)
{
    HOOK_VOID(component);
    // The index makes the list when a kind comes back for the first time. CompType is read before
    // OnDestroy runs, so the list is the right one even if clearing the component changes its
    // kind.
    if (Takes(component))
        mCachedDicEntityComp[component->CompType].GiveBack(*component, &ZoEntityComponent::OnDestroy);
}

// Models

engine::Ref<ZoModelData> ZoDraxHelperUtil::GetModelDataClass()
{
    HOOK();
    // There is a single class here, so the list can make a new object itself when none waits.
    return mCachedLstModelData.TakeOrMake<ZoModelData>();
}

void ZoDraxHelperUtil::ReleaseModelDataClass(ZoModelData* data)
{
    HOOK_VOID(data);
    if (Takes(data))
        mCachedLstModelData.GiveBack(*data, &ZoModelData::OnResetClass);
}

engine::Ref<ZoModelCompData> ZoDraxHelperUtil::GetModelCompDataClass(ZoMODEL_TYPE type)
{
    HOOK(type);
    // Take looks the kind up without adding it, so asking for a kind that was never given back
    // leaves the map as it is.
    const auto spare = Take<ZoModelCompData>(mCachedDicModelCompData, type);
    // The list knows only the base class. Which derived class belongs to the kind is decided by
    // the factory.
    return spare ? spare : ZoModelCompData::CreateModelCompData(type);
}

void ZoDraxHelperUtil::ReleaseModelCompDataClass(ZoModelCompData* data)
{
    HOOK_VOID(data);
    // ModelType must still be the kind for which the object was made, or a later Get would lend an
    // object of the wrong class.
    if (Takes(data))
        mCachedDicModelCompData[data->ModelType()].GiveBack(*data, &ZoModelCompData::OnResetClass);
}

engine::Ref<ZoModelImplement> ZoDraxHelperUtil::GetModelImplementClass(ZoMODEL_TYPE type)
{
    HOOK(type);
    // Data and implementations share the same enum but wait in separate maps, so one type can have
    // spares in both.
    const auto spare = Take<ZoModelImplement>(mCachedDicModelCompImplement, type);
    return spare ? spare : ZoModelImplement::CreateModelImplement(type);
}

void ZoDraxHelperUtil::ReleaseModelImplementClass(ZoModelImplement* part)
{
    HOOK_VOID(part);
    if (Takes(part))
        mCachedDicModelCompImplement[part->ModelType()].GiveBack(*part, &ZoModelImplement::OnResetClass);
}

// Material effects

engine::Ref<ZoMaterial> ZoDraxHelperUtil::GetMaterialClass(ZoMaterialType type)
{
    HOOK(type);
    const engine::Ref<ZoMaterial> used = Take<ZoMaterial>(mCachedDicMaterial, type);
    // The factory is asked only when no spare waits, so a null from it goes straight to the
    // caller.
    return used ? used : ZoMaterial::CreateMat(type);
}

void ZoDraxHelperUtil::ReleaseMaterialClass(ZoMaterial* material)
{
    HOOK_VOID(material);
    // A material that comes back is only reset. Its OnDestroy is left until Destroy empties the
    // lists.
    if (Takes(material))
        mCachedDicMaterial[material->MaterialType()].GiveBack(*material, &ZoMaterial::OnResetClass);
}

engine::Ref<ZoMaterialMan> ZoDraxHelperUtil::GetMaterialManClass()
{
    HOOK();
    return mCachedLstMaterialMan.TakeOrMake<ZoMaterialMan>();
}

void ZoDraxHelperUtil::ReleaseMaterialManClass(ZoMaterialMan* manager)
{
    HOOK_VOID(manager);
    if (Takes(manager))
        mCachedLstMaterialMan.GiveBack(*manager, &ZoMaterialMan::OnResetClass);
}

// Shakes

engine::Ref<ZoShakeAlgorithmNew> ZoDraxHelperUtil::GetShakeClass()
{
    HOOK();
    return mCachedLstShake.TakeOrMake<ZoShakeAlgorithmNew>();
}

void ZoDraxHelperUtil::ReleaseShakeClass(ZoShakeAlgorithmNew* shake)
{
    HOOK_VOID(shake);
    if (Takes(shake))
        mCachedLstShake.GiveBack(*shake, &ZoShakeAlgorithmNew::OnResetClass);
}

// Actions

engine::Ref<ZoActionData> ZoDraxHelperUtil::GetActionDataClass(ZoActionDataType type)
{
    HOOK(type);
    const auto spare = Take<ZoActionData>(mCachedDicActionData, type);
    return spare ? spare : ZoActionData::CreateActionData(type);
}

void ZoDraxHelperUtil::ReleaseActionDataClass(ZoActionData* data)
{
    HOOK_VOID(data);
    // The kind is a field of the object, so it has to stay unchanged while the data is lent out.
    if (Takes(data))
        mCachedDicActionData[data->ActionType].GiveBack(*data, &ZoActionData::OnResetClass);
}

engine::Ref<ZoActionBase> ZoDraxHelperUtil::GetActionBaseClass(ZoActionDataType type)
{
    HOOK(type);
    const auto spare = Take<ZoActionBase>(mCachedDicActionBase, type);
    return spare ? spare : ZoActionBase::CreateActionBase(type);
}

void ZoDraxHelperUtil::ReleaseActionBaseClass(ZoActionBase* element)
{
    HOOK_VOID(element);
    if (Takes(element))
        mCachedDicActionBase[element->ActionType].GiveBack(*element, &ZoActionBase::OnDestroy);
}

engine::Ref<ZoLogicActionBar> ZoDraxHelperUtil::GetActionBarClass()
{
    HOOK();
    // The list supplies only spares here, because a new bar is made with MakeComponent, as
    // entities and their components are.
    const auto spare = mCachedLstLogicBar.Take<ZoLogicActionBar>();
    return spare ? spare : MakeComponent<ZoLogicActionBar>();
}

void ZoDraxHelperUtil::ReleaseActionBarClass(ZoLogicActionBar* bar)
{
    HOOK_VOID(bar);
    // Bars share the limit of the entities. With its initial value of 100, a bar that comes back
    // while 100 wait is not kept.
    if (Takes(bar))
        mCachedLstLogicBar.GiveBack(*bar, &ZoLogicActionBar::OnDestroy, MAX_ENTITY_CALSS_CACHED);
}

engine::Ref<ZoLogicActionBarMan> ZoDraxHelperUtil::GetLogicBarManClass()
{
    HOOK();
    return mCachedLstLogicBarMan.TakeOrMake<ZoLogicActionBarMan>();
}

void ZoDraxHelperUtil::ReleaseLogicBarManClass(ZoLogicActionBarMan* player)
{
    HOOK_VOID(player);
    if (Takes(player))
        mCachedLstLogicBarMan.GiveBack(*player, &ZoLogicActionBarMan::OnResetClass);
}

// Attacks

engine::Ref<ZoAttackActionData> ZoDraxHelperUtil::GetAttackDataClass()
{
    HOOK();
    return mCachedLstAttackData.TakeOrMake<ZoAttackActionData>();
}

void ZoDraxHelperUtil::ReleaseAttackDataClass(ZoAttackActionData* data)
{
    HOOK_VOID(data);
    // Only null is turned away. The component data below goes through Takes instead and is
    // therefore not collected in the editor.
    if (data)
        mCachedLstAttackData.GiveBack(*data, &ZoAttackActionData::OnResetClass, MAX_ENTITY_CALSS_CACHED);
}

engine::Ref<ZoAttackActionComponentData> ZoDraxHelperUtil::GetAttackCompDataClass(ZoAttackActionType type)
{
    HOOK(type);
    const auto spare = Take<ZoAttackActionComponentData>(mCachedDicAttackCompData, type);
    return spare ? spare : ZoAttackActionComponentData::CreateAttackActionData(type);
}

void ZoDraxHelperUtil::ReleaseAttackCompDataClass(ZoAttackActionComponentData* data)
{
    HOOK_VOID(data);
    if (Takes(data))
        mCachedDicAttackCompData[data->AttackType].GiveBack(*data, &ZoAttackActionComponentData::OnResetClass);
}

// All of them

void ZoDraxHelperUtil::Destroy()
{
    HOOK_VOID();
    mCachedLstShake.Clear();
    mCachedLstMaterialMan.Clear();
    // The map is moved out before the walk, so a material that is given back from within OnDestroy
    // goes into the fresh map and cannot disturb this loop. Taking the materials one by one lets
    // each be destroyed before its reference is dropped, which the other lists do not need.
    for (auto& [type, list] : std::exchange(mCachedDicMaterial, {}))
        while (const engine::Ref<ZoMaterial> material = list.Take<ZoMaterial>())
            material->OnDestroy();
    ClearFreeLists(mCachedDicActionBase);
    ClearFreeLists(mCachedDicActionData);
    mCachedLstLogicBar.Clear();
    mCachedLstLogicBarMan.Clear();
    ClearFreeLists(mCachedDicEntityComp);
    mCachedLstModelData.Clear();
    ClearFreeLists(mCachedDicModelCompData);
    ClearFreeLists(mCachedDicModelCompImplement);
    mCachedLstAttackData.Clear();
    ClearFreeLists(mCachedDicAttackCompData);
    mCachedEntityLst.Clear();
}

void ZoDraxHelperUtil::PrintCount()
{
    HOOK_VOID();
    ZoLogMan::LogError({"EntityCount: ", mCachedEntityLst.Count()});
    PrintFreeLists("entitycompimp data ", mCachedDicEntityComp);
    ZoLogMan::LogError({"AttdataCount: ", mCachedLstAttackData.Count()});
    PrintFreeLists("attcomp data ", mCachedDicAttackCompData);
    ZoLogMan::LogError({"modeldataCount: ", mCachedLstModelData.Count()});
    PrintFreeLists("modelcompimp data ", mCachedDicModelCompImplement);
    ZoLogMan::LogError({"logicbarCount: ", mCachedLstLogicBar.Count()});
    // This is the number of waiting ZoMaterialMan objects. The materials themselves wait in a map
    // of their own.
    ZoLogMan::LogError({"materialCount: ", mCachedLstMaterialMan.Count()});
}
