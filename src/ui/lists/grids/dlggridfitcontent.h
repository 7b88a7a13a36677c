#pragma once

#include "ui/lists/grids/dlggridbase.h"

/// Cells of different sizes, each as large as its widgets. The component is enabled just while a layout is due.
class DlgGridFitContent : public DlgGridBase
{
public:
    vec2 padding{0};       // on each side of every line
    bool useCache = false; // for the view's measures; a layout always uses it
    OnReposition onReposition;

    /// True: one layout late in the frame, however often it is asked for.
    void repositionNow(bool value);
    /// Before the first frame of an active grid it waits for that frame.
    void Reposition() override;
    /// Those of the last layout, if there were any.
    Children& children();
    /// By name.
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
