/*
 * Turns the press, click and drag events of a node into callbacks, sounds and changes of look.
 * OnPress starts and ends a press, Tick measures it and fires the long press and the repeated
 * ticks, and OnClick decides whether the click still counts. A lock and timers against fast clicks
 * stand before most callbacks. The default look and sounds are static, read once from a table and
 * shared by the buttons. Callbacks may hide or destroy the button, so several methods hold a
 * reference to it while they run.
 */
#include "ui/controls/buttons/dlgbutton.h"

#include "engine/core/console.h"
#include "engine/core/fields.h"
#include "engine/core/folders.h"
#include "engine/core/time.h"
#include "engine/physics/collider.h"
#include "engine/services/text.h"
#include "engine/widgets/events/uicamera.h"
#include "engine/widgets/sprites/uisprite.h"
#include "foundation/config/stringsmap.h"
#include "foundation/zoenginefileutil.h"
#include "frame/zoengineroot.h"
#include "script/hook.h"
#include "ui/controls/buttons/movealong.h"
#include "ui/dialog/uimanager.h"

using engine::Ref;

namespace
{

const auto registeredButton = engine::Register<DlgButton>("DlgButton").Base<DlgViewBaseSetting>();
const bool buttonEventsAreNamed = engine::Enumeration::Enter<DlgButton::ButtonEvent>(
    {{"Click", 0}, {"PressDown", 1}, {"PressUp", 2}, {"LongPress", 3}, {"KeepPressTick", 4}});

} // namespace

DlgButton::DlgButton() = default;
DlgButton::~DlgButton() = default;

// Callbacks

void DlgButton::SetOnClickCallback(const ButtonDelegate& callback)
{
    HOOK_VOID(this, callback);
    // There is one place for each event, so a second call replaces the first callback. OnRelease
    // and Dead empty these places.
    mCallbacks.click = callback;
}

void DlgButton::SetOnDoubleClickCallback(const ButtonDelegate& callback)
{
    HOOK_VOID(this, callback);
    mCallbacks.doubleClick = callback;
}

void DlgButton::SetOnPressDownCallback(const ButtonDelegate& callback)
{
    HOOK_VOID(this, callback);
    mCallbacks.pressDown = callback;
}

void DlgButton::SetOnPressUpCallback(const ButtonDelegate& callback)
{
    HOOK_VOID(this, callback);
    mCallbacks.pressUp = callback;
}

void DlgButton::SetOnPressUpDetailCallback(const ButtonDetailDelegate& callback)
{
    HOOK_VOID(this, callback);
    mCallbacks.pressUpDetail = callback;
}

void DlgButton::SetOnLongPressCallback(const ButtonDelegate& callback)
{
    HOOK_VOID(this, callback);
    mCallbacks.longPress = callback;
}

void DlgButton::SetKeepPressTickCallback(const ButtonDelegate& callback)
{
    HOOK_VOID(this, callback);
    mCallbacks.keepPressTick = callback;
}

void DlgButton::SetOnDragOutSelfCallback(const ButtonDelegate& callback)
{
    HOOK_VOID(this, callback);
    mCallbacks.dragOutSelf = callback;
}

void DlgButton::SetOnDragOverSelfCallback(const ButtonDelegate& callback)
{
    HOOK_VOID(this, callback);
    mCallbacks.dragOverSelf = callback;
}

void DlgButton::SetOnClickLockCallback(const ButtonLockDelegate& callback, const script::Value& data)
{
    HOOK_VOID(this, callback, data);
    // Runs instead of the click callback while the button is locked, and gets the data stored with
    // it.
    mCallbacks.lockClick = callback;
    mLockData = data;
}

// Events

void DlgButton::OnPress(bool pressed)
{
    HOOK_VOID(this, pressed);
    // An event that mHold does not follow ends here, before any state has changed.
    if (!mHold.Follows(pressed))
        return;
    // The callbacks below may drop the last other reference, and members are still used after
    // them.
    const Ref<DlgButton> keep = this;
    mIsPressed = pressed;
    if (pressed)
    {
        // Remembered to tell at the release whether the button still stands for the same item.
        mPressedItems = Items();
        OnPressDown();
        // The frame that the finger came down in is no part of the press: a hitch would make a tap a long press.
        mKeepPressingTime = mPressDownTime = -engine::Time::UnscaledFrame();
        // With a frame of 0.3 s both timers start at -0.3, and a first tick of that length brings
        // them to 0.
        mCanTrigLongpress = true;
    }
    else
    {
        engine::UITouch* const touch = engine::UICamera::currentTouch;
        // If the numbers have changed during the press, the click would go to another item than
        // the one pressed, so it is called off.
        if (touch && Items() != mPressedItems)
            touch->clickNotification = engine::UITouch::ClickNotification::None;
        // Without a current touch the release counts as outside the button.
        OnPressUp(touch && touch->current == GetNode());
        ClearLongPress();
    }
    // Applied for a locked button too, since the lock only ends OnPressDown and OnPressUp early.
    SelectChange::ApplyClickChanges(ClickChanges, pressed);
}

