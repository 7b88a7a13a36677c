#pragma once

#include "engine/core/node.h"

/// Holds the animations of its node back for a while, each time it is enabled. Till then they show their start.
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

/// Hides nodes each time it is enabled, and shows them after a while; with a time of 0 never.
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
