#pragma once

#include "resources/loadtypes.h"

#include <cstdint>
#include <string_view>

class ZoActionAnimationData;

/// The layers of a character's animator controller, named as there. A higher one goes before a lower one.
enum class ZoAnimatorLayer
{
    None = -1,
    BaseLayer = 0,
    StandbyLayer = 1,
    SmallHitLayer = 2,
    RunLayer = 3,
    AttackLayer = 4,
    DownMoveLayer = 5,
    MixDownLayer = 6,
    MixMiddleLayer = 7,
    MixUpLayer = 8,
    BigHitLayer = 9,
    SkillLayer = 10,
    ControlLayer = 11,
    DisplaceControlLayer = 12,
    MixFaceLayer = 13,
    DieLayer = 14,
    MAX = 15
};

/// Puts an animation on another layer than its clip record names.
enum class ZoAnimatorMixLayer
{
    None = 0,
    MixDownLayer = 1,
    MixMiddleLayer = 2,
    MixUpLayer = 3,
    MixFaceLayer = 4
};

/// Asks an entity's animator for an animation of its model. It lives for one call, and so only refers to its name.
struct ZoAnimationParam
{
    ZoAnimationParam() = default;
    explicit ZoAnimationParam(std::string_view clipName);
    /// For what an action's element names; none asks for nothing.
    explicit ZoAnimationParam(const ZoActionAnimationData* element);

    ZoAnimatorLayer GetAnimatorLayer() const;
    float GetPlaySpeed() const;

    std::uint32_t ClipPathNameHash = 0; // of the model's animation state
    std::string_view ClipName;          // the animator makes it the clip's asset path
    ZoAnimatorMixLayer MixLayer = ZoAnimatorMixLayer::None;
    ZoAnimatorLayer ClipDataLayer = ZoAnimatorLayer::None;
    float FadeLength = 0.3f;
    float CliptimeInNormalize = 0; // where it starts, as a part of its length; seconds for SetAnimationTime
    float SpeedRatio = 1;
    bool IsLoop = false;
    ASSET_STAY_TYPE staytype = ASSET_STAY_TYPE::USE_LIFE;

    // Only carried along.
    engine::Ref<engine::Object> Clip;
    float Weight = 1;
    float PlayTatalTime = 0;
    bool ForceUpdate = false;
    int mode = 0;  // stop the same layer
    int queue = 2; // play now
};
