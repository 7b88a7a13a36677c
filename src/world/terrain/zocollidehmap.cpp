/*
 * Holds the ground of the whole terrain as one grid of heights and answers questions about it: the
 * height at a point, the triangles of an area, and where a movement lands. A grid comes either
 * from a file through Load or from the terrain's blocks through InitByTerrain. Both build it aside
 * and hand it to Take, which also derives the corner and the inverse cell size that the queries
 * use to turn positions into cells. Trace walks the cells under a movement and leaves the triangle
 * tests to TraceCell.
 */
#include "world/terrain/zocollidehmap.h"

#include "diagnostics/zologman.h"
#include "engine/services/text.h"
#include "foundation/files/zotextfile.h"
#include "foundation/recordfields.h"
#include "script/hook.h"
#include "world/collision/checkedlist.h"
#include "world/collision/zocollisionutil.h"
#include "world/terrain/gridcount.h"
#include "world/terrain/zoterrain.h"
#include "world/terrain/zotwoddda.h"

#include <algorithm>
#include <cmath>

using engine::vec3;

namespace
{

/// A header that asks for more than this beyond twice the heights that follow it is damaged.
constexpr std::int64_t MOST_MISSING = 1 << 12;

constexpr vec3 UP(0, 1, 0);

} // namespace

// LoadRecord and SaveRecord both work from this one description, so a change here changes what is
// read as well as what is written.
void ZoCollideHMap::Grid::Describe(engine::Fields& f)
{
    f.Dropped<std::uint32_t>(1); // the version
    f("NumTotalGridRow", rows);
    f("NumTotalGridCol", columns);
    f("BlockSize", blockSize);
    f("GridSize", cellSize);
    CheckedList(f, "HeightMap", heights, [&](float& height) { f(nullptr, height); });
}

void ZoCollideHMap::Grid::Check() const
{
    const auto isFinite = [](float value) { return std::isfinite(value); };
    // The comparisons are written as negations so that a NaN fails them too. The inverse is
    // checked because a tiny cell size above 0 can still give an infinite one.
    if (rows < 0 || columns < 0 || !(cellSize > 0) || !(blockSize >= cellSize) || !isFinite(blockSize) ||
        !isFinite(1 / cellSize) || !isFinite(cellSize * static_cast<float>(std::max(rows, columns))))
        throw std::out_of_range("its sizes make no grid");
    // The sum and product need 64 bits: rows + 1 alone can overflow an int when the header holds
    // the largest value.
    const std::int64_t vertices = (std::int64_t{rows} + 1) * (std::int64_t{columns} + 1);
    // A grid of 100 by 100 cells has 10201 vertices and passes with 3053 heights or more, since 2
    // * 3053 + 4096 = 10202. Code that reads heights must therefore check its index against the
    // list and not rely on rows and columns.
    if (vertices > 2 * std::ssize(heights) + MOST_MISSING)
        throw std::out_of_range("most of its heights are missing");
    if (!std::ranges::all_of(heights, isFinite))
        throw std::out_of_range("a height is no number");
}

bool ZoCollideHMap::Load(ZoBinaryFile* file, std::uint32_t version)
{
    HOOK(this, file, version);
    // The record is read into a local grid, so the map in use stays whole if reading or checking
    // fails.
    Grid grid;
    try
    {
        if (!LoadRecord(file, grid, version))
            return false;
        grid.Check();
    }
    catch (const std::exception& error)
    {
        ZoLogMan::LogError({"damaged height map : ", error.what()});
        return false;
    }
    Take(std::move(grid));
    return true;
}

// The cell size must be above 0 here, which Check and InitByTerrain make sure of before they call.
void ZoCollideHMap::Take(Grid grid)
{
    mGrid = std::move(grid);
    mGridSizeInv = 1 / mGrid.cellSize;
    // The grid is centred on the origin: 4 columns and 6 rows of size 2 put the north-west corner
    // at x -4, z 6.
    mLeftTopX = mGrid.cellSize * static_cast<float>(-mGrid.columns) * 0.5f;
    mLeftTopZ = mGrid.cellSize * static_cast<float>(mGrid.rows) * 0.5f;
}

void ZoCollideHMap::UnLoad()
{
    HOOK_VOID(this);
    mGrid = {};
    // With no rows and columns left, GetPosHeight finds each position outside the grid and answers
    // with level ground.
    mGridSizeInv = mLeftTopX = mLeftTopZ = 0;
}

bool ZoCollideHMap::IsLoaded() const
{
    HOOK(this);
    return !mGrid.heights.empty();
}

