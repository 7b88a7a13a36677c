#pragma once

#include "engine/widgets/events/touchhold.h"
#include "script/value.h"
#include "ui/controls/buttons/selectchange.h"
#include "ui/dialog/settings/dlgviewbasesetting.h"

#include <array>
#include <cfloat>
#include <memory>
#include <optional>

class MoveAlongBase;
namespace engine
{
class Collider;
}

/// Makes a node with a collider a button: touches become events for scripts, and the button has a look for being
/// pressed, gray, highlighted or locked. Those states are in dlgbuttonstates.cpp, its badge and trail in
/// dlgbuttonlooks.cpp.
class DlgButton : public DlgViewBaseSetting, public engine::TouchHandler
{
public:
    using ButtonDelegate = engine::Callback<void()>;
    using ButtonDetailDelegate = engine::Callback<void(bool isOnBtn)>;
    using ButtonLockDelegate = engine::Callback<void(const script::Value& data)>;

    enum class ButtonEvent
    {
        Click,
        PressDown,
        PressUp,
        LongPress,
        KeepPressTick
    };
    enum class LockType
    {
        None,
        ShowLock,
        Gray,
        LockAndGray,
        Hide
    };
    enum class RedPointType
    {
        None = -1,
        Warning,
        Red,
        Yellow,
        TimeLimit,
        New,
        Lock
    };
    enum class RedPointPivot
    {
        BottomLeft,
        TopLeft,
        TopRight,
        BottomRight
    };
    enum class RedPointDepth
    {
        HigherThanTarget,
        MaxInButton,
        CustomDepth
    };
    enum class EffectSurroundType
    {
        Rect,
        Circle,
        Polygon
    };
    // clang-format off
    enum class CustomChangesState
    {
        None = -1,
        State1, State2, State3, State4, State5, State6, State7, State8, State9, State10,
        State11, State12, State13, State14, State15, State16, State17, State18, State19, State20
    };
    // clang-format on

    struct SoundSetting
    {
        bool EnableSound = true;
        ButtonEvent Event = ButtonEvent::Click;
        bool UseDefault = true;
        std::string CustomSoundName;

        void Describe(engine::Fields& f);
    };
    struct RedPointSetting
    {
        bool Test = false; // for the layout's preview
        RedPointType TestType = RedPointType::Red;
        engine::Ref<engine::UIWidget> Target; // null: the button's own
        RedPointPivot Pivot = RedPointPivot::TopRight;
        engine::vec3 PivotOffset{0};
        RedPointDepth DepthType = RedPointDepth::HigherThanTarget;
        int customDepth = -1;

        void Describe(engine::Fields& f);
    };
    struct SurroundEffectProperty
    {
        bool EnableSurroundEffect = false; // hides the trail while the button moves
        bool AddEffectOnStart = false;
        EffectSurroundType SurrondType = EffectSurroundType::Rect;
        float Speed = 1;
        engine::Ref<engine::UIWidget> Target; // null: the button's own
        std::vector<engine::vec3> Vertexes;

        void Describe(engine::Fields& f);
    };
    /// The looks of the 20 custom states, each a list of changes. Layouts call the lists "State1Changes" to
    /// "State20Changes".
    struct CustomStateChanges
    {
        CustomChangesState testState = CustomChangesState::None; // for the layout's preview
        bool test = false;
        std::array<SelectChange::List, 20> StateChanges;

        /// The changes of a state; null for what is no state.
        const SelectChange::List* GetChangesByButtonState(CustomChangesState state) const;
        /// Takes back the changes of the current state and makes those of the next, which becomes the current one.
        void Switch(CustomChangesState& current, CustomChangesState next) const;
        void Describe(engine::Fields& f);
    };
    struct CustomStateGroupSet
    {
        int GroupID = 0;
        SelectChange::List StateChanges;

        const SelectChange::List& GetStateChanges() const { return StateChanges; }
        /// The changes of the first group with that id; null when there is none.
        static const SelectChange::List* Find(const std::vector<CustomStateGroupSet>& groups, int groupID);
        void Describe(engine::Fields& f);
    };

    static constexpr float PRESS_TICK_DELTA_TIME_MIN = 0.1f, STATIC_TICK_TIME_MIN = 0.5f; // seconds
    static constexpr char EFFECT_PATH[] = "Effect&UI&Prefabs&UI_TuoWei";
    static constexpr char CLICK_CONF_PATH[] = "Assets&Resources&Config&default_click_conf.txt";
    static constexpr std::array RED_POINT_ICONS{"common_ico_warning",   "RedPoint",       "common_ico_yellow",
                                                "common_ico_timelimit", "common_ico_new", "common_ico_lock"};

