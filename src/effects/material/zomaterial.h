#pragma once

#include "effects/material/materialparam.h"
#include "effects/material/rendererrecords.h"
#include "entity/recyclable.h"

class ZoActorEntity;

/// Tells effects which entity runs them, without holding it. The entity is null once it has let go of its
/// ZoMaterialMan.
struct LookOwner : engine::Counted
{
    ZoEntity* entity = nullptr;
    const engine::Ref<OverwrittenValues> overwritten = engine::Make<OverwrittenValues>(); // by looks of its carriers
};

/// A timed change of the look of an entity's renderers, or of those below a node. This class keeps the time, chooses
/// the renderers and remembers what they had; the kinds say what the look is. The time of an effect that waits
/// (`CanPlay` off) stands still. A paused effect has its look taken off, but its time goes on.
///
/// A step calls those that stand below it, and each kind changes only the steps that it needs to:
///
///     Init, OnEnabled                         take the request
///       SetMaterial                           unless the effect waits
///         CheckCanSetMaterial                 false ends the effect
///         CanChangeMaterial                   false leaves the renderers alone
///         ChangeMaterial
///           ClearMaterial                     forgets the last renderers, then for each one:
///             BackupCurMaterialInfo             remembers what it had
///             ChangeToNewMaterial               puts the look on
///           OnMaterialChanged
///             InitaterialProperty             the look is on
///             UpdateMaterialProperty(0)       writes the values of this moment
///     Update                                  each frame until IsTimeOver, if CanUpdate
///       UpdateMaterialProperty(deltaTime)
///         UpdateMaterialParam                 counts the time: OnTimeBegin, OnTimeFinish
///         UpdateMaterialProperty()            writes the frame's values
///     StopMat, OnDisabled
///       RecoverMaterial                       if CanRecoverMaterial
///         Internal_RecoverMaterial
///           RecoverOldMaterial                for each renderer:
///             RecoverEachRendererOldMaterial    gives back what it had
///         OnSetMaterialRecoverFinished        the look is off
///
/// Where a higher effect takes its place, Pause begins at RecoverMaterial, and Play later at SetMaterial. After a
/// change of the model, ResetMaterial calls ResetCurMaterialsToOld and begins at ChangeMaterial.
class ZoMaterial : public engine::Counted, public Recyclable
{
public:
    using Materials = std::vector<engine::Ref<engine::Material>>;

    /// Makes an effect; null for a type that no class implements.
    static engine::Ref<ZoMaterial> CreateMat(ZoMaterialType type);

    bool CanPlay = true;
    /// Called each time the renderers have been restored.
    engine::Callback<void(MaterialParam)> OnRecoverCallBack;

    ZoMaterialType MaterialType() const { return mMaterialType; }
    bool Continued() const { return mLasting; }
    /// Whether the look is on the renderers now.
    bool MaterialSeted() const { return mMatSeted; }
    /// Whether it was passed on by the entity on which this one hangs.
    bool IsPassedOn() const { return mParam.CopyTime > 0 && mParam.MatType == mMaterialType; }
    /// Ends a dissolve that this effect has taken over, if it was passed on by the entity on which this one hangs.
    void EndTakenOver()
    {
        if (mParam.CopyTime > 0 && mParam.MatType != mMaterialType)
            HandleStop(mParam.MatType);
    }
    bool Enable() const { return mEnable; }
    void Enable(bool enable) { SetEnable(enable); }
    void SetEnable(bool enable);

    // For whoever runs it: the manager, or a building.
    /// Sets who runs the effect. It must be called before Init.
    void Owner(const LookOwner* owner) { mOwner = owner; }
    /// Takes the request and switches the effect on. False when something that it needs is missing.
    virtual bool Init(const MaterialParam& param);
    /// Shows it, and passes the request on to the entities hung on the model.
    virtual void Play();
    /// Takes the look off.
    virtual void Pause();
    virtual void Update(float deltaTime);
    /// Whether its time is over. An effect that lasts until it is stopped is never over.
    virtual bool IsTimeOver() const;
    virtual void StopMat();
    /// Offers a new request to the effect that is shown now. True when the effect takes it over.
    virtual bool HandleNewMaterial(const MaterialParam& param);
    /// Ends a request of this type that the effect has taken over; its own look goes on. False when it has taken none
    /// over.
    virtual bool HandleStop(ZoMaterialType type);
    /// Says which effect is shown over this one; null for none. If the look of this one stayed on, the cover has saved
    /// its materials and will put them back.
    void CoveredBy(ZoMaterial* cover) { mCover = cover; }
    /// Called when the effect goes back to the class pool: makes it as new.
    virtual void OnResetClass();
    virtual void OnDestroy();

