#include "engine/physics/bullet/simulation.h"

#include "engine/core/node.h"
#include "engine/physics/bullet/bulletshape.h"
#include "engine/physics/physics.h"
#include "engine/physics/rigidbody.h"

#include <algorithm>
#include <cmath>

namespace engine
{

namespace
{

constexpr float LONGEST_PART_STEP = 1.0f / 120; // joints tear at longer ones
constexpr float MOST_PART_STEPS = 16;
constexpr float FASTEST = 200, FASTEST_TURN = 50; // metres and radians a second
constexpr float FARTHEST = 1e6f;
constexpr float FRICTION = 0.8f;

vec3 AtMost(const vec3& v, float longest)
{
    const float length = glm::length(v);
    return length <= longest ? v : std::isfinite(length) ? v * (longest / length) : vec3(0);
}

float LeftByDrag(float drag, float seconds)
{
    return drag > 0 ? std::max(1 - drag * seconds, 0.0f) : 1;
}

btTransform PoseOf(const Transform& transform)
{
    return ToBullet(transform.Position(), BodyRotation(transform));
}

bool StandsInWorld(const Transform& transform)
{
    const quat rotation = transform.Rotation();
    return glm::length(transform.Position()) < FARTHEST && std::isnormal(glm::dot(rotation, rotation));
}

int DepthOf(const Node* node)
{
    return node ? DepthOf(node->Parent()) + 1 : 0;
}

bool IsSimulated(const RigidBody* body)
{
    return body && body->IsActiveAndEnabled() && !body->IsKinematic();
}

float LimitInRadians(float degrees)
{
    return glm::radians(degrees >= 4 ? std::min(degrees, 175.0f) : 4.0f); // Bullet ignores narrower limits
}

} // namespace

struct Simulation::World
{
    btDefaultCollisionConfiguration configuration{[]
                                                  {
                                                      btDefaultCollisionConstructionInfo pools;
                                                      pools.m_defaultMaxPersistentManifoldPoolSize = 256;
                                                      pools.m_defaultMaxCollisionAlgorithmPoolSize = 256;
                                                      return pools;
                                                  }()};
    btCollisionDispatcher dispatcher{&configuration};
    btDbvtBroadphase broadphase;
    btSequentialImpulseConstraintSolver solver;
    btDiscreteDynamicsWorld dynamics{&dispatcher, &broadphase, &solver, &configuration};
};

/// A body in Bullet's world, or a collider without a body.
struct Simulation::Solid
{
    /// When any of this changes, the solid is made anew.
    struct Make
    {
        ShapeForm form;
        float mass = 0; // 0: it follows its node
        bool collides = false;
        int layer = 0;
        std::uint32_t switches = 0;
        bool isMirrored = false;

        bool operator==(const Make&) const = default;
    };

    Solid(const Make& make, Transform& transform, RigidBody* body)
        : make(make), transform(&transform), body(body), shape(make.form), bullet(make.mass, nullptr, &shape.Get()),
          toCentre(ToBullet(make.form.centre, IDENTITY))
    {
        btVector3 inertia(0, 0, 0);
        if (IsFree())
        {
            shape.Get().calculateLocalInertia(make.mass, inertia);
            // Thin limbs would otherwise spin about their length faster than joints can hold them.
            inertia.setMax(btVector3(1, 1, 1) * inertia[inertia.maxAxis()] * 0.5f);
            const float thinnest = std::min({make.form.half.x, make.form.half.y, make.form.half.z});
            bullet.setCcdMotionThreshold(thinnest);
            bullet.setCcdSweptSphereRadius(thinnest * 0.5f);
        }
        bullet.setMassProps(make.mass, inertia);
        bullet.setFriction(FRICTION);
        bullet.setSleepingThresholds(0.15f, 0.8f);
        bullet.setFlags(BT_DISABLE_WORLD_GRAVITY);
        if (body && !IsFree())
        {
            bullet.setCollisionFlags(btCollisionObject::CF_KINEMATIC_OBJECT);
            bullet.setActivationState(DISABLE_DEACTIVATION);
        }
        NoteNode();
        before = shown * toCentre;
        bullet.setCenterOfMassTransform(before);
        bullet.setInterpolationWorldTransform(before);
    }

    bool IsFree() const { return make.mass > 0; }
    /// False once the body was switched. The next step then makes the solid anew.
    bool IsCurrent() const { return IsSimulated(body) && body->Switches() == make.switches; }

    void NoteNode()
    {
        shownMatrix = transform->LocalToWorld();
        shown = PoseOf(*transform);
    }

