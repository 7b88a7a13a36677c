#pragma once

#include "action/data/zoactiondata.h"
#include "engine/core/math.h"
#include "entity/entitytypes.h"

/// The base of both kinds of effect records.
class ActionEffectData : public ZoActionData
{
public:
    std::string EffectName; // an asset path

    bool PreLoadData(LOAD_ASYNC loadType) override;

protected:
    using ZoActionData::ZoActionData;
};

/// Plays an effect at a bind point of the character.
class ZoActionRoleEffectData
    : public ActionDataKind<ZoActionRoleEffectData, ZoActionDataType::ActorEffect, ActionEffectData>
{
public:
    std::string BindPoint = "default"; // "default" and "" are the model itself
    std::string BindAttachHangerName = "default";
    bool DestroyByAction = true; // the effect ends with the action; otherwise it ends by itself
    bool AttachToActor = true;   // the effect moves with the bind point; otherwise it only starts there
    bool FollowScale = true;
    engine::vec3 LocalPosition{0};
    engine::quat LocalRotation = engine::IDENTITY;
    engine::vec3 LocalScale{1};
    std::string SubRelativeAttacher;
    bool CanPlayWithInactive = false; // it plays also on a hidden character

    /// The part of the model from whose surface particles come.
    ZoMODEL_TYPE RelativeModelTypeEnum() const { return mRelativeModelType; }

    // For the editor's property lists.
    std::string RelativeModelType() const;
    bool RelativeModelType(std::string_view name);
    engine::vec3 LocalRotationEuler() const;
    void LocalRotationEuler(const engine::vec3& degrees);

    void Describe(engine::Fields& f) override;

private:
    ZoMODEL_TYPE mRelativeModelType = ZoMODEL_TYPE::NONE;
};

/// Plays an effect that is free in the world, near the character.
class ZoActionSceneEffectData
    : public ActionDataKind<ZoActionSceneEffectData, ZoActionDataType::SceneEffect, ActionEffectData>
{
public:
    engine::vec3 Offset{0};
    engine::vec3 Rot{0};                         // degrees
    bool OffsetFollow = true, RotFollow = false; // whether Offset and Rot turn with the character
    bool SetToGround = false;
    bool UsingBeginCastPos = false; // the effect plays where the character stood when the action started

    void Describe(engine::Fields& f) override;
};
