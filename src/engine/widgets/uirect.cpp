/*
 * Places rectangles by their anchors, finds the rectangle above each one and steps the enabled
 * ones. UpdateUIRects visits those with anchors or a due OnUpdate; _Update leads to FollowAnchors,
 * which brings the targets up to date first, compares a fresh Sight with the last one and, if it
 * differs or the placement is forced or pending, hands AnchoredArea to the derived class's Place.
 * The static msEpoch rises when a rect is made, enabled, moved to another parent or destroyed, and
 * so voids the cached parents and target rects. Numbers from msPasses keep a shared target from
 * being followed twice in one pass.
 */
#include "engine/widgets/uirect.h"

#include "engine/core/fields.h"
#include "engine/core/finite.h"
#include "engine/core/time.h"
#include "engine/widgets/uipanel.h"
#include "engine/widgets/uiroot.h"
#include "engine/widgets/uiwidget.h"
#include "engine/widgets/wivelmath.h"
#include "script/hook.h"
#include "script/hotfix.h"

namespace engine
{

namespace
{

const auto registeredRect =
    Register<UIRect>("UIRect").Base<Component>().Operation("UpdateAnchors", &UIRect::UpdateAnchors);
const auto anchorUpdates = Enumeration::Enter<UIRect::AnchorUpdate>({{"OnEnable", 0}, {"OnUpdate", 1}});

constexpr std::array EDGES{UIRect::LEFT, UIRect::BOTTOM, UIRect::RIGHT, UIRect::TOP};

/// Removes the error of the poses between two rectangles, which makes 99.99998 of 100.
float WithoutNoise(float value)
{
    // Rounds to the nearest 1/64: 99.99998 * 64 is about 6399.999, which becomes 6400 and gives
    // 100 again. Halves and quarters survive unchanged.
    return std::nearbyint(value * 64) / 64;
}

inline void StepRect(UIRect& rect, void (UIRect::*step)() = &UIRect::_Update)
{
    try
    {
        (rect.*step)();
    }
    catch (...)
    {
        ReportException();
    }
}

void MarkWidgetsAsChanged(const Node& node)
{
    // Inactive branches can be left out, because UIWidget::Enabled marks a widget through
    // FindPanel when it comes back.
    if (!node.IsActive())
        return;
    for (const Ref<Component>& component : node.Components())
        if (auto* widget = dynamic_cast<UIWidget*>(component.Get()))
            widget->SetChanged();
    for (const Ref<Node>& child : node.Children())
        MarkWidgetsAsChanged(*child);
}

} // namespace

struct UIRect::Anchors
{
    /// Everything on which a placement depends, of the four targets and of the rectangle itself.
    struct Sight
    {
        // Slots 0 to 3 belong to the targets in the order of Edge, slot 4 to the rectangle itself.
        std::array<std::uint32_t, 5> versions{};
        std::array<vec4, 5> areas{};
        bool operator==(const Sight&) const = default;
    };

    std::array<AnchorPoint, 4> points{{{nullptr, 0}, {nullptr, 0}, {nullptr, 1}, {nullptr, 1}}};
    std::array<UIRect*, 4> rects{};
    // msEpoch starts at 1 and only rises, so 0 is stale at any time. Whoever replaces a target
    // sets 0 to have the rects looked up again.
    std::uint64_t epoch = 0;
    Sight seen;
    std::uint64_t pass = 0;   // the last one in which they were followed
    bool isFollowing = false; // two rects may be anchored to each other

    void FindRects()
    {
        if (std::exchange(epoch, msEpoch) != msEpoch)
            for (const Edge edge : EDGES)
                rects[edge] = points[edge].target ? points[edge].target->Get<UIRect>() : nullptr;
    }

