/*
 * Runs the life of a grid with cells of one size and leaves the placing itself to
 * ResetChildPositions of the derived grid. Reposition collects the node's children into mChildren,
 * has them placed, and then constrains the panel and reports through onReposition. A request
 * through repositionNow enables the component, EachFrame serves it and disables the component
 * again. Placing code reports each position to CaluelateBorder, from which the view's size and
 * centre are worked out.
 */
#include "ui/lists/grids/dlgfixedgrid.h"

#include "engine/core/application.h"
#include "engine/core/fields.h"
#include "engine/widgets/controls/uiscrollview.h"
#include "engine/widgets/uipanel.h"
#include "script/hook.h"
#include "script/hotfix.h"

namespace
{

const auto fixedGridType = engine::Register<DlgFixedGrid>("DlgFixedGrid").Base<DlgGridBase>();
const bool enteredFixedGrid = script::HotFix::EnterSharedOverrides(typeid(DlgFixedGrid));

// Gives -1, 0 or 1 rather than the difference, which would lose fractions when turned into an int.
int CompareCoordinates(float a, float b)
{
    return (a > b) - (a < b);
}

} // namespace

DlgFixedGrid::DlgFixedGrid() = default;
DlgFixedGrid::~DlgFixedGrid() = default;

// Laying out

void DlgFixedGrid::repositionNow(bool value)
{
    HOOK_VOID(this, value);
    if (!value)
        return;
    mReposition = true;
    // Enabling is what brings the next EachFrame, which does the layout.
    Enable(true);
}

void DlgFixedGrid::Reposition()
{
    HOOK_OVER_VOID(DlgGridBase::Reposition(), this);
    // UpdateItem and onReposition may run code that lets go of the grid; this reference keeps it
    // alive to the end of the method.
    const engine::Ref<DlgFixedGrid> keep = this;
    // A layout may be asked for before First has run, and ConstrainWithinPanel needs the panel
    // that Init finds.
    if (engine::Application::isPlaying && !mInitDone && GetNode() && GetNode()->IsActive())
        Init();
    // Must come before the children are placed, so that sliding cells are laid out from their
    // resting places. It lasts until the method returns, so onReposition also sees the cells at
    // rest.
    const SlideHold hold(this);
    GetChildList();
    ResetChildPositions(0, true);
    if (keepWithinPanel)
        ConstrainWithinPanel();
    onReposition();
}

void DlgFixedGrid::ConstrainWithinPanel()
{
    HOOK_VOID(this);
    if (!mPanel || !GetNode())
        return;
    // The panel may move its content here, so the scrollbars are brought up to date afterwards.
    mPanel->ConstrainTargetToBounds(&GetTransform(), true);
    if (auto* const scrollView = mPanel->Get<engine::UIScrollView>())
        scrollView->UpdateScrollbars(true);
}

engine::vec2 DlgFixedGrid::PlainPosition(Slot slot, const vec2& cellSize) const
{
    return cellSize * (IsHorizontal() ? vec2(slot.line, -slot.position) : vec2(slot.position, -slot.line));
}

engine::vec3 DlgFixedGrid::CalculatePositionOffset(const vec2& cellSize, int cellCount) const
{
    HOOK(this, cellSize, cellCount);
    const std::int64_t count = cellCount;
    // Rounds up, so that a line begun counts as a line: 7 cells at 3 per line give 2 + 1 = 3. With
    // maxPerLine 0 there is one line, or none without cells.
    const std::int64_t lines = maxPerLine == 0 ? count > 0 : count / maxPerLine + (count % maxPerLine > 0);
    const vec2 block = IsHorizontal()                         ? vec2(lines, maxPerLine)
                       : arrangement == Arrangement::Vertical ? vec2(maxPerLine, lines)
                                                              : vec2(0);
    // Positions are cell centres, so a block of n cells spans n - 1 steps. For Vertical, 7 cells
    // of 200 by 100 at 3 per line make a block of 3 by 3 and an offset of (-200, 100).
    return {-(block.x - 1) * cellSize.x / 2, (block.y - 1) * cellSize.y / 2, 0};
}

// The children

DlgGridBase::Children& DlgFixedGrid::GetChildList()
{
    HOOK_REF(this);
    // Refills the one shared list, so a reference or index from an earlier call may no longer fit
    // after this.
    CollectChildren(mChildren);
    return mChildren;
}

engine::Transform* DlgFixedGrid::GetChild(int index)
{
    HOOK(this, index);
    const Children& children = GetChildList();
    return index >= 0 && index < std::ssize(children) ? children[index] : nullptr;
}

int DlgFixedGrid::GetIndex(const Transform* trans)
{
    HOOK(this, trans);
    const Children& children = GetChildList();
    // Compares the identity of the objects; a transform that is not among the collected children
    // gives -1.
    const auto found = std::ranges::find(children, trans, &engine::Ref<Transform>::Identity);
    return found == children.end() ? -1 : static_cast<int>(found - children.begin());
}