    /// Moves the solid by as much as code has moved its node.
    void FollowNode()
    {
        if (transform->LocalToWorld() == shownMatrix || !StandsInWorld(*transform))
            return;
        const btTransform move = PoseOf(*transform) * shown.inverse();
        NoteNode();
        if (!IsFree())
            return bullet.setWorldTransform(shown * toCentre);
        before = move * before;
        bullet.setCenterOfMassTransform(move * bullet.getWorldTransform());
        bullet.activate();
    }

    void BeginStep(float seconds)
    {
        before = bullet.getWorldTransform();
        const btVector3 gravity = ToBullet(body->usesGravity ? AtMost(Physics::Gravity(), 10 * FASTEST) : vec3(0));
        if (gravity != bullet.getGravity() || body->velocity != FromBullet(bullet.getLinearVelocity()) ||
            body->angularVelocity != FromBullet(bullet.getAngularVelocity()))
            bullet.activate();
        bullet.setGravity(gravity);
        bullet.setLinearVelocity(ToBullet(AtMost(body->velocity, FASTEST) * LeftByDrag(body->drag, seconds)));
        bullet.setAngularVelocity(
            ToBullet(AtMost(body->angularVelocity, FASTEST_TURN) * LeftByDrag(body->angularDrag, seconds)));
    }

    void EndStep() const
    {
        body->velocity = FromBullet(bullet.getLinearVelocity());
        body->angularVelocity = FromBullet(bullet.getAngularVelocity());
    }

    void WriteNode(float share) const
    {
        const btTransform& after = bullet.getWorldTransform();
        const quat rotation = Nlerp(FromBullet(before.getRotation()), FromBullet(after.getRotation()), share);
        const vec3 centre = FromBullet(before.getOrigin().lerp(after.getOrigin(), share));
        if (!std::isfinite(glm::dot(centre, centre) + glm::dot(rotation, rotation)))
            return;
        BodyRotation(*transform, rotation);
        transform->Position(centre - rotation * make.form.centre);
    }

    Make make;
    Ref<Transform> transform;
    Ref<RigidBody> body;
    BulletShape shape;
    btRigidBody bullet;
    btTransform toCentre; // from the node to the centre of mass
    btTransform before;   // the last step
    btTransform shown;    // the node as this solid last left it
    mat4 shownMatrix;
    bool isWanted = true;
};

/// A joint in Bullet's world.
struct Simulation::Link
{
    /// Bullet twists about a frame's x axis; its first swing is about z. The turn is the node's, also when mirrored.
    static btTransform Frame(const Joint& joint, const Solid& solid, const quat& turn)
    {
        const bool isMirrored = solid.make.isMirrored;
        const vec3 side(isMirrored ? -1 : 1, 1, 1);
        const glm::mat3 look = glm::mat3_cast(LookRotation(joint.axis * side, joint.swingAxis * side));
        const quat axes = glm::quat_cast(glm::mat3(look[2], look[0], look[1]));
        const vec3 anchor = joint.GetTransform().ToWorld(joint.anchor);
        const btVector3 place = (solid.shown * solid.toCentre).invXform(ToBullet(anchor));
        return ToBullet(FromBullet(place), (isMirrored ? quat(turn.w, turn.x, -turn.y, -turn.z) : turn) * axes);
    }

    Link(const Joint& joint, Solid& own, Solid& connected)
        : own(&own), connected(&connected),
          bullet(connected.bullet, own.bullet,
                 Frame(joint, connected, joint.Rest() * AngleAxis(joint.bend, joint.swingAxis)),
                 Frame(joint, own, IDENTITY))
    {
        bullet.setLimit(LimitInRadians(joint.swing1), LimitInRadians(joint.swing2), LimitInRadians(joint.twist));
        // Limbs that press against their limits never stop trembling by themselves.
        for (Solid* solid : {&own, &connected})
        {
            solid->bullet.setDamping(0, 0.8f);
            solid->bullet.setSleepingThresholds(0.8f, 4);
        }
    }