int ZoCollideHMap::GetRowVertNum() const
{
    HOOK(this);
    return mGrid.rows + 1;
}

int ZoCollideHMap::GetColVertNum() const
{
    HOOK(this);
    return mGrid.Stride();
}

bool ZoCollideHMap::Save(ZoBinaryFile* file)
{
    HOOK(this, file);
    if (!file || !file->Writer())
        return false;
    // Saving thus also replaces the map in memory, not just the file's contents.
    InitByTerrain();
    return SaveRecord(file, mGrid);
}

void ZoCollideHMap::InitByTerrain()
{
    HOOK_VOID(this);
    const ZoTerrainConfig config = mParent.CreateCurTerrainConfig();
    if (!(config.GridSize > 0))
        return UnLoad();
    // The new grid is filled aside because GetMapHeight below still reads the old one; Take may
    // only run after the loops.
    Grid grid{config.TotalGridRow, config.TotalGridCol, config.BlockSize, config.GridSize, {}};
    const engine::Rect& area = mParent.TerrainRect();
    for (int row = 0; row <= grid.rows; ++row)
        for (int column = 0; column <= grid.columns; ++column)
        {
            const float x = area.x + grid.cellSize * static_cast<float>(column);
            // Rows start at the north edge and go south, in the order in which the heights are
            // stored.
            const float z = area.Top() - grid.cellSize * static_cast<float>(row);
            int block = 0, vertex = 0;
            vec3 position(x, 0, z);
            if (!mParent.GetTerrainPos(x, z, block, vertex, position))
            {
                ZoLogMan::LogMsg({"pos: ", engine::ToText(engine::vec2(x, z))});
                position.y = GetMapHeight(x, z); // outside the blocks the map stays as it was
            }
            grid.heights.push_back(position.y);
        }
    Take(std::move(grid));
}

bool ZoCollideHMap::Save(ZoTextFile* file)
{
    HOOK(this, file);
    if (!file || !file->Writer())
        return false;
    // Each value gets a line of its own. Unlike the binary form, this writes the map as it is,
    // without asking the blocks first.
    const auto write = [&](auto value) { file->Writer()->Write(engine::Text(value) + "\n"); };
    write(1);
    write(mGrid.rows);
    write(mGrid.columns);
    write(mGrid.blockSize);
    write(mGrid.cellSize);
    write(mGrid.heights.size());
    std::ranges::for_each(mGrid.heights, write);
    return true;
}

float ZoCollideHMap::GetPosHeight(const vec3& pos, vec3& normal)
{
    HOOK(this, pos, normal);
    normal = UP;
    // The position is turned into cells east and south of the north-west corner; the whole part
    // names the cell, the rest the place within it.
    const float u = (pos.x - mLeftTopX) * mGridSizeInv, v = (mLeftTopZ - pos.z) * mGridSizeInv;
    // A NaN fails this test as well. The east and south edges themselves count as outside, since
    // no cell begins there.
    if (!(u >= 0 && v >= 0 && u < static_cast<float>(mGrid.columns) && v < static_cast<float>(mGrid.rows)))
        return 0;
    const int column = static_cast<int>(u), row = static_cast<int>(v);
    const std::size_t north = static_cast<std::size_t>(row) * mGrid.Stride() + column;
    const std::size_t south = north + mGrid.Stride();
    // The south-east corner has the highest index of the four, so checking it covers the others.
    if (south + 1 >= mGrid.heights.size())
        return 0;

    const float fx = u - static_cast<float>(column), fz = v - static_cast<float>(row), size = mGrid.cellSize;
    const float nw = mGrid.heights[north], ne = mGrid.heights[north + 1];
    const float sw = mGrid.heights[south], se = mGrid.heights[south + 1];
    // Less way east than south means the south-western triangle. At fx 0.25 and fz 0.75, with
    // heights nw 4, sw 0 and se 8, the result is 0 + 8 * 0.25 + 4 * 0.25 = 3. On the diagonal both
    // formulas give the same height, so the ground has no step there.
    if (fx < fz)
    {
        // The middle part is the cell size, which is above 0, so the normal points upwards. The
        // factor behind it changes only the length, which normalising removes.
        normal = engine::Normalised(vec3(sw - se, size, sw - nw) * size);
        return sw + (se - sw) * fx + (nw - sw) * (1 - fz);
    }
    normal = engine::Normalised(vec3(nw - ne, size, se - ne) * size);
    return ne + (nw - ne) * (1 - fx) + (se - ne) * fz;
}

