#pragma once

#include "attack/aim/zoaimparam.h"
#include "engine/core/node.h"
#include "resources/assethold.h"

namespace engine
{
class Material;
}

enum class AIM_ANIMATION_STATE
{
    NONE = 0,
    BEFORE_ANIM = 1, // the fill waits until the template has loaded
    ANIMING = 2,
    FINISHED = 3,
    STOPED = 4
};

/// A circle, rectangle, sector or ring on the ground, with which a player aims. It belongs to whoever got it from the
/// manager, until Stop; then the manager hands it out again.
class ZoAim : public engine::Counted
{
public:
    using vec3 = engine::vec3;

    explicit ZoAim(ZoAimParam param);
    ~ZoAim() override;

    ZoAimParam Param;
    AIM_ANIMATION_STATE AnimState = AIM_ANIMATION_STATE::NONE;
    /// How many milliseconds the fill has run.
    float BeginTime() const { return mBeginTime; }

    // Position and direction are those of the node; until that has loaded, those that were set.
    vec3 Position() const { return GetPosition(); }
    void Position(const vec3& position) { SetPosition(position); }
    vec3 Direction() const { return GetDirection(); }
    void Direction(const vec3& direction) { SetDirection(direction); }
    vec3 GetPosition() const;
    void SetPosition(const vec3& position);
    vec3 GetDirection() const;
    /// The zero vector is ignored.
    void SetDirection(const vec3& direction);
    void SetRotation(const engine::quat& rotation);

    void ShowObject(bool show);

    // These change what is drawn, not `Param`.
    void SetBackGroundColor(const engine::Color& color);
    void SetBackGroundTexture(const std::string& path);
    void SetEdgeColor(const engine::Color& color);
    void SetEdgeGraColor(const engine::Color& color);
    void SetEdgeGraWidth(float width);
    void SetEdgeWidth(float width);

    // The fill
    /// Starts the fill. False when `Param` has no time for it.
    bool BeginAnim();
    void Update(float milliseconds);
    /// Shows how far the fill has come, from 0 to 1.
    void TiledAnimation(float fraction);
    bool IsAnimFinished() const;

    // Its life
    void LoadAim();
    void OnLoadAimPrefab(const std::string& path, const engine::Ref<engine::Object>& object);
    /// Whether it has a node, made from that template.
    bool IsMadeFrom(const std::string& path) const { return mAimObject && mTemplate.Path() == path; }
    void ScaleAimPrefab();
    void SetShaderFeature();
    void SetShaderParam();
    void Stop();
    /// Shows it as `Param` says.
    void Reset();
    void Release();
    void ReleaseBackgroundTexture();

private:
    void LogLoadError(const char* what) const;

    AssetHold mTemplate, mBackgroundTextue;
    std::string mBackgroundPath; // the path that was asked for, even if nothing could be loaded
    engine::Ref<engine::Node> mAimObject;
    engine::Ref<engine::Material> mMat;
    bool mLoaded = false;
    float mBeginTime = 0;
    vec3 mPosition{0}, mDirection{0, 0, 1};
};
