#include "ratio.h"

#include "world/brushtraceinfo.h"
#include "world/hostmovecd.h"
#include "world/shapes.h"
#include "world/zocollide.h"
#include "world/zocollisioinman.h"
#include "world/zocollision.h"

#include <btBulletCollisionCommon.h>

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
    shapes::Dice dice(8);
    return shapes::RandomHulls(HULLS, REACH, dice);
}

void TraceMap(benchmark::State& state)
{
    static const ZoCollisionTree tree(shapes::Brushes(Hulls()));
    BrushTraceInfo info;
    std::size_t i = 0;
    for (auto _ : state)
    {
        const RayTest& ray = Rays()[i++ % Rays().size()];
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
            const vec3 centre = hull->GetAABB().Center();
            auto& shape = mShapes.emplace_back(std::make_unique<btConvexHullShape>());
            for (const vec3& vertex : hull->Vertices())
                shape->addPoint(ToBullet(vertex - centre), false);
            shape->recalcLocalAabb();
            shape->setMargin(0);
            auto& object = mObjects.emplace_back(std::make_unique<btCollisionObject>());
            object->setCollisionShape(shape.get());
            object->setWorldTransform(btTransform(btQuaternion::getIdentity(), ToBullet(centre)));
            mWorld.addCollisionObject(object.get());
        }
    }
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
    ZoCollision::CollisionMap(map);

    HostMoveCD move;
    move.Extents = {0.4f, 0.9f, 0.4f};
    move.Speed = 5;
    move.TimeSec = 0.033f;
    std::size_t i = 0;
    for (auto _ : state)
    {
        if (i++ % 32 == 0)
        {
            const RayTest& way = Rays()[i / 32 % Rays().size()];
            move.Center = way.start;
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
    const btBoxShape box({0.4f, 0.9f, 0.4f});
    std::size_t i = 0;
    for (auto _ : state)
    {
        const RayTest& way = Rays()[i++ / 32 % Rays().size()];
        const vec3 along = engine::Normalised({way.delta.x, 0, way.delta.z}) * 0.165f;
        const vec3 start = way.start + along * static_cast<float>(i % 32);
        for (const vec3& part : {vec3(0, 0.5f, 0), along, vec3(0, -0.5f, 0), vec3(0, -0.08f, 0)})
            benchmark::DoNotOptimize(map.Sweep(box, start, part));
    }
}

const Ratio steps("a character's step among 5000 hulls", "four box sweeps of Bullet", WalkStep, SweepBullet);
const Ratio rays("a ray through 5000 hulls", "Bullet's", TraceMap, TraceBullet);

} // namespace
