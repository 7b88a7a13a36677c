#pragma once

#include "engine/core/node.h"
#include "entity/zocomponentoperation.h"
#include "entity/zoentityparam.h"
#include "resources/assethold.h"

#include <optional>

namespace engine
{
class Renderer;
}
class ZoEffect;
class ZoEffectParam;
class ZoEntityEffectComponent;
class ZoEntityShakeComponent;
struct ZoShakeParam;

/// A thing in the world that is loaded from one asset. It keeps pose, visibility, layer and parent itself, so that it
/// can be placed before its node is there. A pool starts it with Load or Begin, parks it with Reset and ends it with
/// Destroy.
class ZoEntity : public ZoComponentOperation
{
public:
    using vec3 = engine::vec3;
    using quat = engine::quat;

    /// Where it stands when it has loaded without a position of its own.
    static inline const vec3 DEFAULT_POSITION{0, -100, 0};
    static inline const vec3 INVALID_POSITION{-0.001f, -0.001f, -0.001f};

    ZoEntity();
    ~ZoEntity() override;

    // What it was asked for with
    const std::string& PathName() const { return mPathName; }
    /// Another path can be loaded; what the old one brought stays until then.
    void PathName(const std::string& path);
    LOADPRIORITY Priority = LOADPRIORITY::NORMAL;
    LOAD_ASYNC AsyncType = LOAD_ASYNC::ASYNC;
    ASSET_STAY_TYPE StayType = ASSET_STAY_TYPE::USE_LIFE; // of the entity in its pool, and of its model's parts
    ZoENTITY_LOAD_TYPE LoadType = ZoENTITY_LOAD_TYPE::WAITING;
    bool SkipRemovableComponents = false, SkipAttach = false, TryLoadRagdoll = false;

    ENTITY_TYPE EntityType = ENTITY_TYPE::NONE;
    ZoENTITY_LOAD_STATE LoadState = ZoENTITY_LOAD_STATE::NONE;
    ::ResStatus ResStatus = ::ResStatus::NONE;
    bool InUse = true;    // false while it waits in its pool
    bool IsPlaced = true; // else its node is not shown yet
    /// How often it has been parked. Its id stays when its pool lends it again; this tells the users apart.
    std::uint32_t TimesParked() const { return mTimesParked; }
    bool IsDissolving = false;
    bool UpdateHeadName = false; // the model keeps the name's node with the body

    /// Hears of the entity itself, of skins and of attachments.
    engine::Event<const ZoEntityMessageParam&> OnLoadResource;
    /// The model tells it whether the name plate is visible.
    engine::Callback<void(bool)> OnNameCallBack;

    // Its life
    virtual bool CanLoad();
    /// When it fails, the owner hears of it in the next Update; within the call for SYNC.
    virtual bool Load();
    virtual void OnEntityLoaded();
    bool CanReuse(const ZoEntityParam& param);
    /// Starts a used entity. The owner hears of it in the next Update; within the call for SYNC.
    virtual bool Begin(const ZoEntityParam& param);
    /// Parks it. Node, asset, layer and visibility stay.
    virtual void Reset(engine::Transform* parent);
    void Destroy();
    void DestroyObject();
    void OnDestroy() override;
    void Update(float deltaTime) override;
    void LateUpdate() override;

    bool IsLoaded() const;
    bool LoadingFailed() const;
    virtual bool SetPlayState(EFFECT_PLAY_STATE state);
    virtual bool IsRagdoll();
    virtual bool HaveRagdollData();

    /// A failure also ends a load that is under way.
    void NotifyEntityLoaded(bool success);
    /// Tells the owner, where the kind concerns it, and then the callback.
    void NotifyModelLoaded(ZoEntityMessageParam param, const EntityLoadCallback& internalCallback);

    // Its node; none before it has loaded.
    engine::Node* Stellet() const { return mStellet; }
    engine::Transform* Transform() const { return mStellet ? &mStellet->GetTransform() : nullptr; }
    /// What the node is a copy of.
    engine::Object* Object() const { return mObject; }
    void SetStellet(engine::Node* node);

    // Its pose: the node's when there is one, else as it was set.
    vec3 Position() const { return GetPos(); }
    void Position(const vec3& value) { SetPos(value); }
    vec3 LocalPosition() const { return GetLocalPos(); }
    void LocalPosition(const vec3& value) { SetLocalPos(value); }
    quat Rotation() const { return GetRotation(); }
    void Rotation(const quat& value) { SetRotation(value); }
    quat LocalRotation() const { return GetLocalRotation(); }
    void LocalRotation(const quat& value) { SetLocalRotation(value); }
    vec3 Direction() const { return GetDirection(); }
    void Direction(const vec3& value) { SetDirection(value); }
    engine::Transform* Parent() const { return GetParent(); }
    void Parent(engine::Transform* value) { SetParent(value); }
    /// Always as it was set.
    vec3 Scale() const { return mScale; }
    void Scale(const vec3& value) { SetScale(value); }

