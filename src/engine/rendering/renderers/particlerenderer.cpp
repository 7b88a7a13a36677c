#include "engine/core/fields.h"
#include "engine/core/four.h"
#include "engine/rendering/renderers/particlesystem.h"
#include "engine/rendering/viewmeshes.h"

#include <algorithm>
#include <bit>

namespace engine
{

namespace
{

const auto registeredParticleRenderer = Register<ParticleRenderer>("ParticleRenderer").Base<Renderer>();

/// Works out the colours of a system's particles by their age.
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

/// Cosine and sine together, right to five decimal places, in a quarter of the library's time.
vec2 CosineAndSine(float degrees)
{
    constexpr float WHOLE = 0x1.8p23f; // a sum with it has no fraction
    const Four turns = degrees * (1 / 360.0f) + Four{0.25f, 0, 0, 0};
    Four t = turns - ((turns + WHOLE) - WHOLE);
    t = t < 0.5f - t ? t : 0.5f - t; // mirrored into the quarter turn to either side of 0
    t = t > -0.5f - t ? t : -0.5f - t;
    const Four t2 = t * t;
    const Four sines = t * ((6.2831641f - 41.337142f * t2) + (t2 * t2) * (81.340769f - 70.993433f * t2));
    return {sines[0], sines[1]};
}

/// Writes a square for each particle, turned in the plane of `facing` and moved by `place`.
void WriteSquares(vec3* corner, Color* color, const ParticleSystem& system, const quat& facing, const mat4& place)
{
    const glm::mat3 turn = glm::mat3(place) * glm::mat3_cast(facing);
    const Four alongX = ToFour(place[0]), alongY = ToFour(place[1]), alongZ = ToFour(place[2]),
               origin = ToFour(place[3]);
    const Four right = ToFour(turn[0]) * 0.5f, up = ToFour(turn[1]) * 0.5f;
    const ParticlePaint paint(system);
    for (const ParticleSystem::Particle& particle : system.Particles())
    {
        Four x = right * particle.shownSize, y = up * particle.shownSize;
        if (particle.rotation != 0)
        {
            const vec2 by = CosineAndSine(particle.rotation);
            const Four turned = x * by.x + y * by.y;
            y = y * by.x - x * by.y;
            x = turned;
        }
        const vec3& position = particle.position;
        const Four centre = alongX * position.x + alongY * position.y + alongZ * position.z + origin;
        const Four left = centre - x, across = centre + x;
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
        const quat rotation = particle.turn * AngleAxis(particle.rotation, {0, 0, 1});
        const auto first = static_cast<std::uint32_t>(lists.vertices.size());
        for (const vec3& vertex : shape.Vertices())
            lists.vertices.push_back(particle.position + rotation * (vertex * particle.shownSize));
        lists.colors.insert(lists.colors.end(), shape.Vertices().size(), paint.Of(particle));
        lists.coordinates[0].insert(lists.coordinates[0].end(), shape.Coordinates().begin(), shape.Coordinates().end());
        lists.coordinates[0].resize(lists.vertices.size()); // the shape may have none
        for (const std::uint32_t index : shape.Indices())
            lists.indices.push_back(first + index);
    }
}

} // namespace

/// Finds the system on the same node. It is asked for several times a frame, so it is kept; but not in a template,
/// which would then stay loaded.
const ParticleSystem* ParticleRenderer::FindSystem() const
{
    ParticleSystem* const system = Get<ParticleSystem>();
    if (IsActiveAndEnabled())
        mSystem = system;
    return system;
}

/// The placement. Pictures are always given in the world, so that neighbours can be drawn in one call, except for
/// mirrored ones, which would turn their backs.
const mat4& ParticleRenderer::Placement() const
{
    const ParticleSystem* system = System();
    const mat4& place = GetTransform().LocalToWorld();
    const bool isPlaced = !mParticleMesh && glm::determinant(glm::mat3(place)) >= 0;
    return system && (system->isInWorld || isPlaced) ? IN_WORLD : place;
}

/// The matrix from the particles' space to the placement.
const mat4& ParticleRenderer::ToPlacement(const ParticleSystem& system) const
{
    return !system.isInWorld && &Placement() == &IN_WORLD ? GetTransform().LocalToWorld() : IN_WORLD;
}

Box ParticleRenderer::ShapeBounds() const
{
    const ParticleSystem* system = System();
    if (!system || system->Particles().empty())
        return {&Placement() == &IN_WORLD ? GetTransform().Position() : vec3(0), vec3(0)};
    const Box one = mParticleMesh ? mParticleMesh->Bounds() : Box{vec3(0), {0.5f, 0.5f, 0}};
    const float reach = system->LargestSize() * (glm::length(one.centre) + glm::length(one.extents));
    return Box{system->Centres().centre, system->Centres().extents + reach}.Transformed(ToPlacement(*system));
}

MeshStretch ParticleRenderer::Prepare(ViewMeshes& meshes)
{
    const ParticleSystem* system = System();
    if (!system || system->Particles().empty())
        return {};
    if (mParticleMesh)
        return meshes.AddTriangles([&](MeshLists& lists) { WriteMeshes(lists, *system, *mParticleMesh); });
    const quat& eye = meshes.GetEye().rotation;
    const quat facing = system->isInWorld ? eye : system->FromWorld() * eye;
    return meshes.AddSquares(system->Particles().size(), [&](vec3* corners, Color* colors)
                             { WriteSquares(corners, colors, *system, facing, ToPlacement(*system)); });
}

void ParticleRenderer::Describe(Fields& f)
{
    Renderer::Describe(f);
    f("particleMesh", mParticleMesh);
}

} // namespace engine
