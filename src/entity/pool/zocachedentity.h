#pragma once

#include "entity/pool/visited.h"
#include "entity/zoentity.h"

/// One entry in the pool of a path. Its entity stays here while somebody uses it.
class ZoCachedEntity : public engine::Counted, public Recyclable, public Visited
{
public:
    bool InUse = false;
    /// Marked: it is dropped before the others.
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
    /// The id of the entity; -1 without one.
    std::int64_t GetEntityGUID() const;

    bool CanReuse(const ZoEntityParam& param) const;
    void PrepareToReuse(const ZoEntityParam& param);
    bool LoadEntity();
    bool HasTriedToLoadEntity() const;
    bool NeedLoadImmediately() const;

    /// Parks the entity. False unless it is this one and in use.
    bool ReleaseEntity(ZoEntity* entity, engine::Transform* parent);
    bool ReleaseEntity(std::int64_t guid, engine::Transform* parent);
    /// Destroys the entity. Its object is kept for another entity only if nobody was using it.
    void ReleaseEntity();

    /// It was given back, and its reset is over.
    bool IsIdle() const { return !InUse && !mIsParking; }
    /// Whether the entity is of no use for this path any more: its load failed, its node was destroyed, or its owner
    /// gave it another path or a model of another path.
    bool IsSpoilt(const std::string& path) const;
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
