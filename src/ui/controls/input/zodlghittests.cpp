/*
 * Wraps the components that report clicks on links in a text and that test points against a
 * polygon on a map. The calls go straight to the component; the wrappers keep no state.
 */
#include "ui/controls/input/zodlghittests.h"

#include "ui/controls/forward.h"
#include "ui/dialog/object/zodlginternaltools.h"

namespace
{
const auto linkWrappers =
    WrapperClass<ZoDlgLinkLabelClick, ZoWivelObject>("ZoDialog.ZoDlgLinkLabelClick").OfComponent<UILinkLabelClick>();
const auto mapRegionWrappers =
    WrapperClass<ZoDlgPolygonMapNode, ZoWivelObject>("ZoDialog.ZoDlgPolygonMapNode").OfComponent<UIPolygonMapNode>();
} // namespace

FORWARD(ZoDlgLinkLabelClick, mLinkLabelClick, SetOnClickCallback,
        (const UILinkLabelClick::LinkLabelClickDelegate& callback), callback)

void ZoDlgLinkLabelClick::OnRelease()
{
    HOOK_OVER_VOID(ZoWivelObject::OnRelease(), this);
    ZoWivelObject::OnRelease();
    // The component drops the callback itself, so no click reaches a script after the release.
    if (mLinkLabelClick())
        mLinkLabelClick()->ReleaseCallback();
}

// Without the component, no point counts as inside.
FORWARD_QUERY_AS(ZoDlgPolygonMapNode, mPolygonMapNode, bool, CheckPositionIn, (const engine::vec2& pos),
                 CheckPositionIn(pos), false, pos)
FORWARD(ZoDlgPolygonMapNode, mPolygonMapNode, SetPolygonColliderPoints, (const std::vector<engine::vec2>& points),
        points)
