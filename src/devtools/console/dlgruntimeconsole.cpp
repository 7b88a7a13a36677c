/*
 * Shows the lines of ZoRuntimeConsole in a dialog that is either a small button or an expanded
 * list. OnInit registers OnLogRefresh with the console, and OnRelease must remove it again. A
 * refresh rebuilds the filtered rows, then the scroll view, then the counts; the view fills its
 * cells through RecycleScrollViewCellOnCreate, and a selected cell reports back to
 * ShowLogDataDetail. Work that cannot be done at once, such as a jump to a row or a refresh asked
 * for during another, is noted in members and carried out by the next Update.
 */
#include "devtools/console/dlgruntimeconsole.h"

#include "devtools/console/dlgdebug.h"
#include "devtools/console/dlgruntimeconsolecell.h"
#include "engine/core/checked.h"
#include "engine/core/meanwhile.h"
#include "engine/widgets/text/font.h"
#include "frame/zoengineutil.h"
#include "frame/zoluamain.h"
#include "ui/controls/widgets/zodlglabel.h"
#include "ui/dialog/object/zodlginternaltools.h"
#include "ui/dialog/object/zodlgstellet.h"
#include "ui/lists/scroll/dlgrecyclescrollview.h"
#include "ui/lists/scroll/dlgscrolltextview.h"
#include "ui/lists/scroll/wrappers/scrollviewkinds.h"
#include "ui/lists/scroll/wrappers/zodlgrecyclescrollview.h"

using engine::Ref;

namespace
{

const auto consoleSettingType =
    engine::Register<DlgRuntimeConsoleSetting>("DlgRuntimeConsoleSetting").Base<DlgPanelSetting>();
const auto consoleClass = WrapperClass<DlgRuntimeConsole, ZoDlgResourcePanel>("DlgRuntimeConsole");

constexpr int MAX_SHOWN_COUNT = 200;

} // namespace

DlgRuntimeConsoleSetting::DlgRuntimeConsoleSetting() = default;
DlgRuntimeConsoleSetting::~DlgRuntimeConsoleSetting() = default;

void DlgRuntimeConsoleSetting::Describe(engine::Fields& f)
{
    // The base's fields come first. A new control needs an entry here and a wrapper in
    // DlgRuntimeConsole::OnCreate.
    DlgPanelSetting::Describe(f);
    f("BtnNotTipException", BtnNotTipException);
    f("BtnMini", BtnMini);
    f("BtnClear", BtnClear);
    f("BtnCloseAll", BtnCloseAll);
    f("CloseConfirmNode", CloseConfirmNode);
    f("BtnCancel", BtnCancel);
    f("BtnOk", BtnOk);
    f("BtnMsg", BtnMsg);
    f("BtnWarning", BtnWarning);
    f("BtnError", BtnError);
    f("BtnException", BtnException);
    f("MsgCountLabel", MsgCountLabel);
    f("WarningCountLabel", WarningCountLabel);
    f("ErrorCountLabel", ErrorCountLabel);
    f("ExceptionCountLabel", ExceptionCountLabel);
    f("NodeAll", NodeAll);
    f("RecycleScrollView", RecycleScrollView);
    f("ScrollTextView", ScrollTextView);
    f("BtnShowAll", BtnShowAll);
    f("BtnCopyLogData", BtnCopyLogData);
}

// Its life

DlgRuntimeConsole::DlgRuntimeConsole() = default;
DlgRuntimeConsole::~DlgRuntimeConsole() = default;

