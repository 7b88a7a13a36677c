#pragma once

#include "engine/core/counted.h"

namespace engine
{
class RenderTexture;
}

/// What an edition adds to an updater. This one adds nothing.
class ZoUpdateRegionBase : public engine::Counted
{
public:
    virtual void PrepareResourceOnStartLogo();
    virtual void OnRelease();
};

class ZoUpdateRegionOstrevan : public ZoUpdateRegionBase
{
};

/// The home edition. On some phones it plays a movie behind the update, but not on this platform.
class ZoUpdateRegionKalmire : public ZoUpdateRegionBase
{
public:
    static constexpr char UPDATE_MOVIE_NAME[] = "update.mp4";

    ZoUpdateRegionKalmire();
    ~ZoUpdateRegionKalmire() override;

    void PrepareResourceOnStartLogo() override;
    void OnRelease() override;
    void PrepareMovieInIphone();
    engine::RenderTexture* GetRenderTexture() const;

private:
    engine::Ref<engine::RenderTexture> mRenderTexture;
};
