#pragma once

#include "entity/actor/ownmaterials.h"
#include "model/parts/attachmovers.h"
#include "model/parts/zomodelimplement.h"
#include "model/transformtable.h"

class ElementEffectInfo;
struct ZoActionParam;

/// Something that hangs on the skeleton, placed so that its point ChildHangPoint lies on the skeleton's
/// ParentHangPoint. It is an instance of an asset, an actor that this part has loaded (when the path is that of a model
/// file), or an actor that somebody has handed over.
class ZoModelAttachImplement : public ZoModelImplement
{
public:
    ZoModelAttachImplement();
    ~ZoModelAttachImplement() override;

    std::string HangerName, ParentHangPoint, ChildHangPoint;
    ATTACH_FOLLOW_TYPE FollowType = ATTACH_FOLLOW_TYPE::NONE;
    engine::vec3 CurPos{0}; // the position to which a mover brought it last
    /// The actor that hangs here. When the part ends, an actor that it has loaded goes back to its pool, and one that
    /// was handed over is let go.
    engine::Ref<ZoActorEntity> ChildEntity;

    /// Moves `root` so that `point`, which is a part of it, lies on `target`, and makes it a child of `target`.
    static bool DoAttach(engine::Transform* root, engine::Transform* point, engine::Transform* target, bool keepScale);
    /// Destroys the helper node that DoAttach uses.
    static void ReleaseAttachHelper();

    void SetData(ZoModelCompData* record) override;
    bool Load() override;
    bool LoadEntityAsWeapon();
    void OnLoadedEntityAsWeapon(const ZoEntityMessageParam& message);
    bool OnLoadModelAsset(const std::string& name, engine::Object* asset) override;
    void ClearCallBack() override;
    bool IsLoaded() const override;
    ZoEntityMessageParam CreateMessageParam(ZoMODEL_TYPE type) const override;
    /// Hangs an actor here, in place of what hangs here now.
    void HangEntity(ZoActorEntity& entity);
    /// Lets go of the actor that hangs here; from then on it is the caller's.
    void DetachEntity();
    /// Like DetachEntity, but only for an actor that was handed over. One that the part has loaded stays.
    void FreeHandedEntity();
    /// Gives the actor that hangs here back to its pool, whoever has loaded it.
    void ReleaseChildEntity();
    void DestoryObject() override;
    void OnResetClass() override;

    void ProcessAttach(engine::Node* node);
    bool AttachToSkeleton(bool broadcast);
    bool IsCompMatchSkeleton() const override;
    bool BindToSkeleton() override;
    bool KeepWhatItHas() override;
    void RemoveFromSkeleton() override;
    // Whether the last binding was the same.
    bool IsTheSameHanger(const std::string& hanger, const std::string& parentPoint, const std::string& childPoint,
                         const std::string& path, ATTACH_FOLLOW_TYPE followType) const;
    bool IsTheSameEntityAttach(const std::string& parentPoint, const std::string& childPoint,
                               const ZoActorEntity* entity) const;
    engine::Transform* GetTransformByName(const std::string& name) const;

    /// Changes how it follows the model; NONE lets it hang rigidly.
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
    void ApplyVisible();
    bool IsHidden() const;
    /// Whether an actor hangs here that somebody else has loaded.
    bool IsHandedOver() const;
    void SetRenderLayer(int layer, const std::string& exceptHanger) override;
    void GetActiveRenderer(std::vector<engine::Renderer*>& renderers, bool inAttach, bool inCombine) const override;
    void SetAttachRender(engine::Node* node);
    engine::Renderer* GetSpecialRender() const;
    bool ApplyElementInfo(ElementEffectInfo* info);
    /// Makes its copies of the materials like those of the asset again.
    void ResetMaterials() const { mMaterials.Reset(); }
    void ReleaseMaterials();
    void PlayChildEntityActionInEditor(const ZoActionParam& param);

private:
    bool IsModelFile() const;
    /// Changes the actor and gives the earlier one.
    engine::Ref<ZoActorEntity> ExchangeChild(ZoActorEntity* entity);
    int CountCarriers() const;
    bool BindInPlainSize();
    void DropElements() const;
    void FreeEffects() const;
    void LogFailedBinding() const;

    std::string mLastHangerName, mLastParentHangPoint, mLastChildHangPoint;
    engine::Ref<engine::Transform> mHHTrans, mCCTrans, mFloatTrans;
    TransformTable mAttachTransDic;
    bool mIsChildLoadedHere = false;
    bool mIsHidden = false;
    /// Grows with each change; a request sees by it that its weapon has gone before the pool has answered.
    std::uint32_t mChildChanges = 0;

    ZoFloatMove mFloatMove{this};
    ZoTrickSurroundMove mTrickSurround{this};
    double mCurTime = 0; // when Update ran last, in real time

    engine::Ref<engine::Renderer> mAttachRender;
    OwnMaterials mMaterials;
    engine::Ref<ElementEffectInfo> mElement; // the last with a picture, which the materials show
};
