/*
 * Computes poses, head turns, swinging chains and falling particles in plain vectors, as
 * yardsticks for the benchmarks. The constructors size the vectors and Step overwrites them in
 * place, moving on by FRAME_SECONDS at each call. Results are handed to DoNotOptimize at the end,
 * since the compiler could otherwise drop work that nobody reads.
 */
#include "flatloops.h"

#include "engine/animation/clip.h"
#include "engine/core/product.h"

#include <benchmark/benchmark.h>

#include <cmath>

using namespace engine;

int ParentBone(int bone)
{
    // Bone 6 hangs on bone 2 and bone 12 on bone 8, while bone 7 simply follows bone 6. A parent's
    // number is lower than its child's, which FlatCrowd::Step relies on.
    return bone == 0 ? -1 : bone % 6 == 0 ? bone - 4 : bone - 1;
}

FlatCrowd::Key FlatCrowd::KeyOf(int bone, int key)
{
    const vec3 wave = glm::sin(vec3(bone, key, bone + key) * 0.2f);
    return {vec4(wave, 0), AsKey(FromEuler(wave * 40.0f))};
}

FlatCrowd::FlatCrowd(int members, int bones)
    : mMembers(members), mBones(bones), mPose(bones), mPlaces(members, mat4(1)), mBindPoses(bones, mat4(1)),
      mWorld(bones), mResults(members * bones)
{
    // Layer 0 covers all bones and layer 1 those from the middle on: with 40 bones, a key takes 40
    // entries in the first clip and 20 in the second.
    for (int layer = 0; layer < 2; ++layer)
        for (int key = 0; key < KEYS; ++key)
            for (int bone = layer * bones / 2; bone < bones; ++bone)
                mClips[layer].push_back(KeyOf(bone, key));
    for (int bone = 0; bone < bones; ++bone)
        mParents.push_back(ParentBone(bone));
}

void FlatCrowd::Step()
{
    mTime = glm::fract(mTime + FRAME_SECONDS);
    for (int member = 0; member < mMembers; ++member)
    {
        // Members are spread evenly over the clip. Member 25 of 50 at time 0.75 comes to 1.25, of
        // which 0.25 remains; times 30 that is 7.5, so key 7 and a share of one half.
        const float place = glm::fract(mTime + static_cast<float>(member) / static_cast<float>(mMembers)) * (KEYS - 1);
        // The key after this one is read too, so the last but one, 29, is the highest allowed.
        const int key = std::min(static_cast<int>(place), KEYS - 2);
        const float share = place - static_cast<float>(key);
        // The second layer must come last, as it overwrites the upper half of the pose that the
        // first has just written.
        for (int layer = 0; layer < 2; ++layer)
        {
            const int first = layer * mBones / 2, count = mBones - first;
            const Key *before = &mClips[layer][key * count], *after = before + count;
            for (int i = 0; i < count; ++i)
                mPose[first + i] = {glm::mix(before[i].position, after[i].position, share),
                                    glm::normalize(glm::mix(before[i].rotation, after[i].rotation, share))};
        }
        for (int bone = 0; bone < mBones; ++bone)
        {
            mat4 local = glm::mat4_cast(AsRotation(mPose[bone].rotation));
            local[3] = vec4(vec3(mPose[bone].position), 1);
            // mWorld is reused for each member. Going upwards through the bones makes sure that
            // the parent's matrix is already this member's and not the previous one's.
            mWorld[bone] = Product(bone == 0 ? mPlaces[member] : mWorld[mParents[bone]], local);
            mResults[member * mBones + bone] = Product(mWorld[bone], mBindPoses[bone]);
        }
    }
    benchmark::DoNotOptimize(mResults.data());
    benchmark::ClobberMemory();
}

void FlatHeads::Motion::Follow(const vec2& goal, float pace)
{
    // The exact course of two linked decays: ahead closes in on the goal, and now closes in on
    // ahead, both at the same pace. Pace 11 leaves exp(-11/60), about 0.83, of ahead's distance
    // after a frame. The position now has to be set first, as it needs the old ahead.
    const float left = std::exp(-pace * FRAME_SECONDS);
    now = goal + (now - goal + (ahead - goal) * (pace * FRAME_SECONDS)) * left;
    ahead = goal + (ahead - goal) * left;
}

void FlatHeads::Step(const vec3& viewer)
{
    const auto anglesTo = [](const mat4& bone, const vec3& way)
    {
        // A vector on the left multiplies by the transpose, which for a rotation is the inverse,
        // so this brings the direction into the bone's own axes. There +z is straight ahead: (1,
        // 0, 1) gives a yaw of 45 degrees.
        const vec3 seen = way * glm::mat3(bone);
        return glm::degrees(vec2(-std::atan2(seen.y, std::hypot(seen.x, seen.z)), std::atan2(seen.x, seen.z)));
    };
    for (Head& one : mHeads)
    {
        const mat4 neck = Product(one.chest, Matrix({0, 0.2f, 0}, one.neck, vec3(1)));
        const mat4 head = Product(neck, Matrix({0, 0.1f, 0}, one.head, vec3(1)));
        const vec3 way = viewer - vec3(head[3]);
        const vec2 fromChest = glm::abs(anglesTo(one.chest, way));
        // Beyond 40 degrees up or down, or 75 to a side of the chest, the goal becomes zero and
        // the head swings back to rest.
        const vec2 goal = fromChest.x < 40 && fromChest.y < 75 ? anglesTo(head, way) : vec2(0);
        one.turn.Follow(goal, 11);
        // The eyes take what the head has still to turn, up to 25 degrees. With a goal of 60 and
        // the head at 20, the missing 40 are cut to 25.
        one.gaze.Follow(glm::clamp(goal - one.turn.now, -25.0f, 25.0f), 42);
        // Neck and head take half of the turn each, and together the whole.
        const quat half = FromEuler({one.turn.now * 0.5f, 0}), gaze = FromEuler({one.gaze.now, 0});
        one.turned[0] = one.neck * half;
        one.turned[1] = one.head * half;
        one.turned[2] = one.eyes[0] * gaze;
        one.turned[3] = one.eyes[1] * gaze;
    }
    benchmark::DoNotOptimize(mHeads.data());
    benchmark::ClobberMemory();
}

