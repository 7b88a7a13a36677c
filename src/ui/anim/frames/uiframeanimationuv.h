#pragma once

#include "engine/rendering/renderers/renderer.h"
#include "ui/anim/frames/uiframeanimationbase.h"

/// A frame animation of its node's renderer: each frame is a cell of the main texture, row by row. The texture must
/// repeat.
class UIFrameAnimationUV : public UIFrameAnimationBase
{
public:
    int countX = 4, countY = 2;

    void UpdateFrame(int ainmIndex) override;

    void First();
    void Describe(engine::Fields& f) override;

private:
    std::vector<engine::vec2> offsetArray;
    engine::Ref<engine::Renderer> mRenderer;
};
