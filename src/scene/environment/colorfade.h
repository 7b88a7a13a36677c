#pragma once

#include "engine/core/math.h"

enum class FadeType
{
    None = 0,
    SceneColor = 1, // from one tint to another
    Intensity = 2   // darker, and back
};

/// One timed change of the scene's colour.
struct FadeInfo
{
    FadeInfo() = default;
    FadeInfo(float time, bool immediate, bool smooth, FadeType type)
        : fadeTime(time), startImmediate(immediate), smoothFromCurColor(smooth), fadeType(type)
    {
    }

    float timeScale = 0.3f;      // of a tint: one divided by its time; of a dip: the share in which it goes down
    float intensityScale = 0.5f; // how far a dip goes
    float fadeTime = 0;          // a tint counts it down
    float curTime = 0;           // a dip counts it up
    float curFadeScale = 1;
    bool startImmediate = false, isExecuted = false, isFading = false, smoothFromCurColor = false;
    engine::Color colorSrc = engine::WHITE, colorDst = engine::WHITE;
    FadeType fadeType = FadeType::None;

    /// The present scale and the two marks stay.
    void Reset();
    bool IsFinished() const { return !(fadeTime > curTime); }
};

/// The tint and the brightness of the whole scene, with their fades.
struct ColorFade
{
    explicit ColorFade(const engine::Color& current = engine::WHITE) : sceneColorCur(current) {}

    bool isUseSceneColor = false; // the tint stays on after the fades
    engine::Color sceneColorCur;

    /// Both fades wait that long, and one tick more.
    void SetDelayTime(float seconds);
    /// In place of the one of its type.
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
