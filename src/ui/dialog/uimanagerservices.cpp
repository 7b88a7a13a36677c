// What the manager passes on to its helpers and to the toolkit.
#include "ui/dialog/uimanager.h"

#include "engine/widgets/events/uicamera.h"
#include "engine/widgets/text/wiveltext.h"
#include "ui/dialog/effects/uieffectmanager.h"
#include "ui/dialog/labels/dlglocalizeman.h"
#include "ui/dialog/object/zodlgstellet.h"
#include "ui/dialog/shared/uisoundman.h"
#include "ui/dialog/uiadapter.h"

using engine::Ref;

// Effects

bool UIManager::AddEffect(const std::string& name, engine::Node* parent, const DelegateAddEffect& callback)
{
    HOOK(this, name, parent, callback);
    // A bare node is no dialog object, so it is wrapped in one first. The effect then takes the
    // route of the object's own AddEffect instead of going straight to the effect manager.
    return ZoDlgStellet::Of(nullptr, parent)->AddEffect(name, callback);
}

bool UIManager::AddEffect(const std::string& name, ZoDlgObjectBase* parent, const DelegateAddEffect& callback,
                          const script::Value& param, bool changeLayer)
{
    HOOK(this, name, parent, callback, param, changeLayer);
    return mUIEffectMan->AddEffect(name, parent, callback, param, changeLayer);
}

void UIManager::SetEffectList(Names effectList)
{
    HOOK_VOID(this, effectList);
    // The hook is given the list first, so the move has to stay the last use of it.
    mUIEffectMan->SetEffectList(std::move(effectList));
}

void UIManager::SetIsLoadEffects(std::vector<bool> isLoadEffects)
{
    HOOK_VOID(this, isLoadEffects);
    mUIEffectMan->SetIsLoadEffects(std::move(isLoadEffects));
}

bool UIManager::CanLoadEffect(const std::string& name) const
{
    HOOK(this, name);
    return mUIEffectMan->CanLoadEffect(name);
}

Ref<engine::Node> UIManager::GetEffect(const std::string& path, EffectRes& effectRes)
{
    HOOK(this, path, effectRes);
    // effectRes is passed by a reference that is not const, so the helper can change the caller's
    // object.
    return mUIEffectMan->GetEffect(path, effectRes);
}

void UIManager::ReleaseEffect(const std::string& path, engine::Node* node)
{
    HOOK_VOID(this, path, node);
    mUIEffectMan->ReleaseEffect(path, node);
}

void UIManager::UseEffectPool(bool isUse)
{
    HOOK_VOID(this, isUse);
    mUIEffectMan->UseEffectPool(isUse);
}

void UIManager::SetEffectTimeoutTime(float seconds)
{
    HOOK_VOID(this, seconds);
    mUIEffectMan->SetEffectTimeoutTime(seconds);
}

void UIManager::SetClearEffectTimeoutMaxNum(int count)
{
    HOOK_VOID(this, count);
    mUIEffectMan->SetClearEffectTimeoutMaxNum(count);
}

void UIManager::ClearTimeoutEffect()
{
    HOOK_VOID(this);
    // With false only effects whose time has run out go, up to the number set for one call.
    mUIEffectMan->ClearTimeoutEffect(false);
}

void UIManager::ClearEffectPool()
{
    HOOK_VOID(this);
    // The flag is the only difference from ClearTimeoutEffect: true is for emptying the pool.
    mUIEffectMan->ClearTimeoutEffect(true);
}

// The rest

void UIManager::PlaySound(const std::string& soundPath)
{
    HOOK_VOID(this, soundPath);
    mSoundMan->PlaySound(soundPath);
}

bool UIManager::IsPhone() const
{
    HOOK(this);
    return UIAdapter::IsPhone();
}

engine::vec2 UIManager::GetLastUIEventPosition() const
{
    HOOK(this);
    // The toolkit keeps one such position for the whole UI. The caller gets a copy, which does not
    // follow later events.
    return engine::UICamera::lastEventPosition;
}

DlgLocalizeMan* UIManager::GetLocalizeMan() const
{
    HOOK(this);
    // A plain pointer to what the manager holds; a caller that wants to keep it longer needs a Ref
    // of its own.
    return mLocalizeMan;
}

bool UIManager::IsPanelDefaultTweenEnable() const
{
    HOOK(this);
    return mIsPanelDefaultTweenEnable;
}

void UIManager::EnablePanelDefaultTween(bool isPanelDefaultTweenEnable)
{
    HOOK_VOID(this, isPanelDefaultTweenEnable);
    // No open dialog is told of the change; the value simply waits for whoever asks next.
    mIsPanelDefaultTweenEnable = isPanelDefaultTweenEnable;
}

void UIManager::OpenRichLabelWordNewLine(bool isOpen)
{
    HOOK_VOID(this, isOpen);
    // This is a static switch of the text widget, so it reaches texts outside dialogs too and
    // stays as set when the manager is released. Nothing here lays out existing texts again.
    engine::WivelText::openRichLabelWordNewLine = isOpen;
}

void UIManager::OpenNotSplitWordNewLine(bool isOpen)
{
    HOOK_VOID(this, isOpen);
    // Static as well, and set independently of the switch for whole words.
    engine::WivelText::openNotSplitWordNewLine = isOpen;
}
