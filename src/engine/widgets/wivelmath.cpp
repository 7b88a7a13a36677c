/*
 * Measures the box that the widgets below a node fill, as seen from another transform, and does
 * small sums for rectangles, pivots and hex text. CalculateRelativeWidgetBounds sends a BoundsWalk
 * down the tree; it takes each node's panel, widget and ignore mark from GetCache or looks them up
 * afresh, and widens its box by corners that MatrixTo brings into the frame. Both caches are
 * static and shared by all callers.
 */
#include "engine/widgets/wivelmath.h"

#include "engine/widgets/uipanel.h"
#include "engine/widgets/widgethost.h"

#include <cstdio>

namespace engine
{

// What the walk needs to know of a node, looked up once. A cached entry isn't renewed when the
// node's components or tag change later, so such a change shows only after ClearCache or without
// useCache.
struct WivelMath::CalcuBoundCache
{
    Ref<UIPanel> panel;
    Ref<UIWidget> widget;
    ContentIgnoreMark tag = ContentIgnoreMark::None;

    explicit CalcuBoundCache(const Node& node) : panel(node.Get<UIPanel>()), widget(node.Get<UIWidget>())
    {
        for (const ContentIgnoreMark mark : {ContentIgnoreMark::IgnoreSelf, ContentIgnoreMark::IgnoreAll})
            if (IsMarkedAsContentIgnore(&node, mark))
                tag = mark;
    }
};

std::unordered_map<Ref<Transform>, WivelMath::CalcuBoundCache> WivelMath::msCacheDic;

class WivelMath::BoundsWalk
{
public:
    BoundsWalk(const Transform& frame, bool considerInactive, bool useCache)
        : mFrame(frame), mConsiderInactive(considerInactive), mUseCache(useCache)
    {
    }

    // The corners start at plus and minus infinity, so they are still crossed when nothing was
    // added, and the result is then an empty Box.
    Box Bounds() const { return mMin.x <= mMax.x ? Box::FromCorners(mMin, mMax) : Box(); }

    void Visit(Node& node, bool isStart, bool considerChildren)
    {
        // The node's own flag is enough, because the walk doesn't get below an inactive node.
        if (!mConsiderInactive && !node.IsActiveItself())
            return;
        const CalcuBoundCache found = mUseCache ? GetCache(node) : CalcuBoundCache(node);
        if (found.tag == ContentIgnoreMark::IgnoreAll)
            return;
        if (found.tag != ContentIgnoreMark::IgnoreSelf && !AddOwn(node, found, isStart, considerChildren))
            return;
        for (int i = 0; i < node.ChildCount(); ++i) // a log line may change the tree
            if (const Ref<Node> child = node.Child(i))
                Visit(*child, false, true);
    }

private:
    /// Adds the node's own widget or clipping panel. False when the nodes below it don't count.
    bool AddOwn(Node& node, const CalcuBoundCache& found, bool isStart, bool considerChildren)
    {
        // The start node's own panel is passed over, so that a clipping panel can be measured by
        // its content. Further down, a clipping panel counts with its own corners in place of what
        // is inside it, and a disabled panel hides its whole branch.
        if (const UIPanel* panel = isStart ? nullptr : found.panel.Get())
        {
            if (panel->IsEnabled() && panel->HasClipping())
                Add(node, panel->localCorners(), found.widget);
            if (!panel->IsEnabled() || panel->HasClipping())
                return false;
        }
        // A widget that is missing, disabled or too large adds nothing, but its children still
        // count.
        if (!found.widget || !found.widget->IsEnabled() || !CheckContentWidget(*found.widget))
            return true;
        Add(node, found.widget->localCorners(), found.widget);
        // Only a node that has added its widget heeds considerChildren. A start node without a
        // counted widget is walked down all the same.
        return considerChildren;
    }

    void Add(Node& node, const Corners& corners, const UIWidget* widget)
    {
        for (const vec3& corner : Transformed(MatrixTo(node.GetTransform(), mFrame), corners))
        {
            mMin = glm::min(mMin, corner);
            mMax = glm::max(mMax, corner);
            CheckContentBounds(node, widget);
        }
    }

    static std::string SizeText(const UIWidget& widget)
    {
        return "widget.width : " + std::to_string(widget.width()) +
               ", widget.height : " + std::to_string(widget.height());
    }

    static bool CheckContentWidget(const UIWidget& widget)
    {
        if (widget.width() <= CONTENT_WIDGET_MAX_SIZE && widget.height() <= CONTENT_WIDGET_MAX_SIZE)
            return true;
        WidgetHost& host = WidgetHost::Current();
        host.LogError("Check content widget error , size too large : " + SizeText(widget) + ", the stellet is :\n" +
                      host.PathOf(widget.GetNode()));
        return false;
    }

    void CheckContentBounds(Node& node, const UIWidget* widget) const
    {
        const vec3 size = mMax - mMin;
        if (!CONTENT_MAX_EXTENT_SHOW_LOG || !(size.x > CONTENT_MAX_EXTENT || size.y > CONTENT_MAX_EXTENT))
            return;
        WidgetHost& host = WidgetHost::Current();
        host.LogException("Check content bounds error , bounds too large : vMin == " + ToText(mMin) +
                          ", vMax == " + ToText(mMax) + ", content is :" + host.PathOf(&node));
        if (widget)
            host.LogError(SizeText(*widget));
    }

