/*
 * Checks the lists that drive an update: version files, progress files and package information are
 * parsed, saved and refused when damaged, and two version lists are compared to find what to
 * download and delete. Most tests write small files into a test folder, run the class on them and
 * compare the text or paths that result. Later tests cover which fetched files survive a newer
 * application or package. Built-in files, the language and the package type are shared state, so
 * the order in which a test sets them decides what the managers see.
 */
#include "engine/core/preferences.h"
#include "foundation/zolanguage.h"
#include "script/state.h"
#include "update/contentserver.h"
#include "update/updatefolders.h"
#include "update/versions/zodlcfileman.h"
#include "update/versions/zopackageman.h"
#include "update/versions/zoupdateprogress.h"
#include "update/versions/zoupdateversionman.h"

namespace
{

using engine::Make;
using testing::ElementsAre;

// A head that is awkward but valid: other text stands before the end marker, and a lone carriage
// return ends the marker's line, so the first item can follow directly. It promises two bundles.
const std::string VERSION_HEAD =
    R"({"GameID":"ANDROID_BETA@20","GameVersion":2,"BranchVersion":1,"ResourceVersion":37,)"
    R"("ForceUpdate":"True","BundleTotalSize":10,"BundleTotalCount":2})"
    "\r\nignored ###JSON END###\r";
const std::string LINE_A = "a.bundle:5:5d41402abc4b2a76b9719d911017c592";

Texts PathsOf(const AssetItems& items)
{
    Texts paths;
    for (const auto& item : items)
        paths.push_back(item->AssetPath);
    return paths;
}

// Gives null when the bytes are refused. A list that was merely cut short can still load, so
// callers ask HasEndedEarly as well.
engine::Ref<ZoVersionBase> VersionOf(const std::string& text)
{
    const auto version = Make<ZoVersionBase>();
    return version->LoadFromBytes(engine::AsBytes(text)) ? version : nullptr;
}

using VersionFile = UpdateTest;

TEST_F(VersionFile, IsWrittenInOneFormWhicheverWasRead)
{
    // One item has three fields and the other five with spaces around the colons. Saving fills the
    // short one up with COMMON and -1, drops the spaces and adds the FileVersion that the head
    // lacks.
    const auto version =
        VersionOf(VERSION_HEAD + LINE_A + "\nb.bundle : 5 : 7d793037a0760186574b0282f2f435e7 : EN : 36");
    ASSERT_TRUE(version);
    EXPECT_FALSE(version->HasEndedEarly());
    EXPECT_EQ(version->ToString(),
              "GameID: ANDROID_BETA GameVersion: 2 BranchVersion: 1 ResourceVersion: 37 ForceUpdate: True");
    ASSERT_TRUE(version->Save(Stored("v.txt"), true));
    EXPECT_EQ(Read("v.txt"), "\xEF\xBB\xBF"
                             R"({
    "GameID": "ANDROID_BETA@20",
    "GameVersion": 2,
    "BranchVersion": 1,
    "ResourceVersion": 37,
    "FileVersion": 1,
    "ForceUpdate": "True",
    "BundleTotalSize": 10,
    "BundleTotalCount": 2
}
###JSON END###
a.bundle:5:5d41402abc4b2a76b9719d911017c592:COMMON:-1
b.bundle:5:7d793037a0760186574b0282f2f435e7:EN:36
)");
    // This load brings the head's values but no items: the count is 0 although the saved head says
    // 2.
    ASSERT_TRUE(version->LoadFromFileForCheck(Stored("v.txt")));
    EXPECT_EQ(version->ResourceVersion, 37);
    EXPECT_EQ(version->BundleTotalCount(), 0);
}

