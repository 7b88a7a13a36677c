#pragma once

#include "engine/widgets/uiwidget.h"

#include <unordered_map>

namespace engine
{

/// The toolkit's sums: above all, how much room the widgets below a node take.
class WivelMath
{
public:
    enum class ContentIgnoreMark
    {
        None,
        IgnoreSelf,
        IgnoreAll
    };
    /// The node tags that stand for the marks.
    static constexpr std::array<std::string_view, 3> CONTENT_IGNORE_MARKS{"Untagged", "<IgnoreSelf>", "<IgnoreAll>"};
    static constexpr float CONTENT_MAX_EXTENT = 10000;
    static constexpr int CONTENT_WIDGET_MAX_SIZE = 10000;
    static constexpr bool CONTENT_MAX_EXTENT_SHOW_LOG = true;

    static void MarkAsContentIgnore(Node* node, ContentIgnoreMark mark);
    static bool IsMarkedAsContentIgnore(const Node* node, ContentIgnoreMark mark);

    /// The box around the content's widgets, in the space of `relativeTo`; a point at the origin when there are none.
    /// The cache keeps what components and which tag a node has, never sizes.
    static Box CalculateRelativeWidgetBounds(const Transform* relativeTo, const Transform* content,
                                             bool considerInactive = false, bool considerChildren = true,
                                             bool useCache = false);
    static void ClearCache();

    /// How far content has to move to lie inside an area, or to cover it where it is the larger one.
    static vec2 ConstrainRect(const vec2& minContent, const vec2& maxContent, const vec2& minArea, const vec2& maxArea);
    /// The same in three dimensions, but content that is the smaller one goes to the left, the top and the far side.
    static vec3 ConstrainRect3D(const vec3& minContent, const vec3& maxContent, const vec3& minArea,
                                const vec3& maxArea);
    /// Left and bottom 0, right and top 1.
    static vec2 GetPivotOffset(UIWidget::Pivot pivot);
    /// Six digits in upper case.
    static std::string DecimalToHex24(int value);

private:
    struct CalcuBoundCache;
    class BoundsWalk;

    static CalcuBoundCache GetCache(const Node& node);

    static std::unordered_map<Ref<Transform>, CalcuBoundCache> msCacheDic;
    static inline std::unordered_map<int, std::string> msCachedDecimalToHex24Dic;
};

} // namespace engine
