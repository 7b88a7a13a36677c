#pragma once

#include "engine/core/math.h"

/// Walks through the cells of a grid that a movement passes over, in the order in which it reaches them. Columns count
/// from the west edge, rows from the north edge, which is the one with the greatest z.
class ZoTwoDDDA
{
public:
    /// Goes to the first cell. False when the movement misses the box from `mins` to `maxs`. The grid fills the box
    /// from its north-west corner on.
    bool Begin(const engine::vec3& start, const engine::vec3& delta, const engine::vec3& mins, const engine::vec3& maxs,
               float cellSize, int columns, int rows);
    /// Goes to the next cell. False when there is none.
    bool Next();
    void Clear();

    int Column() const { return mCell[0]; }
    int Row() const { return mCell[1]; }
    /// Whether the movement stays above or below all ground of the current cell, whose corners have these heights.
    bool PassesOver(float nw, float ne, float sw, float se) const;

private:
    // Fractions of the movement. They are doubles, since a long movement crosses thousands of cells.
    double mEnter = 0, mLeave = 0; // where it enters the current cell and leaves the box
    double mNext[2]{}, mEach[2]{}; // where it reaches the next column and the next row, and how far apart these are
    double mHeight = 0, mRise = 0;
    int mCell[2]{}, mStep[2]{}, mCount[2]{};
};
