/*
 * Keeps the enabled panels in drawing order, works out what a panel clips, and holds the widgets
 * that belong to it. Setters mostly store a value and raise mHasChangedWidgets, mNeedsSort or
 * mRebuild for the next pass instead of drawing at once. A widget stores its index in mMembers,
 * and AddWidget, RemoveWidget and CloseGaps keep the two in step. Clipping regions are in the
 * panel's own space as centre and size, while areas are low and high corners.
 */
#include "engine/widgets/uipanel.h"

#include "engine/core/fields.h"
#include "engine/core/siblingorder.h"
#include "engine/widgets/drawing/uidrawcall.h"
#include "engine/widgets/tween/springposition.h"
#include "engine/widgets/uiroot.h"
#include "engine/widgets/uiwidget.h"
#include "engine/widgets/wivelmath.h"
#include "engine/widgets/wiveltools.h"
#include "script/hook.h"

namespace engine
{

namespace
{

const auto registeredPanel = Register<UIPanel>("UIPanel").Base<UIRect>();
const auto clippings = Enumeration::Enter<UIPanel::Clipping>({{"None", 0}, {"SoftClip", 3}});
const auto queueModes = Enumeration::Enter<UIPanel::RenderQueue>({{"Automatic", 0}, {"StartAt", 1}, {"Explicit", 2}});

constexpr float CONSTRAIN_STRENGTH = 13;

// Counts up with every enabling and is never set back, so a later panel has the higher number and
// no two are equal.
std::uint64_t enabledPanels = 0;

// Created installs this as SiblingOrder::changed. It marks the panel above the given parent for
// sorting.
void SortPanelAbove(const Node& parent)
{
    if (UIPanel* panel = parent.GetAbove<UIPanel>(true))
        panel->SortWidgets();
}

} // namespace

UIPanel::UIPanel() = default;
UIPanel::~UIPanel() = default;

void UIPanel::depth(int value)
{
    HOOK_VOID(this, value);
    // The list is searched by rank, so a panel whose rank changes has to be taken out and entered
    // anew. One that is not in the list just keeps the value until Enabled enters it.
    if (std::exchange(mDepth, value) != value && std::erase(list, this))
        EnterList();
}

void UIPanel::StayWith(const UIPanel* other)
{
    // Copies the other panel's depth and number instead of pointing to it. The other may die
    // without harm, but a later change of its depth is not followed until the next call.
    const auto place = other ? std::optional(std::pair(other->mDepth, other->mEnableNumber)) : std::nullopt;
    if (std::exchange(mHighestPlace, place) != place && std::erase(list, this))
        EnterList();
}

// Ranks by the lower of the panel's own place and its limit, then by its own place. A panel at
// depth 5, number 9, limited to depth 2, number 4, comes right after the panel with that place and
// before one at depth 2, number 6. A limit above its own place has no effect.
void UIPanel::EnterList()
{
    const auto rank = [](const UIPanel* panel)
    {
        const std::pair own(panel->mDepth, panel->mEnableNumber);
        return std::pair(std::min(own, panel->mHighestPlace.value_or(own)), own);
    };
    list.insert(std::ranges::upper_bound(list, rank(this), {}, rank), this);
}

void UIPanel::alpha(float value)
{
    HOOK_VOID(this, value);
    // Compared after Fraction, so a value that ends up as the stored one does not count as a
    // change.
    if (std::exchange(mAlpha, Fraction(value)) != Fraction(value))
        AlphaChanged();
}

// Clipping

void UIPanel::clipping(Clipping value)
{
    HOOK_VOID(this, value);
    mHasChangedWidgets |= std::exchange(mClipping, value) != value;
}

void UIPanel::baseClipRegion(const vec4& region)
{
    HOOK_VOID(this, region);
    mHasChangedWidgets |= std::exchange(mClipRange, region) != region;
}

void UIPanel::clipOffset(const vec2& offset)
{
    HOOK_VOID(this, offset);
    if (Near(offset, mClipOffset))
        return;
    mClipOffset = offset;
    mHasChangedWidgets = true;
    // Switching the callback off holds for a single change, since reading the flag here also sets
    // it back to true.
    if (std::exchange(callOnMoveWhenClipRegionChangeThisTime, true))
    {
        // The callback may let go of the panel, and the line after it still writes to a member.
        const Ref<UIPanel> keep = this;
        onClipMove(this);
        callOnMoveWhenClipRegionChangeThisTime = true;
    }
}

void UIPanel::clipSoftness(const vec2& softness)
{
    HOOK_VOID(this, softness);
    mClipSoftness = softness;
}

// The offset moves the centre and leaves the size: (0, 0, 300, 200) with an offset of (0, -50)
// gives (0, -50, 300, 200). Without clipping the region is centred on 0, and a 1920 by 1080 screen
// at an adjustment of 0.5 gives 960 by 540.
vec4 UIPanel::finalClipRegion() const
{
    if (HasClipping())
        return mClipRange + vec4(mClipOffset, 0, 0);
    const UIRoot* top = root();
    return {vec2(0), WivelTools::screenSize() * (top ? top->pixelSizeAdjustment() : 1)};
}

vec4 UIPanel::LocalArea() const
{
    const vec4 region = finalClipRegion();
    return AreaAround({region.x, region.y}, {region.z, region.w});
}

Corners UIPanel::worldCorners() const
{
    HOOK_OVER(UIRect::worldCorners(), this);
    return Transformed(Space().LocalToWorld(), localCorners());
}

const Transform& UIPanel::Space() const
{
    const UIRoot* const top = HasClipping() ? nullptr : root();
    return top ? top->GetTransform() : GetTransform();
}

void UIPanel::Place(const vec4& area)
{
    if (!HasClipping())
        return;
    // A scroll view moves the node one way and the offset the other, so their sum is where the region's origin stays.
    const vec2 origin = vec2(GetTransform().Place()) + mClipOffset;
    // The offset is taken off because finalClipRegion adds it again. For an area from (-100, -50)
    // to (300, 150), a node at (10, 0) and an offset of (0, 20), the base centre is (90, 30) and
    // the size 400 by 200.
    const vec2 centre = (LowOf(area) + HighOf(area)) * 0.5f - origin;
    const vec4 region(centre, glm::max(glm::roundEven(HighOf(area) - LowOf(area)), vec2(2)));
    // Tiny differences are dropped, as a new region marks the widgets as changed.
    if (glm::distance(region, mClipRange) > 0.01f)
        baseClipRegion(region);
}

UIPanel* UIPanel::ParentPanel() const
{
    for (UIRect* above = parent(); above; above = above->parent())
        if (auto* panel = dynamic_cast<UIPanel*>(above))
            return panel;
    return nullptr;
}

bool UIPanel::IsVisible(const vec3& worldPoint) const
{
    HOOK(this, worldPoint);
    // The point is taken into the space of each clipping panel in turn, since their nodes may be
    // moved or scaled differently.
    for (const UIPanel* panel = this; panel; panel = panel->ParentPanel())
        if (panel->HasClipping() && !Contains(panel->LocalArea(), panel->GetTransform().ToLocal(worldPoint)))
            return false;
    return true;
}

ClipStack UIPanel::Clips() const
{
    ClipStack stack;
    // Goes from this panel outwards. Panels without clipping take up no entry, and once the stack
    // is full those further out are left out.
    for (const UIPanel* panel = this; panel && stack.count < ClipStack::MOST; panel = panel->ParentPanel())
    {
        if (!panel->HasClipping())
            continue;
        const vec4 region = panel->finalClipRegion();
        // The lower limit keeps the divisions below from dividing by zero for an empty region.
        const vec2 half = glm::max(vec2(region.z, region.w) * 0.5f, vec2(0.001f));
        ClipStack::Clip& clip = stack.clips[stack.count++];
        // Maps the region to -1 to 1 on both axes. With centre x 50 and width 300, half is 150, so
        // x 200 becomes 1 and x -100 becomes -1.
        clip.toRegion = Matrix(vec3(-vec2(region) / half, 0), IDENTITY, vec3(1.0f / half, 1));
        // Points come in this panel's space, so for an outer panel they first go through the world
        // into that panel's space.
        if (panel != this)
            clip.toRegion *= panel->GetTransform().WorldToLocal() * GetTransform().LocalToWorld();
        // The mapped distance from the edge times this reaches 1 at the inner end of the soft
        // border: with half 150 and softness 4 it is 37.5, and 4 / 150 * 37.5 is 1.
        clip.sharpness = half / glm::max(panel->mClipSoftness, vec2(0.01f));
    }
    return stack;
}

// Keeping content inside

vec4 UIPanel::ContentArea() const
{
    const vec2 margin = HasClipping() && softBorderPadding ? mClipSoftness : vec2(0);
    return LocalArea() + vec4(margin, -margin);
}

vec3 UIPanel::CalculateConstrainOffset(const vec2& min, const vec2& max) const
{
    HOOK(this, min, max);
    const vec4 area = ContentArea();
    return vec3(WivelMath::ConstrainRect(min, max, LowOf(area), HighOf(area)), 0);
}

bool UIPanel::ConstrainTargetToBounds(Transform* target, bool immediate)
{
    HOOK(this, target, immediate);
    if (!target || !GetNode())
        return false;
    const Box bounds = WivelMath::CalculateRelativeWidgetBounds(&GetTransform(), target);
    const vec3 offset = CalculateConstrainOffset(bounds.Minimum(), bounds.Maximum());
    // Written as a negation so that an offset that is not a number also counts as nothing to move.
    if (!(glm::length(offset) > 0.01f))
        return false;
    // The offset is in the panel's space and LocalPosition in that of the target's parent, so it
    // passes through the world as a direction.
    const vec3 inWorld = GetTransform().DirectionToWorld(offset);
    const vec3 goal =
        target->LocalPosition() + (target->Parent() ? target->Parent()->DirectionToLocal(inWorld) : inWorld);
    if (immediate)
    {
        target->LocalPosition(goal);
        // A spring still running from before would pull the target away from the place just set.
        SpringPosition::Stop(*target->GetNode());
    }
    else if (SpringPosition* spring = SpringPosition::Begin(*target->GetNode(), goal, CONSTRAIN_STRENGTH))
    {
        spring->ignoreTimeScale = true;
        spring->worldSpace = false;
    }
    return true;
}

// Its widgets

std::vector<UIWidget*> UIPanel::widgets() const
{
    // Returns a copy without the gaps, so a caller's loop survives widgets that leave the panel
    // meanwhile.
    std::vector<UIWidget*> all;
    for (const Member& member : mMembers)
        if (member.widget)
            all.push_back(member.widget);
    return all;
}

void UIPanel::AddWidget(UIWidget& widget)
{
    // Gaps are closed just when the vector would have to grow, and not during a pass, because
    // closing them shifts the members' indexes.
    if (!msIsInPass && mMembers.size() == mMembers.capacity()) // a panel that is switched off closes no gaps
        CloseGaps();
    widget.mPanel = this;
    widget.mPlaceInPanel = static_cast<int>(mMembers.size());
    mMembers.push_back({&widget, &widget.GetTransform()});
    widget.GetTransform().RaiseOnMove(mMoveFlag);
    mNeedsSort = true;
}

void UIPanel::RemoveWidget(UIWidget& widget)
{
    // Leaves an empty entry instead of erasing it, so the indexes stored in the other widgets stay
    // right.
    mMembers[widget.mPlaceInPanel] = {};
    widget.mPanel = nullptr;
    mRebuild |= widget.mDrawCall.Identity() != nullptr;
    if (widget.mDrawCall && widget.mDrawCall->widgetCount() == 1)
        widget.mDrawCall->mKey = {}; // the widget may be back in this frame, with other values in its material
    if (std::exchange(widget.mIsPausedByPanel, false)) // a pause ends with its panel
        widget.SetUpdateRect(true);
}

void UIPanel::CloseGaps()
{
    std::erase_if(mMembers, [](const Member& member) { return !member.widget; });
    for (std::size_t i = 0; i < mMembers.size(); ++i)
        mMembers[i].widget->mPlaceInPanel = static_cast<int>(i);
}

void UIPanel::SetUpdatePanel(bool isUpdate)
{
    HOOK_VOID(this, isUpdate);
    mIsUpdatePanel = isUpdate;
    SetUpdateRect(isUpdate);
    for (UIWidget* widget : widgets())
    {
        widget->SetUpdateRect(isUpdate);
        // Remembers that the panel caused the pause, so RemoveWidget can end it for a widget that
        // leaves.
        widget->mIsPausedByPanel = !isUpdate;
    }
    if (isUpdate)
        Refresh();
    else
        DropDrawCalls(0);
}

bool UIPanel::IsUpdatePanel() const
{
    HOOK(this);
    return mIsUpdatePanel;
}

void UIPanel::MarkRenderByMainCamera(bool isRenderByMainCamera)
{
    HOOK_VOID(this, isRenderByMainCamera);
    mIsRenderByMainCamera = isRenderByMainCamera;
}

void UIPanel::RebuildAllDrawCalls()
{
    HOOK_VOID(this);
    mRebuild = true;
    for (const Ref<UIDrawCall>& call : std::vector(mDrawCalls))
        if (call)
            call->ApplyMaterial();
}

void UIPanel::Refresh()
{
    HOOK_VOID(this);
    mNeedsSort = mRebuild = true;
    for (UIWidget* widget : widgets())
        widget->SetChanged();
    // Makes the stored frame match no real one, so the pass can run again in this frame. During a
    // pass it is left alone.
    if (!msIsInPass)
        msUpdateFrame = -1;
}

// Life

/// Takes over the widgets below it from the panel above, when it is added to a living tree.
void UIPanel::Created()
{
    SiblingOrder::changed = &SortPanelAbove;
    for (UIWidget* widget : GetNode()->GetAllBelow<UIWidget>())
        if (widget->IsActiveAndEnabled())
            widget->FindPanel();
}

void UIPanel::Enabled()
{
    HOOK_OVER_VOID(UIRect::Enabled(), this);
    // A fresh number puts the panel last among those of equal depth.
    mEnableNumber = ++enabledPanels;
    mHighestPlace.reset();
    std::erase(list, this);
    EnterList();
    // A list that is filled as it comes on has rows whose panels were there before its own.
    std::vector<UIPanel*> inner;
    std::ranges::copy_if(list, std::back_inserter(inner),
                         [this](const UIPanel* panel)
                         { return panel != this && panel->mDepth == mDepth && panel->GetNode()->IsBelow(GetNode()); });
    // Inner panels of the same depth that came on earlier would be drawn before this one. New
    // numbers, given in list order, put them behind it and keep their order: with 3 and 4 inside
    // and 7 for this panel, they become 8 and 9.
    for (UIPanel* panel : inner)
    {
        panel->mEnableNumber = ++enabledPanels;
        std::erase(list, panel);
        panel->EnterList();
    }
    mRebuild = true;
    UIRect::Enabled();
}

void UIPanel::Disabled()
{
    HOOK_OVER_VOID(UIRect::Disabled(), this);
    std::erase(list, this);
    DropDrawCalls(0);
    UIRect::Disabled();
}

void UIPanel::Dead()
{
    std::erase(list, this);
    DropDrawCalls(0);
    for (UIWidget* widget : widgets())
        widget->FindPanel();
    onClipMove = nullptr;
    UIRect::Dead();
}

void UIPanel::Describe(Fields& f)
{
    UIRect::Describe(f);
    f("depth", mDepth);
    const float before = mAlpha;
    f("alpha", mAlpha);
    if (mAlpha != before) // by a clip, which may also unroll it
        AlphaChanged();
    // Reading writes the members directly and so passes by the setters that would raise this mark.
    mHasChangedWidgets |= f.IsReading();
    f("clipping", mClipping);
    f("baseClipRegion", mClipRange);
    f("clipOffset", mClipOffset);
    f("clipSoftness", mClipSoftness);
    f("softBorderPadding", softBorderPadding);
    f("renderQueue", renderQueue);
    f("startingRenderQueue", startingRenderQueue);
    f("widgetsAreStatic", widgetsAreStatic);
}

} // namespace engine
