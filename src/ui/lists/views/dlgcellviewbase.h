#pragma once

#include "ui/lists/cells/dlgcellsetting.h"

/// Holds the cells of a list, of which one may be selected. An index names an item, a position is a place in the list
/// of cells; they part when cells are removed or recycled. Any callback may update, clear or close the view.
class DlgCellViewBase : public DlgViewBaseSetting
{
public:
    using Action = engine::Callback<void()>;
    using DelegateCellEvent = engine::Callback<void(DlgCellSetting* cell, int index)>;
    using Cells = std::vector<engine::Ref<DlgCellSetting>>; // entries may be empty

    /// A list with more cell objects is taken for a mistake; long lists recycle a few.
    static constexpr int MOST_CELLS = 10000;

    bool PlayTweenOnEnable = true, PlayTweenOnUpdateView = true;
    bool _test = false; // for the layout's preview

    using DlgViewBaseSetting::Init;
    void Init(const Cells& cellList, const DelegateCellEvent& selectCellCallback);
    /// Whether the view is being tested: cells need no wrapper then, and a click selects.
    bool IsTesting() const { return mIsTesting; }
    void IsTesting(bool value) { mIsTesting = value; }

    // The cells
    /// Sets the number of items, from the next update on.
    void SetCellCount(int cellCount);
    const Cells& GetCellList() const { return mCellList; }
    /// The number of cell objects.
    int GetCellCount() const;
    /// The cell at a position; null when there is none.
    DlgCellSetting* GetCell(int index) const;
    /// The cell that shows an item; of several the last.
    DlgCellSetting* FindCell(int index) const;
    /// Builds the view anew, now or when it is next shown, and selects that item.
    virtual void UpdateView(int defaultSelectedIndex);
    void _UpdateView() override;
    virtual void OnUpdateView();
    virtual void ClearAllChanges();

    // The selection; -1 is none
    int CurSelectIndex() const { return mCurSelectIndex; }
    void CurSelectIndex(int value) { mCurSelectIndex = value; }
    bool NotSelectIfIndexSame() const { return mNotSelectIfIndexSame; }
    void NotSelectIfIndexSame(bool value) { mNotSelectIfIndexSame = value; }
    DlgCellSetting* GetSelectedCell() const;
    virtual void SelectCell(int index, bool invokeCallback, bool isTweenChange);
    /// Selects an item even when it is selected already.
    void ForceSelectCell(int index, bool invokeCallback);
    void ReselectCurCell(bool invokeCallback);
    /// Takes the selection from an item; -1 stands for the selected one.
    virtual void UnSelectCell(int index);
    /// Only puts the markers away: the cells' flags and the selected index stay.
    virtual void UnSelectAll();
    virtual void OnSelectChange(int lastIndex, int curIndex, bool isTweenChange);
    void SetOnLongPressCallback(const DelegateCellEvent& callback);
    virtual void LongPressCell(int index, bool invokeCallback);

    // Tweens
    void PlayCellTween();
    bool PlayViewTween(int tweenGroupID, bool playForward, const Action& callback);
    virtual void OnCellTweenPlay();
    virtual void OnCellTweenFinish();

    // The steps of Init
    virtual bool CheckResourceReference();
    virtual void InitSorceCell();
    /// Hands the layout's settings on to the grid.
    virtual void ChangeView();

    // What cells ask of their view
    virtual bool IsScrollView() const { return false; }
    virtual bool IsRecycleView() const { return false; }
    /// The item whose cell enters first.
    virtual int LowestIndex() const { return 0; }
    virtual bool IsCellVisibleInView(DlgCellSetting*) { return true; }

    void Enabled() override;
    void OnRelease() override;
    void Describe(engine::Fields& f) override;

protected:
    /// Calls visit(cell, position) for the cells that are there. It stops, and answers false, when a call has rebuilt
    /// or released the view: what the caller was about to do is then done, or moot.
    template <class Visit>
    bool ForEachCell(Visit visit)
    {
        const engine::Ref<DlgCellViewBase> keep = this;
        const unsigned generation = mGeneration;
        for (std::ptrdiff_t i = 0; i < std::ssize(mCellList) && generation == mGeneration; ++i)
            if (const engine::Ref<DlgCellSetting> cell = mCellList[i])
            {
                const std::ptrdiff_t length = std::ssize(mCellList);
                visit(*cell, static_cast<int>(i));
                if (const std::ptrdiff_t lost = length - std::ssize(mCellList); lost > 0 && !IsAt(cell, i))
                    i = std::max<std::ptrdiff_t>(i - lost, -1); // the rest has closed up
            }
        return generation == mGeneration;
    }
    void Dead() override;

    Cells mCellList;
    bool mHasCellList = false; // from the first successful Init on
    int mCellCount = 0;
    int mDefaultSelectedIndex = -1;
    DelegateCellEvent mSelectCellCallback, mLongPressCellCallback;
    unsigned mGeneration = 0; // counts rebuilds and releases
    unsigned mSelections = 0; // a selection that a callback makes ends the one under way

private:
    bool IsAt(const engine::Ref<DlgCellSetting>& cell, std::ptrdiff_t position) const
    {
        return position < std::ssize(mCellList) && mCellList[position] == cell;
    }

    int mCurSelectIndex = -1;
    bool mNotSelectIfIndexSame = false, mIsTesting = false;
};
