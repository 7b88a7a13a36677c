#pragma once

#include "ui/dialog/object/zodlgstellet.h"

class EffectRes;
class UIEffectSetting;
namespace engine
{
class Armature;
} // namespace engine

/// One effect that was asked for under a dialog object. Its callback gets it whether it could be made or not.
class UIEffect : public engine::Counted
{
public:
    static constexpr char EFFECT_HANG_NODE_NAME[] = "EffectHangNode";

    std::string Name; // the asset path
    engine::Ref<ZoDlgObjectBase> Bind;
    script::Value Param; // the caller's own value, which scripts read from the effect

    UIEffect(std::string name, ZoDlgObjectBase* bind, DelegateAddEffect callback, script::Value param,
             bool changeLayer);
    UIEffect(std::string name, ZoDlgObjectBase* bind, script::Value param);
    ~UIEffect() override;

    void Create(EffectRes* effectRes);
    /// Ends the effect and gives its instance back to the pool.
    void Destory();

    bool IsLoadSuccess() const;
    ZoDlgStellet* GetEffectStellet() const;
    engine::Ref<ZoDlgStellet> GetEffectHangNode() const;
    void SetVisible(bool isVisible);
    /// The flat figure in the effect, through which its clips are played; null without one.
    engine::Armature* GetSkelvorAimation() const;
    bool AutoDestory() const;

private:
    void Hang();

    engine::Ref<EffectRes> mEffectRes;
    engine::Ref<ZoDlgStellet> mInstance;
    DelegateAddEffect mCallback;
    bool mChangeLayer = false;
    engine::Ref<UIEffectSetting> mEffectSetting;
    engine::Ref<engine::Armature> mArmatureComponent;
};
