#pragma once

#include "devtools/console/zoruntimeconsole.h"
#include "ui/lists/cells/dlgscrollcellsetting.h"
#include "ui/lists/wrappers/zodlgcell.h"

class ZoDlgSprite;

class DlgRuntimeConsoleCellSetting : public DlgScrollCellSetting
{
public:
    engine::Ref<engine::UILabel> LogLabel;
    engine::Ref<engine::UISprite> BgSprite; // gives every other row a darker ground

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
    /// Turns "<color=#FF0000>red</color>" into "[FF0000]red[-]", which labels understand.
    static std::string ToLabelColors(std::string_view text);

    void OnCreate() override;
    void OnSelected(bool isSelected) override;
    void OnRelease() override;

private:
    ZoRuntimeConsole::Line m_LogData;
};
