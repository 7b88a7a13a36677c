/*
 * Fills animation parameters from a clip name or from the animation data of an action, and works
 * out the animator layer to play on. A mix layer takes precedence over ClipDataLayer in that
 * choice. The names and numbers of both layer enumerations are entered when the program starts.
 */
#include "entity/animator/zoanimationparam.h"

#include "action/data/zoactionanimationdata.h"
#include "engine/core/type.h"
#include "frame/zoengineutil.h"
#include "script/hook.h"

namespace
{

// The variable exists to run the entering during static initialization. The second enumeration is
// entered only if the first call yields true. The numbers differ between the two: MixDownLayer is
// 6 in the first and 1 in the second, so a cast cannot turn one into the other.
const bool animatorLayersEntered =
    engine::Enumeration::Enter<ZoAnimatorLayer>({{"None", -1},
                                                 {"BaseLayer", 0},
                                                 {"StandbyLayer", 1},
                                                 {"SmallHitLayer", 2},
                                                 {"RunLayer", 3},
                                                 {"AttackLayer", 4},
                                                 {"DownMoveLayer", 5},
                                                 {"MixDownLayer", 6},
                                                 {"MixMiddleLayer", 7},
                                                 {"MixUpLayer", 8},
                                                 {"BigHitLayer", 9},
                                                 {"SkillLayer", 10},
                                                 {"ControlLayer", 11},
                                                 {"DisplaceControlLayer", 12},
                                                 {"MixFaceLayer", 13},
                                                 {"DieLayer", 14},
                                                 {"MAX", 15}}) &&
    engine::Enumeration::Enter<ZoAnimatorMixLayer>(
        {{"None", 0}, {"MixDownLayer", 1}, {"MixMiddleLayer", 2}, {"MixUpLayer", 3}, {"MixFaceLayer", 4}});

} // namespace

ZoAnimationParam::ZoAnimationParam(std::string_view clipName)
    : ClipPathNameHash(ZoEngineUtil::GetStringHashCode(std::string(clipName))), ClipName(clipName)
{
}

ZoAnimationParam::ZoAnimationParam(const ZoActionAnimationData* element)
{
    // Null is allowed and leaves the members at their defaults.
    if (!element)
        return;
    ClipName = element->Animation();
    // Taken over ready-made from the data, while the constructor above computes it from the name.
    ClipPathNameHash = element->AnimPathNameHash;
    MixLayer = element->GetMixLayer();
}

ZoAnimatorLayer ZoAnimationParam::GetAnimatorLayer() const
{
    HOOK(this);
    // Matches the layers by name: MixUpLayer, 3 as a mix layer, becomes 8. None and unlisted
    // values fall back to ClipDataLayer.
    switch (MixLayer)
    {
    case ZoAnimatorMixLayer::MixDownLayer:
        return ZoAnimatorLayer::MixDownLayer;
    case ZoAnimatorMixLayer::MixMiddleLayer:
        return ZoAnimatorLayer::MixMiddleLayer;
    case ZoAnimatorMixLayer::MixUpLayer:
        return ZoAnimatorLayer::MixUpLayer;
    case ZoAnimatorMixLayer::MixFaceLayer:
        return ZoAnimatorLayer::MixFaceLayer;
    default:
        return ClipDataLayer;
    }
}

float ZoAnimationParam::GetPlaySpeed() const
{
    HOOK(this);
    return SpeedRatio;
}
