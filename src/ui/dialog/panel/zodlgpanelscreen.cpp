// What a shown panel does to the rest of the screen.
#include "audio/zoaudioman.h"
#include "engine/core/time.h"
#include "engine/input/gestures.h"
#include "engine/widgets/events/uicamera.h"
#include "frame/zoengineroot.h"
#include "platform/platforminternal.h"
#include "ui/dialog/object/zodlgbackground.h"
#include "ui/dialog/panel/sceneeffects.h"
#include "ui/dialog/uimanager.h"
#include "ui/input/quilletfix.h"
#include "ui/tools/zouitools.h"

// The focus

void ZoDlgPanel::Focus(bool isFocus)
{
    HOOK_VOID(this, isFocus);
    // The old value is compared with the new one, so a repeated call with the same state does
    // nothing. Without this, a second Focus(true) would hide and record backgrounds again.
    if (std::exchange(mIsOnFocus, isFocus) == isFocus)
        return;
    if (isFocus)
        OnFocus();
    else
        OnUnfocus();
}

bool ZoDlgPanel::IsOnFocus() const
{
    HOOK(this);
    return mIsOnFocus;
}

void ZoDlgPanel::OnFocus()
{
    HOOK_VOID(this);
    HandleBackground(true);
}

void ZoDlgPanel::OnUnfocus()
{
    HOOK_VOID(this);
    HandleBackground(false);
}

// Gaining focus hides the other panels' backgrounds and remembers them in mHandledBgPanels. Losing
// it gives them back, but only to panels that still exist and are still shown.
void ZoDlgPanel::HandleBackground(bool isFocus)
{
    HOOK_VOID(this, isFocus);
    if (!WithBackground())
        return;
    if (isFocus)
    {
        HideOtherBackgrounds();
        return ShowBackground(true);
    }
    // The list is emptied before the loop, so a background is handed back once per focus.
    for (const DlgLink& link : std::exchange(mHandledBgPanels, {}))
        if (auto* const panel = static_cast<ZoDlgPanel*>(link.Get()); panel && panel->IsShow())
            panel->ShowBackground(true);
}

void ZoDlgPanel::HideOtherBackgrounds()
{
    // Only one background darkens the screen, so that of a dialog that is leaving goes at once.
    auto* const last = static_cast<ZoDlgPanel*>(msLastLeaving.Get());
    if (last && last->ShowState() == UIShowState::PlayHide)
    {
        // This panel is not put in mHandledBgPanels, so losing focus here does not bring its
        // background back. The flag is set directly because Focus(false) would also restore the
        // backgrounds that the leaving panel had hidden.
        last->ShowBackground(false);
        last->mIsOnFocus = false; // so that it has its background again if it is shown after all
    }
    for (const engine::Ref<ZoDlgPanel>& panel : UIManager::Instance().GetAllShownPanels())
        if (panel != this && panel->IsShowBackground())
        {
            panel->ShowBackground(false);
            mHandledBgPanels.emplace_back(panel.Get());
        }
}

void ZoDlgPanel::ShowBackground(bool isShow)
{
    HOOK_VOID(this, isShow);
    const engine::Ref<ZoDlgBackground> background = WithBackground() ? mBackground : nullptr;
    if (background && isShow)
        background->ShowBackground(mSetting()->BackgroundAlphaType, mSetting()->WithBackgroundFigure);
    else if (background)
        background->Hide();
}

bool ZoDlgPanel::IsShowBackground() const
{
    HOOK(this);
    return WithBackground() && mBackground && mBackground->IsShow();
}

// The scene behind it

void ZoDlgPanel::EnableBackgroundEffect(bool isEnable)
{
    HOOK_VOID(this, isEnable);
    // A pending delay is cancelled before the early returns below, so it ends even when the
    // setting is gone or effects are unavailable.
    if (!isEnable)
        mIsBeginBackgroundEffectShowDealy = false;
    const DlgPanelSetting* const setting = mSetting();
    if (!setting || setting->BackgroundSetting.BackgroundEffect == BackgroundEffectType::None ||
        PlatformInternal::ForceNoPanelBackgroundEffect || !SceneEffects::IsAvailable())
        return;
    // The count starts again with each call. With a DelayShowTime of 0.5, enabling only sets the
    // flag and the effect waits. With 0 it is switched on here, and disabling takes effect at once
    // whatever the delay.
    mCurBackgroundEffectShowDealyTime = 0;
    mTotalBackgroundEffectShowDealyTime = setting->BackgroundSetting.DelayShowTime;
    mIsBeginBackgroundEffectShowDealy = isEnable && mTotalBackgroundEffectShowDealyTime > 0;
    if (!mIsBeginBackgroundEffectShowDealy)
        RealEnableBackgroundEffect(isEnable);
}

void ZoDlgPanel::RealEnableBackgroundEffect(bool isEnable)
{
    HOOK_VOID(this, isEnable);
    if (!isEnable)
        SceneEffects::SwitchOff(this);
    else if (mSetting())
        SceneEffects::SwitchOn(this, mSetting()->BackgroundSetting);
}

void ZoDlgPanel::ChangeSceneSoundVolume(bool isChange)
{
    HOOK_VOID(this, isChange);
    const bool lowers = isChange && mSetting() && mSetting()->LowerSceneSoundVolume;
    // Each panel counts at most once in the total below, and takes away only what it has added
    // itself.
    if (std::exchange(mIsSoundLowered, lowers) == lowers)
        return;
    static int lowering = 0; // how many dialogs lower the sound, which comes back with the last one's end
    // Two panels that lower the sound bring this to 2. When one goes it is 1 and the sound stays
    // low, and at 0 it comes back. It is counted even without a sound manager, so that the pairs
    // stay balanced.
    lowering += lowers ? 1 : -1;
    if (ZoAudioMan* const sounds = ZoEngineRoot::SoundMan())
        sounds->LowerSceneSoundOnDialogShow(lowering > 0);
}

