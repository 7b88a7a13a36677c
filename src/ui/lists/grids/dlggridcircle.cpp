/*
 * Sets a grid's children out on an arc, each with its own update, after resetting the border that
 * takes in their places one by one.
 */
#include "ui/lists/grids/dlggridcircle.h"

#include "engine/core/fields.h"
#include "foundation/nodes/transformextensions.h"
#include "script/hook.h"

namespace
{
const auto circleGridType = engine::Register<DlgGridCircle>("DlgGridCircle").Base<DlgFixedGrid>();
} // namespace

void DlgGridCircle::ResetChildPositions(int firstChildIndex, bool refresh)
{
    HOOK_VOID(this, firstChildIndex, refresh);
    const engine::Ref<DlgGridCircle> keep = this;
    mReposition = false;
    ResetBorder();
    // The middle of the row stands at startAngle. With the default angles, three children get 240,
    // 270 and 300 degrees, and four get 225, 255, 285 and 315. Without children this is -0.5, and
    // the loop doesn't run.
    const float middle = static_cast<float>(std::ssize(mChildren) - 1) / 2;
    for (int i = 0; i < std::ssize(mChildren); ++i)
        if (const engine::Ref<Transform> child = mChildren[i])
        {
            const float angle = glm::radians(startAngle + deltaAngle * (static_cast<float>(i) - middle));
            const vec3 position(radius * std::cos(angle), radius * std::sin(angle), 0);
            TransformExtensions::SetLocalPosition(*child, position);
            CaculateBorder(position);
            UpdateItem(child, i, false);
        }
}

void DlgGridCircle::CaculateBorder(const vec3& pos)
{
    HOOK_VOID(this, pos);
    CaluelateBorder(pos);
}

void DlgGridCircle::Describe(engine::Fields& f)
{
    DlgFixedGrid::Describe(f);
    f("startAngle", startAngle);
    f("deltaAngle", deltaAngle);
    f("radius", radius);
}
