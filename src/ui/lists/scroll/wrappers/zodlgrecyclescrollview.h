#pragma once

#include "ui/lists/scroll/wrappers/zodlgscrollview.h"

class DlgRecycleScrollView;

/// A long list on a few cells, as scripts see it; see DlgRecycleScrollView. A cell gets a new wrapper, and a new script
/// table, with each item and each update, which also ends a long press on its buttons. The view's list holds only the
/// wrappers that are in use, so that it costs the same however many items there are.
class ZoDlgRecycleScrollView : public ZoDlgScrollView
{
public:
    DlgRecycleScrollView* mRecycleScrollView() const;

    void InitView(int cellCount, const DelegateCellEvent& createCellCallback,
                  const DelegateCellEvent& selectCellCallback) override;
    void SetCellCount(int cellCount) override;
    /// The cell that shows an item; null while none does.
    ZoDlgCell* GetCell(int index) const override;
    /// A list with an entry for each item, nearly all of them empty.
    std::optional<Cells> GetCellList() const override;
    /// Whether a cell shows that item now.
    bool IsCellExist(int index) const;
    int GetCreateCellCount() const;
    /// Sets the least number of lines of cells, even where there are fewer items.
    void SetcustomCreateRow(int num);

    ZoDlgCell* AddCell() override;
    /// Removes an item. The other items keep their numbers until the next update.
    void RemoveCell(int index);
    void RemoveCell(ZoDlgCell* cell) override;

protected:
    bool IsReuseLogicCell() const override;
    void RecordCell(ZoDlgCell& cell, int index) override;

private:
    /// The wrapper of a cell; null when the item has left the list since the last update.
    ZoDlgCell* ListedWrapperOf(const DlgCellSetting* cellSetting) const;
};