void DlgRuntimeConsole::OnCreate()
{
    HOOK_OVER_VOID(ZoDlgResourcePanel::OnCreate(), this);
    ZoDlgResourcePanel::OnCreate();
    const DlgRuntimeConsoleSetting& setting = *engine::Checked(mSetting());
    BtnNotTipException = MakeWrapper<ZoDlgButton>(this, setting.BtnNotTipException.Get());
    BtnMini = MakeWrapper<ZoDlgButton>(this, setting.BtnMini.Get());
    BtnClear = MakeWrapper<ZoDlgButton>(this, setting.BtnClear.Get());
    BtnCloseAll = MakeWrapper<ZoDlgButton>(this, setting.BtnCloseAll.Get());
    CloseConfirmNode = ZoDlgStellet::Of(this, setting.CloseConfirmNode);
    BtnCancel = MakeWrapper<ZoDlgButton>(this, setting.BtnCancel.Get());
    BtnOk = MakeWrapper<ZoDlgButton>(this, setting.BtnOk.Get());
    BtnMsg = MakeWrapper<ZoDlgButton>(this, setting.BtnMsg.Get());
    BtnWarning = MakeWrapper<ZoDlgButton>(this, setting.BtnWarning.Get());
    BtnError = MakeWrapper<ZoDlgButton>(this, setting.BtnError.Get());
    BtnException = MakeWrapper<ZoDlgButton>(this, setting.BtnException.Get());
    MsgCountLabel = MakeWrapper<ZoDlgLabel>(this, setting.MsgCountLabel.Get());
    WarningCountLabel = MakeWrapper<ZoDlgLabel>(this, setting.WarningCountLabel.Get());
    ErrorCountLabel = MakeWrapper<ZoDlgLabel>(this, setting.ErrorCountLabel.Get());
    ExceptionCountLabel = MakeWrapper<ZoDlgLabel>(this, setting.ExceptionCountLabel.Get());
    NodeAll = ZoDlgStellet::Of(this, setting.NodeAll);
    RecycleScrollView = MakeWrapper<ZoDlgRecycleScrollView>(this, setting.RecycleScrollView.Get());
    ScrollTextView = MakeWrapper<ZoDlgScrollTextView>(this, setting.ScrollTextView.Get());
    BtnShowAll = MakeWrapper<ZoDlgButton>(this, setting.BtnShowAll.Get());
    BtnCopyLogData = MakeWrapper<ZoDlgButton>(this, setting.BtnCopyLogData.Get());
}

void DlgRuntimeConsole::OnInit()
{
    HOOK_OVER_VOID(ZoDlgResourcePanel::OnInit(), this);
    ZoDlgResourcePanel::OnInit();
    const Ref<DlgRuntimeConsole> self = this;
    // The callbacks below capture this local reference, so they do not depend on mConsole, which
    // OnRelease empties.
    const Ref<ZoRuntimeConsole> console = mConsole = ZoRuntimeConsole::GetInstance();
    BtnShowAll->SetOnClickCallback([self] { self->ShowAllMsg(true, false); });
    BtnShowAll->SetOnLongPressCallback({this, &DlgRuntimeConsole::BtnShowAllOnLongPress});
    BtnMini->SetOnClickCallback([self] { self->ShowAllMsg(false, false); });
    BtnNotTipException->SetOnClickCallback(
        [self, console]
        {
            // Stops exceptions from expanding the dialog, but not from being listed. It lasts
            // until OnInit of a new dialog allows it again.
            console->CanPopupException = false;
            self->ShowAllMsg(false, false);
        });
    BtnMsg->SetOnClickCallback([self] { self->ToggleLevel(LoggerType::LT_MSG); });
    BtnWarning->SetOnClickCallback([self] { self->ToggleLevel(LoggerType::LT_WARNING); });
    BtnError->SetOnClickCallback([self] { self->ToggleLevel(LoggerType::LT_ERROR); });
    BtnException->SetOnClickCallback([self] { self->ToggleLevel(LoggerType::LT_EXCEPTION); });
    BtnClear->SetOnClickCallback(
        [self, console]
        {
            console->CleanLogDataLst();
            // With false this redraws an expanded list and can never expand a small one.
            self->OnLogRefresh(false);
        });
    BtnCloseAll->SetOnClickCallback([self] { self->ShowCloseAllConfirm(true); });
    BtnCancel->SetOnClickCallback([self] { self->ShowCloseAllConfirm(false); });
    BtnOk->SetOnClickCallback([console] { console->OpenRuntimeConsole(false); });
    BtnCopyLogData->SetOnClickCallback({this, &DlgRuntimeConsole::CopyLogDataToClipBoard});

    // OnRelease removes the callback by the same pair of object and method, so a change here must
    // be made there too.
    console->AddLogRefreshCallback({this, &DlgRuntimeConsole::OnLogRefresh});
    console->CanPopupException = true;
    // The dialog starts small. This call returns before any refresh, so the list is first built
    // when the dialog is expanded.
    ShowAllMsg(false, false);
    ShowCloseAllConfirm(false);
}

void DlgRuntimeConsole::Update()
{
    HOOK_OVER_VOID(ZoDlgResourcePanel::Update(), this);
    ZoDlgResourcePanel::Update();
    // The mark is cleared before the refresh, so that a line logged during it can set the mark
    // again for the following frame.
    if (std::exchange(mIsStale, false))
        OnLogRefresh(false);
    // Comes after the refresh above, which may have replaced the rows. The index is used once, and
    // HasRow drops it if it is -1 or the list has become too short.
    if (const int index = std::exchange(m_ScrollAndSelectIndex, -1); HasRow(index))
        RecycleScrollView->SelectAndScrollToCell(index, false, true);
}

