/*
 * Sets up a game in a folder of its own, runs it to the login, and then measures its frames. The
 * constructor lays out the content, packs it, points the application at the result and loads the
 * first scene, in that order, since each step uses the one before. After that a benchmark can
 * count graphics calls or time frames, with or without a device that draws.
 */
#include "samplegame.h"

#include "engine/core/application.h"
#include "engine/core/frame.h"
#include "engine/core/preferences.h"
#include "engine/core/scene.h"
#include "engine/input/screen.h"
#include "engine/rendering/device.h"
#include "engine/rendering/display.h"
#include "engine/services/standinhost.h"
#include "flatloops.h"
#include "frame/zomainframe.h"
#include "graphicscalls.h"
#include "platform/platform.h"
#include "tools/pack/packer.h"

#include <chrono>
#include <ctime>

namespace
{

/// Takes the frame's command lists and does nothing with them.
struct IdleDevice : engine::Device
{
    void Run(const engine::CommandList&) override {}
    engine::Picture Read(engine::RenderTexture*, const engine::Rect&) override { return {}; }
    void Compile(const engine::Shader&, const engine::Keywords&, bool) override {}
    void Show() override {}
};

// CPU time of the calling thread alone: sleeping and the work of other threads do not count.
double ThreadNanoseconds()
{
    timespec now;
    ::clock_gettime(CLOCK_THREAD_CPUTIME_ID, &now);
    return static_cast<double>(now.tv_sec) * 1e9 + static_cast<double>(now.tv_nsec);
}

} // namespace

SampleGame::SampleGame(const Content::Files& files)
{
    std::filesystem::copy("content", mFolder.Path("content"), std::filesystem::copy_options::recursive);
    mFolder.Write("content/Lua/Settings.lua", // the login would print each time that nobody listens there
                  "print = function() end return {host = '127.0.0.1', port = 1, account = '', password = ''}");
    // Written after the copy and the settings, so that a caller's file replaces either.
    for (const auto& [path, text] : files)
        mFolder.Write("content/" + path, text);
    if (!Packer(mFolder.Path("content"), PackedFolder()).Pack())
        throw std::runtime_error("the sample content cannot be packed");

    engine::Application::SetFolders(PackedFolder(), mFolder.Path("data"));
    engine::HostActivity::Current(std::make_unique<engine::StandInHost>());
    Platform::LogType = LOG_TYPE::LOG_NO;
    Platform::SkipAccessServerPlatform = Platform::SkipUpdate = true;
    engine::Preferences::SetInt("FIRST_LOGIN_POP_AGREEMENT", 1);
    engine::Scenes::Load("Start");
    RunUntil(&IsAtLogin);
}

void SampleGame::RunUntil(const std::function<bool()>& isSo)
{
    const auto end = std::chrono::steady_clock::now() + std::chrono::minutes(1);
    // The condition is tested before each frame, so none runs if it already holds. The time is
    // looked at between frames, so one that never returns is not cut short.
    for (; !isSo(); engine::Frame::Run())
        if (std::chrono::steady_clock::now() > end)
            throw std::runtime_error("the sample game does not get on");
}

bool SampleGame::IsAtLogin()
{
    // Get() is tested first because the early frames may have no main frame yet.
    return ZoMainFrame::Get() && ZoMainFrame::Get()->ClientState() == ZoMainFrame::CLIENT_STATE::GAMELOGIN;
}

void SampleGame::DrawNothing()
{
    engine::Device::Current(std::make_unique<IdleDevice>());
}

SampleGame::Calls SampleGame::CountCalls()
{
    // Twelve frames run: the first six warm up and the last six are counted. The mean is rounded
    // down, so 45 calls give 7.
    constexpr int FRAMES = 6;
    engine::Display::OpenOffScreen(engine::Screen::Width(), engine::Screen::Height());
    for (int frame = 0; frame < 2 * FRAMES; ++frame)
    {
        if (frame == FRAMES) // all shaders and pictures are there
            graphicsCalls = drawCalls = 0;
        engine::Frame::Run(FRAME_SECONDS);
    }
    engine::Display::Close();
    // The display is closed, so later frames get the idle device.
    DrawNothing();
    return {graphicsCalls / FRAMES, drawCalls / FRAMES};
}

double SampleGame::MeasureFrames(benchmark::State& state)
{
    const double start = ThreadNanoseconds();
    for (auto _ : state)
        engine::Frame::Run(FRAME_SECONDS);
    // A mean over the whole loop in nanoseconds, as OWN_TIME asks; the caller gets milliseconds,
    // so 16,000,000 becomes 16.
    const double time = (ThreadNanoseconds() - start) / static_cast<double>(state.iterations());
    state.counters[Ratio::OWN_TIME] = time;
    return time / 1e6;
}
