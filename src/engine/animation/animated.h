#pragma once

#include "engine/core/component.h"

namespace engine
{

/// A component that takes part in the frame's animation pass, between the frame callbacks and the late ones.
class Animated : public Component
{
public:
    ~Animated() override;

    /// The pass, by the scaled frame time.
    static void AdvanceAll();

protected:
    /// Both may be called at any time, and twice.
    void JoinPass();
    void LeavePass();
    virtual void Advance(float seconds) = 0;
    void Dead() override;

private:
    std::int32_t mPlace = -1;
};

} // namespace engine
