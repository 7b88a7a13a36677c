#pragma once

#include "ui/lists/wrappers/zodlgcell.h"

class DlgCellViewBase;

/// A list as scripts see it; see DlgCellViewBase. It gives every cell that gets an item a wrapper, and hands that
/// wrapper to the script's callbacks. Indexes count from 0, and -1 is none.
class ZoDlgCellViewBase : public ZoDlgViewBase
{
public:
    using DelegateCellEvent = engine::Callback<void(ZoDlgCell* cell)>;
    using Cells = std::vector<engine::Ref<ZoDlgCell>>; // entries may be empty

    DlgCellViewBase* mGridViewBase() const;

    virtual void SetCellCount(int cellCount);
    int GetCellCount() const;
    virtual void UpdateView(int defaultSelectedIndex);
    virtual void ClearAllChanges();
    /// The cell at a position; null when there is none.
    virtual ZoDlgCell* GetCell(int index) const;
    /// The cells of the list; nil once the view is released.
    virtual std::optional<Cells> GetCellList() const;
    /// The script file of the cells, which the view's own script names.
    std::optional<std::string> GetCellLuaFileName() const;

    int CurSelectIndex() const;
    ZoDlgCell* GetSelectedCell() const;
    /// Selects an item, or none with -1. `invokeCallback` calls the select callback, and `isTweenChange` lets the
    /// highlight slide to the cell.
    void SelectCell(int index, bool invokeCallback, bool isTweenChange);
    void ForceSelectCell(int index);
    void ReselectCurCell();
    void UnSelectCell(int index);
    bool NotSelectIfIndexSame() const;
    void NotSelectIfIndexSame(bool value);

    void PlayCellTween();
    /// Plays a group of tweeners on the view and its cells; false when there are none.
    bool PlayViewTween(int tweenGroupID, bool playForward, const Action& callback);
    bool PlayTweenOnEnable() const;
    void PlayTweenOnEnable(bool value);
    bool PlayTweenOnUpdateView() const;
    void PlayTweenOnUpdateView(bool value);

    // The setting's two callbacks
    void OnCreateCellCallback(DlgCellSetting* cellSetting, int index);
    void OnSelectCellCallback(DlgCellSetting* cell, int index);

    void OnRelease() override;

protected:
    /// Whether a cell that gets the same item again keeps its wrapper and script table.
    virtual bool IsReuseLogicCell() const;
    bool IsFirstCreateCell() const;
    engine::Ref<ZoDlgCell> CreateOrReuseLogicCell(DlgCellSetting* cellSetting, int index);
    engine::Ref<ZoDlgCell> ReuseLogicCell(DlgCellSetting* cellSetting, int index);
    /// Releases the wrapper that the cell had.
    engine::Ref<ZoDlgCell> CreateNewLogicCell(DlgCellSetting* cellSetting);
    virtual void OnHandleCreateOrReuseLogicCell(ZoDlgCell* cell);
    /// Enters a cell into the list, at the end for an index beyond that.
    virtual void RecordCell(ZoDlgCell& cell, int index);

    /// The wrapper that the cell has now.
    static ZoDlgCell* WrapperOf(const DlgCellSetting* cellSetting);
    /// Whether a wrapper still has its cell, and the cell its place in a list.
    static bool IsBound(const ZoDlgCell* cell);
    bool IsListed(int position) const { return mCellList && position >= 0 && position < std::ssize(*mCellList); }

    DelegateCellEvent mCreateCellCallback, mSelectCellCallback;
    std::optional<Cells> mCellList = Cells();
};
