#pragma once

#include "ui/lists/grids/dlggridendless.h"

/// An endless grid whose few cells are a window on the items from `minIndex` to `maxIndex`.
class DlgGridRecycle : public DlgGridEndless
{
public:
    /// The first child gets the place of that item; those that would pass the last item go before it.
    void ResetChildPositions(int firstChildIndex = 0, bool refresh = true) override;
    bool NeedUpdateItem(int realIndex) const override;

    /// The first of the line at the view's start edge; it need not exist.
    virtual int FirstItemInView() const;
    virtual bool IsViewPastEnd() const;
    /// Wraps only if the view touches an item that has no cell.
    virtual void CloseGaps();
    /// For cells whose size follows their item: they have just got new ones, around that item.
    virtual void Restack(int /*item*/) {}

protected:
    /// How many children would pass the last item.
    int Overflow(int firstChildIndex) const;

private:
    int ItemAtEdge(bool atEnd) const;
};
