#pragma once

#include "engine/widgets/tween/uitweener.h"
#include "ui/controls/buttons/dlgbutton.h"

namespace engine
{
class TweenPosition;
}
class DlgCellViewBase;

/// One cell of a list: a button that knows which item it shows, its view, and whether it is selected.
class DlgCellSetting : public DlgButton
{
public:
    using Action = engine::Callback<void()>;
    using CellSelectDelegate = engine::Callback<void(bool isSelected)>;
    using Tweens = std::vector<engine::Ref<engine::UITweener>>;
    /// The corners of a cell: lower left, upper left, upper right, lower right.
    using Corners = std::array<engine::vec2, 4>;

    static constexpr float CELL_CORNER_DIFF = 2.5f;

    /// The changes that show that the cell is selected. In a list made from a source cell, the targets of ActiveObj and
    /// TweenSelect changes exist once, and move into the selected cell.
    SelectChange::List _selectChanges;
    std::vector<engine::Ref<engine::Node>> _cellComponents;
    engine::Ref<engine::UILabel> IndexLabel;
    float _animDiffTime = 0; // seconds of tween delay for each index
    bool HideOutofViewEffect = false;
    std::vector<engine::Ref<engine::Node>> EffectNodes;
    bool _showCellRange = false; // for the layout's preview
    int filledItem = -1;         // the item that a recycling view has last filled it for

    DlgCellSetting();
    ~DlgCellSetting() override;

    DlgCellViewBase* ParentView() const;
    void ParentView(DlgCellViewBase* view);
    /// The item that the cell shows, which need not be its position in the view's list.
    int Index() const { return mIndex; }
    void Index(int value);
    bool Selected() const { return mSelected; }
    /// Sets whether the cell is selected, and calls OnSelected even when nothing changes.
    void Selected(bool value);
    const std::vector<engine::Ref<DlgButton>>& GetButtons() const { return mDlgBtns; }
    std::string ToString() const;
    /// The node that the layout lists at that index, or the first component of that class on it or below it.
    template <class T>
    T* GetCellComponent(int index) const
    {
        engine::Node* const node = index >= 0 && index < std::ssize(_cellComponents) ? _cellComponents[index] : nullptr;
        if constexpr (std::is_same_v<T, engine::Node>)
            return node;
        else
            return node ? node->GetBelow<T>(true) : nullptr;
    }

    void SetOnClickCellCallback(const ButtonDelegate& callback);
    /// Sets the callback that hears of the cell's selection. It takes the place of the select changes.
    void SetOnSelectCellCallback(const CellSelectDelegate& callback);
    void SetOnDefaultTweenFinishCallback(const Action& callback);
    /// Sets a callback that runs once, between the making of the cell's wrapper and the script's create callback.
    /// Releasing the cell keeps it.
    void SetBeforeCreateCellCallback(const Action& callback);
    void InvokeBeforeCreateCellCallback();

    /// Gets the cell ready for touches and sets its selection; with `isCheckSelect` only when that differs.
    void InitCell(bool isSelected, bool isCheckSelect);
    /// Makes this cell the hidden pattern of a list, and parks it and its shared markers under the parent.
    void HandleSorceCell(engine::Transform* parent);
    void SetLocalPos(const engine::vec3& localPos);
    /// Undoes what a script has done to the cell, which a pool will lend again.
    virtual void Renew();

    // Selection
    virtual void OnSelected(bool isSelected);
    /// Makes or takes back all select changes but the TweenSelect ones.
    void ApplySelectChange(bool isSelected);
    void ApplySelectTweenChange(bool isSelected);
    void InitAllActiveObjOriInfo(engine::Transform* parent);
    bool HasChangeSelectTween() const;
    /// Parks all shared markers, or with false takes back the TweenSelect changes.
    void UnSelectAllActiveObjOrOthers(bool isActiveObj);
    /// Slides the highlight by `deltaPos`. The callback comes at once when nothing slides.
    void PlaySelectChangeTween(const engine::vec3& deltaPos, const Action& callback, bool isTweenChange);
    void StopAllSelectChangeTween();
    /// Shows the cell as it is after its entrance, with a highlight that is sliding to another cell back at its start;
    /// or lets all that go on, to where the cell was put meanwhile.
    void HoldTweens(bool isHeld);

    // Slides: the tweens that move the cell's own node. They lead to and from the place that its list gives it.
    /// For a cell that has just come into its list.
    void ResetSlides();
    /// Ends those that lead away, and puts the cell back into its place.
    void EndSlidesOut();
    /// Prepares the entrance again when a script has moved the cell or has used that slide for something else.
    void RenewEntrance();

    // Touches. A click selects nothing by itself.
    void ClickCell();
    virtual void OnClickCell();
    void LongPressCell();

    // Entrance tweens
    void ProcessAllDefaultTween();
    /// Delays the tweens by the cell's index.
    void ProcessAllTween(int tweenGroupID);
    void PreproccessTween(engine::UITweener* destTween, const engine::UITweener* sourceTween, int tweenGroupID);
    virtual void OnDefaultTweenFinish();
    /// The tweeners on and below the cell, without those of the selection's markers, which come and go.
    Tweens FindOwnTweens() const;

    // Place and visibility
    engine::vec2 GetCellSize() const;
    engine::vec2 GetCenterPos() const;
    /// The corners of an area that is a little smaller than the cell.
    Corners GetCorners(bool isLocal) const;
    /// Whether the whole cell is in view; true for a cell outside any scroll view.
    bool IsVisibleInView();
    bool ExistEffect() const;
    void ShowAllEffect(bool isShow);

    using DlgButton::Show;
    void Show(bool isShow) override;
    void SetGray(bool isGray, bool forceSet = false) override;
    void ClearAllChanges() override;
    std::string GetDefaultSoundName() const override;
    bool RequireSameObjectName() const override;
    void Tick() override;
    void OnRelease() override;
    void Created() override;
    void Describe(engine::Fields& f) override;

protected:
    int Item() const override;
    void Dead() override;

    engine::Ref<DlgCellViewBase> mParentScrollView; // the nearest view above that scrolls; found by InitCell

private:
    void InitCellTweenSelectChange();
    void FindSurroundings();
    void ApplyChanges(bool ofTweenSelect, bool isSelected);
    void DropWrapperCallbacks();
    std::vector<engine::TweenPosition*> Slides() const;
    void MoveSlides();

    engine::Ref<DlgCellViewBase> mParentView;
    int mIndex = 0;
    bool mSelected = false, mIsResInited = false;
    std::optional<Tweens> mTweens;
    std::vector<engine::Ref<DlgButton>> mDlgBtns;
    SelectChange::List mChangeSelectTweenList;

    ButtonDelegate mOnClickCellCallback;
    CellSelectDelegate mOnSelectCellCallback;
    Action mOnDefaultTweenFinishCallback, mBeforeCreateCellCallback, mTweenSelectCallback;
};
