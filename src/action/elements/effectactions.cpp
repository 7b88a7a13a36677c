/*
 * Starts visual effects for an action and ends them with it, either at a bind point of the actor
 * or at a spot in the world. Prepare builds mEffectParam from the request, BeginAction and its
 * helpers add the placement, and the actor or the scene then starts the effect. The id that comes
 * back is stored as the effect mask and is what the stop needs to find the effect again. Prepare
 * replaces the whole parameter, so it has to run before anything else is filled in.
 */
#include "action/elements/effectactions.h"

#include "action/data/effectrecords.h"
#include "action/zologicactionbar.h"
#include "effects/zoeffect.h"
#include "entity/zoactorentity.h"
#include "frame/zoengineroot.h"
#include "resources/zoresourceman.h"
#include "scene/zoscene.h"
#include "script/hook.h"
#include "script/hotfix.h"

namespace
{

const bool enteredEffectAction = script::HotFix::EnterSharedOverrides(typeid(EffectAction));

} // namespace

bool EffectAction::HasMissing()
{
    HOOK_OVER(ZoActionBase::HasMissing(), this);
    const auto data = engine::Cast<ActionEffectData>(ActionData);
    const ZoResourceMan* const resources = ZoEngineRoot::ResMgr();
    // An absent resource manager counts as a missing effect, too.
    return !data || data->EffectName.empty() || !resources || !resources->GetObjectInResources(data->EffectName);
}

bool EffectAction::IsWanted() const
{
    // A request with showeffect off wins over everything. CanPlayIgnoreAll lifts just the NO_PLAY
    // level. The null checks also cover Prepare, which reads the bar and the record without
    // checking.
    return ActionBar && ActionData && ActionBar->Param().showeffect &&
           (ActionData->CanPlayIgnoreAll || ActionBar->Param().effectlv != EffectLV::NO_PLAY);
}

void EffectAction::Prepare(const std::string& effectName, const ZoActorEntity& actor)
{
    mEffectParam =
        ZoEffectParam(effectName, ActionData->CanPlayIgnoreAll ? EffectLV::NORMAL : ActionBar->Param().effectlv);
    mEffectParam.StayType = actor.StayType;
}

void EffectAction::StartInScene()
{
    ZoEffectParam started = mEffectParam; // a stop in the middle of the start resets the other one
    // The id has to be in the parameter before it is moved back, since End takes an id of 0 for an
    // effect that never started.
    started.SetEffectMask(ZoScene::AddSceneEffectReturnID(started));
    mEffectParam = std::move(started);
}

// At a bind point

bool ZoRoleEffectAction::CanPlay()
{
    HOOK_OVER(ZoActionBase::CanPlay(), this);
    const ZoActorEntity* const actor = LoadedActor();
    const auto* const data = GetData<ZoActionRoleEffectData>();
    // A hidden actor starts no effect unless the record allows it.
    return actor && data && IsWanted() && (data->CanPlayWithInactive || actor->Visible());
}

bool ZoRoleEffectAction::BeginAction()
{
    HOOK_OVER(ZoActionBase::BeginAction(), this);
    if (!ZoActionBase::BeginAction())
        return false;
    ZoActorEntity* const actor = ActorEntity();
    if (const auto* data = GetData<ZoActionRoleEffectData>(); data && actor)
    {
        Prepare(data->EffectName, *actor);
        mEffectParam.FollowScale = data->FollowScale;
        // Such an effect may outlive the action, and End will not remove it. It therefore carries
        // its actor's GUID and the state for destroying itself.
        if (!data->DestroyByAction)
        {
            mEffectParam.EntityGUID = actor->GUID();
            mEffectParam.PlayState = EFFECT_PLAY_STATE::TO_BE_SET_AUTODESTROY;
        }
        if (data->AttachToActor)
            Attach(*data, *actor);
        else
            Place(*data, *actor);
    }
    // Starting is the whole work of this element. OnStop does not ask for Enable, so the effect is
    // still ended properly.
    Enable = false;
    return true;
}

void ZoRoleEffectAction::Attach(const ZoActionRoleEffectData& data, ZoActorEntity& actor)
{
    mEffectParam.LocalPosition = data.LocalPosition;
    mEffectParam.LocalRotation = data.LocalRotation;
    mEffectParam.Scale = data.LocalScale;
    mEffectParam.RelativeModelType = data.RelativeModelTypeEnum();
    mEffectParam.SubRelativeAttacher = data.SubRelativeAttacher;
    // The bind point is handed on just when no relative model type is set; otherwise that type
    // decides and the name stays empty.
    mEffectParam.BindPoint = data.RelativeModelTypeEnum() == ZoMODEL_TYPE::NONE ? data.BindPoint.c_str() : "";
    mEffectParam.AttachHangerName = data.BindAttachHangerName;
    mEffectParam.SetEffectMask(actor.AddEffect(mEffectParam));
}

