/*
 * Keeps flags for lock, enabling, gray and highlight, and turns them into changes of the widgets
 * below the button. SetGray and SetHighlight act when their flag changes, or for gray also by
 * force, on a list that CollectWidgets fills once. Since gray can be taken from outside, by a
 * button further up for one, SettleGrays finds the buttons that lost theirs and decides from
 * mEnable and the lock type whether it comes back. Custom states apply lists of changes instead,
 * after which a gray button is grayed again.
 */
#include "ui/controls/buttons/dlgbutton.h"

#include "engine/core/fields.h"
#include "engine/physics/collider.h"
#include "engine/widgets/sprites/uisprite.h"
#include "engine/widgets/uiwidget.h"
#include "script/hook.h"

namespace
{

engine::Enumeration::Members CustomStateNames()
{
    engine::Enumeration::Members names{{"None", -1}};
    // State1 is 0 and State20 is 19, so the number in a name is one ahead of its value.
    for (int state = 0; state <= static_cast<int>(DlgButton::CustomChangesState::State20); ++state)
        names.emplace_back("State" + std::to_string(state + 1), state);
    return names;
}

bool GraysToo(DlgButton::LockType lockType)
{
    return lockType == DlgButton::LockType::Gray || lockType == DlgButton::LockType::LockAndGray;
}

const bool lockTypesAreNamed = engine::Enumeration::Enter<DlgButton::LockType>(
    {{"None", 0}, {"ShowLock", 1}, {"Gray", 2}, {"LockAndGray", 3}, {"Hide", 4}});
const bool customStatesAreNamed = engine::Enumeration::Enter<DlgButton::CustomChangesState>(CustomStateNames());

} // namespace

// Locked, disabled, gray and highlighted

void DlgButton::LockClick(LockType lockType)
{
    HOOK_VOID(this, lockType);
    // This comes before the badge, because ShowRedPoint grays the padlock only on a locked button.
    mIsLocked = true;
    mLockType = lockType;
    if (lockType == LockType::ShowLock || lockType == LockType::LockAndGray)
        ShowRedPoint(true, RedPointType::Lock);
    if (GraysToo(lockType))
        SetGray(true);
    if (lockType == LockType::Hide)
        Show(false);
}

void DlgButton::UnlockClick()
{
    HOOK_VOID(this);
    // Both lock fields are cleared first, so that GrayWidgets no longer spares the padlock. The
    // old type tells what to undo, which covers the last lock alone: after Gray and then Hide, the
    // button is shown but stays gray.
    mIsLocked = false;
    const LockType lockType = std::exchange(mLockType, LockType::None);
    if (lockType == LockType::ShowLock || lockType == LockType::LockAndGray)
        ShowRedPoint(false, RedPointType::Lock);
    if (GraysToo(lockType))
        SetGray(false);
    if (lockType == LockType::Hide)
        Show(true);
}

void DlgButton::SetEnable(bool isEnable, bool setGray)
{
    HOOK_VOID(this, isEnable, setGray);
    if (!mCollider)
        mCollider = Get<engine::Collider>();
    // Without a collider mEnable keeps its value, though the gray below is still set.
    if (mCollider)
        mCollider->Enable(mEnable = isEnable);
    if (setGray)
        SetGray(!isEnable);
}

bool DlgButton::IsEnable() const
{
    HOOK(this);
    return mEnable;
}

void DlgButton::SetGray(bool isGray, bool forceSet)
{
    HOOK_VOID(this, isGray, forceSet);
    const bool hasChanged = std::exchange(mIsGray, isGray) != isGray;
    if (!hasChanged && !forceSet)
        return;
    // GrayWidgets does nothing without a list, so the list must be filled before it.
    if (WithDefaultGray)
        CollectWidgets();
    GrayWidgets(isGray);
    if (hasChanged && !isGray && WithDefaultGray)
        EndForNewWidgets(&DlgButton::GrayWidgets);
    // Buttons further down may have lost a gray of their own just now. This button is passed over,
    // as its mIsGray is already false, and so the calls come to an end.
    if (!isGray && WithDefaultGray)
        SettleGrays(GetNode());
}

