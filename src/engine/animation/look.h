#pragma once

#include "engine/core/sibling.h"
#include "engine/physics/rigidbody.h"

#include <span>

namespace engine
{

class Camera;
class Renderer;
struct Viewer;

/// Names the place between the eyes, where the look starts. It should be above the head's bone, where no turn moves it.
/// Without one the look starts at that bone.
class LookController : public Component
{
public:
    Ref<Transform> eyeCentre;

    void Describe(Fields& f) override;
};

/// Turns a character's head to the player who looks at it, that is to the camera that shows it, and the eyes ahead of
/// the head. It stands on the skeleton's root node, whose +z is where the character faces while its bones are at rest.
class LookAnimator : public Component
{
public:
    /// What the bones are called that content does not name.
    static constexpr char HEAD[] = "Bip001 Head", NECK[] = "Bip001 Neck";

    // They count as they are when the component awakes. Neck and eyes may be missing.
    Ref<Transform> head, neck;
    std::vector<Ref<Transform>> eyes;

    float weight = 1;                                             // the share of all that is turned
    float headTilt = 0, neckTilt = 0;                             // degrees to the left shoulder
    float neckHorizontalWeight = 0.5f, neckVerticalWeight = 0.5f; // the neck's shares of the turn
    /// How fast the head comes to another target, and follows the one that it has reached. 1 is half of the way in
    /// 0.15 s.
    float headSpeedForSwitching = 1, headSpeedForFollowing = 1;
    /// Whether the target is a face. Only then does the client fade the weight.
    static constexpr bool looksAtFace = true;

    /// Turns all of them on top of their animation. It comes before anything that hangs on a head is placed.
    static void TurnAll();

    /// The head's bone; null without one, when nothing turns.
    Transform* FindHead() const;

    void Created();
    void Enabled();
    void Disabled();
    void Describe(Fields& f) override;

private:
    struct Bone
    {
        Ref<Transform> transform;
        quat rest = IDENTITY; // seen from the character
        quat animated = IDENTITY, turned = IDENTITY;

        /// Turns it from where the animation has it. The angles are seen from the character at rest.
        void Turn(const vec3& euler);
        void TakeBack();
        /// The angles that would turn it to a direction of the world.
        vec3 AnglesTo(const vec3& direction) const;
    };
    /// A turn that starts and ends softly. It comes to the same at every frame rate, and never beyond its goal.
    struct Motion
    {
        vec3 now{0}, ahead{0}; // degrees up and to the side, and the share of the tilts

        void Follow(const vec3& goal, float pace, float seconds);
    };

    Transform* FindBone(const Ref<Transform>& named, std::string_view usualName) const;
    Bone BoneOf(Transform* transform) const;
    void Advance(std::span<const Viewer> viewers, float seconds);
    const Camera* FindTarget(std::span<const Viewer> viewers, vec3& goal) const;
    void Turn(float share);
    void TakeBack();
    void EndLook();

    Bone mChest, mNeck, mHead;
    std::vector<Bone> mEyes;
    Ref<RigidBody> mBody; // moves the head while the character is a ragdoll
    Sibling<Renderer> mRenderer;
    Sibling<LookController> mController;

    const Camera* mTarget = nullptr; // only to be compared
    bool mIsSwitching = false;       // the target has not been reached yet
    Motion mTurn, mGaze;             // of the head, and of the eyes beyond it
};

} // namespace engine
