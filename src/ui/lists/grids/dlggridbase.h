#pragma once

#include "engine/core/node.h"

class DlgCellSetting;

/// Gives the children of its node their places, and does nothing else with them. A line is a column of a horizontal
/// grid and a row of a vertical one.
class DlgGridBase : public engine::Component
{
public:
    using Transform = engine::Transform;
    using vec2 = engine::vec2;
    using vec3 = engine::vec3;
    using Children = std::vector<engine::Ref<Transform>>;
    using OnReposition = engine::Callback<void()>;

    enum class Arrangement
    {
        Horizontal,
        Vertical
    };

    /// While a hold lives, the children that are sliding or growing in stand where they will arrive, in full size, to
    /// be measured and moved. Afterwards they go on, to where they were put. A hold that is made within another one
    /// ends with that. A highlight that slides from one to another waits where it began.
    class SlideHold
    {
    public:
        explicit SlideHold(DlgGridBase* grid);
        SlideHold(const SlideHold&) = delete;
        SlideHold& operator=(const SlideHold&) = delete;
        ~SlideHold();

    private:
        engine::Ref<DlgGridBase> mGrid; // set only in the outermost hold
    };

    Arrangement arrangement = Arrangement::Horizontal;
    int maxPerLine = 0; // 0 or less: one endless line
    bool hideInactive = true;

    DlgGridBase();
    ~DlgGridBase() override;

    /// Lays out the children now when the node is active, else when it next is.
    void TryReposition();
    virtual void Reposition();
    virtual vec3 GetNextPos(float z);
    /// Called for every child that got a place, whether by a layout or, with `isScroll`, by scrolling.
    virtual void UpdateItem(Transform* item, int index, bool isScroll);

    /// The box around a cell's widgets, without its scale.
    engine::Box MeasureWidgets(const Transform* t, bool useCache) const;
    /// Half the width and height of that box.
    vec2 GetVariableSize(const Transform* t, bool useCache) const;
    /// Gives each line as much room as its widgets take. Only the axis along which the lines follow each other is
    /// written.
    void RepositionVariableSize(std::span<const engine::Ref<Transform>> children, const vec2& padding, bool useCache);

    static int SortByName(const Transform* a, const Transform* b);

    void Enabled();
    void Describe(engine::Fields& f) override;

protected:
    struct Slot
    {
        int line = 0, position = 0;
    };

    bool IsHorizontal() const { return arrangement == Arrangement::Horizontal; }
    /// The scale that a layout takes for the cell's. Neighbours follow one that a script unfolds.
    virtual vec3 ScaleOf(const Transform& cell) const;
    /// The slot of the child with that number, when the first one has the first slot.
    Slot SlotOf(int index) const;
    Slot After(Slot slot) const;
    /// Whether the child is the copy of a cell that a finger carries, and needs no place.
    static bool IsInHand(const engine::Node& child);
    /// Brings all parts below a node in line with its texts, which may just have been set.
    static void FollowTexts(const engine::Ref<engine::Node>& cells);
    /// Collects the node's children. With `hideInactive` only those count whose own flag is on.
    void CollectChildren(Children& children) const;

    bool mIsCalledUpdateWhenInactive = false;

private:
    void ReleaseSlides();

    std::vector<engine::Ref<DlgCellSetting>> mHeldCells; // a script may take one out of the grid meanwhile
    bool mIsEnabledToWait = false;
};
