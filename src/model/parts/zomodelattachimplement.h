#pragma once

#include "entity/actor/ownmaterials.h"
#include "model/parts/attachmovers.h"
#include "model/parts/zomodelimplement.h"
#include "model/transformtable.h"

class ElementEffectInfo;
struct ZoActionParam;

/// Something that hangs on the skeleton so that its child hang point meets the parent hang point: the instance of an
/// asset, an actor that the part loads when its path names a model file, or an actor that was handed to it.
class ZoModelAttachImplement : public ZoModelImplement
{
public:
    ZoModelAttachImplement();
    ~ZoModelAttachImplement() override;

    std::string HangerName, ParentHangPoint, ChildHangPoint;
    ATTACH_FOLLOW_TYPE FollowType = ATTACH_FOLLOW_TYPE::NONE;
    engine::vec3 CurPos{0}; // where a mover put it last
    /// One that the part has loaded goes back to its pool with the part; one that was handed to it goes free.
    engine::Ref<ZoActorEntity> ChildEntity;

    /// Moves the root so that the point in it meets the target, and makes it the target's child.
    static bool DoAttach(engine::Transform* root, engine::Transform* point, engine::Transform* target, bool keepScale);
    /// Destroys the node that DoAttach works with.
    static void ReleaseAttachHelper();

    void SetData(ZoModelCompData* record) override;
    bool Load() override;
    bool LoadEntityAsWeapon();
    void OnLoadedEntityAsWeapon(const ZoEntityMessageParam& message);
    bool OnLoadModelAsset(const std::string& name, engine::Object* asset) override;
    void ClearCallBack() override;
    bool IsLoaded() const override;
    ZoEntityMessageParam CreateMessageParam(ZoMODEL_TYPE type) const override;
    /// Hangs an actor in the place of whatever hangs there.
    void HangEntity(ZoActorEntity& entity);
    /// Leaves the actor that hangs there to the caller.
    void DetachEntity();
    /// As DetachEntity, for an actor that was handed to it. One that the part has loaded stays.
    void FreeHandedEntity();
    /// Gives the actor that hangs there back to the pool, whoever has loaded it.
    void ReleaseChildEntity();
    void DestoryObject() override;
    void OnResetClass() override;

    void ProcessAttach(engine::Node* node);
    bool AttachToSkeleton(bool broadcast);
    bool IsCompMatchSkeleton() const override;
    bool BindToSkeleton() override;
    bool KeepWhatItHas() override;
    void RemoveFromSkeleton() override;
    // Both compare with the last binding.
    bool IsTheSameHanger(const std::string& hanger, const std::string& parentPoint, const std::string& childPoint,
                         const std::string& path, ATTACH_FOLLOW_TYPE followType) const;
    bool IsTheSameEntityAttach(const std::string& parentPoint, const std::string& childPoint,
                               const ZoActorEntity* entity) const;
    engine::Transform* GetTransformByName(const std::string& name) const;

    /// NONE ends the movers.
    void ChangeAttacherHangPoint(ATTACH_FOLLOW_TYPE followType);
    void BeginMove();
    void ResetFloatTrans();
    engine::vec3 GetFloatTargetPos() const;
    void SetAttachPos(const engine::vec3& position);
    void Update() override;
    void LateUpdate() override;

    void OnBegin() override;
    void OnReset() override;
    void SetVisible(bool visible) override;
    /// An actor hangs there that somebody else has loaded.
    bool IsHandedOver() const;
    void SetRenderLayer(int layer, const std::string& exceptHanger) override;
    void GetActiveRenderer(std::vector<engine::Renderer*>& renderers, bool inAttach, bool inCombine) const override;
    void SetAttachRender(engine::Node* node);
    engine::Renderer* GetSpecialRender() const;
    bool ApplyElementInfo(ElementEffectInfo* info);
    /// Makes its own copies like the asset's materials again.
    void ResetMaterials() const { mMaterials.Reset(); }
    void ReleaseMaterials();
    void PlayChildEntityActionInEditor(const ZoActionParam& param);

private:
    bool IsModelFile() const;
    /// Gives the one that hung there before.
    engine::Ref<ZoActorEntity> ExchangeChild(ZoActorEntity* entity);
    int CountCarriers() const;
    void LogFailedBinding() const;

    std::string mLastHangerName, mLastParentHangPoint, mLastChildHangPoint;
    engine::Ref<engine::Transform> mHHTrans, mCCTrans, mFloatTrans;
    TransformTable mAttachTransDic;
    bool mIsChildLoadedHere = false;
    bool mIsHidden = false;
    std::uint32_t mChildChanges = 0; // tells a request that its weapon has gone again before the pool has answered

    ZoFloatMove mFloatMove{this};
    ZoTrickSurroundMove mTrickSurround{this};
    double mCurTime = 0; // the real time of the last Update

    engine::Ref<engine::Renderer> mAttachRender;
    OwnMaterials mMaterials;
};
