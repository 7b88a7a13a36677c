/*
 * Turns the height map into things that follow the ground: debug grid lines, outlines, meshes and
 * lists of vertices. Most shapes start by turning world coordinates into an inclusive span of
 * vertex columns and rows, clamped to the terrain, and then read a height for each vertex.
 * Outlines and meshes also need points between vertices, which Stops places and GroundAt gives a
 * height. The debug lines and the mesh node live in members until they are replaced or destroyed,
 * while the other results belong to the caller.
 */
#include "world/terrain/zoterrain.h"

#include "engine/rendering/renderers/renderer.h"
#include "foundation/nodes/zostelletutil.h"
#include "script/hook.h"

#include <algorithm>
#include <cmath>

using engine::vec2;
using engine::vec3;

// The grid as lines

void ZoTerrain::DebugParam(const engine::Ref<ZoTerrainDebugParam>& value)
{
    // Null becomes a fresh parameter object, because the drawing code reads mDebugParam without a
    // test. Lines that already exist keep the object they were made with.
    mDebugParam = value ? value : engine::Make<ZoTerrainDebugParam>();
}

void ZoTerrain::DebugColliderLine(bool debug, const vec3& pos)
{
    HOOK_VOID(this, debug, pos);
    if (debug)
        return DebugDrawColliderLine(pos, mDebugParam->Size);
    DebugDestroyColliderLine(true);
    // Without this reset, switching the lines on again at the place where they were last shown
    // would end in the early return of DebugDrawColliderLine and show nothing.
    mDebugOldPos = vec3(0);
}

void ZoTerrain::DebugDrawColliderLine(const vec3& pos, float size)
{
    HOOK_VOID(this, pos, size);
    if (pos == mDebugOldPos)
        return;
    mDebugOldPos = pos;
    DebugDestroyColliderLine(true);
    // From the vertex at the square's south-west corner, or the next one outside it. Half a cell spares rounding.
    const float west = mRcTerrain.x + std::floor((pos.x - size - mRcTerrain.x) / mGridSize) * mGridSize;
    const float south = mRcTerrain.y + std::floor((pos.z - size - mRcTerrain.y) / mGridSize) * mGridSize;
    // With cells of 1, the west edge at -64, a position at x 10.3 and a size of 2, west becomes 8
    // and side 4.5. The span from 7.5 to 12.5 then holds the five vertices at x 8 to 12.
    const float half = mGridSize / 2, side = std::floor(2 * size / mGridSize) * mGridSize + half;
    const Span columns = ColumnsBetween(west - half, west + side), rows = RowsBetween(south + side, south - half);
    const auto addTo = [this](int line, int column, int row)
    {
        const float x = XOf(column), z = ZOf(row);
        if (ZoDebugMeshRender* const drawing = GetColTempData(line))
            drawing->PosList.emplace_back(x, mCollideMap.GetMapHeight(x, z), z);
    };
    // The number runs on through both loops, first for the west-east lines and then for the
    // south-north ones. It must rise by one per line, since GetColTempData can only append.
    int line = 0;
    for (int row = rows.last; row >= rows.first; --row, ++line)
        for (int column = columns.first; column <= columns.last; ++column)
            addTo(line, column, row);
    for (int column = columns.first; column <= columns.last; ++column, ++line)
        for (int row = rows.last; row >= rows.first; --row)
            addTo(line, column, row);
}

void ZoTerrain::DebugDestroyColliderLine(bool bdestroy)
{
    HOOK_VOID(this, bdestroy);
    if (!bdestroy)
        return;
    for (const auto& line : mLineData)
        line->Destroy();
    mLineData.clear();
}

ZoDebugMeshRender* ZoTerrain::GetColTempData(int index)
{
    HOOK(this, index);
    if (index < 0)
        return nullptr;
    if (static_cast<std::size_t>(index) < mLineData.size())
        return mLineData[index];
    // A new line goes to the end of the list whatever the index was: index 9 with three lines
    // makes the fourth. The list owns it, so the pointer holds only until the lines are destroyed.
    const auto line = engine::Make<ZoDebugMeshRender>();
    line->Param = mDebugParam;
    line->Color = mDebugParam->Color;
    line->Width = mDebugParam->Width;
    line->CreateLineRender();
    mLineData.push_back(line);
    return line;
}

void ZoTerrain::Update()
{
    HOOK_VOID(this);
    for (const auto& line : mLineData)
        line->Update();
}

// Shapes on the ground

