/*
 * Holds what grids share: putting off a layout while the node is inactive, collecting children,
 * turning an index into a line and a position, and laying out cells of differing sizes.
 * TryReposition either lays out at once or leaves flags for Enabled to act on. A SlideHold around
 * a layout brings sliding cells to rest and lets them go on afterwards, with the grid's mHeldCells
 * as the shared record of who is held.
 */
#include "ui/lists/grids/dlggridbase.h"

#include "engine/core/fields.h"
#include "engine/widgets/controls/uidragdropitem.h"
#include "engine/widgets/wivelmath.h"
#include "foundation/nodes/transformextensions.h"
#include "script/hook.h"
#include "ui/lists/cells/dlgcellsetting.h"

namespace
{
const auto gridBaseType = engine::Register<DlgGridBase>("DlgGridBase").Base<engine::Component>();
const bool arrangementsAreNamed =
    engine::Enumeration::Enter<DlgGridBase::Arrangement>({{"Horizontal", 0}, {"Vertical", 1}});
} // namespace

DlgGridBase::DlgGridBase() = default;
DlgGridBase::~DlgGridBase() = default;

void DlgGridBase::TryReposition()
{
    HOOK_VOID(this);
    mIsCalledUpdateWhenInactive = !GetNode() || !GetNode()->IsActive();
    if (!mIsCalledUpdateWhenInactive)
        return Reposition();
    // A grid at rest is disabled, and would not hear of its node coming back.
    mIsEnabledToWait |= !IsEnabled();
    // On a second call while waiting the grid is already enabled; the `|=` above keeps the first
    // answer, so that Enabled still puts the grid back to rest.
    Enable(true);
}

void DlgGridBase::Enabled()
{
    HOOK_VOID(this);
    // Each flag is cleared before it is acted on, so a call that comes back here does not repeat
    // the work.
    if (std::exchange(mIsEnabledToWait, false))
        Enable(false);
    if (std::exchange(mIsCalledUpdateWhenInactive, false))
        Reposition();
}

void DlgGridBase::Reposition()
{
    HOOK_VOID(this);
}

engine::vec3 DlgGridBase::GetNextPos(float z)
{
    HOOK(this, z);
    return vec3(0);
}

void DlgGridBase::UpdateItem(Transform* item, int index, bool isScroll)
{
    HOOK_VOID(this, item, index, isScroll);
}

engine::Box DlgGridBase::MeasureWidgets(const Transform* t, bool useCache) const
{
    // The box is relative to the cell itself and leaves out its own scale. Inactive widgets count
    // unless hideInactive is set.
    return t ? engine::WivelMath::CalculateRelativeWidgetBounds(t, t, !hideInactive, true, useCache) : engine::Box();
}

void DlgGridBase::FollowTexts(const engine::Ref<engine::Node>& cells)
{
    for (int i = 0; cells && i < 2; ++i) // what hangs on a bubble may come before it
        cells->SendBelow("UpdateAnchors");
}

engine::vec2 DlgGridBase::GetVariableSize(const Transform* t, bool useCache) const
{
    HOOK(this, t, useCache);
    // These are half sizes: a cell of 200 by 100 gives (100, 50).
    return MeasureWidgets(t, useCache).extents;
}

// Works in two passes: the first measures every cell and joins the boxes of each line, the second
// walks the lines with a running edge. Only the coordinate across the lines is set; the others
// stay as they are.
void DlgGridBase::RepositionVariableSize(std::span<const engine::Ref<Transform>> children, const vec2& padding,
                                         bool useCache)
{
    HOOK_VOID(this, padding, useCache);
    const engine::Ref<DlgGridBase> keep = this;
    const Children cells(children.begin(), children.end()); // UpdateItem may make the list anew
    const int count = static_cast<int>(cells.size());
    FollowTexts(GetNode());

    // The extra line means that `lines[0]` exists even without cells.
    std::vector<engine::Box> boxes(count), lines(SlotOf(count).line + 1);
    engine::Box firstOfLines;
    for (int i = 0; i < count; ++i)
    {
        const engine::Box box = MeasureWidgets(cells[i], useCache);
        const vec3 scale = ScaleOf(*cells[i]);
        // A mirrored cell has a negative scale, which must flip its centre but not turn its
        // extents negative.
        boxes[i] = {box.centre * scale, box.extents * glm::abs(scale)};
        lines[SlotOf(i).line].Enclose(boxes[i]);
        if (SlotOf(i).position == 0)
            firstOfLines.Enclose(boxes[i]);
    }

    // Lines follow each other to the right or downward, and each cell is centred in its line.
    const int axis = IsHorizontal() ? 0 : 1;
    const float direction = IsHorizontal() ? 1 : -1;
    float edge = IsHorizontal() ? lines[0].Minimum().x : firstOfLines.Maximum().y;
    Slot slot;
    for (int i = 0; i < count; ++i, slot = After(slot))
    {
        // UpdateItem may run code that changes maxPerLine during the loop; the limit keeps the
        // index within the measured lines.
        const float halfLine = lines[std::min<std::size_t>(slot.line, lines.size() - 1)].extents[axis] + padding[axis];
        vec3 position = cells[i]->LocalPosition();
        // Subtracting the box's centre allows for cells whose content is not centred on their
        // origin. For Vertical with one cell per line, padding 10, half heights 50 and 20 and
        // centres at 0, the edge starts at 50. The first cell gets 50 - 60 = -10, the edge moves
        // to -70, and the second gets -70 - 30 = -100.
        position[axis] = edge + direction * halfLine - boxes[i].centre[axis];
        // The edge moves on after the last slot of a line, so cells of one line share it. With
        // maxPerLine 0 that never happens.
        if (After(slot).line != slot.line)
            edge += direction * 2 * halfLine;
        if (!cells[i])
            continue;
        TransformExtensions::SetLocalPosition(*cells[i], position);
        UpdateItem(cells[i], i, false);
    }
}

