/*
 * Tests whether a world point lies inside a polygon. The collider keeps the outline relative to
 * the node, and RefreshPoints converts it anew for every test, so a moved node is followed. A box
 * around the points rejects far ones before the edges are counted.
 */
#include "ui/input/uipolygonmapnode.h"

#include "engine/services/text.h"
#include "engine/widgets/wiveltools.h"
#include "foundation/nodes/zodraxtools.h"
#include "script/hook.h"

namespace
{
const auto polygonNodeType = engine::Register<UIPolygonMapNode>("UIPolygonMapNode").Base<engine::Component>();
} // namespace

void UIPolygonMapNode::Created()
{
    HOOK_VOID(this);
    Collider();
}

engine::PolygonCollider* UIPolygonMapNode::Collider()
{
    // Fetched on demand, so the other methods also work before Created.
    if (!_collider)
        _collider = ZoDraxTools::GetOrAddComponent<engine::PolygonCollider>(GetNode());
    return _collider;
}

void UIPolygonMapNode::SetPolygonColliderPoints(const std::vector<vec2>& outline)
{
    HOOK_VOID(this, outline);
    if (Collider())
        _collider->points = outline;
    RefreshPoints();
}

void UIPolygonMapNode::RefreshPoints()
{
    points.clear();
    if (!Collider())
        return;
    for (const vec2& local : _collider->points)
    {
        const vec2& point = points.emplace_back(GetTransform().ToWorld({local, 0}));
        borderLeft = std::min(borderLeft, point.x);
        borderRight = std::max(borderRight, point.x);
        borderBottom = std::min(borderBottom, point.y);
        borderTop = std::max(borderTop, point.y);
    }
}

bool UIPolygonMapNode::CheckPositionIn(const vec2& p)
{
    HOOK(this, p);
    RefreshPoints();
    if (p.y > borderTop || p.y < borderBottom || p.x > borderRight || p.x < borderLeft)
        return false;
    bool isInside = false;
    // Without points the first j wraps round, but the loop does not run.
    for (std::size_t i = 0, j = points.size() - 1; i < points.size(); j = i++)
    {
        const vec2 &a = points[i], &b = points[j];
        // Flips for each edge to the right of the point. In a square from 0 to 4, the point (1, 2)
        // has one such edge, so it is inside. The first comparison also keeps level edges from
        // dividing by zero.
        isInside ^= (p.y < a.y) != (p.y < b.y) && p.x < a.x + (p.y - a.y) * (b.x - a.x) / (b.y - a.y);
    }
    return isInside;
}

void UIPolygonMapNode::CopyPolygonMapPointsPosition()
{
    HOOK_VOID(this);
    if (!Collider() || _collider->points.empty())
        return;
    std::vector<float> numbers;
    for (const vec2& point : _collider->points)
        numbers.insert(numbers.end(), {point.x, point.y});
    engine::WivelTools::clipboard(engine::Join(numbers, "\t"));
}
