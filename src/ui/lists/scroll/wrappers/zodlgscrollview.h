/*
 * Declares the wrapper through which scripts scroll a list, control dragging and listen to its
 * events. It extends the grid wrapper and is itself the base of the recycling and other special
 * scrolling wrappers.
 */
#pragma once

#include "ui/lists/wrappers/zodlggridview.h"

class DlgScrollView;

/// A list that scrolls, as scripts see it; see DlgScrollView.
class ZoDlgScrollView : public ZoDlgGridView
{
public:
    DlgScrollView* mScrollView() const;

    void ScrollToTop(bool withAnim);
    void ScrollToBottom(bool withAnim);
    void ScrollToCell(int index, bool withAnim);
    void SelectAndScrollToCell(int index, bool withAnim, bool invokeCallback);
    float GetProgress() const;
    void SetProgress(float progress);
    bool IsFitContent() const;
    // False can also mean that there is no native view.
    bool RestrictWithinBounds(bool instant, bool horizontal, bool vertical);
    void ResizeScrollView(const engine::vec2& viewSize, const vec3& viewPos, int scrollIndex);

    void EnableDrag(bool isEnable);
    void EnableDragEffect(bool isEnable);
    // Null is accepted and passed on as null.
    void SetTargetDraggable(ZoDlgObjectBase* obj);
    void SetOnDragStartedCallback(const Action& callback);
    void SetOnDragFinishedCallback(const Action& callback);
    void SetOnDraggedToStartPositionCallback(const Action& callback);
    void SetOnDraggedToEndPositionCallback(const Action& callback);
    void SetAutoAlignFinishCallback(const engine::Callback<void(int index)>& callback);
    // Uses -1 as the empty answer, because 0 is a valid index.
    int GetLatestCenterIndex() const;
};