TEST_F(VersionFile, RefusesDamageAndNamesThatLeaveTheFolder)
{
    // In turn: no text, an array instead of an object, no GameID, no end marker, a GameID without
    // a number, and a GameVersion too large for an integer. Each one logs a parse exception.
    for (const char* head : {"", "[]\n###JSON END###", "{}\n###JSON END###", R"({"GameID": "20"})",
                             "{\"GameID\": \"android_beta\"}\n###JSON END###",
                             "{\"GameID\": \"20\", \"GameVersion\": 1e20}\n###JSON END###"})
        EXPECT_FALSE(VersionOf(head)) << head;
    EXPECT_EQ(log.Count("version file parse exception: "), 6);
    // An item needs three or five fields and a size that fits 32 bits, so 3000000000 is refused.
    // Its path must stay inside the folder: a/../../b climbs one level above it, and a backslash
    // counts as a separator too. One bad line refuses the whole list.
    for (const char* line :
         {"a:1:x:EN", "a:big:x", "a:3000000000:x", "../a:1:x", "/etc/a:1:x", "a/../../b:1:x", "..\\a:1:x"})
        EXPECT_FALSE(VersionOf(VERSION_HEAD + LINE_A + "\n" + line + "\n")) << line;
    EXPECT_EQ(log.Count("item split count = 4"), 1);
}

TEST_F(VersionFile, KnowsThatItWasCutWherever)
{
    const std::string whole = VERSION_HEAD + "b:1:x\n" + LINE_A;
    // Tries each proper prefix. Counting lines is not enough here: a cut inside the last MD5 still
    // leaves two lines with three fields each, and that must be noticed as well.
    for (std::size_t size = 0; size < whole.size(); ++size)
    {
        const auto version = VersionOf(whole.substr(0, size));
        EXPECT_TRUE(!version || version->HasEndedEarly()) << size;
    }
    // The blank line uses up one of the two promised lines, so reading stops after LINE_A and the
    // malformed text behind it does no harm.
    EXPECT_FALSE(VersionOf(VERSION_HEAD + "\r\n" + LINE_A + "\nnot read")->HasEndedEarly());
    EXPECT_TRUE(VersionOf(engine::Replace(whole, "Count\":2", "Count\":2147483647"))->HasEndedEarly());
}

TEST_F(VersionFile, AFailedSaveLeavesTheOldOne)
{
    Store("v.txt", "old");
    Store("progress.txt", "old");
    const auto progress = Make<ZoUpdateProgress>();
    progress->AddItem("a.bundle", Md5Of("a"));
    {
        // The disk is full for this block alone. Both saves must report failure, keep the old
        // content and leave no .part file behind.
        const FullDisk full(20);
        EXPECT_FALSE(VersionOf(VersionText(1, {{"a", "a"}}))->Save(Stored("v.txt"), true));
        EXPECT_FALSE(progress->SaveProgress(Stored("progress.txt")));
    }
    EXPECT_EQ(Read("v.txt") + Read("progress.txt") + Read("v.txt.part"), "oldold(missing)");
}

TEST_F(VersionFile, IsEditedAndComparedByScripts)
{
    Store("old.txt", VERSION_HEAD + "a:1:x:COMMON:30\nb:2:y:COMMON:31\n");
    Store("new.txt", engine::Replace(VERSION_HEAD, "37", "38") + "a:1:x\nb:5:changed\n");
    script::State& state = script::State::Create();
    state.Start();
    // MergeVersion takes over the old VersionCode where the item is unchanged, so a gets 30, while
    // the changed b keeps -1. LstAssetItem counts from 1 but DictAssetIdx from 0: with a deleted,
    // b moves to index 0. UpdateInfoFromOtherVersion changes the existing item b in place, so
    // references held by scripts stay valid. With different GameIDs IsLess holds in both
    // directions, so it is no ordering across games.
    state.Run("folder = '" + Stored("") + R"('
        local Base, Version = ZoEngine.ZoVersionBase, ZoEngine.ZoUpdateVersion
        local old, new = Version(), Version()
        assert(old:LoadFromFile(folder .. "old.txt") and new:LoadFromFile(folder .. "new.txt"))
        assert(Base.IsLess(old, new) and Base.IsLarge(new, old) and not Base.IsLargeAndEqual(old, new))
        assert(Version.IsFileCopyLess(old, new) and Version.IsFileCopyLess(Version(), old) and Version.IsMultiLarge(new, old))
        new:MergeVersion(old)
        assert(new:FindItem("a").VersionCode == "30" and new:FindItem("b").VersionCode == "-1")

        local b = old:FindItem("b")
        new:DeleteAssetItem(new.LstAssetItem[1])
        assert(new:FindItem("a") == nil and new:FindItem("b").Size == 5 and new.DictAssetIdx["b"] == 0)
        assert(old:UpdateInfoFromOtherVersion(new) and old.BundleTotalCount == 1 and old.BundleTotalSize == 5)
        assert(old:FindItem("b") == b and b.MD5 == "changed" and Base.IsEqual(old, new))

        new.GameID = 19
        assert(Base.IsLess(old, new) and Base.IsLess(new, old) and not old:CanFileCopyByVersion(new)))");
    script::State::Close();
}

