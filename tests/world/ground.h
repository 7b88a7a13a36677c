/*
 * Makes height maps in memory and hands them to the terrain loader as bytes. A Map lays out its
 * header and heights with Bytes, Load passes the result to LoadBytes, and LoadBytes also takes
 * bytes that were put together elsewhere.
 */
#pragma once

#include "foundation/files/zobinaryfile.h"
#include "world/terrain/zoterrain.h"

#include <cmath>
#include <string>
#include <vector>

/// Height maps for tests and benchmarks.
namespace ground
{

struct Map
{
    std::int32_t rows, columns;
    float blockSize, cellSize;
    std::vector<float> heights;

    /// As the game stores it.
    std::string Bytes() const
    {
        std::string bytes;
        const auto add = [&](auto value) { bytes.append(reinterpret_cast<const char*>(&value), sizeof value); };
        add(std::uint32_t{1});
        add(rows);
        add(columns);
        add(blockSize);
        add(cellSize);
        add(static_cast<std::int32_t>(heights.size()));
        for (float height : heights)
            add(height);
        return bytes;
    }
};

inline Map Hills(int rows, int columns, int cellsInBlock, float cellSize)
{
    // 8 cells of 0.5 make blocks 4 long.
    Map map{rows, columns, cellSize * static_cast<float>(cellsInBlock), cellSize, {}};
    // Heights belong to the corners of the cells, one more each way than there are cells: 2 rows
    // of 3 columns take 3 * 4 = 12 heights, row by row.
    for (int row = 0; row <= rows; ++row)
        for (int column = 0; column <= columns; ++column)
            map.heights.push_back(3 + 2 * std::sin(static_cast<float>(row) * 0.7f) +
                                  1.5f * std::cos(static_cast<float>(column) * 0.9f));
    return map;
}

inline bool LoadBytes(ZoTerrain& terrain, std::string bytes)
{
    ZoBinaryFile file;
    file.OpenCopy(std::move(bytes));
    return terrain.Load(&file);
}

inline bool Load(ZoTerrain& terrain, const Map& map)
{
    return LoadBytes(terrain, map.Bytes());
}

} // namespace ground
