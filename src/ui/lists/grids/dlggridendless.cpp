/*
 * Keeps a small block of cells under a moving scroll view and tells a handler which item each cell
 * now stands for. A layout finds the view, collects the children, places them and subscribes to
 * the panel's moves. Each move collects the children again, and every cell more than half a block
 * from the view's centre jumps by whole blocks, unless the list has no item there. Handlers may
 * start another layout from within a wrap, so mArrangements is raised by each, and a loop that
 * finds it changed gives up.
 */
#include "ui/lists/grids/dlggridendless.h"

#include "engine/core/fields.h"
#include "engine/widgets/controls/uiscrollview.h"
#include "engine/widgets/uipanel.h"
#include "script/hook.h"

#include <charconv>
#include <climits>

namespace
{

const auto endlessGridType = engine::Register<DlgGridEndless>("DlgGridEndless").Base<DlgGrid>();

/// Whether a cell's name says that it shows an item. Recycled cells are named OBJECT_ITEM_SOURCE.
bool IsNamedForItem(const engine::Transform& cell, std::int64_t item)
{
    const std::string& name = cell.Name();
    const std::size_t before = name.find('_');
    if (before == std::string::npos)
        return false;
    const char* const end = name.data() + name.size();
    int number = 0;
    // For item 12, "3_12" and "3_12_shop" match, but "3_12x" does not. A number too large for an
    // int is an error and matches nothing.
    const auto [rest, error] = std::from_chars(name.data() + before + 1, end, number);
    return error == std::errc() && (rest == end || *rest == '_') && number == item;
}

} // namespace

DlgGridEndless::DlgGridEndless() = default;
DlgGridEndless::~DlgGridEndless() = default;

void DlgGridEndless::Reposition()
{
    HOOK_OVER_VOID(DlgGrid::Reposition(), this);
    const engine::Ref<DlgGridEndless> keep = this;
    const SlideHold hold(this);
    SortBasedOnScrollMovement();
    FollowScrollView();
}

void DlgGridEndless::SortBasedOnScrollMovement()
{
    HOOK_VOID(this);
    if (!CacheScrollView())
        return;
    // A wrap whose handler got here must end, since the list of children it walks is about to be
    // rebuilt.
    ++mArrangements;
    CacheAllChildren();
    ResetChildPositions(0, true);
}

bool DlgGridEndless::CacheScrollView()
{
    HOOK(this);
    mTrans = GetNode() ? &GetTransform() : nullptr;
    mPanel = GetNode() ? GetNode()->GetAbove<engine::UIPanel>(true) : nullptr;
    mScroll = mPanel ? mPanel->Get<engine::UIScrollView>() : nullptr;
    // A view that moves along both axes or neither is refused, and mHorizontal then keeps its
    // former value.
    if (!mScroll || mScroll->canMoveHorizontally() == mScroll->canMoveVertically())
        return false;
    mHorizontal = mScroll->canMoveHorizontally();
    return true;
}

void DlgGridEndless::CacheAllChildren()
{
    HOOK_VOID(this);
    mChildren.clear();
    if (!mTrans)
        return;
    // A child's own flag counts, so that a hidden list can be scrolled; and a culled cell still belongs to the block.
    for (const engine::Ref<engine::Node>& child : mTrans->GetNode()->Children())
        if (Transform* const transform = &child->GetTransform();
            !IsInHand(*child) && (!hideInactive || child->IsActiveItself() ||
                                  std::ranges::count(mCulled, transform, &engine::Ref<Transform>::Get)))
            mChildren.push_back(transform);
}

void DlgGridEndless::FollowScrollView()
{
    if (HasView())
        mPanel->onClipMove = {this, &DlgGridEndless::OnMove};
}

void DlgGridEndless::OnMove(engine::UIPanel* panel)
{
    HOOK_VOID(this, panel);
    const SlideHold hold(this);
    // Children may have come or gone since the last layout or move.
    CacheAllChildren();
    WrapContent();
}

// Wrapping

void DlgGridEndless::WrapContent()
{
    HOOK_VOID(this);
    const engine::Ref<DlgGridEndless> keep = this;
    // The scroll view is held within its content once an end of the list has stopped a cell, or
    // when all items fit. Without an answer nothing is touched, because there is no view or a
    // newer arrangement has taken over.
    if (const std::optional<bool> allWithin = WrapByBlocks({}))
        FinishWrap(!*allWithin || canShowAllCell);
}

bool DlgGridEndless::HasView() const
{
    return mScroll && mPanel && GetNode();
}

