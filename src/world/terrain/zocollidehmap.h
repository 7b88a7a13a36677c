#pragma once

#include "engine/core/counted.h"
#include "engine/core/math.h"

#include <algorithm>
#include <cstdint>
#include <span>
#include <vector>

namespace engine
{
class Fields;
}
class ZoBinaryFile;
class ZoTerrain;
class ZoTwoDDDA;
class ZoTextFile;

/// The ground of a scene: a grid of vertex heights around the origin, row by row from its north-west corner, where
/// north is +z. A line from north-west to south-east splits each cell into two triangles. Away from the grid the ground
/// is level at height 0.
class ZoCollideHMap : public engine::Watched
{
public:
    using vec3 = engine::vec3;

    static constexpr float HEIGHT_MIN = 0;
    static constexpr float HEIGHT_MAX = 9999;

    explicit ZoCollideHMap(ZoTerrain& parent) : mParent(parent) {}

    /// Loads the heights. For damaged data it answers false, writes a line into the log and changes nothing. The
    /// version is always 1.
    bool Load(ZoBinaryFile* file, std::uint32_t version);
    void UnLoad();
    bool IsLoaded() const;
    // Both first take over the heights from the blocks of the terrain.
    bool Save(ZoBinaryFile* file);
    void InitByTerrain();
    /// Writes the heights as text for people to read. No call reads it back.
    bool Save(ZoTextFile* file);

    int NumTotalGridRow() const { return mGrid.rows; }
    int NumTotalGridCol() const { return mGrid.columns; }
    // These change only the number; the heights and the north-west corner stay as they are.
    void NumTotalGridRow(int value) { mGrid.rows = std::max(value, 0); }
    void NumTotalGridCol(int value) { mGrid.columns = std::max(value, 0); }
    int GetRowVertNum() const;
    int GetColVertNum() const;
    float BlockSize() const { return mGrid.blockSize; }
    float GridSize() const { return mGrid.cellSize; }
    float GridSizeInv() const { return mGridSizeInv; }
    const std::vector<float>& HeightMap() const { return mGrid.heights; }

    /// The height of the ground below or above a position, and its normal.
    float GetPosHeight(const vec3& pos, vec3& normal);
    /// The height of the vertex at x and z, or of the next one to the north-west; 0 when there is none.
    float GetMapHeight(float x, float z);
    /// Gives the vertex at a position, or the next one to the north-west, the position's height.
    void SetPosHeight(const vec3& pos);
    /// Finds the vertex at x and z, or the next one to the north-west. False when there is none.
    bool FindVertex(float x, float z, std::size_t& index) const;

    /// Gives the ground of an area as vertices and triangles, three indices for each. The area is counted in cells
    /// (columns, then rows) and is cut to the map; false when nothing is left. What does not fit into a buffer is left
    /// out.
    bool GetFacesOfArea(const engine::Rect& rcGridArea, std::span<vec3> vertbuf, std::span<std::int32_t> idxbuf);
    /// Gives the ground of an area of so many columns and rows around a centre, as vertices and triangles.
    bool GetFacesOfArea(const vec3& centre, int numgridH, int numgridV, std::span<vec3> vertbuf,
                        std::span<std::int32_t> idxbuf);
    /// Gives the ground around a centre in an index list that is made large enough. Triangles outside the map have
    /// three equal corners.
    bool GetFacesOfArea(const vec3& centre, int numgridH, int numgridV, std::span<vec3> vertbuf,
                        std::vector<std::int32_t>& idxbuf);

    /// Finds where a movement meets the ground from above. False, and no change, when it does not.
    bool Trace(const vec3& start, const vec3& delta, float& fraction, vec3& normal) const;

private:
    struct Grid
    {
        std::int32_t rows = 0, columns = 0;
        float blockSize = 0, cellSize = 0;
        std::vector<float> heights;

        int Stride() const { return columns + 1; } // from a vertex to the one south of it
        void Describe(engine::Fields& f);
        /// Throws when the sizes make no grid or heights are missing.
        void Check() const;
    };
    void Take(Grid grid);
    bool TraceCell(const ZoTwoDDDA& walk, int column, int row, const engine::vec3& start, const engine::vec3& delta,
                   float& fraction, engine::vec3& normal) const;

    ZoTerrain& mParent;
    Grid mGrid;
    float mGridSizeInv = 0;
    float mLeftTopX = 0, mLeftTopZ = 0;
};
