/*
 * Stores the points for a hull, clears earlier results and sizes the marks to one per point.
 */
#include "world/geometry/convexalgorithm.h"

#include <numeric>

using engine::vec3;

void ConvexAlgorithm::SetVertexes(const Points& points)
{
    mLstVertex = points;
    mCentroid = vec3(0);
    Reset();
}

void ConvexAlgorithm::SetVertexes(Points& points, bool centre)
{
    vec3 mean(0);
    if (centre && !points.empty())
        mean = std::accumulate(points.begin(), points.end(), vec3(0)) / static_cast<float>(points.size());
    for (vec3& point : points)
        point -= mean;
    SetVertexes(points);
    // Comes last because the other SetVertexes zeroes the centroid. Points at 1 and 3 become -1
    // and 1, with mean 2.
    mCentroid = mean;
}

void ConvexAlgorithm::Reset()
{
    mLstFaces.clear();
    mLstPlanes.clear();
    mLstVInvalid.assign(mLstVertex.size(), false);
    mLstExtremeVertex.assign(mLstVertex.size(), false);
}