engine::vec3 DlgGridBase::ScaleOf(const Transform& cell) const
{
    return cell.LocalScale();
}

DlgGridBase::Slot DlgGridBase::SlotOf(int index) const
{
    return maxPerLine > 0 ? Slot{index / maxPerLine, index % maxPerLine} : Slot{0, index};
}

DlgGridBase::Slot DlgGridBase::After(Slot slot) const
{
    return maxPerLine > 0 && slot.position + 1 >= maxPerLine ? Slot{slot.line + 1, 0}
                                                             : Slot{slot.line, slot.position + 1};
}

// Both signs are needed: DlgScrollCellSetting puts the same mark on nodes that nobody is dragging.
bool DlgGridBase::IsInHand(const engine::Node& child)
{
    // Not by IsDragging(): one that has just been dropped is there until the frame's end.
    return engine::WivelMath::IsMarkedAsContentIgnore(&child, engine::WivelMath::ContentIgnoreMark::IgnoreAll) &&
           child.Get<engine::UIDragDropItem>();
}

void DlgGridBase::CollectChildren(Children& children) const
{
    // Cleared even without a node, so no children of an earlier layout remain. The order is that
    // of the node's children.
    children.clear();
    if (GetNode())
        for (const engine::Ref<engine::Node>& child : GetNode()->Children())
            if (child && (!hideInactive || child->IsActiveItself()) && !IsInHand(*child))
                children.emplace_back(&child->GetTransform());
}

int DlgGridBase::SortByName(const Transform* a, const Transform* b)
{
    HOOK(a, b);
    // The comparison may give numbers of any size; callers get -1, 0 or 1.
    return std::clamp(a->Name().compare(b->Name()), -1, 1);
}

// Children that are sliding in, and the highlight that slides from one to another

DlgGridBase::SlideHold::SlideHold(DlgGridBase* grid)
{
    if (!grid || !grid->GetNode())
        return;
    // Has to be asked before ReleaseSlides empties the list. A hold inside another finds cells
    // held and does not become the owner, so its end releases nothing and the outer one does.
    if (grid->mHeldCells.empty())
        mGrid = grid;
    grid->ReleaseSlides(); // those of an outer hold, since which there may be new children
    for (const engine::Ref<engine::Node>& child : grid->GetNode()->Children())
        if (auto* const cell = child ? child->Get<DlgCellSetting>() : nullptr)
        {
            // Entered before it is held, so that a release during the call would reach it too.
            grid->mHeldCells.emplace_back(cell);
            cell->HoldTweens(true);
        }
}

DlgGridBase::SlideHold::~SlideHold()
{
    if (mGrid)
        mGrid->ReleaseSlides();
}

void DlgGridBase::ReleaseSlides()
{
    // Letting a cell go may run callbacks that change the list. The index is checked against the
    // size each time, and the local reference keeps the cell alive through its call.
    for (std::size_t i = 0; i < mHeldCells.size(); ++i)
        if (const engine::Ref<DlgCellSetting> cell = mHeldCells[i])
            cell->HoldTweens(false);
    mHeldCells.clear();
}

void DlgGridBase::Describe(engine::Fields& f)
{
    f("arrangement", arrangement);
    f("maxPerLine", maxPerLine);
    f("hideInactive", hideInactive);
    f("mIsCalledUpdateWhenInactive", mIsCalledUpdateWhenInactive);
}
