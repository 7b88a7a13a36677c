/*
 * Lets the name bone trail behind its proper place relative to the centroid bone. SetParent makes
 * the object ready for a new Begin, which notes the offset between the two bones and the name
 * bone's first local position. TickMove then closes a part of the gap at each call, and PutBack
 * restores the first position.
 */
#include "entity/components/zotransformmove.h"

#include "entity/zoactorentity.h"
#include "foundation/nodes/transformextensions.h"
#include "model/zoentitymodel.h"
#include "model/zomodelbonedef.h"
#include "script/hook.h"

using engine::vec3;

namespace
{

vec3 SizeOfNamed(const ZoEntity* entity)
{
    // A size of 1 leaves the offset unchanged when there is no entity to ask.
    return entity && entity->Transform() ? entity->Transform()->Scale() : vec3(1);
}

} // namespace

void ZoTransformMove::SetParent(ZoEntityModel* model)
{
    HOOK_VOID(this, model);
    Parent = model;
    mTargetEntity = model ? model->ActorEntity() : nullptr;
    mMoveType = TRANSFORM_MOVE_TYPE::NOT_INIT;
}

bool ZoTransformMove::IsInited() const
{
    HOOK(this);
    return mMoveType != TRANSFORM_MOVE_TYPE::NOT_INIT;
}

bool ZoTransformMove::Begin()
{
    HOOK(this);
    if (IsInited() || !Parent)
        return true;
    mMoveTrans = Parent->GetSkeletonTransform(ZoModelBoneDef::NAME);
    mSpinTrans = Parent->GetSkeletonTransform(ZoModelBoneDef::CENTROID);
    const vec3 size = SizeOfNamed(mTargetEntity);
    // mMoveType stays NOT_INIT here, so a later call can try again.
    if (!mMoveTrans || !mSpinTrans || glm::any(glm::equal(size, vec3(0))))
        return false;
    const vec3 offset = mMoveTrans->Position() - mSpinTrans->Position();
    const engine::Transform* const body = mTargetEntity ? mTargetEntity->Transform() : nullptr;
    mNameVec = body ? body->DirectionToLocal(offset) : offset;
    mMoveType = TRANSFORM_MOVE_TYPE::MOVE;
    CurPos = mFirstPos = mMoveTrans->LocalPosition();
    return true;
}

void ZoTransformMove::PutBack()
{
    HOOK_VOID(this);
    if (IsInited() && mMoveTrans)
        mMoveTrans->LocalPosition(mFirstPos);
}

void ZoTransformMove::TickMove()
{
    HOOK_VOID(this);
    constexpr float SHARE_A_TICK = 0.06f;
    if (mMoveType != TRANSFORM_MOVE_TYPE::MOVE || !mMoveTrans || !mSpinTrans || !mTargetEntity)
        return;
    const vec3 position = mMoveTrans->Position();
    // The noted offset is brought to the entity's present size and rotation, so the name keeps its
    // place when the entity turns or grows.
    const vec3 offset = mTargetEntity->Rotation() * (mNameVec * SizeOfNamed(mTargetEntity));
    const vec3 way = mSpinTrans->Position() + offset - position;
    if (glm::length(way) < OFFSET_HEIGHT)
        return;
    // From 1 unit away the first call moves it 0.06, the next 0.0564 if the body stands still. The
    // steps shrink until the gap is below OFFSET_HEIGHT.
    CurPos = position + way * SHARE_A_TICK;
    // A NaN must not reach the bone, since the next tick starts from the bone's position and would
    // never get rid of it.
    if (!IsNaNVector(CurPos))
        TransformExtensions::SetPosition(*mMoveTrans, CurPos);
}

void ZoTransformMove::Reset()
{
    HOOK_VOID(this);
    SetParent(nullptr);
    mMoveTrans = mSpinTrans = nullptr;
}

bool ZoTransformMove::IsNaNVector(const vec3& v)
{
    HOOK(v);
    return glm::any(glm::isnan(v));
}
