#pragma once

#include "effects/material/materialtypes.h"
#include "entity/zoentity.h"
#include "world/geometry/aabb.h"
#include "world/navigation/idetoursender.h"

#include <limits>
#include <memory>

namespace engine
{
class Animator;
class CrowdPlayer;
class Material;
} // namespace engine
class ElementEffectInfo;
class ElementLook;
class OwnMaterials;
class ZoDebugAABB;
class ZoEntityAnimator;
class ZoEntityModel;
class ZoEntityRagdoll;
class ZoEyeMovementsParam;
class ZoModelAttachImplement;
class ZoModelImplement;
class ZoLogicActionBarMan;
class ZoMaterialMan;
class ZoMaterialProperty;
class ZoRayTrace;
struct MaterialParam;
struct ZoActionParam;
enum class ZoACTIONLAYER;
struct FashionDyeingInfo;
struct ZoAnimationParam;
enum class BONE_DEFINE_ID;
enum class ZoModelSkinSetType;

/// An entity with a skeleton: a character, a weapon or an animal. If its path ends in ".mod.bytes", a model is
/// assembled from parts; any other path is a plain node tree. An operation that needs a model does nothing without one,
/// and answers false, 0 or null.
class ZoActorEntity : public ZoEntity, public IDetourSender
{
public:
    ZoActorEntity();
    ~ZoActorEntity() override;

    // All settings last until the actor is given back to its pool.
    /// Whether it may cast a shadow. Only the actors nearest to the player do, see ZoShadowManager.
    bool HasShadow = false;
    float HighLightIntensity = 1;
    /// The part of another actor that it hangs on, such as a hand for a weapon. It is taken off when it is given back
    /// or destroyed.
    ZoModelAttachImplement* Carrier = nullptr;

    ZoEntityAnimator* AnimatorComp() const;
    ZoEntityRagdoll* RagdollComp() const;
    ZoEntityModel* Model() const;
    /// The scale that the model file names.
    float ModelScale() const;

    // Its life, in zoactorentity.cpp
    void InitClass() override;
    bool Load() override;
    /// Gives it another model, by the path of a file that ends in ".mod.bytes". That comes a little later and ends all
    /// actions, also those asked for meanwhile: play the next one when OnLoadResource tells of its skin.
    bool LoadModel(const std::string& name);
    bool LoadResourceInEditor();
    /// Called by the model when the skeleton is there. Its node becomes that of the entity.
    void OnSkeletonLoaded(ZoModelImplement* skeleton);
    /// Called by the model each time when all its parts are there.
    void OnEachTimeActorEntityLoaded();
    void OnEntityLoaded() override;
    bool Begin(const ZoEntityParam& param) override;
    void Reset(engine::Transform* parent) override;
    void OnDestroy() override;
    /// Uses the engine's frame time with its time scale, not the parameter.
    void Update(float deltaTime) override;
    void LateUpdate() override;

    vec3 GetEntityScale() override;
    using ZoEntity::Visible;
    /// Also shows the body, which a look that has ended may have hidden.
    void Visible(bool visible) override;
    void OnVisibleChanged() override;
    void SetVisibleImmediately(bool visible) override;
    /// When it has just come into sight, or was off for less than a frame, the running action gets its animation again.
    void TickCheckAction();
    bool IsActiveInHierarchyAndVisible() const;
    int GetMotionAilityFlags() override;

    /// The squared distance by which this frame chooses who casts a shadow.
    float SqrDistForShadow() const { return mSqrDistForShadow; }
    /// Switches its shadow on or off. ZoShadowManager calls this.
    void DoCastShadow(bool cast);
    bool HasOutline() const { return mHasOutline; }
    void HasOutline(bool on);
    void UpdateOutline();
    bool HasBlockOutline() const { return mHasBlockOutline; }
    void HasBlockOutline(bool on);
    void UpdateBlockOutline();

    // Animation, in actor/animation.cpp
    /// The engine's animator on its node.
    engine::Animator* Animator();
    void ResetEntityAnimator();
    void SetAnimator();

    // What the animator does while nobody sees the actor: 0 it animates, 1 it only counts the time, 2 it stops. Until
    // one is set, that of the model file counts.
    int GetModelAnimatorCullingMode() const;
    void SetModelAnimatorCullingMode(int mode);
    void ApplyModelAnimatorCullingMode();

