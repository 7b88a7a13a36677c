#pragma once

#include "engine/rendering/renderers/renderer.h"

namespace engine
{

/// A band along a row of points that always faces the camera. The texture is stretched once over the whole length.
class RibbonRenderer : public Renderer
{
public:
    float startWidth = 1, endWidth = 1; // metres
    engine::Color startColor = WHITE, endColor = WHITE;

    void Describe(Fields& f) override;

    MeshStretch Prepare(ViewMeshes& meshes) override;
    const mat4& Placement() const override;

protected:
    Box ShapeBounds() const override;

    std::vector<vec3> mPoints;
    bool mIsInWorld = true; // otherwise the points move with the node

private:
    void Append(MeshLists& lists, const ViewMeshes& meshes) const;
};

/// A line through given points.
class LineRenderer : public RibbonRenderer
{
public:
    int PointCount() const { return static_cast<int>(mPoints.size()); }
    /// Sets the number of points. The first ones keep their places.
    void PointCount(int count);
    const std::vector<vec3>& Points() const { return mPoints; }
    void Points(const std::vector<vec3>& points);
    vec3 Point(int index) const;
    void Point(int index, const vec3& point);

    bool IsInWorld() const { return mIsInWorld; }
    void IsInWorld(bool on);

    void Describe(Fields& f) override;
};

/// A trail that a moving node leaves behind for a while. It starts at the node.
class TrailRenderer : public RibbonRenderer
{
public:
    float time = 5;             // seconds until a point is gone
    float leastDistance = 0.1f; // between two points
    bool isEmitting = true;

    /// Removes all points.
    void Clear();

    void AfterLate();
    void Describe(Fields& f) override;

private:
    std::vector<double> mTimes; // when each point was left; the first one moves with the node
};

} // namespace engine
