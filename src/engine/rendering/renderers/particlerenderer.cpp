#include "engine/core/fields.h"
#include "engine/rendering/camera.h"
#include "engine/rendering/renderers/particlesystem.h"

#include <algorithm>

namespace engine
{

namespace
{

const auto registeredParticleRenderer = Register<ParticleRenderer>("ParticleRenderer").Base<Renderer>();
const mat4 IN_WORLD(1);

float Factor(const Curve& curve, float at)
{
    return curve.keys.empty() ? 1 : curve.At(at);
}

/// A square that faces the camera.
const Mesh& Square()
{
    static const Ref<Mesh> square = []
    {
        const Ref<Mesh> mesh = Make<Mesh>();
        mesh->Vertices({{-0.5f, -0.5f, 0}, {-0.5f, 0.5f, 0}, {0.5f, 0.5f, 0}, {0.5f, -0.5f, 0}});
        mesh->Coordinates(0, {{0, 0}, {0, 1}, {1, 1}, {1, 0}});
        mesh->Triangles({0, 1, 2, 0, 2, 3});
        return mesh;
    }();
    return *square;
}

void Append(MeshLists& lists, const Mesh& shape, const ParticleSystem& system, const ParticleSystem::Particle& particle,
            const quat& facing)
{
    const float at = particle.age / std::max(particle.life, 1e-4f);
    const float size = particle.size * Factor(system.sizeOverLife, at);
    const quat rotation = facing * AngleAxis(particle.rotation, {0, 0, 1});
    Color color = Mix(system.startColor, system.endColor, at);
    color.a *= Factor(system.alphaOverLife, at);

    const auto first = static_cast<std::uint32_t>(lists.vertices.size());
    for (const vec3& vertex : shape.Vertices())
        lists.vertices.push_back(particle.position + rotation * (vertex * size));
    lists.colors.insert(lists.colors.end(), shape.Vertices().size(), color);
    lists.coordinates[0].insert(lists.coordinates[0].end(), shape.Coordinates().begin(), shape.Coordinates().end());
    for (const std::uint32_t index : shape.Indices())
        lists.indices.push_back(first + index);
}

} // namespace

const ParticleSystem* ParticleRenderer::System() const
{
    if (!mSystem)
        mSystem = Get<ParticleSystem>();
    return mSystem;
}

const mat4& ParticleRenderer::Placement() const
{
    return System() && System()->isInWorld ? IN_WORLD : GetTransform().LocalToWorld();
}

Renderer::LocalBox ParticleRenderer::ShapeBounds() const
{
    const ParticleSystem* system = System();
    if (!system || system->Particles().empty())
        return {{system && system->isInWorld ? GetTransform().Position() : vec3(0), vec3(0)}, this, ++mVersion};
    vec3 low = system->Particles().front().position, high = low;
    float reach = 0;
    for (const ParticleSystem::Particle& particle : system->Particles())
    {
        low = glm::min(low, particle.position);
        high = glm::max(high, particle.position);
        reach = std::max(reach, particle.size);
    }
    return {Box::FromCorners(low - reach, high + reach), this, ++mVersion};
}

void ParticleRenderer::Prepare(const Camera& camera)
{
    const ParticleSystem* system = System();
    const Mesh& one = mParticleMesh ? *mParticleMesh : Square();
    quat facing = IDENTITY;
    if (!mParticleMesh)
        facing = camera.GetTransform().Rotation();
    if (!mParticleMesh && system && !system->isInWorld)
        facing = glm::conjugate(glm::normalize(GetTransform().Rotation())) * facing;
    mMesh->Rewrite(
        [&](MeshLists& lists)
        {
            if (system)
                for (const ParticleSystem::Particle& particle : system->Particles())
                    Append(lists, one, *system, particle, facing);
        });
}

void ParticleRenderer::Describe(Fields& f)
{
    Renderer::Describe(f);
    f("particleMesh", mParticleMesh);
}

} // namespace engine