FlatChains::FlatChains(int count) : mBones(count * BONES)
{
    for (std::size_t i = 0; i < mBones.size(); ++i)
    {
        // Counts from 1 to 4 within a chain, so the third bone's point starts 0.6 below the place
        // where the chain hangs.
        const float below = static_cast<float>(i % BONES + 1);
        mBones[i] = {{0, -LENGTH, 0}, {0, -LENGTH * below, 0}, {}, {}, IDENTITY, IDENTITY, IDENTITY};
    }
}

void FlatChains::Step(const vec3& moved)
{
    for (std::size_t chain = 0; chain < mBones.size(); chain += BONES)
    {
        Bone* const bones = &mBones[chain];
        vec3 above(0), place(0);
        quat turn = IDENTITY;
        for (int i = 0; i < BONES; ++i)
        {
            Bone& bone = bones[i];
            // Points are relative to where the chain hangs. When that place is carried along, the
            // old point falls behind by the same way, and this makes the chain swing.
            const vec3 way = turn * bone.way, goal = above + way, before = bone.point - moved;
            turn = bone.turn = turn * bone.rotation;
            place += way;
            vec3 off = (before + bone.speed * KEPT - goal) * (1 - ELASTICITY);
            // The offset from the goal is held to 0.2 * 1.8 = 0.36; one of 0.72 is halved.
            if (const float distance = glm::length(off); distance > LENGTH * FREEDOM)
                off *= LENGTH * FREEDOM / distance;
            // Whatever the offset, the point is put back at LENGTH from the one above, so the
            // chain doesn't stretch.
            bone.point = above + glm::normalize(way + off) * LENGTH;
            bone.speed = bone.point - before;
            bone.swing = bone.point - place;
            above = bone.point;
        }
        turn = IDENTITY;
        for (int i = 0; i < BONES; ++i)
        {
            // A bone is bent towards the next one's point. The last has no next and shares the
            // piece between bones 2 and 3 with the bone before it.
            const Bone& end = bones[std::min(i + 1, BONES - 1)];
            const vec3 start = i == 0 ? bones[0].point : bones[std::min(i, BONES - 2)].point;
            const quat bent = FromTo(end.way, end.point - start) * bones[i].turn;
            // The exchange yields the parent's turn and leaves this bone's for the next round, so
            // shown is the turn relative to the parent.
            bones[i].shown = glm::conjugate(std::exchange(turn, bent)) * bent;
        }
    }
    benchmark::DoNotOptimize(mBones.data());
    benchmark::ClobberMemory();
}

FlatParticles::FlatParticles(int count) : mCorners(4 * count)
{
    // Staggered starts keep the particles from all beginning anew in the same frame.
    for (int i = 0; i < count; ++i)
        mParticles.push_back({{}, {0, 0, 5}, static_cast<float>(i % 30) / 30, 1, 1, 0, 0, 1});
}

void FlatParticles::Step()
{
    vec3 right(0.5f, 0, 0), up(0, 0.5f, 0);
    const vec4 start(1), end(1, 0.5f, 0, 0);
    // Giving the addresses away keeps the compiler from treating the two vectors as known
    // constants.
    benchmark::DoNotOptimize(&right);
    benchmark::DoNotOptimize(&up);
    Corner* corner = mCorners.data();
    for (ParticleSystem::Particle& particle : mParticles)
    {
        particle.age += FRAME_SECONDS;
        particle.velocity.y -= GRAVITY * FRAME_SECONDS;
        particle.position += particle.velocity * FRAME_SECONDS;
        // Done before the colors are mixed, so that the share of life passed stays below one.
        if (particle.age >= particle.life)
            particle = {{}, {0, 0, 5}, 0, 1, 1, 0, 0, 1};
        const vec4 mixed = glm::mix(start, end, particle.age / particle.life);
        const Color color{mixed.r, mixed.g, mixed.b, mixed.a};
        const vec3 x = right * particle.size, y = up * particle.size;
        *corner++ = {particle.position - x - y, color, {0, 0}};
        *corner++ = {particle.position - x + y, color, {0, 1}};
        *corner++ = {particle.position + x + y, color, {1, 1}};
        *corner++ = {particle.position + x - y, color, {1, 0}};
    }
    benchmark::DoNotOptimize(mCorners.data());
}
