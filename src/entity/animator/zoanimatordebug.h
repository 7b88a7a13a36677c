#pragma once

#include "engine/animation/controller.h"

/// Logs when a state of an animator controller is entered or left. Put it on the states that you want to watch.
class ZoAnimatorDebug : public engine::StateBehaviour
{
public:
    void Entered(engine::Animator& animator, const engine::StateInfo& state, int layer) override;
    void Left(engine::Animator& animator, const engine::StateInfo& state, int layer) override;

    static std::string GetObjName(engine::Animator& animator);
    static std::string GetCurrentAnimatorClipInfoName(engine::Animator& animator, int layer);
    static std::string GetStateName(const engine::StateInfo& state);

private:
    static void Log(const char* event, engine::Animator& animator, const engine::StateInfo& state, int layer);
};