bool ZoCollideHMap::FindVertex(float x, float z, std::size_t& index) const
{
    const float east = x - mLeftTopX, south = mLeftTopZ - z;
    if (!IsLoaded() || !(east >= 0 && south >= 0))
        return false;
    // With cells of size 2, 3.9999 east gives column 2 thanks to the margin in GridCount, while
    // 3.9 gives column 1, the vertex to the west.
    const int column = GridCount(east, mGrid.cellSize), row = GridCount(south, mGrid.cellSize);
    index = static_cast<std::size_t>(row) * mGrid.Stride() + column;
    // The column needs its own test: with 5 vertices in a row, column 5 of row 0 would otherwise
    // be taken for the first vertex of row 1.
    return column < mGrid.Stride() && index < mGrid.heights.size();
}

float ZoCollideHMap::GetMapHeight(float x, float z)
{
    HOOK(this, x, z);
    std::size_t index = 0;
    return FindVertex(x, z, index) ? mGrid.heights[index] : 0;
}

void ZoCollideHMap::SetPosHeight(const vec3& pos)
{
    HOOK_VOID(this, pos);
    // A block's SetVertPos passes its moved vertex on to here, so the map follows without being
    // rebuilt. A place outside the grid changes nothing.
    if (std::size_t index = 0; FindVertex(pos.x, pos.z, index))
        mGrid.heights[index] = pos.y;
}

bool ZoCollideHMap::GetFacesOfArea(const engine::Rect& rcGridArea, std::span<vec3> vertbuf,
                                   std::span<std::int32_t> idxbuf)
{
    HOOK(this, rcGridArea, vertbuf, idxbuf);
    if (!IsLoaded())
        return false;
    // The value is limited while it is still a float, because converting one too large for an int
    // is undefined.
    const auto cut = [](float value, int count)
    { return value > 0 ? static_cast<int>(std::min(value, static_cast<float>(count))) : 0; };
    const int west = cut(rcGridArea.x, mGrid.columns), east = cut(rcGridArea.Right(), mGrid.columns);
    const int north = cut(rcGridArea.y, mGrid.rows), south = cut(rcGridArea.Top(), mGrid.rows);
    if (west == east && north == south)
        return false;

    // The width counts vertices, one more than cells. For an area 2 cells wide it is 3, and the
    // first cell gets the indices 0, 1, 4 and 0, 4, 3.
    const int width = east - west + 1;
    int k = 0;
    std::size_t next = 0;
    for (int row = north; row <= south; ++row)
        for (int column = west; column <= east; ++column, ++k)
        {
            const std::size_t vertex = static_cast<std::size_t>(row) * mGrid.Stride() + column;
            // The count k goes on even when a vertex does not fit, so the indices keep to the
            // numbering of the whole area.
            if (static_cast<std::size_t>(k) < vertbuf.size())
                vertbuf[k] = {mLeftTopX + mGrid.cellSize * static_cast<float>(column),
                              vertex < mGrid.heights.size() ? mGrid.heights[vertex] : 0,
                              mLeftTopZ - mGrid.cellSize * static_cast<float>(row)};
            // The last row and column have no cell of their own. A cell is written with all six
            // indices or not at all, so no triangle is left half done.
            if (row == south || column == east || next + 6 > idxbuf.size())
                continue;
            for (int corner : {k, k + 1, k + width + 1, k, k + width + 1, k + width})
                idxbuf[next++] = corner;
        }
    return true;
}

bool ZoCollideHMap::GetFacesOfArea(const vec3& centre, int numgridH, int numgridV, std::span<vec3> vertbuf,
                                   std::span<std::int32_t> idxbuf)
{
    HOOK(this, centre, numgridH, numgridV, vertbuf, idxbuf);
    const float column = std::trunc((centre.x - mLeftTopX) * mGridSizeInv);
    const float row = std::trunc((mLeftTopZ - centre.z) * mGridSizeInv);
    // Halving rounds down: 5 columns around column 10 start at 8 and cover cells 8 to 12. The
    // numbers stay floats until the other overload has cut them to the map.
    return GetFacesOfArea({column - static_cast<float>(numgridH >> 1), row - static_cast<float>(numgridV >> 1),
                           static_cast<float>(numgridH), static_cast<float>(numgridV)},
                          vertbuf, idxbuf);
}

