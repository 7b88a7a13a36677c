/*
 * Forwards depth and render queue settings to a UIPanel; without one, the two numbers read as -1
 * and the queue mode as Automatic.
 */
#include "ui/controls/widgets/zowivelpanel.h"

#include "ui/controls/forward.h"
#include "ui/dialog/object/zodlginternaltools.h"

using engine::UIPanel;

namespace
{
const auto panelWrappers = WrapperClass<ZoWivelPanel, ZoWivelObject>("ZoDialog.ZoWivelPanel").OfComponent<UIPanel>();
} // namespace

FORWARD_PROPERTY(ZoWivelPanel, mUIPanel, int, depth, -1)
FORWARD_FIELD(ZoWivelPanel, mUIPanel, UIPanel::RenderQueue, renderQueue, UIPanel::RenderQueue::Automatic)
FORWARD_FIELD(ZoWivelPanel, mUIPanel, int, startingRenderQueue, -1)
