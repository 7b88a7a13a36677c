/*
 * Declares a wrapper for nodes whose custom state is set without a button wrapper; it shares the
 * button's state enumeration.
 */
#pragma once

#include "ui/controls/buttons/dlgcustomstatesetting.h"
#include "ui/dialog/object/zodlgviewbase.h"

class ZoDlgCustomState : public ZoDlgViewBase
{
public:
    using State = DlgButton::CustomChangesState;

    void SetCustomState(State state);
    State GetCustomState() const;

private:
    DlgCustomStateSetting* mCustomStateSetting() const { return Wrapped<DlgCustomStateSetting>(); }
};
