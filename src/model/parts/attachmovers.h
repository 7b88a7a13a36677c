#pragma once

#include "engine/core/math.h"

class ZoEntity;
class ZoModelAttachImplement;

/// Keeps an attachment at the position of a bone, but does not turn it with the bone.
class ZoFloatMove
{
public:
    explicit ZoFloatMove(ZoModelAttachImplement* parent = nullptr) : Parent(parent) {}

    ZoModelAttachImplement* Parent;
    bool InUse = false;

    void Begin(ZoEntity* target);
    void Reset();
    void TickFloatFollow(float seconds);
};

enum class SURROUNDSTATE
{
    IDLE = 0,
    CHASE = 1,
    TRICK1 = 2, // rising
    TRICK2 = 3, // falling
    TRICK3 = 4,
    TRICK4 = 5,
    TRICK5 = 6,
    TRICK6 = 7
};

/// Lets an attachment circle its owner: in one turn it rises, in the next it falls.
class ZoTrickSurroundMove
{
public:
    // Times within the cycle, in milliseconds.
    static constexpr float BEGIN_STATE_CNT = 5442;
    static constexpr float CLOCKWISE_CNT = 3141.594f;
    static constexpr float DOUBLE_CLOCKWISE_CNT = 6283.188f;
    /// How many metres it rises or falls in a millisecond.
    static constexpr float ONE_TICK_TIME = 0.00034f;
    static inline const engine::vec3 ROTATE_VECTOR{-0.5f, 0, -0.5f};

    explicit ZoTrickSurroundMove(ZoModelAttachImplement* parent = nullptr) : Parent(parent) {}

    ZoModelAttachImplement* Parent;
    ZoEntity* TargetEntity = nullptr;
    bool InUse = false;
    SURROUNDSTATE CurState = SURROUNDSTATE::TRICK1;
    float StateCnt = 0;

    void Begin(ZoEntity* target);
    void Reset();
    void TickSurroundFollow(float seconds);

private:
    void Advance(float seconds);
};
