/*
 * Builds a sound request from the record, draws one of its sounds by weight and plays it at the
 * character's position. The request in param lives from the first play to the stop: loops reuse it
 * with a newly drawn path and the present position, and OnStop needs it to end the sound. Play
 * relies on its callers for a built request and an actor.
 */
#include "action/elements/zosoundcompaction.h"

#include "action/data/zoactionsoundcompdata.h"
#include "action/zologicactionbar.h"
#include "audio/zoaudioman.h"
#include "engine/core/random.h"
#include "entity/zoactorentity.h"
#include "foundation/zolanguage.h"
#include "frame/zoengineroot.h"
#include "frame/zoengineutil.h"
#include "platform/platform.h"
#include "script/hook.h"

bool ZoSoundCompAction::BeginAction()
{
    HOOK_OVER(ZoActionBase::BeginAction(), this);
    const auto* const data = GetData<ZoActionSoundCompData>();
    if (!ZoActionBase::BeginAction() || !data || !ActorEntity())
        return false;
    BuildRequest(*data);
    Play(*data);
    return true;
}

bool ZoSoundCompAction::LoopBeginAction()
{
    HOOK_OVER(ZoActionBase::LoopBeginAction(), this);
    if (!CanPlay())
        return false;
    Enable = true;
    const auto* const data = GetData<ZoActionSoundCompData>();
    if (!data || !data->LoopWithLogicBar || !ActorEntity())
        return false;
    if (param.HashCode == 0) // the first pass was silent
        BuildRequest(*data);
    Play(*data);
    return true;
}

void ZoSoundCompAction::BuildRequest(const ZoActionSoundCompData& data)
{
    param = ZoAudioParam(ZO_SOUND_TYPE::SOUND_ACTION);
    param.GetParamHashCode();
    param.Volume(data.Volume);
    param.ResetPlayVolume(ActionBar->Param().soundplaydistance);
    param.Pitch(data.Pitch);
    param.Level3D(data.Is3DLevel ? 1 : 0);
    param.Loop(data.Loop);
    param.LimitNum(data.LimitNum);
    param.LimitDuration(data.LimitDuration);
}

void ZoSoundCompAction::Play(const ZoActionSoundCompData& data)
{
    param.ResPathName = data.GetSoundPathByIndex(GetRandomIdx(data.SoundRatios));
    if (ZoEngineUtil::IsOstrevanChannel())
        param.ResPathName =
            ZoLanguage::GetPathByCurLanguage(param.ResPathName, ZoLanguage::ENUM_LANGUAGE_RES::LANGUAGE_RES_VOICE);
    param.Position = ActorEntity()->Position();

    ZoAudioMan* const audio = ZoEngineRoot::SoundMan();
    if (!audio)
        return;
    audio->ApplySequenceRange(param);
    // A record with SpecialFootstepId 0 passes this test; one with 3 sounds only while the audio
    // manager's SpecialFootStepId is 3 too.
    if (param.HashCode != 0 && (data.SpecialFootstepId == 0 || data.SpecialFootstepId == audio->SpecialFootStepId))
        audio->PlaySound(param);
}

// Lays the weights end to end and finds the stretch that holds the draw. With weights 3 and 5,
// draws 1 to 3 give index 0, 4 to 8 give 1, and higher ones match nothing and give 0. A draw on a
// border belongs to the earlier index.
std::int32_t ZoSoundCompAction::GetRandomIdx(const std::vector<std::int32_t>& weights)
{
    HOOK(this, weights);
    const std::int32_t draw = engine::Random::Int(1, 11);
    std::int64_t before = 0;
    for (std::int32_t index = 0; const std::int32_t weight : weights)
    {
        if (draw >= before && draw <= before + weight)
            return index;
        before += weight;
        ++index;
    }
    return 0;
}

void ZoSoundCompAction::OnStop()
{
    HOOK_OVER_VOID(ZoActionBase::OnStop(), this);
    const auto* const data = GetData<ZoActionSoundCompData>();
    ZoAudioMan* const audio = ZoEngineRoot::SoundMan();
    // A sound that neither loops nor has DestroyByAction set is left to play out. For the others
    // the exchange leaves a request without an id, so a second stop does not reach StopSound.
    if (audio && param.HashCode != 0 && (param.Loop() || (data && data->DestroyByAction)))
        audio->StopSound(std::exchange(param, {}));
    else
        param = {}; // its path keeps its memory for the next time
    ZoActionBase::OnStop();
}
