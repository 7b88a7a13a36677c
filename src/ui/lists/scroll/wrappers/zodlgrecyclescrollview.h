#pragma once

#include "ui/lists/scroll/wrappers/zodlgscrollview.h"

class DlgRecycleScrollView;

/// A cell gets a new wrapper, and a new script table, with each item. Its list holds only the wrappers that are in use,
/// so that it costs the same however many items there are.
class ZoDlgRecycleScrollView : public ZoDlgScrollView
{
public:
    DlgRecycleScrollView* mRecycleScrollView() const;

    /// By item; none while no cell shows it.
    ZoDlgCell* GetCell(int index) const override;
    /// An entry for each item, and nearly all of them empty.
    std::optional<Cells> GetCellList() const override;
    bool IsCellExist(int index) const;
    int GetCreateCellCount() const;
    void SetcustomCreateRow(int num);

    ZoDlgCell* AddCell() override;
    /// The other items keep their numbers until the next update.
    void RemoveCell(int index);
    void RemoveCell(ZoDlgCell* cell) override;

protected:
    bool IsReuseLogicCell() const override;
    void RecordCell(ZoDlgCell& cell, int index) override;
};