bool ZoCollideHMap::GetFacesOfArea(const vec3& centre, int numgridH, int numgridV, std::span<vec3> vertbuf,
                                   std::vector<std::int32_t>& idxbuf)
{
    HOOK(this, centre, numgridH, numgridV, vertbuf, idxbuf);
    if (!IsLoaded())
        return false;
    // Six indices for each cell: 4 by 3 cells make 72. The zeros remain where the area is cut,
    // which gives the triangles with equal corners. A negative count is raised to 0 first, as it
    // would become a huge size.
    idxbuf.assign(static_cast<std::size_t>(std::max(numgridH, 0)) * static_cast<std::size_t>(std::max(numgridV, 0)) * 6,
                  0);
    return GetFacesOfArea(centre, numgridH, numgridV, vertbuf, std::span(idxbuf));
}

bool ZoCollideHMap::Trace(const vec3& start, const vec3& delta, float& fraction, vec3& normal) const
{
    HOOK(this, start, delta, fraction, normal);
    // The map is centred, so one corner and its negative span the whole box, and its height range
    // reaches as far below 0 as above.
    const vec3 corner(-mLeftTopX, HEIGHT_MAX, mLeftTopZ);
    const float size = mGrid.cellSize;
    // The walk counts more exactly than the corners are, so what runs along a grid line may lie in the cell beside it.
    const auto beside = [size](float way, float place)
    {
        const float cells = place / size;
        return std::abs(way) < 0.001f * size && std::abs(cells - std::round(cells)) < 0.001f;
    };
    // These are 0 or 1 and say how many columns or rows to look at on either side. With size 2, a
    // sideways movement of 0.001 that starts 6.001 from the west edge is 3.0005 cells in, so the
    // columns beside are tested too.
    const int columns = beside(delta.x, start.x - mLeftTopX), rows = beside(delta.z, mLeftTopZ - start.z);
    ZoTwoDDDA walk;
    for (bool inside = walk.Begin(start, delta, -corner, corner, size, mGrid.columns, mGrid.rows); inside;
         inside = walk.Next())
    {
        if (TraceCell(walk, walk.Column(), walk.Row(), start, delta, fraction, normal))
            return true;
        // Neighbours get their turn only after the walk's own cell has given no hit. TraceCell
        // turns away those beyond the map.
        if (columns || rows)
            for (int row = walk.Row() - rows; row <= walk.Row() + rows; ++row)
                for (int column = walk.Column() - columns; column <= walk.Column() + columns; ++column)
                    if (TraceCell(walk, column, row, start, delta, fraction, normal))
                        return true;
    }
    return false;
}

bool ZoCollideHMap::TraceCell(const ZoTwoDDDA& walk, int column, int row, const vec3& start, const vec3& delta,
                              float& fraction, vec3& normal) const
{
    constexpr float AWAY = 0.01f; // a movement that all but follows the ground still meets it
    const std::size_t north = static_cast<std::size_t>(row) * mGrid.Stride() + column;
    const std::size_t south = north + mGrid.Stride();
    // Negative numbers have wrapped around in the indices above, which does no harm because no
    // height is read before this test. The list's length limits the rows to the south.
    if (column < 0 || row < 0 || column >= mGrid.columns || south + 1 >= mGrid.heights.size())
        return false;
    const float* heights = mGrid.heights.data();
    if (walk.PassesOver(heights[north], heights[north + 1], heights[south], heights[south + 1]))
        return false;

    const auto xOf = [this](int line) { return mLeftTopX + mGrid.cellSize * static_cast<float>(line); };
    const auto zOf = [this](int line) { return mLeftTopZ - mGrid.cellSize * static_cast<float>(line); };
    const vec3 nw(xOf(column), heights[north], zOf(row)), se(xOf(column + 1), heights[south + 1], zOf(row + 1));
    const vec3 ne(se.x, heights[north + 1], nw.z), sw(nw.x, heights[south], se.z);
    bool hit = false;
    for (const auto& [second, third] : {std::pair(ne, se), std::pair(se, sw)})
    {
        vec3 point;
        float reached = 0;
        // Both triangles are tested and the nearer hit is kept. Until the first hit the fraction
        // still holds the caller's value, so it must not be compared before then.
        if (!ZoCollisionUtil::RayToTriangle(start, delta, nw, second, third, point, true, reached) ||
            (hit && reached >= fraction))
            continue;
        const vec3 front = engine::Normalised(glm::cross(second - nw, third - nw));
        // The normal points up, so a movement that leaves the ground gives a positive product and
        // is passed over. Normalising the movement keeps its length out of the limit.
        if (glm::dot(engine::Normalised(delta), front) > AWAY)
            continue;
        hit = true;
        fraction = reached;
        normal = front;
    }
    return hit;
}
