/*
 * Times the game's way from a restart to its login screen against reading and unpacking the
 * bundles named in ReadFiles. Both benchmarks share the one game that Game makes at its first
 * call.
 */
#include "ratio.h"

#include "engine/assets/bundlefile.h"
#include "engine/core/file.h"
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
    // Makes the game before the loop, so that its construction is not timed.
    Game();
    for (auto _ : state)
    {
        // The clock stands still until the old main frame is gone; otherwise the tear-down would
        // count as part of the start.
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
    for (auto _ : state)
    {
        benchmark::DoNotOptimize(engine::File::ReadAll(folder + "BundleInfo.bytes"));
        for (const char* name : {"Config_DB", "Config", "Config_language_zh_cn", "Font", "Lua", "Shader"})
        {
            const engine::BundleFile bundle(folder + name + ".bundle");
            for (const engine::BundleFile::Entry& entry : bundle.Entries())
                benchmark::DoNotOptimize(bundle.Read(entry));
        }
    }
}

const Ratio start("start to login", "reading and decompressing its files", StartToLogin, ReadFiles);

} // namespace
