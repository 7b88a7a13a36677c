/*
 * Adds a circle's start angle, angle step and radius to the list of copied cells: Describe makes
 * them layout fields, and Init, through ChangeView, copies them to the grid.
 */
#include "ui/lists/views/dlgcircleview.h"

#include "script/hook.h"
#include "ui/lists/grids/dlggridcircle.h"

namespace
{
const auto circleViewType = engine::Register<DlgCircleView>("DlgCircleView").Base<DlgDynGridViewBase>();
} // namespace

void DlgCircleView::ChangeCellContainer()
{
    HOOK_OVER_VOID(DlgDynGridViewBase::ChangeCellContainer(), this);
    DlgDynGridViewBase::ChangeCellContainer();
    // A grid of another kind gets only the base's placing; the three fields then have no effect.
    if (auto* const circle = dynamic_cast<DlgGridCircle*>(_uiGridBase.Get()))
    {
        circle->startAngle = startAngle;
        circle->deltaAngle = deltaAngle;
        circle->radius = radius;
    }
}

void DlgCircleView::Describe(engine::Fields& f)
{
    DlgDynGridViewBase::Describe(f);
    f("startAngle", startAngle);
    f("deltaAngle", deltaAngle);
    f("radius", radius);
}
