#include "engine/core/fields.h"
#include "engine/core/four.h"
#include "engine/rendering/camera.h"
#include "engine/rendering/renderers/particlesystem.h"

#include <algorithm>
#include <bit>

namespace engine
{

namespace
{

const auto registeredParticleRenderer = Register<ParticleRenderer>("ParticleRenderer").Base<Renderer>();

/// The colours of a system's particles, by their age.
class ParticlePaint
{
public:
    explicit ParticlePaint(const ParticleSystem& system)
        : mStart(std::bit_cast<Four>(system.startColor)), mChange(std::bit_cast<Four>(system.endColor) - mStart),
          mAlpha(system.alphaOverLife.keys.empty() ? nullptr : &system.alphaOverLife)
    {
    }
    Color Of(const ParticleSystem::Particle& particle) const
    {
        const float at = particle.age / std::max(particle.life, 1e-4f);
        const Four color = mStart + mChange * at;
        return std::bit_cast<Color>(mAlpha ? color * Four{1, 1, 1, mAlpha->At(at)} : color);
    }

private:
    Four mStart, mChange;
    const Curve* mAlpha;
};

/// Coordinates and triangles are the same in every frame: only those of further squares are written.
void CountSquares(MeshLists& lists, std::size_t count)
{
    std::vector<vec2>& coordinates = lists.coordinates[0];
    for (auto first = static_cast<std::uint32_t>(coordinates.size()); first < 4 * count; first += 4)
    {
        coordinates.insert(coordinates.end(), {{0, 0}, {0, 1}, {1, 1}, {1, 0}});
        lists.indices.insert(lists.indices.end(), {first, first + 1, first + 2, first, first + 2, first + 3});
    }
    coordinates.resize(4 * count);
    lists.indices.resize(6 * count);
    lists.vertices.resize(4 * count);
    lists.colors.resize(4 * count);
}

/// A square for each particle, turned in the plane of `facing`.
void WriteSquares(MeshLists& lists, const ParticleSystem& system, const quat& facing)
{
    CountSquares(lists, system.Particles().size());
    const glm::mat3 turn = glm::mat3_cast(facing);
    const Four right = ToFour(turn[0]) * 0.5f, up = ToFour(turn[1]) * 0.5f;
    const ParticlePaint paint(system);
    vec3* corner = lists.vertices.data();
    Color* color = lists.colors.data();
    for (const ParticleSystem::Particle& particle : system.Particles())
    {
        Four x = right * particle.shownSize, y = up * particle.shownSize;
        if (particle.rotation != 0)
        {
            const float cos = std::cos(glm::radians(particle.rotation)),
                        sin = std::sin(glm::radians(particle.rotation));
            const Four turned = x * cos + y * sin;
            y = y * cos - x * sin;
            x = turned;
        }
        const Four left = ToFour(particle.position) - x, across = ToFour(particle.position) + x;
        StoreVec3s(corner, left - y, left + y, across + y, across - y);
        corner += 4;
        color = std::fill_n(color, 4, paint.Of(particle));
    }
}

void WriteMeshes(MeshLists& lists, const ParticleSystem& system, const Mesh& shape)
{
    const ParticlePaint paint(system);
    for (const ParticleSystem::Particle& particle : system.Particles())
    {
        const quat rotation = AngleAxis(particle.rotation, {0, 0, 1});
        const auto first = static_cast<std::uint32_t>(lists.vertices.size());
        for (const vec3& vertex : shape.Vertices())
            lists.vertices.push_back(particle.position + rotation * (vertex * particle.shownSize));
        lists.colors.insert(lists.colors.end(), shape.Vertices().size(), paint.Of(particle));
        lists.coordinates[0].insert(lists.coordinates[0].end(), shape.Coordinates().begin(), shape.Coordinates().end());
        for (const std::uint32_t index : shape.Indices())
            lists.indices.push_back(first + index);
    }
}

} // namespace

/// A frame asks several times for each of a thousand, so it is kept; but not in a template, which would stay loaded.
const ParticleSystem* ParticleRenderer::FindSystem() const
{
    ParticleSystem* const system = Get<ParticleSystem>();
    if (IsActiveAndEnabled())
        mSystem = system;
    return system;
}

const mat4& ParticleRenderer::Placement() const
{
    const ParticleSystem* system = System();
    return system && system->isInWorld ? IN_WORLD : GetTransform().LocalToWorld();
}

Box ParticleRenderer::ShapeBounds() const
{
    return BoundsOf(System());
}

Box ParticleRenderer::BoundsOf(const ParticleSystem* system) const
{
    if (!system || system->Particles().empty())
        return {system && system->isInWorld ? GetTransform().Position() : vec3(0), vec3(0)};
    const Box one = mParticleMesh ? mParticleMesh->Bounds() : Box{vec3(0), {0.5f, 0.5f, 0}};
    const float reach = system->LargestSize() * (glm::length(one.centre) + glm::length(one.extents));
    return {system->Centres().centre, system->Centres().extents + reach};
}

void ParticleRenderer::Prepare(const Camera& camera)
{
    const ParticleSystem* system = System();
    if (!system)
        return mMesh->Clear();
    if (!std::exchange(mHoldsSquares, !mParticleMesh) && !mParticleMesh)
        mMesh->Clear();
    if (mParticleMesh)
        return mMesh->Rewrite([&](MeshLists& lists) { WriteMeshes(lists, *system, *mParticleMesh); }, BoundsOf(system));
    quat facing = camera.GetTransform().Rotation();
    if (!system->isInWorld)
        facing = system->FromWorld() * facing;
    mMesh->Revise([&](MeshLists& lists) { WriteSquares(lists, *system, facing); }, BoundsOf(system));
}

void ParticleRenderer::Describe(Fields& f)
{
    Renderer::Describe(f);
    f("particleMesh", mParticleMesh);
}

} // namespace engine
