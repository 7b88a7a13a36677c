/*
 * Plays a Lua script against the running application and turns its outcome into an exit code. The
 * constructor hooks three steps into the frame: one takes pictures of the update's progress, one
 * starts the script once the machine exists, and one moves the clocks. The script acts through the
 * table that Operations fills, with calls for input, time, panel size and pictures. A failure ends
 * in End, which keeps the code and quits; reaching the script's end only sets a flag, which
 * ExitCode reads later.
 */
#include "tour.h"

#include "engine/core/application.h"
#include "engine/core/console.h"
#include "engine/core/folders.h"
#include "engine/core/frame.h"
#include "engine/core/time.h"
#include "engine/input/inputfeed.h"
#include "engine/input/screen.h"
#include "engine/rendering/device.h"
#include "script/class.h"
#include "script/state.h"
#include "update/zoupdate.h"

#include <filesystem>
#include <fstream>
#include <iterator>

using engine::Callback;
using engine::InputFeed;

namespace
{

/// The script sees a `Routine` of its own, so that its errors are told from those of the game's scripts.
constexpr char RUNNER[] = R"lua(
function Tour.Run(text, name, failed, finished)
    Tour.Run = nil
    local function Guarded(run, ...)
        local worked, result = xpcall(run, debug.traceback, ...)
        if not worked then failed(tostring(result)) end
        return worked and result
    end
    local own = {}
    function own.Start(run, ...) return Routine.Start(run and Guarded, run, ...) end
    function own.Wait(what)
        if type(what) ~= "function" then return Routine.Wait(what) end
        Routine.Wait(function() return Guarded(what) end)
    end
    local script = assert(loadstring(text, name))
    setfenv(script, setmetatable({Routine = own}, {__index = _G, __newindex = _G}))
    own.Start(function() script() finished() end)
end
)lua";

void WritePicture(const std::string& name)
{
    const std::string folder = engine::Application::PersistentDataFolder() + "/Tour";
    std::filesystem::create_directories(folder);
    if (!engine::Device::SavePicture(engine::Folders::Join(folder, name + ".png")))
        throw std::runtime_error("the picture " + name + " can't be written");
}

double Checked(double seconds)
{
    // Written as a negated range so that NaN, which fails every comparison, is refused too. Zero
    // is allowed.
    if (!(seconds >= 0 && seconds < 1e10))
        throw std::invalid_argument("this is no time for a clock");
    return seconds;
}

void ResizePanel(int width, int height, int notch)
{
    // A notch of 0 means a panel without a cut-out.
    engine::Screen::panel = {.width = width, .height = height, .notch = notch, .hasCutOut = notch > 0};
}

} // namespace

Tour::Tour(std::string file) : mFile(std::move(file))
{
    // The callbacks hold this, so the Tour must stay in place for as long as frames run them.
    engine::Frame::Add(engine::Frame::Phase::Loads, [this] { WatchUpdate(); });
    engine::Frame::Add(engine::Frame::Phase::Loads, [this] { StartWhenReady(); });
    engine::Frame::Add(engine::Frame::Phase::Show, [this] { MoveClocks(); });
}

int Tour::ExitCode() const
{
    if (!mCode && !mHasRunToItsEnd)
        engine::Console::Error("the script " + mFile + " did not run to its end");
    // A code given to End wins, even 0 from a script that stopped early. Without one, the result
    // is 0 after a complete run and 1 otherwise.
    return mCode.value_or(mHasRunToItsEnd ? 0 : 1);
}

/// The last frame shows the bar as it was before the newest file.
void Tour::WatchUpdate()
try
{
    // Null once the script has started or the update is over, which ends the watching.
    const engine::Ref<InfoParam> info =
        mHasStarted || ZoUpdate::IsEndUpdate() ? nullptr : ZoUpdate::Get()->mDlgInfoParam;
    // The exchange stores the new size on each call and compares the old one: going from 100 to
    // 250 takes a picture, while staying at 250 does not. As it comes before IsUpdateStarted, the
    // size is kept up to date even when no picture follows.
    if (info && std::exchange(mDownloaded, info->CurrentSize()) < info->CurrentSize() &&
        ZoUpdate::Get()->IsUpdateStarted())
        WritePicture("update");
}
catch (...)
{
    engine::ReportException();
    End(1);
}

