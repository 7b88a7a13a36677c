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

/// Moves the name above a head softly. The bone "NAME" carries it and would bob with the body; this lets it follow
/// slowly.
class ZoTransformMove : public engine::Counted, public Recyclable
{
public:
    /// A name that is this near to its place is not moved.
    static constexpr float OFFSET_HEIGHT = 0.1f;

    ZoEntityModel* Parent = nullptr; // the model that owns this
    engine::vec3 CurPos{0};

    void SetParent(ZoEntityModel* model);
    bool IsInited() const;
    /// Notes where the name belongs, at the first call. False when a bone for it is missing, or the actor has
    /// no size yet.
    bool Begin();
    void TickMove();
    /// Puts the bone back to where it stood at first.
    void PutBack();
    void Reset();
    static bool IsNaNVector(const engine::vec3& v);

private:
    TRANSFORM_MOVE_TYPE mMoveType = TRANSFORM_MOVE_TYPE::NOT_INIT;
    ZoEntity* mTargetEntity = nullptr; // the entity of the model
    engine::Ref<engine::Transform> mMoveTrans, mSpinTrans;
    engine::vec3 mNameVec{0}; // from the root bone to the name, as seen from the entity
    engine::vec3 mFirstPos{0};
};
