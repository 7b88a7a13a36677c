#pragma once

#include "engine/animation/animated.h"
#include "engine/animation/crossfader.h"

#include <string_view>

namespace engine
{

class Renderer;

/// A cheap way to animate an animal: it plays clips by name, one at a time, without a controller. It stands on the
/// model's node in place of the animator, which the client disables.
class CrowdPlayer : public Animated
{
public:
    std::vector<Ref<Clip>> clips;

    CrowdPlayer();
    ~CrowdPlayer() override;

    /// Shows or hides the renderer that content has given it. Without one the value is only kept.
    void ShowMesh(bool on);
    bool ShowsMesh() const { return mShowsMesh; }

    float Speed() const { return mSpeed; }
    /// A number that is not finite is ignored.
    void Speed(float speed);
    /// Fades to a clip; 0 seconds change at once. With an unknown or empty name the clip that plays runs on.
    void CrossFade(std::string_view name, float seconds);
    /// Stops the clip. The nodes stay as they are.
    void Stop() { mIsPlaying = false; }
    /// Stops the clip and puts the nodes back to rest: whoever moves them next may not move them all.
    void End();
    bool IsPlaying() const { return mIsPlaying; }
    /// The clip last asked for.
    Clip* CurrentClip() const { return mFader.entered.clip; }

    void Enabled() { JoinPass(); }
    void Disabled() { LeavePass(); }
    void Describe(Fields& f) override;

protected:
    void Advance(float seconds) override;
    void Dead() override;

private:
    Ref<Renderer> mRenderer;
    bool mShowsMesh = true, mIsPlaying = false;
    float mSpeed = 1;
    Rig mRig;
    CrossFader mFader;
};

} // namespace engine
