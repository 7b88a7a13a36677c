#pragma once

#include "ui/lists/cells/dlgcellsetting.h"

/// The cell of a scroll view.
class DlgScrollCellSetting : public DlgCellSetting
{
public:
    /// Left out when the size of the view's content is measured; the parents with all below them.
    std::vector<engine::Ref<engine::UIWidget>> ContentIgnoreWidgets;
    std::vector<engine::Ref<engine::Node>> ContentIgnoreParent;

    DlgScrollCellSetting();
    ~DlgScrollCellSetting() override;

    /// Marks those, and the targets of the ActiveObj changes.
    void InitIgnoreContents();
    void Describe(engine::Fields& f) override;

protected:
    void Dead() override;
};
