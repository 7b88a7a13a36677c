#include "world/geometry/bestfit.h"

#include "world/geometry/obb.h"

using engine::vec3;

bool BestFit::ComputeBestFitPlane(std::span<const vec3> points, std::span<const float> weights, engine::vec4& plane)
{
    if (points.empty() || (!weights.empty() && weights.size() != points.size()))
        return false;
    const auto weight = [&](std::size_t i) { return weights.empty() ? 1.0f : weights[i]; };

    vec3 centre(0);
    float sum = 0;
    for (std::size_t i = 0; i < points.size(); ++i)
    {
        centre += points[i] * weight(i);
        sum += weight(i);
    }
    if (sum == 0)
        return false;
    centre /= sum;

    Matrix3x3 spread;
    for (std::size_t i = 0; i < points.size(); ++i)
    {
        const vec3 difference = (points[i] - centre) * weight(i);
        for (int row = 0; row < 3; ++row)
            for (int col = 0; col < 3; ++col)
                spread(row, col) += difference[row] * difference[col] / sum;
    }

    // The normal is the direction in which the points spread least.
    Matrix3x3 directions;
    vec3 spreads;
    OBB::GetEigenVectors(directions, spreads, spread);
    const int least = spreads.y < spreads.x ? (spreads.z < spreads.y ? 2 : 1) : (spreads.z < spreads.x ? 2 : 0);
    const vec3 normal = directions.GetRow(least);
    plane = {normal, -glm::dot(normal, centre)};
    return true;
}