    Solid *own, *connected;
    btConeTwistConstraint bullet;
    bool isWanted = true;
};

Simulation::Simulation() : mWorld(std::make_unique<World>())
{
    mWorld->dynamics.getSolverInfo().m_numIterations = 16;
}

Simulation::~Simulation()
{
    for (const auto& [id, solid] : mSolids)
        Remove(*solid);
}

void Simulation::Step(float seconds)
{
    Mirror();
    for (Solid* solid : mFree)
        solid->BeginStep(seconds);
    const float parts = std::min(std::ceil(seconds / LONGEST_PART_STEP), MOST_PART_STEPS);
    for (float part = 0; part < parts; ++part)
        mWorld->dynamics.stepSimulation(seconds / parts, 0);
    for (Solid* solid : mFree)
        solid->EndStep();
}

void Simulation::Show(float share)
{
    // In three rounds: a parent's move also shifts its children, which does not count as a move of their own.
    std::erase_if(mFree, [](const Solid* solid) { return !solid->IsCurrent(); });
    for (Solid* solid : mFree)
        solid->FollowNode();
    for (Solid* solid : mFree)
        solid->WriteNode(share);
    for (Solid* solid : mFree)
        solid->NoteNode();
}

void Simulation::Mirror()
{
    mFree.clear();
    for (const auto& [id, solid] : mSolids)
        solid->isWanted = false;
    for (RigidBody* body : RigidBody::AllFree())
    {
        MirrorSolid(*body, body, body->Get<Collider>());
        // A body that a free one hangs on is needed even when it collides with nothing.
        if (const Joint* joint = body->Get<Joint>(); joint && joint->Connected() && !IsSimulated(joint->Connected()))
            MirrorSolid(*joint->Connected(), joint->Connected(), joint->Connected()->Get<Collider>());
    }
    for (Collider* collider : Collider::All())
    {
        if (collider->isTrigger || !Physics::CollisionMask(collider->GetNode()->Layer()))
            continue;
        if (RigidBody* body = collider->Get<RigidBody>(); !body)
            MirrorSolid(*collider, nullptr, collider);
        else if (!IsSimulated(body) && body->detectsCollisions)
            MirrorSolid(*body, body, body->Get<Collider>());
    }
    std::erase_if(mSolids,
                  [this](const auto& entry)
                  {
                      if (!entry.second->isWanted)
                          Remove(*entry.second);
                      return !entry.second->isWanted;
                  });
    std::ranges::sort(mFree, {}, [](const Solid* solid) { return DepthOf(solid->transform->GetNode()); });
    MirrorJoints();
    if (std::exchange(mHasLostSolid, false)) // something may have slept on it
        for (Solid* solid : mFree)
            solid->bullet.activate();
}

void Simulation::MirrorSolid(Component& owner, RigidBody* body, Collider* collider)
{
    Transform& transform = owner.GetTransform();
    Solid::Make make{ShapeForm::Of(collider),
                     IsSimulated(body) ? body->SimulatedMass() : 0,
                     false,
                     owner.GetNode()->Layer(),
                     body ? body->Switches() : 0,
                     IsMirrored(transform)};
    if (make.mass > 0 && make.form.kind == ShapeForm::GROUND)
        make.form = {};
    make.collides = make.form.kind != ShapeForm::NONE && collider->IsActiveAndEnabled() && !collider->isTrigger &&
                    (!body || body->detectsCollisions);
    if ((!body && !make.collides) || !StandsInWorld(transform))
        return;

    std::unique_ptr<Solid>& solid = mSolids[owner.InstanceId()];
    if (solid && solid->make == make)
        solid->FollowNode();
    else
    {
        if (solid)
            Remove(*solid);
        solid = std::make_unique<Solid>(make, transform, body);
        const std::uint32_t others = make.collides ? Physics::CollisionMask(make.layer) : 0;
        mWorld->dynamics.addRigidBody(&solid->bullet, static_cast<int>(1u << make.layer), static_cast<int>(others));
    }
    solid->isWanted = true;
    if (solid->IsFree())
        mFree.push_back(solid.get());
}

void Simulation::MirrorJoints()
{
    for (const auto& [id, link] : mLinks)
        link->isWanted = false;
    for (Solid* solid : mFree)
    {
        const Joint* joint = solid->body->Get<Joint>();
        Solid* connected = joint && joint->IsEnabled() ? SolidOf(joint->Connected()) : nullptr;
        if (!connected || connected == solid)
            continue;
        std::unique_ptr<Link>& link = mLinks[joint->InstanceId()];
        if (!link)
        {
            link = std::make_unique<Link>(*joint, *solid, *connected);
            mWorld->dynamics.addConstraint(&link->bullet, true);
        }
        link->isWanted = link->connected == connected;
    }
    RemoveLinks([](const Link& link) { return !link.isWanted; });
}

template <class F>
void Simulation::RemoveLinks(F&& goes)
{
    std::erase_if(mLinks,
                  [&](const auto& entry)
                  {
                      if (goes(*entry.second))
                          mWorld->dynamics.removeConstraint(&entry.second->bullet);
                      return goes(*entry.second);
                  });
}

void Simulation::Remove(Solid& solid)
{
    RemoveLinks([&](const Link& link) { return link.own == &solid || link.connected == &solid; });
    mWorld->dynamics.removeRigidBody(&solid.bullet);
    mHasLostSolid = true;
}

Simulation::Solid* Simulation::SolidOf(const RigidBody* body) const
{
    const auto found = body ? mSolids.find(body->InstanceId()) : mSolids.end();
    return found == mSolids.end() ? nullptr : found->second.get();
}

} // namespace engine
