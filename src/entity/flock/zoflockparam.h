#pragma once

#include "engine/core/counted.h"
#include "engine/core/fields.h"

class ZoBinaryFile;

enum class ENUM_FLOCK_STATE_TYPE
{
    NONE = -1,
    RANDOM_PATROL = 0,
    MOVE_TO_POS = 1,
    PLAY_ANIM = 2,
    REBORN = 3,
    MOVE_TO_ZONE = 4,
    BIND_MASTER = 5
};

/// One of the things that the animals of a flock do, one after the other. Zones and speeds are given by their index in
/// the lists of the flock, not by their id.
class ZoFlockParamBase : public engine::Counted
{
public:
    ENUM_FLOCK_STATE_TYPE paramType = ENUM_FLOCK_STATE_TYPE::NONE;
    std::string actionName;

    engine::Ref<ZoFlockParamBase> Clone() const;
    /// Reads the entry, but not its type, which the reader has read already to choose the class.
    bool EditLoadBytes(ZoBinaryFile* file);
    /// Writes the type and the entry.
    bool EditSaveBytes(ZoBinaryFile* file);
    virtual void Describe(engine::Fields& f);

protected:
    virtual engine::Ref<ZoFlockParamBase> Copy() const { return engine::Make<ZoFlockParamBase>(*this); }
};

/// The base of each type of entry: it gives the class its type and lets it make copies.
template <class Kind, ENUM_FLOCK_STATE_TYPE TYPE, class Base = ZoFlockParamBase>
class ZoFlockParamKind : public Base
{
protected:
    ZoFlockParamKind() { this->paramType = TYPE; }
    engine::Ref<ZoFlockParamBase> Copy() const override { return engine::Make<Kind>(static_cast<const Kind&>(*this)); }
};

/// The animal goes to a random place in its own zone.
class ZoFlockParamRandomPatrol : public ZoFlockParamKind<ZoFlockParamRandomPatrol, ENUM_FLOCK_STATE_TYPE::RANDOM_PATROL>
{
public:
    std::int32_t speedConfigID = 0;

    void Describe(engine::Fields& f) override;
};

/// The animal goes along groups of positions: to one of the first group, then to one of the second, and so on.
class ZoFlockParamMoveToPos : public ZoFlockParamKind<ZoFlockParamMoveToPos, ENUM_FLOCK_STATE_TYPE::MOVE_TO_POS>
{
public:
    std::vector<std::vector<engine::vec3>> pathPos;
    std::vector<std::int32_t> lstSpeed; // one speed for each group
    std::int32_t defaultSpeed = 0;

    void SetGroupNum(int groupNum);
    void SetGroupPosNum(int groupIndex, int posNum);
    void Describe(engine::Fields& f) override;
};

/// Like MoveToPos, and then the animal goes into another zone.
class ZoFlockParamMoveToZone
    : public ZoFlockParamKind<ZoFlockParamMoveToZone, ENUM_FLOCK_STATE_TYPE::MOVE_TO_ZONE, ZoFlockParamMoveToPos>
{
public:
    std::int32_t destZoneID = 0;

    void Describe(engine::Fields& f) override;
};

/// The animal stands still and plays one of the animations, or `actionName` when there are none.
class ZoFlockParamPlayAnim : public ZoFlockParamKind<ZoFlockParamPlayAnim, ENUM_FLOCK_STATE_TYPE::PLAY_ANIM>
{
public:
    float time = 0; // seconds
    std::vector<std::string> animNames;

    void SetAnimNum(int num);
    void Describe(engine::Fields& f) override;
};

/// The animal appears again where it was born.
class ZoFlockParamReborn : public ZoFlockParamKind<ZoFlockParamReborn, ENUM_FLOCK_STATE_TYPE::REBORN>
{
};

/// The animal stays at its place beside the master of the flock.
class ZoFlockParamBindMaster : public ZoFlockParamKind<ZoFlockParamBindMaster, ENUM_FLOCK_STATE_TYPE::BIND_MASTER>
{
public:
    float bornRadius = 1;
    std::int32_t bornCount = 1;
    float runSpeed = 1;
    std::string idleAnimName, runAimName, dieAimName;

    void Describe(engine::Fields& f) override;
};
