/*
 * Samples the scripts' memory about every half second of game time and draws it on a button
 * together with its growth. EachFrame fills the fields that Gui turns into the caption.
 */
#include "devtools/overlays/luamemorydisplay.h"

#include "devtools/overlays/megabytes.h"
#include "engine/core/time.h"
#include "engine/input/gui.h"
#include "frame/zoluamanager.h"
#include "script/hook.h"

namespace
{

const auto memoryDisplayType = engine::Register<LuaMemoryDisplay>("LuaMemoryDisplay").Base<engine::Component>();

constexpr float SAMPLE_INTERVAL = 0.5f;

} // namespace

void LuaMemoryDisplay::EachFrame()
{
    HOOK_VOID(this);
    ZoLuaManager* const scripts = ZoLuaManager::Get();
    if (!scripts || (mCurAddTime += engine::Time::Frame()) < SAMPLE_INTERVAL)
        return;
    const float memory = scripts->GetLuaMemory();
    // Divides by the time that really passed: 300 more kilobytes after 0.6 s are 500 per second,
    // shown as 0.500 MB/s.
    mAddPerSecond = (memory - mLastMemory) / mCurAddTime;
    mLastMemory = memory;
    mCurAddTime = 0;
}

void LuaMemoryDisplay::Gui()
{
    HOOK_VOID(this);
    const std::string caption =
        "Lua Memory (MB) : " + Megabytes(mLastMemory) + "\n" + Megabytes(mAddPerSecond) + " MB/s";
    if (!engine::Gui::Button({0, 0, 200, 50}, caption) || !ZoLuaManager::Get())
        return;
    ZoLuaManager::Get()->LuaGC();
    mLastMemory = 0;
}
