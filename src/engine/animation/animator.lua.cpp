#include "engine/animation/animator.h"
#include "engine/animation/armature.h"
#include "engine/animation/clipplayer.h"
#include "script/class.h"

namespace engine
{

namespace
{

void Describe(script::Members<Clip>& c)
{
    c.Property("Length", &Clip::Length);
    c.Field("isLooping", &Clip::isLooping);
}
const script::Class<Clip> clipsForScripts("Clip", Describe);

void Describe(script::Members<Animator>& c)
{
    using Name = const std::string&;
    c.Operation(
        "Play", [](Animator& a, Name state, int layer, float time) { a.Play(state, layer, time); },
        script::Default(Animator::ANY_LAYER, 0.0f));
    c.Operation(
        "CrossFade", [](Animator& a, Name state, float seconds, int layer) { a.CrossFade(state, layer, seconds); },
        script::Default(Animator::ANY_LAYER));
    c.Operation("GetBool", [](Animator& a, Name name) { return a.Bool(name); });
    c.Operation("SetBool", [](Animator& a, Name name, bool value) { a.Bool(name, value); });
    c.Operation("GetFloat", [](Animator& a, Name name) { return a.Float(name); });
    c.Operation("SetFloat", [](Animator& a, Name name, float value) { a.Float(name, value); });
    /// Whether a layer is in that state. During a fade it is in the one being left, unless that has no clip.
    c.Operation("IsInState", [](Animator& a, Name state, int layer) { return a.CurrentState(layer).Is(state); });
    /// How often a layer's state has gone through its clip: 2.25 is a quarter into the third time. During a fade it is
    /// the state being left.
    c.Operation("NormalisedTime", [](Animator& a, int layer) { return a.CurrentState(layer).normalisedTime; });
    c.Operation("CurrentClip", &Animator::CurrentClip);
    c.Operation("Update", &Animator::Update);
}
const script::Class<Animator> animatorsForScripts("Animator", Describe);

void Describe(script::Members<ClipPlayer>& c)
{
    using Name = const std::string&;
    c.Operation(
        "Play", [](ClipPlayer& p, Name name) { return name.empty() ? p.Play() : p.Play(name); }, script::Default(""));
    c.Operation("Stop", [](ClipPlayer& p) { p.Stop(); });
    c.Property("IsPlaying", [](ClipPlayer& p) { return p.IsPlaying(); });
}
const script::Class<ClipPlayer> clipPlayersForScripts("ClipPlayer", Describe);

void Describe(script::Members<Armature>& c)
{
    c.Operation("Play", &Armature::Play, script::Default(""));
    c.Operation("Stop", &Armature::Stop);
    c.Property("Playing", &Armature::Playing);
}
const script::Class<Armature> armaturesForScripts("Armature", Describe);

} // namespace

} // namespace engine
