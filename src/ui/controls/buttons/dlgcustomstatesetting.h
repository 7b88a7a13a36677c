#pragma once

#include "ui/controls/buttons/dlgbutton.h"

/// Gives a node that is no button the custom states of a button.
class DlgCustomStateSetting : public DlgViewBaseSetting
{
public:
    using State = DlgButton::CustomChangesState;

    std::vector<DlgButton::CustomStateGroupSet> CustomStateGroups;
    DlgButton::CustomStateChanges CustomChanges;

    /// Gives the node one of the looks that its layout has for these states, and takes the one before back.
    void SetCustomState(State state);
    State GetCustomState() const;
    void SetCustomStateByGroupID(int groupID);
    const SelectChange::List* GetCustomStateByGroupID(int groupID) const;

    bool RequireSameObjectName() const override;
    void First() override;
    void Describe(engine::Fields& f) override;

protected:
    void Dead() override;

private:
    State mCurCustomState = State::None;
};
