#pragma once

#include "entity/zoentity.h"
#include "world/geometry/aabb.h"
#include "world/navigation/idetoursender.h"

#include <limits>

class ZoDebugAABB;
class ZoRayTrace;

/// An entity with a skeleton: a character, a weapon, an animal. A path that ends in ".mod.bytes" is assembled by a
/// model component, any other is a plain node tree. What needs a model does nothing without one, and answers false or
/// none.
class ZoActorEntity : public ZoEntity, public IDetourSender
{
public:
    ZoActorEntity();
    ~ZoActorEntity() override;

    /// It may be among those that cast a shadow.
    bool HasShadow = false;
    float HighLightIntensity = 1;

    // Its life: zoactorentity.cpp
    void InitClass() override;
    bool Load() override;
    void Reset(engine::Transform* parent) override;
    void OnDestroy() override;
    /// Goes by the engine's scaled frame time, whatever it is given.
    void Update(float deltaTime) override;
    bool IsActiveInHierarchyAndVisible() const;
    int GetMotionAilityFlags() override;

    /// By which casters are ranked in this frame.
    float SqrDistForShadow() const { return mSqrDistForShadow; }

    // Its box, for picking: actor/bounds.cpp
    void UpdateModelAABB();
    /// Gives the box a square footprint and stands it on the origin.
    void SetAABB();
    /// Good until the next call.
    AABB& GetAABBInWorld();
    bool IntersectRay(const ZoRayTrace& traceInfo, float& hitDist);
    void UpdateDebugAABB();
    void DebugShowAABBBox(bool showLine);
    void ReleaseDebugAABB();

private:
    friend class ZoActorEntityPool;

    static constexpr float NO_CASTER = std::numeric_limits<float>::max();

    void UpdateShadow();

    AABB mAABB, mAABBInWorld;
    engine::Ref<ZoDebugAABB> mDebugAABB;

    int mMotionAilityFlags = 0;
    float mSqrDistForShadow = NO_CASTER;
    bool mIsCountedAsRagdoll = false; // by its pool, for this use
};
