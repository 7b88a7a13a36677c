/*
 * Keeps a sliding window of square ground cells around a moving place and finds the nearest brush
 * hit inside it. Shapes first queue in mUnprocessed; UpdateCenter moves the window, takes their
 * brushes and puts each in the cell of its centre, or in mOutside when that cell is not in use.
 * TraceCDBrush looks only at used cells, so a shape cannot be hit until UpdateCenter has run after
 * AddCollide. Init comes before all this, since it sets the sizes of the cells and the window.
 */
#include "world/collision/zocdbrushman.h"

#include "script/hook.h"
#include "world/collision/zocollisionutil.h"
#include "world/geometry/convexdata.h"

#include <algorithm>
#include <cmath>
#include <set>

using engine::Ref;
using engine::vec3;

namespace
{

// Init puts the centre here so that the next UpdateCell sees a move and makes the cells, even when
// the place lies in cell 0, 0.
constexpr int NOWHERE = -9999;

// Takes out at most one match. The answer lets RemoveCollide go on to look in another list.
template <class T>
bool RemoveFirst(std::vector<T>& list, const T& item)
{
    const auto found = std::ranges::find(list, item);
    if (found == list.end())
        return false;
    list.erase(found);
    return true;
}

std::int16_t CellOf(float coordinate, int cellSize)
{
    // The cast below cuts toward zero: with cells of 10 metres, 25 gives 2 and -25 gives -2.
    const float cell = coordinate / static_cast<float>(cellSize);
    // The test comes first because casting a float that does not fit into 16 bits is undefined.
    // NaN fails it too and gives cell 0.
    return std::abs(cell) < 32768 ? static_cast<std::int16_t>(cell) : std::int16_t{0};
}

} // namespace

// Merging can only widen a box, so after a removal it is made anew from the brushes that are left.
void ZoCDBrushCell::RebuildAABB()
{
    HOOK_VOID(this);
    AABB.Clear();
    for (const Ref<CDBrush>& brush : LstCDBrush)
        AABB.Merge(brush->BoundAABB);
}

bool ZoCDBrushMan::Init(int cellsize, int numcellrow, int numcellcol)
{
    HOOK(this, cellsize, numcellrow, numcellcol);
    Release();
    // CellOf divides by this, so it must not be 0.
    mCellSize = std::max(cellsize, 1);
    mNumCellRow = numcellrow;
    mNumCellCol = numcellcol;
    mCenterX = mCenterZ = NOWHERE;
    return true;
}

void ZoCDBrushMan::Release()
{
    HOOK_VOID(this);
    mUnprocessed.clear();
    mCells.clear();
    mOutside.clear();
}

bool ZoCDBrushMan::AddCollide(const Ref<ZoCollide>& collide)
{
    HOOK(this, collide);
    if (!collide)
        return false;
    mUnprocessed.push_back(collide);
    return true;
}

bool ZoCDBrushMan::RemoveCollide(const Ref<ZoCollide>& pCollide)
{
    HOOK(this, pCollide);
    if (!pCollide)
        return false;
    // A shape that still queues has no brushes in the cells yet, so there is nothing more to undo.
    if (RemoveFirst(mUnprocessed, pCollide))
        return true;
    // A set, so that a cell that loses several brushes rebuilds its box once.
    std::set<ZoCDBrushCell*> changed;
    for (const Ref<CDBrush>& brush : pCollide->LstBrush())
    {
        // It may wait outside though its cell has come back meanwhile.
        ZoCDBrushCell* cell = GetCell(GetKey(brush->BoundAABB.Center()));
        if (cell && RemoveFirst(cell->LstCDBrush, brush))
            changed.insert(cell);
        else
            RemoveFirst(mOutside, brush);
    }
    for (ZoCDBrushCell* cell : changed)
        cell->RebuildAABB();
    return true;
}

bool ZoCDBrushMan::AddCDBrush(const Ref<CDBrush>& brush)
{
    HOOK(this, brush);
    ZoCDBrushCell* cell = brush ? GetCell(GetKey(brush->BoundAABB.Center())) : nullptr;
    // A cell that has left the window may still be kept, but takes no brushes until UpdateCell
    // marks it again.
    if (!cell || !cell->Used)
        return false;
    cell->LstCDBrush.push_back(brush);
    cell->AABB.Merge(brush->BoundAABB);
    return true;
}

bool ZoCDBrushMan::UpdateCenter(const vec3& center)
{
    HOOK(this, center);
    std::vector<Ref<CDBrush>> waiting;
    // Brushes outside are tried again only when new cells were made. The list is emptied first
    // because the loop below puts back those that still find no cell.
    if (bool changed = false; UpdateCell(center, changed) && changed)
        waiting = std::exchange(mOutside, {});
    for (const Ref<ZoCollide>& collide : std::exchange(mUnprocessed, {}))
        waiting.insert(waiting.end(), collide->LstBrush().begin(), collide->LstBrush().end());
    for (const Ref<CDBrush>& brush : waiting)
        if (!AddCDBrush(brush))
            mOutside.push_back(brush);
    return true;
}

