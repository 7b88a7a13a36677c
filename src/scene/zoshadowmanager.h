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

/// Chooses who casts a shadow. Real-time shadows cost much, so only the few actors nearest to the player have one. In
/// each frame actors offer themselves with AddShadowCaster, and at its end the nearest ones are switched on.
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

    /// Sets the quality of shadows, how many actors may cast one, and how near to the player they must be. With NONE
    /// the last two are ignored.
    void SetShadowLv(ShadowLv lv, int shadowCount, float shadowRadius);
    /// Allows shadows in this scene, or forbids them.
    void SetShadowEnable(bool enable);
    bool IsShowShadow() const;
    /// Allows shadows in the map that has just been entered, or forbids them.
    void OnEnterScene(bool enable);
    void OnLeaveScene();

    /// Sets how far from the camera shadows are drawn, in metres. It is 0 until it is set.
    void SetShadowDistance(float distance);
    float GetCurShowShadowDistance() const;

    /// Sets the actor around which others may cast shadows, usually the player.
    void SetShadowCenterEntity(ZoActorEntity* entity);
    float ShowShadowRadiusSqr() const { return mShowShadowRadiusSqr; }
    float ShowShadowRadius() const;
    void ShowShadowRadius(float radius) { mShowShadowRadiusSqr = radius * radius; }
    /// Sets how near to the player an actor must be to cast a shadow, in metres.
    void SetShadowRadius(float radius);
    /// The squared distance of a position from the centre; the largest float when no centre is in use.
    float GetShadowDistanceSrq(const engine::vec3& position) const;

    /// Forgets the actors that this frame has gathered. `size` is not used.
    void InitArrShadowCaster(int size);
    /// Offers an actor. False when enough others are nearer; an actor that it pushes out is switched off.
    bool AddShadowCaster(ZoActorEntity* caster);
    /// Whether there is an actor to switch on.
    bool CheckCanUpdate() const;
    /// Switches on the shadows of the actors gathered in this frame.
    void Update();
    /// Switches off the shadows of the actors gathered in this frame.
    void ClearShadowCaster();
    void Reset();
    void Destroy();

    // A model in a dialog stands on a plane that shows nothing but its shadow.
    engine::Ref<engine::Node> CreateShadowReceiverPlane();
    /// Shows the plane below a parent, or hides it. The plane is made at the first call.
    void ShowShadowPlane(bool show, engine::Transform* parent);
    void SetShadowPlanePosition(const engine::vec3& position, bool isLocal);
    void SetShadowPlaneScale(const engine::vec3& scale);
    /// The shadow is clear until it has a colour.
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
