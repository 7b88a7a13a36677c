#pragma once

#include "camera/postfx/effectasset.h"
#include "engine/core/curve.h"
#include "engine/sequence/sequenceevent.h"

namespace engine
{
class Camera;
class RenderTexture;
} // namespace engine
class HeatDistortion;
class SepiaTone;

/// The character that the affected node's PreLoadMod has loaded plays an action. It is stopped after the event's
/// duration; without one it plays to its end. A hidden character is shown first.
class SequenceAction : public engine::SequenceEvent
{
public:
    std::string action;

    void Describe(engine::Fields& f) override;

protected:
    void Fire(engine::Sequence& sequence) override;
    void End() override;
};

/// The air shimmers before the affected camera.
class SequenceHeatDistortion : public engine::SequenceEvent
{
public:
    SequenceHeatDistortion();
    ~SequenceHeatDistortion() override;

    float heatTime = 0.3f, heatForce = 0.02f, heatScale = 1;

    void Describe(engine::Fields& f) override;

protected:
    void Fire(engine::Sequence& sequence) override;
    void Run(float seconds) override;
    void End() override;

private:
    void TakeEffect();

    engine::Ref<HeatDistortion> mEffect;
};

/// The picture of the affected camera turns brown like an old photograph.
class SequenceSepia : public engine::SequenceEvent
{
public:
    SequenceSepia();
    ~SequenceSepia() override;

    float fadeDuration = 0; // seconds until it is fully brown; 0: at once

    void Describe(engine::Fields& f) override;

protected:
    void Run(float seconds) override;
    void End() override;

private:
    engine::Ref<SepiaTone> mEffect;
};

/// Switches to the affected camera while the picture of the camera before fades out.
class SequenceDissolve : public engine::SequenceCut
{
public:
    SequenceDissolve();
    ~SequenceDissolve() override;

    void Preload() override;

protected:
    void Fire(engine::Sequence& sequence) override;
    void Run(float seconds) override;
    void End() override;

private:
    EffectMaterial mMaterial;
    engine::Ref<engine::Camera> mLeft, mNext;
    engine::Ref<engine::RenderTexture> mPicture;
};

/// A sound plays, at the affected node if it is 3D. It is stopped after the event's duration; without one it plays to
/// its end. No sound outlasts the cut-scene. The ear stays with the game's camera, which may be too far away for 3D
/// sounds, unless the cut-scene's camera has an AudioListener.
class SequenceSound : public engine::SequenceEvent
{
public:
    std::string sound; // its path
    float volume = 1;
    bool loop = false, is3D = false;

    void Describe(engine::Fields& f) override;

protected:
    void Fire(engine::Sequence&) override;
    void End() override;
    void Undo() override;

private:
    std::int32_t mId = 0; // of the sound that plays
};

/// Tells the scripts to carry out what happens when the player enters or leaves a region. They are told too when the
/// cut-scene is skipped before.
class SequenceRegion : public engine::SequenceEvent
{
public:
    std::uint32_t region = 0;
    bool isEnter = true;

    void Describe(engine::Fields& f) override;

protected:
    void Fire(engine::Sequence&) override { Trigger(); }
    void Skipped() override { Trigger(); }

private:
    void Trigger() const;
};

/// The radius in which characters cast shadows follows a curve, and is put back when the cut-scene goes.
class SequenceShadowRadius : public engine::SequenceEvent
{
public:
    engine::Curve radius;

    void Describe(engine::Fields& f) override;

protected:
    void Fire(engine::Sequence& sequence) override;
    void Run(float seconds) override;
    void Undo() override;

private:
    float mRadiusBefore = 0;
};
