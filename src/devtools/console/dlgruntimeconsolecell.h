#pragma once

#include "devtools/console/zoruntimeconsole.h"
#include "ui/lists/cells/dlgscrollcellsetting.h"
#include "ui/lists/wrappers/zodlgcell.h"

class ZoDlgSprite;

class DlgRuntimeConsoleCellSetting : public DlgScrollCellSetting
{
public:
    engine::Ref<engine::UILabel> LogLabel;
    engine::Ref<engine::UISprite> BgSprite; // shades every other row

    DlgRuntimeConsoleCellSetting();
    ~DlgRuntimeConsoleCellSetting() override;

    void Describe(engine::Fields& f) override;
};

/// A row of the log console. Its custom states 1 to 4 are the looks of a message, a warning, an error and an exception.
class DlgRuntimeConsoleCell : public ZoDlgCell
{
public:
    engine::Ref<ZoDlgLabel> LogLabel;
    engine::Ref<ZoDlgSprite> BgSprite;

    DlgRuntimeConsoleCell();
    ~DlgRuntimeConsoleCell() override;

    DlgRuntimeConsoleCellSetting* mSetting() const { return Wrapped<DlgRuntimeConsoleCellSetting>(); }
    void SetLogData(const ZoRuntimeConsole::Line& logData);
    /// "<color=#FF0000>red</color>" as labels take it: "[FF0000]red[-]".
    static std::string ToLabelColors(std::string_view text);

    void OnCreate() override;
    void OnSelected(bool isSelected) override;
    void OnRelease() override;

private:
    ZoRuntimeConsole::Line m_LogData;
};