void DlgButton::OnPressDown()
{
    HOOK_VOID(this);
    if (mIsLocked || IsTooSoon())
        return;
    // Notes that this press got past both checks, so that its release is heard as well.
    mIsPressHeard = true;
    PlaySound(ButtonEvent::PressDown);
    GetOnPressDownCallback()();
}

void DlgButton::OnPressUp(bool isOnBtn)
{
    HOOK_VOID(this, isOnBtn);
    // Taken and cleared before the checks. If a click resets the timer during a heard press, the
    // release still passes, but a lock swallows it in any case.
    const bool endsHeardPress = std::exchange(mIsPressHeard, false); // another finger may just have clicked
    if (mIsLocked || (IsTooSoon() && !endsHeardPress))
        return;
    const Ref<DlgButton> keep = this;
    PlaySound(ButtonEvent::PressUp);
    GetOnPressUpDetailCallback()(isOnBtn);
    GetOnPressUpCallback()();
}

void DlgButton::OnClick()
{
    HOOK_VOID(this);
    if (IsTooSoon())
        return;
    // Comes before the long press check, so a click that is dropped there also starts the waiting
    // time anew.
    if (AvoidFastClick)
        mLastClickAddedTime = 0;
    // ClearLongPress leaves mPressDownTime alone, so the length of the press is still known after
    // the release. With a LongPressTime of 0.5 s, a press of 0.6 s gives no click.
    if (!AllowClickOnLongPress && mPressDownTime >= LongPressTime)
        return;
    PlaySound(ButtonEvent::Click);
    // The sound has played by now, locked or not. The callback gets its own Value, so it may set
    // new lock data while it runs.
    if (mIsLocked)
        mCallbacks.lockClick(script::Value(mLockData));
    else
        GetOnClickCallback()();
}

void DlgButton::OnDoubleClick()
{
    HOOK_VOID(this);
    // The limit itself is still too fast: with a minimum of 0.3 s, a double click at exactly 0.3 s
    // is ignored.
    if (mIsLocked || (AvoidFastDoubleClick && mLastDoubleClickTime <= FastDoubleClickTimeMin))
        return;
    mLastDoubleClickTime = 0;
    GetOnDoubleClickCallback()();
}

void DlgButton::OnLongPress_NoneWivel()
{
    HOOK_VOID(this);
    if (mIsLocked)
        return;
    PlaySound(ButtonEvent::LongPress);
    GetOnLongPressCallback()();
}

void DlgButton::OnKeepPressTick()
{
    HOOK_VOID(this);
    if (mIsLocked)
        return;
    PlaySound(ButtonEvent::KeepPressTick);
    GetKeepPressTickCallback()();
}

void DlgButton::OnDragOut(engine::Node* draggedObject)
{
    HOOK_VOID(this, draggedObject);
    // Drags that began on other nodes are not reported.
    if (draggedObject == GetNode())
        mCallbacks.dragOutSelf();
}

void DlgButton::OnDragOver(engine::Node* draggedObject)
{
    HOOK_VOID(this, draggedObject);
    if (draggedObject == GetNode())
        mCallbacks.dragOverSelf();
}

void DlgButton::SimulateClick()
{
    HOOK_VOID(this);
    // Passes through all checks of a real click, unlike the simulated presses, which first set the
    // timer.
    OnClick();
}

void DlgButton::SimulatePressDown()
{
    HOOK_VOID(this);
    // Makes the last click count as long past. Adding frame times to FLT_MAX leaves it as it is.
    // Neither mIsPressed nor the long press is set, so no ticks follow.
    mLastClickAddedTime = FLT_MAX;
    OnPressDown();
}

void DlgButton::SimulatePressUp(bool isOnBtn)
{
    HOOK_VOID(this, isOnBtn);
    mLastClickAddedTime = FLT_MAX;
    OnPressUp(isOnBtn);
}

void DlgButton::SimulateLongPress()
{
    HOOK_VOID(this);
    OnLongPress_NoneWivel();
}

std::string DlgButton::GetDefaultSoundName() const
{
    HOOK(this);
    return msButtonDefaultSound;
}

