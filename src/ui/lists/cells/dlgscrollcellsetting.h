#pragma once

#include "ui/lists/cells/dlgcellsetting.h"

/// The cell of a scroll view.
class DlgScrollCellSetting : public DlgCellSetting
{
public:
    // These do not count when the size of the view's content is measured: the widgets alone, and the parents with all
    // below them.
    std::vector<engine::Ref<engine::UIWidget>> ContentIgnoreWidgets;
    std::vector<engine::Ref<engine::Node>> ContentIgnoreParent;

    DlgScrollCellSetting();
    ~DlgScrollCellSetting() override;

    /// Marks the widgets and parents above, and the targets of the ActiveObj changes, as not counting.
    void InitIgnoreContents();
    void Describe(engine::Fields& f) override;

protected:
    void Dead() override;
};