    // Graying and highlighting spare these widgets, and all below these parents.
    std::vector<engine::Ref<engine::UIWidget>> NoGrayWidgets;
    std::vector<engine::Ref<engine::Transform>> NoGrayWidgetParents;
    /// With this, the changes of the click configuration take the place of ClickChanges.
    bool WithDefaultEffect = true;
    SelectChange::List ClickChanges;
    /// Without this, the button shows that it is gray by GrayChanges, and its widgets keep their colours.
    bool WithDefaultGray = true;
    SelectChange::List GrayChanges;
    std::vector<CustomStateGroupSet> CustomChangeGroups;
    CustomStateChanges CustomChanges;
    SoundSetting Sound;
    SurroundEffectProperty SurroundProperty;
    RedPointSetting RedPoint;
    // All times are seconds.
    float LongPressTime = 1.2f, PressTickDeltaTime = 0.6f;
    bool AvoidFastClick = true, AvoidFastDoubleClick = true;
    float FastClickTimeMin = 0.2f, FastDoubleClickTimeMin = 0.2f;
    bool AllowClickOnLongPress = true;

    DlgButton();
    ~DlgButton() override;

    // One callback for each event
    void SetOnClickCallback(const ButtonDelegate& callback);
    void SetOnDoubleClickCallback(const ButtonDelegate& callback);
    void SetOnPressDownCallback(const ButtonDelegate& callback);
    void SetOnPressUpCallback(const ButtonDelegate& callback);
    /// The callback hears whether the finger was still on the button.
    void SetOnPressUpDetailCallback(const ButtonDetailDelegate& callback);
    /// The callback comes once the button was held for its LongPressTime: 1.2 s, unless the layout says otherwise.
    void SetOnLongPressCallback(const ButtonDelegate& callback);
    /// The callback comes at each long press, and then again and again until the button is let go.
    void SetKeepPressTickCallback(const ButtonDelegate& callback);
    /// The callback comes when the finger that has pressed the button leaves it.
    void SetOnDragOutSelfCallback(const ButtonDelegate& callback);
    /// The callback comes when that finger is back on the button.
    void SetOnDragOverSelfCallback(const ButtonDelegate& callback);
    /// Sets the callback that gets the clicks, and `data` with them, while the button is locked.
    void SetOnClickLockCallback(const ButtonLockDelegate& callback, const script::Value& data);
    ButtonDelegate GetOnClickCallback() const { return mCallbacks.click; }
    ButtonDelegate GetOnDoubleClickCallback() const { return mCallbacks.doubleClick; }
    ButtonDelegate GetOnPressDownCallback() const { return mCallbacks.pressDown; }
    ButtonDelegate GetOnPressUpCallback() const { return mCallbacks.pressUp; }
    ButtonDetailDelegate GetOnPressUpDetailCallback() const { return mCallbacks.pressUpDetail; }
    ButtonDelegate GetOnLongPressCallback() const { return mCallbacks.longPress; }
    ButtonDelegate GetKeepPressTickCallback() const { return mCallbacks.keepPressTick; }

    // These only raise the event: the button's look does not change, and no timer starts.
    void SimulateClick();
    void SimulatePressDown();
    void SimulatePressUp(bool isOnBtn);
    void SimulateLongPress();

    // States
    /// Sends clicks to the lock callback instead, and shows that as `lockType` says. What an earlier lock has done
    /// stays.
    void LockClick(LockType lockType);
    void UnlockClick();
    /// Switches whether touches reach the button. It is gray meanwhile if `setGray` is set.
    virtual void SetEnable(bool isEnable, bool setGray = true);
    virtual bool IsEnable() const;
    /// Grays the widgets below the button that were there at the first graying or highlighting. All come out of it.
    virtual void SetGray(bool isGray, bool forceSet = false);
    bool IsGray() const;
    /// For whoever has taken the gray from all below a node: a button there is still gray if it is disabled or its lock
    /// grays it, and no longer counts as gray otherwise.
    static void SettleGrays(const engine::Node* node);
    void SetHighlight(bool isHighlight);
    bool IsHighlight() const;
    bool NoGrayContains(const engine::UIWidget* widget) const;
    /// Takes all looks back, for a cell that is used again. IsGray and IsHighlight keep their answers.
    virtual void ClearAllChanges();
    virtual std::string GetDefaultSoundName() const;

    // The badge
    /// Shows or hides the badge. While the badge's target is inactive, the request waits for the button's next enable.
    void ShowRedPoint(bool isShow, RedPointType type = RedPointType::Red);
    /// The badge's type in the last request that had to wait, which is not always the one that shows.
    RedPointType GetRedPointType() const;
    bool IsRedPointNodeShow() const;
    engine::Transform* GetRedPointParent();
    engine::vec3 GetRedPointLocalPos();
    int GetWidgetMaxDepth();
    void TickTestRedPoint();

