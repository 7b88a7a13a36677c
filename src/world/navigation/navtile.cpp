/*
 * Checks the bytes of a navigation tile against the counts in its own header. FaultOfNavTile reads
 * the header, cuts the rest into typed sections through Sections, and then tests that the indices
 * in polygons, detail triangles, boxes and ways stay within their sections and that coordinates
 * are finite and not huge. Tile bundles the sections that the check of a single polygon needs.
 * Nothing is copied: the spans point into the caller's bytes, which must outlive the check.
 */
#include "world/navigation/navtile.h"

#include <DetourNavMesh.h>

#include <algorithm>
#include <cmath>
#include <cstdint>

namespace
{

/// Reads the sections of a tile, one after the other.
class Sections
{
public:
    explicit Sections(std::span<const unsigned char> bytes) : mRest(bytes) {}

    /// Gives the next values. When the bytes end before that, it gives none, and IsShort is true from then on.
    template <class T>
    std::span<const T> Take(std::int64_t count)
    {
        // Sections are padded to multiples of four bytes: 5 bytes take up (5 + 3) / 4 * 4 = 8. The
        // 64-bit type keeps a large count from the header from overflowing in the product.
        const std::int64_t size = (count * static_cast<std::int64_t>(sizeof(T)) + 3) / 4 * 4;
        // The flag is never cleared, so after one bad count the later sections are refused too,
        // rather than read from the wrong place.
        mIsShort |= count < 0 || size > static_cast<std::int64_t>(mRest.size());
        if (mIsShort)
            return {};
        const auto* values = reinterpret_cast<const T*>(mRest.data());
        mRest = mRest.subspan(static_cast<std::size_t>(size));
        return {values, static_cast<std::size_t>(count)};
    }
    bool IsShort() const { return mIsShort; }

private:
    std::span<const unsigned char> mRest;
    bool mIsShort = false;
};

/// Lengths and areas between places further out would overflow, and searches among them never end.
bool AreNear(std::span<const float> values)
{
    // The comparison is false for what is no number, so such a value fails as well.
    return std::ranges::all_of(values, [](float value) { return std::abs(value) < 1e8f; });
}

struct Tile
{
    std::span<const dtPoly> polygons;
    std::size_t vertices, detailVertices;
    std::span<const dtPolyDetail> details;
    std::span<const unsigned char> triangles; // four bytes each

    // Needs an element of `polygons` itself, not a copy, since its index is worked out from its
    // address.
    bool IsSound(const dtPoly& polygon) const
    {
        const bool isWay = polygon.getType() == DT_POLYTYPE_OFFMESH_CONNECTION;
        if (polygon.vertCount < (isWay ? 2 : 3) || polygon.vertCount > DT_VERTS_PER_POLYGON)
            return false;
        // A neighbour within the tile is stored as its index plus one, with 0 for none, so a value
        // equal to the number of polygons is still valid. With DT_EXT_LINK set, the value names a
        // side of the tile instead.
        for (int i = 0; i < polygon.vertCount; ++i)
            if (polygon.verts[i] >= vertices || (!(polygon.neis[i] & DT_EXT_LINK) && polygon.neis[i] > polygons.size()))
                return false;
        const auto place = static_cast<std::size_t>(&polygon - polygons.data());
        // Ground polygons share their index with their detail mesh; a way off the mesh has none,
        // so the details may be fewer than the polygons.
        return isWay || (place < details.size() && IsSound(details[place], polygon.vertCount));
    }
    bool IsSound(const dtPolyDetail& detail, int corners) const
    {
        // The sums are made in 64 bits, since a large base plus a count could wrap around in 32
        // bits and seem to fit.
        if (std::uint64_t{detail.vertBase} + detail.vertCount > detailVertices ||
            (std::uint64_t{detail.triBase} + detail.triCount) * 4 > triangles.size())
            return false;
        constexpr int RIM = 1 << 0 | 1 << 2 | 1 << 4; // marks of the three edges; the library needs a marked one
        bool hasRim = false;
        // Of the four bytes of a triangle, three number its corners and the last holds the edge
        // marks. Corner numbers count the polygon's own corners first, then its detail vertices:
        // with 4 corners and 2 detail vertices, 0 to 5 are valid. A detail mesh without triangles
        // fails, as no mark is found.
        for (std::size_t i = 0; i < detail.triCount * std::size_t{4}; ++i)
        {
            const int value = triangles[detail.triBase * std::size_t{4} + i];
            if (i % 4 == 3)
                hasRim |= (value & RIM) != 0;
            else if (value >= corners + detail.vertCount)
                return false;
        }
        return hasRim;
    }
};

} // namespace

const char* FaultOfNavTile(std::span<const unsigned char> bytes, int mostPolygons)
{
    Sections sections(bytes);
    const auto headers = sections.Take<dtMeshHeader>(1);
    if (headers.empty())
        return "it is too short";
    const dtMeshHeader& header = headers.front();
    if (header.magic != DT_NAVMESH_MAGIC || header.version != DT_NAVMESH_VERSION)
        return "it has another format";
    if (header.polyCount <= 0 || header.polyCount > mostPolygons || header.maxLinkCount <= 0)
        return "it has no polygons, or too many";

    // The sections must be taken in the order in which they lie in the tile, since each starts
    // where the one before it ended.
    const auto vertices = sections.Take<float>(std::int64_t{header.vertCount} * 3);
    const auto polygons = sections.Take<dtPoly>(header.polyCount);
    // The links are only skipped; the library builds them anew when it adds the tile.
    sections.Take<dtLink>(header.maxLinkCount);
    const auto details = sections.Take<dtPolyDetail>(header.detailMeshCount);
    const auto detailVertices = sections.Take<float>(std::int64_t{header.detailVertCount} * 3);
    const auto triangles = sections.Take<unsigned char>(std::int64_t{header.detailTriCount} * 4);
    const auto boxes = sections.Take<dtBVNode>(header.bvNodeCount);
    const auto ways = sections.Take<dtOffMeshConnection>(header.offMeshConCount);
    // One test serves all sections. It must come before the checks below, which index the polygons
    // by the count from the header and not by the size of the span.
    if (sections.IsShort())
        return "it is too short";

    const Tile tile{polygons, vertices.size() / 3, detailVertices.size() / 3, details, triangles};
    // A link from the ground to a way off the mesh has no edge. The library takes one from all other links.
    const auto isPolygon = [&](int number, int type)
    { return number < header.polyCount && polygons[number].getType() == type; };
    // A leaf of the box tree names a polygon. A negative number tells how many nodes to skip when
    // the box is missed, -3 for three, and may not exceed the number of nodes.
    const auto isBoxSound = [&](const dtBVNode& box)
    { return box.i < 0 ? box.i >= -header.bvNodeCount : isPolygon(box.i, DT_POLYTYPE_GROUND); };
    const auto isWaySound = [&](const dtOffMeshConnection& way)
    { return isPolygon(way.poly, DT_POLYTYPE_OFFMESH_CONNECTION); };
    if (!std::ranges::all_of(polygons, [&](const dtPoly& polygon) { return tile.IsSound(polygon); }) ||
        !std::ranges::all_of(boxes, isBoxSound) || !std::ranges::all_of(ways, isWaySound))
        return "it names what it does not have";
    if (!AreNear(vertices) || !AreNear(detailVertices) || !AreNear(header.bmin) || !AreNear(header.bmax) ||
        !std::ranges::all_of(ways, [](const dtOffMeshConnection& way) { return AreNear(way.pos); }) ||
        !std::isfinite(header.bvQuantFactor))
        return "a place is no number, or too far away";
    return nullptr;
}