void DlgRuntimeConsole::Close()
{
    HOOK_OVER_VOID(ZoDlgResourcePanel::Close(), this);
    // The font has to be fetched while the label still has its widget, and is unloaded only once
    // the dialog that draws with it is closed.
    const engine::UILabel* const label = MsgCountLabel ? MsgCountLabel->Wrapped<engine::UILabel>() : nullptr;
    const Ref<engine::Font> font = label ? label->trueTypeFont() : nullptr;
    ZoDlgResourcePanel::Close(); // which releases both views
    if (font)
        font->Unload();
}

/// Called also when its node is destroyed without a close, as in a restart.
void DlgRuntimeConsole::OnRelease()
{
    HOOK_OVER_VOID(ZoDlgResourcePanel::OnRelease(), this);
    ZoDlgResourcePanel::OnRelease();
    m_ShowLogDataLst.clear();
    // Emptying mConsole first makes a second release do nothing. It is also null if OnInit never
    // ran.
    if (const Ref<ZoRuntimeConsole> console = std::exchange(mConsole, nullptr))
        console->RemoveLogRefreshCallback({this, &DlgRuntimeConsole::OnLogRefresh});
}

// What its buttons do

void DlgRuntimeConsole::ShowAllMsg(bool isShow, bool isException)
{
    HOOK_VOID(this, isShow, isException);
    NodeAll->Show(isShow);
    BtnShowAll->Show(!isShow);
    // Nothing is refreshed while the list is hidden; expanding it later does all of that at once.
    if (!isShow)
        return;
    if (isException)
    {
        // This overwrites the user's filters, and they stay so after the dialog is made small
        // again.
        mErrors.isShown = mWarnings.isShown = mMessages.isShown = false;
        mExceptions.isShown = true;
    }
    // The text is emptied below, so the remembered line must go too. Otherwise selecting that line
    // again would count as no change and leave the text empty.
    mDetail = nullptr;
    ScrollTextView->text("");
    RefreshAllInfo(true);
    RefreshLogBtnGray();
}

void DlgRuntimeConsole::ShowCloseAllConfirm(bool isShow)
{
    HOOK_VOID(this, isShow);
    CloseConfirmNode->Show(isShow);
    BtnCloseAll->Show(!isShow);
}

void DlgRuntimeConsole::BtnShowAllOnLongPress()
{
    HOOK_VOID(this);
    if (ZoLuaMain* const main = ZoLuaMain::Get())
        main->OnButtonShowLogLongPress();
    DlgDebug::OpenDlgDebug(true);
}

void DlgRuntimeConsole::ToggleLevel(LoggerType type)
{
    // LevelOf cannot return null here, since the four buttons pass only known levels.
    bool& isShown = LevelOf(type)->isShown;
    isShown = !isShown;
    RefreshLogBtnGray();
    // A changed filter gives the rows new numbers, so the old position means nothing and the list
    // goes to its end.
    RefreshAllInfo(true);
}

void DlgRuntimeConsole::ShowLogDataDetail(const Line& logData)
{
    HOOK_VOID(this, logData);
    // Every refresh selects its row again, which must not send a reader back to the top of the text.
    if (logData && std::exchange(mDetail, logData) != logData)
        ScrollTextView->text(logData->Data);
}

void DlgRuntimeConsole::CopyLogDataToClipBoard() const
{
    HOOK_VOID(this);
    std::string text;
    // Takes the rows of the last refresh, so levels that are filtered out are not copied. Each row
    // ends with a line break, the last one included.
    for (const Line& line : m_ShowLogDataLst)
        text += line->Data + "\n";
    ZoEngineUtil::CopyTextToSystemClipboard(text);
}

// Refreshing

void DlgRuntimeConsole::OnLogRefresh(bool isException)
{
    HOOK_VOID(this, isException);
    // An expanded list is refreshed in place and keeps its filters, even for an exception. A small
    // dialog ignores the line unless it is an exception that may pop up.
    if (NodeAll->IsShow())
        RefreshAllInfo(false);
    else if (isException && mConsole && mConsole->CanPopupException)
        ShowAllMsg(true, true);
}