    // The trail that runs around it
    /// Lets a trail of light run around the button.
    void ShowSurroundEffect(bool isShow);
    void ShowEffectNode(bool isShow);
    bool HasEffect() const;
    /// Whether the trail is switched on; its node may be hidden for now.
    bool IsSurrounded() const { return mIsSurrounded.value_or(false); }

    // Custom states. A button is in one of them at a time. The changes of a group are made, but never taken back.
    /// Gives the button one of the looks that its layout has for these states, and takes the one before back.
    void SetCustomState(CustomChangesState state);
    CustomChangesState GetCustomState() const;
    void SetCustomStateByGroupID(int groupID);
    const SelectChange::List* GetCustomStateByGroupID(int groupID) const;

    void OnPress(bool pressed) override;
    void OnClick() override;
    void OnDoubleClick() override;
    void OnDragOut(engine::Node* draggedObject) override;
    void OnDragOver(engine::Node* draggedObject) override;

    void Hide() override;
    void Tick() override;
    void OnRelease() override;
    void First() override;
    void Enabled() override;
    void Disabled() override;
    void Focused(bool focus) override;
    void Describe(engine::Fields& f) override;

protected:
    virtual void OnPressDown();
    virtual void OnPressUp(bool isOnBtn);
    virtual void OnLongPress_NoneWivel();
    virtual void OnKeepPressTick();
    bool HasHightlightChange() const;
    /// The index of the item that the button shows, if it is a recycling list's cell.
    virtual int Item() const { return -1; }
    void Dead() override;

    static inline std::string msButtonDefaultSound, msCellDefaultSound;

private:
    using Widgets = std::vector<engine::Ref<engine::UIWidget>>;
    struct Callbacks
    {
        ButtonDelegate click, doubleClick, pressDown, pressUp, longPress, keepPressTick, dragOutSelf, dragOverSelf;
        ButtonDetailDelegate pressUpDetail;
        ButtonLockDelegate lockClick;
    };

    static void LoadClickConf();
    void LoadDefaultClickChanges();
    bool IsTooSoon() const { return AvoidFastClick && mLastClickAddedTime <= FastClickTimeMin; }
    void PlaySound(ButtonEvent event) const;
    /// The items that the button stands for, its own and those above. Who has pressed it for others doesn't click it.
    std::vector<int> Items() const;
    void TickLongPress(float seconds);
    void ClearLongPress();
    void ClearAllStates();
    const Widgets& CollectWidgets();
    bool IsGrayable(const engine::UIWidget& widget) const;
    void GrayWidgets(bool isGray);
    bool HasLostGray();
    void HighlightWidgets(bool isHighlight);
    void EndForNewWidgets(void (DlgButton::*look)(bool));

    void CheckRedPointTarget();
    void CreateRedPoint();
    MoveAlongBase* CreateMoveAlong();
    void CreateEffectNodes();
    void AddTrail();
    void TickSurroundEffect(float seconds);

    static inline SelectChange::List msDefaultClickChanges;
    static inline bool msIsLoaded = false;

    Callbacks mCallbacks;
    engine::TouchHold mHold;
    std::vector<int> mPressedItems;
    bool mIsPressed = false, mIsPressHeard = false, mCanTrigLongpress = false, mStartPressTick = false;
    float mPressDownTime = 0, mKeepPressingTime = 0, mPressTickAddedTime = 0;
    float mLastClickAddedTime = FLT_MAX, mLastDoubleClickTime = 0;

    bool mIsLocked = false;
    LockType mLockType = LockType::None;
    script::Value mLockData;
    bool mEnable = true, mIsGray = false, mIsHighlight = false;
    std::optional<Widgets> mWidgets;
    engine::Ref<engine::Collider> mCollider;
    CustomChangesState mCurCustomState = CustomChangesState::None;

    engine::Ref<engine::Node> mRedPointNode;
    engine::Ref<engine::UISprite> mRedPointIcon;
    RedPointType mRedPointType = RedPointType::None, mRedPointTypeWhenInactive = RedPointType::None;
    bool mIsSetRedPointWhenInactive = false, mIsShowRedPointWhenInactive = false;

    engine::Ref<engine::Node> mEffectNode, mMoveAlongNode;
    engine::Ref<MoveAlongBase> mCurMoveAlong;
    engine::vec3 mLastPos{0};
    float mStaticTickAddedTime = 0;
    std::optional<bool> mIsSurrounded; // none: as the layout says
};