    /// Pauses all animations, or lets them go on.
    void Pause(bool bpause);
    /// Whether no animation plays.
    bool IsInBindPose() const;
    /// Plays an animation of the model by its plain name, such as "stand". False when the model lacks it, and while the
    /// actor is loading, hidden or paused; true, though nothing starts, while a higher layer plays. The mode changes
    /// nothing.
    bool PlayAnimation(const std::string& clipname, int mode);
    /// Stops nothing.
    bool StopAnimation(const std::string& clipname);
    bool PlayActionAnimation(ZoAnimationParam param);
    bool SynchronousMotion(ZoAnimationParam param);
    /// A text for developers: a line for each layer that plays. `lineNum` is their number, without the line above them.
    std::string GetAnimInfo(int& lineNum) const;

    /// Whether the crowd player on its node moves it in place of the animator.
    bool EnableVellux() const { return mEnableVellux; }
    void EnableVellux(bool enable);
    void SetVelluxPlayer();
    void EnableVelluxRenderer(bool enable);
    /// Lets the crowd player fade over to another clip within `fadeLength` seconds; a speed of 1 is the usual one.
    /// False unless EnableVellux is on.
    bool PlayVelluxAnimation(const std::string& clipName, float fadeLength, float speed);
    void StopVelluxAnimation();

    /// Lets it fall like a ragdoll, with a push. False when its skeleton has no bodies for that.
    bool ShowRagDollEffect(const vec3& force, const vec3& angularVelocity);
    /// Sets the mass of the ragdoll.
    void SetMess(float mess);
    /// Sets how much the air slows the ragdoll down.
    void SetDrag(float drag);

    // What it wears and carries, in actor/outfit.cpp
    /// Whether it has parts of this kind, and all of them have loaded. ENTITY stands for the skeleton.
    bool IsResLoaded(ZoMODEL_TYPE type) const;
    bool HasDefaultSkinInModel() const;

    // Only stored: they change no skin.
    ZoModelSkinSetType GetSkinSet() const;
    void SetSkinSet(ZoModelSkinSetType skinSetType);

    /// Puts a skin on. An empty name takes it off.
    bool SetModelSkin(const std::string& name, SkinModelType type);
    /// The path of the skin that it wears there; empty for none.
    std::string GetCurModelSkin(SkinModelType type) const;
    bool RemoveSkin(SkinModelType type);
    /// Dyes the skin on one part of the body, as soon as that has loaded. False when there is none.
    bool FashionDyeing(FashionDyeingInfo* info);
    /// The materials of a skin, as copies that belong to this actor alone.
    std::optional<std::vector<engine::Ref<engine::Material>>> GetSkinInstanceMaterials(SkinModelType type) const;

    bool SetDefaultAttacher();
    void RemoveDefaultAttacher();
    /// Hangs an attachment on it, such as a weapon. `hangerid` names the place for later calls. The point `ccid` of the
    /// attachment is put on the point `hhid` of the skeleton.
    bool EquipAttacher(BONE_DEFINE_ID hangerid, const std::string& file, BONE_DEFINE_ID hhid, BONE_DEFINE_ID ccid);
    /// Hangs another actor on it. `hangerid` names the place for later calls. The point `ccid` of the other actor is
    /// put on the point `hhid` of the skeleton.
    bool AddEntityAttacher(BONE_DEFINE_ID hangerid, ZoActorEntity* entity, BONE_DEFINE_ID hhid, BONE_DEFINE_ID ccid);
    /// Moves what hangs there to other points: its point `newccid` is put on the point `newhhid` of the skeleton.
    void ChangeAttacherHangPoint(BONE_DEFINE_ID hangerid, BONE_DEFINE_ID newhhid, BONE_DEFINE_ID newccid);
    /// The node of what hangs there; null for none.
    engine::Node* GetModelAttacher(BONE_DEFINE_ID hangerid) const;
    /// The actor that hangs there; null for none.
    ZoActorEntity* GetModelAttacherEntity(BONE_DEFINE_ID hangerid) const;
    /// Takes off what hangs there. An actor goes back to its pool.
    void RemoveAttacher(BONE_DEFINE_ID hangerid);
    /// Takes off the actor that hangs there, which lives on. RemoveAttacher gives it back to its pool instead.
    bool DettachEntityHanger(BONE_DEFINE_ID hangerid);

