/*
 * Runs developer tools on frames of chosen length and checks what they draw, log or write to
 * files. The fixture steps the frames, searches the drawn items and names files in the log folder,
 * while PackedGame supplies content and log. A test typically puts a tool on a new node, runs a
 * few frames and compares the output with numbers that follow from their length. Input files must
 * be in place before the frame in which a tool reads them.
 */
#include "devtools/editor/bundleloader.h"
#include "devtools/editor/draxlog.h"
#include "devtools/editor/zocalocbundlesize.h"
#include "devtools/profiler/zoeffectprofiler.h"
#include "devtools/profiler/zoeffectprofilerbehaviour.h"
#include "devtools/profiler/zoprofilertooldrax.h"
#include "devtools/profiler/zotestcmdrecord.h"
#include "engine/assets/resources.h"
#include "engine/core/folders.h"
#include "engine/input/inputfeed.h"
#include "foundation/files/zoedittextfile.h"
#include "resources/packedgame.h"

#include <gmock/gmock.h>

using engine::File;
using engine::Node;
using engine::Ref;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

namespace
{

class DeveloperTools : public testing::Test, public PackedGame
{
protected:
    // A derived destructor body runs before its bases are torn down, so the log and the content
    // still exist while the frames end.
    ~DeveloperTools() override { engine::Frame::End(); }