    // After the model has changed: the look goes off, and onto the renderers that are there now.
    bool ResetMaterial();
    /// Whether the look can be put on again. Some kinds switch themselves off when it can't.
    virtual bool CanResetMaterial();
    virtual void ResetCurMaterialsToOld();
    bool ChangeMaterial();

    /// Takes the look off, if it is on.
    void RecoverMaterial();
    std::vector<engine::Ref<engine::Renderer>> GetActiveRender() const;
    /// The share of the time that is left: 1 at the start, 0 at the end. It is -1 for an effect that lasts until it is
    /// stopped.
    float GetProgress() const;
    /// The materials that the renderer had before; null when the look is not on it.
    const RenderMatInfo* OldMaterials(const engine::Renderer& renderer) const { return mOldMatDic.Find(&renderer); }
    /// Makes the entity visible, and so what hangs on it.
    void ShowEntity() const;
    /// Shows or hides the body of the model; without a model, the entity or the node.
    void ShowObject(bool show);
    /// Passes the request on to the entities that hang on the model, or only to those without this kind of effect.
    void StartHung(bool onlyToNew = false) const;
    /// Stops this kind of effect on the entities that hang on the model.
    void StopAttachMat();
    /// The entities that hang on the model, if the request reaches them.
    std::vector<engine::Ref<ZoActorEntity>> HungEntities() const;

protected:
    explicit ZoMaterial(ZoMaterialType type) : mMaterialType(type) {}

    /// The entity whose look it changes; null when it changes the look of a plain node.
    engine::Ref<ZoEntity> Entity() const { return mOwner ? mOwner->entity : mParam.Entity.Get(); }
    /// One divided by a time; 0 for a time of 0, which puts whatever counts down at its end.
    static float RateOf(float seconds);
    /// How much of a span has gone by; 1 for a span of no time.
    static float ShareOf(float elapsed, float seconds);

    virtual void OnEnabled();
    virtual void OnDisabled();
    /// Stops effects of this type on the entities that hang on the model.
    void StopHung(ZoMaterialType type) const;

    // Putting the look on.
    virtual void SetMaterial();
    virtual bool CheckCanSetMaterial() const;
    virtual bool CanChangeMaterial() const;
    virtual void ClearMaterial();
    /// Saves the materials of a renderer, unless they are saved already.
    virtual void BackupCurMaterialInfo(engine::Renderer* renderer, const Materials& sharedMaterials);
    virtual void ChangeToNewMaterial(engine::Renderer* renderer, const Materials& sharedMaterials);
    /// Whether the new materials are added after the old ones instead of taking their place.
    virtual bool IsAddMaterials() const;
    /// Notes who keeps the values that this effect overwrites, and from which carrier it came.
    void KeepOverwritten(RenderMatInfo& info) const;
    void OnMaterialChanged();
    virtual void InitaterialProperty();

    // Taking it off.
    /// Whether there is a look to take off. It is marked as taken off at the same time.
    virtual bool CanRecoverMaterial();
    virtual void Internal_RecoverMaterial();
    virtual void RecoverOldMaterial();
    virtual void RecoverEachRendererOldMaterial(engine::Renderer* renderer, RenderMatInfo* info);
    virtual void OnSetMaterialRecoverFinished();
    void ClearOldMat();

    // A frame.
    virtual bool CanUpdate() const;
    virtual void UpdateMaterialProperty(float deltaTime);
    virtual void UpdateMaterialParam(float deltaTime);
    virtual void UpdateMaterialProperty();
    void CheckBeginOrEndEvent(float deltaTime);
    virtual void OnTimeBegin();
    virtual void OnTimeFinish();

    bool mEnable = false;
    float mAge = 0, mLeftTime = 0, mTotalTime = 0; // seconds
    bool mLasting = true;
    bool mMatSeted = false;
    MaterialParam mParam;       // without its entity when that is the owner: ask Entity
    RendererRecords mOldMatDic; // what the renderers had

private:
    /// The request, including its entity.
    MaterialParam Request() const;

    const ZoMaterialType mMaterialType;
    engine::Ref<const LookOwner> mOwner; // only while the request is for that entity
    engine::Ref<ZoMaterial> mCover;
};
