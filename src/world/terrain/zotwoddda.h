#pragma once

#include "engine/core/math.h"

/// The cells of a grid that a movement passes over, in its order. Columns count from the west edge, rows from the north
/// edge, which is the one with the greatest z.
class ZoTwoDDDA
{
public:
    /// Goes to the first cell; false when the movement passes the box by. The grid fills the box from its north-west
    /// corner on.
    bool Begin(const engine::vec3& start, const engine::vec3& delta, const engine::vec3& mins, const engine::vec3& maxs,
               float cellSize, int columns, int rows);
    /// False when there is no further cell.
    bool Next();
    void Clear();

    int Column() const { return mCell[0]; }
    int Row() const { return mCell[1]; }
    /// Whether it stays above or below the ground of this cell, whose corners have these heights.
    bool PassesOver(float nw, float ne, float sw, float se) const;

private:
    // Parts of the movement: doubles, since a long one crosses thousands of cells.
    double mEnter = 0, mLeave = 0; // of the cell and of the box
    double mNext[2]{}, mEach[2]{}; // the next column or row, and how far apart these are
    double mHeight = 0, mRise = 0;
    int mCell[2]{}, mStep[2]{}, mCount[2]{};
};
