/*
 * Carries out the events of a cut-scene that act on the game: character actions, camera effects, a
 * dissolve between cameras, sounds, region scripts and the shadow radius. Fire starts an event,
 * Run receives the seconds that drive its effect, and End or Undo takes back what it did. What
 * must be taken back is kept in the event itself, as an effect, a picture, a sound's id or an old
 * radius. The types are registered by name when the program starts.
 */
#include "scene/cutscene/sequenceevents.h"

#include "action/zoactionparam.h"
#include "audio/zoaudioman.h"
#include "audio/zosoundparam.h"
#include "camera/postfx/legacy/heatdistortion.h"
#include "camera/postfx/legacy/sepiatone.h"
#include "camera/postfx/zosequencerdissolvefeature.h"
#include "diagnostics/logged.h"
#include "engine/core/fields.h"
#include "engine/rendering/assets/rendertexture.h"
#include "engine/rendering/camera.h"
#include "engine/sequence/sequence.h"
#include "entity/zoactorentity.h"
#include "foundation/nodes/zodraxtools.h"
#include "foundation/nodes/zostelletutil.h"
#include "frame/zoengineroot.h"
#include "frame/zoengineutil.h"
#include "frame/zoluamain.h"
#include "model/preloadmod.h"
#include "scene/zoshadowmanager.h"

namespace
{

// Returns true so that the calls can be chained with && in the initialiser of a constant.
template <class T>
bool EnterSequenceEvent(const char* name)
{
    engine::Register<T>(name).template Base<engine::SequenceEvent>();
    return true;
}

// Exists for its initialiser, which registers the types before they are asked for by name. A new
// event type needs its own link in this chain.
const bool enteredSequenceEvents =
    EnterSequenceEvent<SequenceAction>("SequenceAction") &&
    EnterSequenceEvent<SequenceHeatDistortion>("SequenceHeatDistortion") &&
    EnterSequenceEvent<SequenceSepia>("SequenceSepia") && EnterSequenceEvent<SequenceDissolve>("SequenceDissolve") &&
    EnterSequenceEvent<SequenceSound>("SequenceSound") && EnterSequenceEvent<SequenceRegion>("SequenceRegion") &&
    EnterSequenceEvent<SequenceShadowRadius>("SequenceShadowRadius");

// Null if there is no node, if it has no PreLoadMod, or if that has no entity to give. Both
// callers then do nothing.
engine::Ref<ZoActorEntity> CharacterOf(const engine::Node* node)
{
    const PreLoadMod* const part = node ? node->Get<PreLoadMod>() : nullptr;
    return part ? part->GetEntity() : nullptr;
}

} // namespace

// Actions

void SequenceAction::Fire(engine::Sequence&)
{
    const engine::Ref<ZoActorEntity> character = CharacterOf(Affected());
    if (!character)
        return;
    character->SetVisibleImmediately(true);
    ZoActionParam request(action);
    request.actNameHashCode = ZoEngineUtil::GetStringHashCode(action);
    character->PlayAction(request);
}

void SequenceAction::End()
{
    // Looked up anew, since the character may have gone since Fire. A duration of 0 leaves the
    // action to play out.
    if (const engine::Ref<ZoActorEntity> character = CharacterOf(Affected()); character && duration > 0)
        character->StopActionByName(action);
}

void SequenceAction::Describe(engine::Fields& f)
{
    SequenceEvent::Describe(f);
    f("action", action);
}

// Heat

SequenceHeatDistortion::SequenceHeatDistortion() = default;
SequenceHeatDistortion::~SequenceHeatDistortion() = default;

void SequenceHeatDistortion::Fire(engine::Sequence&)
{
    TakeEffect();
}

// Shared by Fire and Run, so an effect that has to be made again gets the same settings as the
// first.
void SequenceHeatDistortion::TakeEffect()
{
    // Two events on one camera get the same component, so the end of one takes it from the other.
    // Run copes with that by calling this again.
    mEffect = Affected() ? ZoDraxTools::GetOrAddComponent<HeatDistortion>(Affected()) : nullptr;
    if (!mEffect)
        return;
    mEffect->HeatTime(heatTime);
    mEffect->HeatForce(heatForce);
    mEffect->HeatScale(heatScale);
    mEffect->RealTime(0);
    mEffect->LoadResources();
}

void SequenceHeatDistortion::Run(float seconds)
{
    if (!mEffect) // it went with the end of a neighbouring event
        TakeEffect();
    if (mEffect)
        mEffect->RealTime(seconds);
}

void SequenceHeatDistortion::End()
{
    // The member is emptied before the component is destroyed, so no reference to it stays behind.
    ZoStelletUtil::Destroy(std::exchange(mEffect, nullptr));
}

void SequenceHeatDistortion::Describe(engine::Fields& f)
{
    SequenceEvent::Describe(f);
    f("heatTime", heatTime);
    f("heatForce", heatForce);
    f("heatScale", heatScale);
}

// Sepia

SequenceSepia::SequenceSepia() = default;
SequenceSepia::~SequenceSepia() = default;

void SequenceSepia::Run(float seconds)
{
    if (!mEffect && Affected()) // at first, and when it went with the end of a neighbouring event
        mEffect = ZoDraxTools::GetOrAddComponent<SepiaTone>(Affected());
    // With a fadeDuration of 2, 0.5 seconds give 0.25, and from 2 seconds on it stays at 1. With 0
    // the comparison fails from the start, so there is no division by zero.
    if (mEffect)
        mEffect->SetGlass(seconds < fadeDuration ? seconds / fadeDuration : 1);
}

