/*
 * Shows a number of copies of one effect for the effect's life time. Play creates them and hands
 * them to the caller, who has to destroy them; Tick measures the time and calls back at its end.
 */
#include "devtools/profiler/zoplayeffectaction.h"

#include "effects/zoeffectsetting.h"
#include "engine/core/time.h"
#include "engine/widgets/wiveltools.h"
#include "script/hook.h"

ZoPlayEffectAction::ZoPlayEffectAction(int num, engine::Node* effect, engine::Node* parent, OnFinish onFinish)
    : mOnFinish(std::move(onFinish)), mNum(num), mEffect(effect), mParent(parent)
{
    if (const ZoEffectSetting* const setting = effect ? effect->Get<ZoEffectSetting>() : nullptr)
        mLifeTime = setting->LifeTime;
}

std::string ZoPlayEffectAction::Key() const
{
    return (mEffect ? mEffect->Name() : "") + "_Num_" + std::to_string(mNum);
}

std::vector<engine::Ref<engine::Node>> ZoPlayEffectAction::Play()
{
    HOOK(this);
    mTimer = 0;
    mFlag = true;
    std::vector<engine::Ref<engine::Node>> instances;
    // Without an effect the list is empty, and copies that fail are left out, so it can be shorter
    // than mNum.
    for (int i = 0; i < mNum && mEffect; ++i)
        if (const engine::Ref<engine::Node> instance = engine::WivelTools::AddChild(mParent, mEffect))
            instances.emplace_back(instance)->Name(Key());
    return instances;
}

void ZoPlayEffectAction::Tick()
{
    HOOK_VOID(this);
    mTimer += engine::Time::Frame();
    if (mTimer < mLifeTime || !mFlag)
        return;
    // The callback must not play this same run again, because the flag is cleared after it.
    mOnFinish();
    mFlag = false;
}
