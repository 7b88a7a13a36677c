#pragma once

#include "engine/core/transform.h"
#include "entity/recyclable.h"

class ZoEntity;
class ZoEntityModel;

enum class TRANSFORM_MOVE_TYPE
{
    NOT_INIT = 0,
    INIT = 1,
    MOVE = 2,
    FINISHED = 3 // never reached
};

/// Eases the bone "NAME", which carries the name above a head, after the root bone, so that it doesn't bob with it.
class ZoTransformMove : public engine::Counted, public Recyclable
{
public:
    /// This near to its place it is left alone.
    static constexpr float OFFSET_HEIGHT = 0.1f;

    ZoEntityModel* Parent = nullptr; // which owns it
    engine::vec3 CurPos{0};

    void SetParent(ZoEntityModel* model);
    bool IsInited() const;
    /// Notes where the name belongs, once. False when one of the two bones is missing.
    bool Begin();
    void TickMove();
    /// To where it stood at first.
    void PutBack();
    void Reset();
    static bool IsNaNVector(const engine::vec3& v);

private:
    TRANSFORM_MOVE_TYPE mMoveType = TRANSFORM_MOVE_TYPE::NOT_INIT;
    ZoEntity* mTargetEntity = nullptr; // the model's owner
    engine::Ref<engine::Transform> mMoveTrans, mSpinTrans;
    engine::vec3 mNameVec{0}; // from the root bone, in the entity's axes
    engine::vec3 mFirstPos{0};
};
