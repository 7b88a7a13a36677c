#pragma once

#include "world/collision/brushtraceinfo.h"
#include "world/collision/zocollide.h"

#include <cstdint>
#include <map>
#include <vector>

/// The brushes whose centre lies in one square of the ground.
struct ZoCDBrushCell
{
    ::AABB AABB; // around all its brushes
    std::vector<engine::Ref<CDBrush>> LstCDBrush;
    bool Used = false; // it lies in the window

    void RebuildAABB();
};

/// Finds hits among the brushes near a moving place. Around the place lies a window of square cells; brushes outside it
/// wait until the window reaches them. The client's own sweeps and rays use ZoCollisioinMan.
class ZoCDBrushMan : public engine::Watched
{
public:
    /// Sets the side of a cell in metres and the window's size in cells: rows along z, columns along x.
    bool Init(int cellsize, int numcellrow, int numcellcol);
    void Release();

    /// Adds a shape. Its brushes can be hit after the next UpdateCenter.
    bool AddCollide(const engine::Ref<ZoCollide>& collide);
    bool RemoveCollide(const engine::Ref<ZoCollide>& pCollide);
    /// Adds one brush. False when its cell is not in the window.
    bool AddCDBrush(const engine::Ref<CDBrush>& brush);

    /// Moves the window so that this place is in its middle, and sorts in the brushes that waited.
    bool UpdateCenter(const engine::vec3& center);
    /// Moves the window without its brushes. `bchanged` tells whether new cells were made.
    bool UpdateCell(const engine::vec3& center, bool& bchanged);

    /// Finds the nearest hit in the window. The caller has called BrushTraceInfo::Init for the sweep.
    bool TraceCDBrush(BrushTraceInfo& pInfo);
    /// Sends a ray through the window. Without a hit it answers false and changes none of the last three parameters.
    bool RayTrace(const engine::vec3& start, const engine::vec3& delta, engine::vec3& hitpos, float& pfraction,
                  engine::vec3& normal);

    /// The column and row of the cell around a place.
    void GetCellPos(const engine::vec3& center, std::int16_t& x, std::int16_t& z);
    std::uint32_t GetKey(std::int16_t x, std::int16_t z);
    std::uint32_t GetKey(const engine::vec3& center);
    /// The cell with this key, or null.
    ZoCDBrushCell* GetCell(std::uint32_t key);

private:
    void MakeCell(std::uint32_t key);
    std::vector<std::uint32_t> KeysOfWindow();

    int mCellSize = 1, mNumCellRow = 0, mNumCellCol = 0;
    int mCenterX = 0, mCenterZ = 0;
    std::map<std::uint32_t, ZoCDBrushCell> mCells;
    std::vector<engine::Ref<ZoCollide>> mUnprocessed;
    std::vector<engine::Ref<CDBrush>> mOutside;
    BrushTraceInfo mTrace;
};