DlgGridEndless::Span DlgGridEndless::ViewSpan() const
{
    // Through the world, the far end of a long list would be off by several units.
    const engine::Transform& grid = GetTransform();
    // For a direct child without scale or rotation, the panel's space and the grid's differ only
    // by the grid's position. A panel area from -100 to 100 and a grid at -250 give a view from
    // 150 to 350.
    const bool isPlainChild = grid.Parent() == &mPanel->GetTransform() && grid.LocalScale() == vec3(1) &&
                              grid.LocalRotation() == engine::IDENTITY && mPanel->HasClipping();
    const engine::vec4 area =
        isPlainChild ? mPanel->LocalArea() - engine::vec4(vec2(grid.LocalPosition()), vec2(grid.LocalPosition()))
                     : engine::AreaOf(engine::Transformed(grid.WorldToLocal(), mPanel->worldCorners()));
    return {area[Axis()], area[Axis() + 2]};
}

std::optional<bool> DlgGridEndless::WrapByBlocks(WrapRules rules)
{
    if (!HasView())
        return std::nullopt;
    const unsigned arrangement = ++mArrangements;
    const Span view = ViewSpan();
    const int count = static_cast<int>(mChildren.size());
    // Rounds up, so that a part-filled line counts: 10 children at 3 per line make 4 lines.
    const int lines = maxPerLine > 0 ? (count - 1) / maxPerLine + 1 : 1;
    mPlaces.resize(count);
    bool allWithin = true;
    // A handler may shorten mChildren during the loop, while mPlaces has room for just count
    // entries.
    for (int i = 0; i < std::min<int>(count, mChildren.size()); ++i)
    {
        if (mChildren[i] && !WrapChild(i, lines, view, rules))
            allWithin = false;
        if (arrangement != mArrangements || !HasView())
            return std::nullopt;
    }
    return allWithin;
}

bool DlgGridEndless::WrapChild(int index, int lines, Span view, WrapRules rules)
{
    // A reference of its own, because the handler may change mChildren, and the track below refers
    // to this variable.
    const engine::Ref<Transform> child = mChildren[index];
    const float size = mHorizontal ? GetCellWidth(child) : GetCellHeight(child);
    const Track track{child, ExactPlace(index), static_cast<double>(lines) * size};

    const double wanted = BlocksToView(track, view, rules);
    // Culling goes by this place, even when the cell is held back and doesn't get there.
    const float wantedPlace = PlaceAfter(track, wanted)[Axis()];
    const int wantedItem = wanted != 0 ? ItemAfter(track, wanted) : 0;
    const bool isHeldBack = wanted != 0 && !MayShow(wantedItem, rules);
    const double blocks = isHeldBack ? BlocksWithItems(track, wanted, rules) : wanted;

    const unsigned arrangement = mArrangements;
    const auto showsGoneItem = [&] { return IsNamedForItem(*child, maxIndex + std::int64_t{1}); };
    bool isWithin = !isHeldBack;
    if (blocks != 0)
    {
        // The exact place is stored before it is rounded for the transform, so that ExactPlace
        // recognises it next time. The handler comes last, as the item is worked out from the
        // cell's place.
        mPlaces[index] = track.place + blocks * track.block;
        child->LocalPosition(PlaceAfter(track, blocks));
        UpdateItem(child, index, true);
    }
    else if (isHeldBack && rules.knowsNames && wantedItem > maxIndex && showsGoneItem()) // the list was shortened
    {
        // The cell stays, but still bears the name of the item just past the end. The handler gets
        // a chance to fill it anew, and the cell counts as held back only if the name remains.
        UpdateItem(child, index, true);
        isWithin = child && !showsGoneItem();
    }
    // After a newer arrangement, the place worked out above is out of date.
    if (child && arrangement == mArrangements)
        Cull(*child, wantedPlace, size, view);
    return isWithin;
}

double DlgGridEndless::BlocksToView(const Track& track, Span view, WrapRules rules)
{
    const double centre = (view.low + static_cast<double>(view.high)) / 2;
    const double away = (track.place - centre) / track.block;
    // A cell without size would divide by zero, so it stays where it is.
    if (!(track.block > 0) || !std::isfinite(away))
        return 0;
    // Exactly half a block before the centre, away is -0.5: the rule gives 0 here, where the line
    // below would give 1.
    if (rules.staysAtLowLimit && away < 0)
        return std::ceil(-away - 0.5);
    // With a block of 400 and the centre at 1000, a cell at 700 is -0.75 blocks away and moves 1
    // block, to 1100.
    return -std::ceil(away - 0.5);
}

double DlgGridEndless::BlocksWithItems(const Track& track, double wanted, WrapRules rules) const
{
    const double way = std::copysign(1, wanted);
    const double item = ItemAfter(track, 0), itemsInBlock = ItemAfter(track, way) - item;
    const int lastItem = itemsInBlock > 0 ? maxIndex : minIndex;
    const double room = itemsInBlock != 0 ? std::floor((lastItem - item) / itemsInBlock) : 0;
    // The full way has been refused already, hence at most one block less. If a cell shows item 4,
    // a block holds 6 items and maxIndex is 17, then 3 wanted blocks would lead to item 22; there
    // is room for 2, which lead to item 16.
    const double blocks = way * std::clamp(room, 0.0, std::abs(wanted) - 1);
    return MayShow(ItemAfter(track, blocks), rules) ? blocks : 0;
}

