#pragma once

#include "action/data/zoactiondata.h"
#include "entity/animator/zoanimationparam.h"

/// Plays one of the model's animations.
class ZoActionAnimationData : public ActionDataKind<ZoActionAnimationData, ZoActionDataType::AnimationQueue>
{
public:
    std::uint32_t AnimPathNameHash = 0; // 0: no animation
    float AnimTime = 0;                 // its length in seconds
    bool isOpenAtEnd = false;           // a model that is hung on another starts in this action's last pose

    /// The clip name of one of the model's animation states.
    const std::string& Animation() const { return mAnimPathName; }
    void Animation(const std::string& name) { SetAnimName(name); }
    /// Sets the clip name. In the editor it also looks up how long the clip is and whether it loops.
    void SetAnimName(const std::string& name);
    ZoAnimatorMixLayer GetMixLayer() const;

    // For the editor's property lists. A text that does not parse changes nothing, and gives false.
    /// Whether the action lasts as long as its clip.
    bool DynTime() const { return mDynTime; }
    void DynTime(bool follow);
    std::string IsLoop() const;
    bool IsLoop(std::string_view text);
    std::string MixLayerStr() const;
    bool MixLayerStr(std::string_view text);

    void Describe(engine::Fields& f) override;

private:
    void Copy(const ZoActionData& sameKind) override;

    std::string mAnimPathName;
    ZoAnimatorMixLayer mMixLayer = ZoAnimatorMixLayer::None;
    bool mDynTime = false, mIsLoop = false; // not stored
};
