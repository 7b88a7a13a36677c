#pragma once

#include "engine/rendering/renderers/particlesystem.h"

// The least that a frame's poses, chains and particles can cost: arrays, and one loop over each.

constexpr float FRAME_SECONDS = 1.0f / 60;

/// Chains of six bones, each hanging on the middle of the chain before it.
int ParentBone(int bone);

/// Skin matrices without nodes, layers and tracks: keys at even times in one array, bones in another. One clip moves
/// all bones, a second one the upper half.
class FlatCrowd
{
public:
    static constexpr int KEYS = 31; // in the second that a clip lasts
    struct Key
    {
        engine::vec4 position, rotation;
    };
    static Key KeyOf(int bone, int key);

    FlatCrowd(int members, int bones);
    void Step();

private:
    int mMembers, mBones;
    float mTime = 0;
    std::vector<Key> mClips[2]; // key by key
    std::vector<Key> mPose;
    std::vector<int> mParents;
    std::vector<engine::mat4> mPlaces, mBindPoses, mWorld, mResults;
};

/// Heads that turn to a viewer, each on a neck and with two eyes, which go ahead of them.
class FlatHeads
{
public:
    explicit FlatHeads(int count) : mHeads(count) {}
    void Step(const engine::vec3& viewer);

private:
    struct Motion
    {
        engine::vec2 now{0}, ahead{0};

        void Follow(const engine::vec2& goal, float pace);
    };
    struct Head
    {
        engine::mat4 chest{1};
        engine::quat neck = engine::IDENTITY, head = engine::IDENTITY, eyes[2]{engine::IDENTITY, engine::IDENTITY};
        engine::quat turned[4];
        Motion turn, gaze;
    };
    std::vector<Head> mHeads;
};

/// Chains that hang from points, swing and bend: four bones each, one below the other.
class FlatChains
{
public:
    static constexpr int BONES = 4;
    static constexpr float LENGTH = 0.2f, KEPT = 0.9f, ELASTICITY = 0.1f, FREEDOM = 1.8f;

    explicit FlatChains(int count);
    /// Moves all of them on by a sixtieth of a second, in which they were carried so far.
    void Step(const engine::vec3& moved);

private:
    struct Bone
    {
        engine::vec3 way, point, speed, swing;
        engine::quat rotation, turn, shown;
    };
    std::vector<Bone> mBones;
};

/// Particles that fall, fade and begin anew, and the corners of their squares.
class FlatParticles
{
public:
    static constexpr float GRAVITY = 2;

    explicit FlatParticles(int count);
    void Step();

private:
    struct Corner
    {
        engine::vec3 position;
        engine::Color color;
        engine::vec2 coordinates;
    };
    std::vector<engine::ParticleSystem::Particle> mParticles;
    std::vector<Corner> mCorners;
};
