#include "frame/zoroot.h"

#include "engine/core/application.h"
#include "engine/core/scene.h"
#include "engine/core/time.h"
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

} // namespace

void ZoRoot::Created()
{
    HOOK_VOID(this);
    msInstance = this;
    isDestroyed = false; // after a restart
    ZoStelletUtil::DontDestroyOnLoad(GetNode());
    ZoMainFrame::CreateInstance();
    Tell([](ZoMainFrame& frame) { frame.Awake(); });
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

void ZoRoot::OnLowMemory()
{
    HOOK_VOID(this);
    ZoLogMan::LogError("zoroot 收到低内存警报！");
    const double now = engine::Time::Real();
    if (now - mLastReceiveLowMemoryWarningTime <= LOW_MEMORY_PAUSE)
        return;
    mLastReceiveLowMemoryWarningTime = now;
    Tell([](ZoMainFrame& frame) { frame.OnLowMemory(); });
}

void ZoRoot::Quitting()
{
    HOOK_VOID(this);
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
    msInstance = nullptr;
}

ZoRoot* ZoRoot::GetInstance()
{
    HOOK();
    return msInstance;
}
