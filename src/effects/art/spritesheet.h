#pragma once

#include "effects/art/replayed.h"
#include "engine/rendering/renderers/renderer.h"

/// The clock of an animation that shows one picture after the other. It starts with the first one each time it is
/// enabled.
class SpriteFrameAnimationBase : public Replayed<SpriteFrameAnimationBase>
{
public:
    enum class Style
    {
        Once = 0,
        Loop = 1,
        PingPong = 2
    };
    enum class State
    {
        Playing = 0,
        Stoped = 1
    };

    Style _style = Style::Loop;
    bool playAutomatically = true;
    float _ainmDeltaTime = 0.5f; // seconds that each picture stays
    bool _isDelay = false;       // hides the renderer for _aniDelayTime seconds after each enabling
    float _aniDelayTime = 0;

    void Init(int frameCount);
    void Play();
    void Stop();
    void UpdateAnim();
    /// Goes on to the next picture. False when there is none to show.
    bool UpdateFrameIndex();
    virtual void UpdateFrame(int index) = 0;

    /// Called when the animation starts. It must call Init with the number of pictures.
    virtual void Begin() = 0;
    void Enabled();
    void EachFrame();
    void Describe(engine::Fields& f) override;

private:
    void ShowRenderer(bool on);

    int _ainmIndex = 0;
    float _passTime = 0;
    int _animFrameCount = -1;
    State _state = State::Playing;
    bool _isPlayingForward = false;
    double _aniStartTime = 0;
    bool mHasWaited = false;
};

/// Shows the cells of a texture one after the other, row by row from the top. It changes the shared material, so
/// everything with that material shows the same cell.
class SpriteSheet : public SpriteFrameAnimationBase
{
public:
    int countX = 4, countY = 2;

    void Describe(engine::Fields& f) override;

protected:
    // Cut makes the texture show a single cell, and ShowCell chooses which one. Both give false without a material.
    bool Cut(engine::PropertyId texture);
    bool ShowCell(engine::PropertyId texture, int index);

private:
    engine::Ref<engine::Renderer> mRender;
};

/// A sprite sheet in the texture "_MainTex".
class ChangeSpriteUVAnim : public SpriteSheet
{
public:
    void UpdateFrame(int index) override;
    void Begin() override;
};

/// A sprite sheet in the texture "_dissoveTex".
class ChangeSpriteUVAnimForDissoveShader : public SpriteSheet
{
public:
    void UpdateFrame(int index) override;
    void Begin() override;
};
