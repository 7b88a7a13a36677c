#pragma once

#include "ui/lists/grids/dlggrid.h"

#include <optional>

namespace engine
{
class UIScrollView;
}

/// A grid in a scroll view. Its cells form a block that follows the view: one that has fallen behind is moved to the
/// other end, and its new place stands for another item.
class DlgGridEndless : public DlgGrid
{
public:
    /// The wrap index counts the children, the real index the items.
    using OnInitializeItem = engine::Callback<void(engine::Node* node, int wrapIndex, int realIndex, bool isScroll)>;

    /// Cells outside the view are switched off.
    bool cullContent = true;
    /// The items that there are; equal: no end on either side.
    int minIndex = 0, maxIndex = 0;
    bool canShowAllCell = false;
    OnInitializeItem onInitializeItem;

    DlgGridEndless();
    ~DlgGridEndless() override;

    void Reposition() override;
    virtual void SortBasedOnScrollMovement();
    /// False unless there is a scroll view that moves along one axis.
    bool CacheScrollView();
    void CacheAllChildren();
    /// From now on it wraps whenever the view moves.
    void FollowScrollView();
    virtual void OnMove(engine::UIPanel* panel);
    virtual void WrapContent();

    /// The item that a place of the grid stands for.
    virtual int GetRealIndex(const vec3& pos, const Transform* item) const;
    virtual bool NeedUpdateItem(int realIndex) const;
    void UpdateItem(Transform* item, int index, bool isScroll) override;

    void OnValidate();
    void Describe(engine::Fields& f) override;

protected:
    /// What a kind of grid says about wrapping cells by whole blocks.
    struct WrapRules
    {
        bool isOpenEnded = false; // equal bounds are no bounds, whatever NeedUpdateItem says
        bool staysAtLowLimit = false;
        bool knowsNames = true;
    };
    /// The view along the scroll axis, in the grid's space.
    struct Span
    {
        float low = 0, high = 0;
    };

    int Axis() const { return mHorizontal ? 0 : 1; }
    bool HasView() const { return mScroll && mPanel && GetNode(); }
    Span ViewSpan() const;
    /// Whether no cell was held back by an end of the list; none when a callback has arranged the cells meanwhile.
    std::optional<bool> WrapByBlocks(WrapRules rules);
    void Cull(Transform& child, float place, float size, Span view);
    void FinishWrap(bool restrict);
    void Dead() override;

    engine::Ref<Transform> mTrans;
    engine::Ref<engine::UIScrollView> mScroll;
    bool mHorizontal = false;
    unsigned mArrangements = 0; // counts layouts and wraps: a later one ends the one under way

private:
    bool WrapChild(int index, int lines, Span view, WrapRules rules);
    bool MayShow(int realIndex, WrapRules rules) const;
    double ExactPlace(int index) const;

    std::vector<double> mPlaces; // of the children along the axis: floats would drift over thousands of wraps
    Children mCulled;
};