    Sight Look(const UIRect& own)
    {
        FindRects();
        Sight sight;
        for (const Edge edge : EDGES)
            if (const Node* target = points[edge].target)
            {
                sight.versions[edge] = target->GetTransform().Version();
                // Neighbouring edges with the same target rect need its area only once. With one
                // target for all four edges just the LEFT slot is filled, and a change shows
                // there. The test for LEFT also keeps the index from falling to -1.
                if (rects[edge] && (edge == LEFT || rects[edge] != rects[edge - 1]))
                    sight.areas[edge] = rects[edge]->LocalArea();
            }
        sight.versions[4] = own.GetTransform().Version();
        sight.areas[4] = own.LocalArea();
        return sight;
    }
};

void UIRect::AnchorPoint::Describe(Fields& f)
{
    f("target", target);
    f("relative", relative);
    f("absolute", absolute);
}

UIRect::UIRect()
{
    ++msEpoch;
}

UIRect::~UIRect()
{
    ++msEpoch;
}

float UIRect::finalAlpha() const
{
    float product = alpha();
    for (const UIRect* above = parent(); above; above = above->parent())
        product *= above->alpha();
    return product;
}

UIRect* UIRect::parent() const
{
    if (mParentEpoch == msEpoch && IsActiveAndEnabled()) // only a living rect hears that it was moved
        return mParent;
    mParentEpoch = msEpoch;
    const Node* node = GetNode();
    // A panel skips its own node, where it would find itself. A widget asks its own node for a
    // panel first. Further up, a widget wins over a panel on the same node, as that widget has the
    // panel for its parent and no alpha is left out of the chain.
    mParent = node && !dynamic_cast<const UIPanel*>(this) ? node->Get<UIPanel>() : nullptr;
    while (!mParent && node && (node = node->Parent()))
    {
        mParent = node->Get<UIWidget>();
        if (!mParent)
            mParent = node->Get<UIPanel>();
    }
    return mParent;
}

UIRoot* UIRect::root() const
{
    return GetNode() ? GetNode()->GetAbove<UIRoot>(true) : nullptr;
}

void UIRect::AlphaChanged()
{
    if (const Node* node = GetNode())
        MarkWidgetsAsChanged(*node);
}

// Size and place

Corners UIRect::worldCorners() const
{
    HOOK(this);
    return Transformed(Space().LocalToWorld(), localCorners());
}

vec3 UIRect::worldCenter() const
{
    HOOK(this);
    const Corners corners = worldCorners();
    return (corners[0] + corners[2]) * 0.5f;
}

vec2 UIRect::localSize() const
{
    HOOK(this);
    const vec4 area = LocalArea();
    return HighOf(area) - LowOf(area);
}

vec4 UIRect::AreaInParent() const
{
    // Only the node's place is added, without its rotation or scale. The area (-50, -20, 50, 20)
    // at (100, 10) becomes (50, -10, 150, 30).
    const vec2 position = GetTransform().Place();
    return LocalArea() + vec4(position, position);
}

void UIRect::SetRect(float x, float y, float width, float height)
{
    HOOK_VOID(this, x, y, width, height);
    Place({x, y, x + width, y + height});
    if (!isAnchored())
        return;
    // Place has moved the rect, while AnchoredArea tells where the anchors would still put it. If
    // the left edge now lies at 25 and its anchor says 10, its distance grows by 15. Edges without
    // a target have the same value in both and get 0.
    const vec4 offset = AreaInParent() - AnchoredArea();
    for (const Edge edge : EDGES)
        mAnchors->points[edge].absolute = Rounded(static_cast<float>(mAnchors->points[edge].absolute) + offset[edge]);
}

void UIRect::MoveRect(float x, float y)
{
    HOOK_VOID(this, x, y);
    // Rounded before use, so that the node and the anchors' distances move by the same whole step.
    const vec2 step(Rounded(x), Rounded(y));
    GetTransform().LocalPosition(GetTransform().LocalPosition() + vec3(step, 0));
    for (const Edge edge : EDGES)
        if (IsAnchored(edge))
        {
            int& absolute = mAnchors->points[edge].absolute;
            // The remainder picks the axis: LEFT and RIGHT are even and take x, BOTTOM and TOP are
            // odd and take y.
            absolute = Rounded(static_cast<float>(absolute) + step[edge % 2]);
        }
}

// Anchors

UIRect::AnchorPoint UIRect::Anchor(Edge edge) const
{
    return mAnchors ? mAnchors->points.at(edge) : Anchors().points.at(edge);
}

void UIRect::SetAnchor(Edge edge, AnchorPoint anchor)
{
    HOOK_VOID(this, edge, anchor);
    if (!mAnchors)
        mAnchors = std::make_unique<Anchors>();
    mAnchors->points.at(edge) = std::move(anchor);
    mAnchors->epoch = 0;
    // Lets the next step follow the anchors even in the mode OnEnable, in which _Update otherwise
    // leaves them alone.
    mIsAnchorPending = true;
}

void UIRect::SetAnchor(Node* target, int left, int bottom, int right, int top)
{
    HOOK_VOID(this, target, left, bottom, right, top);
    SetAnchor(LEFT, {target, 0, left});
    SetAnchor(BOTTOM, {target, 0, bottom});
    SetAnchor(RIGHT, {target, 1, right});
    SetAnchor(TOP, {target, 1, top});
}

bool UIRect::IsAnchored(Edge edge) const
{
    return mAnchors && mAnchors->points[edge].target;
}

bool UIRect::isAnchored() const
{
    return std::ranges::any_of(EDGES, [this](Edge edge) { return IsAnchored(edge); });
}

void UIRect::updateAnchors(AnchorUpdate mode)
{
    HOOK_VOID(this, mode);
    mUpdateAnchors = mode;
}

void UIRect::UpdateAnchors()
{
    HOOK_VOID(this);
    FollowAnchors(true);
}

void UIRect::CatchUp()
{
    // The rects above go first, because an anchor to one of them needs its final area.
    if (UIRect* above = parent())
        above->CatchUp();
    if (mIsAnchorPending)
        FollowAnchors(true);
}

vec4 UIRect::AnchoredArea() const
{
    // Callers must have checked that mAnchors exists, as isAnchored does.
    mAnchors->FindRects();
    const Transform* const above = GetTransform().Parent();
    // Edges without a target keep their present place, since the loop overwrites only the others.
    vec4 area = AreaInParent();
    for (const Edge edge : EDGES)
    {
        const AnchorPoint& point = mAnchors->points[edge];
        if (!point.target)
            continue;
        const UIRect* const rect = mAnchors->rects[edge];
        const Transform& space = rect ? rect->Space() : point.target->GetTransform();
        // For a node without a parent, the parent's space is the world.
        const mat4 toParent = above ? WivelMath::MatrixTo(space, *above) : space.LocalToWorld();
        const vec4 target = AreaOf(Transformed(toParent, rect ? rect->localCorners() : Corners{}));
        // The edge's axis has its low side at edge % 2 and its high side two further on. On a
        // target from 0 to 200, a relative of 0.5 and an absolute of -10 give 90.
        area[edge] = WithoutNoise(glm::mix(target[edge % 2], target[edge % 2 + 2], point.relative)) +
                     static_cast<float>(point.absolute);
    }
    return area;
}

void UIRect::UpdateTargets(bool evenIfUnchanged, std::uint64_t pass)
{
    // As long as this is up, a target that is anchored back to this rect returns at once from
    // FollowAnchors. Without it, a ring of anchors would recurse without end.
    mAnchors->isFollowing = true;
    for (const Edge edge : EDGES)
    {
        // Repeated for each edge, since the step of the previous target may have changed the
        // hierarchy and raised msEpoch.
        mAnchors->FindRects();
        UIRect* target = mAnchors->rects[edge];
        if (!target || !target->mAnchors || (edge > LEFT && target == mAnchors->rects[edge - 1]))
            continue;
        // UIRect::_Update does nothing before the start, so a target that hasn't started is
        // followed directly. A started one gets its ordinary step ahead of its turn, and
        // mUpdateFrame then stops the second one in this frame.
        if (evenIfUnchanged || !target->mStarted)
            target->FollowAnchors(true, pass);
        else
            StepRect(*target);
    }
    mAnchors->isFollowing = false;
}

void UIRect::FollowAnchors(bool evenIfUnchanged, std::uint64_t pass)
{
    // The default argument draws a new pass number, and the targets are given the same one. A rect
    // that already has this number or a later one has been followed and returns.
    if (!isAnchored() || !GetNode() || mAnchors->isFollowing || mAnchors->pass >= pass)
        return;
    mAnchors->pass = pass;
    UpdateTargets(evenIfUnchanged, pass);
    // The node is tested again, because the targets' steps may have destroyed this rect. The sight
    // is taken after those steps, so it includes their new places.
    if (!GetNode() || (!evenIfUnchanged && !mIsAnchorPending && mAnchors->Look(*this) == mAnchors->seen))
        return;
    // An area with an infinite or undefined edge is not applied, and the rect stays where it is.
    if (const vec4 area = AnchoredArea(); IsFinite(area))
        Place(area);
    // Looks again after placing, since Place may change the rect's own version and area. Keeping
    // the sight from before would make the next frame see a change that is its own doing.
    if (GetNode())
        mAnchors->seen = mAnchors->Look(*this);
}

// The frame

void UIRect::SetUpdateRect(bool isUpdate)
{
    HOOK_VOID(this, isUpdate);
    mIsUpdateRect = isUpdate;
}

bool UIRect::IsUpdateRect() const
{
    HOOK(this);
    return mIsUpdateRect;
}

void UIRect::UpdateUIRects()
{
    HOOK_VOID();
    msHasLatecomers = false;
    if (std::exchange(msHasGaps, false))
    {
        std::erase(msUIRects, nullptr);
        // Disabled finds its slot through mPlace, so the numbers must match again after the gaps
        // are closed.
        for (std::size_t i = 0; i < msUIRects.size(); ++i)
            msUIRects[i]->mPlace = static_cast<int>(i);
    }
    // Most rects have nothing to do, and are left out unless a script wants to hear of their steps.
    const bool stepsAll = script::HotFix::IsSetOn("UIRect._Update(") || script::HotFix::IsSetOn(".OnUpdate(");
    // A rect that is destroyed in its step stays in memory until the frame ends.
    for (std::size_t i = 0; i < msUIRects.size(); ++i)
        if (UIRect* rect = msUIRects[i]; rect && (stepsAll || rect->mAnchors || rect->mIsUpdateDue))
            StepRect(*rect);
}

void UIRect::UpdateLatecomers()
{
    if (!std::exchange(msHasLatecomers, false))
        return;
    // A rect that has never started gets First, which also follows the anchors; _Update would
    // return at once.
    for (std::size_t i = 0; i < msUIRects.size(); ++i)
        if (UIRect* rect = msUIRects[i]; rect && rect->mAnchors && rect->mIsAnchorPending)
            StepRect(*rect, rect->mStarted ? &UIRect::_Update : &UIRect::First);
}

void UIRect::_Update()
{
    HOOK_VOID(this);
    if (!mStarted || !mIsUpdateRect)
        return;
    if (mAnchors)
    {
        if (std::exchange(mUpdateFrame, Time::FrameNumber()) == Time::FrameNumber()) // as another one's target
            return;
        if (mUpdateAnchors == AnchorUpdate::OnUpdate || mIsAnchorPending)
            FollowAnchors(false);
        // Lowered only after FollowAnchors, which reads it to know that it must place the rect
        // even if nothing it sees has changed.
        mIsAnchorPending = false;
    }
    OnUpdate();
}

// Life

void UIRect::Enabled()
{
    HOOK_VOID(this);
    ++msEpoch;
    if (mPlace < 0)
    {
        mPlace = static_cast<int>(msUIRects.size());
        msUIRects.push_back(this);
    }
    msHasLatecomers |= mAnchors != nullptr;
    if (!mIsUpdateRect)
        return;
    // Allows another step in this frame to a rect that had one before it was switched off and on.
    mUpdateFrame = -1;
    mIsAnchorPending = true;
    if (mStarted)
        OnInit();
}

void UIRect::First()
{
    HOOK_VOID(this);
    if (std::exchange(mStarted, true)) // a panel starts a widget that came late in the frame
        return;
    OnInit();
    // The anchors are followed between OnInit and OnStart, so that OnStart finds the rect in its
    // place.
    if (mIsUpdateRect)
        FollowAnchors(true);
    OnStart();
}

void UIRect::Disabled()
{
    HOOK_VOID(this);
    if (mPlace < 0)
        return;
    // The slot is emptied and not erased, because UpdateUIRects may be walking the list, and
    // erasing would shift the rects behind it past the index.
    msUIRects[std::exchange(mPlace, -1)] = nullptr;
    msHasGaps = true;
}

void UIRect::ParentChanged()
{
    HOOK_VOID(this);
    ++msEpoch;
    mIsAnchorPending = true;
}

void UIRect::Dead()
{
    ++msEpoch;
    UIRect::Disabled(); // a script may have stood in for the disable step
    // Those below lose this rect's share of their alpha and must be filled again. If the node
    // itself is being destroyed, this is left out.
    if (GetNode() && !GetNode()->IsDestroyed())
        AlphaChanged();
    Component::Dead();
}

void UIRect::Describe(Fields& f)
{
    static constexpr const char* NAMES[] = {"leftAnchor", "bottomAnchor", "rightAnchor", "topAnchor"};
    for (const Edge edge : EDGES)
    {
        AnchorPoint anchor = Anchor(edge);
        f(NAMES[edge], anchor);
        // Anchor returns defaults for a rect without anchors, so they can be written too. On
        // reading, mAnchors is made only once a target turns up, which keeps it null for rects
        // that have none.
        if (!f.IsReading() || (!mAnchors && !anchor.target))
            continue;
        if (!mAnchors)
            mAnchors = std::make_unique<Anchors>();
        mAnchors->points[edge] = std::move(anchor);
        mAnchors->epoch = 0;
    }
    f("updateAnchors", mUpdateAnchors);
}

} // namespace engine