TEST_F(VersionFile, TheProgressFile)
{
    const auto progress = Make<ZoUpdateProgress>();
    progress->VerFrom = 36;
    progress->VerTo = 37;
    progress->AddItem("a.bundle", "first");
    progress->AddItem("a.bundle", "x");
    ASSERT_TRUE(progress->SaveProgress(Stored("p")));
    EXPECT_EQ(Read("p"), "\xEF\xBB\xBF"
                         "36 37\n1\na.bundle:x\n");

    // The count is an upper limit, so 2147483647 with two items loads. A blank line inside the
    // limit uses up one place, which is why b:y is not reached in the third case. A repeated name
    // fails the load, yet its count still reports both lines.
    for (const auto& [text, isLoaded, count] :
         std::vector<std::tuple<std::string, bool, int>>{{Read("p"), true, 1},
                                                         {"1 2\n2147483647\na:x\n\nb:y", true, 2},
                                                         {"1 2\n2\n\na:x\nb:y", true, 1},
                                                         {"", false, 0},
                                                         {"1 2 3\n1\na:x", false, 0},
                                                         {"1 2\n2\na:x\nb:y:z", false, 0},
                                                         {"1 2\nmany", false, 0},
                                                         {"1 2\n2\na:x\na:y", false, 2}})
    {
        Store("p", text);
        EXPECT_EQ(progress->LoadProgress(Stored("p")), isLoaded) << text;
        EXPECT_EQ(progress->LoadedCount(), count) << text;
    }
    // This looks at what the last, failed case left behind: the first entry for a was kept, and
    // the MD5 is compared case-sensitively.
    EXPECT_TRUE(progress->IsAssetUpdated("a", "x") && !progress->IsAssetUpdated("a", "X") &&
                progress->IsContainsBundle("a"));
}

TEST_F(VersionFile, ThePackageInformation)
{
    EXPECT_EQ(log.Count("ZoPackageMan Init Error~~~~~~~~~~~~~~~"), 1);
    EXPECT_FALSE(ZoEngineRoot::PackageMan()->IsSmallPackage());
    // A line is split at its first colon, so the time keeps its own. Spaces vanish from the value
    // but not from the key, so "PackageType :x" does not replace the type.
    BuildIn("Package/PackageInfo",
            "PackageType:SMALL_PACKAGE\r\nPackageType :x\r\nPackageCreateTime:2024-01-02 03:04\r\nZoAppVersionCode:12");
    ZoEngineRoot::Reset();
    EXPECT_EQ(
        log.Count("Success, PackageType = SMALL_PACKAGE, PackageCreateTime = 2024-01-0203:04, ZoAppVersionCode = 12"),
        1);
    EXPECT_TRUE(ZoEngineRoot::PackageMan()->IsSmallPackage() && !ZoEngineRoot::PackageMan()->IsSmallPackageNoRes());
    EXPECT_EQ(ZoEngineRoot::PackageMan()->GetZoAppversionCode(), 12);

    ZoPackageInfo info;
    // The type's name is case-sensitive. The refused text leaves the defaults in place, as the
    // saved file shows.
    EXPECT_THROW(info.SetPackageInfo("PackageType:small_package"), std::invalid_argument);
    ASSERT_TRUE(info.Save());
    EXPECT_EQ(ZoEngineFileUtil::ReadText(ZoEngineFileUtil::PACKAGE_INFO_FILE_PATH()),
              "PackageType:NORMAL_PACKAGE\nPackageCreateTime:\nZoAppVersionCode:0\n");
}

