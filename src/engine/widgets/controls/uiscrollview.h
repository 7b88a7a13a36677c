#pragma once

#include "engine/rendering/camera.h"
#include "engine/widgets/controls/uiprogressbar.h"
#include "engine/widgets/events/touchhold.h"

namespace engine
{

/// Moves the content of the panel on its node under the panel's clip region. A finger moves it (a `UIDragScrollView`
/// passes the touches on), and so do momentum and scroll bars.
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
    /// Where content stands that is smaller than the region.
    UIWidget::Pivot contentPivot = UIWidget::Pivot::TopLeft;
    /// A widget that counts as content while it is active, whatever its size and its node's tag.
    Ref<UIWidget> boundWidget;

    bool enableDrag = true;
    DragEffect dragEffect = DragEffect::MomentumAndSpring;
    bool restrictWithinPanel = true;
    bool constrainOnDrag = false;
    bool disableDragIfFits = false;
    /// When the content was dragged past its end, the next press stops the spring, and that drag can't leave the
    /// region.
    bool isDisableEdgeDrag = false;
    float momentumAmount = 35;
    vec3 currentMomentum{0}; // world units per 1/60 s
    ShowCondition showScrollBars = ShowCondition::OnlyIfNeeded;

    Callback<void()> onDragStarted;
    /// Called at the end of a drag, and after a press that only stopped the moving content.
    Callback<void()> onDragFinished;
    /// Called each time a drag takes the content past its top or left end, or past the other one.
    Callback<void()> onDraggedToStartPosition, onDraggedToEndPosition;
    /// Measures the content for a client that knows how it will stand; else the widgets are measured as they do now.
    Callback<Box(const Transform& view)> measureContent;

    static inline std::vector<UIScrollView*> list;
    static void LateUpdateUIScrollView();

    UIPanel* panel() const;
    bool canMoveHorizontally() const { return movement != Movement::Vertical; }
    bool canMoveVertically() const { return movement != Movement::Horizontal; }
    /// Whether the content is too large for the region, so that it has to move.
    bool shouldMoveHorizontally();
    bool shouldMoveVertically();
    bool isDragging() const { return mDrag && mDrag->hasStarted; }
    /// Whether a finger is on the content.
    bool IsHeld() const { return mDrag.has_value(); }
    /// Whether the finger that moves the content pressed this node.
    bool IsHeldAt(const Node* node) const { return mDrag && mHold.Touch()->pressed == node; }

    /// The box around the content, in the space of the view's node. It is kept until InvalidateBounds.
    Box bounds();
    void InvalidateBounds();
    /// Brings the content back into the region, at once or with a spring. True when it had to move.
    bool RestrictWithinBounds(bool instant, bool horizontal = true, bool vertical = true);
    /// Whether the content lies within the region, or will when a spring that is on has ended.
    bool RestsWithinBounds(bool horizontal, bool vertical);
    /// Shortens the way of a spring that would lead the content out of the region, as it has become shorter.
    void RestrictSpring(bool horizontal, bool vertical);
    bool IsSpringing() const;
    /// How far a spring that is on still moves the content.
    vec2 WayToGoal() const;
    void DisableSpring();

    /// Moves the content, in units of the view's node.
    void MoveRelative(const vec3& offset);
    /// Moves the content, in units of the world.
    void MoveAbsolute(const vec3& offset);
    /// Moves a panel's node to a local position, and its clip offset the other way. The bars of a scroll view there
    /// follow.
    static void MovePanelTo(Node& node, const vec3& position);
    /// Moves the content to a share of its way: 0 is the left and the top, 1 the right and the bottom.
    void SetDragAmount(float x, float y);
    /// Where the view's node stands then.
    vec3 PlaceAt(const vec2& amount);

    UIProgressBar* horizontalScrollBar() const { return mBars[0]; }
    void horizontalScrollBar(UIProgressBar* bar);
    UIProgressBar* verticalScrollBar() const { return mBars[1]; }
    void verticalScrollBar(UIProgressBar* bar);
    void UpdateScrollbars(bool recalculateBounds = true);
    /// Moves the content to the values of the scroll bars. A missing bar counts as 0.
    void UpdatePosition();

    // These use the current touch of `UICamera`.
    void Press(bool pressed);
    void Drag();
    /// Scrolls by notches of the mouse wheel. Forward leads to the start.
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
        Ref<Camera> camera;
        Plane plane;
        vec3 lastPoint;
        vec3 way{0}; // how far the content has moved in this frame, in the world
        bool hasStarted = false, mayMove = false, hasStoppedContent = false;
        int pastBound = 0; // -1 past the start, 1 past the end
    };

    glm::bvec2 Axes() const { return {canMoveHorizontally(), canMoveVertically()}; }
    bool IsRestricted() const;
    /// For each axis, how far the content has to move until its first edge (left or top) lies on the region's, and how
    /// far until its last one does.
    std::pair<vec2, vec2> OffsetsToEdges();
    glm::bvec2 Overflows();
    vec2 RestingShare() const;
    /// How far the content has to move to lie within the region, or would have to once it has gone that way.
    vec2 ConstrainOffset(glm::bvec2 axes, const vec2& way = vec2(0));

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
    bool mAreBarsStale = false;
    TouchHold mHold;
    std::optional<RunningDrag> mDrag; // by the finger that holds the view
    bool mWasDraggedPastBound = false;
    bool mIsSettingBars = false, mIsFollowingBars = false;
};

} // namespace engine
