#pragma once

#include "ui/lists/grids/dlggridrecycle.h"

/// A recycle grid that measures its cells. In a vertical view their heights may differ: no place stands for an item
/// then, and the children show the items in a ring.
class DlgGridRecycleFitContent : public DlgGridRecycle
{
public:
    vec2 GetCellSize(const Transform* t) const override;
    float GetCellHeight(const Transform* t) const override;
    float GetCellWidth(const Transform* t) const override;

    void ResetChildPositions(int firstChildIndex = 0, bool refresh = true) override;
    void WrapContent() override;
    int GetRealIndex(const vec3& pos, const Transform* item) const override;

    int FirstItemInView() const override;
    bool IsViewPastEnd(float way = 0) const override;
    void CloseGaps() override;
    void Restack(int item) override;

protected:
    vec3 ScaleOf(const Transform& cell) const override;

private:
    int Count() const { return static_cast<int>(mChildren.size()); }
    /// The child that shows the n-th of the bound items.
    int ChildAt(int n) const { return (mFirstChild + n) % Count(); }
    /// Whether the children are a ring: the view is vertical, and all children are there.
    bool IsRing() const;
    /// The bottom and top of the child that shows the n-th of the bound items.
    Span SpanOf(int n) const;
    float LeadOfView() const;
    void Stack();
    void Shift(float offset);
    std::optional<bool> WrapRing();
    void WrapOutermost(bool toEnd);

    int mFirstItem = 0, mFirstChild = 0;
    float mLead = 0; // how far the first item in view stood out above it before the last layout
};
