// The main frame's switches for the developer tools.

#include "frame/zomainframe.h"

#include "devtools/profiler/dlgprofiler.h"
#include "diagnostics/zologman.h"
#include "engine/assets/resources.h"
#include "foundation/nodes/zostelletutil.h"
#include "frame/zoluamain.h"
#include "frame/zoroot.h"

namespace
{

void LoadDeveloperObject(const char* path)
{
    const engine::Ref<engine::Object> original = engine::Resources::Load(path);
    if (!original)
        return ZoLogMan::LogError({"there is no resource ", path});
    // The instance outlives a change of scene, so the tool stays while the client moves on.
    ZoStelletUtil::DontDestroyOnLoad(ZoStelletUtil::Instantiate(original));
}

} // namespace

void ZoMainFrame::OnGUI()
{
    HOOK_VOID(this);
    // With the profiler switched off, the Lua main object isn't even asked for.
    if (ZoLuaMain* main = mIsActiveProfiler ? ZoLuaMain::Get() : nullptr)
        main->ProfilersOnGUI();
}

void ZoMainFrame::ActivityProfiler(bool isActiveProfiler)
{
    // The flag and the component on the root node must change together: one lets OnGUI pass the
    // event on, the other is the root's part.
    HOOK_VOID(this, isActiveProfiler);
    mIsActiveProfiler = isActiveProfiler;
    ZoRoot::EnableOnGUI(isActiveProfiler);
}

bool ZoMainFrame::IsActivityProfiler(bool ignored) const
{
    HOOK(this, ignored);
    return mIsActiveProfiler;
}

// Switching on keeps a dialog that is still there. Otherwise the old reference is dropped and
// closed first, so there is one dialog at most.
void ZoMainFrame::ActivityProfilerTool(bool activeprofilerTool)
{
    HOOK_VOID(this, activeprofilerTool);
    if (activeprofilerTool && ProfilerUI())
        return;
    if (const engine::Ref<DlgProfiler> dialog = std::exchange(mDlgProfiler, nullptr))
        dialog->Close();
    if (activeprofilerTool)
        mDlgProfiler = ZoDlgPanel::CreateFromResource<DlgProfiler>("Assets/Resources/Profiler/DlgProfiler");
}

// A dialog that is gone counts as none, although mDlgProfiler still refers to it.
DlgProfiler* ZoMainFrame::ProfilerUI() const
{
    return mDlgProfiler && !mDlgProfiler->IsGone() ? mDlgProfiler.Get() : nullptr;
}

void ZoMainFrame::ActivityBundleTest(int active)
{
    HOOK_VOID(this, active);
    // Only 1 switches the test on; 0, 2 or a negative number switches it off.
    ZoRoot::EnableOnBundleTest(active == 1);
}

void ZoMainFrame::LoadRemoteDebugServer()
{
    HOOK_VOID();
    LoadDeveloperObject("Update/RemoteDebugServer");
}

void ZoMainFrame::LoadProfilingLauncher()
{
    HOOK_VOID();
    LoadDeveloperObject("Profiler/Launcher");
}
