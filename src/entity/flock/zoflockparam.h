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

/// One entry of the list of things that a flock's animals do. Zones and speeds are named by their places in the flock's
/// lists, not by their ids.
class ZoFlockParamBase : public engine::Counted
{
public:
    ENUM_FLOCK_STATE_TYPE paramType = ENUM_FLOCK_STATE_TYPE::NONE;
    std::string actionName;

    engine::Ref<ZoFlockParamBase> Clone() const;
    /// Without the type, which the reader needed to choose the class.
    bool EditLoadBytes(ZoBinaryFile* file);
    /// With the type.
    bool EditSaveBytes(ZoBinaryFile* file);
    virtual void Describe(engine::Fields& f);

protected:
    virtual engine::Ref<ZoFlockParamBase> Copy() const { return engine::Make<ZoFlockParamBase>(*this); }
};

/// Gives a class its type and its copies.
template <class Kind, ENUM_FLOCK_STATE_TYPE TYPE, class Base = ZoFlockParamBase>
class ZoFlockParamKind : public Base
{
protected:
    ZoFlockParamKind() { this->paramType = TYPE; }
    engine::Ref<ZoFlockParamBase> Copy() const override { return engine::Make<Kind>(static_cast<const Kind&>(*this)); }
};

/// To some place of the animal's own zone.
class ZoFlockParamRandomPatrol : public ZoFlockParamKind<ZoFlockParamRandomPatrol, ENUM_FLOCK_STATE_TYPE::RANDOM_PATROL>
{
public:
    std::int32_t speedConfigID = 0;

    void Describe(engine::Fields& f) override;
};

/// To one place of each group in turn.
class ZoFlockParamMoveToPos : public ZoFlockParamKind<ZoFlockParamMoveToPos, ENUM_FLOCK_STATE_TYPE::MOVE_TO_POS>
{
public:
    std::vector<std::vector<engine::vec3>> pathPos;
    std::vector<std::int32_t> lstSpeed; // one for each group
    std::int32_t defaultSpeed = 0;

    void SetGroupNum(int groupNum);
    void SetGroupPosNum(int groupIndex, int posNum);
    void Describe(engine::Fields& f) override;
};

/// The same, and then into another zone.
class ZoFlockParamMoveToZone
    : public ZoFlockParamKind<ZoFlockParamMoveToZone, ENUM_FLOCK_STATE_TYPE::MOVE_TO_ZONE, ZoFlockParamMoveToPos>
{
public:
    std::int32_t destZoneID = 0;

    void Describe(engine::Fields& f) override;
};

/// Stands, and plays one of the animations, or without any its action.
class ZoFlockParamPlayAnim : public ZoFlockParamKind<ZoFlockParamPlayAnim, ENUM_FLOCK_STATE_TYPE::PLAY_ANIM>
{
public:
    float time = 0; // seconds
    std::vector<std::string> animNames;

    void SetAnimNum(int num);
    void Describe(engine::Fields& f) override;
};

/// Is back where it was born.
class ZoFlockParamReborn : public ZoFlockParamKind<ZoFlockParamReborn, ENUM_FLOCK_STATE_TYPE::REBORN>
{
};

/// Keeps its place beside the flock's master.
class ZoFlockParamBindMaster : public ZoFlockParamKind<ZoFlockParamBindMaster, ENUM_FLOCK_STATE_TYPE::BIND_MASTER>
{
public:
    float bornRadius = 1;
    std::int32_t bornCount = 1;
    float runSpeed = 1;
    std::string idleAnimName, runAimName, dieAimName;

    void Describe(engine::Fields& f) override;
};