ZoTerrain::Span ZoTerrain::ColumnsBetween(float west, float east) const
{
    // A last below first means an empty span, so loops over it do nothing. The negated test also
    // catches a grid size that is not a number.
    if (!(mGridSize > 0) || std::isnan(west) || std::isnan(east))
        return {0, -1};
    const float count = static_cast<float>(mCollideMap.NumTotalGridCol());
    // Clamping comes before the cast, as a float outside the range of int must not be converted.
    // The limits keep a span beside the terrain empty: with 64 cells, one to the east gives 65 and
    // 64, one to the west 0 and -1. With the west edge at -64 and cells of 2, x from -61 to -55
    // gives columns 2 to 4.
    return {static_cast<int>(std::clamp(std::ceil((west - mRcTerrain.x) / mGridSize), 0.0f, count + 1)),
            static_cast<int>(std::clamp(std::floor((east - mRcTerrain.x) / mGridSize), -1.0f, count))};
}

ZoTerrain::Span ZoTerrain::RowsBetween(float north, float south) const
{
    if (!(mGridSize > 0) || std::isnan(north) || std::isnan(south))
        return {0, -1};
    const float count = static_cast<float>(mCollideMap.NumTotalGridRow());
    // Rows count southwards from the top, so the northern bound gives the first row.
    return {static_cast<int>(std::clamp(std::ceil((mRcTerrain.Top() - north) / mGridSize), 0.0f, count + 1)),
            static_cast<int>(std::clamp(std::floor((mRcTerrain.Top() - south) / mGridSize), -1.0f, count))};
}

/// The height of the ground, also on the last edges, which belong to no cell.
float ZoTerrain::GroundAt(float x, float z)
{
    // Cells count from the north-west, so only the east and south edges need the small shift
    // inwards.
    const float inside = mGridSize * 0.0001f;
    vec3 normal;
    return mCollideMap.GetPosHeight({std::min(x, mRcTerrain.Right() - inside), 0, std::max(z, mRcTerrain.y + inside)},
                                    normal);
}

namespace
{

/// The coordinates at which a line over the ground bends: its two ends, and the vertices between them.
template <class Place>
std::vector<float> Stops(float from, float to, int first, int last, Place&& place)
{
    std::vector<float> stops{from};
    // A vertex that coincides with an end is skipped, or the end would be listed twice. From 8 to
    // 12 with vertices at each whole number this gives 8, 9, 10, 11, 12.
    for (int i = first; i <= last; ++i)
        if (const float stop = place(i); stop != from && stop != to)
            stops.push_back(stop);
    stops.push_back(to);
    return stops;
}

} // namespace

std::vector<vec3> ZoTerrain::GetRectPointLstOnTerrain(const vec3& pos, float length, float width)
{
    HOOK(this, pos, length, width);
    if (!(length > 0 && width > 0) || !mCollideMap.IsLoaded())
        return {};
    const float west = pos.x - length, east = pos.x + length, north = pos.z + width, south = pos.z - width;
    const Span columns = ColumnsBetween(west, east), rows = RowsBetween(north, south);
    const auto xs = Stops(west, east, columns.first, columns.last, [this](int column) { return XOf(column); });
    const auto zs = Stops(north, south, rows.first, rows.last, [this](int row) { return ZOf(row); });

    std::vector<vec3> outline;
    const auto add = [&](float x, float z)
    {
        if (IsTerrainPosValid(x, z))
            outline.emplace_back(x, GroundAt(x, z), z);
    };
    // Each side leaves out its last corner, because the next side starts with it. The two backward
    // loops run from the last index down to 1. Five stops each way give 16 points, and the closing
    // one makes 17. Points off the terrain are dropped, not moved to its edge.
    for (std::size_t i = 0; i + 1 < xs.size(); ++i)
        add(xs[i], north);
    for (std::size_t i = 0; i + 1 < zs.size(); ++i)
        add(east, zs[i]);
    for (std::size_t i = xs.size(); i-- > 1;)
        add(xs[i], south);
    for (std::size_t i = zs.size(); i-- > 1;)
        add(west, zs[i]);
    if (!outline.empty())
        outline.emplace_back(west, GroundAt(west, north), north); // also off the terrain, or the outline stays open
    return outline;
}

