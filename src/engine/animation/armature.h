#pragma once

#include "engine/core/component.h"

namespace engine
{

/// The state of an armature's animation, as scripts read it.
class ArmatureAnimation : public Object
{
public:
    std::string playing; // the name of the animation; empty until it was started
    bool isPlaying = false;
};

/// A flat figure with bones, in an effect of the user interface. It only says that it plays, and draws nothing.
class Armature : public Component
{
public:
    std::string animationName;

    /// Starts the animation that `animationName` names.
    void Play();
    ArmatureAnimation* Animation() const { return mAnimation; }

    /// Does nothing, since armatures share no data.
    static void ClearSharedData() {}

    void Describe(Fields& f) override;

private:
    Ref<ArmatureAnimation> mAnimation = Make<ArmatureAnimation>();
};

} // namespace engine