void Tour::StartWhenReady()
try
{
    script::State* const state = script::State::Main();
    // The flag is set only when there is a machine, so earlier frames just try again. After that
    // the start is attempted once, even if it fails below.
    if (!state || std::exchange(mHasStarted, true))
        return;
    std::ifstream in(mFile, std::ios::binary);
    if (!in)
        throw std::runtime_error("the script " + mFile + " can't be read");
    const script::Table operations = Operations();
    state->Global("Tour", operations);
    // The runner defines Tour.Run, which removes itself when called, so the script doesn't find
    // it. Reads and writes of globals in the script go to the game's own, apart from Routine.
    state->Run(RUNNER, "=tour");
    const Callback<void(const std::string&)> failed = [this](const std::string& error)
    {
        engine::Console::Error(error);
        End(1);
    };
    // This doesn't quit: the application goes on until something else ends it.
    const Callback<void()> finished = [this] { mHasRunToItsEnd = true; };
    // The @ marks the name as a file name, so Lua's messages show the script's path and line.
    operations.GetFunction("Run").Call(std::string(std::istreambuf_iterator<char>(in), {}), "@" + mFile, failed,
                                       finished);
}
catch (...)
{
    engine::ReportException();
    End(1);
}

script::Table Tour::Operations()
{
    using FingerCall = Callback<void(int, engine::vec2)>;
    using ClockCall = Callback<void(double)>;
    const auto onPanel = &engine::Screen::ToPanel;
    const script::Table t = script::Table::New();
    t.Set("FingerDown", FingerCall([=](int finger, engine::vec2 at) { InputFeed::FingerDown(finger, onPanel(at)); }));
    t.Set("FingerMove", FingerCall([=](int finger, engine::vec2 at) { InputFeed::FingerMove(finger, onPanel(at)); }));
    t.Set("FingerUp", Callback<void(int)>([](int finger) { InputFeed::FingerUp(finger); }));
    t.Set("KeyDown", Callback<void(engine::Key)>(&InputFeed::KeyDown));
    t.Set("KeyUp", Callback<void(engine::Key)>(&InputFeed::KeyUp));
    t.Set("Type", Callback<void(std::string)>(&InputFeed::Text));
    t.Set("SetFrameTime", ClockCall(
                              [this](double seconds)
                              {
                                  // Must come before the assignment: it does nothing once a frame
                                  // time is set, so the clocks would never be switched to manual.
                                  TakeClocks();
                                  mFrameTime = Checked(seconds);
                              }));
    t.Set("PassTime", ClockCall(
                          [this](double seconds)
                          {
                              TakeClocks();
                              // This comes on top of the step that MoveClocks adds in each frame.
                              engine::Time::Advance(Checked(seconds));
                          }));
    t.Set("SetUtcSeconds", ClockCall(
                               [this](double seconds)
                               {
                                   TakeClocks();
                                   engine::Time::SetUtcSeconds(Checked(seconds));
                               }));
    t.Set("Resize", Callback<void(int, int, int)>(&ResizePanel));
    t.Set("Picture", Callback<void(const std::string&)>(&WritePicture));
    t.Set("End", Callback<void(int)>([this](int code) { End(code); }));
    return t;
}

void Tour::TakeClocks()
{
    // Asks whether a frame time is present, not whether it is above zero: after SetFrameTime(0)
    // the clocks remain taken and stand still between calls of PassTime.
    if (mFrameTime)
        return;
    engine::Time::ByHand(true);
    // A target of 60 gives steps of 1/60 second. Zero or a negative target counts as 1, which
    // avoids a division by zero and gives steps of one second.
    mFrameTime = 1.0 / std::max(engine::Application::targetFrameRate, 1);
}

void Tour::MoveClocks() const
{
    // Until a script first touches a clock there is no frame time, and time runs without this
    // step.
    if (mFrameTime)
        engine::Time::Advance(*mFrameTime);
}

void Tour::End(int code)
{
    // A later code replaces only a missing one or 0: 0 then 3 gives 3, but 2 then 0, or 2 then 3,
    // stays 2.
    if (mCode.value_or(0) == 0) // a failure stands
        mCode = code;
    engine::Application::Quit();
}
