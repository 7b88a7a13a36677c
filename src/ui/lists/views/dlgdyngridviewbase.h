#pragma once

#include "ui/lists/grids/dlggridbase.h"
#include "ui/lists/views/dlgcellviewbase.h"

class UIResPool;

/// A list whose cells are copies of one source cell on the layout, placed by a grid.
class DlgDynGridViewBase : public DlgCellViewBase
{
public:
    enum class ViewDirection
    {
        Horizontal,
        Vertical
    };

    engine::Ref<DlgGridBase> _uiGridBase; // null: the first one below the view
    engine::Ref<engine::Node> _sourceCellObj;
    ViewDirection _direction = ViewDirection::Horizontal;
    int _rowCount = 1; // cells in a line
    engine::vec2 _firstCellPos{0};
    bool UseResPool = false;

    DlgDynGridViewBase();
    ~DlgDynGridViewBase() override;

    using DlgCellViewBase::Init;
    /// Prepares the list. Nothing is built before the first update. The create callback comes whenever a cell is given
    /// an item.
    virtual void Init(int cellCount, const DelegateCellEvent& createCellCallback,
                      const DelegateCellEvent& selectCellCallback);
    /// Builds the list anew and selects an item; -1 clears the selection.
    void UpdateView(int defaultSelectedIndex) override;
    /// Fills the cells anew, but neither lays them out nor plays tweens, unless a full update is still owed.
    virtual void UpdateViewOnly(int defaultSelectedIndex);
    void SetOnUpdateViewCallback(const Action& callback);
    /// How many cell objects an update makes.
    virtual int GetCreateCellCount() const;
    /// How many items the list has.
    virtual int GetLogicCellCount() const;

    // Changes between updates. The other cells keep their indices.
    virtual DlgCellSetting* AddCell(int index);
    virtual DlgCellSetting* AddCell();
    /// Removes the cell at a position.
    virtual void RemoveCell(int index);
    virtual void RemoveCell(DlgCellSetting* cell);
    /// Removes all cells. The number of items stays, so the next update makes them again.
    virtual void Clear();
    /// Puts the first cell at the end and numbers all cells anew.
    virtual void MoveFirstCellToEnd();

    virtual void Reposition();
    /// Scrolls to a share of the way, in a view that can: 0 is the start, 1 the end.
    virtual void SetToPos(float pos);
    virtual engine::vec3 GetNextPos(bool isLocal);
    engine::vec3 GetFirstCellPos(bool isLocal) const;
    std::optional<std::string> GetSourceCellName() const;
    const DlgCellSetting::Tweens& GetSourceCellTweens() const { return mSourceCellTweens; }
    /// The parent of the grid's node.
    engine::Transform* mViewParent();

    /// While an update waits for the view to be shown, this only says what that one selects.
    void SelectCell(int index, bool invokeCallback, bool isTweenChange) override;
    void UnSelectAll() override;
    bool CheckResourceReference() override;
    void InitSorceCell() override;
    void ChangeView() override;
    void _UpdateView() override;
    void OnUpdateView() override;
    void OnRelease() override;
    void Describe(engine::Fields& f) override;

protected:
    // The steps of Init
    virtual void InitCellList();
    void InitResPool();
    virtual void ChangeDirection();
    virtual void ChangeCellCount();
    virtual void ChangeCellContainer();
    virtual void ChangeCell();

    // The steps of an update
    engine::Ref<DlgCellSetting> CreateChild(int index);
    void DestroyCell(DlgCellSetting* cell);
    virtual void _UpdateCells();
    virtual void UpdateCell(DlgCellSetting* cell, int index);
    /// Gives the cell at position `index` the item `realIndex`.
    virtual void InitCell(int index, int realIndex, bool checkCurSelect);
    /// Shows or hides the selection's highlight in a cell that was just given its item.
    virtual void PlaceHighlight(DlgCellSetting&) {}
    virtual std::string GetCellObjName(int index, int realIndex, DlgCellSetting* cellSetting) const;

    bool IsHorizontal() const { return _direction == ViewDirection::Horizontal; }
    /// A field that layouts may have and the game ignores.
    template <class T>
    static void PreviewField(engine::Fields& f, const char* name, T value)
    {
        f(name, value);
    }
    void Dead() override;

    engine::Ref<DlgCellSetting> mSourceCell;
    DelegateCellEvent mCreateCellCallback;
    bool mIsUpdateOnly = false;
    bool mHasChangeSelectTween = false;

private:
    void CheckSourceCellName() const;
    void DestroyCopiedCells();
    bool ResizeCellList();
    /// Takes a cell out of the list, before any script hears that it goes.
    engine::Ref<DlgCellSetting> TakeCell(int position);
    void PrepareEntrance(int firstPosition = 0);
    /// Counts the cells anew and lays them out, after one was added (1) or removed (-1).
    void CloseUp(int change);

    Cells mCopiedCells; // of the list that this one is a copy of, until it gets its own
    DlgCellSetting::Tweens mSourceCellTweens;
    engine::Ref<UIResPool> mResPool;
    engine::Ref<engine::Node> mResPoolParent;
    engine::Ref<engine::Transform> mCachedViewParent;
    Action mOnUpdateViewCallback;
    bool mIsLayoutOwed = false, mIsRepositionOwed = false;
};
