#pragma once

#include "engine/core/component.h"

namespace engine
{
class Renderer;
}
class ZoImageEffect;

/// Put on a node with a renderer, this distorts the picture. The distortion is on as long as any such node is enabled.
class ZoCommandBufferForDistortMask : public engine::Component
{
public:
    ZoCommandBufferForDistortMask();
    ~ZoCommandBufferForDistortMask() override;

    /// Lets the node always face the camera.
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
