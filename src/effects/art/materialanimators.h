#pragma once

#include "effects/art/replayed.h"
#include "engine/core/curve.h"
#include "engine/rendering/renderers/renderer.h"

/// Dissolves its renderer's own material once at each enabling, and perhaps brings it back.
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

/// Follows a curve from each enabling on, for a value in its renderer's block.
class CurveAnimator : public engine::Component
{
public:
    engine::Curve Curve;
    bool Loop = false;

    void Enabled();
    void EachFrame();
    void Describe(engine::Fields& f) override;

protected:
    /// An empty curve becomes the line between the two values.
    void Prepare(float from, float to);
    virtual void Show(float value) = 0;
    void Write(engine::PropertyId id, engine::PropertyValue value);

    engine::Ref<engine::Renderer> mRenderer;

private:
    float mCurTime = 0;
};

class ZoScreenDarkAnimAlpha : public CurveAnimator
{
public:
    bool OverrideColor = false; // else the material's tint is taken
    engine::Color Color;

    void Created();
    void Describe(engine::Fields& f) override;

private:
    void Show(float value) override;
};

class ZoScreenDarkAnimProcess : public CurveAnimator
{
public:
    void Created();

private:
    void Show(float value) override;
};

/// Shrinks and turns the picture on a ground decal, on a mesh of its own.
class ZoEffectMatchGroundUVAni : public engine::Component
{
public:
    float scale = 1;     // of the area, 0 to 1
    float rotationY = 0; // degrees
    bool isRotate = false;

    /// It changes nothing from then on.
    void AlreadyPlayedByZoEffect();

    void EachFrame();
    void Describe(engine::Fields& f) override;

private:
    engine::Ref<engine::Mesh> mMesh;
    std::vector<engine::vec2> uvNew; // as they were at first
    bool _isPlayUVAniByZoEffect = false;
};