void DlgFixedGrid::AddChild(Transform* trans, bool sort)
{
    HOOK_VOID(this, trans, sort);
    if (!trans || !GetNode())
        return;
    // The parent has to be set first, or the collecting below would not find the new child.
    trans->Parent(&GetTransform());
    GetChildList();
    ResetChildPositions(0, true);
}

bool DlgFixedGrid::RemoveChild(const Transform* t)
{
    HOOK(this, t);
    GetChildList();
    // Takes the child out of the collected list alone, so the layout has to follow without
    // collecting again. The next GetChildList brings the child back if it still hangs on the node.
    if (!std::erase_if(mChildren, [t](const engine::Ref<Transform>& child) { return child.Identity() == t; }))
        return false;
    ResetChildPositions(0, true);
    return true;
}

engine::vec3 DlgFixedGrid::GetNextPos(float z)
{
    HOOK_OVER(DlgGridBase::GetNextPos(z), this, z);
    const Children& children = GetChildList();
    if (children.empty())
        return vec3(0);
    const engine::Ref<Transform> last = children.back();
    const Slot slot = SlotOf(static_cast<int>(children.size()) - 1);
    return {PlainPosition(slot, {GetCellWidth(last), GetCellHeight(last)}), z};
}

void DlgFixedGrid::Sort(Children& list)
{
    HOOK_VOID(this, list);
}

int DlgFixedGrid::SortHorizontal(const Transform* a, const Transform* b)
{
    HOOK(a, b);
    return CompareCoordinates(a->LocalPosition().x, b->LocalPosition().x);
}

int DlgFixedGrid::SortVertical(const Transform* a, const Transform* b)
{
    HOOK(a, b);
    // The arguments are swapped because y grows upward: the higher child comes first.
    return CompareCoordinates(b->LocalPosition().y, a->LocalPosition().y);
}

// Measures

engine::vec2 DlgFixedGrid::GetCellSize(const Transform* t) const
{
    HOOK(this, t);
    return {cellWidth, cellHeight};
}

float DlgFixedGrid::GetCellHeight(const Transform* t) const
{
    HOOK(this, t);
    return cellHeight;
}

float DlgFixedGrid::GetCellWidth(const Transform* t) const
{
    HOOK(this, t);
    return cellWidth;
}

engine::vec2 DlgFixedGrid::GetViewCenterPosition() const
{
    HOOK(this);
    return {(mMinX + mMaxX) / 2, (mMinY + mMaxY) / 2};
}

float DlgFixedGrid::GetViewHeight() const
{
    HOOK(this);
    // The borders hold cell centres, so half a cell is missing at each end. Centres at 0 and -400
    // with a height of 200 give 400 + 200 = 600.
    return mMaxY - mMinY + cellHeight;
}

float DlgFixedGrid::GetViewWidth() const
{
    HOOK(this);
    return mMaxX - mMinX + cellWidth;
}

void DlgFixedGrid::CaluelateBorder(const vec3& pos)
{
    HOOK_VOID(this, pos);
    mMinX = std::min(mMinX, pos.x), mMaxX = std::max(mMaxX, pos.x);
    mMinY = std::min(mMinY, pos.y), mMaxY = std::max(mMaxY, pos.y);
}

void DlgFixedGrid::ResetBorder()
{
    // Starts inside out, so that the first position counted becomes both minimum and maximum.
    mMinX = mMinY = FLT_MAX;
    mMaxX = mMaxY = -FLT_MAX;
}

// Life

void DlgFixedGrid::Init()
{
    HOOK_VOID(this);
    mInitDone = true;
    mPanel = GetNode() ? GetNode()->GetAbove<engine::UIPanel>(true) : nullptr;
}

void DlgFixedGrid::OnValidate()
{
    HOOK_VOID(this);
    // Outside play no frame is waited for; the change shows at once.
    if (!engine::Application::isPlaying && IsActiveAndEnabled())
        Reposition();
}

void DlgFixedGrid::First()
{
    HOOK_VOID(this);
    if (!mInitDone)
        Init();
    // A grid rests after its start until a layout is requested.
    Enable(false);
}

void DlgFixedGrid::EachFrame()
{
    HOOK_VOID(this);
    Reposition();
    Enable(false);
}

void DlgFixedGrid::Dead()
{
    onReposition = nullptr;
    mPanel = nullptr;
    mChildren.clear();
    DlgGridBase::Dead();
}

void DlgFixedGrid::Describe(engine::Fields& f)
{
    DlgGridBase::Describe(f);
    f("cellWidth", cellWidth);
    f("cellHeight", cellHeight);
    f("keepWithinPanel", keepWithinPanel);
}
