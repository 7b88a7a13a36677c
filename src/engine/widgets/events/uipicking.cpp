#include "engine/widgets/events/uipicking.h"

#include "engine/physics/collider.h"
#include "engine/rendering/camera.h"
#include "engine/widgets/uipanel.h"
#include "engine/widgets/uiwidget.h"

#include <algorithm>
#include <compare>

namespace engine
{

namespace
{

/// A collider's place in the order of drawing. The greater one is on top.
struct PickRank
{
    bool hasWidget = false;
    std::ptrdiff_t panel = 0;
    int depth = 0;
    bool isOwn = false; // false for a node without a widget, which lies under the widgets below it

    auto operator<=>(const PickRank&) const = default;
};

PickRank RankOf(const UIWidget& widget, bool isOwn)
{
    const auto panel = std::ranges::find(UIPanel::list, widget.GetNode()->GetAbove<UIPanel>());
    return {true, panel != UIPanel::list.end() ? panel - UIPanel::list.begin() : -1, widget.depth(), isOwn};
}

PickRank RankOf(const Node& node)
{
    if (const UIWidget* own = node.Get<UIWidget>())
        return RankOf(*own, true);
    PickRank lowest;
    for (const UIWidget* below : node.GetAllBelow<UIWidget>())
        if (below->IsEnabled())
            lowest = lowest.hasWidget ? std::min(lowest, RankOf(*below, false)) : RankOf(*below, false);
    return lowest;
}

/// The indices that lead to a node from the top. They sort in the order in which a walk through the tree meets the
/// nodes.
std::vector<int> PlaceInTree(const Node* node)
{
    std::vector<int> place;
    for (; node; node = node->Parent())
        place.insert(place.begin(), node->SiblingIndex());
    return place;
}

bool IsClippedAway(const RayHit& hit)
{
    const UIPanel* const panel = hit.node->GetAbove<UIPanel>();
    return panel && !panel->IsVisible(hit.point);
}

} // namespace

std::optional<RayHit> PickWidget(const Camera& camera, std::uint32_t layers, const vec2& pixel)
{
    if (!Contains(AreaOf(camera.PixelRect()), pixel))
        return {};
    static std::vector<RayHit> spare; // keeps its memory from cast to cast
    std::vector<RayHit> hits = std::move(spare);
    Physics::Cast(camera.ScreenToRay(pixel), camera.farPlane - camera.nearPlane, layers & camera.cullingMask, hits);

    std::optional<RayHit> top;
    PickRank topRank;
    for (const RayHit& hit : hits) // nearest first
    {
        if (!dynamic_cast<BoxCollider*>(hit.collider) || IsClippedAway(hit))
            continue;
        const PickRank rank = RankOf(*hit.node);
        if (!top || rank > topRank ||
            (rank == topRank && rank.hasWidget && PlaceInTree(hit.node) > PlaceInTree(top->node)))
        {
            top = hit;
            topRank = rank;
        }
    }
    spare = std::move(hits);
    return top;
}

} // namespace engine
