/*
 * Connects the engine's events to the main frame. Created makes the main frame and wakes it, First
 * starts it, and the later events go through Tell, which looks the frame up each time and keeps
 * errors away from the engine. Subscriptions are paired: touches between Enabled and Disabled, low
 * memory between First and Destroyed. The tool switches share msInstance and find no node once the
 * root has been destroyed.
 */
#include "frame/zoroot.h"

#include "devtools/console/dlgtouchscreen.h"
#include "devtools/editor/zocalocbundlesize.h"
#include "devtools/overlays/luacsrefdisplay.h"
#include "devtools/overlays/luamemorydisplay.h"
#include "devtools/profiler/zoprofilerdrax.h"
#include "devtools/profiler/zoprofilertooldrax.h"
#include "engine/core/application.h"
#include "engine/core/scene.h"
#include "engine/core/time.h"
#include "engine/input/gestures.h"
#include "frame/zomainframe.h"
#include "net/http/varnehttpproc.h"
#include "ui/dialog/dlgroot.h"

namespace
{

const auto registeredRoot = engine::Register<ZoRoot>("ZoRoot");

constexpr double LOW_MEMORY_PAUSE = 3; // seconds

/// Hands an event of the engine to the main frame.
template <class F>
void Tell(F&& event)
{
    // Each event has its own try block, so an error in the frame's Update doesn't keep
    // UpdateDlgRoot from running in the same frame. Only exceptions derived from std::exception
    // are caught.
    try
    {
        if (ZoMainFrame* frame = ZoMainFrame::Get())
            event(*frame);
        else
            ZoLogMan::LogError("游戏运行时修改了程序代码，请重新启动游戏！");
    }
    catch (const std::exception& exception)
    {
        ZoLogMan::LogException(exception);
    }
}

template <class T>
T* SwitchTool(engine::Node* node, bool isOn)
{
    T* const tool = ZoDraxTools::GetOrAddComponent<T>(node);
    // RootNode() is null without a root, so there may be no tool to switch. The qualified call
    // below runs the base class's Enable even if the tool has one of its own.
    if (tool)
        tool->engine::Component::Enable(isOn);
    return tool;
}

} // namespace

void ZoRoot::Created()
{
    HOOK_VOID(this);
    // Set before Awake runs, so that code called from there can already reach the root through
    // GetInstance.
    msInstance = this;
    isDestroyed = false; // after a restart
    ZoStelletUtil::DontDestroyOnLoad(GetNode());
    ZoMainFrame::CreateInstance();
    Tell([](ZoMainFrame& frame) { frame.Awake(); });
}

void ZoRoot::Enabled()
{
    HOOK_VOID(this);
    // Touches are followed only when logging is on at this moment; a later change of the log type
    // takes effect when the root is enabled again.
    if (ZoLogMan::LogType() != LOG_TYPE::LOG_NO)
        engine::Gestures::touchStart += {this, &ZoRoot::OnTouchStart};
}

void ZoRoot::Disabled()
{
    HOOK_VOID(this);
    engine::Gestures::touchStart -= {this, &ZoRoot::OnTouchStart}; // whatever the log type is by now
}

void ZoRoot::First()
{
    HOOK_VOID(this);
    Tell([](ZoMainFrame& frame) { frame.Start(); });
    engine::Application::lowMemory += {this, &ZoRoot::OnLowMemory};
}

void ZoRoot::EachFrame()
{
    HOOK_VOID(this);
    Tell([](ZoMainFrame& frame) { frame.Update(); });
    // The lambda ignores the frame, but going through Tell means that the dialogs are updated only
    // while a main frame exists.
    Tell([](ZoMainFrame&) { DlgRoot::UpdateDlgRoot(); });
}

void ZoRoot::Late()
{
    HOOK_VOID(this);
    Tell([](ZoMainFrame& frame) { frame.LateUpdate(); });
    Tell([](ZoMainFrame&) { DlgRoot::LateUpdateDlgRoot(); });
}

void ZoRoot::Paused(bool paused)
{
    HOOK_VOID(this, paused);
    Tell([=](ZoMainFrame& frame) { frame.OnApplicationPause(paused); });
}

void ZoRoot::Focused(bool focus)
{
    HOOK_VOID(this, focus);
    Tell([=](ZoMainFrame& frame) { frame.OnApplicationFocus(focus); });
}

void ZoRoot::SceneLoaded(engine::Scene& scene)
{
    HOOK_VOID(this, scene);
    Tell([](ZoMainFrame& frame) { frame.OnLevelWasLoaded(); });
}

void ZoRoot::OnTouchStart(const engine::Gesture& gesture)
{
    HOOK_VOID(this, gesture);
    DlgTouchScreen::ShowTouchPos({gesture.position, 0});
}

void ZoRoot::OnLowMemory()
{
    HOOK_VOID(this);
    ZoLogMan::LogError("zoroot 收到低内存警报！");
    const double now = engine::Time::Real();
    // The time moves only when a warning is passed on. After one at 10 s, one at 12 s is dropped
    // and one at 13.5 s gets through, so a steady stream still reaches the frame now and then.
    if (now - mLastReceiveLowMemoryWarningTime <= LOW_MEMORY_PAUSE)
        return;
    mLastReceiveLowMemoryWarningTime = now;
    Tell([](ZoMainFrame& frame) { frame.OnLowMemory(); });
}

void ZoRoot::Quitting()
{
    HOOK_VOID(this);
    // Destroyed sets the flag, so a root that has already ended isn't destroyed a second time.
    if (!isDestroyed)
        ZoStelletUtil::Destroy(this, true);
}

void ZoRoot::Destroyed()
{
    HOOK_VOID(this);
    isDestroyed = true;
    engine::Scenes::Load("Resources/Update/Transition");
    engine::Application::lowMemory -= {this, &ZoRoot::OnLowMemory};
    Tell([](ZoMainFrame& frame) { frame.OnDestroy(); });
    VarneHttpProc::DestoryInstance();
    // Cleared last: the main frame's OnDestroy above can still reach the root. From here on,
    // RootNode() gives null.
    msInstance = nullptr;
}

ZoRoot* ZoRoot::GetInstance()
{
    HOOK();
    return msInstance;
}

// The developers' tools

void ZoRoot::EnableOnGUI(bool isEnable)
{
    HOOK_VOID(isEnable);
    SwitchTool<ZoProfilerDrax>(RootNode(), isEnable);
}

ZoProfilerToolDrax* ZoRoot::EnableProfilerOnGUI(bool isEnable)
{
    HOOK(isEnable);
    return SwitchTool<ZoProfilerToolDrax>(RootNode(), isEnable);
}

void ZoRoot::EnableOnBundleTest(bool active)
{
    HOOK_VOID(active);
    SwitchTool<ZoCalocBundleSize>(RootNode(), active);
}

void ZoRoot::ToggleShowLuaCsRef()
{
    HOOK_VOID();
    ZoDraxTools::ToggleEnableBehaviour<LuaCSRefDisplay>(RootNode());
}

void ZoRoot::ToggleShowLuaMemory()
{
    HOOK_VOID();
    ZoDraxTools::ToggleEnableBehaviour<LuaMemoryDisplay>(RootNode());
}
