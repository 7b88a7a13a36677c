/*
 * Runs particle systems: each step ages and moves the particles, adds those that are due, and then
 * measures them for drawing. AfterLate and Simulate both lead to Step, which cuts the time into
 * pieces and calls Move and then Emit for each one, so a new particle first moves in the piece
 * after its birth. Measure comes last, once for the whole step, and leaves the bounds and shown
 * sizes. Particles are kept in the node's space, or in the world's when isInWorld is set, and
 * gravity, birth and scale follow that choice.
 */
#include "engine/rendering/renderers/particlesystem.h"

#include "engine/core/fields.h"
#include "engine/core/four.h"
#include "engine/core/time.h"
#include "engine/rendering/renderers/leap.h"

#include <algorithm>
#include <cmath>

namespace engine
{

namespace
{

const auto registeredParticleSystem = Register<ParticleSystem>("ParticleSystem").Base<Component>();
// The numbers repeat the order of EmissionKind, so a kind put in the middle there shifts those
// after it and needs new numbers here.
const auto kinds = Enumeration::Enter<EmissionKind>(
    {{"Point", 0}, {"Sphere", 1}, {"Cone", 2}, {"Box", 3}, {"MeshRenderer", 4}, {"SkinnedMeshRenderer", 5}});

/// The most particles of one system, even when its own limit is higher.
constexpr int MOST_PARTICLES = 100'000;

} // namespace

void EmissionShape::Describe(Fields& f)
{
    f("kind", kind);
    f("radius", radius);
    f("angle", angle);
    f("size", size);
    f("meshRenderer", meshRenderer);
    f("skinnedMeshRenderer", skinnedMeshRenderer);
}

void ParticleRange::Describe(Fields& f)
{
    f("least", least);
    f("most", most);
}

void ParticleBurst::Describe(Fields& f)
{
    f("time", time);
    f("count", count);
}

// The random generator isn't seeded again, so a system that is switched off and on goes on with
// new numbers instead of repeating its first round.
void ParticleSystem::Enabled()
{
    mParticles.clear();
    mTime = mPending = 0;
    mIsPlaying = playsOnStart;
    mLastPlace.reset(); // it may be carried elsewhere before the first step
}

void ParticleSystem::AfterLate()
{
    Step(Time::Frame());
}

void ParticleSystem::Simulate(float seconds)
{
    if (!GetNode())
        return;
    for (ParticleSystem* system : GetNode()->GetAllBelow<ParticleSystem>())
        system->Step(seconds);
}

int ParticleSystem::CountBelow(const Node& node)
{
    return static_cast<int>(node.GetAllBelow<ParticleSystem>(true).size());
}

const quat& ParticleSystem::FromWorld() const
{
    const Transform& place = GetTransform();
    // The exchange stores the new version and gives back the old one, so the rotation is worked
    // out again only after the transform has changed. For a unit quaternion the conjugate is the
    // inverse.
    if (const std::uint32_t version = place.Version(); std::exchange(mFromWorldVersion, version) != version)
        mFromWorld = glm::conjugate(glm::normalize(place.Rotation()));
    return mFromWorld;
}

/// Moves on in pieces that are short enough for smooth paths. Particles in the world appear along the way since the
/// last step, unless that was a leap.
void ParticleSystem::Step(float seconds)
{
    const float longest = std::max(Time::LargestParticleStep(), 0.001f);
    constexpr float MOST_STEPS = 10000;
    // A very long frame is cut short rather than looped over without end: with pieces of 0.02
    // seconds, at most 200 seconds are run. `whole` is taken after this, so that the shares of the
    // way below still add up to 1.
    seconds = std::min(seconds, longest * MOST_STEPS);
    const float whole = seconds;
    const vec3 place = GetTransform().Position();
    vec3 way = isInWorld && mLastPlace ? place - *mLastPlace : vec3(0);
    if (IsLeap(way, whole))
        way = vec3(0);
    mLastPlace = place;
    vec3 pull(0, -gravity * ScaleInWorld(), 0);
    if (gravity != 0 && !isInWorld)
        pull = FromWorld() * pull;
    while (seconds > 0)
    {
        const float step = std::min(seconds, longest);
        // From here on `seconds` is what remains after this piece, which is how Emit's shares are
        // counted back from the end of the step.
        seconds -= step;
        Move(step, pull);
        // A system that has stopped still moves its old particles until they die.
        if (!mIsPlaying)
            continue;

        const float before = mTime;
        mTime += step;
        if (rate > 0)
        {
            // The limit keeps the sum small enough to turn into an int, however high the rate is.
            mPending += std::min(rate * step, static_cast<float>(MOST_PARTICLES));
            const int born = static_cast<int>(mPending);
            mPending -= static_cast<float>(born);
            // With a rate of 10, nothing pending and one piece of 0.25 seconds, 2.5 particles are
            // due: 2 are born and 0.5 stays. The last was due 0.05 seconds ago, a share of 0.2,
            // and the two are 0.4 apart, so they lie 0.6 and 0.2 of the way back.
            Emit(born, way, (seconds + mPending / rate) / whole, 1 / (rate * whole));
        }
        for (const ParticleBurst& burst : bursts)
            if (burst.time >= before && burst.time < mTime)
                Emit(burst.count, way, (seconds + mTime - burst.time) / whole, 0);
        if (mTime >= duration)
        {
            mTime = 0;
            mIsPlaying = isLooping;
        }
    }
    Measure();
}

/// Moves the particles. Those at the end of their life are removed, and the others keep their order.
void ParticleSystem::Move(float seconds, const vec3& pull)
{
    const vec3 gained = pull * seconds;
    auto kept = mParticles.begin();
    for (const Particle& particle : mParticles)
    {
        const vec3 velocity = particle.velocity + gained;
        const float age = particle.age + seconds, life = particle.life;
        kept->position = particle.position + velocity * seconds;
        kept->velocity = velocity;
        kept->age = age;
        kept->life = life;
        kept->size = particle.size;
        kept->rotation = particle.rotation + particle.spin * seconds;
        kept->spin = particle.spin;
        kept->shownSize = particle.shownSize;
        kept->turn = particle.turn;
        kept += age < life;
    }
    mParticles.erase(kept, mParticles.end());
}

void ParticleSystem::Measure()
{
    if (!sizeOverLife.keys.empty())
        for (Particle& particle : mParticles)
            particle.shownSize = particle.size * sizeOverLife.At(particle.age / std::max(particle.life, 1e-4f));

    // Starts at a particle and not at 0, or the box would always reach to the origin. Without
    // particles it is an empty box at 0.
    Four low = ToFour(mParticles.empty() ? vec3(0) : mParticles.front().position), high = low;
    float largest = 0;
    for (const Particle& particle : mParticles)
    {
        const Four position = ToFour(particle.position);
        low = position < low ? position : low;
        high = position > high ? position : high;
        // A negative size reaches just as far as a positive one.
        largest = std::max(largest, std::abs(particle.shownSize));
    }
    mCentres = {ToVec3((low + high) * 0.5f), ToVec3((high - low) * 0.5f)};
    mLargestSize = largest;
}

float ParticleSystem::ScaleInWorld() const
{
    // The node's up axis alone gives the scale, also when its axes are scaled differently.
    return isInWorld ? glm::length(GetTransform().DirectionToWorld({0, 1, 0})) : 1;
}

/// The seed of the system's random numbers. Seeds are far apart, since near ones begin with similar numbers.
std::uint32_t ParticleSystem::Seed() const
{
    // The product wraps around in 32 bits. As the factor is odd, ids that differ in their low 32
    // bits still give different seeds.
    return static_cast<std::uint32_t>(InstanceId()) * 2654435761u;
}

/// Adds particles along the node's way in this step. `last` is the share of the way since the last one, and `apart` the
/// share between two.
void ParticleSystem::Emit(int count, const vec3& way, float last, float apart)
{
    // With a limit of 1000 and 990 particles present, a burst of 30 gives 10. If the limit was
    // lowered below the present number, the count turns negative and the loop doesn't run.
    count = std::min(count, std::clamp(most, 0, MOST_PARTICLES) - static_cast<int>(mParticles.size()));
    for (int i = 0; i < count; ++i)
    {
        Particle particle{};
        if (!Place(particle))
            return;
        particle.velocity *= Draw(speed);
        particle.life = Draw(life);
        particle.shownSize = particle.size = Draw(size);
        particle.rotation = Draw(rotation);
        particle.spin = Draw(spin);
        if (isInWorld) // on their own from now on, but as large and fast as those that move with the node
        {
            particle.shownSize = particle.size *= ScaleInWorld();
            // Counted back from the newest particle, so when the limit cuts the count, it is the
            // earliest births that are left out.
            const float ago = std::min(last + apart * static_cast<float>(count - 1 - i), 1.0f);
            // The transform is already at the end of the way, hence the step back.
            particle.position = GetTransform().ToWorld(particle.position) - way * ago;
            particle.velocity = GetTransform().DirectionToWorld(particle.velocity);
            particle.turn = GetTransform().Rotation();
        }
        mParticles.push_back(particle);
    }
}

float ParticleSystem::Draw(const ParticleRange& range)
{
    // Runs from just above 0 to 1. A range with equal ends still uses up a number.
    const float part = static_cast<float>(mRandom()) / static_cast<float>(std::minstd_rand::max());
    return glm::mix(range.least, range.most, part);
}

vec3 ParticleSystem::DrawDirection()
{
    // Equal bands of height have equal areas on a sphere, so an even height and an even turn
    // spread the directions evenly. Rounding could make the root's argument slightly negative
    // without the limit below.
    const float height = Draw({-1, 1}), turn = Draw({0, glm::two_pi<float>()});
    const float around = std::sqrt(std::max(1 - height * height, 0.0f));
    return {around * std::cos(turn), height, around * std::sin(turn)};
}

/// Gives a particle its position and direction in the node's space. False when the shape has nothing from which it
/// could come.
bool ParticleSystem::Place(Particle& particle)
{
    // The box keeps this direction; the other shapes replace it. Directions have length 1, since
    // Emit multiplies them by the speed.
    particle.velocity = {0, 0, 1};
    switch (shape.kind)
    {
    case EmissionKind::Point:
        particle.velocity = DrawDirection();
        return true;
    case EmissionKind::Sphere:
        particle.velocity = DrawDirection();
        // The cube root fills the ball evenly: a draw of 0.125 gives half the radius, within which
        // lies an eighth of the volume.
        particle.position = particle.velocity * shape.radius * std::cbrt(Draw({0, 1}));
        return true;
    case EmissionKind::Cone:
    {
        // The square root does the same for a disc: a draw of 0.25 gives half the radius and a
        // quarter of the area.
        const float turn = Draw({0, glm::two_pi<float>()}), out = std::sqrt(Draw({0, 1}));
        const vec3 side(std::cos(turn), std::sin(turn), 0);
        particle.position = side * out * shape.radius;
        // The tilt grows from the middle to the rim. At 25 degrees, a particle at the rim leans by
        // 25 and one halfway out by about 13.
        particle.velocity = Normalised(vec3(0, 0, 1) + side * out * std::tan(glm::radians(shape.angle)));
        return true;
    }
    case EmissionKind::Box:
        particle.position = vec3(Draw({-0.5f, 0.5f}), Draw({-0.5f, 0.5f}), Draw({-0.5f, 0.5f})) * shape.size;
        return true;
    case EmissionKind::MeshRenderer:
    case EmissionKind::SkinnedMeshRenderer:
        break;
    }

    const bool isSkinned = shape.kind == EmissionKind::SkinnedMeshRenderer;
    const Renderer* source = isSkinned ? static_cast<const Renderer*>(shape.skinnedMeshRenderer.Get())
                                       : static_cast<const Renderer*>(shape.meshRenderer.Get());
    const engine::Mesh* mesh = source ? source->Shape() : nullptr;
    if (!mesh || mesh->Vertices().empty())
        return false;
    // Picks among vertices and not over the surface, so finely divided parts give off more
    // particles.
    const auto vertex = static_cast<std::size_t>(mRandom()) % mesh->Vertices().size();
    // A mesh may have fewer normals than vertices; then particles leave along its Y axis.
    const vec3 normal = vertex < mesh->Normals().size() ? mesh->Normals()[vertex] : vec3(0, 1, 0);
    const vec3 place = isSkinned ? shape.skinnedMeshRenderer->VertexInWorld(vertex)
                                 : source->GetTransform().ToWorld(mesh->Vertices()[vertex]);
    particle.position = GetTransform().ToLocal(place);
    // Brought into this node's space like the other shapes' results, because Emit turns it back
    // for particles in the world.
    particle.velocity = Normalised(GetTransform().DirectionToLocal(source->GetTransform().DirectionToWorld(normal)));
    return true;
}

// Lists the settings alone. Particles, time and the playing state aren't stored, and Enabled sets
// them anew.
void ParticleSystem::Describe(Fields& f)
{
    f("duration", duration);
    f("looping", isLooping);
    f("playsOnStart", playsOnStart);
    f("inWorld", isInWorld);
    f("rate", rate);
    f("bursts", bursts);
    f("life", life);
    f("speed", speed);
    f("size", size);
    f("rotation", rotation);
    f("spin", spin);
    f("startColor", startColor);
    f("endColor", endColor);
    f("sizeOverLife", sizeOverLife);
    f("alphaOverLife", alphaOverLife);
    f("gravity", gravity);
    f("most", most);
    f("shape", shape);
}

} // namespace engine
