/*
 * Converts the written description of a map's ground into the files that the game loads.
 * ConvertGround parses the text, has Shape lay the digits onto a ZoTerrain, and sorts the solids
 * by id into hulls. The height map, navigation mesh and visible ground are then derived from that
 * terrain, so Shape must run first. Collision covers the solids of every id, while the navigation
 * mesh, the ragdolls' ground and the visible solids use only those with LASTING_SHAPE. Each step
 * throws on input it can't use.
 */
#include "tools/pack/ground.h"

#include "engine/assets/jsonpacker.h"
#include "engine/core/file.h"
#include "engine/rendering/assets/mesh.h"
#include "foundation/files/zobinaryfile.h"
#include "tools/pack/knownfields.h"
#include "tools/pack/navmesh.h"
#include "tools/pack/recorded.h"
#include "tools/pack/solid.h"
#include "world/collision/zocollide.h"
#include "world/terrain/zoterrain.h"

#include <nlohmann/json.hpp>

#include <algorithm>
#include <cctype>
#include <filesystem>
#include <stdexcept>

using engine::vec3;
using nlohmann::json;

namespace
{

using Hulls = std::vector<engine::Ref<ConvexData>>;

/// The id of the common shape for all solids that have no id of their own.
constexpr std::uint32_t LASTING_SHAPE = 1;

// Digits 0 to 9 count as themselves and a to z as 10 to 35. With a step of 0.5, '7' is 3.5 high
// and 'c', which is 12, is 6 high.
float HeightOf(char digit, float step)
{
    // The casts matter because these functions are undefined for negative values, which a plain
    // char can hold.
    if (!std::isdigit(static_cast<unsigned char>(digit)) && !std::islower(static_cast<unsigned char>(digit)))
        throw std::runtime_error(std::string("heights: there is no digit ") + digit);
    return step * static_cast<float>(std::isdigit(static_cast<unsigned char>(digit)) ? digit - '0' : digit - 'a' + 10);
}

/// The fields of the file, without the solids.
struct WrittenGround
{
    float cellSize = 0, blockSize = 0, heightStep = 0;
    std::vector<std::string> heights;

