/*
 * Gives a test a whole game on bundles that it describes in a few braces. Start writes the
 * bundles, their map and the list of shipped files, creates the root and runs frames until the
 * game data is ready or has failed. After that the test moves time with Step, or waits with
 * RunUntil while time stands still. The root, the clock and the release delays are shared by the
 * whole process, so the destructor sets them back.
 */
#pragma once

#include "assets/content.h"
#include "engine/core/application.h"
#include "engine/core/file.h"
#include "engine/core/frame.h"
#include "engine/core/time.h"
#include "engine/services/text.h"
#include "foundation/zoenginefileutil.h"
#include "frame/zoengineroot.h"
#include "recordedlog.h"
#include "resources/zobundleinfomap.h"
#include "resources/zobundleloadingman.h"
#include "resources/zocompressedassetman.h"
#include "resources/zodlcman.h"
#include "resources/zoresourceman.h"
#include "update/versions/zoupdateversion.h"

#include <functional>

/// A game with packed content of its own, which runs frame by frame on a clock set by hand.
class PackedGame
{
public:
    // Tests fill this by position, so the order of the fields matters: files, needs, state, stay,
    // language.
    struct Bundle
    {
        Content::Files files;
        std::vector<std::string> needs = {};
        BUNDLE_STATE state = BUNDLE_STATE::CAN_UNLOAD_PACKAGE;
        ASSET_STAY_TYPE stay = ASSET_STAY_TYPE::USE_LIFE;
        std::string language = "COMMON";
    };
    using Bundles = std::map<std::string, Bundle>;

    PackedGame()
    {
        engine::Application::SetFolders(content.Path("data"), log.Folder());
        std::filesystem::create_directories(content.Path("data/StreamingAssets"));
        engine::Time::ByHand(true);
    }
    // The root goes first, while the folders of log and content still exist, since members are
    // destroyed after this body. Some tests have already destroyed the root, so a second call has
    // to be possible.
    ~PackedGame()
    {
        ZoEngineRoot::DestroyRoot();
        engine::Frame::Run(); // lets the engine finish what it began
        engine::Time::ByHand(false);
        ZoVersionInResources::Forget();
        ZoAsset::MAX_RELEASE_DELAY_TIME = 60;
        ZoBundle::MAX_RELEASE_DELAY_TIME = 180;
    }

    /// "a.txt" as callers name it.
    static std::string Path(const std::string& name) { return engine::Replace(Content::AssetPath(name), "/", "&"); }

    void Write(const Bundles& bundles) const
    {
        ZoBundleInfoMap map;
        for (const auto& [name, bundle] : bundles)
        {
            content.WriteBundle("data/StreamingAssets/" + name, bundle.files);
            const auto record = engine::Make<ZoBundle>(name);
            record->BundleState = bundle.state;
            record->StayType = bundle.stay;
            record->CurrentLanguage = bundle.language;
            for (const auto& [path, text] : bundle.files)
                record->AddFile(Path(path));
            map.AddBundle(record);
        }
        // Needs are set in a second pass, when the map knows the names: a.bundle may need
        // b.bundle, which the first pass reaches later. A need must name a bundle of the same
        // call.
        for (const auto& [name, bundle] : bundles)
        {
            std::vector<engine::Ref<ZoBundle>> needs;
            for (const std::string& needed : bundle.needs)
                needs.push_back(map.GetBundleByBundleName(needed));
            map.GetBundleByBundleName(name)->SetDependencyBundles(needs);
        }
        EXPECT_TRUE(map.SaveToPath(content.Path("data/StreamingAssets/BundleInfo.bytes"), 1, true));
        // Comes after the map is saved, so that BundleInfo.bytes is on the list too.
        ListShippedFiles();
    }

    /// What lies in the streaming assets now is what the application's own list names.
    void ListShippedFiles() const
    {
        const std::string folder = content.Path("data/StreamingAssets");
        AssetItems items;
        for (const auto& file : std::filesystem::recursive_directory_iterator(folder))
            items.emplace_back(engine::Make<ZoAssetItem>())->AssetPath = file.path().lexically_relative(folder);
        ZoVersionInResources::Get().LstAssetItem(items);
    }

    void Start(const Bundles& bundles)
    {
        Write(bundles);
        ZoEngineRoot::InitRoot(RES_LOAD_TYPE::RESLOAD_FROM_BUNDLE, LOG_TYPE::LOG_FILE, false);
        ZoEngineRoot::SetCacheLevelByMemory(3);
        EXPECT_TRUE(Man().InitResourceMan());
        // A failure ends the wait as well, so a test that relies on the data asks IsGameDataInit
        // itself.
        EXPECT_TRUE(RunUntil([] { return Man().IsGameDataInit() || Man().IsGameDataFailed(); }));
    }

    static ZoResourceMan& Man() { return *ZoEngineRoot::ResMgr(); }
    // Needs a running root and a name that the map knows.
    static ZoBundle& Find(const std::string& bundle)
    {
        return *Man().DLCMan().BundleMap().GetBundleByBundleName(bundle);
    }
    static ZoCompressedAssetMan& Assets() { return Man().DLCMan().CompressedAssetMan(); }

    static void Step(int frames = 1, double seconds = 0.02)
    {
        for (int i = 0; i < frames; ++i)
        {
            engine::Frame::Run(seconds);
            // The root counts whole milliseconds: 0.02 gives 20, and a fraction of one is cut off.
            ZoEngineRoot::Root()->Update(static_cast<std::uint32_t>(seconds * 1000));
        }
    }
    /// False when it never comes true. The clock stands still: loads take as long as they take.
    static bool RunUntil(const std::function<bool()>& isSo)
    {
        // Real time limits the wait, as the game's own clock gets steps of 0. The condition is
        // asked before the first frame, so one that already holds costs none.
        const auto end = std::chrono::steady_clock::now() + std::chrono::seconds(30);
        for (; !isSo(); Step(1, 0))
            if (std::chrono::steady_clock::now() > end)
                return false;
        return true;
    }

    RecordedLog log;
    Content content;
};
