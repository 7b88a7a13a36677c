#pragma once

#include "engine/animation/rig.h"

namespace engine
{

/// One layer of a pose: the clip that plays and, while it fades in, the one before it.
class CrossFader
{
public:
    struct Playback
    {
        int state = 0;   // a number that its owner gives it
        double time = 0; // normalised
        Ref<Clip> clip;
        std::vector<std::int32_t> slots; // the place of each track in the pose; empty until Bind

        /// The seconds of one time through a clip. It is 1 without a clip, and for a clip without length.
        static float RoundOf(const Clip* clip) { return clip && clip->Length() > 0 ? clip->Length() : 1; }
        /// Changes the clip, which goes on at the same normalised time.
        void Use(Clip* other);
        void Advance(double seconds) { time += seconds / RoundOf(clip); }
    };

    Playback entered, left; // `left` is only used during a fade

    bool IsFading() const { return mFadeLength > 0; }
    /// False when the layer moves nothing.
    bool Moves() const { return entered.clip || IsFading(); }
    /// Plays a clip at once, without a fade.
    void Cut(int state, Clip* clip, double time);
    /// Fades to a clip. During another fade it starts from the pose as last shown, which then stands still.
    void Fade(int state, Clip* clip, double time, float seconds, const Rig& rig);
    /// Moves the fade on. True when it has to end.
    bool AdvanceFade(float seconds);
    void EndFade();

    /// Finds the places of a new clip's tracks in the pose. `mask` lists the paths that may be moved, in alphabetical
    /// order; null allows all.
    void Bind(Rig& rig, const Node& root, const std::vector<std::string>* mask);
    /// Puts this layer over a pose. Bind has to be called first.
    void LayOver(std::span<vec4> pose, const Rig& rig);

private:
    /// The layer's value for a slot, and how much of it covers the layers below.
    struct Cover
    {
        vec4 value{0};
        float share = 0;
    };
    void Show(const Playback& playback, const Rig& rig);

    float mFadeLength = 0, mFaded = 0;
    bool mIsFrozen = false;
    std::vector<Cover> mShown, mFrozen;
};

} // namespace engine
