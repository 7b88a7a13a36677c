/*
 * Draws one log line as a row of the console's list and reports it to the dialog when it is
 * selected. SetLogData keeps the line, picks the row's look by level and converts colour tags into
 * the label's own form. OnSelected hands over the kept line, so the row must have been filled
 * before a selection can show any detail.
 */
#include "devtools/console/dlgruntimeconsolecell.h"

#include "devtools/console/dlgruntimeconsole.h"
#include "engine/core/checked.h"
#include "engine/core/console.h"
#include "ui/controls/widgets/zodlglabel.h"
#include "ui/controls/widgets/zodlgsprite.h"
#include "ui/dialog/object/zodlginternaltools.h"

namespace
{

const auto consoleCellSettingType =
    engine::Register<DlgRuntimeConsoleCellSetting>("DlgRuntimeConsoleCellSetting").Base<DlgScrollCellSetting>();
const auto consoleCellClass = WrapperClass<DlgRuntimeConsoleCell, ZoDlgCell>("DlgRuntimeConsoleCell");

std::optional<DlgButton::CustomChangesState> RowLook(LoggerType level)
{
    using State = DlgButton::CustomChangesState;
    switch (level)
    {
    case LoggerType::LT_MSG:
        return State::State1;
    case LoggerType::LT_WARNING:
        return State::State2;
    case LoggerType::LT_ERROR:
        return State::State3;
    case LoggerType::LT_EXCEPTION:
        return State::State4;
    }
    // A level without a look of its own gives no value, and SetLogData then leaves the row's state
    // alone.
    return std::nullopt;
}

/// Appends a piece of text that ends where a colour ends. False, and the piece unchanged, when no colour begins in it.
bool AppendColoredPiece(std::string& text, std::string_view piece)
{
    constexpr std::string_view BEGIN = "<color=#";
    // If no tag is found, the second search starts at npos and fails as well, so one test covers a
    // missing start and a missing '>'.
    const std::size_t tag = piece.find(BEGIN), tagEnd = piece.find('>', tag);
    if (tagEnd == piece.npos)
    {
        text += piece;
        return false;
    }
    const std::size_t color = tag + BEGIN.size();
    // "a<color=#ff0000>b" has its tag at 1, its colour from 9 and the '>' at 15, and becomes
    // "a[ff0000]b[-]".
    text.append(piece.substr(0, tag)).append("[").append(piece.substr(color, tagEnd - color)).append("]");
    text.append(piece.substr(tagEnd + 1)).append("[-]");
    return true;
}

} // namespace

DlgRuntimeConsoleCellSetting::DlgRuntimeConsoleCellSetting() = default;
DlgRuntimeConsoleCellSetting::~DlgRuntimeConsoleCellSetting() = default;

void DlgRuntimeConsoleCellSetting::Describe(engine::Fields& f)
{
    DlgScrollCellSetting::Describe(f);
    f("LogLabel", LogLabel);
    f("BgSprite", BgSprite);
}

DlgRuntimeConsoleCell::DlgRuntimeConsoleCell() = default;
DlgRuntimeConsoleCell::~DlgRuntimeConsoleCell() = default;

void DlgRuntimeConsoleCell::OnCreate()
{
    HOOK_OVER_VOID(ZoDlgCell::OnCreate(), this);
    ZoDlgCell::OnCreate();
    const DlgRuntimeConsoleCellSetting& setting = *engine::Checked(mSetting());
    LogLabel = MakeWrapper<ZoDlgLabel>(this, setting.LogLabel.Get());
    BgSprite = MakeWrapper<ZoDlgSprite>(this, setting.BgSprite.Get());
}

void DlgRuntimeConsoleCell::OnRelease()
{
    HOOK_OVER_VOID(ZoDlgCell::OnRelease(), this);
    ZoDlgCell::OnRelease();
    // The dialog would keep them until it closes, and every refresh makes new rows.
    if (LogLabel)
        LogLabel->TryRelease(false);
    if (BgSprite)
        BgSprite->TryRelease(false);
}

void DlgRuntimeConsoleCell::SetLogData(const ZoRuntimeConsole::Line& logData)
{
    HOOK_VOID(this, logData);
    // Stored even when null; a selection then passes null on, which ShowLogDataDetail ignores.
    m_LogData = logData;
    if (!logData)
        return;
    if (const auto look = RowLook(logData->LogType))
        SetCustomState(*look);
    LogLabel->text(ToLabelColors(logData->Data));
    // Only odd rows show the background, which makes stripes.
    BgSprite->Show(Index() % 2 == 1);
}

std::string DlgRuntimeConsoleCell::ToLabelColors(std::string_view text)
{
    constexpr std::string_view END = "</color>";
    std::string converted;
    // Each round takes the text up to the next end tag and then skips the tag. An end tag without
    // a beginning is dropped and reported, and its text is kept.
    for (std::size_t end; (end = text.find(END)) != text.npos; text.remove_prefix(end + END.size()))
        if (!AppendColoredPiece(converted, text.substr(0, end)))
            engine::Console::Information("有问题");
    // The rest after the last end tag. A colour that is never closed still gets its "[-]" here, so
    // it cannot run on.
    AppendColoredPiece(converted, text);
    return converted;
}

void DlgRuntimeConsoleCell::OnSelected(bool isSelected)
{
    HOOK_OVER_VOID(ZoDlgCell::OnSelected(isSelected), this, isSelected);
    ZoDlgCell::OnSelected(isSelected);
    // Deselecting reports nothing, so the dialog keeps showing the last text. Under any other
    // parent panel a selection has no further effect.
    if (auto* const console = dynamic_cast<DlgRuntimeConsole*>(ParentPanel()); console && isSelected)
        console->ShowLogDataDetail(m_LogData);
}
