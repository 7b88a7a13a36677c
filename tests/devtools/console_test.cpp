/*
 * Drives the in-game log console through its buttons, labels and rows, and checks which lines it
 * stores, shows, copies and drops. The fixture packs a few resource folders, opens the console on
 * them and clears what was logged so far. Lines come in two ways: Add puts them straight into the
 * console, while ZoLogMan goes the way of the game, which also writes the log file and may open
 * the window. Much of the display is brought up to date by frames, hence the calls of Run between
 * an action and its check.
 */
#include "assets/content.h"
#include "devtools/console/dlgdebug.h"
#include "devtools/console/dlgruntimeconsole.h"
#include "devtools/console/dlgruntimeconsolecell.h"
#include "engine/core/application.h"
#include "engine/core/file.h"
#include "engine/core/folders.h"
#include "engine/core/frame.h"
#include "engine/services/standinhost.h"
#include "engine/services/text.h"
#include "engine/widgets/uipanel.h"
#include "platform/zoplatformutil.h"
#include "recordedlog.h"
#include "tools/pack/packer.h"
#include "ui/controls/widgets/zodlglabel.h"
#include "ui/controls/widgets/zodlgsprite.h"
#include "ui/dialog/dlgroot.h"
#include "ui/dialog/object/zodlgstellet.h"
#include "ui/lists/scroll/dlgrecyclescrollview.h"
#include "ui/lists/scroll/wrappers/scrollviewkinds.h"
#include "ui/lists/scroll/wrappers/zodlgrecyclescrollview.h"

#include <gmock/gmock.h>
#include <malloc.h>

using testing::HasSubstr;
using testing::Not;

namespace
{

/// The sample's console, open and minimised, with nothing but the built-in resources: no engine root and no scripts.
class LogConsole : public testing::Test
{
protected:
    // The paths are relative, so the tests must start in the directory that has content. Packing
    // and SetFolders come before the console opens, because its resources are loaded from the
    // packed folder.
    LogConsole()
    {
        for (const std::string part :
             {"RuntimeConsole", "shader/UI", "Interface/Atlas", "Interface/AtlasSource", "Interface/Dependency/Font"})
        {
            const std::string path = "content/Assets/Resources/" + part;
            engine::Folders::Create(folder.Path(path));
            std::filesystem::copy(path, folder.Path(path), std::filesystem::copy_options::recursive);
        }
        EXPECT_TRUE(Packer(folder.Path("content"), folder.Path("game"), {.isForTools = true}).Pack());
        engine::Application::SetFolders(folder.Path("game"), log.Folder());
        engine::HostActivity::Current(std::make_unique<engine::StandInHost>());
        console->OpenRuntimeConsole(true);
        dialog = dynamic_cast<DlgRuntimeConsole*>(engine::Node::FindInWorld<DlgRuntimeConsoleSetting>()->GetObject());
        Run(2);
        // Drops what opening has logged, so the tests count from zero.
        console->CleanLogDataLst();
    }
    // Once both singletons are released and the world has ended, the fixture's own references must
    // be the last ones; a higher count means that something still holds the dialog or the console.
    ~LogConsole() override
    {
        ZoRuntimeConsole::ReleaseInstance();
        DlgRoot::ReleaseInstance();
        Run();
        engine::Frame::End();
        EXPECT_EQ(dialog->Holders(), 1);
        EXPECT_EQ(console->Holders(), 1);
    }

    static void Run(int frames = 1)
    {
        for (int i = 0; i < frames; ++i)
            engine::Frame::Run(1 / 30.0);
    }
    // Numbers the lines from 0: a count of 2 with the text "m" stores "m0" and "m1".
    void Add(int count, LoggerType level, const std::string& text = "line") const
    {
        for (int i = 0; i < count; ++i)
            console->AddSingleLogData(text + std::to_string(i), level, true);
    }
    std::size_t Stored() const { return console->GetLogDataLst().size(); }
    /// Messages, warnings, errors, exceptions.
    std::string Counts() const
    {
        return *dialog->MsgCountLabel->text() + " " + *dialog->WarningCountLabel->text() + " " +
               *dialog->ErrorCountLabel->text() + " " + *dialog->ExceptionCountLabel->text();
    }
    std::string Copied() const
    {
        dialog->CopyLogDataToClipBoard();
        return ZoPlatformUtil::Get()->GetTextFromSystemClipboard();
    }
    std::string Detail() const { return dialog->ScrollTextView->GetStellet()->GetBelow<engine::UILabel>()->text(); }
    // Gives null if the list has no such cell at the moment, so tests that scroll check the
    // pointer first.
    DlgRuntimeConsoleCell* Row(int index) const
    {
        return dynamic_cast<DlgRuntimeConsoleCell*>(dialog->RecycleScrollView->GetCell(index));
    }
    // Throws if no log file was written, which fails the test.
    std::string LogFile() const { return engine::File::ReadAll(engine::Folders::Files(log.Folder() + "/ZoLog").at(0)); }

