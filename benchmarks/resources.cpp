/*
 * Times the resource manager in three ways: getting and releasing cached assets, reading a large
 * bundle map, and a tick with nothing asked for. Each is set against standard hash maps or plain
 * reads that handle the same paths. The game, the list of paths and the map file are made at their
 * first use and kept for the process, and Path gives the names for all of them, so that look-ups
 * hit.
 */
#include "engine/assets/textasset.h"
#include "engine/core/file.h"
#include "foundation/files/zobinaryfile.h"
#include "frame/zoengineroot.h"
#include "ratio.h"
#include "resources/zodlcman.h"
#include "resources/zoresourceman.h"

#include <filesystem>

namespace
{

std::string Path(int asset)
{
    return "Assets&Resources&Effect&Prefabs&fx_" + std::to_string(asset) + ".prefab";
}

/// A game with 10,000 assets in its cache.
ZoResourceMan& Game()
{
    // InitRoot has to come before ResMgr. The manager belongs to the engine root, so this
    // reference holds only as long as the root runs.
    static ZoResourceMan& man = []() -> ZoResourceMan&
    {
        ZoEngineRoot::InitRoot(RES_LOAD_TYPE::RESLOAD_FROM_BUNDLE, LOG_TYPE::LOG_NO, false);
        ZoResourceMan& made = *ZoEngineRoot::ResMgr();
        const auto text = engine::Make<engine::TextAsset>(engine::Make<engine::SharedBytes>("text"));
        for (int i = 0; i < 10'000; ++i)
            made.DLCMan().CompressedAssetMan().AddAsset(Path(i), text);
        return made;
    }();
    return man;
}

const std::vector<std::string>& Paths()
{
    static const std::vector<std::string> paths = []
    {
        std::vector<std::string> made;
        // 7919 shares no factor with 10,000, so the thousand numbers all differ and jump about: 0,
        // 7919, 5838, 3757 and so on.
        for (int i = 0; i < 1000; ++i)
            made.push_back(Path(i * 7919 % 10'000));
        return made;
    }();
    return paths;
}

void GetAndRelease(benchmark::State& state)
{
    ZoResourceMan& man = Game();
    for (auto _ : state)
        for (const std::string& path : Paths())
        {
            // Each get is paired with a release, so a round leaves no uses behind for the next
            // one.
            benchmark::DoNotOptimize(man.GetAsset(path));
            man.ReleaseAsset(path);
        }
}

void LookUp(benchmark::State& state)
{
    std::unordered_map<std::string, int> map;
    for (int i = 0; i < 10'000; ++i)
        map[Path(i)] = i;
    for (auto _ : state)
        for (const std::string& path : Paths())
            benchmark::DoNotOptimize(map.find(path));
}

void IdleFrame(benchmark::State& state)
{
    ZoResourceMan& man = Game();
    for (auto _ : state)
        man.Tick();
}

void OneLookUp(benchmark::State& state)
{
    const std::unordered_map<std::string, int> map{{Path(1), 1}};
    const std::string path = Path(1);
    for (auto _ : state)
        benchmark::DoNotOptimize(map.find(path));
}

/// 10,000 bundles of ten assets.
const std::string& MapFile()
{
    static const std::string file = []
    {
        std::string path = std::filesystem::temp_directory_path() / "benchmark-BundleInfo.bytes";
        ZoBundleInfoMap map;
        for (int i = 0; i < 10'000; ++i)
        {
            const auto bundle = engine::Make<ZoBundle>("Effect&Prefabs&" + std::to_string(i) + ".bundle");
            // Bundle 3 gets assets 30 to 39, so no path is in two bundles and the file holds
            // 100,000 different ones.
            for (int k = 0; k < 10; ++k)
                bundle->AddFile(Path(i * 10 + k));
            map.AddBundle(bundle);
        }
        map.SaveToPath(path, 1, true);
        return path;
    }();
    return file;
}

void ReadMap(benchmark::State& state)
{
    const std::string& file = MapFile();
    for (auto _ : state)
    {
        ZoBundleInfoMap map;
        if (!map.LoadFromPath(file, true))
            state.SkipWithError("the map cannot be read");
    }
}

// Walks the layout that SaveToPath writes, field by field, and keeps just the asset paths with
// their bundle's number. A change to that layout must be followed here, or the counts are read
// from the wrong place.
void ReadPaths(benchmark::State& state)
{
    const std::string& path = MapFile();
    for (auto _ : state)
    {
        ZoBinaryFile file(engine::Encoding::UTF16LE);
        file.OpenRead(path);
        BinaryReader& reader = *file.Reader();
        std::unordered_map<std::string, int> bundleOf;
        std::string text;
        reader.ReadUInt32();
        const std::int32_t count = reader.ReadInt32();
        for (std::int32_t i = 0; i < count; ++i)
        {
            // One buffer serves all texts: this one and the next are read to get past them, and
            // are overwritten.
            reader.ReadCountedText(text);
            reader.ReadInt64(); // stay type and state
            reader.ReadCountedText(text);
            for (std::int32_t assets = reader.ReadInt32(); assets > 0; --assets)
            {
                reader.ReadCountedText(text);
                bundleOf.emplace(text, i);
            }
            // Were the count not zero, its entries would have to be read too before the next
            // bundle begins.
            reader.ReadInt32(); // dependencies, of which there are none
        }
        benchmark::DoNotOptimize(bundleOf);
    }
}

const Ratio cached("resources: cached asset and its release", "hash-map look-up", GetAndRelease, LookUp);
const Ratio reading("resources: map of 10,000 bundles", "reading and hashing its paths", ReadMap, ReadPaths);
const Ratio idle("resources: frame with nothing to do", "hash-map look-up", IdleFrame, OneLookUp);

} // namespace
