#pragma once

#include "engine/physics/collider.h"

#include <cfloat>

/// A region of a map, with the outline of its node's polygon collider.
class UIPolygonMapNode : public engine::Component
{
public:
    using vec2 = engine::vec2;

    /// Sets the region's outline, with points relative to the node.
    void SetPolygonColliderPoints(const std::vector<vec2>& outline);
    /// Whether a point in the world lies in the region.
    bool CheckPositionIn(const vec2& p);
    /// For layout authors: copies x and y of each point to the clipboard, with tabs in between.
    void CopyPolygonMapPointsPosition();

    void Created();

private:
    /// The node's collider, which is added when there is none.
    engine::PolygonCollider* Collider();
    void RefreshPoints();

    engine::Ref<engine::PolygonCollider> _collider;
    std::vector<vec2> points; // in the world
    // Around all the outlines that it has had.
    float borderTop = -FLT_MAX, borderBottom = FLT_MAX, borderLeft = FLT_MAX, borderRight = -FLT_MAX;
};
