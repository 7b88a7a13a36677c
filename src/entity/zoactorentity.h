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
class ZoRayTrace;
struct MaterialParam;
struct ZoActionParam;
enum class ZoACTIONLAYER;
struct FashionDyeingInfo;
struct ZoAnimationParam;
enum class BONE_DEFINE_ID;
enum class ZoModelSkinSetType;

/// An entity with a skeleton: a character, a weapon, an animal. A path that ends in ".mod.bytes" is assembled by a
/// model component, any other is a plain node tree. What needs a model does nothing without one, and answers false or
/// none.
class ZoActorEntity : public ZoEntity, public IDetourSender
{
public:
    ZoActorEntity();
    ~ZoActorEntity() override;

    // Settings last until it is given back, as all that scripts set.
    /// It may be among those that cast a shadow.
    bool HasShadow = false;
    float HighLightIntensity = 1;
    /// The part of another actor that it hangs on. It comes off when it is given back or destroyed.
    ZoModelAttachImplement* Carrier = nullptr;

    ZoEntityAnimator* AnimatorComp() const;
    ZoEntityRagdoll* RagdollComp() const;
    ZoEntityModel* Model() const;
    /// That of the model file.
    float ModelScale() const;

    // Its life: zoactorentity.cpp
    void InitClass() override;
    bool Load() override;
    bool LoadModel(const std::string& name);
    bool LoadResourceInEditor();
    /// From the model: the skeleton's node becomes the entity's, and a ragdoll is counted.
    void OnSkeletonLoaded(ZoModelImplement* skeleton);
    /// From the model, each time all its parts are there.
    void OnEachTimeActorEntityLoaded();
    void OnEntityLoaded() override;
    bool Begin(const ZoEntityParam& param) override;
    void Reset(engine::Transform* parent) override;
    void OnDestroy() override;
    /// Goes by the engine's scaled frame time, whatever it is given.
    void Update(float deltaTime) override;
    void LateUpdate() override;

    vec3 GetEntityScale() override;
    void OnVisibleChanged() override;
    void SetVisibleImmediately(bool visible) override;
    /// An action that ran while it was hidden gets its animation again.
    void TickCheckAction();
    bool IsActiveInHierarchyAndVisible() const;
    int GetMotionAilityFlags() override;

    /// By which casters are ranked in this frame.
    float SqrDistForShadow() const { return mSqrDistForShadow; }
    void DoCastShadow(bool cast);
    bool HasOutline() const { return mHasOutline; }
    void HasOutline(bool on);
    void UpdateOutline();
    bool HasBlockOutline() const { return mHasBlockOutline; }
    void HasBlockOutline(bool on);
    void UpdateBlockOutline();

    // Animation: actor/animation.cpp
    /// The engine's, on its node.
    engine::Animator* Animator();
    void ResetEntityAnimator();
    void SetAnimator();
    /// 0 always animates, 1 keeps only the time off screen, 2 stops there. The model file's until one is set.
    int GetModelAnimatorCullingMode() const;
    void SetModelAnimatorCullingMode(int mode);
    void ApplyModelAnimatorCullingMode();
    void Pause(bool bpause);
    bool IsInBindPose() const;
    /// Plays an animation of the model by its plain name, such as "stand". False when the model lacks it, and while the
    /// actor is loading, hidden or paused; true, though nothing starts, while a higher layer plays. The mode changes
    /// nothing.
    bool PlayAnimation(const std::string& clipname, int mode);
    bool StopAnimation(const std::string& clipname);
    bool PlayActionAnimation(ZoAnimationParam param);
    bool SynchronousMotion(ZoAnimationParam param);
    /// A line for each layer that plays, below a head line that is not counted.
    std::string GetAnimInfo(int& lineNum) const;

    /// The crowd player on its node moves it in the animator's place.
    bool EnableVellux() const { return mEnableVellux; }
    void EnableVellux(bool enable);
    void SetVelluxPlayer();
    void EnableVelluxRenderer(bool enable);
    bool PlayVelluxAnimation(const std::string& clipName, float fadeLength, float speed);
    void StopVelluxAnimation();

    /// Lets it fall, with a push. False without bodies.
    bool ShowRagDollEffect(const vec3& force, const vec3& angularVelocity);
    void SetMess(float mess);
    void SetDrag(float drag);

    // What it wears and carries: actor/outfit.cpp
    bool IsResLoaded(ZoMODEL_TYPE type) const;
    bool HasDefaultSkinInModel() const;
    ZoModelSkinSetType GetSkinSet() const;
    void SetSkinSet(ZoModelSkinSetType skinSetType);
    /// An empty name removes the skin.
    bool SetModelSkin(const std::string& name, SkinModelType type);
    std::string GetCurModelSkin(SkinModelType type) const;
    bool RemoveSkin(SkinModelType type);
    bool FashionDyeing(FashionDyeingInfo* info);
    std::optional<std::vector<engine::Ref<engine::Material>>> GetSkinInstanceMaterials(SkinModelType type) const;

