#pragma once

#include "engine/widgets/uipanel.h"
#include "ui/dialog/object/zowivelobject.h"

/// The wrapper of a toolkit panel; a whole dialog is a ZoDlgPanel.
class ZoWivelPanel : public ZoWivelObject
{
public:
    int depth() const;
    void depth(int value);
    engine::UIPanel::RenderQueue renderQueue() const;
    void renderQueue(engine::UIPanel::RenderQueue value);
    int startingRenderQueue() const;
    void startingRenderQueue(int value);

private:
    engine::UIPanel* mUIPanel() const { return Wrapped<engine::UIPanel>(); }
};
