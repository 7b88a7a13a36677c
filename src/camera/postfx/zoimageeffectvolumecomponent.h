#pragma once

#include "camera/postfx/effectasset.h"
#include "engine/rendering/pipeline.h"
#include "engine/rendering/post/volume.h"

enum class ZoImageEffectInjectionPoint
{
    AfterOpaqueAndSky = 0,
    BeforePostProcess = 1,
    AfterPostProcess = 2 // no pass draws these effects
};

/// One of the client's own effects on the whole picture. It belongs to a ZoImageEffect, which switches and updates it;
/// ZoImageEffectRenderPass lets it draw.
class ZoImageEffectVolumeComponent : public engine::VolumeEffect
{
public:
    template <class T>
    using Parameter = engine::VolumeParameter<T>;

    /// The ids. While an effect is active, those with a higher id are not drawn, but for some.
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
    /// The bit of its id while it is active, otherwise 0.
    virtual std::int32_t GetMask() const;
    virtual bool IsActive() const;
    /// Switches it on or off, without a test whether it can draw.
    void SetActive(bool on);
    virtual int OrderInPass() const;
    virtual bool IsTileCompatible() const;

    virtual void SetCamera(engine::Camera* camera);
    /// Called in each frame while it is active. Answers whether it still is.
    virtual bool Update();
    /// Called each time before a camera is drawn, whether the effect is active or not.
    virtual void Setup(engine::Camera* camera);
    /// Whether it is to be drawn. `mask` has the bits of all active effects of the pass.
    virtual bool CanRender(std::int32_t mask);
    /// Draws the source into the destination, through the material of the effect.
    virtual void Render(engine::CommandList& list, const engine::FrameData& frame, const engine::TargetId& source,
                        const engine::TargetId& destination, std::int32_t mask);
    virtual void ResetParam();

    /// The material of the effect; null when its shader is missing.
    virtual engine::Material* GetMaterial();
    virtual bool IsSupported();
    /// Loads the texture of the effect, which it holds until ReleaseTexture. Null when it is missing or of another
    /// class.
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

    /// Switches the effect on or off. False, and no change, when it is to be switched on and its shader cannot be used.
    bool Switch(bool on);
    /// Called right before the effect is drawn, to set the values of its material.
    virtual void SetValues(engine::Material&) {}
    virtual void OnSwitchedOff() {}

    engine::Ref<engine::Camera> mCurCamera;

private:
    int mMask;
    EffectMaterial mMaterial;
    EffectAsset mTexture;
};
