#pragma once

#include "engine/animation/animated.h"
#include "engine/animation/crossfader.h"

#include <string_view>

namespace engine
{

class Renderer;

/// The cheap way to move an animal: its clips by name, one at a time, without a controller. It stands on the model's
/// node and takes the place of the animator there, which its user disables.
class CrowdPlayer : public Animated
{
public:
    std::vector<Ref<Clip>> clips;

    CrowdPlayer();
    ~CrowdPlayer() override;

    /// Switches the renderer that content gave it; without one the model's own skins show it, and this is only kept.
    void ShowMesh(bool on);
    bool ShowsMesh() const { return mShowsMesh; }

    float Speed() const { return mSpeed; }
    /// A number that is not finite is ignored.
    void Speed(float speed);
    /// 0 seconds: at once. An unknown or empty name changes nothing, and the clip that plays runs on.
    void CrossFade(std::string_view name, float seconds);
    /// The pose stays.
    void Stop() { mIsPlaying = false; }
    bool IsPlaying() const { return mIsPlaying; }
    /// The one last asked for.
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
