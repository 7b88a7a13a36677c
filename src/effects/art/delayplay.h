#pragma once

#include "engine/core/node.h"

/// Each time it is enabled, it holds the animations of its node back for a while; meanwhile they show their first
/// frame.
class DelayPlayAnimation : public engine::Component
{
public:
    float _delayTime = 0; // seconds
    bool _includeChildren = false;

    void DelayAnimation();

    void Enabled();
    void EachFrame();
    void Describe(engine::Fields& f) override;

private:
    void Switch(bool on);

    std::vector<engine::Ref<engine::Component>> mHeldBack; // clip players and animators
    double _startTime = 0;
    bool _isPlayed = false;
};

/// Each time it is enabled, it hides the nodes in `effects` and shows them after `time`. With a time of 0 they stay
/// hidden.
class DelayPlayEffect : public engine::Component
{
public:
    float time = 0; // seconds
    std::vector<engine::Ref<engine::Node>> effects;

    void Enabled();
    void EachFrame();
    void Describe(engine::Fields& f) override;

private:
    void Show(bool on);

    float counter = 0;
};