void SequenceSepia::End()
{
    ZoStelletUtil::Destroy(std::exchange(mEffect, nullptr));
}

void SequenceSepia::Describe(engine::Fields& f)
{
    SequenceEvent::Describe(f);
    f("fadeDuration", fadeDuration);
}

// Dissolves

SequenceDissolve::SequenceDissolve() : mMaterial("Assets&Resources&shader&ImageEffect&SequencerDissolve.shader") {}
SequenceDissolve::~SequenceDissolve() = default;

// Asks for the material ahead of time, so that Fire need not be the first to do so in the middle
// of the cut-scene.
void SequenceDissolve::Preload()
{
    mMaterial.Get();
}

void SequenceDissolve::Fire(engine::Sequence& sequence)
{
    // Must be read before the cut, which changes the active camera. mNext is read after it for the
    // same reason.
    mLeft = sequence.ActiveCamera();
    SequenceCut::Fire(sequence);
    mNext = sequence.ActiveCamera();
    // In these cases the event stays a plain cut: mPicture is not made, and Run does nothing
    // without it. The test of the duration also keeps Run from dividing by zero.
    if (!mLeft || !mNext || mLeft.Get() == mNext.Get() || !(duration > 0) || !mMaterial.Get())
        return;
    mPicture = engine::Make<engine::RenderTexture>(engine::TargetInfo{mNext->PixelWidth(), mNext->PixelHeight()});
    if (engine::CameraPipelineData* const data = mLeft->PipelineData())
        data->overlays.clear();
    mMaterial.Get()->Texture("_SecondTex", mPicture);
    ZoSequencerDissolveFeature::sequencerDissolveMat = mMaterial.Get();
    ZoSequencerDissolveFeature::targetCam = mNext;
}

void SequenceDissolve::Run(float seconds)
{
    engine::Material* const material = mPicture ? mMaterial.Get() : nullptr;
    if (!material)
        return;
    // Goes from 0 to 1 over the event: 0.5 seconds of 2 give 0.25.
    material->Float("_Alpha", seconds / duration);
    if (engine::Camera* const left = mLeft.Get())
    {
        // The camera before is drawn once more for each step, into the picture instead of onto the
        // screen, so it keeps moving while it fades.
        left->Target(mPicture);
        left->Render();
        left->Target(nullptr); // a later event may cut back to it
    }
}

void SequenceDissolve::End()
{
    // A later dissolve may have put its own camera here already, and its settings must then stay.
    // Identities are compared, so this works even if the camera is gone.
    if (mPicture && ZoSequencerDissolveFeature::targetCam.Identity() == mNext.Identity())
    {
        ZoSequencerDissolveFeature::targetCam = nullptr;
        ZoSequencerDissolveFeature::sequencerDissolveMat = nullptr;
    }
    ZoStelletUtil::Destroy(std::exchange(mPicture, nullptr));
    mMaterial.Release();
}

// Sounds

void SequenceSound::Fire(engine::Sequence&)
{
    const ZoSoundParam record{.SoundPath = sound, .Volume = volume, .Loop = loop, .Is3DLevel = is3D};
    // PlaySound gets mId to fill in, by which Undo later finds the sound. Without an affected node
    // the sound is placed at the origin.
    record.PlaySound(Affected() ? Affected()->GetTransform().Position() : engine::vec3(0), mId);
}

void SequenceSound::End()
{
    // Without a duration the sound goes on after the event, and Undo is left to stop it.
    if (duration > 0)
        Undo();
}

void SequenceSound::Undo()
{
    // An id of 0 means that no sound is known. Setting it back to 0 makes a second call harmless,
    // as when End has already stopped the sound.
    if (ZoAudioMan* const sounds = ZoEngineRoot::SoundMan(); sounds && mId != 0)
        sounds->StopSound(ZO_SOUND_TYPE::SOUND_ACTION, std::exchange(mId, 0));
}

void SequenceSound::Describe(engine::Fields& f)
{
    SequenceEvent::Describe(f);
    f("sound", sound);
    f("volume", volume);
    f("loop", loop);
    f("is3D", is3D);
}

// Regions

void SequenceRegion::Trigger() const
{
    if (ZoLuaMain* const main = ZoLuaMain::Get())
        Logged([&] { main->TrigerRegionEvent(region, isEnter); });
}

void SequenceRegion::Describe(engine::Fields& f)
{
    SequenceEvent::Describe(f);
    f("region", region);
    f("isEnter", isEnter);
}

// Shadows

void SequenceShadowRadius::Fire(engine::Sequence&)
{
    // Kept for Undo, and therefore read before Run writes the first value of the curve.
    mRadiusBefore = ZoShadowManager::GetInstance().ShowShadowRadius();
}

void SequenceShadowRadius::Run(float seconds)
{
    ZoShadowManager::GetInstance().ShowShadowRadius(radius.At(seconds));
}

void SequenceShadowRadius::Undo()
{
    ZoShadowManager::GetInstance().ShowShadowRadius(mRadiusBefore);
}

void SequenceShadowRadius::Describe(engine::Fields& f)
{
    SequenceEvent::Describe(f);
    f("radius", radius);
}
