/*
 * Changes the body of a character while an action runs: hides parts of it, alters swinging bone
 * chains, and controls how eyes and head follow. Each element writes straight to the model, the
 * bones or the actor, and has to undo that itself when it stops. Hiding undoes its work once,
 * guarded by mHasRecover. Chains are harder, since several elements may change the same one; they
 * settle through the shared list msChanging who gives which settings back.
 */
#include "action/elements/bodyactions.h"

#include "action/data/bodyrecords.h"
#include "action/zologicactionbar.h"
#include "diagnostics/zologman.h"
#include "engine/animation/dynamicbone.h"
#include "entity/zoactorentity.h"
#include "model/zoentitymodel.h"
#include "script/hook.h"

// Hiding

engine::Ref<ZoEntityModel> ZoHideAction::GetModel() const
{
    return ActorEntity() ? ActorEntity()->Model() : nullptr;
}

bool ZoHideAction::BeginAction()
{
    HOOK_OVER(ZoActionBase::BeginAction(), this);
    ZoActionBase::BeginAction();
    const bool isHiding = DoHideAction();
    if (const auto model = GetModel()) // a higher action may hide what this one shows
        model->CheckAction();
    return isHiding;
}

bool ZoHideAction::DoHideAction()
{
    HOOK(this);
    const auto model = GetModel();
    const auto* const data = GetData<ZoActionHideData>();
    if (!model || !data)
        return false;
    // Gives true for the first hiding since the last recovery, and marks that there is now
    // something to undo. A repeat through CheckAction finds false and takes the HideBody way
    // below.
    const bool isFirst = std::exchange(mHasRecover, false);
    mEndTime = data->EndTime;
    // Hiding the name is a case of its own: body and attachments are then left as they are,
    // whatever the record says about them.
    if (data->HideNameBind)
        model->SetNameBindVisible(false);
    else
    {
        if (isFirst)
            model->SetRendererVisible(!data->HideSelf);
        else // what a look has hidden since stays so
            model->HideBody(ZoEntityModel::ACTION, data->HideSelf);
        model->SetAttachVisible(!data->HideAttach);
    }
    return true;
}

void ZoHideAction::Update()
{
    HOOK_OVER_VOID(ZoActionBase::Update(), this);
    ZoActionBase::Update();
    // The end time itself still counts as hidden: with 0.5, the parts come back in the first
    // update whose time is above 0.5.
    if (Enable && !mHasRecover && LocalTime > mEndTime)
        EndHide();
}

void ZoHideAction::LoopTrigger()
{
    HOOK_OVER_VOID(ZoActionBase::LoopTrigger(), this);
    ZoActionBase::LoopTrigger();
    // An end time at or beyond the cycle's length is not ended here. With a cycle of 2 and an end
    // time of 2, the parts stay hidden across loops.
    if (Enable && !mHasRecover && mEndTime < ActionBar->ActionLifeCycleTime) // it ended within the last frame
        EndHide();
}

void ZoHideAction::EndHide()
{
    // Must come before the model's check: it sets mHasRecover, without which this element's own
    // CheckAction would hide the parts again.
    Recover();
    if (const auto model = GetModel()) // another action may still hide something
        model->CheckAction();
}

bool ZoHideAction::CheckAction()
{
    HOOK_OVER(ZoActionBase::CheckAction(), this);
    return Enable && !mHasRecover && DoHideAction();
}

void ZoHideAction::Recover()
{
    HOOK_VOID(this);
    // Makes the recovery happen once, so a stop after the end time does not show parts that
    // something else has hidden since. The flag is set even when the record asks for no recovery.
    if (std::exchange(mHasRecover, true))
        return;
    const auto model = GetModel();
    if (const auto* data = GetData<ZoActionHideData>(); model && data && data->Recover)
    {
        model->SetRendererVisible(true);
        model->SetAttachVisible(true);
        model->SetNameBindVisible(true);
    }
}

void ZoHideAction::OnStop()
{
    HOOK_OVER_VOID(ZoActionBase::OnStop(), this);
    Recover();
    ZoActionBase::OnStop();
}

// Swinging chains

ZoDynamicBoneAction::ZoDynamicBoneAction() = default;

ZoDynamicBoneAction::~ZoDynamicBoneAction()
{
    // The list holds plain pointers, so an element destroyed without a stop would otherwise leave
    // a dangling one behind.
    std::erase(msChanging, this);
}

void ZoDynamicBoneAction::Settings::GiveTo(engine::DynamicBone& bone) const
{
    bone.Enable(enabled);
    bone.updateMode = updateMode;
    bone.damping = damping;
    bone.elasticity = elasticity;
    bone.stiffness = stiffness;
    bone.inert = inert;
    bone.radius = radius;
    bone.gravity = gravity;
    bone.force = force;
}

void ZoDynamicBoneAction::SetPreviousValue(const engine::DynamicBone& bone)
{
    HOOK_VOID(this, bone);
    // Filled by position, as is the Settings value in BeginAction: both lists must keep the order
    // in which the fields are declared.
    mPrevious = {bone.IsEnabled(), bone.updateMode, bone.damping, bone.elasticity, bone.stiffness,
                 bone.inert,       bone.radius,     bone.gravity, bone.force};
}

