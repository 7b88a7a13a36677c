#pragma once

#include "engine/core/math.h"

#include <array>
#include <cstdint>
#include <cstring>

/// Upright boxes whose faces lie side by side, so that one instruction tests four of them. A box that was never set is
/// not hit.
struct EightBoxes
{
    using Four = float __attribute__((vector_size(16)));

    /// The content of a box that was never set; a sweep with huge numbers may reach it all the same.
    static constexpr std::uint32_t UNUSED = ~0u;

    EightBoxes()
    {
        for (int i = 0; i < 8; ++i)
            Set(i, engine::vec3(1e30f), engine::vec3(-1e30f), UNUSED);
    }

    void Set(int i, const engine::vec3& mins, const engine::vec3& maxs, std::uint32_t what)
    {
        for (int axis = 0; axis < 3; ++axis)
        {
            faces[axis][0][i / 4][i % 4] = mins[axis];
            faces[axis][1][i / 4][i % 4] = maxs[axis];
        }
        content[i] = what;
    }
    bool IsNear(int i, const engine::vec3& p, float offset) const
    {
        if (content[i] == UNUSED)
            return false;
        for (int axis = 0; axis < 3; ++axis)
            if (p[axis] < faces[axis][0][i / 4][i % 4] - offset || p[axis] > faces[axis][1][i / 4][i % 4] + offset)
                return false;
        return true;
    }

    Four faces[3][2][2]; // by axis: the lower faces, then the upper ones
    std::array<std::uint32_t, 8> content;
};

/// A box or point that moves, to be tested against eight boxes at once.
class BoxSweep
{
public:
    /// The fraction for a box that the movement misses.
    static constexpr float NEVER = 2;

    BoxSweep(const engine::vec3& start, const engine::vec3& delta, const engine::vec3& extents)
    {
        constexpr float MARGIN = 0.001f; // against rounding
        for (int axis = 0; axis < 3; ++axis)
        {
            const float reach = delta[axis] < 0 ? -extents[axis] - MARGIN : extents[axis] + MARGIN;
            mFront[axis] = start[axis] + reach;
            mBack[axis] = start[axis] - reach;
            mInverse[axis] = delta[axis] < -1e-30f || delta[axis] > 1e-30f ? 1 / delta[axis] : 1e30f;
            mFarSide[axis] = delta[axis] < 0;
        }
    }

    /// A bit for each axis (1 for x, 2 for y, 4 for z), set when the movement goes towards smaller values.
    unsigned Backwards() const { return mFarSide[0] | mFarSide[1] << 1 | mFarSide[2] << 2; }

    /// For each box, the fraction of the movement at which it is entered, or NEVER.
    std::array<float, 8> Enter(const EightBoxes& boxes) const
    {
        using Four = EightBoxes::Four;
        std::array<float, 8> fractions;
        for (int half = 0; half < 2; ++half)
        {
            Four enter{}, leave{1, 1, 1, 1};
            for (int axis = 0; axis < 3; ++axis)
            {
                const auto& faces = boxes.faces[axis];
                const Four in = (faces[mFarSide[axis]][half] - mFront[axis]) * mInverse[axis];
                const Four out = (faces[!mFarSide[axis]][half] - mBack[axis]) * mInverse[axis];
                enter = in > enter ? in : enter;
                leave = out < leave ? out : leave;
            }
            enter = enter <= leave ? enter : Four{NEVER, NEVER, NEVER, NEVER};
            std::memcpy(&fractions[half * 4], &enter, sizeof enter);
        }
        return fractions;
    }

private:
    engine::vec3 mFront, mBack, mInverse;
    std::array<bool, 3> mFarSide;
};
