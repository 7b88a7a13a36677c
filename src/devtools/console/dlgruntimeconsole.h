#pragma once

#include "devtools/console/zoruntimeconsole.h"
#include "ui/dialog/panel/zodlgpanel.h"

class DlgRecycleScrollView;
class DlgScrollTextView;
class ZoDlgCell;
class ZoDlgLabel;
class ZoDlgRecycleScrollView;
class ZoDlgScrollTextView;
namespace engine
{
class UILabel;
}

class DlgRuntimeConsoleSetting : public DlgPanelSetting
{
public:
    engine::Ref<DlgButton> BtnNotTipException, BtnMini, BtnClear, BtnCloseAll;
    engine::Ref<engine::Node> CloseConfirmNode; // shown in place of BtnCloseAll, to confirm
    engine::Ref<DlgButton> BtnCancel, BtnOk, BtnMsg, BtnWarning, BtnError, BtnException;
    engine::Ref<engine::UILabel> MsgCountLabel, WarningCountLabel, ErrorCountLabel, ExceptionCountLabel;
    engine::Ref<engine::Node> NodeAll; // shown in place of BtnShowAll
    engine::Ref<DlgRecycleScrollView> RecycleScrollView;
    engine::Ref<DlgScrollTextView> ScrollTextView;
    engine::Ref<DlgButton> BtnShowAll, BtnCopyLogData;

    DlgRuntimeConsoleSetting();
    ~DlgRuntimeConsoleSetting() override;

    void Describe(engine::Fields& f) override;
};

/// Shows the lines of ZoRuntimeConsole. At first it is only a small button. Expanded, it has a list of lines, a filter
/// and a count for each level, and the whole text of the selected line.
class DlgRuntimeConsole : public ZoDlgResourcePanel
{
public:
    using Line = ZoRuntimeConsole::Line;

    engine::Ref<ZoDlgButton> BtnNotTipException, BtnMini, BtnClear, BtnCloseAll;
    engine::Ref<ZoDlgStellet> CloseConfirmNode;
    engine::Ref<ZoDlgButton> BtnCancel, BtnOk, BtnMsg, BtnWarning, BtnError, BtnException;
    engine::Ref<ZoDlgLabel> MsgCountLabel, WarningCountLabel, ErrorCountLabel, ExceptionCountLabel;
    engine::Ref<ZoDlgStellet> NodeAll;
    engine::Ref<ZoDlgRecycleScrollView> RecycleScrollView;
    engine::Ref<ZoDlgScrollTextView> ScrollTextView;
    engine::Ref<ZoDlgButton> BtnShowAll, BtnCopyLogData;

    DlgRuntimeConsole();
    ~DlgRuntimeConsole() override;

    DlgRuntimeConsoleSetting* mSetting() const { return Wrapped<DlgRuntimeConsoleSetting>(); }

    /// Expands the dialog or makes it small. With `isException` it then shows only exceptions.
    void ShowAllMsg(bool isShow, bool isException);
    void ShowCloseAllConfirm(bool isShow);
    void ShowLogDataDetail(const Line& logData);
    /// Copies all rows that are shown.
    void CopyLogDataToClipBoard() const;

    void OnLogRefresh(bool isException);
    void RefreshAllInfo(bool jumpToBottom);
    void RefreshLogContent();
    void RefreshShowView(bool jumpToBottom);
    void RefreshLogCount();
    /// Colours the filters' buttons: a level that is shown has a gray one.
    void RefreshLogBtnGray();
    static std::string GetShowCountStr(int count);
    void RecycleScrollViewCellOnCreate(ZoDlgCell* cell);

    void OnCreate() override;
    void Update() override;
    void OnInit() override;
    void Close() override;
    void OnRelease() override;

private:
    struct Level
    {
        bool isShown;
        int count = 0;
    };

    /// The filter and count of a level; null for an unknown one.
    Level* LevelOf(LoggerType type);
    void ToggleLevel(LoggerType type);
    void BtnShowAllOnLongPress();
    bool HasRow(int index) const { return index >= 0 && index < std::ssize(m_ShowLogDataLst); }

    engine::Ref<ZoRuntimeConsole> mConsole;
    Level mMessages{true}, mWarnings{false}, mErrors{true}, mExceptions{true};
    std::vector<Line> m_ShowLogDataLst;
    int m_ScrollAndSelectIndex = -1; // the row to go to in the next frame
    int mKeptRow = -1;               // the row that stays in view after a refresh: where the last jump or drag went
    int mDraggedRow = -1;            // the last row that was dragged to; the view tells it again after a later jump
    Line mDetail;
    bool mIsRefreshing = false, mIsStale = false; // lines that are logged during a refresh show in the next frame
};
