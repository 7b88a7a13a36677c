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
    virtual void UpdateViewOnly(int defaultSelectedIndex);
    void SetOnUpdateViewCallback(const Action& onUpdateViewCallback);

    virtual ZoDlgCell* AddCell();
    virtual void RemoveCell(ZoDlgCell* cell);
    void ClearCellList();
    void MoveFirstCellToEnd();

    virtual void Reposition();
    bool hideInactive() const;
    void hideInactive(bool value);
    vec3 GetNextPos(bool isLocal) const;
    std::optional<std::string> GetSourceCellName() const;

protected:
    void OnHandleCreateOrReuseLogicCell(ZoDlgCell* cell) override;
};
