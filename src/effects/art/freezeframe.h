#pragma once

#include "engine/animation/clipplayer.h"
#include "engine/rendering/renderers/particlesystem.h"

/// Each time it is enabled, it stops the game for a moment, while the particles and animations below its node go on in
/// real time. Freezes may overlap: the game goes on when the last one ends.
class FreezeFrameStillPlay : public engine::Component
{
public:
    class AnimationWrap
    {
    public:
        explicit AnimationWrap(engine::ClipPlayer* animation);

        void PlayAnimation(bool isPlay);
        void TickAnimation(float dt);

    private:
        engine::Ref<engine::ClipPlayer> mAnimation;
        std::string mClipName;
        bool mIsPlaying = true;
        float mProgressTime = 0;
    };

    float freezeDuration = 1; // real seconds

    void FreezeFrame(bool isFreeze);
    void Play(bool isPlay);
    void TickParticleSystem(float dt);
    void TickAnimation(float dt);
    void PlayAnimation(bool isPlay);
    void PlayParticleSystem(bool isPlay);

    void Created();
    void Enabled();
    void EachFrame();
    void Disabled();
    void Describe(engine::Fields& f) override;

private:
    double mLastTickTimeStamp = 0, mBeginPlayTimeStamp = 0;
    std::vector<engine::Ref<engine::ParticleSystem>> mParticleSystems; // the topmost ones, which move those below
    std::vector<AnimationWrap> mAnimationWraps;
    bool mIsPlaying = false, mIsFreezing = false;

    static inline int sFreezes = 0;
    static inline float sSavedTimeScale = 1;
};

/// Sets the frame rate when it is created.
class PutOnCameraToLockFrame : public engine::Component
{
public:
    int frameCount = 60;

    void Created();
    void Enabled();
    void Describe(engine::Fields& f) override;
};