bool DlgButton::IsGray() const
{
    HOOK(this);
    return mIsGray;
}

bool DlgButton::HasLostGray()
{
    const auto hasLost = [this](const engine::Ref<engine::UIWidget>& widget)
    { return widget && IsGrayable(*widget) && !widget->IsGray(); };
    return mIsGray && WithDefaultGray && std::ranges::any_of(CollectWidgets(), hasLost);
}

void DlgButton::SettleGrays(const engine::Node* node)
{
    if (!node)
        return;
    // A disabled button gets true here and is grayed again, which needs the force because its
    // mIsGray is still true. One that is enabled and has no graying lock gets false, which
    // corrects its flag and ends the rest of its gray.
    for (DlgButton* const button : node->GetAllBelow<DlgButton>(true))
        if (button->HasLostGray())
            button->SetGray(!button->mEnable || GraysToo(button->mLockType), true);
}

void DlgButton::SetHighlight(bool isHighlight)
{
    HOOK_VOID(this, isHighlight);
    if (std::exchange(mIsHighlight, isHighlight) == isHighlight)
        return;
    CollectWidgets();
    HighlightWidgets(isHighlight);
    if (!isHighlight)
        EndForNewWidgets(&DlgButton::HighlightWidgets);
}

bool DlgButton::IsHighlight() const
{
    HOOK(this);
    return mIsHighlight;
}

bool DlgButton::HasHightlightChange() const
{
    HOOK(this);
    return SelectChange::HasHighlightChange(ClickChanges) || SelectChange::HasHighlightChange(msDefaultClickChanges);
}

bool DlgButton::NoGrayContains(const engine::UIWidget* widget) const
{
    HOOK(this, widget);
    const engine::Node* node = widget ? widget->GetNode() : nullptr;
    return node && (std::ranges::any_of(NoGrayWidgets, [&](const auto& spared) { return spared.Get() == widget; }) ||
                    std::ranges::any_of(NoGrayWidgetParents, [&](const auto& parent)
                                        { return parent && node->IsBelow(parent->GetNode()); }));
}

const DlgButton::Widgets& DlgButton::CollectWidgets()
{
    // An empty list counts as collected too. Widgets may be gone later, so whoever goes through
    // the list checks each for null.
    if (!mWidgets)
    {
        const auto found =
            GetNode() ? GetNode()->GetAllBelow<engine::UIWidget>(true) : std::vector<engine::UIWidget*>();
        mWidgets.emplace(found.begin(), found.end());
    }
    return *mWidgets;
}

bool DlgButton::IsGrayable(const engine::UIWidget& widget) const
{
    // The exact type matters: a plain UIWidget is left out, while sprites and other derived
    // widgets are grayed.
    return typeid(widget) != typeid(engine::UIWidget) && !NoGrayContains(&widget);
}

void DlgButton::GrayWidgets(bool isGray)
{
    if (!WithDefaultGray)
        return SelectChange::ApplyClickChanges(GrayChanges, isGray);
    // While the lock shows its padlock, the end of the gray leaves that icon gray.
    const bool sparesPadlock = !isGray && mIsLocked && mRedPointType == RedPointType::Lock;
    const engine::UIWidget* const padlock = sparesPadlock ? mRedPointIcon.Get() : nullptr;
    for (std::size_t i = 0; mWidgets && i < mWidgets->size(); ++i)
        if (engine::UIWidget* widget = (*mWidgets)[i]; widget && widget != padlock && IsGrayable(*widget))
            widget->SetGray(isGray);
}

void DlgButton::HighlightWidgets(bool isHighlight)
{
    for (std::size_t i = 0; mWidgets && i < mWidgets->size(); ++i)
        if (engine::UIWidget* widget = (*mWidgets)[i]; widget && !NoGrayContains(widget))
            widget->SetHighlight(isHighlight);
}

/// Copies of gray widgets that came meanwhile, such as the sprites beside a name, are gray too.
void DlgButton::EndForNewWidgets(void (DlgButton::*look)(bool))
{
    // If the list holds A and B, and C came as a copy of the gray A, the new list has all three
    // and C loses its gray as well. The old list then returns, so C is not grayed the next time.
    const std::optional<Widgets> known = std::exchange(mWidgets, std::nullopt);
    CollectWidgets();
    (this->*look)(false);
    mWidgets = known;
}

