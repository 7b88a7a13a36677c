#pragma once

#include "engine/core/steps.h"
#include "script/hook.h"

namespace script
{

/// Makes HOOK fit for operations that wait across frames. Hooks don't compile in coroutines, so such an operation only
/// returns another one's steps:
///
///     engine::Steps DlgLogo::Show(float time) { HOOK(this, time); return ShowFor(time); }
///
/// A script that runs instead gives a function, which may wait too, or nothing.
template <>
Result::operator engine::Steps() const;

} // namespace script
