#pragma once

#include "engine/core/component.h"

namespace engine
{

/// A component that takes part in the frame's animation pass, between the frame callbacks and the late ones.
class Animated : public Component
{
public:
    ~Animated() override;

    /// Moves all of them on by the scaled time of the frame.
    static void AdvanceAll();

protected:
    /// Adds the component to the pass. It may be called at any time, also twice.
    void JoinPass();
    /// Takes the component out of the pass. It may be called at any time, also twice.
    void LeavePass();
    virtual void Advance(float seconds) = 0;
    void Dead() override;

private:
    std::int32_t mPlace = -1;
};

} // namespace engine
