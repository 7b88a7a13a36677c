#pragma once

#include "engine/core/node.h"
#include "engine/widgets/area.h"

#include <memory>

namespace engine
{

class UIRoot;

/// A rectangle on a node: a widget or a panel. Those below inherit its alpha, and its four edges can follow other
/// rectangles.
class UIRect : public Component
{
public:
    enum Edge
    {
        LEFT,
        BOTTOM,
        RIGHT,
        TOP
    };
    enum class AnchorUpdate
    {
        OnEnable,
        OnUpdate
    };
    /// Ties an edge to a place between two edges of its target, at the share `relative`, plus `absolute` units. A
    /// target without a rectangle is a point.
    struct AnchorPoint
    {
        Ref<Node> target;
        float relative = 0;
        int absolute = 0;

        void Describe(Fields& f);
    };

    UIRect();
    ~UIRect() override;

    virtual float alpha() const = 0;
    virtual void alpha(float value) = 0;
    /// The alpha together with that of all rectangles above.
    float finalAlpha() const;

    /// The nearest rectangle above. On a node with a panel and a widget, the panel is above.
    UIRect* parent() const;
    UIRoot* root() const;

    /// The rectangle's area, in its own space.
    virtual vec4 LocalArea() const = 0;
    virtual const Transform& Space() const { return GetTransform(); }
    Corners localCorners() const { return CornersOf(LocalArea()); }
    virtual Corners worldCorners() const;
    vec3 worldCenter() const;
    vec2 localSize() const;

    /// Sets the bottom left corner and the size, in the parent's space. Anchors keep the new distances.
    void SetRect(float x, float y, float width, float height);
    /// Moves the node by whole units. Anchors keep the new distances.
    void MoveRect(float x, float y);

    AnchorPoint Anchor(Edge edge) const;
    void SetAnchor(Edge edge, AnchorPoint anchor);
    /// Ties each edge to the same edge of the target, at these distances. Null removes the anchors.
    void SetAnchor(Node* target, int left = 0, int bottom = 0, int right = 0, int top = 0);
    bool isAnchored() const;
    AnchorUpdate updateAnchors() const { return mUpdateAnchors; }
    void updateAnchors(AnchorUpdate mode);
    /// Moves the edges to their anchors now.
    void UpdateAnchors();
    /// Does so for those of it and all above, outermost first, that were enabled after the last pass.
    void CatchUp();

    /// Switches the rectangle's updates on or off, as for a hidden dialog.
    void SetUpdateRect(bool isUpdate);
    bool IsUpdateRect() const;
    bool IsStarted() const { return mStarted; }

    static void UpdateUIRects();
    /// Moves those that were enabled after this frame's pass. They would be drawn where they last stood.
    static void UpdateLatecomers();
    virtual void _Update();

    virtual void Enabled();
    void First();
    virtual void Disabled();
    virtual void Destroyed() {}
    virtual void ParentChanged();
    void Describe(Fields& f) override;

protected:
    /// Called before OnStart, and whenever a started rectangle is enabled again.
    virtual void OnInit() {}
    virtual void OnStart() {}
    virtual void OnUpdate() {}
    /// Moves the rectangle to this area of the parent's space.
    virtual void Place(const vec4& area) = 0;
    bool IsAnchored(Edge edge) const;
    /// Lets the widgets on this node and below fill themselves again.
    void AlphaChanged();
    void Dead() override;

    bool mStarted = false;
    bool mIsUpdateRect = true;
    /// Set by a derived class as long as its OnUpdate has something to do. The pass may leave out the others.
    bool mIsUpdateDue = false;

private:
    struct Anchors;

    vec4 AreaInParent() const;
    vec4 AnchoredArea() const;
    void UpdateTargets(bool evenIfUnchanged, std::uint64_t pass);
    /// Once in a pass, however many are anchored to it.
    void FollowAnchors(bool evenIfUnchanged, std::uint64_t pass = ++msPasses);

    bool mIsAnchorPending = true;
    AnchorUpdate mUpdateAnchors = AnchorUpdate::OnUpdate;
    int mUpdateFrame = -1;
    std::unique_ptr<Anchors> mAnchors; // null for most rectangles
    int mPlace = -1;                   // in msUIRects
    mutable std::uint64_t mParentEpoch = 0;
    mutable UIRect* mParent = nullptr;

    /// All enabled rectangles. One that leaves makes a gap, which the next pass closes.
    static inline std::vector<UIRect*> msUIRects;
    static inline bool msHasGaps = false;
    static inline bool msHasLatecomers = false;
    /// Rises with everything that can change a rectangle's parent.
    static inline std::uint64_t msEpoch = 1;
    static inline std::uint64_t msPasses = 0;
};

} // namespace engine
