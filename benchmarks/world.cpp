/*
 * Times four jobs of the world code, each against a yardstick on the same input: rays over hills,
 * a path between houses, a walking step and rays among convex hulls. The hulls go both into the
 * game's own collision and into BulletMap, and the path is sought in one mesh by the game's class
 * and by Detour directly. Rays, looks, hills and mesh are static and made once, and the two sides
 * of a pair read the same ones. The loops take their rays in turn and begin again at the end of
 * the list.
 */
#include "ratio.h"

#include "tools/pack/navmesh.h"
#include "world/collision/brushtraceinfo.h"
#include "world/collision/hostmovecd.h"
#include "world/collision/zocollide.h"
#include "world/collision/zocollisionutil.h"
#include "world/collision/zoraytrace.h"
#include "world/ground.h"
#include "world/navigation/zodetourman.h"
#include "world/shapes.h"
#include "world/zocollisioinman.h"
#include "world/zocollision.h"

#include <btBulletCollisionCommon.h>
#include <DetourNavMesh.h>
#include <DetourNavMeshQuery.h>

#include <cstring>
#include <memory>

using engine::vec3;

namespace
{

constexpr int HULLS = 5000;
constexpr float REACH = 250;

struct RayTest
{
    vec3 start, delta;
};

/// Across part of the map, as cameras and aims look.
const std::vector<RayTest>& Rays()
{
    // Built at the first call and then kept, so both sides of a pair get the same 4096 rays in the
    // same order.
    static const std::vector<RayTest> rays = []
    {
        shapes::Dice dice(9);
        std::vector<RayTest> made;
        for (int i = 0; i < 4096; ++i)
            made.push_back(
                {dice.Vector({-REACH, -15, -REACH}, {REACH, 15, REACH}), dice.Vector({-80, -10, -80}, {80, 10, 80})});
        return made;
    }();
    return rays;
}

std::vector<engine::Ref<ConvexData>> Hulls()
{
    // New dice with the same seed at each call, so that each caller gets the same hulls.
    shapes::Dice dice(8);
    return shapes::RandomHulls(HULLS, REACH, dice);
}

void TraceMap(benchmark::State& state)
{
    // Static because the benchmark library may call this function several times, and building the
    // tree over 5000 hulls each time would take long.
    static const ZoCollisionTree tree(shapes::Brushes(Hulls()));
    BrushTraceInfo info;
    std::size_t i = 0;
    for (auto _ : state)
    {
        const RayTest& ray = Rays()[i++ % Rays().size()];
        // One info serves all rays, so it has to be set up anew before each trace.
        info.Init(ray.start, ray.delta, vec3(0), 0, true);
        benchmark::DoNotOptimize(tree.BrushTrace(info));
    }
}

/// The same hulls in Bullet.
class BulletMap
{
public:
    BulletMap()
    {
        for (const auto& hull : Hulls())
        {
            // The vertices are stored relative to the centre, and the object's transform puts them
            // back in place.
            const vec3 centre = hull->GetAABB().Center();
            // The shape and the object are held by pointer because Bullet keeps their addresses,
            // which must not change while the vectors grow.
            auto& shape = mShapes.emplace_back(std::make_unique<btConvexHullShape>());
            for (const vec3& vertex : hull->Vertices())
                shape->addPoint(ToBullet(vertex - centre), false);
            // The points were added without updating the bounds, so this does it once for them
            // all. It has to come before the object enters the world, which sorts it by its
            // bounds.
            shape->recalcLocalAabb();
            // Bullet pads convex shapes by a margin; without it the hull keeps its own size.
            shape->setMargin(0);
            auto& object = mObjects.emplace_back(std::make_unique<btCollisionObject>());
            object->setCollisionShape(shape.get());
            object->setWorldTransform(btTransform(btQuaternion::getIdentity(), ToBullet(centre)));
            mWorld.addCollisionObject(object.get());
        }
    }
    // The members go in reverse order, so the objects would be destroyed before the world that
    // still points to them. Taking them out first prevents that.
    ~BulletMap()
    {
        for (const auto& object : mObjects)
            mWorld.removeCollisionObject(object.get());
    }

    /// How far a box gets.
    float Sweep(const btBoxShape& box, const vec3& start, const vec3& delta) const
    {
        const btTransform from(btQuaternion::getIdentity(), ToBullet(start));
        const btTransform to(btQuaternion::getIdentity(), ToBullet(start + delta));
        btCollisionWorld::ClosestConvexResultCallback result(from.getOrigin(), to.getOrigin());
        mWorld.convexSweepTest(&box, from, to, result);
        // A share of delta: 1 if nothing is in the way, 0.5 if the box stops halfway.
        return result.m_closestHitFraction;
    }
    bool Trace(const RayTest& ray) const
    {
        const btVector3 start = ToBullet(ray.start), end = ToBullet(ray.start + ray.delta);
        btCollisionWorld::ClosestRayResultCallback result(start, end);
        mWorld.rayTest(start, end, result);
        return result.hasHit();
    }

private:
    static btVector3 ToBullet(const vec3& v) { return {v.x, v.y, v.z}; }

