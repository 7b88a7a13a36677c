#pragma once

#include "ui/lists/grids/dlgfixedgrid.h"

/// Cells on an arc around the node, spread evenly to both sides of the start angle.
class DlgGridCircle : public DlgFixedGrid
{
public:
    float startAngle = 270, deltaAngle = 30; // degrees, counter-clockwise from the x axis
    float radius = 100;

    /// Neither argument matters on a circle.
    void ResetChildPositions(int firstChildIndex = 0, bool refresh = true) override;
    void CaculateBorder(const vec3& pos);
    void Describe(engine::Fields& f) override;
};
