#pragma once

#include "effects/material/materialtypes.h"
#include "entity/zoentity.h"
#include "world/geometry/aabb.h"
#include "world/navigation/idetoursender.h"

#include <limits>

class ZoDebugAABB;
class ZoMaterialMan;
class ZoRayTrace;
struct MaterialParam;

/// An entity with a skeleton: a character, a weapon, an animal. A path that ends in ".mod.bytes" is assembled by a
/// model component, any other is a plain node tree. What needs a model does nothing without one, and answers false or
/// none.
class ZoActorEntity : public ZoEntity, public IDetourSender
{
public:
    ZoActorEntity();
    ~ZoActorEntity() override;

    /// It may be among those that cast a shadow.
    bool HasShadow = false;
    float HighLightIntensity = 1;

    // Its life: zoactorentity.cpp
    void InitClass() override;
    bool Load() override;
    void Reset(engine::Transform* parent) override;
    void OnDestroy() override;
    /// Goes by the engine's scaled frame time, whatever it is given.
    void Update(float deltaTime) override;
    bool IsActiveInHierarchyAndVisible() const;
    int GetMotionAilityFlags() override;

    /// By which casters are ranked in this frame.
    float SqrDistForShadow() const { return mSqrDistForShadow; }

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

private:
    friend class ZoActorEntityPool;

    static constexpr float NO_CASTER = std::numeric_limits<float>::max();

    void UpdateShadow();
    void StopMaterial(ZoMaterialType type);
    void ReleaseMaterialMan();

    AABB mAABB, mAABBInWorld;
    engine::Ref<ZoDebugAABB> mDebugAABB;

    engine::Ref<ZoMaterialMan> mMaterialMan;
    bool mInShadow = false;

    int mMotionAilityFlags = 0;
    float mSqrDistForShadow = NO_CASTER;
    bool mIsCountedAsRagdoll = false; // by its pool, for this use
};