bool ZoCDBrushMan::UpdateCell(const vec3& center, bool& bchanged)
{
    HOOK(this, center, bchanged);
    bchanged = false;
    std::int16_t x = 0, z = 0;
    GetCellPos(center, x, z);
    if (x == mCenterX && z == mCenterZ)
        return true;
    mCenterX = x;
    mCenterZ = z;
    const std::vector<std::uint32_t> window = KeysOfWindow();
    // All marks are set anew before any cell is made, so that MakeCell gives up only cells outside
    // the new window.
    for (auto& [key, cell] : mCells)
        cell.Used = false;
    for (std::uint32_t key : window)
        if (ZoCDBrushCell* cell = GetCell(key))
            cell->Used = true;
    for (std::uint32_t key : window)
        if (!GetCell(key))
            MakeCell(key), bchanged = true;
    return true;
}

/// Takes the place of a cell that has left the window, brushes and all, when there are enough.
void ZoCDBrushMan::MakeCell(std::uint32_t key)
{
    // A window of 3 by 3 keeps nine cells; a tenth is made only after an unused one has been
    // erased.
    if (mCells.size() >= static_cast<std::size_t>(mNumCellRow) * mNumCellCol)
    {
        const auto left = std::ranges::find_if(mCells, [](const auto& entry) { return !entry.second.Used; });
        if (left != mCells.end())
            mCells.erase(left);
    }
    mCells[key].Used = true;
}

// The window starts half its size before the centre, rounded down: around column 5, three columns
// are 4 to 6 and four are 3 to 6.
std::vector<std::uint32_t> ZoCDBrushMan::KeysOfWindow()
{
    std::vector<std::uint32_t> keys;
    for (int row = 0; row < mNumCellRow; ++row)
        for (int col = 0; col < mNumCellCol; ++col)
            keys.push_back(GetKey(static_cast<std::int16_t>(mCenterX - mNumCellCol / 2 + col),
                                  static_cast<std::int16_t>(mCenterZ - mNumCellRow / 2 + row)));
    return keys;
}

bool ZoCDBrushMan::TraceCDBrush(BrushTraceInfo& pInfo)
{
    HOOK(this, pInfo);
    BrushHit best;
    // A fraction of 1 is the end of the sweep, so any hit along it beats this.
    best.Fraction = 100;
    Ref<CDBrush> hit;
    for (const auto& [key, cell] : mCells)
    {
        if (!cell.Used || cell.LstCDBrush.empty() || !ZoCollisionUtil::AABBAABBOverlap(cell.AABB, pInfo.Bound))
            continue;
        for (const Ref<CDBrush>& brush : cell.LstCDBrush)
        {
            // Clears only the hit part, so that no brush sees the result of the one before while
            // the sweep itself stays.
            static_cast<BrushHit&>(pInfo) = {};
            if (brush->Trace(pInfo) && pInfo.Fraction < best.Fraction)
                best = pInfo, hit = brush;
        }
    }
    static_cast<BrushHit&>(pInfo) = hit ? best : BrushHit();
    pInfo.HitObject = hit;
    pInfo.HitFlags = hit ? hit->Flags : 0;
    return hit != nullptr;
}

bool ZoCDBrushMan::RayTrace(const vec3& start, const vec3& delta, vec3& hitpos, float& pfraction, vec3& normal)
{
    HOOK(this, start, delta, hitpos, pfraction, normal);
    // The box of the sweep has no size, which makes it a ray. All calls share mTrace, so two rays
    // must not run at once on one object.
    mTrace.Init(start, delta, vec3(0), ConvexData::CHFLAG_SKIP_RAYTRACE, true);
    if (!TraceCDBrush(mTrace))
        return false;
    hitpos = start + delta * mTrace.Fraction;
    pfraction = mTrace.Fraction;
    normal = mTrace.ClipPlane->Normal();
    return true;
}

void ZoCDBrushMan::GetCellPos(const vec3& center, std::int16_t& x, std::int16_t& z)
{
    HOOK_VOID(this, center, x, z);
    x = CellOf(center.x, mCellSize);
    z = CellOf(center.z, mCellSize);
}

// Puts z in the upper 16 bits and x in the lower. The cast to unsigned keeps the sign of x out of
// the upper half: x -1 and z 2 give 0x0002FFFF.
std::uint32_t ZoCDBrushMan::GetKey(std::int16_t x, std::int16_t z)
{
    HOOK(this, x, z);
    return static_cast<std::uint32_t>(static_cast<std::uint16_t>(z)) << 16 | static_cast<std::uint16_t>(x);
}

std::uint32_t ZoCDBrushMan::GetKey(const vec3& center)
{
    HOOK(this, center);
    std::int16_t x = 0, z = 0;
    GetCellPos(center, x, z);
    return GetKey(x, z);
}

// A map does not move its entries, so the pointer holds until this very cell is erased.
ZoCDBrushCell* ZoCDBrushMan::GetCell(std::uint32_t key)
{
    HOOK(this, key);
    const auto found = mCells.find(key);
    return found == mCells.end() ? nullptr : &found->second;
}
