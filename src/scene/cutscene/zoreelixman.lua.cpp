/*
 * Offers the cut-scene manager to scripts. A static object hands the describing function to the
 * script layer, and that function lists members under the names by which scripts reach them. The
 * functions are bound by pointer, so their parameters come from the header, and a change there
 * changes what scripts must pass.
 */
#include "scene/cutscene/zoreelixman.h"
#include "engine/rendering/camera.h"
#include "engine/sequence/sequence.h"
#include "model/preloadmod.h"
#include "script/class.h"

namespace
{

void DescribeCutScenes(script::Members<ZoReelixMan>& c)
{
    using T = ZoReelixMan;
    c.Property("Instance", &T::Instance);
    c.Field("bEditor", &T::bEditor);
    // Each `&T::` below must name a single function; a second overload in the header would make
    // the expression ambiguous.
    c.Operation("Init", &T::Init);
    c.Operation("GetString", &T::GetString);
    c.Operation("PlaySequencer", &T::PlaySequencer);
    c.Operation("SetObserverPositionAndRotation", &T::SetObserverPositionAndRotation);
    c.Operation("Tick", &T::Tick);
    c.Operation("StopCurSequencer", &T::StopCurSequencer);
    c.Operation("PauseCurSequencer", &T::PauseCurSequencer);
    c.Operation("ResumeCurSequencer", &T::ResumeCurSequencer);
    c.Operation("ReleaseReelixMan", &T::ReleaseReelixMan);
    c.Operation("PreloadProcess", &T::PreloadProcess);
    c.Operation("ResetModTransform", &T::ResetModTransform);
    c.Operation("ReleaseModRes", &T::ReleaseModRes);
    c.Operation("ReleaseSequencerInstanceRes", &T::ReleaseSequencerInstanceRes);
    c.Operation("GetCurSequencer", &T::GetCurSequencer);
    c.Operation("GetCurSequencerPath", &T::GetCurSequencerPath);
    // Gives the same as GetCurSequencerPath, which it calls. ActiveCamera below stands in the same
    // relation to GetCurSequencerActiveCamera.
    c.Property("SequencePath", &T::SequencePath);
    c.Operation("IsShowUI", &T::IsShowUI);
    c.Operation("IsPlaying", &T::IsPlaying);
    c.Operation("IsCurSequencerCanSkip", &T::IsCurSequencerCanSkip);
    c.Operation("GetCurSequencerSkipDelayTime", &T::GetCurSequencerSkipDelayTime);
    c.Operation("GetCurSequencerActiveCamera", &T::GetCurSequencerActiveCamera);
    c.Property("ActiveCamera", &T::ActiveCamera);
    c.Operation("GetShowDataSet", &T::GetShowDataSet);
    c.Operation("IsLastSequencerCamera", &T::IsLastSequencerCamera);
}
// DescribeCutScenes is local to this unnamed namespace, so this object is the only thing that
// leads to it.
const script::Class<ZoReelixMan> offeredCutScenes("ZoReelixMan", DescribeCutScenes);
const script::CallbackName beforePreLoadMod("ZoReelixMan.BeforePreLoadMod");

} // namespace
