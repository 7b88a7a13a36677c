#pragma once

#include "ui/lists/grids/dlggridendless.h"

/// An endless grid whose few cells are a window on the items from `minIndex` to `maxIndex`.
class DlgGridRecycle : public DlgGridEndless
{
public:
    /// Places the children. The first one gets the place of the item `firstChildIndex`; those that would pass the last
    /// item go before it.
    void ResetChildPositions(int firstChildIndex = 0, bool refresh = true) override;
    bool NeedUpdateItem(int realIndex) const override;

    /// The first item of the line at the view's start edge; there need not be such an item.
    virtual int FirstItemInView() const;
    /// Whether the view reaches past an end of the list, or will when its content has moved by `way`.
    virtual bool IsViewPastEnd(float way = 0) const;
    /// Wraps the cells, but only if the view touches an item that has no cell.
    virtual void CloseGaps();
    /// Called when the cells have just been given the items around `item`. A grid whose cells differ in size places
    /// them anew.
    virtual void Restack(int /*item*/) {}

protected:
    /// How many children would pass the last item.
    int Overflow(int firstChildIndex) const;

private:
    int ItemAtEdge(bool atEnd, float way = 0) const;
};