    explicit WrittenGround(const json& source)
    {
        // The solids are named here so that they aren't refused, though ConvertGround reads them.
        RefuseUnknownFields(source, {"cellSize", "blockSize", "heightStep", "heights", "solids"});
        engine::JsonPacker fields(source);
        fields("cellSize", cellSize);
        fields("blockSize", blockSize);
        fields("heightStep", heightStep);
        fields("heights", heights);
        // Shape divides by the cell size, so 0 must not get through.
        for (const auto& [name, size] : {std::pair("cellSize", cellSize), {"heightStep", heightStep}})
            if (!(size > 0))
                fields.Refuse(name, "it must be above 0");
    }
};

void Shape(ZoTerrain& terrain, const WrittenGround& ground)
{
    const auto& rows = ground.heights;
    const float cell = ground.cellSize, block = ground.blockSize, step = ground.heightStep;
    // Later code takes the length of rows[0] for all rows, and two rows are the least that enclose
    // a cell.
    if (rows.size() < 2 || std::ranges::any_of(rows, [&](const auto& row) { return row.size() != rows[0].size(); }))
        throw std::runtime_error("heights: the rows are not equally long");
    // Digits stand on the corners of cells, so there is one cell fewer than digits: 9 digits with
    // a cell size of 2 span 16 m.
    terrain.Load(cell * static_cast<float>(rows[0].size() - 1), cell * static_cast<float>(rows.size() - 1), block,
                 cell);
    // Neighbouring blocks share the vertices on their common edge, hence a single 1 for the whole
    // row. With a BlockGrid of 8, two blocks need 17 digits.
    const auto count = [&](int blocks) { return static_cast<std::size_t>(blocks * terrain.BlockGrid()) + 1; };
    if (count(terrain.BlockXNum()) != rows[0].size() || count(terrain.BlockZNum()) != rows.size())
        throw std::runtime_error("blockSize: whole blocks don't fill the ground");
    const engine::Rect& area = terrain.TerrainRect();

    for (int i = 0; i < terrain.GetBlockCount(); ++i)
    {
        ZoBlockCacheData& part = *terrain.CreateBlockData(i);
        vec3 vertex;
        // The blocks hand out their vertices by index until there are no more. Those on shared
        // edges come up once per block and get the same digit each time.
        for (int k = 0; part.GetVertPosByIndex(k, vertex); ++k)
        {
            // Adding 0.5 rounds to the nearest digit, since a quotient of 2.9999 would otherwise
            // be cut to 2. With a cell size of 2 and area.x of -8, x = -2 gives 3.5 and so column
            // 3.
            const auto column = static_cast<std::size_t>((vertex.x - area.x) / cell + 0.5f);
            // Rows count down from the top, because the first written row is the northern one with
            // the largest z.
            const auto row = static_cast<std::size_t>((area.Top() - vertex.z) / cell + 0.5f);
            vertex.y = HeightOf(rows[row][column], step);
            part.SetHeight(k, vertex);
        }
    }
}

/// The file with the collision shapes, as the scene reads it.
std::string ConvexFile(const std::map<std::uint32_t, Hulls>& shapes)
{
    return Recorded(
        [&](ZoBinaryFile& file)
        {
            file.Writer()->Write(ZoConvexVersion::CONVEX_DATA_VERSION);
            file.Writer()->Write(static_cast<std::int32_t>(shapes.size()));
            file.Writer()->Write(static_cast<std::int32_t>(COLLIDE_DATA_FLAG::LOAD_CHF));
            // The map is sorted, so the shapes are written by ascending id, as many as the count
            // above says.
            for (const auto& [id, hulls] : shapes)
            {
                const auto shape = engine::Make<ZoCollide>();
                shape->ID = id;
                for (const auto& hull : hulls)
                    shape->AddConvexHullData(hull);
                if (!shape->Save(&file))
                    return false;
            }
            return true;
        });
}

// Works out the normals from the triangles and asks the given function for a colour per normal.
// Vertices keep their order, so callers may add further lists afterwards. Corners that share a
// vertex also share its normal.
json MeshFile(const std::vector<vec3>& vertices, const std::vector<std::uint32_t>& triangles,
              engine::Color (*color)(const vec3& normal))
{
    engine::Mesh mesh;
    mesh.Vertices(vertices);
    mesh.Triangles(triangles);
    mesh.RecomputeNormals();
    json file{
        {"vertices", json::array()}, {"normals", json::array()}, {"colors", json::array()}, {"indices", triangles}};
    for (const vec3& v : mesh.Vertices())
        file["vertices"].push_back({v.x, v.y, v.z});
    for (const vec3& n : mesh.Normals())
    {
        const engine::Color c = color(n);
        file["normals"].push_back({n.x, n.y, n.z});
        file["colors"].push_back({c.r, c.g, c.b, c.a});
    }
    return file;
}

/// The mesh that shows the ground: grass, and earth where it is steep. A light map covers all of it.
std::string GroundMesh(ZoTerrain& terrain)
{
    std::vector<vec3> vertices;
    std::vector<std::uint32_t> triangles;
    std::vector<engine::vec2> coordinates;
    const engine::Rect& area = terrain.TerrainRect();
    // The middle and half the longer side describe a square that takes in the whole ground, also
    // when it is oblong.
    terrain.GetTerrainMesh(vec3(0), std::max(area.width, area.height) / 2, vertices, triangles, coordinates);
    json mesh = MeshFile(vertices, triangles,
                         [](const vec3& normal)
                         {
                             // Earth up to a normal.y of 0.85, a slope of about 32 degrees, and
                             // grass from 0.98 on, about 11 degrees. In between they blend: 0.915
                             // is half of each.
                             return engine::Mix({0.5f, 0.42f, 0.3f, 1}, {0.42f, 0.56f, 0.3f, 1},
                                                std::clamp((normal.y - 0.85f) / 0.13f, 0.0f, 1.0f));
                         });
    // Runs from 0 to 1 over the area, from west to east and from south to north.
    for (const vec3& v : vertices)
        mesh["coordinates2"].push_back({(v.x - area.x) / area.width, (v.z - area.y) / area.height});
    return mesh.dump();
}

std::string SolidsMesh(const Hulls& hulls)
{
    std::vector<vec3> vertices;
    std::vector<std::uint32_t> triangles;
    for (const auto& hull : hulls)
        for (const CovFace& face : hull->Faces()) // corners of their own, for sharp edges
        {
            const auto first = static_cast<std::uint32_t>(vertices.size());
            for (int i = 0; i < face.GetVNum(); ++i)
                vertices.push_back(hull->GetVertex(face.GetVID(i)));
            // Splits the face into a fan around its first corner. Four corners from place 8 on
            // give (8, 9, 10) and (8, 10, 11).
            for (std::uint32_t i = first + 1; i + 1 < vertices.size(); ++i)
                triangles.insert(triangles.end(), {first, i, i + 1});
        }
    return MeshFile(vertices, triangles, [](const vec3&) { return engine::WHITE; }).dump();
}

/// The ground on which ragdolls fall.
std::string BodiesGround(const ZoTerrain& terrain, const WrittenGround& ground, const json& allSolids)
{
    const auto& rows = ground.heights;
    json heights = json::array(), solids = json::array();
    // Starts with the last row, the southern one, since the heights are laid out from the corner
    // at area.x and area.y, where z is smallest.
    for (auto row = rows.rbegin(); row != rows.rend(); ++row)
        for (const char digit : *row)
            heights.push_back(HeightOf(digit, ground.heightStep));
    // Each solid is a copy, so the changes below don't reach the caller's list.
    for (json solid : allSolids)
    {
        if (solid.value("id", LASTING_SHAPE) != LASTING_SHAPE)
            continue;
        solid.erase("id");
        if (solid.contains("radius"))
        {
            // A round solid is written as the box around it plus a mark: a radius of 0.5 and a
            // height of 2 become a size of [1, 2, 1]. The height must be read before it is erased.
            const float width = 2 * solid["radius"].get<float>();
            solid.update({{"size", {width, solid.at("height"), width}}, {"isRound", true}});
            solid.erase("radius");
            solid.erase("height");
        }
        solids.push_back(std::move(solid));
    }
    const engine::Rect& area = terrain.TerrainRect();
    return json{{"type", "GroundShape"},     {"corner", {area.x, area.y}}, {"cellSize", ground.cellSize},
                {"columns", rows[0].size()}, {"heights", heights},         {"solids", solids}}
        .dump();
}

} // namespace

