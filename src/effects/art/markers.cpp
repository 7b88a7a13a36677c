/*
 * Registers five component types under the names given here; of these, ParticleScaler alone has
 * values of its own, which its Describe lists after those of the base class.
 */
#include "effects/art/markers.h"

#include "engine/core/fields.h"

namespace
{

const auto registeredZoSyncSceneView = engine::Register<ZoSyncSceneView>("ZoSyncSceneView");
const auto registeredZoCloth = engine::Register<ZoCloth>("ZoCloth");
const auto registeredVarne56EffectPlay = engine::Register<Varne5_6EffectPlay>("Varne5_6EffectPlay");
const auto registeredCollision2D = engine::Register<Collision2D>("Collision2D");
const auto registeredParticleScaler = engine::Register<ParticleScaler>("ParticleScaler");

} // namespace

void ParticleScaler::Describe(engine::Fields& f)
{
    Component::Describe(f);
    f("particleScale", particleScale);
    f("alsoScaleStellet", alsoScaleStellet);
}
