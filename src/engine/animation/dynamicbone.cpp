#include "engine/animation/dynamicbone.h"

#include "engine/animation/animated.h"
#include "engine/core/console.h"
#include "engine/core/fields.h"
#include "engine/core/finite.h"
#include "engine/core/node.h"
#include "engine/core/time.h"
#include "engine/physics/rigidbody.h"

namespace engine
{

namespace
{

const auto dynamicBoneClass = Register<DynamicBone>("DynamicBone").Base<Component>();

constexpr float STEP = 1.0f / 60; // seconds
constexpr int MOST_STEPS = 20;    // in a frame; the rest of its time is lost
constexpr float LEAP = 2;         // metres in a frame after which a chain starts anew
constexpr float FASTEST_TURN = 4; // radians a second
constexpr float FASTEST_MOVE = 6; // metres a second
constexpr float MOST_PULL = 1000; // metres a second squared

float Share(float number)
{
    return number > 0 ? std::min(number, 1.0f) : 0; // 0 for what is not a number
}

/// The way that a pull leads in one step.
vec3 PullOf(const vec3& pull)
{
    return IsFinite(pull) ? glm::clamp(pull, -MOST_PULL, MOST_PULL) * (STEP * STEP) : vec3(0);
}

/// The share of a node's movement that its chain feels: none while time stands still, and of a quick turn or a leap up
/// a stair no more than of the fastest one. What a character wears would else stay behind and pass through him.
float FeltShare(const glm::mat3& before, const glm::mat3& now, const vec3& moved, float seconds)
{
    float alike = 0, size = 0;
    for (int axis = 0; axis < 3; ++axis)
    {
        alike += glm::dot(before[axis], now[axis]);
        size += glm::dot(now[axis], now[axis]);
    }
    const float turned = std::sqrt(std::max(3 - 3 * alike / size, 0.0f)); // radians, or a little less
    const float least = std::max(turned / FASTEST_TURN, glm::length(moved) / FASTEST_MOVE); // seconds that it takes
    return least > seconds ? seconds / least : seconds > 0;
}

/// The turn from one way to another that is as long.
quat TurnBetween(const vec3& from, const vec3& to)
{
    const float squared = glm::dot(from, from), cosine = squared + glm::dot(from, to);
    if (!(cosine > 1e-4f * squared)) // they are opposite, or there is no way at all
        return FromTo(from, to);
    const vec3 axis = glm::cross(from, to);
    return glm::normalize(quat(cosine, axis.x, axis.y, axis.z));
}

/// A round shape, seen from the component's node.
struct Obstacle
{
    vec3 middle, half, along; // `along` gives how far along its line a point is, from -1 to 1
    float radius;
};

/// Those of the chain that swings now.
std::vector<Obstacle> obstacles;

void FindObstacles(const std::vector<Ref<Collider>>& colliders, const vec3& origin, float distance)
{
    obstacles.clear();
    for (const Ref<Collider>& collider : colliders)
        if (const auto shape = collider ? collider->Round() : std::nullopt)
        {
            const float squared = glm::dot(shape->half, shape->half);
            const vec3 along = squared > 0 ? shape->half / squared : vec3(0);
            obstacles.push_back({shape->middle - origin, shape->half, along, shape->radius + distance});
        }
}

/// Moves a point out of the obstacles. False when it was in none.
bool PutOutside(vec3& point)
{
    bool wasInside = false;
    for (const Obstacle& obstacle : obstacles)
    {
        vec3 way = point - obstacle.middle;
        way -= obstacle.half * std::clamp(glm::dot(way, obstacle.along), -1.0f, 1.0f);
        const float squared = glm::dot(way, way);
        if (!(squared > 0 && squared < obstacle.radius * obstacle.radius))
            continue;
        point += way * (obstacle.radius / std::sqrt(squared) - 1);
        wasInside = true;
    }
    return wasInside;
}

} // namespace

/// The nearest place to a point that the bone reaches from there, outside of all obstacles.
vec3 DynamicBone::Bone::Reach(const vec3& above, vec3 point) const
{
    constexpr int MOST_ROUNDS = 4; // one puts it outside, but away from where it reaches
    for (int round = 0;; ++round)
    {
        const float share = length / glm::distance(point, above);
        point = above + (share > 0 && std::isfinite(share) ? (point - above) * share : way);
        if (round == MOST_ROUNDS || !PutOutside(point))
            return point;
    }
}

/// Stores the poses, so that a clone has them too.
void DynamicBone::Bone::Describe(Fields& f)
{
    f("transform", transform);
    f("animated", animated);
    f("shown", shown);
}

DynamicBone::Pose DynamicBone::Pose::Of(const Transform& bone)
{
    return {bone.LocalPosition(), bone.LocalRotation()};
}

void DynamicBone::Pose::GiveTo(Transform& bone) const
{
    bone.SetLocal(position, rotation, bone.LocalScale());
}

void DynamicBone::Pose::Describe(Fields& f)
{
    f("position", position);
    f("rotation", rotation);
}

DynamicBone::DynamicBone() = default;

DynamicBone::~DynamicBone() = default;

void DynamicBone::First()
{
    if (GetNode()->Children().empty())
        Console::Error("the DynamicBone of " + Name() + " has no bone below it");
}

void DynamicBone::Late()
{
    if (!IsWanted() || (!mIsSwinging && !FindChain()) || !ReadAnimation())
        return Rest();
    const float seconds = updateMode == 2 ? Time::UnscaledFrame() : Time::Frame();
    Follow(seconds);
    Swing(seconds);
    Show();
}

bool DynamicBone::IsWanted() const
{
    return areAllOn && !(mBody && mBody->IsActiveAndEnabled() && !mBody->IsKinematic()) &&
           (!mFigure || mFigure->IsOnScreen());
}

/// False when it is not wanted after all, or has no bones.
bool DynamicBone::FindChain()
{
    mFigure = GetNode()->GetAbove<Animated>(true);
    mBody = GetNode()->GetAbove<RigidBody>(true);
    const std::vector<Bone> known = std::exchange(mBones, {});
    Collect(*GetNode(), -1);
    for (std::size_t i = 0; i < std::min(known.size(), mBones.size()); ++i)
        if (known[i].transform == mBones[i].transform)
        {
            mBones[i].animated = known[i].animated;
            mBones[i].shown = known[i].shown;
        }
    return IsWanted() && !mBones.empty();
}

void DynamicBone::Collect(const Node& node, std::int32_t above)
{
    for (const Ref<Node>& child : node.Children())
    {
        if (child->Get<Animated>()) // somebody else, who hangs there
            continue;
        const auto place = static_cast<std::int32_t>(mBones.size());
        if (above >= 0 && mBones[above].below < 0)
            mBones[above].below = place;
        Bone& bone = mBones.emplace_back();
        bone.transform = &child->GetTransform();
        bone.above = above;
        Collect(*child, place);
    }
}

/// False when a bone has gone.
bool DynamicBone::ReadAnimation()
{
    const Transform& node = GetTransform();
    const glm::mat3 axes(node.LocalToWorld());
    for (Bone& bone : mBones)
    {
        const Transform* const transform = bone.transform.Get();
        const Bone* const above = bone.above < 0 ? nullptr : &mBones[bone.above];
        if (!transform || transform->Parent() != (above ? above->transform.Identity() : &node))
            return false;
        // One that stands as it was shown last has not been animated since.
        if (const Pose pose = Pose::Of(*transform); pose != bone.shown)
            bone.animated = pose;
        const quat before = above ? above->turn : IDENTITY;
        bone.turn = before * OrIdentity(bone.animated.rotation);
        bone.localWay = before * bone.animated.position;
        bone.way = axes * bone.localWay;
        bone.length = glm::length(bone.way);
        bone.place = above ? above->place + bone.way : bone.way;
    }
    return true;
}

/// Takes in how the character has moved since the last frame.
void DynamicBone::Follow(float seconds)
{
    const mat4& world = GetTransform().LocalToWorld();
    const vec3 place(world[3]), moved = place - mPlace;
    const glm::mat3 axes(world);
    if (!mIsSwinging || !(glm::dot(moved, moved) < LEAP * LEAP))
    {
        for (Bone& bone : mBones)
        {
            bone.point = bone.place;
            bone.speed = bone.swing = bone.lastSwing = vec3(0);
        }
        mTime = 0;
        mMoved = vec3(0);
    }
    else if (const float along = 1 - FeltShare(mAxes, axes, moved, seconds) * (1 - Share(inert)); along > 0)
    {
        const glm::mat3 turn = axes * glm::inverse(mAxes);
        for (Bone& bone : mBones)
            for (vec3* const vector : {&bone.point, &bone.swing, &bone.lastSwing})
                *vector = glm::mix(*vector, turn * *vector, along);
        mMoved += moved * (1 - along);
    }
    else
        mMoved += moved;
    mPlace = place;
    mAxes = axes;
    mIsSwinging = true;
}

void DynamicBone::Swing(float seconds)
{
    FindObstacles(colliders, mPlace, std::isfinite(radius) ? radius : 0);
    mTime = std::min(mTime + seconds, MOST_STEPS * STEP);
    const int steps = static_cast<int>(mTime / STEP + 0.01f); // or three steps of 1/60 s would not fit into 0.05 s
    if (steps == 0)
        return;
    const vec3 moved = mMoved * (STEP / mTime);
    for (int step = 0; step < steps; ++step)
        Step(moved);
    mMoved -= moved * static_cast<float>(steps);
    mTime -= static_cast<float>(steps) * STEP;
}

/// Moves all points on, while the node moves by so much.
void DynamicBone::Step(const vec3& moved)
{
    const float kept = 1 - Share(damping), back = Share(elasticity), freedom = 2 * (1 - Share(stiffness));
    const vec3 pull = PullOf(force), weight = PullOf(gravity);
    for (Bone& bone : mBones)
    {
        const vec3 above = bone.above < 0 ? vec3(0) : mBones[bone.above].point;
        const vec3 goal = above + bone.way, before = bone.point - moved;
        const float bend = glm::distance(bone.point, goal), widest = bone.length * freedom;
        vec3 point = before + bone.speed * kept + pull;
        if (bend > 0)
            point += weight * std::min(bend / bone.length, 1.0f);
        if (bend > 1.99f * bone.length) // exactly on the other side nothing else would turn it back
            point[std::abs(bone.way.x) < std::abs(bone.way.y) ? 0 : 1] += 0.1f * bone.length;
        vec3 off = (point - goal) * (1 - back);
        if (const float distance = glm::length(off); distance > widest)
            off *= widest / distance;
        point = bone.Reach(above, goal + off);
        bone.speed = point - before;
        bone.point = point;
        bone.lastSwing = bone.swing;
        bone.swing = point - bone.place;
    }
}

/// Bends the bones to where the points are now, which is between the last two steps.
void DynamicBone::Show()
{
    const glm::mat3 toNode = glm::inverse(mAxes);
    for (Bone& bone : mBones)
    {
        const Bone* const above = bone.above < 0 ? nullptr : &mBones[bone.above];
        const vec3 start = above ? above->shownPoint : vec3(0);
        bone.shownPoint = bone.Reach(start, bone.place + glm::mix(bone.lastSwing, bone.swing, mTime / STEP));
        const vec3 way = toNode * (bone.shownPoint - start);
        if (!IsFinite(way))
            return Rest();
        bone.bend = above && bone.length == 0 ? above->bend : TurnBetween(bone.localWay, way);
    }
    for (Bone& bone : mBones)
    {
        const Bone* const above = bone.above < 0 ? nullptr : &mBones[bone.above];
        const Bone& end = bone.below < 0 ? bone : mBones[bone.below]; // which it looks at
        bone.shownTurn = end.bend * bone.turn;
        bone.shown.rotation = above ? glm::conjugate(above->shownTurn) * bone.shownTurn : bone.shownTurn;
        bone.shown.position = above ? bone.animated.position : toNode * bone.shownPoint;
        bone.shown.GiveTo(*bone.transform);
    }
}

/// Leaves the bones where the animation has them.
void DynamicBone::Rest()
{
    if (!std::exchange(mIsSwinging, false))
        return;
    for (const Bone& bone : mBones)
        if (Transform* const transform = bone.transform.Get(); transform && Pose::Of(*transform) == bone.shown)
            bone.animated.GiveTo(*transform);
}

void DynamicBone::Dead()
{
    Component::Dead();
    mBones.clear();
    colliders.clear();
    mFigure = nullptr;
    mBody = nullptr;
}

void DynamicBone::Describe(Fields& f)
{
    f("updateMode", updateMode);
    f("damping", damping);
    f("elasticity", elasticity);
    f("stiffness", stiffness);
    f("inert", inert);
    f("radius", radius);
    f("gravity", gravity);
    f("force", force);
    f("colliders", colliders);
    f("rests", mBones);
}

} // namespace engine