    const Transform& mFrame;
    bool mConsiderInactive, mUseCache;
    vec3 mMin{INFINITY}, mMax{-INFINITY};
};

// The mark is kept as the node's tag, so it replaces the tag that was there.
void WivelMath::MarkAsContentIgnore(Node* node, ContentIgnoreMark mark)
{
    if (const auto index = static_cast<std::size_t>(mark); node && index < CONTENT_IGNORE_MARKS.size())
        node->Tag(CONTENT_IGNORE_MARKS[index]);
}

bool WivelMath::IsMarkedAsContentIgnore(const Node* node, ContentIgnoreMark mark)
{
    const auto index = static_cast<std::size_t>(mark);
    return node && index < CONTENT_IGNORE_MARKS.size() && node->Tag() == CONTENT_IGNORE_MARKS[index];
}

// Climbs from `own` and puts each parent's pose on the left. With a step at x = 10 inside a parent
// at x = 5 with scale 2, the origin lands at 2 * 10 + 5 = 25.
mat4 WivelMath::MatrixTo(const Transform& own, const Transform& other)
{
    mat4 matrix(1);
    for (const Transform* step = &own; step != &other; step = step->Parent())
    {
        if (!step) // it isn't below the other one: through what both are in
        {
            // What grows from nothing, or is flat, is measured at its full size.
            const vec3 scale = glm::mix(other.LocalScale(), vec3(1), glm::equal(other.LocalScale(), vec3(0)));
            const mat4 pose = Matrix(other.LocalPosition(), other.LocalRotation(), scale);
            // Works through the parent of `other`, so poses above the nearest common ancestor are
            // not inverted. For siblings at x = 30 and x = 10, the way to their parent gives 30,
            // and the inverse of 10 leaves 20.
            return glm::inverse(pose) * (other.Parent() ? MatrixTo(own, *other.Parent()) : matrix);
        }
        // Without rotation and scale, the product only moves the last column, so the full
        // multiplication can be skipped.
        if (step->LocalRotation() == IDENTITY && step->LocalScale() == vec3(1))
            matrix[3] += vec4(step->LocalPosition(), 0);
        else
            matrix = Matrix(step->LocalPosition(), step->LocalRotation(), step->LocalScale()) * matrix;
    }
    return matrix;
}

Box WivelMath::CalculateRelativeWidgetBounds(const Transform* relativeTo, const Transform* content,
                                             bool considerInactive, bool considerChildren, bool useCache)
{
    if (!relativeTo || !content || !content->GetNode())
        return {};
    const Node* const frame = relativeTo->GetNode();
    // The walk looks only at own flags, so content under an inactive ancestor has to be caught
    // here. If the frame is inactive too, the content is measured all the same.
    if (!considerInactive && !content->GetNode()->IsActive() && frame && frame->IsActive())
        return {};
    BoundsWalk walk(*relativeTo, considerInactive, useCache);
    walk.Visit(*content->GetNode(), true, considerChildren);
    return walk.Bounds();
}

WivelMath::CalcuBoundCache WivelMath::GetCache(const Node& node)
{
    // The destroyed ones go whenever the cache has doubled.
    static std::size_t sizeAfterSweep = 0;
    // If 100 entries survive a sweep, the next one comes at 265.
    if (msCacheDic.size() > 2 * sizeAfterSweep + 64)
    {
        std::erase_if(msCacheDic, [](const auto& entry) { return !entry.first || !entry.first->GetNode(); });
        sizeAfterSweep = msCacheDic.size();
    }
    // After ClearCache the old size would put off the next sweep for too long.
    sizeAfterSweep = std::min(sizeAfterSweep, msCacheDic.size());
    return msCacheDic.try_emplace(&node.GetTransform(), node).first->second;
}

void WivelMath::ClearCache()
{
    msCacheDic.clear();
    msCachedDecimalToHex24Dic.clear();
}

// Returns the smallest shift that puts the content inside the area, or, if it is larger, makes it
// cover the area. Content 0 to 10 in area 2 to 20 may move by 2 to 10, so it moves by 2.
vec2 WivelMath::ConstrainRect(const vec2& minContent, const vec2& maxContent, const vec2& minArea, const vec2& maxArea)
{
    const vec2 toMin = minArea - minContent, toMax = maxArea - maxContent;
    return glm::clamp(vec2(0), glm::min(toMin, toMax), glm::max(toMin, toMax));
}

vec3 WivelMath::ConstrainRect3D(const vec3& minContent, const vec3& maxContent, const vec3& minArea,
                                const vec3& maxArea)
{
    const vec3 toMin = minArea - minContent, toMax = maxArea - maxContent;
    const vec3 covering = glm::clamp(vec3(0), glm::min(toMin, toMax), glm::max(toMin, toMax));
    // On axes where the content is smaller than the area, it is pinned to the lower end of x and
    // the upper ends of y and z, even if it already lies inside.
    const vec3 pinned(toMin.x, toMax.y, toMax.z);
    return glm::mix(covering, pinned, glm::lessThan(maxContent - minContent, maxArea - minArea));
}

vec2 WivelMath::GetPivotOffset(UIWidget::Pivot pivot)
{
    const auto index = static_cast<unsigned>(pivot);
    // The pivots are numbered in rows of three from the top left: TopRight is 2 and gives (1, 1),
    // Left is 3 and gives (0, 0.5). Values outside the nine count as the centre.
    return index < 9 ? vec2(index % 3, 2 - index / 3) * 0.5f : vec2(0.5f);
}

std::string WivelMath::DecimalToHex24(int value)
{
    const auto [entry, isNew] = msCachedDecimalToHex24Dic.try_emplace(value & 0xffffff, 6, '0');
    // Seven characters are six digits and the end mark, which falls on the string's own
    // terminator. Only the low 24 bits count, so -1 gives FFFFFF.
    if (isNew)
        std::snprintf(entry->second.data(), 7, "%06X", entry->first & 0xffffff);
    return entry->second;
}

} // namespace engine