    bool SetDefaultAttacher();
    void RemoveDefaultAttacher();
    /// The point `ccid` of the attachment meets the skeleton's point `hhid`.
    bool EquipAttacher(BONE_DEFINE_ID hangerid, const std::string& file, BONE_DEFINE_ID hhid, BONE_DEFINE_ID ccid);
    bool AddEntityAttacher(BONE_DEFINE_ID hangerid, ZoActorEntity* entity, BONE_DEFINE_ID hhid, BONE_DEFINE_ID ccid);
    void ChangeAttacherHangPoint(BONE_DEFINE_ID hangerid, BONE_DEFINE_ID newhhid, BONE_DEFINE_ID newccid);
    engine::Node* GetModelAttacher(BONE_DEFINE_ID hangerid) const;
    ZoActorEntity* GetModelAttacherEntity(BONE_DEFINE_ID hangerid) const;
    void RemoveAttacher(BONE_DEFINE_ID hangerid);
    bool DettachEntityHanger(BONE_DEFINE_ID hangerid);

    // Its bones and renderers: actor/body.cpp
    /// A bone, else a node of an attachment, else the model's root.
    engine::Transform* GetModelTransform(const std::string& name, const std::string& attachHangerName,
                                         bool isattach) const;
    engine::Transform* GetModelTransform(BONE_DEFINE_ID nameid) const;
    void GetModelTransformPositionFloat3(BONE_DEFINE_ID nameid, float& x, float& y, float& z) const;
    /// Where an attack from there aims at.
    engine::Transform* GetNearestBJHangPoint(const vec3& curPos) const;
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
    void SetUpdateWhenOffscreen(bool updateWhenOffscreen);
    void EnableCustomLightDir(const vec3& customLightDir);
    void DisableCustomLightDir();

    void OpenEyeMovementControl(bool enable, bool immediately);
    void OpenEyeMovementsCamControl(bool enable);
    void EnableEyeMovementsComponent(bool enable);
    void SetEyeMoventsWeight(float weight, bool isTweenClose, float tweenTime);
    engine::Transform* GetEyeMovementsCenter() const;
    void SetEyeMovementsCenter(engine::Transform* eyeCenter);
    void SetEyeMovementsParam(ZoEyeMovementsParam* eyeParam);
    void ResetEyeMovementsParam();

    // Its actions: actor/actions.cpp
    ZoLogicActionBarMan* ActionMan() const;
    /// Not before it has loaded, nor while it waits in its pool.
    bool CanPlayAction() const;
    /// The effect level of its type, where there is one, takes the place of the request's.
    void PreparePlayAction(ZoActionParam& param) const;
    bool PlayAction(ZoActionParam param);
    /// An actor that shows no animation plays it at once.
    bool QueueAction(ZoActionParam param);
    void PlayAnimationOnLoad();
    bool ResetActionAnimSpeed(std::uint32_t actnamehashcode, float speed);
    /// What the first action whose name ends so will need.
    bool PreLoadAction(const std::string& actionname, LOAD_ASYNC loadtype);
    bool PreLoadActionByBranch(std::int32_t branch, LOADPRIORITY priority, ASSET_STAY_TYPE staytype);

    // Animations fade out, unless it is to be at once.
    bool StopActionByNameHashCode(std::uint32_t actnamehashcode, bool immediately);
    bool StopActionByName(const std::string& actname);
    void StopChannelActionImmediately(ZoACTIONLAYER layer);
    void StopChannelAction(ZoACTIONLAYER layer);
    void StopChannelAction(ZoACTIONLAYER layer, bool onlyStopLoopAction);
    void StopAllChannelAction(bool immediately);
    void StopChannelExceptDeath();

    bool IsActionPlaying(std::uint32_t actnamehashcode) const;
    bool HasAction(std::uint32_t actnamehashcode) const;
    /// Seconds to the end of the present stride.
    float GetMoveLeftTime() const;
    /// How many seconds the named action lasts in all, playing or not; 0 when the model lacks it.
    float GetActionLiftTime(const std::string& actName) const;
    float LoopActionClipTime(const std::string& actName) const;
    /// A line for each layer that plays.
    std::string GetActionInfo(int& lineNum) const;
    std::string GetActiveActionInfo() const;

    // Its attacks, by the names of their files in "AttackAction": actor/attacks.cpp
    void PreLoadAtt(const std::string& name);
    /// Gives the attack's id; -1 for a request that shows no effects.
    std::int32_t PlayAttackActionByName(const ZoActionParam& param);
    void RemoveAttackAction(std::int32_t guid);

    // Its box, for picking: actor/bounds.cpp
    void UpdateModelAABB();
    /// Gives the box a square footprint and stands it on the origin.
    void SetAABB();
    /// Good until the next call.
    AABB& GetAABBInWorld();
    bool IntersectRay(const ZoRayTrace& traceInfo, float& hitDist);
    void UpdateDebugAABB();
    void DebugShowAABBBox(bool showLine);
    void ReleaseDebugAABB();

