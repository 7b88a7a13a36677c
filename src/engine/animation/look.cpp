/*
 * Turns the heads, necks and eyes of characters towards a camera that shows them, on top of the
 * rotation that the bones already have. Created measures the bones at rest, and the later angles
 * build on that. TurnAll collects the cameras once for all registered animators; each then takes
 * back its last turn, chooses a camera, moves its smoothed angles on and turns its bones again.
 * One that is unseen or a ragdoll is passed over.
 */
#include "engine/animation/look.h"

#include "engine/core/fields.h"
#include "engine/core/finite.h"
#include "engine/core/time.h"
#include "engine/rendering/camera.h"
#include "engine/rendering/culling.h"
#include "engine/rendering/renderers/renderer.h"

#include <algorithm>
#include <cmath>

namespace engine
{

/// A camera through which the player may look at characters.
struct Viewer
{
    const Camera* camera;
    vec3 position;
    std::uint32_t layers;
    Frustum view;
};

namespace
{

const auto lookAnimatorClass = Register<LookAnimator>("LookAnimator").Base<Component>();
const auto lookControllerClass = Register<LookController>("LookController").Base<Component>();

constexpr float TO_SIDE = 75, UP_OR_DOWN = 40; // degrees from where the chest points
constexpr float FOLLOWS_FURTHER = 3;           // or the head would go to and fro at the limit
constexpr float EYES_REACH = 25;
// The root of (1 + x) * exp(-x) = 0.5, where the left side is what Motion::Follow leaves of the
// way. So at speed 1 the head is half-way after 0.15 s.
constexpr float HALF_WAY = 1.678347f; // of a motion that starts at rest, as a part of its time
constexpr float HEAD_PACE = HALF_WAY / 0.15f, EYES_PACE = HALF_WAY / 0.04f;
constexpr vec3 AROUND_HEAD(0.5f); // metres, so that a head at the picture's edge is still turned
constexpr float FAR_BACK = 10000; // metres: all lines of sight into an orthographic camera are parallel

std::vector<LookAnimator*> lookers;

/// The main camera first.
std::span<const Viewer> FindViewers()
{
    static std::vector<Viewer> viewers;
    viewers.clear();
    const auto add = [](const Camera& camera)
    {
        const mat4 toCamera = camera.WorldToCamera(), place = glm::inverse(toCamera);
        const float back = camera.isOrthographic ? FAR_BACK : 0;
        if (glm::determinant(glm::mat3(toCamera)) > 0) // or it is a mirror's
            viewers.push_back({&camera, vec3(place[3] - place[2] * back), camera.cullingMask,
                               Frustum(camera.Projection() * toCamera)});
    };
    const Camera* const main = Camera::Main();
    if (main)
        add(*main);
    for (const Camera* const camera : Camera::All())
        if (camera != main)
            add(*camera);
    return viewers;
}

/// The number within these limits. 0 for one that is not finite.
float Bounded(float low, float number, float high)
{
    return std::isfinite(number) ? std::clamp(number, low, high) : 0;
}

const Node* FindBoneBelow(const Node& node, std::string_view name)
{
    for (const Ref<Node>& child : node.Children())
        if (const Node* const found = child->Name() == name ? child.Get() : FindBoneBelow(*child, name))
            return found;
    return nullptr;
}

} // namespace

void LookController::Describe(Fields& f)
{
    f("eyeCentre", eyeCentre);
}

// Bones

Transform* LookAnimator::FindBone(const Ref<Transform>& named, std::string_view usualName) const
{
    if (named)
        return named;
    const Node* const found = FindBoneBelow(*GetNode(), usualName);
    return found ? &found->GetTransform() : nullptr;
}

Transform* LookAnimator::FindHead() const
{
    return FindBone(head, HEAD);
}

LookAnimator::Bone LookAnimator::BoneOf(Transform* bone) const
{
    // The rest rotation is seen from the component's node. A missing bone keeps a null transform,
    // which Turn and TakeBack pass over.
    return {bone, bone ? glm::normalize(glm::inverse(GetTransform().Rotation()) * bone->Rotation()) : IDENTITY};
}

/// Runs before the first animation, so the bones are still at rest.
void LookAnimator::Created()
{
    Transform *const top = FindHead(), *below = FindBone(neck, NECK);
    if (!top || !top->Parent())
        return;
    // A neck that does not carry the head is dropped, or its share of the turn would not reach the
    // head.
    if (below && (below == top || !top->GetNode()->IsBelow(below->GetNode())))
        below = nullptr;
    mHead = BoneOf(top);
    mNeck = BoneOf(below);
    // The parent of the uppermost bone that turns, so the limits measured from it do not shift
    // with the look itself.
    mChest = BoneOf((below ? below : top)->Parent());
    for (const Ref<Transform>& eye : eyes)
        mEyes.push_back(BoneOf(eye));
    mBody = top->GetNode()->GetAbove<RigidBody>(true);
}

void LookAnimator::Bone::Turn(const vec3& euler)
{
    if (!transform)
        return;
    animated = OrIdentity(transform->LocalRotation());
    // Between the two rest rotations the angles go about the character's axes, whichever way the
    // bone's own axes point. Angles of 0 leave the animated rotation.
    transform->LocalRotation(animated * glm::conjugate(rest) * FromEuler(euler) * rest);
    turned = transform->LocalRotation();
}

/// Only where no animation has moved it since.
void LookAnimator::Bone::TakeBack()
{
    // Without this the turns would add up, frame after frame, on a bone that no animation moves.
    if (transform && transform->LocalRotation() == turned)
        transform->LocalRotation(animated);
}

vec3 LookAnimator::Bone::AnglesTo(const vec3& direction) const
{
    // Multiplying from the left brings the direction into the bone's space, and `rest` from there
    // to the character's axes, with z ahead. A way of (0, 1, 1) gives -45 degrees about x, and (1,
    // 0, 0) gives 90 about y.
    const vec3 way = rest * (direction * glm::mat3(transform->LocalToWorld()));
    return glm::degrees(vec3(-std::atan2(way.y, std::hypot(way.x, way.z)), std::atan2(way.x, way.z), 0));
}

void LookAnimator::Motion::Follow(const vec3& goal, float pace, float seconds)
{
    const float left = std::exp(-pace * seconds);
    // `ahead` nears the goal and `now` nears `ahead`, both at the same pace, so a motion starts
    // and ends softly. From 0 to a goal of 1, with pace * seconds = 1, `now` comes to 0.26 and
    // `ahead` to 0.63. This line needs the old `ahead`, so it comes first.
    now = goal + (now - goal + (ahead - goal) * (pace * seconds)) * left;
    ahead = goal + (ahead - goal) * left;
}

void LookAnimator::Turn(float share)
{
    // The head adds what the neck leaves: of 40 degrees to the side, a horizontal weight of 0.25
    // gives the neck 10 and the head 30. Without a neck the head takes all.
    const vec2 ofNeck =
        mNeck.transform ? vec2(Bounded(0, neckVerticalWeight, 1), Bounded(0, neckHorizontalWeight, 1)) : vec2(0);
    const vec3 turn = mTurn.now * share;
    mNeck.Turn({vec2(turn) * ofNeck, turn.z * Bounded(-90, neckTilt, 90)});
    mHead.Turn({vec2(turn) * (1.0f - ofNeck), turn.z * Bounded(-90, headTilt, 90)});
    for (Bone& eye : mEyes)
        eye.Turn(mGaze.now * share);
}

void LookAnimator::TakeBack()
{
    mNeck.TakeBack();
    mHead.TakeBack();
    for (Bone& eye : mEyes)
        eye.TakeBack();
}

// Frames

void LookAnimator::TurnAll()
{
    const bool isAnyOn = std::ranges::any_of(lookers, [](const LookAnimator* look) { return look->weight > 0; });
    const std::span<const Viewer> viewers = isAnyOn ? FindViewers() : std::span<const Viewer>();
    for (LookAnimator* const look : lookers)
        look->Advance(viewers, Time::Frame());
}

void LookAnimator::Advance(std::span<const Viewer> viewers, float seconds)
{
    const bool isRagdoll = mBody && !mBody->IsKinematic();
    if (!mHead.transform || !mChest.transform || isRagdoll)
        return;
    const float share = Bounded(0, weight, 1);
    if (share == 0)
    {
        // EndLook clears `ahead`, so the bones are put back once and not in each frame.
        if (mTurn.ahead != vec3(0))
            EndLook();
        return;
    }
    if (const Renderer* const skin = mRenderer.Of(*this); skin && !skin->IsSeen())
        return;

    // Has to come before FindTarget, which measures the angles from the head as animated; with the
    // last turn still in it, the goal would shrink as the head turns.
    TakeBack();
    vec3 goal(0);
    const Camera* const target = FindTarget(viewers, goal);
    mIsSwitching |= std::exchange(mTarget, target) != target;
    mTurn.Follow(goal, HEAD_PACE * Bounded(0, mIsSwitching ? headSpeedForSwitching : headSpeedForFollowing, 100),
                 seconds);
    const vec2 rest = goal - mTurn.now;
    mIsSwitching &= glm::length(rest) > 1;
    // The eyes take over what the head still lacks, up to 25 degrees: 50 to the side become 25,
    // and they return to the middle as the head catches up. Without any rest the quotient is
    // infinite and the factor 1.
    mGaze.Follow({rest * std::min(EYES_REACH / glm::length(rest), 1.0f), 0}, EYES_PACE, seconds);
    Turn(share);
}

/// The camera that shows the head, if that can turn so far, and the angles that turn the head to it.
const Camera* LookAnimator::FindTarget(std::span<const Viewer> viewers, vec3& goal) const
{
    const vec3 place = mHead.transform->Position();
    const auto shows = [&](const Viewer& viewer) {
        return (viewer.layers >> GetNode()->Layer() & 1) && viewer.view.Sees({place, AROUND_HEAD});
    };
    // The first camera that shows the head decides. If the head cannot turn so far, no other is
    // tried and `goal` stays as the caller set it.
    const auto viewer = std::ranges::find_if(viewers, shows);
    if (viewer == viewers.end())
        return nullptr;

    const LookController* const controller = mController.Of(*this);
    const vec3 way =
        viewer->position - (controller && controller->eyeCentre ? controller->eyeCentre->Position() : place);
    const vec3 fromChest = glm::abs(mChest.AnglesTo(way)), fromHead = mHead.AnglesTo(way);
    // A new camera is taken up to 75 degrees to the side, and the present one is kept up to 78.
    const float more = viewer->camera == mTarget ? FOLLOWS_FURTHER : 0;
    if (!(fromChest.x <= UP_OR_DOWN + more && fromChest.y <= TO_SIDE + more) || !IsFinite(fromHead))
        return nullptr;
    goal = {fromHead.x, fromHead.y, 1};
    return viewer->camera;
}

void LookAnimator::EndLook()
{
    TakeBack();
    // The next look starts from rest again, and its camera counts as a switch.
    mTurn = mGaze = {};
    mTarget = nullptr;
}

void LookAnimator::Enabled()
{
    lookers.push_back(this);
    TakeBack(); // a ragdoll that got up has put the bones back as it found them
}

void LookAnimator::Disabled()
{
    std::erase(lookers, this);
    EndLook();
}

void LookAnimator::Describe(Fields& f)
{
    f("head", head);
    f("neck", neck);
    f("eyes", eyes);
    f("weight", weight);
    f("headTilt", headTilt);
    f("neckTilt", neckTilt);
    f("neckHorizontalWeight", neckHorizontalWeight);
    f("neckVerticalWeight", neckVerticalWeight);
    f("headSpeedForSwitching", headSpeedForSwitching);
    f("headSpeedForFollowing", headSpeedForFollowing);
}

} // namespace engine
