/*
 * Places the collected children slot by slot and then, for a pivot other than TopLeft, shifts the
 * whole block. Each place is the plain slot position, mirrored, centred and offset as the fields
 * ask. Place both moves a child and widens the measured area, so that the view's measures follow
 * from the same pass.
 */
#include "ui/lists/grids/dlggrid.h"

#include "engine/core/fields.h"
#include "engine/widgets/tween/springposition.h"
#include "engine/widgets/wivelmath.h"
#include "foundation/nodes/transformextensions.h"
#include "script/hook.h"

namespace
{
const auto plainGridType = engine::Register<DlgGrid>("DlgGrid").Base<DlgFixedGrid>();
} // namespace

void DlgGrid::ResetChildPositions(int firstChildIndex, bool refresh)
{
    HOOK_VOID(this, firstChildIndex, refresh);
    const engine::Ref<DlgGrid> keep = this;
    mReposition = false;
    ResetBorder();
    Slot slot{LineOf(firstChildIndex), 0}, largest;
    for (int i = 0; i < std::ssize(mChildren); ++i, slot = After(slot))
    {
        const engine::Ref<Transform> child = mChildren[i];
        // An empty entry still uses up its slot, since the loop header steps on regardless.
        if (!child)
            continue;
        // Lines count from 0, so the second and fourth lines have odd numbers.
        Place(*child,
              SlotPosition(slot, GetCellSize(child), directToLeft) + (slot.line % 2 ? evenlineOffset : vec2(0)));
        if (refresh)
            UpdateItem(child, i, false);
        largest = {std::max(largest.line, slot.line), std::max(largest.position, slot.position)};
    }
    ShiftToPivot(largest);
}

int DlgGrid::LineOf(int firstChildIndex) const
{
    return maxPerLine == 0 ? 0 : static_cast<int>(std::int64_t(firstChildIndex) / maxPerLine);
}

engine::vec2 DlgGrid::SlotPosition(Slot slot, const vec2& cellSize, bool toLeft) const
{
    vec2 position = PlainPosition(slot, cellSize) * vec2(toLeft ? -1 : 1, 1);
    if (centerAlign)
        position += vec2(CalculatePositionOffset(cellSize, static_cast<int>(mChildren.size())));
    return position + lineOffset * (IsHorizontal() ? vec2(slot.position, slot.line) : vec2(slot.line, slot.position));
}

void DlgGrid::Place(Transform& child, const vec2& position)
{
    const vec3 local(position, child.LocalPosition().z);
    TransformExtensions::SetLocalPosition(child, local);
    CaluelateBorder(local);
}

void DlgGrid::ShiftToPivot(Slot largest)
{
    // Slot 0 lies on the node already, which is what TopLeft asks for.
    if (pivot == engine::UIWidget::Pivot::TopLeft || !GetNode())
        return;
    // The places counted before the shift no longer hold; Place counts the new ones.
    ResetBorder();
    const vec2 fraction = glm::clamp(engine::WivelMath::GetPivotOffset(pivot), 0.0f, 1.0f);
    for (int i = 0; GetNode() && i < GetNode()->ChildCount(); ++i)
    {
        const engine::Ref<Transform> child = &GetNode()->Child(i)->GetTransform();
        if (IsInHand(*child->GetNode()))
            continue;
        const vec2 shift =
            PlainPosition(largest, {GetCellWidth(child), GetCellHeight(child)}) * vec2(fraction.x, 1 - fraction.y);
        // A spring would pull the child back to its old target, so the target is moved instead of
        // the child.
        if (auto* const spring = child->Get<engine::SpringPosition>())
            spring->target -= vec3(shift, 0);
        else
            Place(*child, vec2(child->LocalPosition()) - shift);
    }
}

void DlgGrid::Describe(engine::Fields& f)
{
    DlgFixedGrid::Describe(f);
    f("pivot", pivot);
    f("centerAlign", centerAlign);
    f("directToLeft", directToLeft);
    f("lineOffset", lineOffset);
    f("evenlineOffset", evenlineOffset);
}
