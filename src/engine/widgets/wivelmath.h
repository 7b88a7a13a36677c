#pragma once

#include "engine/widgets/uiwidget.h"

#include <unordered_map>

namespace engine
{

/// Calculations of the toolkit: above all, the size of the widgets below a node.
class WivelMath
{
public:
    enum class ContentIgnoreMark
    {
        None,
        IgnoreSelf,
        IgnoreAll
    };
    /// The tags by which a node carries these marks.
    static constexpr std::array<std::string_view, 3> CONTENT_IGNORE_MARKS{"Untagged", "<IgnoreSelf>", "<IgnoreAll>"};
    static constexpr float CONTENT_MAX_EXTENT = 10000;
    static constexpr int CONTENT_WIDGET_MAX_SIZE = 10000;
    static constexpr bool CONTENT_MAX_EXTENT_SHOW_LOG = true;

    static void MarkAsContentIgnore(Node* node, ContentIgnoreMark mark);
    static bool IsMarkedAsContentIgnore(const Node* node, ContentIgnoreMark mark);

    /// The matrix from a node's space to another one's, by the local poses in between. The way through the world is
    /// inexact far from its origin, changes in the last bits with every move, and ends at a scale of 0.
    static mat4 MatrixTo(const Transform& own, const Transform& other);
    /// The box around the content's widgets, in the space of `relativeTo`. Without widgets it is a point at the origin.
    /// Inactive nodes count only if asked for; but what hides `relativeTo` too changes nothing.
    /// Only the nodes' components and tags are cached, never sizes.
    static Box CalculateRelativeWidgetBounds(const Transform* relativeTo, const Transform* content,
                                             bool considerInactive = false, bool considerChildren = true,
                                             bool useCache = false);
    static void ClearCache();

    /// How far content has to move to lie inside an area. Content that is larger than the area has to cover it.
    static vec2 ConstrainRect(const vec2& minContent, const vec2& maxContent, const vec2& minArea, const vec2& maxArea);
    /// How far content has to move to lie inside an area, in three dimensions. Smaller content goes to the area's left,
    /// top and far side.
    static vec3 ConstrainRect3D(const vec3& minContent, const vec3& maxContent, const vec3& minArea,
                                const vec3& maxArea);
    /// A pivot as a share of the width and height: 0 is left or bottom, 1 is right or top.
    static vec2 GetPivotOffset(UIWidget::Pivot pivot);
    /// The lowest 24 bits of a number as six hexadecimal digits in upper case.
    static std::string DecimalToHex24(int value);

private:
    struct CalcuBoundCache;
    class BoundsWalk;

    static CalcuBoundCache GetCache(const Node& node);

    static std::unordered_map<Ref<Transform>, CalcuBoundCache> msCacheDic;
    static inline std::unordered_map<int, std::string> msCachedDecimalToHex24Dic;
};

} // namespace engine