    // The order matters: the dispatcher needs the configuration, and the world needs all three
    // before it.
    btDefaultCollisionConfiguration mConfiguration;
    btCollisionDispatcher mDispatcher{&mConfiguration};
    btDbvtBroadphase mBroadphase;
    btCollisionWorld mWorld{&mDispatcher, &mBroadphase, &mConfiguration};
    std::vector<std::unique_ptr<btConvexHullShape>> mShapes;
    std::vector<std::unique_ptr<btCollisionObject>> mObjects;
};

void TraceBullet(benchmark::State& state)
{
    static const BulletMap map;
    std::size_t i = 0;
    for (auto _ : state)
        benchmark::DoNotOptimize(map.Trace(Rays()[i++ % Rays().size()]));
}

/// Walks on from where the last step ended, and somewhere else after a while.
void WalkStep(benchmark::State& state)
{
    ZoTerrDataDicts data;
    auto collide = engine::Make<ZoCollide>();
    for (const auto& hull : Hulls())
        collide->AddConvexHullData(hull);
    collide->Transform();
    data[0][1] = collide;
    ZoCollisioinMan map(data);
    map.ResetCollisionMap();
    // HostGroundMove is given only the move, so the map it walks in has to be set beforehand.
    ZoCollision::CollisionMap(map);

    HostMoveCD move;
    move.Extents = {0.4f, 0.9f, 0.4f};
    // At 5 a second, 0.033 seconds make a step of 0.165, the length that SweepBullet uses.
    move.Speed = 5;
    move.TimeSec = 0.033f;
    std::size_t i = 0;
    for (auto _ : state)
    {
        // Each way is walked for 32 steps. i has already moved on when the way is chosen: run 0
        // takes way 0, and run 32 takes 33 / 32 = 1.
        if (i++ % 32 == 0)
        {
            const RayTest& way = Rays()[i / 32 % Rays().size()];
            move.Center = way.start;
            // The height is left out, so the character walks level whatever the slope of the ray.
            move.VelDirH = engine::Normalised({way.delta.x, 0, way.delta.z});
        }
        move.TPNormal = {0, 1, 0}; // on the ground, for the longest way through
        ZoCollision::HostGroundMove(move);
    }
}

/// What a step needs at least: up, along, down, and a look at the ground.
void SweepBullet(benchmark::State& state)
{
    static const BulletMap map;
    // Bullet takes half the size of the box, the same numbers as the Extents in WalkStep.
    const btBoxShape box({0.4f, 0.9f, 0.4f});
    std::size_t i = 0;
    for (auto _ : state)
    {
        const RayTest& way = Rays()[i++ / 32 % Rays().size()];
        const vec3 along = engine::Normalised({way.delta.x, 0, way.delta.z}) * 0.165f;
        // i has already been counted up, so the 32 runs of a way start 1 to 31 steps along it and
        // the last one at its beginning. The places are worked out, not taken from the sweeps.
        const vec3 start = way.start + along * static_cast<float>(i % 32);
        // Each part is swept from the same start and not from where the one before ended.
        for (const vec3& part : {vec3(0, 0.5f, 0), along, vec3(0, -0.5f, 0), vec3(0, -0.08f, 0)})
            benchmark::DoNotOptimize(map.Sweep(box, start, part));
    }
}

/// Long looks over hills of 256 by 256 cells.
const std::vector<RayTest>& Looks()
{
    // The looks start between 7 and 30 high and go level or down, never up.
    static const std::vector<RayTest> looks = []
    {
        shapes::Dice dice(4);
        std::vector<RayTest> made;
        for (int i = 0; i < 4096; ++i)
            made.push_back(
                {dice.Vector({-250, 7, -250}, {250, 30, 250}), dice.Vector({-200, -40, -200}, {200, 0, 200})});
        return made;
    }();
    return looks;
}

ZoTerrain& Hills()
{
    static ZoTerrain terrain;
    // Loads the static terrain at the first call only; later calls find it loaded.
    if (!terrain.CollideHMap().IsLoaded())
        ground::Load(terrain, ground::Hills(256, 256, 16, 2));
    return terrain;
}

void TraceGround(benchmark::State& state)
{
    ZoTerrain& terrain = Hills();
    ZoRayTrace trace;
    std::size_t i = 0;
    for (auto _ : state)
    {
        const RayTest& look = Looks()[i++ % Looks().size()];
        // The trace is used again for each look, so the last result has to be cleared.
        trace.Reset();
        benchmark::DoNotOptimize(terrain.RayTraceTerrain(look.start, look.delta, 1, trace));
    }
}

/// Both triangles of each cell on the way.
void TraceCells(benchmark::State& state)
{
    ZoTerrain& terrain = Hills();
    const engine::Rect& area = terrain.TerrainRect();
    const ZoCollideHMap& map = terrain.CollideHMap();
    // Columns run along x from the left edge, and rows run down from the top edge, with 2 between
    // vertices. Vertex (3, 2) lies at area.x + 6 and area.Top() - 4, and its height stands at 3 +
    // 2 * GetColVertNum().
    const auto vertex = [&](int column, int row)
    {
        return vec3(area.x + 2 * static_cast<float>(column), map.HeightMap()[column + row * map.GetColVertNum()],
                    area.Top() - 2 * static_cast<float>(row));
    };
    std::size_t i = 0;
    for (auto _ : state)
    {
        const RayTest& look = Looks()[i++ % Looks().size()];
        ZoTwoDDDA walk;
        bool hit = false;
        // The huge range of heights leaves the walk bounded by the edges of the terrain only. It
        // visits cells in the order of the look, so it can stop at the first hit.
        for (bool inside = walk.Begin(look.start, look.delta, {area.x, -9999, area.y}, {area.Right(), 9999, area.Top()},
                                      2, 256, 256);
             inside && !hit; inside = walk.Next())
        {
            const int x = walk.Column(), z = walk.Row();
            // The cell is split from nw to se, and both triangles share these two corners. The
            // second one is tested only if the first is missed.
            const vec3 nw = vertex(x, z), se = vertex(x + 1, z + 1);
            vec3 point;
            float fraction = 0;
            hit = ZoCollisionUtil::RayToTriangle(look.start, look.delta, nw, vertex(x + 1, z), se, point, false,
                                                 fraction) ||
                  ZoCollisionUtil::RayToTriangle(look.start, look.delta, nw, se, vertex(x, z + 1), point, false,
                                                 fraction);
        }
        benchmark::DoNotOptimize(hit);
    }
}

/// A field with many houses, and ways from one end to the other.
const std::string& NavMesh()
{
    static const std::string mesh = []
    {
        std::vector<engine::Ref<ConvexData>> houses;
        shapes::Dice dice(6);
        for (int i = 0; i < 60; ++i)
        {
            const vec3 place = dice.Vector({-60, 0, -60}, {60, 0, 60});
            // A house is 8 by 4 on the ground and 6 high, and begins 1 below its place, so it cuts
            // through the ground and leaves no gap.
            houses.push_back(shapes::BoxHull(place - vec3(4, 1, 2), place + vec3(4, 5, 2)));
        }
        ZoTerrain terrain;
        // Flat ground: 64 cells a side need 65 vertices, and the new vector sets all heights to 0.
        ground::Load(terrain, {64, 64, 16, 2, std::vector<float>(65 * 65)});
        return BuildNavMesh(terrain, houses);
    }();
    return mesh;
}
// Opposite corners, just outside the square in which the centres of the houses lie.
const vec3 FROM(-62, 0, -62), TO(62, 0, 62);

void FindPath(benchmark::State& state)
{
    ZoTerrDataDicts data;
    ZoCollisioinMan map(data);
    ZoDetourMan paths(map);
    paths.LoadNavMesh(std::as_bytes(std::span(NavMesh())));
    std::vector<vec3> corners;
    for (auto _ : state)
        benchmark::DoNotOptimize(paths.FindStraightPath(nullptr, FROM, TO, corners));
}

void FindPathWithDetour(benchmark::State& state)
{
    constexpr std::size_t SIZES = 12, TILE = 48; // where these stand in the file
    // A copy, because Detour takes the tile as writable memory and links its polygons inside it.
    // With flags of 0 it does not take the memory over, so the string stands before the mesh and
    // outlives it.
    std::string bytes = NavMesh();
    dtNavMeshParams sizes;
    // Copied out because bytes inside a string need not be aligned for the struct.
    std::memcpy(&sizes, &bytes[SIZES], sizeof sizes);
    dtNavMesh mesh;
    mesh.init(&sizes);
    mesh.addTile(reinterpret_cast<unsigned char*>(&bytes[TILE]), static_cast<int>(bytes.size() - TILE), 0, 0, nullptr);
    dtNavMeshQuery query;
    // The same limit of nodes as in the game's class, so neither search may look further than the
    // other.
    query.init(&mesh, ZoDetourMan::MAX_NODE);
    dtQueryFilter filter;
    const vec3 reach = ZoDetourMan::DT_EXTEND;
    dtPolyRef start = 0, end = 0, polygons[512];
    float corners[512 * 3];
    int count = 0;
    for (auto _ : state)
    {
        // Detour reads three floats from the address of x, so y and z must follow it directly.
        query.findNearestPoly(&FROM.x, &reach.x, &filter, &start, nullptr);
        query.findNearestPoly(&TO.x, &reach.x, &filter, &end, nullptr);
        query.findPath(start, end, &FROM.x, &TO.x, &filter, polygons, &count, 512);
        // count goes in by value as the number of polygons and comes back as the number of
        // corners.
        query.findStraightPath(&FROM.x, &TO.x, polygons, count, corners, nullptr, nullptr, &count, 512);
        benchmark::DoNotOptimize(count);
    }
}

const Ratio ground("a ray over hills", "both triangles of each cell on its way", TraceGround, TraceCells);
const Ratio paths("a path between 60 houses", "the same calls of the library", FindPath, FindPathWithDetour);
const Ratio steps("a character's step among 5000 hulls", "four box sweeps of Bullet", WalkStep, SweepBullet);
const Ratio rays("a ray through 5000 hulls", "Bullet's", TraceMap, TraceBullet);

} // namespace
