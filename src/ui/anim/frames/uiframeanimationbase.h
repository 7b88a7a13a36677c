#pragma once

#include "engine/core/component.h"

/// Steps through a number of frames, at most one in a frame of the game. Its kinds say what it means to show one.
class UIFrameAnimationBase : public engine::Component
{
public:
    enum class Style
    {
        Once,
        Loop,
        PingPong
    };
    enum class State
    {
        Playing,
        Stoped
    };

    Style _style = Style::Loop;
    bool playAutomatically = true;
    float _ainmDeltaTime = 0.5f; // seconds of game time for a frame

    /// Plays from the first frame, or without `isReset` from where it is.
    void Play(bool isReset);
    void Stop();
    virtual void UpdateFrame(int ainmIndex) = 0;
    virtual void Release();

    void Enabled();
    void EachFrame();
    void Destroyed();
    void Describe(engine::Fields& f) override;

protected:
    /// Sets the number of frames. The animation then plays or stops as `playAutomatically` says, and keeps its place.
    void Init(int animFrameCount);
    void UpdateAnim();
    /// Goes to the next frame; false when there is none to show.
    bool UpdateFrameIndex();
    /// Whether a list has that frame. It does not when it was replaced by a shorter one, and that is logged as an
    /// error.
    static bool HasFrame(const std::vector<std::string>& frames, int ainmIndex);

private:
    int Bounce();

    int mAnimIndex = -1;
    float mPassTime = 0;
    int mAnimFrameCount = -1; // until Init
    State mState = State::Playing;
    bool mIsPlayingForward = false;
};