void DlgButton::ClearAllStates()
{
    HOOK_VOID(this);
    // IsTooSoon compares this with FastClickTimeMin, so the next click is not held to be too fast.
    mLastClickAddedTime = FLT_MAX;
    ClearLongPress();
    if (IsHighlight() && HasHightlightChange())
        SetHighlight(false);
    SelectChange::ApplyClickChanges(ClickChanges, false);
}

void DlgButton::ClearAllChanges()
{
    HOOK_VOID(this);
    SelectChange::ApplyClickChanges(ClickChanges, false);
    if (mIsHighlight)
        HighlightWidgets(false);
    // mIsGray stays as it was, so for a button that was gray a later SetGray(true) has no effect
    // without forceSet.
    GrayWidgets(false);
    if (mRedPointNode)
        mRedPointNode->Activate(false);
    mIsSetRedPointWhenInactive = false;
    if (IsSurrounded())
        ShowSurroundEffect(false);
}

// Custom states

void DlgButton::SetCustomState(CustomChangesState state)
{
    HOOK_VOID(this, state);
    CustomChanges.Switch(mCurCustomState, state);
    if (mIsGray && WithDefaultGray) // a gray button stays gray in every state
        GrayWidgets(true);
}

DlgButton::CustomChangesState DlgButton::GetCustomState() const
{
    HOOK(this);
    return mCurCustomState;
}

void DlgButton::SetCustomStateByGroupID(int groupID)
{
    HOOK_VOID(this, groupID);
    // An unknown id changes nothing. mCurCustomState is not touched, so SetCustomState will not
    // take these changes back.
    if (const SelectChange::List* changes = GetCustomStateByGroupID(groupID))
        SelectChange::ApplyClickChanges(*changes, true);
}

const SelectChange::List* DlgButton::GetCustomStateByGroupID(int groupID) const
{
    HOOK(this, groupID);
    return CustomStateGroupSet::Find(CustomChangeGroups, groupID);
}

const SelectChange::List* DlgButton::CustomStateChanges::GetChangesByButtonState(CustomChangesState state) const
{
    // None is -1 and becomes a huge index, so one comparison rules out both ends; State20 is 19,
    // the last valid one.
    const auto index = static_cast<std::size_t>(state);
    return index < StateChanges.size() ? &StateChanges[index] : nullptr;
}

void DlgButton::CustomStateChanges::Switch(CustomChangesState& current, CustomChangesState next) const
{
    // The old changes go before the new ones come, so where both touch the same thing the new
    // state wins. From State3 to State5, list 2 is taken back and list 4 is made; a change to None
    // only takes back.
    if (const SelectChange::List* before = GetChangesByButtonState(current))
        SelectChange::ApplyClickChanges(*before, false);
    current = next;
    if (const SelectChange::List* changes = GetChangesByButtonState(next))
        SelectChange::ApplyClickChanges(*changes, true);
}

void DlgButton::CustomStateChanges::Describe(engine::Fields& f)
{
    // The names are static, so the pointers handed to f stay valid after the call.
    static const auto names = []
    {
        std::array<std::string, std::tuple_size_v<decltype(StateChanges)>> all;
        for (std::size_t i = 0; i < all.size(); ++i)
            all[i] = "State" + std::to_string(i + 1) + "Changes";
        return all;
    }();
    f("testState", testState);
    f("test", test);
    for (std::size_t i = 0; i < names.size(); ++i)
        f(names[i].c_str(), StateChanges[i]);
}

const SelectChange::List* DlgButton::CustomStateGroupSet::Find(const std::vector<CustomStateGroupSet>& groups,
                                                               int groupID)
{
    // The result points into groups, so it holds only until that vector changes.
    const auto group = std::ranges::find(groups, groupID, &CustomStateGroupSet::GroupID);
    return group == groups.end() ? nullptr : &group->GetStateChanges();
}

void DlgButton::CustomStateGroupSet::Describe(engine::Fields& f)
{
    f("GroupID", GroupID);
    f("StateChanges", StateChanges);
}
