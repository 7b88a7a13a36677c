/*
 * Offers ZoMainFrame and the numbers of its states to scripts. Describe lists the operations and
 * properties by the names that scripts use, and each entry leads straight to the C++ member. The
 * two constants at namespace scope take these lists when the program's static objects are set up,
 * so no other code has to call anything here.
 */
#include "frame/zomainframe.h"
#include "devtools/profiler/dlgprofiler.h"
#include "script/class.h"

namespace
{

// Scripts look members up by these strings, so a name has to stay as it is spelled,
// "GemeStartTime" included, even if the C++ member is renamed.
void Describe(script::Members<ZoMainFrame>& c)
{
    c.Operation("CreateInstance", &ZoMainFrame::CreateInstance);
    c.Operation("Get", &ZoMainFrame::Get);

    c.Operation("Awake", &ZoMainFrame::Awake);
    c.Operation("Start", &ZoMainFrame::Start);
    c.Operation("Update", &ZoMainFrame::Update);
    c.Operation("LateUpdate", &ZoMainFrame::LateUpdate);
    c.Operation("OnApplicationPause", &ZoMainFrame::OnApplicationPause);
    c.Operation("OnApplicationFocus", &ZoMainFrame::OnApplicationFocus);
    c.Operation("OnLowMemory", &ZoMainFrame::OnLowMemory);
    c.Operation("OnLevelWasLoaded", &ZoMainFrame::OnLevelWasLoaded);
    c.Operation("OnDrawGizmos", &ZoMainFrame::OnDrawGizmos);
    // A script can end the main frame with this in the middle of a tick. That is why Update checks
    // after the engine's tick whether it is still the current one.
    c.Operation("OnDestroy", &ZoMainFrame::OnDestroy);
    c.Operation("OnGUI", &ZoMainFrame::OnGUI);

    // Only a getter is given, so scripts read the state here and ask for another with
    // SetClientState.
    c.Property("ClientState", &ZoMainFrame::ClientState);
    // The getter and the setter share one name, so a plain member pointer would be ambiguous.
    // `pick<>` takes the overload without arguments and `pick<int>` the one that sets the value.
    c.Property("LogoutType", script::pick<>(&ZoMainFrame::LogoutType), script::pick<int>(&ZoMainFrame::LogoutType));
    c.Operation("SetClientState", &ZoMainFrame::SetClientState);
    c.Operation("StartLogoState", &ZoMainFrame::StartLogoState);
    c.Operation("SetLogoFinished", &ZoMainFrame::SetLogoFinished);
    c.Operation("StartUpdateBeforeGame", &ZoMainFrame::StartUpdateBeforeGame);
    c.Operation("StartUpdate", &ZoMainFrame::StartUpdate);
    c.Operation("StartInit", &ZoMainFrame::StartInit);
    c.Operation("StartLogin", &ZoMainFrame::StartLogin);
    c.Operation("StartGame", &ZoMainFrame::StartGame);
    c.Operation("LogoutGame", &ZoMainFrame::LogoutGame);
    c.Operation("OnInitDLCError", &ZoMainFrame::OnInitDLCError);

    c.Operation("Pause", &ZoMainFrame::Pause);
    c.Operation("Resume", &ZoMainFrame::Resume);
    c.Operation("AndroidExit", &ZoMainFrame::AndroidExit);

    // The C++ function is static and needs no object; the lambda takes one and ignores it to fit
    // the form of a property.
    c.Property("RunMilliSecond", [](ZoMainFrame&) { return ZoMainFrame::RunMilliSecond(); });
    c.Property("GemeStartTime", &ZoMainFrame::GemeStartTime);
    c.Property("ScreenScale", &ZoMainFrame::ScreenScale);
    c.Property("ResolutionScale", &ZoMainFrame::ResolutionScale);
    c.Property("LastTouchTime", &ZoMainFrame::LastTouchTime);
    c.Operation("ResetQuillet", &ZoMainFrame::ResetQuillet);
    c.Operation("SetUpResolution", &ZoMainFrame::SetUpResolution);
    c.Operation("CalcScreenScale", &ZoMainFrame::CalcScreenScale);

    c.Operation("ActivityProfiler", &ZoMainFrame::ActivityProfiler);
    // A C++ default argument is not part of a member pointer, so it is given again here. The two
    // have to agree.
    c.Operation("IsActivityProfiler", &ZoMainFrame::IsActivityProfiler, script::Default(false));
    c.Operation("ActivityProfilerTool", &ZoMainFrame::ActivityProfilerTool);
    c.Property("ProfilerUI", &ZoMainFrame::ProfilerUI);
    c.Operation("ActivityBundleTest", &ZoMainFrame::ActivityBundleTest);
}
const script::Class<ZoMainFrame> offeredMainFrame("ZoMainFrame", Describe);

// The dotted name puts the constants below the class, as `ZoMainFrame.CLIENT_STATE.LOGO`. The
// values are taken from the C++ constants, so a changed number reaches scripts that use the names.
const script::Constants states("ZoMainFrame.CLIENT_STATE",
                               [](script::MemberList& c)
                               {
                                   using State = ZoMainFrame::CLIENT_STATE;
                                   c.Constant("WAIT_FOR_SDK_LOGO", State::WAIT_FOR_SDK_LOGO);
                                   c.Constant("LOGO", State::LOGO);
                                   c.Constant("UPDATE", State::UPDATE);
                                   c.Constant("GAMEINIT", State::GAMEINIT);
                                   c.Constant("GAMELOGIN", State::GAMELOGIN);
                                   c.Constant("GAMEGAME", State::GAMEGAME);
                                   c.Constant("RECONNECT", State::RECONNECT);
                                   c.Constant("BEFORE_UPDATE", State::BEFORE_UPDATE);
                                   // COUNT is 7, for the states 0 to 6; WAIT_FOR_SDK_LOGO with -1
                                   // is not counted.
                                   c.Constant("COUNT", State::COUNT);
                               });

} // namespace
