#include "engine/core/fields.h"
#include "engine/rendering/camera.h"
#include "engine/rendering/renderers/particlesystem.h"

#include <algorithm>

namespace engine
{

namespace
{

const auto registeredParticleRenderer = Register<ParticleRenderer>("ParticleRenderer").Base<Renderer>();

Color ColorOf(const ParticleSystem& system, const ParticleSystem::Particle& particle)
{
    const float at = particle.age / std::max(particle.life, 1e-4f);
    Color color = Mix(system.startColor, system.endColor, at);
    if (!system.alphaOverLife.keys.empty())
        color.a *= system.alphaOverLife.At(at);
    return color;
}

/// A square for each particle, turned in the plane of `facing`.
void WriteSquares(MeshLists& lists, const ParticleSystem& system, const quat& facing)
{
    const std::size_t count = system.Particles().size();
    lists.vertices.resize(4 * count);
    lists.colors.resize(4 * count);
    lists.coordinates[0].resize(4 * count);
    lists.indices.resize(6 * count);
    const vec3 right = facing * vec3(0.5f, 0, 0), up = facing * vec3(0, 0.5f, 0);
    for (std::uint32_t i = 0; i < count; ++i)
    {
        const ParticleSystem::Particle& particle = system.Particles()[i];
        vec3 x = right * particle.shownSize, y = up * particle.shownSize;
        if (particle.rotation != 0)
        {
            const float cos = std::cos(glm::radians(particle.rotation)),
                        sin = std::sin(glm::radians(particle.rotation));
            std::tie(x, y) = std::pair(x * cos + y * sin, y * cos - x * sin);
        }
        const std::uint32_t first = 4 * i;
        const vec3& centre = particle.position;
        std::ranges::copy(std::array{centre - x - y, centre - x + y, centre + x + y, centre + x - y},
                          &lists.vertices[first]);
        std::ranges::copy(std::array{vec2(0, 0), vec2(0, 1), vec2(1, 1), vec2(1, 0)}, &lists.coordinates[0][first]);
        std::fill_n(&lists.colors[first], 4, ColorOf(system, particle));
        std::ranges::copy(std::array{first, first + 1, first + 2, first, first + 2, first + 3}, &lists.indices[6 * i]);
    }
}

void WriteMeshes(MeshLists& lists, const ParticleSystem& system, const Mesh& shape)
{
    for (const ParticleSystem::Particle& particle : system.Particles())
    {
        const quat rotation = AngleAxis(particle.rotation, {0, 0, 1});
        const auto first = static_cast<std::uint32_t>(lists.vertices.size());
        for (const vec3& vertex : shape.Vertices())
            lists.vertices.push_back(particle.position + rotation * (vertex * particle.shownSize));
        lists.colors.insert(lists.colors.end(), shape.Vertices().size(), ColorOf(system, particle));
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
    if (mParticleMesh)
        return mMesh->Rewrite([&](MeshLists& lists) { WriteMeshes(lists, *system, *mParticleMesh); }, ShapeBounds());
    quat facing = camera.GetTransform().Rotation();
    if (!system->isInWorld)
        facing = glm::conjugate(glm::normalize(GetTransform().Rotation())) * facing;
    mMesh->Rewrite([&](MeshLists& lists) { WriteSquares(lists, *system, facing); }, ShapeBounds());
}

void ParticleRenderer::Describe(Fields& f)
{
    Renderer::Describe(f);
    f("particleMesh", mParticleMesh);
}

} // namespace engine
