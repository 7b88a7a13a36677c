/*
 * Defines a wrapper that sets and reads the custom state of a DlgCustomStateSetting component by
 * forwarding.
 */
#include "ui/controls/buttons/zodlgcustomstate.h"

#include "ui/controls/forward.h"
#include "ui/dialog/object/zodlginternaltools.h"

namespace
{
// Unlike the button's registration, OfSetting gets no name here.
const auto customStateWrappers =
    WrapperClass<ZoDlgCustomState, ZoDlgViewBase>("ZoDialog.ZoDlgCustomState").OfSetting<DlgCustomStateSetting>();
} // namespace

// None is also the answer without a component.
FORWARD(ZoDlgCustomState, mCustomStateSetting, SetCustomState, (State state), state)
FORWARD_QUERY(ZoDlgCustomState, mCustomStateSetting, ZoDlgCustomState::State, GetCustomState, State::None)
