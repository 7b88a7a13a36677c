/*
 * Handles what hangs on a character: three elements move an attachment to another hang point, and
 * a fourth plays or stops an action on the hung actor. For the movers, BeginAction and
 * ChangeHanger may come in either order; the later one makes the move, through Move and the
 * subclass's ChangeAttacherHangPoint. The fourth looks the hung actor up anew on each call, so its
 * start and its stop reach different actors if the attachment was exchanged in between.
 */
#include "action/elements/attachactions.h"

#include "action/data/attachrecords.h"
#include "action/zologicactionbar.h"
#include "diagnostics/zologman.h"
#include "entity/zoactorentity.h"
#include "model/parts/zomodelattachimplement.h"
#include "model/zoentitymodel.h"
#include "model/zomodelbonedef.h"
#include "script/hook.h"
#include "script/hotfix.h"

namespace
{

const bool enteredHangerAction = script::HotFix::EnterSharedOverrides(typeid(HangerAction));

/// A request without effects and without a hit limit, whose sounds play as from close by.
ZoActionParam PlainRequestFor(std::uint32_t nameHash)
{
    ZoActionParam request;
    request.actNameHashCode = nameHash;
    request.targetPos = engine::vec3(0);
    request.showeffect = false;
    request.soundplaydistance = request.hitlimittime = 0;
    return request;
}

} // namespace

// Moving an attachment

bool HangerAction::BeginAction()
{
    HOOK_OVER(ZoActionBase::BeginAction(), this);
    ZoActionBase::BeginAction();
    // A request that came before the firing has left the flag set, and its move is made now. The
    // flag stays set until the stop or the next ChangeHanger.
    if (mCanChangeHanger)
        Move();
    return true;
}

void HangerAction::ChangeHanger()
{
    HOOK_OVER_VOID(ZoActionBase::ChangeHanger(), this);
    // Set before the check, so that an element that has not fired yet finds the request in
    // BeginAction. After a move made right here it is cleared again, as the request is used up.
    mCanChangeHanger = true;
    if (!mTriggered)
        return;
    Move();
    mCanChangeHanger = false;
}

void HangerAction::Move()
{
    // Each element has its own count. If A's move leads to B's and that one asks A again, A finds
    // its count at 1 and returns, which ends the chain.
    if (mMoves > 0)
        return;
    const ScopedCount moving(mMoves);
    ChangeAttacherHangPoint();
}

void HangerAction::OnStop()
{
    HOOK_OVER_VOID(ZoActionBase::OnStop(), this);
    ZoActionBase::OnStop();
    // Drops a request that is still open, so that the next play waits for a new one.
    mCanChangeHanger = false;
}

void ZoStartOprationAction::SetLocalTime(float localTime)
{
    HOOK_OVER_VOID(ZoActionBase::SetLocalTime(localTime), this, localTime);
    LocalTime = localTime;
}

void ZoStartOprationAction::ChangeAttacherHangPoint()
{
    HOOK_VOID(this);
    if (!ActorEntity())
        return;
    const engine::Ref<ZoEntityModel> model = ActionBar->OwnerModel();
    const auto* const data = GetData<ZoActionStartOprationData>();
    // In the log, the part that is missing shows as an empty text after its label.
    if (!model || !data)
        return ZoLogMan::LogError({"ChangeAttacherHangPoint error: model: ", model ? "ZoEntityModel" : "",
                                   " data: ", data ? "ZoActionStartOprationData" : ""});

    // An attachment already in its place plays no action, but the model is still told its hang
    // point below. One that is not there yet plays the action before it moves. If the model has no
    // such attachment, nothing is moved at all; an attachment without a child actor moves
    // silently.
    if (!model->IsAttachSameHanger(data->AttachName, data->AttachedNode, data->AttachNode))
    {
        const ZoModelAttachImplement* const attachment = model->GetAttachImplementByHangerName(data->AttachName);
        if (!attachment)
            return;
        if (const engine::Ref<ZoActorEntity> hung = attachment->ChildEntity)
            hung->PlayAction(PlainRequestFor(data->LogicBarHashCode()));
    }
    model->ChangeAttacherHangPoint(data->AttachName, data->AttachedNode, data->AttachNode, ATTACH_FOLLOW_TYPE::NONE);
}