void ZoDlgPanel::LeaveScreen()
{
    mIsBeginBackgroundEffectShowDealy = false;
    SceneEffects::SwitchOff(this);
    ChangeSceneSoundVolume(false);
    // The listener is removed directly, because RegisterOuterAreaEvent does nothing once the
    // setting is off or missing.
    if (std::exchange(mIsOuterAreaEventRegistered, false))
        QuilletFix::RemoveOnTouchStart(this);
}

// Touches outside it

bool ZoDlgPanel::IsEnableOuterAreaEvent() const
{
    HOOK(this);
    return mSetting() && mSetting()->OuterAreaEvent.EnableOuterAreaEvent;
}

bool ZoDlgPanel::ExceptCollider() const
{
    HOOK(this);
    return !mSetting() || mSetting()->OuterAreaEvent.ExceptCollider;
}

void ZoDlgPanel::EnableOuterAreaEvent(bool isEnable)
{
    HOOK_VOID(this, isEnable);
    if (!mSetting())
        return;
    // A reference into the setting itself, which RegisterOuterAreaEvent reads again. When
    // disabling, true | false stays true, so the listener can be removed before the last line
    // writes false.
    bool& isOn = mSetting()->OuterAreaEvent.EnableOuterAreaEvent;
    isOn |= isEnable; // it registers and unregisters only while it is on
    if (mIsOuterAreaEventRegistered != isEnable)
        RegisterOuterAreaEvent(isEnable);
    isOn = isEnable;
}

void ZoDlgPanel::RegisterOuterAreaEvent(bool isRegister)
{
    HOOK_VOID(this, isRegister);
    // A closed panel may still unregister, but must not register again.
    if (!IsEnableOuterAreaEvent() || (isRegister && mIsClosed))
        return;
    mIsOuterAreaEventRegistered = isRegister;
    if (isRegister)
        QuilletFix::AddOnTouchStart(this, {this, &ZoDlgPanel::On_TouchStart});
    else
        QuilletFix::RemoveOnTouchStart(this);
}

void ZoDlgPanel::On_TouchStart(const engine::Gesture& gesture)
{
    HOOK_VOID(this, gesture);
    // Holds the panel while the click is handled, since that may close it.
    const engine::Ref<ZoDlgPanel> keep = this;
    // A dialog that this very touch has closed has made the one below it the top one.
    const bool isSpent = msOuterTouchFrame == engine::Time::FrameNumber() && UIPanelDepth() < msOuterTouchDepth;
    if (isSpent || !IsClickOnOuterArea(gesture.startPosition))
        return;
    // Noted before the click is handled, as that may close the panel. If the panel at depth 30
    // takes a touch in frame 100, one at depth 20 ignores it in that frame, but not a touch in
    // frame 101.
    msOuterTouchFrame = engine::Time::FrameNumber();
    msOuterTouchDepth = UIPanelDepth();
    OnClickOuterArea();
}

bool ZoDlgPanel::IsClickOnOuterArea(const engine::vec2& fingerPos) const
{
    HOOK(this, fingerPos);
    const Node* const hit = engine::UICamera::Raycast(fingerPos) ? engine::UICamera::GetRayHitObject() : nullptr;
    // Found by its layout, for a panel that is leaving counts as shown no more, but is touched all the same.
    const auto* const touched = hit ? hit->GetAbove<DlgPanelSetting>() : nullptr;
    const auto* const layer = touched ? touched->Get<engine::UIPanel>() : nullptr;
    // A touch on a panel that lies higher belongs to that panel, not to the area outside this one.
    if (!mSetting() || (layer && layer->depth() > UIPanelDepth()) || !IsMaxDepthPanelEnableOuterArea(this))
        return false;
    if (hit && ExceptCollider())
    {
        // The panel's own background counts as outside. It is tested before IsChild, which would
        // refuse it if it lies below the panel in the tree.
        if (mBackground && mBackground->IsShow() && mBackground->IsSameStellet(hit))
            return true;
        if (IsChild(&hit->GetTransform()))
            return false;
    }
    // Missing and inactive rectangles are skipped, and with an empty list the touch counts as
    // outside.
    return std::ranges::none_of(
        mSetting()->OuterAreaEvent.ExceptRects, [&](const engine::Ref<engine::UIRect>& rect)
        { return rect && rect->GetNode()->IsActive() && ZoUITools::IsScreenPosOnUIRect(fingerPos, rect); });
}

bool ZoDlgPanel::IsMaxDepthPanelEnableOuterArea(const ZoDlgPanel* panel)
{
    HOOK(panel);
    // Only panels with the outer area event on are compared. With depths 10 and 20 on and 30 off,
    // the one at 20 answers. If none has it on, top stays -1 and the result is false.
    int top = -1;
    for (const engine::Ref<ZoDlgPanel>& shown : UIManager::Instance().GetAllShownPanels())
        if (shown->IsEnableOuterAreaEvent())
            top = std::max(top, shown->UIPanelDepth());
    return top > -1 && panel && panel->UIPanelDepth() == top;
}

void ZoDlgPanel::OnClickOuterArea()
{
    HOOK_VOID(this);
    // A handler in the script that returns true keeps the panel open. Without a table, or with a
    // false result, the panel closes.
    const engine::Ref<ZoDlgLuaTable> table = mDlgLuaTable;
    if (!table || !table->OnClickOuterArea())
        Close();
}