std::vector<ContentFile> ConvertGround(ContentFile file)
{
    // The last argument lets the file contain comments. Broken JSON throws.
    const json source = json::parse(file.text, nullptr, true, true);
    const WrittenGround ground(source);
    ZoTerrain terrain;
    Shape(terrain, ground);
    std::map<std::uint32_t, Hulls> shapes;
    // This creates the shape even when there are no solids, so it is always written. The reference
    // stays valid while the loop adds other ids, because a std::map doesn't move its entries.
    const Hulls& hulls = shapes[LASTING_SHAPE];
    const json solids = source.value("solids", json::array());
    for (int number = 0; const json& solid : solids)
    {
        // The number counts from 0 in the order of the file and lets a message point to the solid,
        // as in "solids/2: ".
        const engine::Ref<ConvexData> hull = Solid(solid, "solids/" + std::to_string(number++) + ": ");
        shapes[solid.value("id", LASTING_SHAPE)].push_back(hull);
    }

    const std::string folder = file.path.substr(0, file.path.rfind('/') + 1);
    std::string heights = Recorded([&](ZoBinaryFile& record) { return terrain.CollideHMap().Save(&record); });
    return {{folder + "heightmap.bytes", std::move(heights)},
            {folder + "convexdata.bytes", ConvexFile(shapes)},
            {folder + "navmesh.bytes", BuildNavMesh(terrain, hulls)},
            {folder + "ground.asset", BodiesGround(terrain, ground, solids)},
            {folder + "ground.mesh", GroundMesh(terrain)},
            {folder + "solids.mesh", SolidsMesh(hulls)}};
}
