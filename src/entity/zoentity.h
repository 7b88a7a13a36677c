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

/// A thing in the world that is loaded from one asset. It remembers pose, visibility, layer and parent itself, so it
/// can be placed before its node has loaded. Pools make and lend entities: they call Load or Begin when it gets an
/// owner, Reset when it is given back, and Destroy in the end.
class ZoEntity : public ZoComponentOperation
{
public:
    using vec3 = engine::vec3;
    using quat = engine::quat;

    /// Where it stands after loading, as long as nobody has placed it.
    static inline const vec3 DEFAULT_POSITION{0, -100, 0};
    static inline const vec3 INVALID_POSITION{-0.001f, -0.001f, -0.001f};

    ZoEntity();
    ~ZoEntity() override;

    // What was asked for
    const std::string& PathName() const { return mPathName; }
    /// Sets another path, to be loaded next. What the old path has brought stays until then.
    void PathName(const std::string& path);
    LOADPRIORITY Priority = LOADPRIORITY::NORMAL;
    LOAD_ASYNC AsyncType = LOAD_ASYNC::ASYNC;
    /// How long the pool keeps the entity, and the cache the parts of its model.
    ASSET_STAY_TYPE StayType = ASSET_STAY_TYPE::USE_LIFE;
    ZoENTITY_LOAD_TYPE LoadType = ZoENTITY_LOAD_TYPE::WAITING;
    bool SkipRemovableComponents = false, SkipAttach = false, TryLoadRagdoll = false;

    ENTITY_TYPE EntityType = ENTITY_TYPE::NONE;
    ZoENTITY_LOAD_STATE LoadState = ZoENTITY_LOAD_STATE::NONE;
    ::ResStatus ResStatus = ::ResStatus::NONE;
    bool InUse = true;    // false while it waits in its pool
    bool IsPlaced = true; // while false, its node is not shown yet
    /// How often it has been given back to its pool. Its id stays the same when the pool lends it again; this number
    /// tells the users apart.
    std::uint32_t TimesParked() const { return mTimesParked; }
    bool IsDissolving = false;
    bool UpdateHeadName = false; // the model keeps the name above the head with the body

    /// Functions to call when the entity itself, a skin or an attachment has loaded or could not be loaded.
    engine::Event<const ZoEntityMessageParam&> OnLoadResource;
    /// The model calls this when the name above the head is shown or hidden.
    engine::Callback<void(bool)> OnNameCallBack;

    // Its life
    virtual bool CanLoad();
    /// Starts loading. A failure is reported to the owner in the next Update; with LOAD_ASYNC.SYNC already within this
    /// call.
    virtual bool Load();
    virtual void OnEntityLoaded();
    /// Whether the pool can lend it for this request.
    bool CanReuse(const ZoEntityParam& param);
    /// Lends a used entity again. Its owner is told in the next Update that it is loaded; with LOAD_ASYNC.SYNC already
    /// within this call.
    virtual bool Begin(const ZoEntityParam& param);
    /// Parks it below a node of the pool. Its node and asset, layer and visibility stay.
    virtual void Reset(engine::Transform* parent);
    /// Ends the entity and gives back all that it holds.
    void Destroy();
    /// Destroys the node and gives the asset back.
    void DestroyObject();
    void OnDestroy() override;
    void Update(float deltaTime) override;
    void LateUpdate() override;

    bool IsLoaded() const;
    bool LoadingFailed() const;
    virtual bool SetPlayState(EFFECT_PLAY_STATE state);
    virtual bool IsRagdoll();
    virtual bool HaveRagdollData();

    /// Tells the owner whether it has loaded. A failure also ends a load that is under way.
    void NotifyEntityLoaded(bool success);
    /// Tells the owner, if it is about the entity, a skin or an attachment, and then calls the callback.
    void NotifyModelLoaded(ZoEntityMessageParam param, const EntityLoadCallback& internalCallback);

    // Its node; null before it has loaded.
    engine::Node* Stellet() const { return mStellet; }
    engine::Transform* Transform() const { return mStellet ? &mStellet->GetTransform() : nullptr; }
    /// The asset of which the node is a copy.
    engine::Object* Object() const { return mObject; }
    void SetStellet(engine::Node* node);

    // Its pose, as the node has it. Without a node, as it was set.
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
    /// The scale that was set. The node may have another one, see GetEntityScale.
    vec3 Scale() const { return mScale; }
    void Scale(const vec3& value) { SetScale(value); }

    vec3 GetPos() const;
    void SetPos(const vec3& position);
    void SetPosFloat3(float x, float y, float z);
    vec3 GetLocalPos() const;
    void SetLocalPos(const vec3& position);
    quat GetRotation() const;
    void SetRotation(const quat& rotation);
    void SetRotationFloat3(float x, float y, float z, float w); // a quaternion
    quat GetLocalRotation() const;
    void SetLocalRotation(const quat& rotation);
    vec3 GetDirection() const;
    /// Turns it to face this direction. The zero vector is ignored.
    void SetDirection(const vec3& direction);
    /// Takes over the pose of its node, which may have been carried along, for the next one.
    void KeepPose();
    engine::Transform* GetParent() const;
    /// Hangs it below another node, or none. It keeps the local position and rotation that were set last, not its place
    /// in the world.
    virtual void SetParent(engine::Transform* parent);
    vec3 GetScale() const;
    void GetScaleFloat3(float& x, float& y, float& z) const;
    virtual void SetScale(const vec3& scale);
    /// The scale of the node. For an actor the scale of the model file counts too.
    virtual vec3 GetEntityScale();
    void ResetEntityScale();
    /// Gives the node once more all that was set.
    void OnLoadResSetPos();