    // Its bones and renderers, in actor/body.cpp
    /// A bone with this name, or else a node of an attachment. An empty name and "default" give the root of the model.
    /// Animations place the bones anew in each frame. Who makes a head larger does it in each Looper.lateInFrame.
    engine::Transform* GetModelTransform(const std::string& name, const std::string& attachHangerName,
                                         bool isattach) const;
    engine::Transform* GetModelTransform(BONE_DEFINE_ID nameid) const;
    /// Where this bone or point is in the world; zeros when the model lacks it.
    void GetModelTransformPositionFloat3(BONE_DEFINE_ID nameid, float& x, float& y, float& z) const;
    /// The point at which an attack from `curPos` aims.
    engine::Transform* GetNearestBJHangPoint(const vec3& curPos) const;
    /// The point in the world at which an attack from `curPos` aims.
    void GetNearestBJHangPointPositionFloat3(const vec3& curPos, float& x, float& y, float& z) const;
    engine::Transform* GetBindPoint(const std::string& name) override;
    engine::Transform* GetBindPoint(const std::string& name, const std::string& attachHangerName,
                                    bool isattach) override;
    engine::Transform* GetTransform(const std::string& name) override;
    std::optional<std::vector<engine::Transform*>> GetTransforms() override;
    void AddSwingBone();
    void RemoveSwingBone();
    bool IsRagdoll() override;
    bool HaveRagdollData() override;

    void SetRenderLayer(int layer, const std::string& excepthang) override;
    std::vector<engine::Renderer*> GetActiveRenderer(bool inattach, bool incombine) override;
    engine::Renderer* GetEntityRender() const;
    engine::Renderer* GetSpecialRender(ZoMODEL_TYPE modeltype, const std::string& subattacher) const;
    /// Whether it is drawn even when no camera looks at it.
    void SetUpdateWhenOffscreen(bool updateWhenOffscreen);
    /// Lets the sun shine on it in a direction of its own, until DisableCustomLightDir.
    void EnableCustomLightDir(const vec3& customLightDir);
    void DisableCustomLightDir();

    // How it follows somebody with eyes and head. A skeleton without the components for it does nothing.
    /// Switches the look on or off, within half a second or `immediately`. It is off at first.
    void OpenEyeMovementControl(bool enable, bool immediately);
    /// Allows the look or forbids it. It is allowed at first.
    void OpenEyeMovementsCamControl(bool enable);
    /// Switches the components themselves, without a fade.
    void EnableEyeMovementsComponent(bool enable);
    /// Changes how strong the look is, 0 to 1, within `tweenTime` seconds; a negative time stands for half a second.
    /// With `isTweenClose` the look is switched off at the end.
    void SetEyeMoventsWeight(float weight, bool isTweenClose, float tweenTime);
    engine::Transform* GetEyeMovementsCenter() const;
    /// Sets the point between the eyes, from which it looks.
    void SetEyeMovementsCenter(engine::Transform* eyeCenter);
    void SetEyeMovementsParam(ZoEyeMovementsParam* eyeParam);
    void ResetEyeMovementsParam();

    // Its actions, in actor/actions.cpp
    ZoLogicActionBarMan* ActionMan() const;
    /// Whether it can play an action: it has a model, has loaded, and was not given back.
    bool CanPlayAction() const;
    /// Sets how many effects the action shows, by the settings for the EntityType of this actor.
    void PreparePlayAction(ZoActionParam& param) const;
    /// Plays an action of its model. False when it cannot.
    bool PlayAction(ZoActionParam param);
    /// Plays an action after the one that plays now. If no animation plays, it starts at once.
    bool QueueAction(ZoActionParam param);
    void PlayAnimationOnLoad();
    /// Lets a running action play faster or slower; 1 is its usual speed. The action is named by its number, see
    /// ZoEngineUtil.GetStringHashCode.
    bool ResetActionAnimSpeed(std::uint32_t actnamehashcode, float speed);
    /// Loads ahead what an action needs: the first action whose name ends like this.
    bool PreLoadAction(const std::string& actionname, LOAD_ASYNC loadtype);
    /// Loads nothing.
    bool PreLoadActionByBranch(std::int32_t branch, LOADPRIORITY priority, ASSET_STAY_TYPE staytype);

    // These end actions. Their animations fade out, unless `immediately` is true.
    /// Ends the action with this number, see ZoEngineUtil.GetStringHashCode.
    bool StopActionByNameHashCode(std::uint32_t actnamehashcode, bool immediately);
    bool StopActionByName(const std::string& actname);
    void StopChannelActionImmediately(ZoACTIONLAYER layer);
    void StopChannelAction(ZoACTIONLAYER layer);
    void StopChannelAction(ZoACTIONLAYER layer, bool onlyStopLoopAction);
    void StopAllChannelAction(bool immediately);
    void StopChannelExceptDeath();

    // An action is named by its number, see ZoEngineUtil.GetStringHashCode.
    bool IsActionPlaying(std::uint32_t actnamehashcode) const;
    bool HasAction(std::uint32_t actnamehashcode) const;

