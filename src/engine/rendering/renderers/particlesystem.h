#pragma once

#include "engine/core/curve.h"
#include "engine/rendering/renderers/skinnedmeshrenderer.h"

#include <random>

namespace engine
{

/// The shape in which particles appear.
enum class EmissionKind
{
    Point,
    Sphere,
    Cone,
    Box,
    MeshRenderer,
    SkinnedMeshRenderer
};

struct EmissionShape
{
    EmissionKind kind = EmissionKind::Cone;
    float radius = 1;
    float angle = 25;   // of the cone: degrees to each side
    vec3 size{1, 1, 1}; // of the box
    // While the renderer for its kind is missing, no particles appear.
    Ref<engine::MeshRenderer> meshRenderer;
    Ref<engine::SkinnedMeshRenderer> skinnedMeshRenderer;

    void Describe(Fields& f);
};

/// A range from which each particle gets a random value.
struct ParticleRange
{
    float least = 0, most = 0;

    void Describe(Fields& f);
};

struct ParticleBurst
{
    float time = 0; // seconds since the start of a round
    int count = 0;

    void Describe(Fields& f);
};

/// Makes particles and moves them, in scaled time. It starts anew whenever its node turns active.
class ParticleSystem : public Component
{
public:
    struct Particle
    {
        vec3 position, velocity;
        float age, life, size, rotation, spin;
        float shownSize;      // the size at its present age
        quat turn = IDENTITY; // of its mesh, besides the rotation
    };

    float duration = 5; // seconds of a round
    bool isLooping = true, playsOnStart = true;
    bool isInWorld = false; // otherwise the particles move with the node
    float rate = 10;        // particles in a second
    std::vector<ParticleBurst> bursts;
    ParticleRange life{5, 5}, speed{5, 5}, size{1, 1};
    ParticleRange rotation, spin;                       // degrees, and degrees a second
    engine::Color startColor = WHITE, endColor = WHITE; // over a particle's life
    Curve sizeOverLife, alphaOverLife;                  // factors over a particle's life; without keys they are 1
    float gravity = 0;                                  // metres a second, squared
    /// The largest number of particles at a time.
    int most = 1000;
    EmissionShape shape;

    const std::vector<Particle>& Particles() const { return mParticles; }
    /// The box around the particles' centres, after the last step.
    const Box& Centres() const { return mCentres; }
    /// The largest size with which a particle is drawn.
    float LargestSize() const { return mLargestSize; }
    /// The rotation that turns a direction of the world into one of the node.
    const quat& FromWorld() const;
    bool IsPlaying() const { return mIsPlaying; }
    /// Moves this system and all those below it on, even when the time scale is 0. They don't start anew.
    void Simulate(float seconds);

    /// The number of particle systems on a node and below it, also inactive ones.
    static int CountBelow(const Node& node);

    void Enabled();
    void AfterLate();
    void Describe(Fields& f) override;

private:
    void Step(float seconds);
    void Move(float seconds, const vec3& pull);
    void Measure();
    void Emit(int count, const vec3& way, float last, float apart);
    /// How large its node makes particles that move in the world.
    float ScaleInWorld() const;
    std::uint32_t Seed() const;
    bool Place(Particle& particle);
    float Draw(const ParticleRange& range);
    vec3 DrawDirection();

    std::vector<Particle> mParticles;
    Box mCentres;
    float mLargestSize = 0;
    float mTime = 0;    // seconds since the start of the round
    float mPending = 0; // the part of the next particle that is due already
    std::optional<vec3> mLastPlace;
    bool mIsPlaying = false;
    mutable quat mFromWorld = IDENTITY;
    mutable std::uint32_t mFromWorldVersion = 0; // of the transform
    std::minstd_rand mRandom{Seed()};            // its own generator, which leaves the game's random numbers alone
};

/// Shows the particles of the system on its node as small pictures that face the camera, or as meshes.
class ParticleRenderer : public Renderer
{
public:
    engine::Mesh* ParticleMesh() const { return mParticleMesh; }
    /// The mesh that shows each particle. Null shows pictures.
    void ParticleMesh(engine::Mesh* mesh) { mParticleMesh = mesh; }

    void Describe(Fields& f) override;

    MeshStretch Prepare(ViewMeshes& meshes) override;
    const mat4& Placement() const override;

protected:
    Box ShapeBounds() const override;

private:
    const ParticleSystem* System() const { return mSystem ? mSystem.Get() : FindSystem(); }
    const ParticleSystem* FindSystem() const;
    const mat4& ToPlacement(const ParticleSystem& system) const;

    Ref<engine::Mesh> mParticleMesh;
    mutable Ref<ParticleSystem> mSystem;
};

} // namespace engine
