/*
 * Tints the main camera's picture with the red, green and blue of the record when the action
 * begins or loops, and takes the tint off at the stop. Both starts go through Begin, which notes
 * this element in sTinting for OnStop to compare.
 */
#include "action/elements/zopostprocesscolorgradingaction.h"

#include "action/data/camerarecords.h"
#include "camera/postfx/zoimageeffect.h"
#include "script/hook.h"

bool ZoPostProcessColorGradingAction::BeginAction()
{
    HOOK_OVER(ZoActionBase::BeginAction(), this);
    return Begin();
}

bool ZoPostProcessColorGradingAction::LoopBeginAction()
{
    HOOK_OVER(ZoActionBase::LoopBeginAction(), this);
    return Begin();
}

bool ZoPostProcessColorGradingAction::Begin()
{
    const auto* const data = GetData<ZoActionPostProcessColorGradingData>();
    if (!ZoActionBase::BeginAction() || !data || !ActorEntity())
        return false;
    StartPostProcessColorGrading(*data);
    sTinting = this;
    return true;
}

void ZoPostProcessColorGradingAction::StartPostProcessColorGrading(const ZoActionPostProcessColorGradingData& data)
{
    HOOK_VOID(this, data);
    if (ZoImageEffect* picture = ZoImageEffect::Main())
        picture->SetPostProcessColorGrading(true, data.Red, data.Green, data.Blue, 1);
}

void ZoPostProcessColorGradingAction::OnStop()
{
    HOOK_OVER_VOID(ZoActionBase::OnStop(), this);
    ZoActionBase::OnStop();
    // Another element has replaced the note since, so switching off here would end its tint.
    if (sTinting != this)
        return;
    sTinting = nullptr;
    if (ZoImageEffect* picture = ZoImageEffect::Main())
        picture->SetPostProcessColorGrading(false, 0, 0, 0, 0);
}
