#pragma once

#include "entity/entitytypes.h"
#include "entity/freelist.h"
#include "entity/zobasecomponent.h"

#include <map>

class ZoActionBase;
class ZoActionData;
class ZoAttackActionComponentData;
class ZoAttackActionData;
class ZoEntity;
class ZoEntityComponent;
class ZoLogicActionBar;
class ZoLogicActionBarMan;
class ZoMaterial;
class ZoMaterialMan;
class ZoModelCompData;
class ZoModelData;
class ZoModelImplement;
class ZoShakeAlgorithmNew;
enum class ZoActionDataType;
enum class ZoAttackActionType;
enum class ZoMaterialType;

/// Keeps the small objects that a character is made of for their next use. Each Get gives a used object that was reset,
/// or a new one. Each Release takes one back; it ignores null and objects that were given back already. In the editor a
/// Release does nothing, unless it says otherwise.
class ZoDraxHelperUtil
{
public:
    /// How many entities, actions and attacks wait at most.
    static inline int MAX_ENTITY_CALSS_CACHED = 100;

    /// An entity of exactly this class, with a new id.
    template <class T>
    static engine::Ref<T> GetZoEntityClass()
    {
        engine::Ref<T> entity = mCachedEntityLst.TakeExactly<T>();
        if (!entity)
            entity = MakeComponent<T>();
        entity->InitClass();
        return entity;
    }
    /// Destroys the entity and keeps its object. In the editor it is only destroyed.
    static void ReleaseZoEntityClass(ZoEntity* entity);

    template <class T>
    static engine::Ref<T> GetEntityCompClass(ENTITY_COMP_TYPE type)
    {
        engine::Ref<T> component = Take<T>(mCachedDicEntityComp, type);
        if (!component)
            component = MakeComponent<T>();
        component->InitComp();
        return component;
    }
    static void ReleaseEntityCompClass(ZoEntityComponent* component);

    static engine::Ref<ZoShakeAlgorithmNew> GetShakeClass();
    static void ReleaseShakeClass(ZoShakeAlgorithmNew* shake);

    // Material effects. For a kind without a class the answer is null.
    static engine::Ref<ZoMaterial> GetMaterialClass(ZoMaterialType type);
    static void ReleaseMaterialClass(ZoMaterial* material);
    static engine::Ref<ZoMaterialMan> GetMaterialManClass();
    static void ReleaseMaterialManClass(ZoMaterialMan* manager);

    // Models. For a kind without a class the answer is null.
    static engine::Ref<ZoModelData> GetModelDataClass();
    static void ReleaseModelDataClass(ZoModelData* data);
    static engine::Ref<ZoModelCompData> GetModelCompDataClass(ZoMODEL_TYPE type);
    static void ReleaseModelCompDataClass(ZoModelCompData* data);
    static engine::Ref<ZoModelImplement> GetModelImplementClass(ZoMODEL_TYPE type);
    static void ReleaseModelImplementClass(ZoModelImplement* part);

    // Actions
    static engine::Ref<ZoActionBase> GetActionBaseClass(ZoActionDataType type);
    static void ReleaseActionBaseClass(ZoActionBase* element);
    static engine::Ref<ZoActionData> GetActionDataClass(ZoActionDataType type);
    static void ReleaseActionDataClass(ZoActionData* data);
    static engine::Ref<ZoLogicActionBar> GetActionBarClass();
    static void ReleaseActionBarClass(ZoLogicActionBar* bar);
    static engine::Ref<ZoLogicActionBarMan> GetLogicBarManClass();
    static void ReleaseLogicBarManClass(ZoLogicActionBarMan* player);

    // Attacks. For a kind without a class the answer is null.
    static engine::Ref<ZoAttackActionData> GetAttackDataClass();
    /// Takes it back in the editor too.
    static void ReleaseAttackDataClass(ZoAttackActionData* data);
    static engine::Ref<ZoAttackActionComponentData> GetAttackCompDataClass(ZoAttackActionType type);
    static void ReleaseAttackCompDataClass(ZoAttackActionComponentData* data);

    /// Empties all lists. They can be used again afterwards.
    static void Destroy();
    /// Writes into the log (as errors) how many objects of each kind wait.
    static void PrintCount();

private:
    template <class Kind>
    using FreeLists = std::map<Kind, FreeList>;

    template <class T, class Kind>
    static engine::Ref<T> Take(FreeLists<Kind>& lists, Kind kind)
    {
        const auto list = lists.find(kind);
        return list == lists.end() ? nullptr : list->second.template Take<T>();
    }
    /// Whether an object is taken back at all.
    static bool Takes(const void* object);

    static inline FreeList mCachedEntityLst;
    static inline FreeLists<ENTITY_COMP_TYPE> mCachedDicEntityComp;
    static inline FreeList mCachedLstShake;
    static inline FreeLists<ZoMaterialType> mCachedDicMaterial;
    static inline FreeList mCachedLstMaterialMan;
    static inline FreeList mCachedLstModelData;
    static inline FreeLists<ZoMODEL_TYPE> mCachedDicModelCompData;
    static inline FreeLists<ZoMODEL_TYPE> mCachedDicModelCompImplement;
    static inline FreeLists<ZoActionDataType> mCachedDicActionBase;
    static inline FreeLists<ZoActionDataType> mCachedDicActionData;
    static inline FreeList mCachedLstLogicBar;
    static inline FreeList mCachedLstLogicBarMan;
    static inline FreeList mCachedLstAttackData;
    static inline FreeLists<ZoAttackActionType> mCachedDicAttackCompData;
};
