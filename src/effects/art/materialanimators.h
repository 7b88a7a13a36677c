#pragma once

#include "effects/art/replayed.h"
#include "engine/core/curve.h"
#include "engine/rendering/renderers/renderer.h"

/// Each time it is enabled, it dissolves the material of its renderer; with `isPlayBack` the material comes back after
/// a delay.
class DissoveAniSet : public Replayed<DissoveAniSet>
{
public:
    bool isReverse = false, isPlayBack = false;
    float aniTime = 1, delayTime = 1, playBackTime = 1; // seconds

    void Begin();
    void EachFrame();
    void Describe(engine::Fields& f) override;

private:
    engine::Ref<engine::Material> material;
    double startTime = 0;
};

/// Changes a value of its renderer along a curve, which starts anew each time the component is enabled. The material
/// itself stays unchanged.
class CurveAnimator : public engine::Component
{
public:
    engine::Curve Curve;
    bool Loop = false;

    void Enabled();
    void EachFrame();
    void Describe(engine::Fields& f) override;

protected:
    /// Finds the renderer. If the curve is empty, it becomes a line between these two values.
    void Prepare(float from, float to);
    virtual void Show(float value) = 0;
    void Write(engine::PropertyId id, engine::PropertyValue value);

    engine::Ref<engine::Renderer> mRenderer;

private:
    float mCurTime = 0;
};

/// Animates the alpha of the tint colour.
class ZoScreenDarkAnimAlpha : public CurveAnimator
{
public:
    bool OverrideColor = false; // takes Color; otherwise the tint of the material
    engine::Color Color;

    void Created();
    void Describe(engine::Fields& f) override;

private:
    void Show(float value) override;
};

/// Animates the shader's value "_Process".
class ZoScreenDarkAnimProcess : public CurveAnimator
{
public:
    void Created();

private:
    void Show(float value) override;
};

/// Shrinks and turns the picture on a ground decal, which gets a copy of the mesh for that.
class ZoEffectMatchGroundUVAni : public engine::Component
{
public:
    float scale = 1;     // the picture's share of the decal's area, 0 to 1
    float rotationY = 0; // degrees
    bool isRotate = false;

    /// Ends the animation for good: the picture stays as it is.
    void AlreadyPlayedByZoEffect();

    void First() { EachFrame(); } // or its first picture would fill the decal
    void EachFrame();
    void Describe(engine::Fields& f) override;

private:
    engine::Ref<engine::Mesh> mMesh;
    std::vector<engine::vec2> uvNew; // the texture coordinates as they were at first
    bool _isPlayUVAniByZoEffect = false;
};
