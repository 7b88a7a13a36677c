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
    /// These add the component to the pass and take it out. They may be called at any time, also twice.
    void JoinPass();
    void LeavePass();
    virtual void Advance(float seconds) = 0;
    void Dead() override;

private:
    std::int32_t mPlace = -1;
};

} // namespace engine