bool ZoDynamicBoneAction::BeginAction()
{
    HOOK_OVER(ZoActionBase::BeginAction(), this);
    if (!ZoActionBase::BeginAction())
        return false;
    const auto* const data = GetData<ZoActionDynBoneData>();
    if (!data || !ActorEntity())
        return true;
    // For all chains, just the on/off state is switched and the other settings stay. For a name,
    // the first chain that bears it is taken and the search ends.
    for (const engine::Ref bone : ActorEntity()->GetVarneComponentsInChildren<engine::DynamicBone>(true))
        if (data->BoneName == ZoActionDynBoneData::ALL_DYNBONE_NAME)
            mAllBones.emplace_back(bone)->Enable(data->Enable);
        else if (bone->Name() == data->BoneName)
        {
            // The old settings must be read before GiveTo overwrites them. If another element has
            // changed the chain already, these are that element's settings; GiveBack sorts this
            // out.
            SetPreviousValue(*bone);
            mBone = bone;
            msChanging.push_back(this);
            Settings{data->Enable, data->UpdateMode, data->Damping, data->Elasticity, data->Stiffness,
                     data->Inert,  data->Radius,     data->Gravity, data->Force}
                .GiveTo(*bone);
            return true;
        }
    if (const ZoEntityModel* const model = ActorEntity()->Model();
        model && data->BoneName != ZoActionDynBoneData::ALL_DYNBONE_NAME)
        ZoLogMan::LogWarning({"no DynamicBone is on ", data->BoneName, " entity: ", model->GetModelPath()});
    return true;
}

void ZoDynamicBoneAction::OnStop()
{
    HOOK_OVER_VOID(ZoActionBase::OnStop(), this);
    ZoActionBase::OnStop();
    GiveBack();
    const auto* const data = GetData<ZoActionDynBoneData>();
    for (const auto& bone : mAllBones)
    {
        if (!bone || !data)
            continue;
        bone->Enable(!data->Enable);
        // An element may still hold this chain by name. The earliest such element remembers the
        // settings from before all of them, so its remembered state is corrected too; otherwise
        // its stop would bring the older state back.
        if (const auto changing = std::ranges::find(msChanging, bone, &ZoDynamicBoneAction::mBone);
            changing != msChanging.end())
            (*changing)->mPrevious.enabled = !data->Enable;
    }
    mAllBones.clear();
}

void ZoDynamicBoneAction::GiveBack()
{
    // Elements that switched all chains, or found none, are not in the list and have nothing to
    // give back here.
    const auto self = std::ranges::find(msChanging, this);
    if (self == msChanging.end())
        return;
    const auto bone = std::exchange(mBone, nullptr);
    // Say a chain has damping 0.1, A sets 0.5 and then B sets 0.9. If A stops first, the chain
    // keeps 0.9 and B inherits 0.1 to restore later. If B stops first, the chain returns to 0.5,
    // and A's stop brings 0.1.
    const auto next = std::find_if(self + 1, msChanging.end(), [&](const auto* other) { return other->mBone == bone; });
    if (next != msChanging.end())
        (*next)->mPrevious = mPrevious; // the settings that the next one found were those of this one
    else if (bone)
        mPrevious.GiveTo(*bone);
    msChanging.erase(self);
}

// Eyes and head

void ZoEyeMovementsAction::OpenEyeMovementControl(bool enable, bool immediately)
{
    HOOK_VOID(this, enable, immediately);
    ZoActorEntity* const actor = ActorEntity();
    const auto* const data = GetData<ZoActionEyeMovementsData>();
    // An element without weight neither opens nor closes the control, and so leaves alone what
    // another has set. Written as a negation, the test also turns away a weight that is not a
    // number.
    if (!actor || !data || !(data->EyeMovementsParam->mainWeight > 0))
        return;
    if (enable)
        actor->SetEyeMovementsParam(data->EyeMovementsParam);
    else
        actor->ResetEyeMovementsParam();
    actor->OpenEyeMovementControl(enable, immediately);
}

bool ZoEyeMovementsAction::BeginAction()
{
    HOOK_OVER(ZoActionBase::BeginAction(), this);
    if (!ZoActionBase::BeginAction())
        return false;
    OpenEyeMovementControl(true, false);
    return true;
}

void ZoEyeMovementsAction::OnActionActived(bool active)
{
    HOOK_OVER_VOID(ZoActionBase::OnActionActived(active), this, active);
    ZoActionBase::OnActionActived(active);
    if (Enable)
        OpenEyeMovementControl(active, false);
}

void ZoEyeMovementsAction::OnStop()
{
    HOOK_OVER_VOID(ZoActionBase::OnStop(), this);
    ZoActionBase::OnStop();
    OpenEyeMovementControl(false, false);
}

void ZoEyeMovementsAction::OnStopImmediately()
{
    HOOK_OVER_VOID(ZoActionBase::OnStopImmediately(), this);
    // Calls the base's OnStop directly, because this class's own would first close the control
    // without the immediate flag.
    ZoActionBase::OnStop();
    OpenEyeMovementControl(false, true);
}