    vec3 GetPos() const;
    void SetPos(const vec3& position);
    void SetPosFloat3(float x, float y, float z);
    vec3 GetLocalPos() const;
    void SetLocalPos(const vec3& position);
    quat GetRotation() const;
    void SetRotation(const quat& rotation);
    void SetRotationFloat3(float x, float y, float z, float w);
    quat GetLocalRotation() const;
    void SetLocalRotation(const quat& rotation);
    vec3 GetDirection() const;
    /// The zero vector is ignored.
    void SetDirection(const vec3& direction);
    engine::Transform* GetParent() const;
    /// The local pose that was set last wins over where the node stood.
    virtual void SetParent(engine::Transform* parent);
    vec3 GetScale() const;
    void GetScaleFloat3(float& x, float& y, float& z) const;
    virtual void SetScale(const vec3& scale);
    /// What the node is scaled by.
    virtual vec3 GetEntityScale();
    void ResetEntityScale();
    /// Gives the node all that was set once more.
    void OnLoadResSetPos();

    /// The node follows in the next late step.
    bool Visible() const { return mVisible; }
    void Visible(bool visible);
    virtual void SetVisibleImmediately(bool visible);
    virtual void OnVisibleChanged();
    void ApplyStelletVisible();
    bool ObjectVisible() const;

    int Layer() const { return mLayer; }
    void Layer(int layer) { SetLayer(layer); }
    void SetLayer(int layer);
    void ApplyStelletLayer();
    /// Of the node alone.
    virtual void SetRenderLayer(int layer, const std::string& excepthang);

    // What is found on it; nothing while it has not loaded.
    /// The node's own transform for an empty name, "default" and an unknown one.
    virtual engine::Transform* GetBindPoint(const std::string& name);
    virtual engine::Transform* GetBindPoint(const std::string& name, const std::string& attachHangerName,
                                            bool isattach);
    virtual engine::Transform* GetTransform(const std::string& name);
    /// None without a node.
    virtual std::optional<std::vector<engine::Transform*>> GetTransforms();
    virtual std::vector<engine::Renderer*> GetActiveRenderer(bool inattach, bool incombine);
    template <class T>
    T* GetVarneComponent() const
    {
        const engine::Node* node = LoadedStellet();
        return node ? node->Get<T>() : nullptr;
    }
    template <class T>
    std::vector<T*> GetVarneComponentsInChildren(bool includeInactive) const
    {
        return IsLoaded() && mStellet ? mStellet->GetAllBelow<T>(includeInactive) : std::vector<T*>();
    }

    // Its effects, which only an actor can have: zoentityeffects.cpp. An id that is not its own finds nothing.
    /// None until it has had one.
    ZoEntityEffectComponent* EffectMan() const;
    /// The effect's id, or 0.
    std::uint32_t AddEffect(ZoEffectParam param);
    /// Those of the other whose particles are born on its body.
    virtual void CopyEntityEffect(ZoActorEntity* srcentity);
    ZoEffect* GetEffectByID(std::uint32_t id) const;
    bool RemoveEffect(ZoEffect* effect);
    bool RemoveEffect(std::uint32_t id);
    /// The effect plays on where it is.
    bool LeaveEffect(ZoEffect* effect);
    bool LeaveEffect(std::uint32_t id);
    void SetEffectVisibleByID(std::uint32_t id, bool visible);
    void SetAllEffectVisible(bool visible);
    void OnWeaponStelletLoaded();
    /// As the settings have it for its kind.
    EffectLV GetEffectLvForPlay() const;

    /// None until it has been shaken.
    ZoEntityShakeComponent* ShakeComp() const;
    void ShakeEntity(const ZoShakeParam& param);
    /// Turns its node aside by so many degrees until the same one asks for 0. Who asks or sets where the entity faces
    /// need not know of it.
    void TwistEntity(const engine::Counted* by, float degrees);

    // Empty: scripts may hook them.
    void CreateSelfShadow();
    void DeleteSelfShadow();

protected:
    void InitStellet();
    /// Marks it as failed and sees to it that the owner hears of it once.
    void FailLoading();

    // As they were set.
    engine::Ref<engine::Transform> mParent;
    vec3 mPosition = INVALID_POSITION, mLocalPosition{0}, mScale{1}, mDirection{0, 0, 1};
    quat mRotation = engine::IDENTITY, mLocalRotation = engine::IDENTITY;

    bool mIsDebug = false;   // its box is drawn
    std::uint32_t mLife = 0; // counts its destructions: a step notices when a callback has ended the entity

private:
    void OnAssetLoaded(const std::string& path, const engine::Ref<engine::Object>& object);
    void InitParent();
    void InvokeModelLoadedCallback(const ZoEntityMessageParam& param, const EntityLoadCallback& internalCallback);
    void NotifyOwner();
    void ForgetPose();
    void DestroyStellet();
    const engine::Node* LoadedStellet() const;
    engine::Ref<ZoEntityEffectComponent> MadeEffectMan();

    std::string mPathName;
    AssetHold mAsset;
    engine::Ref<engine::Object> mObject;
    engine::Ref<engine::Node> mStellet;
    engine::Ref<ZoEntityEffectComponent> mEffectMan;
    engine::Ref<ZoEntityShakeComponent> mShakeComp;
    int mLayer = 0;
    std::uint32_t mTimesParked = 0;
    bool mVisible = true;
    bool mIsNotifyEntityLoadedNextFrame = false;
};
