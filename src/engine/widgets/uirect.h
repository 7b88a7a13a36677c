#pragma once

#include "engine/core/node.h"
#include "engine/widgets/area.h"

#include <memory>

namespace engine
{

class UIRoot;

/// A rectangle on a node, with an alpha that those below inherit and four edges that can follow other rectangles.
/// Widgets and panels are its kinds.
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
    /// An edge lies at `relative` between its target's two edges, plus `absolute`. A target without a rect is a point.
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
    /// With those of all rects above.
    float finalAlpha() const;

    /// The nearest rect above; of a node with both, the panel is above the widget.
    UIRect* parent() const;
    UIRoot* root() const;

    /// Around its own node.
    virtual vec4 LocalArea() const = 0;
    Corners localCorners() const { return CornersOf(LocalArea()); }
    virtual Corners worldCorners() const;
    vec3 worldCenter() const;
    vec2 localSize() const;

    /// Bottom left corner and size in the parent's space; the anchors take the new distances.
    void SetRect(float x, float y, float width, float height);
    /// Moves the node and its anchors' distances by whole units.
    void MoveRect(float x, float y);

    AnchorPoint Anchor(Edge edge) const;
    void SetAnchor(Edge edge, AnchorPoint anchor);
    /// Each edge to the same edge of the target; none takes the anchors off.
    void SetAnchor(Node* target, int left = 0, int bottom = 0, int right = 0, int top = 0);
    bool isAnchored() const;
    AnchorUpdate updateAnchors() const { return mUpdateAnchors; }
    void updateAnchors(AnchorUpdate mode);
    /// Places it now.
    void UpdateAnchors();

    /// Off: the pass leaves it out, as for a hidden dialog.
    void SetUpdateRect(bool isUpdate);
    bool IsUpdateRect() const;
    bool IsStarted() const { return mStarted; }

    static void UpdateUIRects();
    virtual void _Update();

    virtual void Enabled();
    void First();
    virtual void Disabled();
    virtual void Destroyed() {}
    virtual void ParentChanged();
    void Describe(Fields& f) override;

protected:
    /// Before OnStart, and whenever a started rect is enabled again.
    virtual void OnInit() {}
    virtual void OnStart() {}
    virtual void OnUpdate() {}
    /// Takes this area of the parent's space.
    virtual void Place(const vec4& area) = 0;
    bool IsAnchored(Edge edge) const;
    /// The widgets on its node and below fill themselves anew.
    void AlphaChanged();
    void Dead() override;

    bool mStarted = false;
    bool mIsUpdateRect = true;
    /// A kind raises this for as long as its OnUpdate has something to do: the pass may leave the others out.
    bool mIsUpdateDue = false;

private:
    struct Anchors;

    vec4 AreaInParent() const;
    vec4 AnchoredArea() const;
    void UpdateTargets(bool evenIfUnchanged);
    void FollowAnchors(bool evenIfUnchanged);

    bool mIsAnchorPending = true;
    AnchorUpdate mUpdateAnchors = AnchorUpdate::OnUpdate;
    int mUpdateFrame = -1;
    std::unique_ptr<Anchors> mAnchors; // none for most rects
    int mPlace = -1;                   // in msUIRects
    mutable std::uint64_t mParentEpoch = 0;
    mutable UIRect* mParent = nullptr;

    /// Those that leave make a gap, which the next pass closes.
    static inline std::vector<UIRect*> msUIRects;
    static inline bool msHasGaps = false;
    /// Counts what can change a rect's parent rect.
    static inline std::uint64_t msEpoch = 1;
};

} // namespace engine
