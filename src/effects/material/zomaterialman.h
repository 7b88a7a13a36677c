#pragma once

#include "effects/material/materialtypes.h"
#include "engine/core/counted.h"
#include "entity/recyclable.h"

#include <array>
#include <vector>

namespace engine
{
class Material;
class Renderer;
} // namespace engine

struct LookOwner;
struct MaterialParam;
class ZoEntity;
class ZoMaterial;
class ZoMaterialChannel;

/// Runs the material effects of one entity, each kind in a channel of its own. The highest kind is shown; the others
/// wait, or are paused. Kinds outside 1 to 27 are never there.
class ZoMaterialMan : public engine::Counted, public Recyclable
{
public:
    /// While it is off no effect starts.
    static inline bool Enable = true;
    /// Set this to let the next Update choose the shown effect anew.
    bool MaterialChanged = false;

    ZoMaterialMan();
    ~ZoMaterialMan() override;

    void SetEntity(ZoEntity* parent); // only stored
    /// Called by the entity that holds this manager, and with null when it lets go. Effects reach the entity this way
    /// without holding it.
    void HeldBy(ZoEntity* owner);

    /// Whether no effect of this kind runs, or `restart` lets a new one take its place.
    bool CanSetMaterial(ZoMaterialType type, bool restart) const;
    /// True when an effect was started, or the shown one took the request over.
    bool SetMaterial(const MaterialParam& param);
    ZoMaterial* GetMaterial(ZoMaterialType type) const; // the effect of this kind that runs; null for none
    bool IsMaterialActive(ZoMaterialType matType) const;
    void StopMaterial(ZoMaterialType type);
    void StopAllMaterial();
    /// Ends the effects that were passed on by the entity on which this one hung, even those that refuse to stop.
    void EndPassedOn();
    /// Puts back the values that effects of this carrier (see OverwrittenValues) have left on the entity's materials.
    void PutBackOverwritten(int carrier);
    /// The materials that the looks have taken off the renderer and will put back.
    std::vector<engine::Ref<engine::Material>> GetOldMaterials(const engine::Renderer& renderer) const;
    /// Puts the looks on the renderers that the entity has now; for after a change of its model.
    void ResetAllMaterial();

    void Update(float deltatime);
    void UpdateActionChannels(float deltatime);

    ZoMaterial* GetHighestPriorityChannelMat() const;
    /// Shows the highest effect.
    void OnMaterialChanged();
    /// Called when a channel gives its effect back to the class pool, where another entity may take it.
    void Forget(const ZoMaterial* mat);

    /// Ends all effects, also those that refuse to stop.
    void OnResetClass();
    void Destroy();

private:
    static constexpr int CHANNELS = static_cast<int>(ZoMaterialType::MAX);

    ZoMaterialChannel* FindChannel(ZoMaterialType type) const;
    void EndPassedOn(ZoMaterialType type);

    std::array<engine::Ref<ZoMaterialChannel>, CHANNELS> mMaterialChannelMap; // each made on its first request
    ZoEntity* mParent = nullptr;
    const engine::Ref<LookOwner> mOwner;
    engine::Ref<ZoMaterial> mCurActiveAct;
};
