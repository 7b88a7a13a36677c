#pragma once

#include "engine/core/component.h"
#include "engine/widgets/events/touchhandler.h"

namespace engine
{

class UIScrollView;

/// Passes the touches on its node to a scroll view: the one that it is given, or else the nearest one above.
class UIDragScrollView : public Component, public TouchHandler
{
public:
    UIDragScrollView();
    ~UIDragScrollView() override;

    UIScrollView* scrollView() const;
    void scrollView(UIScrollView* view);
    void SetAutoFindScrollViewOnEnable(bool autoFind);
    /// Sets a class for views that stay pressed when the pressed cell is switched off: those with such a component
    /// below them.
    static void SetStopDraggingIgnoreComponent(const Type* type);

    void OnPress(bool pressed) override;
    void OnDrag(const vec2& delta) override;
    void OnScroll(float notches) override;

    void First();
    void Enabled();
    void Disabled();
    void Describe(Fields& f) override;

private:
    void FindScrollView();

    static inline const Type* msDisableIgnoreComponentType = nullptr;

    bool autoFindScrollViewOnEnable = true;
    Ref<UIScrollView> mScrollView;
    bool mAutoFind = false; // the view was found by FindScrollView
    bool mStarted = false;
};

} // namespace engine
