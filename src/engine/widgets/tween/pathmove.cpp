/*
 * Moves a node along a path, frame by frame. Begin only stores the options; EachFrame waits for
 * the delay, measures the path once and then places the node by its eased share of the length
 * until it disables itself.
 */
#include "engine/widgets/tween/pathmove.h"

#include "engine/core/node.h"
#include "engine/core/time.h"

#include <algorithm>

namespace engine
{

namespace
{

const auto pathMoveType = Register<PathMove>("PathMove").Base<Component>();

} // namespace

void PathMove::Begin(Node& node, Options options)
{
    PathMove* move = node.Get<PathMove>();
    if (!move)
        move = node.Add<PathMove>();
    move->mOptions = std::move(options);
    // The empty list makes EachFrame measure the new path.
    move->mDistances.clear();
    move->mElapsed = 0;
    move->Enable(true);
}

void PathMove::Stop(Node& node, bool includeChildren)
{
    for (PathMove* move : includeChildren ? node.GetAllBelow<PathMove>(true) : node.GetAll<PathMove>())
        move->Enable(false);
}

void PathMove::EachFrame()
{
    if (mOptions.path.empty())
        return Enable(false);
    mElapsed += Time::Frame();
    const float moving = mElapsed - mOptions.delay;
    if (moving < 0)
        return;
    if (mDistances.empty())
        Measure();
    // As `moving` is not negative, passing this test means that the time is above 0. A length
    // above 0 means at least two points, which PointAt needs.
    if (moving < mOptions.time && mDistances.back() > 0)
        return GetTransform().Position(PointAt(Ease(mOptions.easetype, moving / mOptions.time)));
    GetTransform().Position(mOptions.path.back());
    Enable(false);
}

void PathMove::Measure()
{
    std::vector<vec3>& path = mOptions.path;
    // Done after the delay, so the path begins where the node stands by then.
    path.insert(path.begin(), GetTransform().Position());
    path.erase(std::unique(path.begin(), path.end()), path.end());
    mDistances.push_back(0);
    for (std::size_t i = 1; i < path.size(); ++i)
        mDistances.push_back(mDistances.back() + glm::distance(path[i - 1], path[i]));
}

/// The point at a share of the path. Outside 0 to 1, the first or last stretch goes on in a straight line.
vec3 PathMove::PointAt(float share) const
{
    const float distance = share * mDistances.back();
    // Leaving out both ends keeps end[-1] valid. With distances 0, 3, 7 and a share of 0.5, 3.5
    // lies an eighth into the second stretch.
    const auto end = std::lower_bound(mDistances.begin() + 1, mDistances.end() - 1, distance);
    const auto point = mOptions.path.begin() + (end - mDistances.begin());
    const float length = *end - end[-1];
    return length > 0 ? glm::mix(point[-1], *point, (distance - end[-1]) / length) : *point;
}

} // namespace engine
