#pragma once

#include "ui/lists/grids/dlggridbase.h"

/// Cells of different sizes, each as large as its widgets. The component is enabled just while a layout is due.
class DlgGridFitContent : public DlgGridBase
{
public:
    vec2 padding{0};       // on each side of every line
    bool useCache = false; // for the view's measures; a layout always uses it
    OnReposition onReposition;

    /// Asks for a layout late in the frame; one, however often it is asked for. False does nothing.
    void repositionNow(bool value);
    /// Lays out the cells. Before the first frame of an active grid, the layout waits for that frame.
    void Reposition() override;
    /// The children of the last layout; if there were none, they are collected anew.
    Children& children();
    /// Sorts a list of children by their names.
    virtual void Sort(Children& list);

    vec2 GetCellSize(const Transform* t) const;
    float GetCellHeight(const Transform* t) const;
    float GetCellWidth(const Transform* t) const;
    vec2 GetViewCenterPosition() const;
    float GetViewHeight() const;
    float GetViewWidth() const;

    virtual void Init();
    virtual void First();
    virtual void Late();
    void Describe(engine::Fields& f) override;

protected:
    void Dead() override;

private:
    engine::Box MeasureContent() const;

    bool mInitDone = false, mReposition = false;
    Children mChildren;
};
