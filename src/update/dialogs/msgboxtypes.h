#pragma once

#include "engine/core/callback.h"

#include <any>

/// The types that the message boxes of the logo and of the update share with their callers, such as
/// DlgUpdateMsgBox::MB_BUTTON.
struct MsgBoxTypes
{
    enum class MB_BUTTON
    {
        CANCLE = 0,
        OK = 1
    };
    enum class MB_STYLE
    {
        OK = 0, // one button in the middle
        OK_CANCEL = 1
    };
    /// Gets the button, and the three values that were given to the box.
    using DelegateMsgBox = engine::Callback<void(MB_BUTTON, const std::any&, const std::any&, const std::any&)>;
};
