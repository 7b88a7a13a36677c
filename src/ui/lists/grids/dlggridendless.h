#pragma once

#include "ui/lists/grids/dlggrid.h"

#include <optional>

namespace engine
{
class UIScrollView;
}

/// A grid in a scroll view. Its cells form a block that follows the view: a cell that has fallen behind wraps, which
/// means that it moves on by the length of the whole block, and its new place stands for another item. Cells in round
/// brackets are more than a cell away from the view and culled, which means switched off.
///
///               |- view -|
///     ( 4 )[ 5 ][ 6 ][ 7 ][ 8 ]( 9 )
///                    |- view -|
///          ( 5 )[ 6 ][ 7 ][ 8 ][ 9 ]( 10)      the cell of item 4 has wrapped, and shows item 10
class DlgGridEndless : public DlgGrid
{
public:
    /// Called for every cell that got a place. The wrap index counts the children, the real index the items.
    using OnInitializeItem = engine::Callback<void(engine::Node* node, int wrapIndex, int realIndex, bool isScroll)>;

    /// Whether cells outside the view are switched off.
    bool cullContent = true;
    /// The first and the last item. When the two are equal, the list has no end on either side.
    int minIndex = 0, maxIndex = 0;
    bool canShowAllCell = false; // the view has room for all items
    OnInitializeItem onInitializeItem;

    DlgGridEndless();
    ~DlgGridEndless() override;

    void Reposition() override;
    virtual void SortBasedOnScrollMovement();
    /// Finds the scroll view above the grid; false unless there is one that moves along one axis.
    bool CacheScrollView();
    void CacheAllChildren();
    /// Makes the cells wrap whenever the view moves, from now on.
    void FollowScrollView();
    virtual void OnMove(engine::UIPanel* panel);
    virtual void WrapContent();

    /// The item that a place of the grid stands for.
    virtual int GetRealIndex(const vec3& pos, const Transform* item) const;
    /// Whether there is an item with that index.
    virtual bool NeedUpdateItem(int realIndex) const;
    void UpdateItem(Transform* item, int index, bool isScroll) override;

    void OnValidate();
    void Describe(engine::Fields& f) override;

protected:
    /// How the kinds of grids differ in wrapping their cells.
    struct WrapRules
    {
        bool isOpenEnded = false;     // equal bounds are no bounds, whatever NeedUpdateItem says
        bool staysAtLowLimit = false; // a cell exactly half a block before the view's centre stays there
        bool knowsNames = true;       // a cell's name tells which item it shows
    };
    /// The view along the scroll axis, in the grid's space.
    struct Span
    {
        float low = 0, high = 0;
    };

    int Axis() const { return mHorizontal ? 0 : 1; }
    bool HasView() const;
    Span ViewSpan() const;
    /// Wraps all cells that have fallen behind. The answer is whether no cell was held back by an end of the list, or
    /// nothing when a callback has arranged the cells meanwhile.
    std::optional<bool> WrapByBlocks(WrapRules rules);
    /// Switches a child on or off, by whether that place is near the view.
    void Cull(Transform& child, float place, float size, Span view);
    void FinishWrap(bool restrict);
    void Dead() override;

    engine::Ref<Transform> mTrans;
    engine::Ref<engine::UIScrollView> mScroll;
    bool mHorizontal = false;
    unsigned mArrangements = 0; // counts layouts and wraps: a later one ends the one under way

private:
    /// A child's place on the scroll axis, and the length of the whole block, by which it wraps.
    struct Track
    {
        const engine::Ref<Transform>& child;
        double place, block;
    };

    /// Wraps and culls one child; false when an end of the list holds it back.
    bool WrapChild(int index, int lines, Span view, WrapRules rules);
    /// How many blocks a child must move to stand within half a block of the view's centre.
    static double BlocksToView(const Track& track, Span view, WrapRules rules);
    /// How many of those blocks a child can move, if there is no item for all of them.
    double BlocksWithItems(const Track& track, double wanted, WrapRules rules) const;
    vec3 PlaceAfter(const Track& track, double blocks) const;
    int ItemAfter(const Track& track, double blocks) const;
    bool MayShow(int realIndex, WrapRules rules) const;
    double ExactPlace(int index) const;

    std::vector<double> mPlaces; // of the children along the axis: floats would drift over thousands of wraps
    Children mCulled;
};