TEST_F(VersionFile, ALaterApplicationDropsTheOlderOnesPatches)
{
    content.Write("data/StreamingAssets/version.txt", VersionText(5, {{"a", "a"}}));
    // The application brings version 5. An unreadable local list or version 4 leads to a drop; an
    // equal version, or an older one whose 4102 became 20, does not.
    for (const auto& [local, isDropped] :
         std::map<std::string, bool>{{"", true},
                                     {VersionText(4, {{"sub/old", "there"}}), true},
                                     {VersionText(5, {}), false},
                                     {engine::Replace(VersionText(4, {}), "4102", "20"), false}})
    {
        for (const char* name :
             {"Update/patch", "Update/sub/old", "Update/sub/half", "Update/a/b/begun", "Update/Texture/kept"})
            Store(name, "there");
        Store("Update/version.txt", local);
        Store("Update/progress.txt", "4 5\n1\nsub/half:x\n");
        Store("Update/pending.txt", "0 0\n1\na/b/begun:\n");
        const auto preparation = Make<ZoDLCFileMan>(false);
        preparation->PrepareVersionFile(Stored("Update/"), "version.txt");
        ZoEngineRoot::Reset(); // as a logout does
        ASSERT_TRUE(RunUntil([&] { return preparation->Update(), preparation->IsFinished(); }));
        // A drop clears files directly in Update, listed or not. In subfolders it takes those
        // named by the version, progress or pending file: sub/old survives when the local list is
        // empty, and Texture/kept is named nowhere. The emptied folder a goes too.
        EXPECT_EQ(Read("Update/patch") + Read("Update/Texture/kept"), isDropped ? "(missing)there" : "therethere");
        EXPECT_EQ(engine::Folders::Exists(Stored("Update/a")), !isDropped);
        EXPECT_EQ(Read("Update/sub/half") + Read("Update/sub/old"), !isDropped      ? "therethere"
                                                                    : local.empty() ? "(missing)there"
                                                                                    : "(missing)(missing)");
        EXPECT_EQ(Read("Update/version.txt") != local, isDropped);
    }
}

TEST_F(VersionFile, ALaterPackageDropsWhatTheOlderOnesHaveFetched)
{
    const auto start = [&](int package, const char* list)
    {
        BuildIn(list, VersionText(package, {}));
        UpdateFolders::DropFilesOfEarlierPackages();
        // Emptied again so that the next start finds just the list it builds in.
        BuildIn(list, "");
        return Read("UpdateInGame/sub/a") + Read("UpdateBeforeGame/b");
    };
    const auto fetch = [&]
    {
        Store("UpdateInGame/sub/a", "A");
        Store("UpdateBeforeGame/b", "B");
    };
    // Left by clients that took no note of their package: the first folder is that of version 5.
    fetch();
    Store("UpdateInGame/finish.txt", VersionText(5, {}));
    Store("UpdateInGame/smallpackageversion.txt", VersionText(9, {}));
    EXPECT_EQ(start(5, "ServerList/smallpackageversion"), "A(missing)");

    fetch();
    EXPECT_EQ(start(5, "ServerList/version"), "AB");
    // An older package keeps the files but is noted as the current one, so returning to 5 counts
    // as a later package and drops them.
    EXPECT_EQ(start(4, "ServerList/version"), "AB");
    EXPECT_EQ(start(5, "ServerList/version"), "(missing)(missing)");
    fetch();
    EXPECT_EQ(start(5, "ServerList/smallpackageversion"), "AB");
    EXPECT_EQ(start(6, "ServerList/smallpackageversion"), "(missing)(missing)");
    EXPECT_EQ(Read("Update/version.txt"), "(missing)");
}

class VersionDifference : public UpdateTest
{
protected:
    VersionDifference() { ZoLanguage::SetCurLanguage("EN"); }
    ~VersionDifference() override
    {
        ZoLanguage::SetCurLanguage("");
        engine::Preferences::Clear();
    }

    template <class Man>
    engine::Ref<Man> Compare(const std::string& local, const std::string& server)
    {
        Store("local", local);
        Store("server", server);
        const auto man = Make<Man>();
        man->LoadLocalVersionAccordingToFilePath(Stored("local"));
        man->LoadServerVersionAccordingToFilePath(Stored("server"));
        // Null stands for a comparison that found no update to carry out or refused the pair.
        return man->CalcVersionDiff(UPDATE_PROCESS_TYPE::UPDATE) ? man : nullptr;
    }
};