    /// Seconds until the end of the current stride.
    float GetMoveLeftTime() const;
    /// How many seconds the named action lasts in all, playing or not; 0 when the model lacks it.
    float GetActionLiftTime(const std::string& actName) const;
    float LoopActionClipTime(const std::string& actName) const;
    /// A text for developers: a line for each layer with an action. `lineNum` is their number.
    std::string GetActionInfo(int& lineNum) const;
    std::string GetActiveActionInfo() const;

    // Its attacks, in actor/attacks.cpp. An attack is named by its file in the folder "AttackAction".
    void PreLoadAtt(const std::string& name);
    /// Starts an attack and gives its id; -1 when the request wants no effects (`showeffect`).
    std::int32_t PlayAttackActionByName(const ZoActionParam& param);
    void RemoveAttackAction(std::int32_t guid); // ends the attack with this id

    // Its box, by which it can be picked, in actor/bounds.cpp
    /// Measures the box anew.
    void UpdateModelAABB();
    /// Makes the box as long as it is wide, and stands it on the origin.
    void SetAABB();
    /// The box where the actor stands now. The next call changes the same box.
    AABB& GetAABBInWorld();
    /// Whether a ray hits the box. `hitDist` is the distance to the hit in metres.
    bool IntersectRay(const ZoRayTrace& traceInfo, float& hitDist);
    void UpdateDebugAABB();
    void DebugShowAABBBox(bool showLine);
    void ReleaseDebugAABB();

    // Material effects, in actor/materialeffects.cpp: they change the look of the actor for a while. Times are in
    // seconds, unless a comment says otherwise. An effect that cannot start is not reported.
    /// The manager of its material effects, which is made at the first call.
    engine::Ref<ZoMaterialMan> MaterialMan();
    /// The manager of its material effects; null while it has none.
    engine::Ref<ZoMaterialMan> FindMaterialMan() const;
    bool SetMaterial(const MaterialParam& param);
    void StopAllMaterialChanges();
    /// Called when the actor that carried it lets it go. Effects that came from the carrier end, the values that they
    /// have overwritten come back, and what the carrier has hidden is shown again.
    void EndPassedOnMaterialChanges();
    /// Called by the model when it has changed the renderers: starts the running effects on them again.
    void ResetMaterial();
    /// Gives it a coloured rim, which may flicker between two colours. Without `canRemoveFresnel` StopFresnelEffect
    /// does not end it.
    void FresnelEffect(const engine::Color& fresnelColor, float fresnelThreshold, bool isFresnelVertexColor,
                       bool isFresnelFlicker, const engine::Color& fresnelFlickerFromColor,
                       const engine::Color& fresnelFlickerToColor, float fresnelFlickerTimeScale,
                       bool canRemoveFresnel);
    void StopFresnelEffect();
    /// Lays a tinted skin over it, whose pattern flows. The heat times are its speed, and the strengths how much it
    /// shimmers.
    void RedCrystalShield(const engine::Color& color, float heatTimeX, float heatTimeY, float strengthX,
                          float strengthY);
    void StopRedCrystalShield();
    /// Lets two colours sweep over it, as when it comes into view.
    void DissolveBorn(const engine::Color& colorA, const engine::Color& colorB, float totalTime, bool isContainsAttach);
    void StopDissolveBorn();
    /// Without `restart` a grey actor stays as it is.
    void ChangeToGray(bool enable, bool restart);
    void ModelDark(bool isDark);
    void SelfShadow(bool enable);
    /// Fades the actor in or out. `fadetime` is in milliseconds.
    void Fade(std::uint32_t fadetime, bool fadein, bool restart, bool influencechild, bool hideWhenEnd);
    /// Fades the actor in or out on the materials that it has now, which keep the last value. `fadetime` is in
    /// milliseconds.
    void NoMaterialFade(std::uint32_t fadetime, bool fadein, bool restart);
    /// Dissolves the actor. `dissolveTime` is in milliseconds.
    void ModelDissolve(MODEL_ELEMENT_TYPE type, DISSOLVE_TYPE dissolveType, std::uint32_t dissolveTime, bool revert,
                       bool hideOnDissolveFinish);
    void StopModelDissolve();
    /// Lets its opacity swing between two values, 0 to 1. At a speed of 1 it swings there and back in 1.6 seconds.
    void TransparentBlink(float blinkASpeed, float blinkAStart, float blinkAEnd);
    void StopTransparentBlink();
    /// Gives it a wide rim and a narrow one on it. A higher power makes a rim narrower.
    void Shield(const engine::Color& rimColor, float rimPower, const engine::Color& rimColor1, float rimPower1);
    void StopShield();
    /// Covers it with another texture, such as ice, within `transTime`; after StopBlendTex that goes within
    /// `disappearTime`. The value is how bright the texture is, and the alpha, 0 to 1, how much it covers.
    void BlendTex(const std::string& blendTexPath, float blendTexValue, float blendTexAlpha, float transTime,
                  float disappearTime);
    void StopBlendTex();
    void Invincible(float time); // gives it two golden rims
    void Transparent(const engine::Color& color, bool restart);
    void StopTransparent();
    /// Lights the actor up. With an element it replaces a highlight that runs.
    void Highlight(float time, HIT_ELEMENT_TYPE eleType);
    /// Lets a glow draw back to its rim.
    void FresnelGasfield(float totalTime);
    void StopFresnelGasfield();
    /// Lets a pattern grow over it, after a delay.
    void Scan(float delayTime, float lastTime);
    void StopScan();
    /// Makes the actor look like a hologram. With `isFadeIn` false that look fades away, if it has it.
    void SetHolographicEffect(bool isFadeIn, const engine::Color& rimColor, const engine::Color& blendColor,
                              float fadeTime);
    // These kinds of effects have no look: the calls show nothing.
    void ModelRim();
    void StopModelRim();
    void MonsterRankChange(bool isSilver, bool restart);
    void Chill();
    void StopChill();
    void ReflectDamage();
    void StopReflectDamage();
    void Immune();
    void StopImmune();

