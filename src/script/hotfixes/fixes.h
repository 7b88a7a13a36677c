#pragma once

#include "script/function.h"
#include "script/hook.h"

#include <string>
#include <vector>

namespace script
{

struct Fix
{
    const std::type_info* heir; // the derived class that it was named for, else null
    int when;                   // HookedCall::When
    Function function;
};

/// The fixes of one operation, and what their calls need to know of it. It stays when they end.
struct Fixes
{
    /// The fix for an object: of those that fit, the one for the most derived class.
    const Fix* For(void* object) const;

    Hook& hook;
    const std::string name;
    const std::vector<bool> changeable; // for each parameter, whether a script may give it back
    const bool writesLog;               // they run alone
    std::vector<Fix> all{};
};

/// While this lives, operations run without their fixes.
class WithoutFixes
{
public:
    explicit WithoutFixes(bool isNeeded) : mIsNeeded(isNeeded) { count += mIsNeeded; }
    WithoutFixes(const WithoutFixes&) = delete;
    WithoutFixes& operator=(const WithoutFixes&) = delete;
    ~WithoutFixes() { count -= mIsNeeded; }

    static inline int count = 0;
    static inline constinit thread_local int runAlone = 0; // the count of HotFix::Alone

private:
    bool mIsNeeded;
};

} // namespace script
