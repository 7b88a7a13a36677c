#pragma once

#include "engine/core/component.h"

namespace engine
{
class Renderer;
}
class ZoImageEffect;

/// For a node with a renderer: the picture is distorted as long as one such node is enabled.
class ZoCommandBufferForDistortMask : public engine::Component
{
public:
    ZoCommandBufferForDistortMask();
    ~ZoCommandBufferForDistortMask() override;

    /// The node faces the camera.
    bool IsViewCamera = false;

    void Created();
    void Enabled();
    void Disabled();
    void EachFrame();
    void Describe(engine::Fields& f) override;

private:
    static ZoImageEffect* FindImageEffect();

    engine::Ref<engine::Renderer> _renderer;
    engine::Ref<engine::Transform> cameraTrans;
};