TEST_F(VersionDifference, AtStartUp)
{
    BuildIn("ServerList/version",
            VersionText(1, {{"same", "1"}, {"lostpatch", "1"}, {"patched", "1"}, {"same_EN.b", "1"}}));
    Store("Update/patched", "2");
    Store("UpdateInGame/emptied", "");
    // The local list claims more than the disk holds: lostpatch has just its older built-in form,
    // emptied has a file of zero length, and lost is nowhere. All three are fetched again although
    // both lists agree on them.
    const Files local{{"same", "1"}, {"lostpatch", "2"}, {"patched", "2"}, {"emptied", "1"},
                      {"lost", "1"}, {"changed", "1"},   {"gone", "1"}};
    Files server = local;
    server.erase("gone");
    server["changed"] = "22";
    server.insert({{"new", "333"},
                   {"same_EN.b", "1"},
                   {"new_EN.b", "1"},
                   {"new_ZH_CN.b", "1"},
                   {"new_ZH_TW.b", "4444"},
                   {"new_FR.b", "1"}});

    auto man = Compare<ZoUpdateVersionMan>(VersionText(2, local), VersionText(3, server));
    EXPECT_THAT(PathsOf(man->LstToDownload()),
                ElementsAre("changed", "emptied", "lost", "lostpatch", "new", "new_EN.b", "new_ZH_CN.b"));
    EXPECT_THAT(PathsOf(man->LstToDelete()), ElementsAre("gone"));
    // Sizes are 2 for changed, 3 for new and 1 for each of the other five, 10 together. The 4
    // bytes of the ZH_TW file are left out and reported under its language instead.
    EXPECT_EQ(man->DownloadSize, 10);
    EXPECT_EQ(man->MultiLanguageDict, (decltype(man->MultiLanguageDict){{"ZH_CN", 0}, {"EN", 0}, {"ZH_TW", 4}}));
    EXPECT_EQ(man->GetNextAssetItem(man->GetAssetItem("changed")), man->ServerVersion().FindItem("emptied"));
    EXPECT_EQ(man->GetNextAssetItem(man->LocalVersion().FindItem("changed")), nullptr);

    PlatformInternal::PackageType = PACKAGE_TYPE::SMALL_PACKAGE;
    BuildIn("ServerList/smallpackageversion", VersionText(1, {{"same", "1"}}));
    man = Compare<ZoUpdateVersionMan>(VersionText(2, local), VersionText(2, local));
    EXPECT_THAT(PathsOf(man->LstToDownload()), ElementsAre("emptied", "lostpatch")); // the game fetches "lost"
    PlatformInternal::PackageType = PACKAGE_TYPE::INVALID;
    // Without a local list 10 of the 12 server items are fetched, against 7 above. A local version
    // later than the server's is refused.
    EXPECT_EQ(Compare<ZoUpdateVersionMan>("", VersionText(3, server))->LstToDownload().size(), server.size() - 2);
    EXPECT_FALSE(Compare<ZoUpdateVersionMan>(VersionText(4, local), VersionText(3, server)));
}

TEST_F(VersionDifference, BeforeAndInTheGame)
{
    Store("Update/patched", "2");
    const std::string local = VersionText(1, {{"listed", "1"}, {"patched", "1"}, {"gone", "1"}});
    const std::string server = VersionText(1, {{"listed", "2"}, {"patched", "2"}, {"new", "1"}, {"new_ZH_TW.b", "1"}});
    // In the game a name already in the local list is not fetched again, even with changed
    // content, so listed is left alone. The copy of patched is deleted because Update holds that
    // file. Equal lists give nothing to do.
    const auto inGame = Compare<ZoInGameVersionMan>(local, server);
    EXPECT_THAT(PathsOf(inGame->LstToDownload()), ElementsAre("new"));
    EXPECT_THAT(PathsOf(inGame->LstToDelete()), ElementsAre("gone", "patched"));
    EXPECT_FALSE(Compare<ZoInGameVersionMan>(server, server));

    // Before the game all four server items are fetched, the one in another language included.
    const auto before = Compare<ZoBeforeGameVersionMan>(local, server);
    EXPECT_EQ(before->LstToDownload().size(), 4u);
    EXPECT_TRUE(before->LstToDelete().empty());
}

} // namespace
