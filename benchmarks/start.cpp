#include "ratio.h"

#include "assets/content.h"
#include "engine/assets/bundlefile.h"
#include "engine/core/application.h"
#include "engine/core/file.h"
#include "engine/core/frame.h"
#include "engine/core/scene.h"
#include "engine/services/standinhost.h"
#include "frame/zomainframe.h"
#include "frame/zorestartgame.h"
#include "platform/platform.h"
#include "tools/pack/packer.h"
#include "update/versions/zoupdateversion.h"

namespace
{

/// The sample game without its servers, packed once.
const Content& Game()
{
    static const Content folder;
    static const bool isPacked = []
    {
        std::filesystem::copy("content", folder.Path("content"), std::filesystem::copy_options::recursive);
        folder.Write("content/Lua/Settings.lua", // the login would print each time that nobody listens there
                     "print = function() end return {host = '127.0.0.1', port = 1, account = '', password = ''}");
        return Packer(folder.Path("content"), folder.Path("game")).Pack();
    }();
    if (!isPacked)
        throw std::runtime_error("the sample content cannot be packed");
    return folder;
}

void RunUntil(const std::function<bool()>& isSo)
{
    while (!isSo()) // busy, so that the time spent is the time passed
        engine::Frame::Run();
}

bool IsAtLogin()
{
    return ZoMainFrame::Get() && ZoMainFrame::Get()->ClientState() == ZoMainFrame::CLIENT_STATE::GAMELOGIN;
}

void StartToLogin(benchmark::State& state)
{
    engine::Application::SetFolders(Game().Path("game"), Game().Path("data"));
    ZoVersionInResources::Forget();
    engine::HostActivity::Current(std::make_unique<engine::StandInHost>());
    Platform::LogType = LOG_TYPE::LOG_NO;
    Platform::SkipAccessServerPlatform = Platform::SkipUpdate = true;
    engine::Scenes::Load("Start");
    RunUntil(&IsAtLogin);
    for (auto _ : state)
    {
        state.PauseTiming();
        ZoRestartGame::RestartGame();
        RunUntil([] { return !ZoMainFrame::Get(); });
        state.ResumeTiming();
        RunUntil(&IsAtLogin);
    }
    engine::Frame::End();
}

void ReadFiles(benchmark::State& state)
{
    const std::string folder = Game().Path("game/StreamingAssets/");
    for (auto _ : state)
    {
        benchmark::DoNotOptimize(engine::File::ReadAll(folder + "BundleInfo.bytes"));
        for (const char* name : {"Config_DB", "Config_DB_language_zh_cn", "Config_language_zh_cn", "Lua", "Shader"})
        {
            const engine::BundleFile bundle(folder + name + ".bundle");
            for (const engine::BundleFile::Entry& entry : bundle.Entries())
                benchmark::DoNotOptimize(bundle.Read(entry));
        }
    }
}

const Ratio start("start to login", "reading and decompressing its files", StartToLogin, ReadFiles);

} // namespace
