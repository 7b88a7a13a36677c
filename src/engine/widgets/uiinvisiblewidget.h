#pragma once

#include "engine/widgets/uiwidget.h"

namespace engine
{

/// Draws nothing, but gives its panel a draw call, so that the panel keeps a place among the render queues.
class UIInvisibleWidget : public UIWidget
{
public:
    void OnFill(Verts& verts, UVs& uvs, Cols& cols) override;
};

} // namespace engine