    RecordedLog log;
    Content folder;
    engine::Ref<ZoRuntimeConsole> console = ZoRuntimeConsole::GetInstance();
    engine::Ref<DlgRuntimeConsole> dialog;
};

TEST_F(LogConsole, DropsHalfOfTheOtherLinesAndOnlyTheOldestException)
{
    // These count as exceptions because of their text, whatever its case, although their level is
    // that of an error.
    Add(100, LoggerType::LT_ERROR, "an eXception: ");
    Add(401, LoggerType::LT_MSG);
    EXPECT_EQ(Stored(), 501u);
    Add(1, LoggerType::LT_MSG);
    EXPECT_EQ(Stored(), 352u);
    dialog->BtnShowAll->SimulateClick();
    EXPECT_EQ(Counts(), "200+ 0 0 100");

    dialog->BtnClear->SimulateClick(); // with the last row still to be selected
    Run();
    EXPECT_EQ(Counts(), "0 0 0 0");
    Add(600, LoggerType::LT_EXCEPTION);
    // With exceptions alone, the oldest go one for one: of line0 to line599, the last 500 stay.
    EXPECT_EQ(Stored(), 500u);
    EXPECT_EQ(console->GetLogDataLst().front()->Data, "line100");
    EXPECT_THAT(log.Lines(), testing::IsEmpty());
}

TEST_F(LogConsole, FiltersCountsAndCopiesByLevel)
{
    Add(2, LoggerType::LT_MSG, "m");
    Add(1, LoggerType::LT_WARNING, "w");
    // A level outside the enumeration is stored, but appears in none of the four counts.
    Add(1, LoggerType(9), "odd");
    Add(1, LoggerType::LT_ERROR, "x <color=#FF0000>a > b</color> tail");
    dialog->BtnShowAll->SimulateClick();
    Run();
    EXPECT_EQ(Counts(), "2 1 1 0");
    EXPECT_EQ(Detail(), "x <color=#FF0000>a > b</color> tail0");
    // Warnings are hidden at first, so the error is row 2, after m0 and m1. The row has its tags
    // converted for the label, while the detail view keeps the raw text.
    EXPECT_EQ(Row(2)->LogLabel->text(), "x [FF0000]a > b[-] tail0");
    EXPECT_EQ(Row(2)->GetCustomState(), DlgButton::CustomChangesState::State3);
    EXPECT_TRUE(Row(1)->BgSprite->IsShow() && !Row(2)->BgSprite->IsShow());
    Row(1)->SimulateClick();
    EXPECT_EQ(Detail(), "m1");

    // A worker's line is not shown at once: it waits until the main thread logs, so the next
    // warning raises two counts.
    std::thread([] { ZoLogMan::LogMsg("from a worker", true); }).join();
    EXPECT_EQ(Counts(), "2 1 1 0");
    ZoLogMan::LogWarning("from here");
    EXPECT_EQ(Counts(), "3 2 1 0");
    EXPECT_EQ(dialog->RecycleScrollView->GetSelectedCell(), Row(1));
    // With messages and errors switched off and warnings not yet on, there is nothing to copy. A
    // grey button marks a level that is shown.
    dialog->BtnMsg->SimulateClick();
    dialog->BtnError->SimulateClick();
    EXPECT_EQ(Copied(), "");
    dialog->BtnWarning->SimulateClick();
    EXPECT_THAT(Copied(), testing::AllOf(testing::StartsWith("w0\n"), HasSubstr("from here"), Not(HasSubstr("m0"))));
    EXPECT_TRUE(dialog->BtnWarning->IsGray() && !dialog->BtnMsg->IsGray());
}

TEST_F(LogConsole, AHugeLineIsShownWholeButOnlyWhatIsInSightIsPrinted)
{
    std::string huge;
    while (huge.size() < 1'000'000)
        huge += "word ";
    Add(1, LoggerType::LT_MSG, huge);
    dialog->BtnShowAll->SimulateClick();
    Run(3);
    // A plain truth check, since EXPECT_EQ would print both megabytes on failure.
    EXPECT_TRUE(Detail() == huge + "0");

    const engine::UILabel& label = *dialog->ScrollTextView->GetStellet()->GetBelow<engine::UILabel>();
    engine::UIPanel& panel = *label.panel();
    // The steps add up: the view stands at 0, 1400, 1700, 101,700 and finally 51,700 below the
    // start.
    for (const float down : {0, 1400, 300, 100'000, -50'000})
    {
        SCOPED_TRACE(down);
        panel.clipOffset(panel.clipOffset() - engine::vec2(0, down));
        Run();
        // A million characters would need far more quads; the lower bound makes sure that the part
        // in sight was printed at all.
        ASSERT_THAT(label.geometry.QuadCount(), testing::AllOf(testing::Gt(1000u), testing::Lt(20'000u)));
        const auto [lowest, highest] = std::ranges::minmax(label.geometry.panelVerts, {}, [](auto& v) { return v.y; });
        // The printed part must reach below the lower edge of the view and to within 40 units of
        // the upper one, so that no gap shows.
        EXPECT_LT(lowest.y, panel.LocalArea().y);
        EXPECT_GT(highest.y, panel.LocalArea().w - 40);
    }
}

TEST_F(LogConsole, PopsUpForAnExceptionUntilItIsToldNotTo)
{
    // Neither exceptions put straight into the console nor a logged error open the window; only an
    // exception logged through ZoLogMan does.
    Add(30, LoggerType::LT_EXCEPTION);
    ZoLogMan::LogError("harmless");
    EXPECT_FALSE(dialog->NodeAll->IsShow());
    ZoLogMan::LogException("grave");
    Run();
    EXPECT_TRUE(dialog->NodeAll->IsShow() && !dialog->BtnShowAll->IsShow());
    EXPECT_THAT(Detail(), HasSubstr("grave"));
    // The window that popped up lists exceptions only: 30 were added, the error is left out, and
    // "grave" becomes row 30.
    EXPECT_TRUE(Row(30) && Row(30)->IsVisibleInView());
    EXPECT_THAT(Copied(), Not(HasSubstr("harmless")));

    dialog->BtnNotTipException->SimulateClick();
    ZoLogMan::LogException("again");
    EXPECT_FALSE(dialog->NodeAll->IsShow());
    console->CopyExceptionToClipBoard();
    EXPECT_THAT(ZoPlatformUtil::Get()->GetTextFromSystemClipboard(), HasSubstr("again"));

    dialog->BtnCloseAll->SimulateClick();
    EXPECT_TRUE(dialog->CloseConfirmNode->IsShow());
    dialog->BtnOk->SimulateClick();
    ZoLogMan::LogError("unseen");
    EXPECT_FALSE(console->AlreadyShowDebugConsole());
    // 30 added lines, "harmless", "grave" and "again" make 33; "unseen" came after closing and is
    // not stored.
    EXPECT_EQ(Stored(), 33u);
}

TEST_F(LogConsole, NewLinesLeaveTheReaderWhereTheLastJumpOrDragWent)
{
    const auto isInView = [this](int row) { return Row(row) && Row(row)->IsVisibleInView(); };
    const auto logMore = []
    {
        // A frame after each line lets the list react to every addition separately.
        for (int i = 0; i < 20; ++i)
            ZoLogMan::LogMsg("more"), Run();
    };
    Add(60, LoggerType::LT_MSG);
    dialog->BtnShowAll->SimulateClick();
    Run(2);
    logMore();
    EXPECT_TRUE(isInView(59));
    EXPECT_EQ(dialog->RecycleScrollView->GetSelectedCell(), Row(59));

    dialog->RecycleScrollView->ScrollToCell(20, false);
    Run();
    // Makes row 20 the place to stay at, so the lines that follow must not pull the view away.
    dialog->mSetting()->RecycleScrollView->RecenterCell(); // as at the end of a drag
    Run(20);
    logMore();
    EXPECT_TRUE(isInView(20));

    dialog->BtnWarning->SimulateClick();
    Run(2);
    logMore();
    // Changing the filter jumps to the newest line. By then there are 60 + 20 + 20 messages, so
    // that is row 99, and the next 20 leave it in view.
    EXPECT_TRUE(isInView(99));
}

TEST_F(LogConsole, ACallbackThatLogsOrThrowsLosesNoLine)
{
    dialog->BtnShowAll->SimulateClick();
    int calls = 0;
    console->AddLogRefreshCallback([](bool) { throw std::runtime_error("on purpose"); });
    // Logs from inside a refresh. Both echoes are stored at once, but shown by a refresh in the
    // next frame; otherwise the callback would call itself without end.
    console->AddLogRefreshCallback([&calls](bool) { ++calls, ZoLogMan::LogMsg("echo"), ZoLogMan::LogMsg("echo"); });
    ZoLogMan::LogMsg("first");
    EXPECT_EQ(Stored(), 3u);
    EXPECT_EQ(Counts(), "1 0 0 0");
    EXPECT_THAT(LogFile(), testing::AllOf(HasSubstr("first"), HasSubstr("echo")));
    EXPECT_EQ(log.Count("on purpose"), 1);
    Run();
    EXPECT_EQ(Counts(), "3 0 0 0");
    // One call for "first" and one for the frame after it, in spite of the callback before it that
    // throws.
    EXPECT_EQ(calls, 2);
}

TEST_F(LogConsole, OutlivesItsNodeAsInARestart)
{
    dialog->BtnShowAll->SimulateClick();
    DlgDebug::OpenDlgDebug(true);
    Run(2);
    EXPECT_EQ(DlgDebug::msDlgDebug->SMAALabel->text(), "mIsSMAAOn == False : none"); // without a camera
    // Takes the dialogs away while the console itself lives on, so the exception below finds no
    // window to open.
    engine::DestroyNow(DlgRoot::Instance().GetNode());
    ZoLogMan::LogException("late");
    EXPECT_FALSE(DlgDebug::msDlgDebug);

    ZoRuntimeConsole::ReleaseInstance();
    // The fixture still holds the released console, which must accept the call but store nothing.
    Add(1, LoggerType::LT_MSG);
    EXPECT_EQ(Stored(), 0u);
    ZoRuntimeConsole::GetInstance()->OpenRuntimeConsole(true);
    ZoLogMan::LogMsg("anew");
    EXPECT_EQ(ZoRuntimeConsole::GetInstance()->GetLogDataLst().size(), 1u);
}

TEST_F(LogConsole, TenMinutesOfFailuresInEveryFrameTakeNoMoreMemory)
{
    ZoLogMan::LogType(LOG_TYPE::LOG_FILE); // the test's own record of the lines would grow
    // Plays a number of minutes at ten frames a second. In each second a worker logs ten errors
    // while the main thread logs ten exceptions; the jthread joins at the end of the loop body, so
    // no worker is left when memory is measured.
    const auto play = [](int minutes)
    {
        for (int second = 0; second < minutes * 60; ++second)
        {
            const std::jthread worker(
                []
                {
                    for (int i = 0; i < 10; ++i)
                        ZoLogMan::LogError("a worker's", true);
                });
            for (int frame = 0; frame < 10; ++frame)
            {
                ZoLogMan::LogException("a script has failed in " + std::to_string(frame));
                engine::Frame::Run(0.1);
            }
        }
        return std::pair(mallinfo2().uordblks, engine::Object::CountInMemory());
    };
    // The first two minutes fill the lists and caches up to their limits; only growth after that
    // counts.
    const auto [bytes, objects] = play(2);
    const std::size_t wrappers = dialog->WivelObjects().size();
    const auto [laterBytes, laterObjects] = play(8);
    EXPECT_TRUE(dialog->NodeAll->IsShow());
    // Ten minutes log 12,000 lines, of which few may stay.
    EXPECT_LE(Stored(), 1010u);
    EXPECT_EQ(laterObjects, objects);
    EXPECT_EQ(dialog->WivelObjects().size(), wrappers);
    // The later eight minutes log 9,600 lines, so the allowance is about 20 bytes a line, and
    // keeping even a small record for each would exceed it.
    EXPECT_LT(laterBytes, bytes + 200'000);
}

TEST(LogConsoleRow, TurnsColourTagsIntoThoseOfLabels)
{
    const engine::Console::Recording complaints;
    // A colour still open at the end is closed there, so it cannot run on into other text.
    EXPECT_EQ(DlgRuntimeConsoleCell::ToLabelColors("<color=#0f0>a\nb</color><color=#00f>c"), "[0f0]a\nb[-][00f]c[-]");
    // A tag without its closing bracket stays as plain text and is no cause for complaint.
    EXPECT_EQ(DlgRuntimeConsoleCell::ToLabelColors("a > b <color=#0f"), "a > b <color=#0f");
    EXPECT_EQ(complaints.Count("有问题"), 0);
    // A closing tag with nothing open is dropped and reported once, and what follows is still
    // converted.
    EXPECT_EQ(DlgRuntimeConsoleCell::ToLabelColors("a</color><color=#00f>b</color>"), "a[00f]b[-]");
    EXPECT_EQ(complaints.Count("有问题"), 1);
}

} // namespace
