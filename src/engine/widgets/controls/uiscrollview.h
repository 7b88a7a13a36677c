#pragma once

#include "engine/rendering/camera.h"
#include "engine/widgets/controls/uiprogressbar.h"
#include "engine/widgets/events/uicamera.h"

namespace engine
{

/// Moves the content of the panel on its node under the panel's clip region: by a finger, which a `UIDragScrollView`
/// hands to it, by momentum and by scroll bars.
class UIScrollView : public Component
{
public:
    enum class Movement
    {
        Horizontal,
        Vertical,
        Unrestricted
    };
    enum class DragEffect
    {
        None,
        Momentum,
        MomentumAndSpring
    };
    enum class ShowCondition
    {
        Always,
        OnlyIfNeeded,
        WhenDragging
    };

    Movement movement = Movement::Horizontal;
    /// Where content rests that fits.
    UIWidget::Pivot contentPivot = UIWidget::Pivot::TopLeft;
    /// Counts as content while it is active, however large it is and however its node is marked.
    Ref<UIWidget> boundWidget;

    bool enableDrag = true;
    DragEffect dragEffect = DragEffect::MomentumAndSpring;
    bool restrictWithinPanel = true;
    bool constrainOnDrag = false;
    bool disableDragIfFits = false;
    /// Once the content was dragged past a bound, the next press takes the spring away and constrains the drag.
    bool isDisableEdgeDrag = false;
    float momentumAmount = 35;
    vec3 currentMomentum{0}; // world units per 1/60 s
    ShowCondition showScrollBars = ShowCondition::OnlyIfNeeded;

    Callback<void()> onDragStarted;
    /// Also after a press that only stopped the moving content.
    Callback<void()> onDragFinished;
    /// Each time a drag takes the content past its top or left bound, and past the other one.
    Callback<void()> onDraggedToStartPosition, onDraggedToEndPosition;

    static inline std::vector<UIScrollView*> list;
    static void LateUpdateUIScrollView();

    UIPanel* panel() const;
    bool canMoveHorizontally() const { return movement != Movement::Vertical; }
    bool canMoveVertically() const { return movement != Movement::Horizontal; }
    /// False when the content fits.
    bool shouldMoveHorizontally();
    bool shouldMoveVertically();
    bool isDragging() const { return mDrag && mDrag->hasStarted; }

    /// Of the content, in the node's space; kept until they are invalidated.
    Box bounds();
    void InvalidateBounds();
    /// True when the content has to move.
    bool RestrictWithinBounds(bool instant, bool horizontal = true, bool vertical = true);
    bool IsSpringing() const;
    void DisableSpring();

    /// In the node's units, and in those of the world.
    void MoveRelative(const vec3& offset);
    void MoveAbsolute(const vec3& offset);
    /// Gives a panel's node a local position and moves the clip offset the other way; a view's bars follow.
    static void MovePanelTo(Node& node, const vec3& position);
    /// 0 is the left and the top, 1 the right and the bottom.
    void SetDragAmount(float x, float y);

    UIProgressBar* horizontalScrollBar() const { return mBars[0]; }
    void horizontalScrollBar(UIProgressBar* bar);
    UIProgressBar* verticalScrollBar() const { return mBars[1]; }
    void verticalScrollBar(UIProgressBar* bar);
    void UpdateScrollbars(bool recalculateBounds = true);
    /// Moves the content to the bars' values; a missing bar counts as 0.
    void UpdatePosition();

    // For the current touch of `UICamera`.
    void Press(bool pressed);
    void Drag();
    /// Notches of the mouse wheel, forward for the start.
    void Scroll(float notches);

    virtual void _LateUpdate();
    void First();
    void Enabled();
    void Disabled();
    void Describe(Fields& f) override;

protected:
    void Dead() override;

private:
    struct RunningDrag
    {
        Ref<UITouch> touch;
        Ref<Camera> camera;
        Plane plane;
        vec3 lastPoint;
        vec3 way{0}; // of the content in this frame, in the world
        bool hasStarted = false, mayMove = false, hasStoppedContent = false;
        int pastBound = 0; // -1 the start, 1 the end
    };

    glm::bvec2 Axes() const { return {canMoveHorizontally(), canMoveVertically()}; }
    bool IsRestricted() const;
    /// For each axis the offsets that put the content's first edge, left or top, and its last one on the region's.
    std::pair<vec2, vec2> OffsetsToEdges();
    glm::bvec2 Overflows();
    vec2 RestingShare() const;
    vec2 ConstrainOffset(glm::bvec2 axes);

    void BeginDrag();
    void FollowFinger();
    void NoticeBounds();
    void GatherMomentum();
    void EndDrag();
    void Coast(float seconds);

    void SetBar(int axis, UIProgressBar* bar);
    void OnScrollBar();
    void FadeBars(float seconds);

    std::array<Ref<UIProgressBar>, 2> mBars;
    std::optional<Box> mBounds;
    std::optional<RunningDrag> mDrag;
    bool mWasDraggedPastBound = false;
    bool mIsSettingBars = false, mIsFollowingBars = false;
};

} // namespace engine
