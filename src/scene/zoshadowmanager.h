#pragma once

#include "engine/core/counted.h"
#include "engine/core/math.h"

#include <vector>

namespace engine
{
class Node;
class Transform;
} // namespace engine
class ZoActorEntity;

/// Real-time shadows are dear, so only the few actors nearest to the player cast one. Each frame they offer themselves,
/// and at its end those that were kept are switched on.
class ZoShadowManager : public engine::Watched
{
public:
    enum class ShadowLv
    {
        NONE = 0,
        REALTIME_LOW = 1,
        REALTIME_HIGH = 2
    };
    static constexpr int SHADOW_RENDER_TEXTURE_SIZE_LOW = 2048, SHADOW_RENDER_TEXTURE_SIZE_HIGH = 4096;
    static constexpr char TRANSPARENT_SHADOW_RECEIVER_SHADER[] =
        "Assets&Resources&shader&Model&Hidden&Model_TransparentShadowReceiver.shader";
    static constexpr char UI_MODEL_SHADOW_COLOR_KEY[] = "_UIShadowColor";

    static ZoShadowManager& GetInstance();
    ~ZoShadowManager() override;

    /// With the most casters and their radius; those two count only for a level that has shadows.
    void SetShadowLv(ShadowLv lv, int shadowCount, float shadowRadius);
    /// Whether this scene wants shadows.
    void SetShadowEnable(bool enable);
    bool IsShowShadow() const;
    void OnEnterScene(bool enable);
    void OnLeaveScene();

    /// How far from the camera shadows are drawn; 0 until it is set.
    void SetShadowDistance(float distance);
    float GetCurShowShadowDistance() const;

    /// Casters stand within the radius around it.
    void SetShadowCenterEntity(ZoActorEntity* entity);
    float ShowShadowRadiusSqr() const { return mShowShadowRadiusSqr; }
    float ShowShadowRadius() const;
    void ShowShadowRadius(float radius) { mShowShadowRadiusSqr = radius * radius; }
    void SetShadowRadius(float radius);
    /// The largest float without a centre that is in use.
    float GetShadowDistanceSrq(const engine::vec3& position) const;

    /// Forgets this frame's casters. The list makes its own room.
    void InitArrShadowCaster(int size);
    /// False when there are enough nearer ones. One that is pushed out is switched off.
    bool AddShadowCaster(ZoActorEntity* caster);
    bool CheckCanUpdate() const;
    void Update();
    void ClearShadowCaster();
    void Reset();
    void Destroy();

    // A model in a dialog stands on a plane that shows nothing but its shadow.
    engine::Ref<engine::Node> CreateShadowReceiverPlane();
    /// Makes it at the first call.
    void ShowShadowPlane(bool show, engine::Transform* parent);
    void SetShadowPlanePosition(const engine::vec3& position, bool isLocal);
    void SetShadowPlaneScale(const engine::vec3& scale);
    void SetShadowPlaneColor(const engine::Color& color);

private:
    ZoShadowManager();
    void SwitchCasters(bool cast);

    std::vector<engine::Ref<ZoActorEntity>> mArrShadowCaster; // the nearest first
    engine::Ref<ZoActorEntity> mShadowCenterEntity;
    engine::Ref<engine::Node> mUIModelShadowReceiverPlane;
    ShadowLv mShadowLvl = ShadowLv::REALTIME_HIGH;
    bool mShadowEnable = false;
    int mShowShadowCount = 5;
    float mShowShadowRadiusSqr = 15 * 15;
    float mShowShadowDistance = 0;
};
