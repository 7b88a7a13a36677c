/*
 * Lets a node switch between looks in two ways that do not depend on each other. SetCustomState
 * goes from the current state to another, while SetCustomStateByGroupID looks up a group's list
 * and applies it through SelectChange without touching mCurCustomState.
 */
#include "ui/controls/buttons/dlgcustomstatesetting.h"

#include "engine/core/fields.h"
#include "script/hook.h"

namespace
{
const auto registeredCustomState =
    engine::Register<DlgCustomStateSetting>("DlgCustomStateSetting").Base<DlgViewBaseSetting>();
} // namespace

void DlgCustomStateSetting::SetCustomState(State state)
{
    HOOK_VOID(this, state);
    CustomChanges.Switch(mCurCustomState, state);
}

DlgCustomStateSetting::State DlgCustomStateSetting::GetCustomState() const
{
    HOOK(this);
    return mCurCustomState;
}

void DlgCustomStateSetting::SetCustomStateByGroupID(int groupID)
{
    HOOK_VOID(this, groupID);
    // An ID without a group changes nothing. The list is applied as selected; there is no call
    // here that takes it back.
    if (const SelectChange::List* changes = GetCustomStateByGroupID(groupID))
        SelectChange::ApplyClickChanges(*changes, true);
}

const SelectChange::List* DlgCustomStateSetting::GetCustomStateByGroupID(int groupID) const
{
    HOOK(this, groupID);
    return DlgButton::CustomStateGroupSet::Find(CustomStateGroups, groupID);
}

bool DlgCustomStateSetting::RequireSameObjectName() const
{
    HOOK_OVER(DlgViewBaseSetting::RequireSameObjectName(), this);
    return false;
}

void DlgCustomStateSetting::First()
{
    HOOK_OVER_VOID(DlgViewBaseSetting::First(), this);
    CustomChanges.test = false;
}

void DlgCustomStateSetting::Dead()
{
    CustomChanges = {};
    // The lists are emptied but the groups stay: ApplyClickChanges reads the size on each pass, so
    // a run that led here finds an empty list and ends.
    for (DlgButton::CustomStateGroupSet& group : CustomStateGroups) // one of them may be running
        group.StateChanges.clear();
    DlgViewBaseSetting::Dead();
}

void DlgCustomStateSetting::Describe(engine::Fields& f)
{
    DlgViewBaseSetting::Describe(f);
    f("CustomStateGroups", CustomStateGroups);
    f("CustomChanges", CustomChanges);
    f("mCurCustomState", mCurCustomState); // no layout has it, but a copy needs it to lose the look that it has got
}