void ZoAttachHomingAction::ChangeAttacherHangPoint()
{
    HOOK_VOID(this);
    const auto* const data = GetData<ZoActionAttachHomingData>();
    if (const engine::Ref model = data && ActorEntity() ? ActionBar->OwnerModel() : nullptr)
        model->ChangeAttacherHangPoint(data->AttachName, data->AttachedNode, data->AttachNode,
                                       ATTACH_FOLLOW_TYPE::FLOAT);
}

void ZoAttachSurroundAction::ChangeAttacherHangPoint()
{
    HOOK_VOID(this);
    const auto* const data = GetData<ZoActionAttachSurroundData>();
    // Unlike the other two movers, this one takes the attached node from a fixed bone definition
    // and not from its record.
    if (const engine::Ref model = data && ActorEntity() ? ActionBar->OwnerModel() : nullptr)
        model->ChangeAttacherHangPoint(data->AttachName, ZoModelBoneDef::CCStand, data->AttachNode,
                                       ATTACH_FOLLOW_TYPE::SURROUND);
}

// Driving a hung actor

engine::Ref<ZoActorEntity> ZoEntityAttachActionAction::GetAttachActorEntity() const
{
    HOOK(this);
    const auto* const data = GetData<ZoActionEntityAttachActionData>();
    const ZoEntityModel* const model = ActorEntity() ? ActorEntity()->Model() : nullptr;
    // An attacher that is not an actor gives null through the cast, just like an empty hanger, so
    // each caller has to check.
    return data && model ? dynamic_cast<ZoActorEntity*>(model->GetAttacher(data->AttachName)) : nullptr;
}

bool ZoEntityAttachActionAction::CanPlay()
{
    HOOK_OVER(ZoActionBase::CanPlay(), this);
    return LoadedActor() != nullptr;
}

bool ZoEntityAttachActionAction::BeginAction()
{
    HOOK_OVER(ZoActionBase::BeginAction(), this);
    if (!ZoActionBase::BeginAction())
        return false;
    const auto* const data = GetData<ZoActionEntityAttachActionData>();
    const auto hung = GetAttachActorEntity();
    // With nothing on the hanger the element still counts as begun.
    if (!data || !hung)
        return true;
    if (!data->PlayOrStop)
    {
        // This form addresses a layer of the hung actor, whereas Stop addresses a single action by
        // its name hash.
        hung->StopChannelAction(data->GetLayer());
        return true;
    }
    ZoActionParam request(data->LogicBar());
    request.actNameHashCode = data->LogicBarHashCode();
    // The hung actor starts at the carrier's speed: at a ratio of 1.5 both play at 1.5. Later
    // changes are passed on by OnResetSpeed.
    request.speedRatio = ActionBar->Param().speedRatio;
    hung->PlayAction(std::move(request));
    return true;
}

bool ZoEntityAttachActionAction::OnResetSpeed(float speedRatio)
{
    HOOK_OVER(ZoActionBase::OnResetSpeed(speedRatio), this, speedRatio);
    const auto* const data = GetData<ZoActionEntityAttachActionData>();
    const auto hung = GetAttachActorEntity();
    return data && hung && hung->ResetActionAnimSpeed(data->LogicBarHashCode(), speedRatio);
}

void ZoEntityAttachActionAction::OnStop()
{
    HOOK_OVER_VOID(ZoActionBase::OnStop(), this);
    Stop(false);
}

void ZoEntityAttachActionAction::OnStopImmediately()
{
    HOOK_OVER_VOID(ZoActionBase::OnStopImmediately(), this);
    Stop(true);
}

void ZoEntityAttachActionAction::Stop(bool immediately)
{
    const auto* const data = GetData<ZoActionEntityAttachActionData>();
    if (const auto hung = GetAttachActorEntity(); data && hung)
        hung->StopActionByNameHashCode(data->LogicBarHashCode(), immediately);
    // The call names the base class on purpose: a virtual call would enter OnStop above, which
    // calls Stop again without end. Both kinds of stop finish here; only the hung actor learns
    // whether it was immediate.
    ZoActionBase::OnStop();
}
