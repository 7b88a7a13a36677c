#pragma once

#include "ui/lists/views/dlggridview.h"

/// A line of tabs, one for each name. Selecting the selected one again does nothing.
class DlgTabView : public DlgGridView
{
public:
    std::vector<std::string> _tabNames;

    using DlgGridView::Init;
    void Init(const std::vector<std::string>& tabNames, const DelegateCellEvent& selectCellCallback);
    virtual void OnCreateGridCell(DlgCellSetting* item, int index);

    void OnInit() override;
    void ChangeView() override;
    void Describe(engine::Fields& f) override;
};
