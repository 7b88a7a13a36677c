#pragma once

#include "engine/core/math.h"
#include "engine/physics/collider.h"

namespace engine
{

class Animated;
class RigidBody;

/// Lets hair, ears, a cape or a tail swing: all bones below its node, which itself stays as it is animated. Each bone
/// is a point that keeps its distance from the one above, has a speed, and is drawn back to where the animation has it.
/// The chain starts at rest whenever it is switched on or has leapt, and hangs still on a ragdoll and where nobody
/// looks.
class DynamicBone : public Component
{
public:
    /// Whether the chains are on, for all of them at once.
    static inline bool areAllOn = true;

    int updateMode = 0; // 0 takes the game's time, 1 that of the physics, which is the same, and 2 the real time

    // Shares, from 0 to 1, for a sixtieth of a second.
    float damping = 0.1f;    // of its speed that a bone loses
    float elasticity = 0.1f; // of the way back to its animated place that it goes
    float stiffness = 0.1f;  // 1 keeps it in its animated direction, 0 lets it go as far as its length allows
    float inert = 0;         // of the character's own movement that it goes along with, without swinging

    float radius = 0; // of the bones, which stay outside the colliders
    vec3 gravity{0};  // metres a second squared, in the world; pulls what has left its animated direction
    vec3 force{0};    // the same, but pulls always
    /// The spheres and capsules that the bones stay out of. They need not be enabled.
    std::vector<Ref<Collider>> colliders;

    DynamicBone();
    ~DynamicBone() override;

    void First();
    void Late();
    void Disabled() { Rest(); }
    void Describe(Fields& f) override;

protected:
    void Dead() override;

private:
    /// A bone's place and rotation, seen from the one above.
    struct Pose
    {
        vec3 position{0};
        quat rotation = IDENTITY;

        static Pose Of(const Transform& bone);
        void GiveTo(Transform& bone) const;
        bool operator==(const Pose&) const = default;
        void Describe(Fields& f);
    };
    /// Places and ways go along the world's axes and start at the component's node, so that they are as exact far out
    /// in the world as in its middle. Turns are seen from that node.
    struct Bone
    {
        Ref<Transform> transform;
        std::int32_t above = -1, below = -1; // the next bones of the chain; -1: none

        Pose animated;
        quat turn = IDENTITY;
        vec3 place{0}, way{0}, localWay{0}; // the ways come from the bone above
        float length = 0;

        vec3 point{0}, speed{0};     // in metres, and metres a step
        vec3 swing{0}, lastSwing{0}; // from its animated place, after the last two steps

        Pose shown; // as it was bent last
        quat bend = IDENTITY, shownTurn = IDENTITY;
        vec3 shownPoint{0};

        vec3 Reach(const vec3& above, vec3 point) const;
        void Describe(Fields& f);
    };

    bool IsWanted() const;
    bool FindChain();
    void Collect(const Node& node, std::int32_t above);
    bool ReadAnimation();
    void Follow(float seconds);
    void Swing(float seconds);
    void Step(const vec3& moved);
    void Show();
    void Rest();

    std::vector<Bone> mBones; // those above come first
    Ref<Animated> mFigure;
    Ref<RigidBody> mBody;
    bool mIsSwinging = false;
    vec3 mPlace{0}; // of the component's node
    glm::mat3 mAxes{1};
    float mTime = 0; // seconds for which no step was made yet,
    vec3 mMoved{0};  // and how far the node has moved in them
};

} // namespace engine
