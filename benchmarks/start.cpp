#include "ratio.h"

#include "engine/assets/bundlefile.h"
#include "engine/core/file.h"
#include "engine/rendering/assets/picture.h"
#include "frame/zomainframe.h"
#include "frame/zorestartgame.h"
#include "samplegame.h"

namespace
{

SampleGame& Game()
{
    static SampleGame game;
    return game;
}

void StartToLogin(benchmark::State& state)
{
    Game();
    for (auto _ : state)
    {
        state.PauseTiming();
        ZoRestartGame::RestartGame();
        SampleGame::RunUntil([] { return !ZoMainFrame::Get(); });
        state.ResumeTiming();
        SampleGame::RunUntil(&SampleGame::IsAtLogin);
    }
}

void ReadFiles(benchmark::State& state)
{
    const std::string folder = Game().PackedFolder() + "/StreamingAssets/";
    const std::string builtIn = Game().PackedFolder() + "/Resources/";
    for (auto _ : state)
    {
        benchmark::DoNotOptimize(engine::File::ReadAll(folder + "BundleInfo.bytes"));
        for (const char* name : {"Config_DB", "Config", "Config_language_zh_cn", "Lua", "Shader"})
        {
            const engine::BundleFile bundle(folder + name + ".bundle");
            for (const engine::BundleFile::Entry& entry : bundle.Entries())
                benchmark::DoNotOptimize(bundle.Read(entry));
        }
        // What the logo and the update show.
        benchmark::DoNotOptimize(engine::File::ReadAll(builtIn + "Interface/Dependency/Font/Main.ttf"));
        for (const char* name :
             {"Update/ZoLogoCommon_UNCOMPRESS", "Update/Background", "Interface/Atlas/Atlas_Common/Atlas_Common"})
        {
            const std::string file = engine::File::ReadAll(builtIn + name + ".png");
            benchmark::DoNotOptimize(
                engine::Picture::Decode({reinterpret_cast<const std::uint8_t*>(file.data()), file.size()}));
        }
    }
}

const Ratio start("start to login", "reading and decompressing its files", StartToLogin, ReadFiles);

} // namespace