void DlgRuntimeConsole::RefreshAllInfo(bool jumpToBottom)
{
    // A line logged during a refresh leads back here. Going on would clear the rows while the
    // outer call still works with them, so only a mark is left for Update, and the wish to jump is
    // dropped.
    if (mIsRefreshing)
    {
        mIsStale = true;
        return;
    }
    // Made before the guard and so released after it: the guard still writes to mIsRefreshing at
    // the end, even if a callback has closed the dialog meanwhile.
    const Ref<DlgRuntimeConsole> keep = this;
    const Meanwhile refreshing(mIsRefreshing, true);
    HOOK_VOID(this, jumpToBottom); // behind the guard, since a script's hook may log too
    // The order matters, because the view reads its rows and the labels their counts from what
    // this step collects.
    RefreshLogContent();
    RefreshShowView(jumpToBottom);
    RefreshLogCount();
}

DlgRuntimeConsole::Level* DlgRuntimeConsole::LevelOf(LoggerType type)
{
    switch (type)
    {
    case LoggerType::LT_MSG:
        return &mMessages;
    case LoggerType::LT_WARNING:
        return &mWarnings;
    case LoggerType::LT_ERROR:
        return &mErrors;
    case LoggerType::LT_EXCEPTION:
        return &mExceptions;
    }
    return nullptr;
}

void DlgRuntimeConsole::RefreshLogContent()
{
    HOOK_VOID(this);
    m_ShowLogDataLst.clear();
    // Hidden levels are counted too. With the first filters, three messages and two warnings give
    // the counts 3 and 2 but only three rows. A line of an unknown level is neither counted nor
    // shown.
    mMessages.count = mWarnings.count = mErrors.count = mExceptions.count = 0;
    if (!mConsole)
        return;
    for (Line& line : mConsole->GetLogDataLst())
        if (Level* const level = LevelOf(line->LogType))
        {
            ++level->count;
            if (level->isShown)
                m_ShowLogDataLst.push_back(std::move(line));
        }
}

void DlgRuntimeConsole::RefreshShowView(bool jumpToBottom)
{
    HOOK_VOID(this, jumpToBottom);
    ZoDlgRecycleScrollView& view = *RecycleScrollView;
    // Only a changed answer is a new drag. After a drag to row 12 and a jump to row 49 the view
    // still tells 12, which equals mDraggedRow, so row 49 is kept.
    if (const int dragged = view.GetLatestCenterIndex(); std::exchange(mDraggedRow, dragged) != dragged)
        mKeptRow = dragged;
    // Must be read before InitView, which sets up the cells anew.
    const int selected = view.GetSelectedCell() ? view.GetSelectedCell()->Index() : -1;
    const int rows = static_cast<int>(m_ShowLogDataLst.size());
    view.InitView(rows, {this, &DlgRuntimeConsole::RecycleScrollViewCellOnCreate}, nullptr);
    view.UpdateView(-1);
    if (jumpToBottom)
    {
        // The jump waits for the next Update, which also selects the row. An empty list gives -1,
        // which HasRow rejects there.
        m_ScrollAndSelectIndex = mKeptRow = rows - 1;
        return;
    }
    if (HasRow(mKeptRow))
        view.ScrollToCell(mKeptRow, false);
    // The selection is carried over by row number, and only if the view has a cell for that row at
    // present.
    if (HasRow(selected) && view.GetCell(selected))
        view.SelectCell(selected, true, true);
}

void DlgRuntimeConsole::RecycleScrollViewCellOnCreate(ZoDlgCell* cell)
{
    HOOK_VOID(this, cell);
    // The line is passed as a copy: SetLogData takes a reference and may run a script's hook, and
    // a refresh started from there would clear the list under it.
    if (auto* const row = dynamic_cast<DlgRuntimeConsoleCell*>(cell); row && HasRow(row->Index()))
        row->SetLogData(Line(m_ShowLogDataLst[static_cast<std::size_t>(row->Index())]));
}

void DlgRuntimeConsole::RefreshLogCount()
{
    HOOK_VOID(this);
    MsgCountLabel->text(GetShowCountStr(mMessages.count));
    WarningCountLabel->text(GetShowCountStr(mWarnings.count));
    ErrorCountLabel->text(GetShowCountStr(mErrors.count));
    ExceptionCountLabel->text(GetShowCountStr(mExceptions.count));
}

std::string DlgRuntimeConsole::GetShowCountStr(int count)
{
    HOOK(count);
    // Only the number is capped, not the list: 200 shows as "200" and 201 as "200+".
    return count <= MAX_SHOWN_COUNT ? std::to_string(count) : std::to_string(MAX_SHOWN_COUNT) + "+";
}

void DlgRuntimeConsole::RefreshLogBtnGray()
{
    HOOK_VOID(this);
    BtnException->SetGray(mExceptions.isShown);
    BtnError->SetGray(mErrors.isShown);
    BtnWarning->SetGray(mWarnings.isShown);
    BtnMsg->SetGray(mMessages.isShown);
}
