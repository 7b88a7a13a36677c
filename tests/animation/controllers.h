#pragma once

#include "engine/animation/controller.h"

/// Clips and controllers made in code, for the tests of all rooms that animate.

/// Moves a node along x from one place to another.
inline engine::Ref<engine::Clip> SlideClip(std::string name, std::string node, float from, float to, float length = 1,
                                           bool isLooping = false)
{
    const engine::Track track{
        std::move(node), engine::Channel::Position, {0, length}, {{from, 0, 0, 0}, {to, 0, 0, 0}}};
    const auto clip = engine::Make<engine::Clip>(std::move(name), length, std::vector{track});
    clip->isLooping = isLooping;
    return clip;
}

/// The fifteen layers that characters have, without masks.
inline engine::Ref<engine::Controller> CharacterController()
{
    std::vector<engine::Controller::Layer> layers;
    std::vector<engine::Controller::Parameter> parameters;
    for (const std::string name : {"BaseLayer", "StandbyLayer", "SmallHitLayer", "RunLayer", "AttackLayer",
                                   "DownMoveLayer", "MixDownLayer", "MixMiddleLayer", "MixUpLayer", "BigHitLayer",
                                   "SkillLayer", "ControlLayer", "DisplaceControlLayer", "MixFaceLayer", "DieLayer"})
    {
        const std::string speed = name + "_Speed", atOnce = name + "_Imm";
        parameters.insert(parameters.end(), {{name}, {atOnce}, {speed, 1}});
        layers.push_back({name,
                          {{"stop"}, {"active0", nullptr, speed, name}, {"active1", nullptr, speed, name + "1"}},
                          {{"", "stop", {{atOnce}}, 0}, {"", "stop", {{name}}, 0.2f}}});
    }
    return engine::Make<engine::Controller>(std::move(layers), std::move(parameters));
}