void ZoRoleEffectAction::Place(const ZoActionRoleEffectData& data, ZoActorEntity& actor)
{
    const engine::Transform* const point = actor.GetBindPoint(data.BindPoint, data.BindAttachHangerName, false);
    const engine::quat rotation = point ? point->Rotation() : actor.Rotation();
    // The offset turns with the point but is not scaled. With the point at (2, 0, 0), turned by 90
    // degrees about y, an offset of (0, 0, 1) gives (3, 0, 0), even for an actor of scale 2.
    // Without a bind point, the actor's own position and rotation serve.
    mEffectParam.Position = (point ? point->Position() : actor.Position()) + rotation * data.LocalPosition;
    mEffectParam.Rotation = rotation * data.LocalRotation;
    mEffectParam.Scale = actor.GetEntityScale() * data.LocalScale;
    StartInScene();
}

void ZoRoleEffectAction::OnStop()
{
    HOOK_OVER_VOID(ZoActionBase::OnStop(), this);
    if (const auto* data = GetData<ZoActionRoleEffectData>())
    {
        // Has to come before Reset, which drops the id that End looks for.
        End(*data);
        mEffectParam.Reset();
    }
    ZoActionBase::OnStop();
}

void ZoRoleEffectAction::End(const ZoActionRoleEffectData& data)
{
    const std::uint32_t id = mEffectParam.GetEffectMask();
    ZoActorEntity* const actor = ActorEntity();
    if (id == 0)
        return;
    // An attached effect is removed by its actor, or left to it when it may outlive the action. A
    // placed one is removed from the scene or simply runs on. An attached effect whose actor is
    // gone takes the scene's way.
    if (data.AttachToActor && actor)
    {
        if (data.DestroyByAction)
            actor->RemoveEffect(id);
        else
            actor->LeaveEffect(id);
    }
    else if (data.DestroyByAction)
        ZoScene::RemoveSceneEffect(mEffectParam);
}

void ZoRoleEffectAction::OnActionActived(bool active)
{
    HOOK_OVER_VOID(ZoActionBase::OnActionActived(active), this, active);
    SetEffectVisible(active);
}

void ZoRoleEffectAction::SetEffectVisible(bool isVisible)
{
    HOOK_VOID(this, isVisible);
    const auto* const data = GetData<ZoActionRoleEffectData>();
    // Effects placed in the scene stay visible when the action is no longer the active one; just
    // those attached to the actor are switched.
    if (!data || !data->AttachToActor || !ActorEntity())
        return;
    if (ZoEffect* effect = ActorEntity()->GetEffectByID(mEffectParam.GetEffectMask()))
        effect->SetVisibleImmediately(isVisible);
}

// In the world

bool ZoSceneEffectAction::CanPlay()
{
    HOOK_OVER(ZoActionBase::CanPlay(), this);
    return IsWanted() && ZoActionBase::CanPlay();
}

bool ZoSceneEffectAction::BeginAction()
{
    HOOK_OVER(ZoActionBase::BeginAction(), this);
    if (!ZoActionBase::BeginAction())
        return false;
    const ZoActorEntity* const actor = ActorEntity();
    if (const auto* data = GetData<ZoActionSceneEffectData>(); data && actor)
    {
        // With UsingBeginCastPos the effect sits at the cast position with the record's own
        // rotation; the offset and the actor's rotation play no part.
        engine::vec3 position = ActionBar->BeginCastPos;
        engine::quat rotation = engine::FromEuler(data->Rot);
        if (!data->UsingBeginCastPos)
        {
            // For an actor at (5, 0, 5), turned by 90 degrees about y, an offset of (0, 0, 2)
            // gives (7, 0, 5) when it follows the actor and (5, 0, 7) when it does not.
            position = actor->Position() + (data->OffsetFollow ? actor->Rotation() * data->Offset : data->Offset);
            if (data->RotFollow)
                rotation = actor->Rotation() * rotation;
        }
        // Done last, so that the height is taken at the final spot. It replaces any height from
        // the offset or the cast position.
        if (data->SetToGround && ZoEngineRoot::Scene())
            position.y = ZoEngineRoot::Scene()->GetGroundHeight(position);
        Prepare(data->EffectName, *actor);
        mEffectParam.Position = position;
        mEffectParam.Rotation = rotation;
        StartInScene();
    }
    Enable = false;
    return true;
}

void ZoSceneEffectAction::OnStop()
{
    HOOK_OVER_VOID(ZoActionBase::OnStop(), this);
    ZoActionBase::OnStop();
    // Unlike effects at a bind point, this one is destroyed without asking the record. Reset comes
    // second because it clears the parameter that Destroy works on.
    mEffectParam.Destroy();
    mEffectParam.Reset();
}
