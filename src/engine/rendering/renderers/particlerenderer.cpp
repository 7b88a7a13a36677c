#include "engine/core/fields.h"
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
        : mStart(std::bit_cast<vec4>(system.startColor)), mChange(std::bit_cast<vec4>(system.endColor) - mStart),
          mAlpha(system.alphaOverLife.keys.empty() ? nullptr : &system.alphaOverLife)
    {
    }
    Color Of(const ParticleSystem::Particle& particle) const
    {
        const float at = particle.age / std::max(particle.life, 1e-4f);
        const vec4 color = mStart + mChange * at;
        return {color.r, color.g, color.b, mAlpha ? color.a * mAlpha->At(at) : color.a};
    }

private:
    vec4 mStart, mChange;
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
    const vec3 right = turn[0] * 0.5f, up = turn[1] * 0.5f;
    const ParticlePaint paint(system);
    vec3* corner = lists.vertices.data();
    Color* color = lists.colors.data();
    for (const ParticleSystem::Particle& particle : system.Particles())
    {
        vec3 x = right * particle.shownSize, y = up * particle.shownSize;
        if (particle.rotation != 0)
        {
            const float cos = std::cos(glm::radians(particle.rotation)),
                        sin = std::sin(glm::radians(particle.rotation));
            std::tie(x, y) = std::pair(x * cos + y * sin, y * cos - x * sin);
        }
        const vec3 left = particle.position - x, across = particle.position + x;
        *corner++ = left - y;
        *corner++ = left + y;
        *corner++ = across + y;
        *corner++ = across - y;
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

const mat4& ParticleRenderer::Placement() const
{
    return System() && System()->isInWorld ? IN_WORLD : GetTransform().LocalToWorld();
}

Box ParticleRenderer::ShapeBounds() const
{
    const ParticleSystem* system = System();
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
        return mMesh->Rewrite([&](MeshLists& lists) { WriteMeshes(lists, *system, *mParticleMesh); }, ShapeBounds());
    quat facing = camera.GetTransform().Rotation();
    if (!system->isInWorld)
        facing = glm::conjugate(glm::normalize(GetTransform().Rotation())) * facing;
    mMesh->Revise([&](MeshLists& lists) { WriteSquares(lists, *system, facing); }, ShapeBounds());
}

void ParticleRenderer::Describe(Fields& f)
{
    Renderer::Describe(f);
    f("particleMesh", mParticleMesh);
}

} // namespace engine
