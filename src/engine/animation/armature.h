#pragma once

#include "engine/animation/rig.h"
#include "engine/core/component.h"

namespace engine
{

class ClipPlayer;

/// A flat figure: its parts are widgets below its node, and the ClipPlayer on the same node has the clips that move
/// them.
class Armature : public Component
{
public:
    /// The clip that it plays whenever it is shown.
    std::string animationName;

    /// Plays a clip from its start, after all parts have gone back to their places; without a name its own clip. False
    /// for an unknown one, and while the figure is hidden.
    bool Play(const std::string& clip = "");
    /// Stops. The parts stay as they are.
    void Stop();
    /// The name of the clip that plays; empty when it has ended.
    std::string Playing() const;

    /// Does nothing, since figures share no data.
    static void ClearSharedData() {}

    void Enabled();
    void Describe(Fields& f) override;

protected:
    void Dead() override;

private:
    void PutAtRest(const ClipPlayer& player);

    Rig mRig;
};

} // namespace engine
