/*
 * Moves an amount up and down and compares it with a period; a pause stops the moving, not the
 * comparing.
 */
#include "diagnostics/zocounter.h"

#include "script/hook.h"

#include <algorithm>

bool ZoCounter::IsFull() const
{
    HOOK(this);
    return counter >= period;
}

void ZoCounter::Reset(bool full)
{
    HOOK_VOID(this, full);
    counter = full ? period : 0;
}

bool ZoCounter::IncCounter(std::uint32_t cnt)
{
    HOOK(this, cnt);
    if (!pause)
        counter += cnt;
    return IsFull();
}

void ZoCounter::DecCounter(std::uint32_t cnt)
{
    HOOK_VOID(this, cnt);
    // The amount is unsigned: without the minimum, 3 less 5 would wrap to a huge number.
    if (!pause)
        counter -= std::min(counter, cnt);
}
