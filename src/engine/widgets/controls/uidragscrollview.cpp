/*
 * Forwards presses, drags and scrolling on a node to a scroll view. FindScrollView looks for the
 * view above the node but leaves one that was set through scrollView; mAutoFind tells the two
 * apart. The search is repeated at a press and at a scroll, so a node that has moved to another
 * view finds it there.
 */
#include "engine/widgets/controls/uidragscrollview.h"

#include "engine/core/fields.h"
#include "engine/widgets/controls/uiscrollview.h"
#include "script/hook.h"

#include <algorithm>

namespace engine
{

namespace
{

const auto dragScrollViewType =
    Register<UIDragScrollView>("UIDragScrollView").Base<Component>().Operation("OnPress", &UIDragScrollView::OnPress);

// The node itself counts too. The search goes down depth first and ends at the first hit.
bool HasComponentBelow(const Node& node, const Type& type)
{
    return node.Get(type) || std::ranges::any_of(node.Children(), [&](const Ref<Node>& child)
                                                 { return HasComponentBelow(*child, type); });
}

} // namespace

UIDragScrollView::UIDragScrollView() = default;
UIDragScrollView::~UIDragScrollView() = default;

UIScrollView* UIDragScrollView::scrollView() const
{
    return mScrollView;
}

void UIDragScrollView::scrollView(UIScrollView* view)
{
    HOOK_VOID(this, view);
    mScrollView = view;
    // This protects the given view from later searches. After a null view the search still runs,
    // since FindScrollView holds back only when there is a view.
    mAutoFind = false;
}

void UIDragScrollView::SetAutoFindScrollViewOnEnable(bool autoFind)
{
    HOOK_VOID(this, autoFind);
    autoFindScrollViewOnEnable = autoFind;
}

void UIDragScrollView::SetStopDraggingIgnoreComponent(const Type* type)
{
    HOOK_VOID(type);
    msDisableIgnoreComponentType = type;
}

void UIDragScrollView::FindScrollView()
{
    if ((mScrollView && !mAutoFind) || !GetNode())
        return;
    mScrollView = GetNode()->GetAbove<UIScrollView>(true);
    mAutoFind = true;
}

void UIDragScrollView::OnPress(bool pressed)
{
    HOOK_VOID(this, pressed);
    if (pressed)
        FindScrollView(); // the node may have been moved
    if (mScrollView)
        mScrollView->Press(pressed);
}

void UIDragScrollView::OnDrag(const vec2& delta)
{
    HOOK_VOID(this, delta);
    if (mScrollView)
        mScrollView->Drag();
}

void UIDragScrollView::OnScroll(float notches)
{
    HOOK_VOID(this, notches);
    FindScrollView();
    if (mScrollView)
        mScrollView->Scroll(notches);
}

void UIDragScrollView::First()
{
    HOOK_VOID(this);
    mStarted = true;
    FindScrollView();
}

void UIDragScrollView::Enabled()
{
    HOOK_VOID(this);
    // An enabling that comes before First needs no search, for First makes one itself.
    if (mStarted && autoFindScrollViewOnEnable)
        FindScrollView();
}

void UIDragScrollView::Disabled()
{
    HOOK_VOID(this);
    // The local reference is what Press is called on at the end, when mScrollView may already be
    // empty.
    const Ref<UIScrollView> view = mScrollView;
    if (!view || !view->IsHeldAt(GetNode()))
        return;
    if (msDisableIgnoreComponentType && HasComponentBelow(*view->GetNode(), *msDisableIgnoreComponentType))
        return;
    if (GetNode()->IsBelow(view->GetNode())) // one beside its view, such as a background, would never find it again
        mScrollView = nullptr;
    // The view is still held at this node, so its press is ended here.
    view->Press(false);
}

void UIDragScrollView::Describe(Fields& f)
{
    f("scrollView", mScrollView);
    f("autoFind", mAutoFind);
    f("autoFindScrollViewOnEnable", autoFindScrollViewOnEnable);
}

} // namespace engine
