#pragma once

#include "engine/core/math.h"

enum class FadeType
{
    None = 0,
    SceneColor = 1, // from one tint to another
    Intensity = 2   // darker, and back
};

/// One change of the scene's colour over time: a new tint, or a dip in brightness.
struct FadeInfo
{
    FadeInfo() = default;
    FadeInfo(float time, bool immediate, bool smooth, FadeType type)
        : fadeTime(time), startImmediate(immediate), smoothFromCurColor(smooth), fadeType(type)
    {
    }

    float timeScale = 0.3f;      // of a tint: 1 / its time; of a dip: the part of its time in which it gets darker
    float intensityScale = 0.5f; // the brightness at the bottom of a dip
    float fadeTime = 0;          // seconds; a tint counts them down
    float curTime = 0;           // seconds; a dip counts them up
    float curFadeScale = 1;      // the brightness now
    bool startImmediate = false, isExecuted = false, isFading = false, smoothFromCurColor = false;
    engine::Color colorSrc = engine::WHITE, colorDst = engine::WHITE;
    FadeType fadeType = FadeType::None;

    /// Makes all as new but curFadeScale, isExecuted and isFading.
    void Reset();
    bool IsFinished() const { return !(fadeTime > curTime); }
};

/// The tint and the brightness of the whole scene, and how they fade.
struct ColorFade
{
    explicit ColorFade(const engine::Color& current = engine::WHITE) : sceneColorCur(current) {}

    bool isUseSceneColor = false; // the tint stays on after the fades
    engine::Color sceneColorCur;

    /// Lets both fades wait this many seconds, and one tick more.
    void SetDelayTime(float seconds);
    /// Starts a fade in place of the one of the same type.
    void AddFadeEvent(const FadeInfo& fade);
    void Update(float seconds);
    void Reset();

    void UpdateCurTime(float seconds);
    void FadeLinear(float seconds);
    void FadeInOut(float seconds);
    void SetSceneColor();

private:
    bool mShouldFade = false;
    FadeInfo mSceneColorInfo{0, false, false, FadeType::SceneColor}, mXPInfo{0, false, false, FadeType::Intensity};
    float mDelayTime = 0, mCurTime = 0;
    bool mIsTimeFinish = false;
};
