#pragma once

#include "ui/lists/wrappers/zodlgcellviewbase.h"

class DlgDynGridViewBase;

/// A list made from a source cell, as scripts see it; see DlgDynGridViewBase.
class ZoDlgDynGridViewBase : public ZoDlgCellViewBase
{
public:
    DlgDynGridViewBase* mDynView() const;

    /// Prepares the list for so many items. The cells come with the next update.
    virtual void InitView(int cellCount, const DelegateCellEvent& createCellCallback,
                          const DelegateCellEvent& selectCellCallback);
    /// Fills the cells anew and selects an item, but neither moves them nor plays their tweens.
    virtual void UpdateViewOnly(int defaultSelectedIndex);
    /// The callback comes after each update.
    void SetOnUpdateViewCallback(const Action& onUpdateViewCallback);

    virtual ZoDlgCell* AddCell();
    /// Removes a cell. The others move up, but keep their indexes until the next update.
    virtual void RemoveCell(ZoDlgCell* cell);
    void ClearCellList();
    void MoveFirstCellToEnd();

    virtual void Reposition();
    bool hideInactive() const;
    void hideInactive(bool value);
    /// Where the last cell would be if the first one stood at the grid's origin: in the grid's own space, or in the
    /// world.
    vec3 GetNextPos(bool isLocal) const;
    std::optional<std::string> GetSourceCellName() const;

protected:
    void OnHandleCreateOrReuseLogicCell(ZoDlgCell* cell) override;
};
