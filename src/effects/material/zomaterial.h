#pragma once

#include "effects/material/materialparam.h"
#include "effects/material/rendererrecords.h"
#include "entity/recyclable.h"

class ZoActorEntity;

/// The entity that holds a manager, for as long as it does.
struct LookOwner : engine::Counted
{
    ZoEntity* entity = nullptr;
};

/// A timed change of the look of an entity's renderers, or of those below a node. This class keeps the time, chooses
/// the renderers and remembers what they had; the kinds say what the look is.
///
/// An effect that waits (`CanPlay` off) keeps its full time. One that was paused has its look taken off and runs on.
class ZoMaterial : public engine::Counted, public Recyclable
{
public:
    using Materials = std::vector<engine::Ref<engine::Material>>;

    /// None for a type without a kind.
    static engine::Ref<ZoMaterial> CreateMat(ZoMaterialType type);

    bool CanPlay = true;
    /// Called each time the renderers have been restored.
    engine::Callback<void(MaterialParam)> OnRecoverCallBack;

    ZoMaterialType MaterialType() const { return mMaterialType; }
    bool Continued() const { return mLasting; }
    /// The look is on the renderers now.
    bool MaterialSeted() const { return mMatSeted; }
    /// It came from the entity that carries this one.
    bool IsPassedOn() const { return mParam.CopyTime > 0 && mParam.MatType == mMaterialType; }
    /// Ends a request from there that this one has taken over.
    void EndTakenOver()
    {
        if (mParam.CopyTime > 0 && mParam.MatType != mMaterialType)
            HandleStop(mParam.MatType);
    }
    bool Enable() const { return mEnable; }
    void Enable(bool enable) { SetEnable(enable); }
    void SetEnable(bool enable);

    // For whoever runs it: the manager, or a building.
    /// Before Init. The entity that holds the effect is not held by it in turn.
    void Owner(const LookOwner* owner) { mOwner = owner; }
    virtual bool Init(const MaterialParam& param);
    /// Shows it, and passes the request on to the entities hung on the model.
    virtual void Play();
    virtual void Pause();
    virtual void Update(float deltaTime);
    /// Only once the time is below zero.
    virtual bool IsTimeOver() const;
    virtual void StopMat();
    /// True when the shown effect takes the request over.
    virtual bool HandleNewMaterial(const MaterialParam& param);
    /// True when it had taken a request of that kind over, which ends; its own look goes on.
    virtual bool HandleStop(ZoMaterialType type);
    /// The effect that is shown over this one, whose backup holds this one's materials if the look stayed on.
    void CoveredBy(ZoMaterial* cover) { mCover = cover; }
    /// For the class pool.
    virtual void OnResetClass();
    virtual void OnDestroy();

    // After the model has changed: the look goes off, and onto the renderers that are there now.
    bool ResetMaterial();
    virtual bool CanResetMaterial();
    virtual void ResetCurMaterialsToOld();
    bool ChangeMaterial();

    /// Takes the look off, if it is on.
    void RecoverMaterial();
    std::vector<engine::Ref<engine::Renderer>> GetActiveRender() const;
    /// 1 at the start, 0 at the end; -1 for an effect that lasts.
    float GetProgress() const;
    /// What the renderer had before; none when the look is not on it.
    const RenderMatInfo* OldMaterials(const engine::Renderer& renderer) const { return mOldMatDic.Find(&renderer); }
    /// The model's body, or without a model the node.
    void ShowObject(bool show);
    void StopAttachMat();
    /// Those that the request reaches.
    std::vector<engine::Ref<ZoActorEntity>> HungEntities() const;

protected:
    explicit ZoMaterial(ZoMaterialType type) : mMaterialType(type) {}

    /// Whose look it changes; none for a node's.
    engine::Ref<ZoEntity> Entity() const { return mOwner ? mOwner->entity : mParam.Entity.Get(); }
    /// One divided by a time; 0 for a time of 0, which puts whatever counts down at its end.
    static float RateOf(float seconds);
    /// How much of a span has gone by; 1 for a span of no time.
    static float ShareOf(float elapsed, float seconds);

    virtual void OnEnabled();
    virtual void OnDisabled();
    /// Hands the request to the entities hung on the model, and ends such a request there.
    void StartHung() const;
    void StopHung(ZoMaterialType type) const;

    // Putting the look on.
    virtual void SetMaterial();
    virtual bool CheckCanSetMaterial() const;
    virtual bool CanChangeMaterial() const;
    virtual void ClearMaterial();
    /// The first backup of a renderer stays.
    virtual void BackupCurMaterialInfo(engine::Renderer* renderer, const Materials& sharedMaterials);
    virtual void ChangeToNewMaterial(engine::Renderer* renderer, const Materials& sharedMaterials);
    /// The new materials come after the old ones, not in their place.
    virtual bool IsAddMaterials() const;
    void OnMaterialChanged();
    /// Each time the look has been put on.
    virtual void InitaterialProperty();

    // Taking it off.
    /// Also notes that the look is off.
    virtual bool CanRecoverMaterial();
    virtual void Internal_RecoverMaterial();
    virtual void RecoverOldMaterial();
    virtual void RecoverEachRendererOldMaterial(engine::Renderer* renderer, RenderMatInfo* info);
    virtual void OnSetMaterialRecoverFinished();
    void ClearOldMat();

    // A frame.
    virtual bool CanUpdate() const;
    virtual void UpdateMaterialProperty(float deltaTime);
    /// Keeps the time.
    virtual void UpdateMaterialParam(float deltaTime);
    /// Writes the frame's values.
    virtual void UpdateMaterialProperty();
    void CheckBeginOrEndEvent(float deltaTime);
    virtual void OnTimeBegin();
    virtual void OnTimeFinish();

    bool mEnable = false;
    float mLeftTime = 0, mTotalTime = 0; // seconds
    bool mLasting = true;
    bool mMatSeted = false;
    MaterialParam mParam;       // without its entity when that is the owner: ask Entity
    RendererRecords mOldMatDic; // what the renderers had

private:
    /// With its entity.
    MaterialParam Request() const;
    /// Before it is shown or hidden.
    void TellEntity(bool isShown) const;

    const ZoMaterialType mMaterialType;
    engine::Ref<const LookOwner> mOwner; // only while the request is for that entity
    engine::Ref<ZoMaterial> mCover;
};
