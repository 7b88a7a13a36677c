/*
 * Hangs an effect taken from UIManager under a node of the dialog object that asked for it, and
 * gives it back at the end. Create takes the instance, registers this effect as active with its
 * resource, hangs the instance and then runs the callback. Destory undoes this and returns the
 * instance under the resource's name. While mInstance is null, IsLoadSuccess is false and
 * SetVisible does nothing.
 */
#include "ui/dialog/effects/uieffect.h"

#include "engine/animation/armature.h"
#include "ui/dialog/effects/uieffectmanager.h"
#include "ui/dialog/effects/uieffectsetting.h"
#include "ui/dialog/uimanager.h"
#include "ui/tools/zouitools.h"

namespace
{

void TakeEffectLayers(engine::Node& node, const engine::Node& original)
{
    node.Layer(original.Layer());
    // The two trees are walked in step by child index, up to the shorter list, so a child without
    // a counterpart keeps its layer.
    for (std::size_t i = 0; i < std::min(node.Children().size(), original.Children().size()); ++i)
        TakeEffectLayers(*node.Children()[i], *original.Children()[i]);
}

} // namespace

UIEffect::UIEffect(std::string name, ZoDlgObjectBase* bind, DelegateAddEffect callback, script::Value param,
                   bool changeLayer)
    : Name(std::move(name)), Bind(bind), Param(std::move(param)), mCallback(std::move(callback)),
      mChangeLayer(changeLayer)
{
}

UIEffect::UIEffect(std::string name, ZoDlgObjectBase* bind, script::Value param)
    : UIEffect(std::move(name), bind, nullptr, std::move(param), false)
{
}

UIEffect::~UIEffect() = default;

void UIEffect::Create(EffectRes* effectRes)
{
    HOOK_VOID(this, effectRes);
    const engine::Ref<UIEffect> keep = this;
    mEffectRes = effectRes;
    if (Bind && effectRes && effectRes->Res)
    {
        if (!Bind->IsNull())
        {
            mInstance = ZoDlgStellet::Of(nullptr, UIManager::Instance().GetEffect(Name, *effectRes));
            effectRes->AddActiveEffect(this);
            Hang();
        }
        // Bind is tested again because hanging wakes nodes, and Destory, if it ran meanwhile, has
        // cleared it.
        if (!Bind || Bind->IsNull()) // nobody is left to tell
            return Destory();
    }
    // The callback leaves the member before it runs, so it is called once at most, and `keep`
    // holds this effect alive if the callback lets go of it. It also runs when there was no
    // binding or no resource, so it has to ask IsLoadSuccess().
    std::exchange(mCallback, nullptr)(this);
}

void UIEffect::Hang()
{
    const engine::Ref<ZoDlgObjectBase> bind = Bind;
    const engine::Ref<ZoDlgStellet> instance = mInstance;
    if (instance->IsNull())
        return;
    const auto original = engine::Cast<engine::Node>(mEffectRes->Res);
    if (original && !mChangeLayer) // it may have had another layer before it came to the pool
        TakeEffectLayers(*instance->GetStellet(), *original);
    const engine::Ref<ZoDlgStellet> hangNode = GetEffectHangNode();
    hangNode->SetChildIdentity(instance, mChangeLayer, true);
    hangNode->TryRelease(false); // or the dialog would list one for every effect
    ZoUITools::MakeSureStelletAwake(bind->GetStellet());
    const bool isHidden = !instance->GetStellet()->IsActive(); // with all its parts
    mArmatureComponent = instance->GetComponentInChildren<engine::Armature>(isHidden, true);
    mEffectSetting = instance->GetOrAddComponent<UIEffectSetting>();
    if (mEffectSetting)
        mEffectSetting->Init(this, bind->GetTransform());
}

engine::Ref<ZoDlgStellet> UIEffect::GetEffectHangNode() const
{
    HOOK(this);
    if (!Bind)
        return nullptr;
    const engine::Transform* const found = Bind->FindChild(EFFECT_HANG_NODE_NAME);
    // Effects on the same object share one hang node: it is looked up by name and made only if
    // missing.
    engine::Ref<engine::Node> node = found ? found->GetNode() : nullptr;
    if (!node && !Bind->IsNull())
    {
        node = ZoDraxTools::NewStellet(EFFECT_HANG_NODE_NAME);
        Bind->SetChildIdentityByStellet(node);
    }
    return ZoDlgStellet::Of(Bind->GetParentDialog(), node);
}

void UIEffect::Destory()
{
    HOOK_VOID(this);
    const engine::Ref<UIEffect> keep = this;
    if (mEffectRes)
        mEffectRes->RemoveActiveEffect(this);
    if (std::exchange(mArmatureComponent, nullptr).Identity())
        engine::Armature::ClearSharedData();
    if (const engine::Ref<UIEffectSetting> setting = std::exchange(mEffectSetting, nullptr))
        setting->Unbind();
    Bind = nullptr;
    mCallback = nullptr;
    Param = {};
    // Emptying mInstance first means that a second call returns nothing twice. mEffectRes is kept,
    // since its ResName is needed here.
    if (const engine::Ref<ZoDlgStellet> instance = std::exchange(mInstance, nullptr))
        UIManager::Instance().ReleaseEffect(mEffectRes->ResName, instance->GetStellet());
}

bool UIEffect::IsLoadSuccess() const
{
    HOOK(this);
    return bool(mInstance);
}

ZoDlgStellet* UIEffect::GetEffectStellet() const
{
    HOOK(this);
    return mInstance;
}

void UIEffect::SetVisible(bool isVisible)
{
    HOOK_VOID(this, isVisible);
    if (const engine::Ref<ZoDlgStellet> instance = mInstance)
        instance->Show(isVisible);
}

engine::Armature* UIEffect::GetSkelvorAimation() const
{
    HOOK(this);
    return mArmatureComponent;
}

bool UIEffect::AutoDestory() const
{
    HOOK(this);
    return mEffectSetting && mEffectSetting->AutoDestroy;
}
