/*
 * Turns shake records into movement: a shake of the main camera, a shake of the character, or a
 * short twist of the character. Each element runs the base BeginAction and OnStop first and then
 * adds its own start or end. A stop may reach an element that has started nothing, so the camera
 * and character shakes remember whether there is something to end, while the twist counts updates
 * to undo itself.
 */
#include "action/elements/shakeactions.h"

#include "action/data/shakerecords.h"
#include "action/zologicactionbar.h"
#include "camera/zocamera.h"
#include "engine/core/random.h"
#include "entity/components/zoentityshakecomponent.h"
#include "entity/zoactorentity.h"
#include "frame/zoengineroot.h"
#include "script/hook.h"

namespace
{

// Negative times become 0 before the cast; otherwise a MaxTime of -1 would turn into 4294967295.
ZoShakeParam ShakeOf(const ActionShakeData& data, bool loop)
{
    return {static_cast<std::uint32_t>(std::max(data.MaxTime, 0)),
            static_cast<std::uint32_t>(std::max(data.Period, 0)),
            data.GetShakeMode(),
            data.Amplitude,
            data.WeakValue,
            loop};
}

void ShakeMainCamera(const ZoShakeParam& shake)
{
    if (ZoCamera* camera = ZoEngineRoot::ZoCamera())
        camera->CameraShake(shake.MaxTime, shake.PeriodTime, static_cast<std::int32_t>(shake.ShakeMode),
                            shake.Amplitude, shake.WeakValue, false, true);
}

} // namespace

// The camera

bool ZoCameraShakeAction::CanPlay()
{
    HOOK_OVER(ZoActionBase::CanPlay(), this);
    const auto* const data = GetData<ZoActionCameraShakeData>();
    // The base test comes first because it succeeds only with an actor, which is reached through
    // ActionBar; the later uses of ActionBar then need no null check.
    return ZoActionBase::CanPlay() && data && ActionBar->Param().shakecamera &&
           ActionBar->Param().shakecameradistance <= data->Distance;
}

bool ZoCameraShakeAction::BeginAction()
{
    HOOK_OVER(ZoActionBase::BeginAction(), this);
    if (!ZoActionBase::BeginAction())
        return false;
    if (const auto* data = GetData<ZoActionCameraShakeData>(); data && ActionBar && ActionBar->Param().shakecamera)
    {
        ShakeMainCamera(ShakeOf(*data, false));
        // A later element overwrites this mark, so the stop of an earlier one leaves the newer
        // shake alone.
        sShaking = this;
        Enable = false;
    }
    return true;
}

void ZoCameraShakeAction::OnStop()
{
    HOOK_OVER_VOID(ZoActionBase::OnStop(), this);
    ZoActionBase::OnStop();
    if (sShaking != this)
        return;
    sShaking = nullptr;
    ShakeMainCamera({});
}

// The character

bool ZoEntityShakeAction::BeginAction()
{
    HOOK_OVER(ZoActionBase::BeginAction(), this);
    if (!ZoActionBase::BeginAction())
        return false;
    if (const auto* data = GetData<ZoActionEntityShakeData>(); data && ActorEntity())
    {
        ActorEntity()->ShakeEntity(ShakeOf(*data, data->Loop));
        mHasStartedLoop = data->Loop;
    }
    return true;
}

void ZoEntityShakeAction::OnStop()
{
    HOOK_OVER_VOID(ZoActionBase::OnStop(), this);
    ZoActionBase::OnStop();
    // The exchange clears the mark as it reads it, so a second stop does not switch off a shake
    // that another element has begun since.
    if (std::exchange(mHasStartedLoop, false) && ActorEntity() && ActorEntity()->ShakeComp())
        ActorEntity()->ShakeComp()->Enable(false);
}

// The twist

bool ZoChestShakeAction::BeginAction()
{
    HOOK_OVER(ZoActionBase::BeginAction(), this);
    ZoActionBase::BeginAction();
    if (const auto* data = GetData<ZoActionChestShakeData>())
        SetShakeAngle(data->RandomDirection && engine::Random::Int(0, 2) == 0 ? -data->ShakeAngle : data->ShakeAngle);
    mFrameCount = 0;
    return true;
}

void ZoChestShakeAction::Update()
{
    HOOK_OVER_VOID(ZoActionBase::Update(), this);
    ZoActionBase::Update();
    // When Update fires the element, BeginAction sets the count to 0 and this line raises it to 1;
    // the next update finds 1 and turns the character back.
    if (mFrameCount++ == 1)
        SetShakeAngle(0);
}

void ZoChestShakeAction::OnStop()
{
    HOOK_OVER_VOID(ZoActionBase::OnStop(), this);
    ZoActionBase::OnStop();
    SetShakeAngle(0);
}

void ZoChestShakeAction::SetShakeAngle(float angle)
{
    HOOK_VOID(this, angle);
    if (ZoActorEntity* const actor = ActorEntity())
        actor->TwistEntity(this, angle);
}
