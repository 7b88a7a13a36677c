#pragma once

#include "engine/rendering/camera.h"

/// Keeps a piece of UI that stands in the world facing a camera, and of one size in its picture.
class UI3DController : public engine::Component
{
public:
    static constexpr float SCALE_RATIO = 0.003f;

    engine::Ref<engine::Camera> _targetCamera; // null: the game's
    bool _faceToCamera = true, _keepScale = true;
    float _scale = 1;

    static void LateUpdateUI3DController();
    void _LateUpdate();
    void ForceUpdate();

    void Enabled();
    void Disabled();
    void Describe(engine::Fields& f) override;

private:
    static inline std::vector<UI3DController*> msUI3DControllers;
};
