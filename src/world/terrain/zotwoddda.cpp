/*
 * Clips a movement to a box and then steps from cell to cell, each time over the border that comes
 * first. Begin must succeed before Next or PassesOver mean anything, since it sets the fractions
 * that both read. Positions along the path are fractions of the movement from 0 to 1.
 */
#include "world/terrain/zotwoddda.h"

#include "script/hook.h"

#include <algorithm>
#include <cmath>
#include <limits>

using engine::vec3;

namespace
{

constexpr double NEVER = std::numeric_limits<double>::infinity();
constexpr float MARGIN = 0.001f; // keeps movements along the faces of the box

} // namespace

bool ZoTwoDDDA::Begin(const vec3& start, const vec3& delta, const vec3& mins, const vec3& maxs, float cellSize,
                      int columns, int rows)
{
    if (columns <= 0 || rows <= 0 || !std::isfinite(double(start.x) + start.y + start.z + delta.x + delta.y + delta.z))
        return false;
    mEnter = 0;
    mLeave = 1;
    // Each axis narrows the part of the movement inside the box. Leaving the margin aside, a start
    // at -10, a delta of 20 and a box from 0 to 8 give 0.5 to 0.9.
    for (int axis = 0; axis < 3; ++axis)
    {
        const double below = double(mins[axis]) - MARGIN - start[axis],
                     above = double(maxs[axis]) + MARGIN - start[axis];
        if (delta[axis] == 0)
        {
            if (!(below <= 0 && above >= 0))
                return false;
            continue;
        }
        const double a = below / delta[axis], b = above / delta[axis];
        mEnter = std::max(mEnter, std::min(a, b));
        mLeave = std::min(mLeave, std::max(a, b));
    }
    if (!(mEnter <= mLeave))
        return false;

    // Along columns and along rows, both from the north-west corner.
    const double ways[2] = {delta.x, -double(delta.z)},
                 offsets[2] = {double(start.x) - mins.x, double(maxs.z) - start.z};
    mCount[0] = columns;
    mCount[1] = rows;
    for (int i = 0; i < 2; ++i)
    {
        const double place = (offsets[i] + ways[i] * mEnter) / cellSize;
        mStep[i] = ways[i] < 0 ? -1 : 1;
        // On a border the cell ahead counts: place 3 is cell 3 going forwards and cell 2 going
        // backwards.
        const double cell = ways[i] < 0 ? std::ceil(place) - 1 : std::floor(place);
        mCell[i] = static_cast<int>(std::clamp(cell, 0.0, mCount[i] - 1.0));
        const double border = double(cellSize) * (mCell[i] + (ways[i] < 0 ? 0 : 1));
        // With cells of 32, an offset of 80 and a way of 64, the cell is 2, its border 96, the
        // next crossing 0.25 and the spacing 0.5.
        mNext[i] = ways[i] == 0 ? NEVER : (border - offsets[i]) / ways[i];
        mEach[i] = ways[i] == 0 ? NEVER : cellSize / std::abs(ways[i]);
    }
    mHeight = start.y;
    mRise = delta.y;
    return true;
}

bool ZoTwoDDDA::Next()
{
    // On a tie the row steps first, and the column follows at the same fraction.
    const int i = mNext[0] < mNext[1] ? 0 : 1;
    if (!(mNext[i] <= mLeave))
        return false;
    mEnter = mNext[i];
    mNext[i] += mEach[i];
    mCell[i] += mStep[i];
    return mCell[i] >= 0 && mCell[i] < mCount[i];
}

void ZoTwoDDDA::Clear()
{
    HOOK_VOID(this);
    *this = ZoTwoDDDA();
}

bool ZoTwoDDDA::PassesOver(float nw, float ne, float sw, float se) const
{
    const double a = mHeight + mRise * mEnter, b = mHeight + mRise * std::min({mNext[0], mNext[1], mLeave});
    const double low = std::min(std::min(nw, ne), std::min(sw, se)),
                 high = std::max(std::max(nw, ne), std::max(sw, se));
    // Corners from 2 to 4 give a margin of 0.03, so the path must stay above 4.03 or below 1.97.
    const double margin = 0.01 + (high - low) * 0.01; // triangles reach a little beyond their cell
    return std::min(a, b) > high + margin || std::max(a, b) < low - margin;
}