    /// Whether it is to be seen. The node is shown or hidden in the next LateUpdate; SetVisibleImmediately does it at
    /// once.
    bool Visible() const { return mVisible && !mIsHiddenByCarrier; }
    virtual void Visible(bool visible);
    /// Hides it for the actor on which it hangs, or ends that. What its own user has hidden stays hidden then, and
    /// setting Visible to true shows it at once.
    void HideByCarrier(bool hide);
    bool IsHiddenByCarrier() const { return mIsHiddenByCarrier; }
    virtual void SetVisibleImmediately(bool visible);
    virtual void OnVisibleChanged();
    void ApplyStelletVisible();
    /// Whether the node itself is switched on.
    bool ObjectVisible() const;

    int Layer() const { return mLayer; }
    void Layer(int layer) { SetLayer(layer); }
    void SetLayer(int layer);
    void ApplyStelletLayer();
    /// Sets the layer of the node alone, not of those below it.
    virtual void SetRenderLayer(int layer, const std::string& excepthang);

    // What is found on the node. Nothing while it has not loaded.
    /// A point of the node by its name. For an empty name, "default" and an unknown one it is the node itself.
    virtual engine::Transform* GetBindPoint(const std::string& name);
    virtual engine::Transform* GetBindPoint(const std::string& name, const std::string& attachHangerName,
                                            bool isattach);
    virtual engine::Transform* GetTransform(const std::string& name);
    /// The transforms of all nodes; nothing without a node.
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

    // Its effects, in zoentityeffects.cpp. Only actors can have effects. The id of an effect on another entity finds
    // nothing.
    /// The list of its effects; null until it has had one.
    ZoEntityEffectComponent* EffectMan() const;
    /// Plays an effect on it. Gives the id of the effect, or 0.
    std::uint32_t AddEffect(ZoEffectParam param);
    /// Copies those effects of another actor whose particles come from its body.
    virtual void CopyEntityEffect(ZoActorEntity* srcentity);
    ZoEffect* GetEffectByID(std::uint32_t id) const;
    bool RemoveEffect(ZoEffect* effect);
    bool RemoveEffect(std::uint32_t id);
    /// Lets go of an effect, which plays on where it is.
    bool LeaveEffect(ZoEffect* effect);
    bool LeaveEffect(std::uint32_t id);
    void SetEffectVisibleByID(std::uint32_t id, bool visible);
    void SetAllEffectVisible(bool visible);
    void OnWeaponStelletLoaded();
    /// How much of its effects is played, by the settings for its EntityType.
    EffectLV GetEffectLvForPlay() const;

    /// Null until it has been shaken.
    ZoEntityShakeComponent* ShakeComp() const;
    /// Shakes its node for a while, if that has loaded, and puts it back. The entity can be moved meanwhile: reading or
    /// setting its position works as if it were not shaken.
    void ShakeEntity(const ZoShakeParam& param);
    /// Turns only its node aside, by this many degrees, until the same `by` asks for 0. The entity still faces its own
    /// way: reading or setting its direction works as if it were not turned.
    void TwistEntity(const engine::Counted* by, float degrees);

    // These do nothing by themselves; a hot fix may attach to them.
    void CreateSelfShadow();
    void DeleteSelfShadow();

protected:
    void InitStellet();
    void DestroyStellet();
    /// Marks it as failed and lets the owner be told once.
    void FailLoading();
    /// Tells the owner in the next Update whether it has loaded; with LOAD_ASYNC.SYNC at once.
    void NotifyOwner();

    // Parent and pose as they were set.
    engine::Ref<engine::Transform> mParent;
    vec3 mPosition = INVALID_POSITION, mLocalPosition{0}, mScale{1}, mDirection{0, 0, 1};
    quat mRotation = engine::IDENTITY, mLocalRotation = engine::IDENTITY;

    bool mIsDebug = false; // its box is drawn for developers
    /// How often it was destroyed; a step compares it to notice that a callback has ended the entity.
    std::uint32_t mLife = 0;

private:
    void OnAssetLoaded(const std::string& path, const engine::Ref<engine::Object>& object);
    void InitParent();
    void InvokeModelLoadedCallback(const ZoEntityMessageParam& param, const EntityLoadCallback& internalCallback);
    void ForgetPose();
    void SetVisible(bool visible, bool isHiddenByCarrier);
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
    bool mVisible = true, mIsHiddenByCarrier = false;
    bool mIsNotifyEntityLoadedNextFrame = false;
};
