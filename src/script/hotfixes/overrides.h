#pragma once

#include "script/hook.h"

/// How a hooked operation stands to those that it overrides; see HotFix::EnterSharedOverrides.
namespace script
{

/// Whether the operation belongs to a class that only has the common part of its derived classes' overrides.
bool IsShared(const Hook& hook);
/// Whether the operation overrides nothing but shared overrides, which don't count as a base.
bool HasNoBase(const Hook& hook);

} // namespace script