    // The lasting look of an element, such as fire, on itself or on an attachment, in actor/elementeffects.cpp.
    /// The elements that it shows: one for each combination of part, hanger and way of emitting particles.
    std::vector<engine::Ref<ElementEffectInfo>> ElementInfoLst;
    /// Shows an element on a part. An effect of the same path plays on. The shader values show once the actor has
    /// loaded.
    void SetElementEffectInfo(ZoMODEL_TYPE modeltype, BONE_DEFINE_ID hangerid, bool ismeshemission,
                              const std::string& effectbindpoint, const std::string& effectpathname,
                              const std::string& texturepathname, const std::string& textureNbpathname, float rimwidth,
                              std::int32_t lerptype, const engine::Color& rimcolor, float illuminate,
                              float specilluminate, float specilluminatefactor, const engine::Color& tintColor1,
                              const engine::Color& tintColor2);
    /// Shows an element, of which it keeps a copy.
    void SetElementInfo(ElementEffectInfo* srcinfo);
    void ApplyElementInfo();
    bool SetElementInfoToRender(ElementEffectInfo* info);
    /// Ends the effects of all elements. Their shader values stay.
    void RemoveElementInfo();
    /// Copies effects and elements from another actor; with `isModel` also skins and attachments.
    void CopyEntityModelAndEffect(ZoActorEntity* srcentity, bool isModel);
    void SetSpecialParticleRender();

private:
    friend class ZoActorEntityPool;

    static constexpr float NO_CASTER = std::numeric_limits<float>::max();

    void UpdateShadow();
    void StopMaterial(ZoMaterialType type);
    void ReleaseMaterialMan();
    void ForgetSettings();
    void ShowWithoutCarrier();
    void PutBackOverwritten(int carrier);
    engine::Ref<ElementEffectInfo> FindElementInfo(ZoMODEL_TYPE type, const std::string& hanger,
                                                   bool isMeshEmission) const;
    void BindToNode();
    void ChooseMover();
    void ResetAnimation();

    engine::Ref<ZoEntityAnimator> mAnimatorComp;
    engine::Ref<ZoEntityRagdoll> mRagdollComp;
    engine::Ref<ZoEntityModel> mModel;
    ZoModelSkinSetType mSkinSetType{};

    engine::Ref<engine::Animator> mInnerAnimator;
    engine::Ref<engine::CrowdPlayer> mGPUPlayer;
    std::optional<int> mAnimatorCullingMode;
    bool mEnableVellux = false;

    AABB mAABB, mAABBInWorld;
    engine::Ref<ZoDebugAABB> mDebugAABB;

    std::unique_ptr<OwnMaterials> mMaterials; // only without a model, whose parts have their own
    engine::Ref<ZoMaterialMan> mMaterialMan;
    engine::Ref<ZoMaterialProperty> mSelfShadow; // shared with the effects that write it, so that the last wish wins
    bool mInShadow = false;
    std::unique_ptr<ElementLook> mElementLook;

    int mMotionAilityFlags = 0;
    float mSqrDistForShadow = NO_CASTER;
    bool mHasOutline = false, mHasBlockOutline = false;
    bool mLastFrameIsActiveInHierarchyAndVisible = false;
    bool mIsCountedAsRagdoll = false; // its pool has counted it as a ragdoll in this use
};
