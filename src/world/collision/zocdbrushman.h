#pragma once

#include "world/collision/brushtraceinfo.h"
#include "world/collision/zocollide.h"

#include <cstdint>
#include <map>
#include <vector>

/// The brushes whose middle lies in one square of the ground.
struct ZoCDBrushCell
{
    ::AABB AABB; // around them
    std::vector<engine::Ref<CDBrush>> LstCDBrush;
    bool Used = false; // in the window

    void RebuildAABB();
};

/// Brushes near a place that moves: a window of cells around it. Brushes outside wait until the window comes over them.
class ZoCDBrushMan : public engine::Watched
{
public:
    /// The window's size in cells: rows along z, columns along x.
    bool Init(int cellsize, int numcellrow, int numcellcol);
    void Release();

    /// Its brushes join with the next UpdateCenter.
    bool AddCollide(const engine::Ref<ZoCollide>& collide);
    bool RemoveCollide(const engine::Ref<ZoCollide>& pCollide);
    /// False without a cell in the window for it.
    bool AddCDBrush(const engine::Ref<CDBrush>& brush);

    /// Moves the window.
    bool UpdateCenter(const engine::vec3& center);
    /// Its cells alone; tells whether some were made.
    bool UpdateCell(const engine::vec3& center, bool& bchanged);

    /// The nearest hit within the window. The caller has begun the sweep with Init.
    bool TraceCDBrush(BrushTraceInfo& pInfo);
    /// The outputs stay as they are without a hit.
    bool RayTrace(const engine::vec3& start, const engine::vec3& delta, engine::vec3& hitpos, float& pfraction,
                  engine::vec3& normal);

    void GetCellPos(const engine::vec3& center, std::int16_t& x, std::int16_t& z);
    std::uint32_t GetKey(std::int16_t x, std::int16_t z);
    std::uint32_t GetKey(const engine::vec3& center);
    /// Null when there is none.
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