engine::vec3 DlgGridEndless::PlaceAfter(const Track& track, double blocks) const
{
    vec3 place = track.child->LocalPosition();
    place[Axis()] = static_cast<float>(track.place + blocks * track.block);
    return place;
}

int DlgGridEndless::ItemAfter(const Track& track, double blocks) const
{
    return GetRealIndex(PlaceAfter(track, blocks), track.child);
}

double DlgGridEndless::ExactPlace(int index) const
{
    const float place = mChildren[index]->LocalPosition()[Axis()];
    // The stored place counts only while it rounds to where the cell stands. If something else has
    // moved the cell, the transform's own place is taken.
    return static_cast<float>(mPlaces[index]) == place ? mPlaces[index] : place;
}

void DlgGridEndless::Cull(Transform& child, float place, float size, Span view)
{
    engine::Node* const node = child.GetNode();
    // A cell under a finger keeps its state until a later wrap.
    if (!cullContent || engine::UICamera::IsPressed(node))
        return;
    // With a view from 0 to 300 and cells of 100, a cell at -99 or 399 stays on, and one at -100
    // or 400 goes off.
    const bool isNear = place > view.low - size && place < view.high + size;
    if (isNear == node->IsActiveItself())
        return;
    // Removing the child first keeps it from being listed twice, and drops it when it is switched
    // on again. The list lets CacheAllChildren tell culled cells from those hidden for other
    // reasons.
    std::erase_if(mCulled, [&](const engine::Ref<Transform>& culled) { return !culled || culled.Get() == &child; });
    if (!isNear)
        mCulled.push_back(&child);
    node->Activate(isNear);
}

void DlgGridEndless::FinishWrap(bool restrict)
{
    mScroll->restrictWithinPanel = restrict;
    mScroll->InvalidateBounds();
}

// Places and items

int DlgGridEndless::GetRealIndex(const vec3& pos, const Transform* item) const
{
    HOOK(this, pos, item);
    const auto cellsIn = [](double length, float size) { return size != 0 ? length / size : 0; };
    const double across = cellsIn(pos.x, GetCellWidth(item)), up = cellsIn(pos.y, GetCellHeight(item));
    const double toCentre = centerAlign ? (std::ssize(mChildren) - 1) / 2.0 : 0;
    // Lines follow each other downwards in a vertical view, and y falls on the way. With cells of
    // 100 by 50 and 3 per line, the place (200, -100) is item 2 + 3 * 2 = 8. In a horizontal view,
    // (200, -50) is item 3 * 2 + 1 = 7.
    const double index = mScroll && mScroll->movement == engine::UIScrollView::Movement::Vertical
                             ? std::nearbyint(across) - maxPerLine * std::nearbyint(up - toCentre)
                             : maxPerLine * std::nearbyint(across + toCentre) - std::nearbyint(up);
    // Converting NaN or a number beyond the range of int would be undefined.
    return std::isnan(index) ? 0 : static_cast<int>(std::clamp<double>(index, -INT_MAX, INT_MAX));
}

bool DlgGridEndless::NeedUpdateItem(int realIndex) const
{
    HOOK(this, realIndex);
    return minIndex == maxIndex || (realIndex >= minIndex && realIndex <= maxIndex);
}

bool DlgGridEndless::MayShow(int realIndex, WrapRules rules) const
{
    // The qualified call passes over overrides, so that equal bounds mean an endless list even in
    // a class that says otherwise.
    return rules.isOpenEnded ? DlgGridEndless::NeedUpdateItem(realIndex) : NeedUpdateItem(realIndex);
}

void DlgGridEndless::UpdateItem(Transform* item, int index, bool isScroll)
{
    HOOK_OVER_VOID(DlgGrid::UpdateItem(item, index, isScroll), this, item, index, isScroll);
    if (onInitializeItem && item)
        onInitializeItem(item->GetNode(), index, GetRealIndex(item->LocalPosition(), item), isScroll);
}

void DlgGridEndless::OnValidate()
{
    HOOK_OVER_VOID(DlgGrid::OnValidate(), this);
    maxIndex = std::max(maxIndex, minIndex);
    DlgGrid::OnValidate();
}

void DlgGridEndless::Dead()
{
    onInitializeItem = nullptr;
    mCulled.clear();
    // Without it HasView is false, which also ends a wrap under way.
    mScroll = nullptr;
    mTrans = nullptr;
    DlgGrid::Dead();
}

void DlgGridEndless::Describe(engine::Fields& f)
{
    DlgGrid::Describe(f);
    f("cullContent", cullContent);
    f("minIndex", minIndex);
    f("maxIndex", maxIndex);
}
