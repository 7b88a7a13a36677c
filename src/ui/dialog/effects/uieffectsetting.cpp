#include "ui/dialog/effects/uieffectsetting.h"

#include "engine/core/application.h"
#include "engine/core/time.h"
#include "ui/dialog/effects/uieffect.h"
#include "ui/dialog/effects/uieffectnode.h"
#include "ui/tools/zouitools.h"

namespace
{

const auto effectSettingType = engine::Register<UIEffectSetting>("ZoDialog.UIEffectSetting").Base<engine::Component>();

} // namespace

UIEffectSetting::UIEffectSetting() = default;
UIEffectSetting::~UIEffectSetting() = default;

void UIEffectSetting::Init(UIEffect* effect, engine::Transform* bind)
{
    HOOK_VOID(this, effect, bind);
    mEffect = effect;
    if (bind)
    {
        const engine::Ref<UIEffectNode> node = mEffectNode = bind->Get<UIEffectNode>();
        if (!node)
            return ZoUITools::LogException("No UIEffectNode script attached on effect node : " +
                                           ZoUITools::GetHierarchy(bind->GetNode(), false));
        node->Init(this);
        node->ResetRenderQueue(true);
        node->SetOnDestoryCallback({this, &UIEffectSetting::DestroyEffect});
    }
    Reset();
}

void UIEffectSetting::Reset()
{
    HOOK_VOID(this);
    mCurTime = 0;
    Enable(true);
}

void UIEffectSetting::EachFrame()
{
    HOOK_VOID(this);
    if (!AutoDestroy || !engine::Application::isPlaying || (mCurTime += engine::Time::Frame()) < Time)
        return;
    Enable(false);
    DestroyEffect();
}

void UIEffectSetting::DestroyEffect()
{
    HOOK_VOID(this);
    const engine::Ref<UIEffect> effect = mEffect;
    Unbind();
    if (effect)
        effect->Destory();
}

void UIEffectSetting::Unbind()
{
    mEffect = nullptr;
    for (const engine::Ref<engine::Material>& material : mMaterials.materials) // the next node may not place it
        if (const auto own = material ? mOwnQueues.find(material->InstanceId()) : mOwnQueues.end();
            own != mOwnQueues.end())
            material->Queue(own->second);
    mOwnQueues.clear();
    if (const engine::Ref<UIEffectNode> node = std::exchange(mEffectNode, nullptr))
    {
        node->ResetEffectClipper();
        node->Unbind(this);
    }
}

void UIEffectSetting::Show(bool isShow)
{
    HOOK_VOID(this, isShow);
    if (GetNode())
        GetNode()->Activate(isShow);
}

bool UIEffectSetting::ResetQueue(bool forceReset)
{
    HOOK(this, forceReset);
    if (forceReset || Changed())
        mMaterials.FindRenderers(GetNode(), true);
    if (mMaterials.renderers.empty())
        return false;
    mMaterials.TakeMaterials();
    if (mEffectNode)
        SetRenderQueue(mEffectNode->GetStartRenderQueue());
    return true;
}

bool UIEffectSetting::Changed() const
{
    HOOK(this);
    return mMaterials.Changed();
}

void UIEffectSetting::SetRenderQueue(int queue)
{
    HOOK_VOID(this, queue);
    mMaterials.SortByQueue();
    std::optional<int> former;
    int given = queue;
    for (const engine::Ref<engine::Material>& material : mMaterials.materials)
    {
        given += former && material->Queue() > *former;
        former = material->Queue();
        mOwnQueues.try_emplace(material->InstanceId(), *former);
        material->Queue(given);
    }
    if (former && mEffectNode)
        mEffectNode->SetRenderQueueRange(queue, given);
}

void UIEffectSetting::Destroyed()
{
    HOOK_VOID(this);
    mMaterials.DestroyMaterials(true);
}

void UIEffectSetting::Dead()
{
    DestroyEffect(); // however its instance has died, the asset is no longer needed for it
    mMaterials = {};
    Component::Dead();
}

void UIEffectSetting::Describe(engine::Fields& f)
{
    f("AutoDestroy", AutoDestroy);
    f("Time", Time);
}