bool ZoTerrain::GetTerrainMesh(const vec3& pos, float size, std::vector<vec3>& vlist,
                               std::vector<std::uint32_t>& trilist, std::vector<vec2>& uvlist)
{
    HOOK(this, pos, size, vlist, trilist, uvlist);
    // Emptied before any return, so a failed call leaves no old data. CreateFilterMesh relies on
    // this, as it ignores the result.
    vlist.clear();
    trilist.clear();
    uvlist.clear();
    const float west = std::max(pos.x - size, mRcTerrain.x), east = std::min(pos.x + size, mRcTerrain.Right());
    const float north = std::min(pos.z + size, mRcTerrain.Top()), south = std::max(pos.z - size, mRcTerrain.y);
    if (!(west < east && south < north) || !mCollideMap.IsLoaded())
        return false;
    const Span columns = ColumnsBetween(west, east), rows = RowsBetween(north, south);
    const auto xs = Stops(west, east, columns.first, columns.last, [this](int column) { return XOf(column); });
    const auto zs = Stops(north, south, rows.first, rows.last, [this](int row) { return ZOf(row); });

    for (float z : zs)
        for (float x : xs)
        {
            vlist.emplace_back(x, GroundAt(x, z), z);
            // The coordinates refer to the whole square, not to the part left after cutting: 5
            // east of the middle with a size of 10 gives 15 / 20 = 0.75. The size is above 0 here,
            // or west < east would have failed.
            uvlist.emplace_back((x - pos.x + size) / (2 * size), (z - pos.z + size) / (2 * size));
        }
    const auto width = static_cast<std::uint32_t>(xs.size());
    for (std::uint32_t row = 0; row + 1 < zs.size(); ++row)
        for (std::uint32_t column = 0; column + 1 < width; ++column)
        {
            // Two triangles share the diagonal from north-west to south-east, both clockwise seen
            // from above. With three vertices per row, the cell at row 1, column 0 gives 3, 4, 7
            // and 3, 7, 6.
            const std::uint32_t nw = column + row * width, sw = nw + width;
            trilist.insert(trilist.end(), {nw, nw + 1, sw + 1, nw, sw + 1, sw});
        }
    return true;
}

void ZoTerrain::CreateFilterMesh(const vec3& pos, float size)
{
    HOOK_VOID(this, pos, size);
    std::vector<vec3> vertices;
    std::vector<std::uint32_t> triangles;
    std::vector<vec2> coordinates;
    // When nothing is left of the square, the lists are empty and an empty mesh replaces the one
    // shown before.
    GetTerrainMesh(pos, size, vertices, triangles, coordinates);
    if (!mDebugMesh)
    {
        mDebugMesh = ZoStelletUtil::NewStellet("terrainmesh");
        mDebugMesh->Add<engine::MeshFilter>();
        mDebugMesh->Add<engine::MeshRenderer>()->SharedMaterial(
            engine::Make<engine::Material>(engine::Shader::Find("Diffuse")));
    }
    const auto mesh = engine::Make<engine::Mesh>();
    mesh->Vertices(std::move(vertices));
    mesh->Triangles(std::move(triangles));
    mesh->RecomputeNormals();
    mesh->RecomputeBounds();
    if (auto* const filter = mDebugMesh->Get<engine::MeshFilter>())
        filter->Mesh(mesh);
}

std::map<int, std::vector<vec2>> ZoTerrain::GetSelectVertexDic(const vec3& pos, float radius) const
{
    HOOK(this, pos, radius);
    std::map<int, std::vector<vec2>> found;
    // The block search below divides by this number.
    if (mBlockGrid == 0)
        return found;
    const Span columns = ColumnsBetween(pos.x - radius, pos.x + radius);
    const Span rows = RowsBetween(pos.z + radius, pos.z - radius);
    // The spans cover a square, from which the distance test cuts the circle. The first block is
    // the one that holds the cell before the vertex, the last the one that holds the cell after
    // it. With four cells per block, row 4 gives blocks 0 and 1, row 5 only block 1, and row 0
    // gives -1 and 0, of which -1 is dropped.
    for (int row = rows.first; row <= rows.last; ++row)
        for (int column = columns.first; column <= columns.last; ++column)
        {
            const vec2 vertex(XOf(column), ZOf(row));
            if (glm::distance(vertex, vec2(pos.x, pos.z)) > radius)
                continue;
            // A vertex on a border belongs to the blocks on both sides.
            for (int blockRow = (row - 1 + mBlockGrid) / mBlockGrid - 1; blockRow <= row / mBlockGrid; ++blockRow)
                for (int block = (column - 1 + mBlockGrid) / mBlockGrid - 1; block <= column / mBlockGrid; ++block)
                    if (block >= 0 && blockRow >= 0 && block < mBlockXNum && blockRow < mBlockZNum)
                        found[block + blockRow * mBlockXNum].push_back(vertex);
        }
    return found;
}

bool ZoTerrain::IsPosInList(const std::vector<vec3>& points, const vec3& pos)
{
    HOOK(points, pos);
    return std::ranges::any_of(points, [&](const vec3& point) { return point.x == pos.x && point.z == pos.z; });
}

int ZoTerrain::SortPosRect(const vec3& a, const vec3& b)
{
    HOOK(a, b);
    return a.z > b.z || (a.z == b.z && a.x < b.x) ? -1 : 1;
}
