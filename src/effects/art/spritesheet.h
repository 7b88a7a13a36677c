#pragma once

#include "effects/art/replayed.h"
#include "engine/rendering/renderers/renderer.h"

/// The clock of an animation that shows one frame after the other, from the first one on at each enabling.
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
    float _ainmDeltaTime = 0.5f; // seconds a frame
    bool _isDelay = false;       // its renderer is hidden for that time after each enabling
    float _aniDelayTime = 0;

    void Init(int frameCount);
    void Play();
    void Stop();
    void UpdateAnim();
    /// True when there is a frame to show.
    bool UpdateFrameIndex();
    virtual void UpdateFrame(int index) = 0;

    /// Calls Init.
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

/// Steps through the cells of a texture of the shared material: along the rows, from the top down.
class SpriteSheet : public SpriteFrameAnimationBase
{
public:
    int countX = 4, countY = 2;

    void Describe(engine::Fields& f) override;

protected:
    // Both give false without a material.
    bool Cut(engine::PropertyId texture);
    bool ShowCell(engine::PropertyId texture, int index);

private:
    engine::Ref<engine::Renderer> mRender;
};

class ChangeSpriteUVAnim : public SpriteSheet
{
public:
    void UpdateFrame(int index) override;
    void Begin() override;
};

class ChangeSpriteUVAnimForDissoveShader : public SpriteSheet
{
public:
    void UpdateFrame(int index) override;
    void Begin() override;
};
