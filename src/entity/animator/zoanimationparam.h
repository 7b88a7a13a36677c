#pragma once

#include "resources/loadtypes.h"

#include <cstdint>
#include <string_view>

class ZoActionAnimationData;

/// The layers of a character's animator controller, which has the same names. An animation on a higher layer covers
/// those on lower ones.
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

/// Asks an entity's animator to play an animation of its model. It lives only for one call, since it does not own the
/// text of the name.
struct ZoAnimationParam
{
    ZoAnimationParam() = default;
    explicit ZoAnimationParam(std::string_view clipName);
    /// Asks for the animation that an element of an action names; null asks for nothing.
    explicit ZoAnimationParam(const ZoActionAnimationData* element);

    ZoAnimatorLayer GetAnimatorLayer() const;
    float GetPlaySpeed() const;

    std::uint32_t ClipPathNameHash = 0; // the hash of the animation's name
    std::string_view ClipName;          // the name; the animator replaces it by the path of the clip
    ZoAnimatorMixLayer MixLayer = ZoAnimatorMixLayer::None;
    ZoAnimatorLayer ClipDataLayer = ZoAnimatorLayer::None;
    float FadeLength = 0.3f;       // seconds
    float CliptimeInNormalize = 0; // where it starts, as a part of its length; for SetAnimationTime in seconds
    float SpeedRatio = 1;
    bool IsLoop = false;
    ASSET_STAY_TYPE staytype = ASSET_STAY_TYPE::USE_LIFE;

    // Passed on, but without effect.
    engine::Ref<engine::Object> Clip;
    float Weight = 1;
    float PlayTatalTime = 0;
    bool ForceUpdate = false;
    int mode = 0;  // means: stop the same layer
    int queue = 2; // means: play now
};
