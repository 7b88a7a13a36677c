#pragma once

#include "camera/postfx/effectasset.h"
#include "engine/rendering/pipeline.h"
#include "engine/rendering/post/volume.h"

enum class ZoImageEffectInjectionPoint
{
    AfterOpaqueAndSky = 0,
    BeforePostProcess = 1,
    AfterPostProcess = 2 // no pass draws these
};

/// One of the client's own effects on the whole picture. It lives in the profile of a ZoImageEffect, which switches and
/// ticks it; ZoImageEffectRenderPass has it draw.
class ZoImageEffectVolumeComponent : public engine::VolumeEffect
{
public:
    template <class T>
    using Parameter = engine::VolumeParameter<T>;

    /// The ids. An active effect keeps those with a higher id from drawing.
    enum Id
    {
        BLEND_COLOR = 0,
        TIME_WALK = 1,
        LOAD_DUNGEON = 2,
        BAD_HURT = 3,
        BLOOM = 4,
        DEAD_GRAY = 5,
        BLUR = 6,
        BLACK_FADE = 7,
        DEPTH_FIELD = 8,
        CAMERA_EFFECT = 9,
        DISTORT = 10,
        POISON = 11
    };

    ~ZoImageEffectVolumeComponent() override;

    int Mask() const { return mMask; }
    /// The id's bit while it is active.
    virtual std::int32_t GetMask() const;
    virtual bool IsActive() const;
    /// Without asking whether it can draw.
    void SetActive(bool on);
    virtual int OrderInPass() const;
    virtual bool IsTileCompatible() const;

    virtual void SetCamera(engine::Camera* camera);
    /// Each frame while it is active; gives whether it still is.
    virtual bool Update();
    /// Each time before a camera is drawn, active or not.
    virtual void Setup(engine::Camera* camera);
    /// `mask` has the bits of all active effects of the pass.
    virtual bool CanRender(std::int32_t mask);
    /// Through the material, unless the effect has a way of its own.
    virtual void Render(engine::CommandList& list, const engine::FrameData& frame, const engine::TargetId& source,
                        const engine::TargetId& destination, std::int32_t mask);
    virtual void ResetParam();

    /// None without the shader.
    virtual engine::Material* GetMaterial();
    virtual bool IsSupported();
    /// The effect's texture, held until ReleaseTexture; none when it is missing or of another class.
    template <class T>
    T* LoadAsset(const char* path)
    {
        return mTexture.Load<T>(path);
    }
    virtual void ReleaseTexture();
    virtual void Release();
    virtual void Dispose();

    static bool IgnoreInLowMemory();
    static engine::TargetFormat GetHighFormat();

    Parameter<bool> activeEffect{false, true};
    ZoImageEffectInjectionPoint InjectionPoint = ZoImageEffectInjectionPoint::BeforePostProcess;

protected:
    ZoImageEffectVolumeComponent(Id id, const char* shaderName);

    /// What most switches begin with. False, and nothing changed, when the shader can't be used.
    bool Switch(bool on);
    /// Right before the effect draws.
    virtual void SetValues(engine::Material&) {}
    virtual void OnSwitchedOff() {}

    engine::Ref<engine::Camera> mCurCamera;

private:
    int mMask;
    EffectMaterial mMaterial;
    EffectAsset mTexture;
};
