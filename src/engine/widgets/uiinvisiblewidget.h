#pragma once

#include "engine/widgets/uiwidget.h"

namespace engine
{

/// Gives its panel a draw call and no pixel, so that the panel holds a place among the render queues.
class UIInvisibleWidget : public UIWidget
{
public:
    void OnFill(Verts& verts, UVs& uvs, Cols& cols) override;
};

} // namespace engine
