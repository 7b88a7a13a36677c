/*
 * Passes this component's Gui call on to OnGUI of ZoMainFrame, and draws nothing while there is no
 * frame.
 */
#include "devtools/profiler/zoprofilerdrax.h"

#include "frame/zomainframe.h"
#include "script/hook.h"

namespace
{

const auto profilerDraxType = engine::Register<ZoProfilerDrax>("ZoProfilerDrax").Base<engine::Component>();

} // namespace

void ZoProfilerDrax::Gui()
{
    HOOK_VOID(this);
    if (ZoMainFrame* const frame = ZoMainFrame::Get())
        frame->OnGUI();
}