void DlgButton::PlaySound(ButtonEvent event) const
{
    // A button has sound for one event only, the one chosen in its settings.
    if (!Sound.EnableSound || Sound.Event != event)
        return;
    if (const std::string path = Sound.UseDefault ? GetDefaultSoundName() : Sound.CustomSoundName; !path.empty())
        UIManager::Instance().PlaySound(path);
}

// Timers

void DlgButton::Tick()
{
    HOOK_OVER_VOID(DlgViewBaseSetting::Tick(), this);
    const float seconds = engine::Time::UnscaledFrame();
    if (mIsPressed)
        mPressDownTime += seconds;
    if (AvoidFastClick)
        mLastClickAddedTime += seconds;
    if (AvoidFastDoubleClick)
        mLastDoubleClickTime += seconds;
    TickLongPress(seconds);
    TickSurroundEffect(seconds);
}

void DlgButton::TickLongPress(float seconds)
{
    if (!mEnable) // since its finger came down: a "+" that has reached the most must not go on counting
        return;
    if (const engine::UITouch* const touch = mHold.Touch(); touch && !touch->MayClick())
        mCanTrigLongpress = false; // it scrolls
    // The item under the finger was exchanged, so neither the long press nor its ticks may go on
    // for the new one.
    if (mIsPressed && Items() != mPressedItems)
        ClearLongPress();
    // Time is added only while a long press is possible. With a LongPressTime of 0.5 s and frames
    // of 0.2 s, the sums are 0.2, 0.4 and 0.6, and the third fires.
    if (mCanTrigLongpress && (mKeepPressingTime += seconds) >= LongPressTime)
    {
        OnLongPress_NoneWivel();
        // The first tick comes together with the long press, without waiting for
        // PressTickDeltaTime.
        OnKeepPressTick();
        // A callback that hid the button has ended the press, and no release will come.
        const bool isStillHeld = mCanTrigLongpress;
        ClearLongPress();
        // Must follow ClearLongPress, which resets this flag as well.
        mStartPressTick = isStillHeld;
    }
    // Written as a negation so that a value that is not a number is refused too.
    if (!(PressTickDeltaTime >= PRESS_TICK_DELTA_TIME_MIN))
        engine::Console::Error("PressTickDeltaTime < PRESS_TICK_DELTA_TIME_MIN : " +
                               engine::Text(PRESS_TICK_DELTA_TIME_MIN));
    else if (mStartPressTick && (mPressTickAddedTime += seconds) > PressTickDeltaTime)
    {
        OnKeepPressTick();
        // The rest is dropped: with an interval of 0.1 s and frames of 0.04 s, a tick comes every
        // 0.12 s.
        mPressTickAddedTime = 0;
    }
}

std::vector<int> DlgButton::Items() const
{
    std::vector<int> items;
    // Goes from this node up to the root. A button with item 0 inside one with item 5 gives {0,
    // 5}, so a change in either is noticed.
    for (const engine::Node* node = GetNode(); node; node = node->Parent())
        if (const auto* const button = node->Get<DlgButton>())
            items.push_back(button->Item());
    return items;
}

void DlgButton::ClearLongPress()
{
    mKeepPressingTime = mPressTickAddedTime = 0;
    mCanTrigLongpress = mStartPressTick = false;
}

// Life

void DlgButton::LoadClickConf()
{
    // The log console's button starts before the tables are unpacked.
    if (ZoEngineRoot::LoadFromBundle() && !engine::Folders::Exists(ZoEngineFileUtil::GetDBDirPath()))
        return;
    StringsMap conf;
    // msIsLoaded stays false on a failure, and the next button that asks tries again.
    if (!conf.LoadData(CLICK_CONF_PATH))
        return;
    const auto read = [&conf](const char* key)
    {
        // A missing key gives an empty string, for which PlaySound plays nothing.
        const std::string* value = conf.GetString(key);
        return value ? *value : "";
    };
    msIsLoaded = true;
    msDefaultClickChanges = SelectChange::ParseClickChanges(&conf);
    msButtonDefaultSound = read("BUTTON_DEFAULT_SOUND");
    msCellDefaultSound = read("CELL_DEFAULT_SOUND");
}

void DlgButton::LoadDefaultClickChanges()
{
    HOOK_VOID(this);
    if (!msIsLoaded)
        LoadClickConf();
    // Without the default effect, the changes set for this button itself stay.
    if (!WithDefaultEffect || msDefaultClickChanges.empty() || !GetNode())
        return;
    ClickChanges.clear();
    // Each button needs its own copies, because SetTarget binds a change to one transform.
    for (const Ref<SelectChange>& change : msDefaultClickChanges)
        ClickChanges.emplace_back(change->Clone())->SetTarget(&GetTransform());
}

