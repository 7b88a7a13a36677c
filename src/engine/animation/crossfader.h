#pragma once

#include "engine/animation/rig.h"

namespace engine
{

/// One layer of a pose: a clip at its time and, while it fades in, the one before it.
class CrossFader
{
public:
    struct Playback
    {
        int state = 0;   // the owner's name for it
        double time = 0; // normalised
        Ref<Clip> clip;
        std::vector<std::int32_t> slots; // for each track; empty until it is bound

        /// Without a clip, or with one of no length, a round takes a second.
        static float RoundOf(const Clip* clip) { return clip && clip->Length() > 0 ? clip->Length() : 1; }
        /// Another clip goes on at the same normalised time.
        void Use(Clip* other);
        void Advance(double seconds) { time += seconds / RoundOf(clip); }
    };

    Playback entered, left; // `left` counts while it fades

    bool IsFading() const { return mFadeLength > 0; }
    /// False when it leaves every pose as it is.
    bool Moves() const { return entered.clip || IsFading(); }
    void Cut(int state, Clip* clip, double time);
    /// Into a running fade: from the pose as last shown, which stands still.
    void Fade(int state, Clip* clip, double time, float seconds, const Rig& rig);
    /// True when the fade is due to end.
    bool AdvanceFade(float seconds);
    void EndFade();

    /// Finds the slots of new clips; the mask lists the paths that may be written, in order.
    void Bind(Rig& rig, const Node& root, const std::vector<std::string>* mask);
    /// Lays this layer over a pose. Needs Bind first.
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