    static void Run(int frames, double seconds)
    {
        for (int i = 0; i < frames; ++i)
            engine::Frame::Run(seconds);
    }
    static bool IsShown(const std::string& text)
    {
        return std::ranges::count(engine::Gui::Items(), text, &engine::Gui::Item::text) > 0;
    }
    std::string Data(const std::string& name) const { return log.Folder() + "/" + name; }
    void BuildIn(const std::string& path, const std::string& text) const
    {
        content.Write("data/Resources/" + path, engine::PackAsset("Assets/Resources/" + path, text).content);
    }
};

// Thirteen frames of 0.016 s and two of 0.2 s make 0.608 s, and 15 / 0.608 = 24.7 is shown as 25.
// The shares count frames: 13 of 15 is 86.667%, 2 of 15 is 13.333%. Stage 12 also takes what lies
// above 60, so the 62.5 FPS, shown as 63, land there.
TEST_F(DeveloperTools, TheAverageTestSortsFramesAndWindowsIntoStages)
{
    Run(1, 0);
    ZoProfilerToolDrax* const tool = Node::New()->Add<ZoProfilerToolDrax>();
    tool->TestAverageFPS(30.9f);
    Run(13, 0.016);
    EXPECT_EQ(tool->GetFPSDesc(), "当前FPS: 63");
    Run(2, 0.2);
    EXPECT_EQ(tool->GetTestResultInfo(), "当前记录时长: 0.608s");
    // The second call ends the run. The limit in the summary is that of the first call, 30.9 cut
    // to 30, not the 0 passed here.
    tool->TestAverageFPS(0);

    std::string middle;
    for (int stage = 3; stage < 12; ++stage)
        middle += engine::Format("{0}:({1}-{2}) 0.000% Max:0  ", {stage, stage * 5 - 4, stage * 5});
    EXPECT_EQ(tool->GetTestResultInfo(), "记录时长: 0.608s\n平均FPS: 25\n统计总帧数: 15\n最低FPS:5, 最高FPS:63\n"
                                         "每5帧分为1段，每段占比:\n1:(1-5) 0.000% Max:5  2:(6-10) 13.333% Max:0  " +
                                             middle + "12:(56-60) 86.667% Max:63  \n\n低于30FPS的帧数:2, 占比:13.333%");

    tool->TestMemory(TEST_MEMORY_TYPE::TEST_MEMORY_AUTO_GC); // without scripts it takes no sample
    Run(3, 0.2);
    EXPECT_EQ(tool->GetTestResultInfo(),
              "Lua内存(调用GC):\n当前内存: 0.000MB\n内存峰值：0.000MB\n内存增速：0.000 MB/s");
    tool->TestMemory(TEST_MEMORY_TYPE::TEST_MEMORY_NONE);
    EXPECT_EQ(tool->GetTestResultInfo(), "");
}

// The tool has no node, so CalcFPS hands it one step of 0.25 s, or 4 FPS. Limits that do not fit
// an int still give a text: 1e30 is held at 2147483647 and NaN reads as 0.
TEST_F(DeveloperTools, TheAverageTestTakesAnyThreshold)
{
    const auto tool = engine::Make<ZoProfilerToolDrax>();
    for (const auto& [threshold, line] : {std::pair(0.0f, "低于0FPS的帧数:0, 占比:0.000%"),
                                          {-5.0f, "低于-5FPS的帧数:1, 占比:0.000%"},
                                          {1e30f, "低于2147483647FPS的帧数:1,"},
                                          {NAN, "低于0FPS的帧数:0,"}})
    {
        tool->TestAverageFPS(threshold);
        tool->CalcFPS(0.25f);
        tool->TestAverageFPS(threshold);
        EXPECT_THAT(tool->GetTestResultInfo(), HasSubstr(line));
    }
    tool->TestAverageFPS(30);
    tool->TestAverageFPS(30);
    EXPECT_EQ(tool->GetTestResultInfo(), "") << "no window has closed";
}

// Effect a is run with one to five copies, and each run is named after the effect and the number
// of copies. Frames of 0.1 s must give a mean near 10 FPS. Prefab c has no ZoEffectSetting and
// gets no entry; b, with a LifeTime of 0, gets only its first.
TEST_F(DeveloperTools, TheEffectProfilerWritesTheRunsThatHadAFrame)
{
    BuildIn("Effect/a.prefab", R"({"name": "a", "components": [{"type": "ZoEffectSetting", "LifeTime": 1}]})");
    BuildIn("Effect/b.prefab", R"({"name": "b", "components": [{"type": "ZoEffectSetting", "LifeTime": 0}]})");
    BuildIn("Effect/c.prefab", R"({"name": "c"})");
    engine::Folders::Create(Data("EffectProfiler"));
    File::Replace(Data("EffectProfiler/result.txt"), std::string(5000, 'x'));
    const Ref<Node> node = Node::New();
    node->Add<ZoEffectProfiler>();

    Run(57, 0.1);
    ASSERT_EQ(node->ChildCount(), 3);
    EXPECT_EQ(node->Child(2)->Name(), "a_Num_3");
    EXPECT_FALSE(IsShown("特效全部完毕！！！"));
    Run(40, 0.1);
    EXPECT_TRUE(IsShown("特效全部完毕！！！"));
    EXPECT_EQ(node->ChildCount(), 0);

    const auto file = engine::Make<ZoEditTextFile>(engine::Encoding::UTF16LE);
    ASSERT_TRUE(file->OpenRead(Data("EffectProfiler/result.txt")));
    EXPECT_EQ(file->LoadValueLine<int>("Count"), 6);
    for (const char* const key : {"a_Num_1", "a_Num_2", "a_Num_3", "a_Num_4", "a_Num_5", "b_Num_1"})
    {
        FrameData mean;
        mean.EditLoad(*file);
        EXPECT_EQ(mean.Path, key);
        EXPECT_NEAR(mean.Fps, 10, 0.01);
    }
    EXPECT_FALSE(file->ReadLine());
}

// A null entry and an action without an effect stand before the real one, and neither may stop the
// queue. Each action gets the queue's PlayEffect as the call to make when it finishes.
TEST_F(DeveloperTools, TheQueueOfActionsPlaysEachEffectAfterItsDelay)
{
    const auto effect = engine::Make<Node>("fx");
    ZoEffectProfilerBehaviour* const queue = Node::New()->Add<ZoEffectProfilerBehaviour>();
    const ZoEffectProfilerAction::OnFinish goOn{queue, &ZoEffectProfilerBehaviour::PlayEffect};
    const auto action = engine::Make<ZoEffectProfilerAction>(effect, goOn);
    queue->mEffectOriLst = {nullptr, engine::Make<ZoEffectProfilerAction>(nullptr, goOn), action};
    std::vector<int> played;
    queue->FinishedOneCallBack = [&](int count) { played.push_back(count); };

    while (queue->GetCount() > 0)
        Run(1, 0.25);
    EXPECT_EQ(log.Count("act is null"), 1);
    Run(1, 0.25);
    EXPECT_FALSE(action->Effect());
    Run(1, 0.25);
    // Taken while the copy lives, this Ref reads as false once the node is destroyed, within
    // twelve more frames of 0.25 s, or 3 s.
    const Ref<Node> copy = action->Effect();
    Run(11, 0.25);
    EXPECT_TRUE(copy);
    Run(1, 0.25);
    EXPECT_FALSE(copy);
    EXPECT_THAT(played, ElementsAre(2));
    EXPECT_EQ(queue->GetActionInPlayLst("fx"), action.Get());
    EXPECT_TRUE(File::Exists(Data("EffectProfiler/effectprofiler.txt")));
}

// Reading stops at the first line that does not parse. That line and what follows are written back
// unchanged behind the entries, so 2 never becomes an entry yet stays in the file.
TEST_F(DeveloperTools, RecordedCommandsKeepWhatCouldNotBeRead)
{
    File::Replace(Data("C2SDic.txt"), " 1  ; a\r\nbroken\n2 ; b\n");
    ZoTestCmdRecord record;
    EXPECT_THAT(record.C2SDic.entries, ElementsAre(std::pair(1, "a")));
    record.ReadFileAll();
    // A line break would split the entry in two, so it becomes a space. The second text for number
    // 3 is dropped, because the first one stays.
    record.AddC2SDic(3, "x\ny");
    record.AddC2SDic(3, "other");
    EXPECT_EQ(File::ReadAll(Data("C2SDic.txt")), "1 ; a\n3 ; x y\nbroken\n2 ; b\n");
    record.ReadFileAll();
    record.AddC2SDic(4, "");
    EXPECT_EQ(File::ReadAll(Data("C2SDic.txt")), "1 ; a\n3 ; x y\n4 ; \nbroken\n2 ; b\n");

    // Only the first semicolon separates number and text, so the text keeps its own semicolon and
    // its leading space. WriteFile adds its line behind the existing one.
    record.AddDlvReDic(-7, " a ; b");
    ZoTestCmdRecord::WriteFile(Data("DlvReDic.txt"), "8;c");
    EXPECT_THAT(ZoTestCmdRecord().DlvReDic.entries, ElementsAre(std::pair(-7, " a ; b"), std::pair(8, "c")));
    ZoTestCmdRecord::WriteFileAll(Data("C2SDic.txt/below"), record.C2SDic);
    EXPECT_THAT(log.Lines(), IsEmpty());
}

TEST_F(DeveloperTools, TheLoadedBundlesAreAddedUpOnceASecond)
{
    ZoCalocBundleSize* const tool = Node::New()->Add<ZoCalocBundleSize>();
    Run(8, 0.3); // no engine root: no pass
    EXPECT_EQ(log.Count("LoadVersion error"), 0);
    engine::Folders::Create(content.Path("data/StreamingAssets/x"));
    Start({{"x/y.bundle", {{{"a.txt", "a"}}}}, {"z.bundle", {{{"b.txt", "b"}}}}});
    ASSERT_TRUE(Man().GetAsset(Path("a.txt")));
    tool->StartCheckSize();
    EXPECT_EQ(log.Count("LoadVersion error"), 1);
    EXPECT_FALSE(File::Exists(Data("bundle.txt")));

    engine::Folders::Create(Data("Update"));
    // Both lines name the same bundle, since a backslash counts as a slash. The first one wins,
    // which gives 2048 bytes, or 2.0 KB.
    File::Replace(Data("Update/version.txt"), "x\\y.bundle:2048:md5\r\nx/y.bundle:9999:md5\r\n");
    Step(4, 0.3);
    EXPECT_EQ(engine::Replace(ZoEngineFileUtil::ReadText(Data("bundle.txt")), "\r", ""),
              "资源总大小：2.0 KB\n使用bundle总数量：1\nx/y.bundle--2.0 KB\n");
    ASSERT_TRUE(Man().GetAsset(Path("b.txt")));
    Step(4, 0.3);
    EXPECT_TRUE(IsShown("资源总大小：1.0 KB"));
    EXPECT_THAT(File::ReadAll(Data("bundle.txt")), HasSubstr("z.bundle--未知大小"));

    tool->Disable();
    File::Delete(Data("bundle.txt"));
    Step(4, 0.3);
    EXPECT_FALSE(File::Exists(Data("bundle.txt")));
}

TEST_F(DeveloperTools, SizesAndCheckListsReadAsTheFrontEndExpects)
{
    using Tool = ZoCalocBundleSize;
    // Sizes are cut to whole kilobytes first, so 500 bytes give 0. Megabytes begin above 1024 KB:
    // 1 << 20 still reads in KB, while 3 << 19, or 1536 KB, reads as 1.50 MB.
    for (const auto& [bytes, text] :
         {std::pair(500, "0.0 KB"), {1 << 20, "1024.0 KB"}, {(1 << 20) + 1024, "1.00 MB"}, {3 << 19, "1.50 MB"}})
        EXPECT_EQ(Tool::FormatSize(bytes), text);

    for (const char* const file : {"a.png", "a.png.meta", "deeper/b.png"})
        content.Write(std::string("data/Assets/UI/") + file, "picture");
    // The path is cut to the part from Assets on. The star lists that one folder, without .meta
    // files or subfolders.
    EXPECT_THAT(Tool::CheckNameStandard("D:/work/Assets/UI/*"), ElementsAre("Assets/UI/a.png"));
    EXPECT_THAT(Tool::CheckNameStandard("D:/work/Assets/UI/a.png"), ElementsAre("Assets/UI/a.png"));
    EXPECT_THAT(Tool::CheckNameStandard("none/*"), ElementsAre("none/*"));
    EXPECT_FALSE(Tool::GetInstance()->InitCheckListFromFile(content.Write("empty.txt", "a.meta\r\n\r\n")));

    const std::string remote = content.Path("data/Assets/UI/deeper");
    // The named file exists one level up, yet the name leads out of the remote folder and is
    // refused before the local folder is created.
    EXPECT_FALSE(Tool::CopyFileToLocal(remote, Data("local"), "../a.png"));
    EXPECT_FALSE(engine::Folders::Exists(Data("local")));
    EXPECT_EQ(log.Count("Copy file error: "), 1);
    EXPECT_TRUE(Tool::CopyFileToLocal(remote, Data("local"), "b.png"));
    EXPECT_EQ(File::ReadAll(Data("local/b.png")), "picture");
}

TEST_F(DeveloperTools, TheBundleLoaderShowsItsSequenceUntilTheKeyRemovesIt)
{
    const auto press = [](char key)
    {
        engine::InputFeed::KeyDown(engine::Key(key));
        engine::InputFeed::KeyUp(engine::Key(key));
        Run(2, 0.1);
    };
    Node::New()->Add<BundleLoader>();
    press('r');
    EXPECT_EQ(log.Count("load bundle error " + content.Path("data/StreamingAssets/effecttest.bundle")), 1);

    content.WriteBundle("data/StreamingAssets/effecttest.bundle",
                        {{"ReelixData/brevalonquist3/Sequence/Sequence.prefab", R"({"name": "Sequence"})"}});
    const Ref<BundleLoader> loader = Node::New()->Add<BundleLoader>();
    Run(1, 0.1);
    const Ref<Node> sequence = loader->sobj;
    ASSERT_TRUE(sequence);
    // After r and t no asset is left loaded, but the bundle stays open until its loader is
    // destroyed.
    press('r');
    EXPECT_FALSE(sequence);
    press('t');
    ASSERT_EQ(engine::Bundle::AllOpen().size(), 1u);
    EXPECT_EQ(engine::Bundle::AllOpen()[0]->LoadedCount(), 0);
    engine::DestroyNow(loader);
    EXPECT_THAT(engine::Bundle::AllOpen(), IsEmpty());
}

TEST_F(DeveloperTools, AWatchedNodeLogsItsLifeAndEachDriftPastTheThreshold)
{
    BuildIn("n.prefab", R"({"name": "n", "position": [0, 5, 0], "components": [
        {"type": "DraxLog", "showPositionChange": {"showLog": true, "isLocal": true}}]})");
    const Ref<Node> node = engine::Clone(engine::Resources::Load<Node>("n"));
    node->Name("n");
    Run(1, 0.1);
    EXPECT_EQ(log.Count(" Changed "), 1);
    EXPECT_EQ(log.Count("n Local Position Changed " + std::string(29, '-') + "EachFrame" + std::string(31, '-') +
                        engine::ToText(engine::vec3(0)) + "-->" + engine::ToText(engine::vec3(0, 5, 0))),
              1);
    // The height is compared with the last logged one, not with that of the frame before. Three
    // frames drift by 0.09 and log nothing, the fourth makes 0.12 and logs, hence 1 + frame / 4.
    // The steps of 1 along x add no line.
    for (int frame = 1; frame <= 12; ++frame)
    {
        node->GetTransform().LocalPosition({frame, 5 + 0.03f * static_cast<float>(frame), 0});
        Run(1, 0.1);
        EXPECT_EQ(log.Count(" Changed "), 1 + frame / 4);
    }

    node->Parent(Node::New("a"));
    EXPECT_EQ(log.Count("--> Parent"), 0);
    // Parent changes are logged only from here on, so the two Parent tags below count just the
    // move to no parent.
    node->Get<DraxLog>()->showChildParentChangeLog = true;
    node->Parent(nullptr);
    engine::DestroyNow(node);
    for (const char* const tag :
         {"Created", "Enabled", "First", "ParentChanging", "ParentChanged", "Disabled", "Destroyed"})
        EXPECT_EQ(log.Count(std::string(" --> ") + tag + " , ID : "), 1) << tag;
}

} // namespace
