#pragma once

#include "ui/lists/views/dlgdyngridviewbase.h"

/// A list on a DlgGridCircle, to which the view hands its three fields.
class DlgCircleView : public DlgDynGridViewBase
{
public:
    float startAngle = 270, deltaAngle = 30, radius = 100;

    void Describe(engine::Fields& f) override;

protected:
    void ChangeCellContainer() override;
};