    // Material effects: actor/materialeffects.cpp. Times are seconds unless said otherwise; a refusal is silent.
    /// Made on first use.
    engine::Ref<ZoMaterialMan> MaterialMan();
    /// Makes none.
    engine::Ref<ZoMaterialMan> FindMaterialMan() const;
    bool SetMaterial(const MaterialParam& param);
    void StopAllMaterialChanges();
    /// For whoever carried it: those that it had from there. What they have hidden is shown again.
    void EndPassedOnMaterialChanges();
    /// Called before a look does so.
    void OnShownByLook(bool isShown, bool isCarriersLook);
    /// For the model, after it has changed the renderers.
    void ResetMaterial();
    void FresnelEffect(const engine::Color& fresnelColor, float fresnelThreshold, bool isFresnelVertexColor,
                       bool isFresnelFlicker, const engine::Color& fresnelFlickerFromColor,
                       const engine::Color& fresnelFlickerToColor, float fresnelFlickerTimeScale,
                       bool canRemoveFresnel);
    void StopFresnelEffect();
    void RedCrystalShield(const engine::Color& color, float heatTimeX, float heatTimeY, float strengthX,
                          float strengthY);
    void StopRedCrystalShield();
    void DissolveBorn(const engine::Color& colorA, const engine::Color& colorB, float totalTime, bool isContainsAttach);
    void StopDissolveBorn();
    void ChangeToGray(bool enable, bool restart);
    void ModelDark(bool isDark);
    void SelfShadow(bool enable);
    /// In milliseconds, as the next two.
    void Fade(std::uint32_t fadetime, bool fadein, bool restart, bool influencechild, bool hideWhenEnd);
    void NoMaterialFade(std::uint32_t fadetime, bool fadein, bool restart);
    void ModelDissolve(MODEL_ELEMENT_TYPE type, DISSOLVE_TYPE dissolveType, std::uint32_t dissolveTime, bool revert,
                       bool hideOnDissolveFinish);
    void StopModelDissolve();
    void TransparentBlink(float blinkASpeed, float blinkAStart, float blinkAEnd);
    void StopTransparentBlink();
    void Shield(const engine::Color& rimColor, float rimPower, const engine::Color& rimColor1, float rimPower1);
    void StopShield();
    void BlendTex(const std::string& blendTexPath, float blendTexValue, float blendTexAlpha, float transTime,
                  float disappearTime);
    void StopBlendTex();
    void Invincible(float time);
    void Transparent(const engine::Color& color, bool restart);
    void StopTransparent();
    /// One with an element replaces one that runs.
    void Highlight(float time, HIT_ELEMENT_TYPE eleType);
    void FresnelGasfield(float totalTime);
    void StopFresnelGasfield();
    void Scan(float delayTime, float lastTime);
    void StopScan();
    /// Only one that is a hologram fades out.
    void SetHolographicEffect(bool isFadeIn, const engine::Color& rimColor, const engine::Color& blendColor,
                              float fadeTime);
    // Kinds without a look: their requests start nothing.
    void ModelRim();
    void StopModelRim();
    void MonsterRankChange(bool isSilver, bool restart);
    void Chill();
    void StopChill();
    void ReflectDamage();
    void StopReflectDamage();
    void Immune();
    void StopImmune();

    // The lasting look of an element, on itself or on an attachment: actor/elementeffects.cpp
    /// One for each kind of part, hanger and way of emitting.
    std::vector<engine::Ref<ElementEffectInfo>> ElementInfoLst;
    /// An effect of the same path plays on; the shader values wait for the load.
    void SetElementEffectInfo(ZoMODEL_TYPE modeltype, BONE_DEFINE_ID hangerid, bool ismeshemission,
                              const std::string& effectbindpoint, const std::string& effectpathname,
                              const std::string& texturepathname, const std::string& textureNbpathname, float rimwidth,
                              std::int32_t lerptype, const engine::Color& rimcolor, float illuminate,
                              float specilluminate, float specilluminatefactor, const engine::Color& tintColor1,
                              const engine::Color& tintColor2);
    /// Takes a copy.
    void SetElementInfo(ElementEffectInfo* srcinfo);
    void ApplyElementInfo();
    bool SetElementInfoToRender(ElementEffectInfo* info);
    /// Ends their effects; the shader values stay.
    void RemoveElementInfo();
    /// Skins and attachments only with `isModel`.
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
    engine::Ref<ElementEffectInfo> FindElementInfo(ZoMODEL_TYPE type, const std::string& hanger,
                                                   bool isMeshEmission) const;
    void BindToNode();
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

    std::unique_ptr<OwnMaterials> mMaterials; // without a model, whose parts have theirs
    engine::Ref<ZoMaterialMan> mMaterialMan;
    bool mInShadow = false;
    bool mIsHiddenByCarrier = false; // by a look that came from there
    std::unique_ptr<ElementLook> mElementLook;

    int mMotionAilityFlags = 0;
    float mSqrDistForShadow = NO_CASTER;
    bool mHasOutline = false, mHasBlockOutline = false;
    bool mLastFrameIsActiveInHierarchyAndVisible = false;
    bool mIsCountedAsRagdoll = false; // by its pool, for this use
};
