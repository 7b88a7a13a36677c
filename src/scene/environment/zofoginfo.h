#pragma once

#include "engine/rendering/assets/material.h"

#include <optional>

enum class FADE_STATE
{
    NONE = 0,
    FADEING = 1
};

/// The fog and its fades. It remembers what fog the map itself has (Original...).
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
    /// Changes the fog within `time` seconds, or at once for 0. `factor` is for SetSkyBoxFactor. A negative distance
    /// means the map's own.
    void SetFog(bool isUseFog, const Color& color, float start, float end, float factor, float time);
    /// Goes back to the map's own fog within `time` seconds, after a delay. A SetFog in between does not cancel that.
    void ResetFog(float time, float delayTime);
    void Update(float seconds);

    /// Shows this fog at once.
    void SetFogInfo(const Color& color, float start, float end);
    /// Sets how much of the fog lies over the sky, the "_fogFactor" of its material.
    void SetSkyBoxFactor(float factor);
    /// Shows another sky, or none. It gets the factor that was set last.
    void ChangeSky(const engine::Ref<engine::Material>& sky);
    /// Gives the sky's material its own factor back.
    void FreeSky();

private:
    void BeginFade(const Color& color, float start, float end, float factor);
    void Fade(float seconds);
    /// Writes the factor into the sky's material. False while none was set, or when the sky takes none.
    bool GiveSkyFactor();

    std::optional<float> mSkyFactor;    // nothing until the fog is changed
    engine::Ref<engine::Material> mSky; // the sky that has mSkyFactor in place of its own, mOwnFactor
    float mOwnFactor = 0;

    bool mIsResetFog = false;
    float mCurResetTime = 0, mDelayResetTime = 0, mResetFogTime = 0;
};
