#pragma once

#include "entity/pool/visited.h"
#include "entity/zoentity.h"

/// One place in the pool of a path. Its entity stays in it while somebody uses it.
class ZoCachedEntity : public engine::Counted, public Recyclable, public Visited
{
public:
    bool InUse = false;
    /// Marked: it goes before the others.
    bool IsHighPriorityRelease = false;

    ZoEntity* Entity() const { return mEntity; }
    template <class T>
    T* GetEntity() const
    {
        return dynamic_cast<T*>(Entity());
    }
    template <class T>
    void SetEntity(T* object)
    {
        mEntity = dynamic_cast<ZoEntity*>(object);
    }
    template <class T>
    T* CreateEntity(const ZoEntityParam& param)
    {
        SetEntity(ZoDraxHelperUtil::GetZoEntityClass<T>().Get());
        SetUpEntity(param);
        return GetEntity<T>();
    }

    bool IsEntityID(std::uint32_t id) const;
    /// -1 without an entity.
    std::int64_t GetEntityGUID() const;

    bool CanReuse(const ZoEntityParam& param) const;
    void PrepareToReuse(const ZoEntityParam& param);
    bool LoadEntity();
    bool HasTriedToLoadEntity() const;
    bool NeedLoadImmediately() const;

    /// Parks the entity, when it is this one and in use.
    bool ReleaseEntity(ZoEntity* entity, engine::Transform* parent);
    bool ReleaseEntity(std::int64_t guid, engine::Transform* parent);
    /// Destroys the entity. Its object is used again only when nobody was using it.
    void ReleaseEntity();

    /// Given back, and done with its reset.
    bool IsIdle() const { return !InUse && !mIsParking; }
    /// Nobody could use its entity: the load failed, the node went with its scene or its parent, or its owner gave
    /// it another model than its path names.
    bool IsSpoilt() const;
    bool IsGameStay() const;
    bool CanRelease() const;
    bool CanReleaseOnLeaveScene() const;
    static bool CanReleaseOnLeaveScene(ASSET_STAY_TYPE stayType);

    void Update(float deltaTime);
    void LateUpdate();

private:
    void SetUpEntity(const ZoEntityParam& param);

    engine::Ref<ZoEntity> mEntity;
    bool mIsParking = false;
};
