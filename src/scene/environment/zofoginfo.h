#pragma once

#include "engine/rendering/assets/material.h"

#include <optional>

enum class FADE_STATE
{
    NONE = 0,
    FADEING = 1
};

/// The fog with its fades, and what the map itself had.
struct ZoFogInfo
{
    using Color = engine::Color;

    FADE_STATE State = FADE_STATE::NONE;
    bool UseFog = false;
    float FadeTime = 0, FadeScale = 0;

    bool OriginalUseFog = false;
    Color OriginalColor;
    float OriginalNearDistance = 0, OriginalFarDistance = 0, OriginalSkyFactor = 0;

    Color FadeBeginColor, FadeEndColor;
    float FadeNearBeginDistance = 0, FadeNearStopDistance = 0;
    float FadeFarBeginDistance = 0, FadeFarStopDistance = 0;
    float FadeBeginScale = 0, FadeEndScale = 0;

    void SetOriginalInfo(bool usefog, const Color& oricolor, float orineardis, float orifardis);
    /// A negative distance means the map's own.
    void SetFog(bool isUseFog, const Color& color, float start, float end, float factor, float time);
    /// A later SetFog doesn't call a waiting reset off.
    void ResetFog(float time, float delayTime);
    void Update(float seconds);

    void SetFogInfo(const Color& color, float start, float end);
    /// How much of the fog lies over the sky: its material's "_fogFactor".
    void SetSkyBoxFactor(float factor);
    /// Another sky, or none, comes into force. It gets what the fog was last given.
    void ChangeSky(const engine::Ref<engine::Material>& sky);
    /// The sky's material gets its own factor back.
    void FreeSky();

private:
    void BeginFade(const Color& color, float start, float end, float factor);
    void Fade(float seconds);
    /// False when there is none to give, or no sky that takes it.
    bool GiveSkyFactor();

    std::optional<float> mSkyFactor;    // none until the fog is changed
    engine::Ref<engine::Material> mSky; // that has it, in place of its own
    float mOwnFactor = 0;

    bool mIsResetFog = false;
    float mCurResetTime = 0, mDelayResetTime = 0, mResetFogTime = 0;
};
