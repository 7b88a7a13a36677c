#pragma once

#include "engine/core/component.h"

namespace engine
{

/// What an armature plays; scripts get it as it is.
class ArmatureAnimation : public Object
{
public:
    std::string playing; // empty until it was started
    bool isPlaying = false;
};

/// A flat figure with bones, in an effect of the user interface. It tells that it plays, and draws nothing.
class Armature : public Component
{
public:
    std::string animationName;

    /// Starts the animation of that name.
    void Play();
    ArmatureAnimation* Animation() const { return mAnimation; }

    /// Armatures share nothing, so there is nothing to clear.
    static void ClearSharedData() {}

    void Describe(Fields& f) override;

private:
    Ref<ArmatureAnimation> mAnimation = Make<ArmatureAnimation>();
};

} // namespace engine