void DlgButton::First()
{
    HOOK_OVER_VOID(DlgViewBaseSetting::First(), this);
    DlgViewBaseSetting::First();
    CustomChanges.test = false;
    if (SurroundProperty.AddEffectOnStart && !mIsSurrounded)
        ShowSurroundEffect(true);
    LoadDefaultClickChanges();
}

void DlgButton::Enabled()
{
    HOOK_OVER_VOID(DlgViewBaseSetting::Enabled(), this);
    DlgViewBaseSetting::Enabled();
    // What was left of an earlier press must not go on when the button comes back.
    ClearAllStates();
    if (std::exchange(mIsSetRedPointWhenInactive, false)) // first, since the request may have to wait again
        ShowRedPoint(mIsShowRedPointWhenInactive, mRedPointTypeWhenInactive);
    if (SurroundProperty.AddEffectOnStart && IsSurrounded()) // its effect went when the dialog was closed
        ShowSurroundEffect(true);
}

void DlgButton::Disabled()
{
    HOOK_OVER_VOID(DlgViewBaseSetting::Disabled(), this);
    DlgViewBaseSetting::Disabled();
    mHold.Loosen();
    ClearAllStates();
}

void DlgButton::Focused(bool focus)
{
    HOOK_OVER_VOID(DlgViewBaseSetting::Focused(focus), this, focus);
    DlgViewBaseSetting::Focused(focus);
    // Gaining the focus clears a press just as losing it does.
    ClearAllStates();
}

void DlgButton::Hide()
{
    HOOK_OVER_VOID(DlgViewBaseSetting::Hide(), this);
    // Keeps the button alive until its states are cleared, even if hiding it drops other
    // references.
    const Ref<DlgButton> keep = this;
    DlgViewBaseSetting::Hide();
    ClearAllStates();
}

void DlgButton::OnRelease()
{
    HOOK_OVER_VOID(DlgViewBaseSetting::OnRelease(), this);
    DlgViewBaseSetting::OnRelease();
    // The lock data stays here. Only Dead clears that too.
    mCallbacks = {};
}

void DlgButton::Dead()
{
    mCallbacks = {};
    mLockData = {};
    ClickChanges.clear();
    GrayChanges.clear();
    CustomChanges = {};
    for (CustomStateGroupSet& group : CustomChangeGroups) // one of them may be running
        group.StateChanges.clear();
    // Comes last, after the button has let go of its own callbacks and changes.
    DlgViewBaseSetting::Dead();
}

void DlgButton::SoundSetting::Describe(engine::Fields& f)
{
    // The strings are the keys of the fields and need not follow a renamed member.
    f("EnableSound", EnableSound);
    f("Event", Event);
    f("UseDefault", UseDefault);
    f("CustomSoundName", CustomSoundName);
}

void DlgButton::Describe(engine::Fields& f)
{
    // One list serves layouts and copies, so a new field that either of them needs has to be added
    // here.
    DlgViewBaseSetting::Describe(f);
    f("NoGrayWidgets", NoGrayWidgets);
    f("NoGrayWidgetParents", NoGrayWidgetParents);
    f("WithDefaultEffect", WithDefaultEffect);
    f("ClickChanges", ClickChanges);
    f("WithDefaultGray", WithDefaultGray);
    f("GrayChanges", GrayChanges);
    f("CustomChangeGroups", CustomChangeGroups);
    f("CustomChanges", CustomChanges);
    f("Sound", Sound);
    f("SurroundProperty", SurroundProperty);
    f("RedPoint", RedPoint);
    f("LongPressTime", LongPressTime);
    f("PressTickDeltaTime", PressTickDeltaTime);
    f("AvoidFastClick", AvoidFastClick);
    f("FastClickTimeMin", FastClickTimeMin);
    f("AvoidFastDoubleClick", AvoidFastDoubleClick);
    f("FastDoubleClickTimeMin", FastDoubleClickTimeMin);
    f("AllowClickOnLongPress", AllowClickOnLongPress);

    // No layout has these, but a copy needs them to lose the look that it has got.
    f("mLockType", mLockType);
    f("mEnable", mEnable);
    f("mIsGray", mIsGray);
    f("mIsHighlight", mIsHighlight);
    f("mCurCustomState", mCurCustomState);
    f("mRedPointNode", mRedPointNode);
    f("mRedPointIcon", mRedPointIcon);
    f("mRedPointType", mRedPointType);
    f("mEffectNode", mEffectNode);
    f("mMoveAlongNode", mMoveAlongNode);
}
