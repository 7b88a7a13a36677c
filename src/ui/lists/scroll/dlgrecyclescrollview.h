#pragma once

#include "ui/lists/scroll/dlgscrollview.h"

class DlgGridRecycle;

/// A long list on a few cell objects: enough for the view and one more line. Its grid moves them as it scrolls, and
/// each is bound to the item of its new place.
///
/// Between a removal and the next update the items keep their numbers, while their places close up.
class DlgRecycleScrollView : public DlgScrollView
{
public:
    /// An empty widget that is made as long as the whole list, for the scroll bars.
    engine::Ref<engine::UIWidget> _scrollBound;
    /// The least number of lines of cell objects, even where there are fewer items.
    int customCreateRow = 0;

    using DlgScrollView::Init;
    void Init(int cellCount, const DelegateCellEvent& createCellCallback,
              const DelegateCellEvent& selectCellCallback) override;
    void UpdateView(int defaultSelectedIndex) override;
    void UpdateViewOnly(int defaultSelectedIndex) override;
    void Reposition() override;

    // Counts
    int GetLogicCellCount() const override;
    void SetLogicCellCount(int count);
    int GetCanShowCellCount() const;
    int GetCreateCellCount() const override;

    // Items, their places and their objects
    bool IsRecycleView() const override { return true; }
    int ObjIndexToRealIndex(int objIndex) const override;
    /// The position of the cell object that shows an item; -1 while none does.
    int RealIndexToObjIndex(int realIndex) const override;
    bool IsCellExist(int realIndex) const;
    int LowestIndex() const override;
    int PlaceOf(int item) const override;
    int ItemAt(int place) const override;
    /// Lays out and binds all objects from the line of that place on. With `checkCurSelect`, only those whose selection
    /// has changed hear of it.
    void RefreshOutsideCells(int index, bool checkCurSelect = true);
    void OnInitializeItem(engine::Node* node, int wrapIndex, int realIndex, bool isScroll);

    // Changes between updates
    using DlgScrollView::AddCell;
    /// Adds an item, and logs a warning, since this is meant for lists that fit the view. Null when the new item has no
    /// cell object yet.
    DlgCellSetting* AddCell() override;
    /// Removes an item, whether or not an object shows it.
    void RemoveCell(int index) override;
    /// Removes the item that the cell shows, and logs a warning, since this is meant for lists that fit the view.
    void RemoveCell(DlgCellSetting* cell) override;
    /// Does nothing but log a warning: a recycling list does not support this.
    void MoveFirstCellToEnd() override;
    void UnSelectCell(int index) override;

    // Scrolling
    void ScrollToCell(int index, bool withAnim = false) override;
    void SelectAndScrollToCell(int index, bool withAnim = false, bool invokeCallback = true) override;
    int HandleIndex(int index, bool withAnim, bool refresh) override;
    void CenterOnCell(engine::Transform* target, const engine::vec3& worldPos, bool withAnim) override;
    void SetToPos(float pos) override;
    /// How far the list is scrolled, from 0 to 1; beyond that while it is dragged past an end.
    float GetProgress() const override;

    bool CheckResourceReference() override;
    void InitScrollBound();
    void HandleScrollBarBounds();
    void OnInit() override;
    void _UpdateView() override;
    void Tick() override;
    void _LateUpdate() override;
    void Describe(engine::Fields& f) override;

protected:
    void _UpdateCells() override;
    void UpdateCell(DlgCellSetting* cell, int index) override;
    /// Gives the object at position `index` the item in the place `realIndex`. Here that is a place and not an item.
    void InitCell(int index, int realIndex, bool checkCurSelect) override;
    std::string GetCellObjName(int index, int realIndex, DlgCellSetting* cellSetting) const override;
    void ChangeScrollbarShowType() override;
    void OnCenterFinished() override;

    bool HasItem(int item) const { return item >= 0 && PlaceOf(item) < mCellCount; }
    /// Gives each line in view its cells, and brings the view back when it is astray.
    void Settle();
    /// Whether the view shows what is beyond an end of the list, and nothing will bring it back.
    virtual bool IsAstray() const;
    /// The whole list. The lines without a cell count with the least height.
    engine::Box MeasureContent(const engine::Transform& view) const override;

    bool mMayHaveGaps = false;

private:
    DlgGridRecycle* RecycleGrid() const;
    void TakeCount();
    void ForgetRemovals();
    /// How far the content can move.
    float ScrollRange() const;
    void NotifyClipMoves(bool isOn);

    void NumberObjects(int start);
    bool BindObjects(bool checkCurSelect);
    bool Arrange(int start);
    void BindInPlace();
    void NoteLayout();
    bool IsInOrder() const;
    void RefreshInView(bool checkCurSelect = true);
    void JumpTo(int index);
    void RemoveItem(int index);

    std::vector<int> mRemoveIndexList; // ascending
    int mArranged = 0;                 // how many objects there were when they last got their places
    unsigned mBindings = 0;       // counts the times that all objects were bound: a later one ends the one under way
    std::int32_t mBindingNow = 0; // how many callbacks that fill objects are running, one within another
};
