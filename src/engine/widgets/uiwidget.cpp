/*
 * Keeps a widget's size, pivot, look and panel membership, and turns them into geometry. A change
 * goes through SetChanged, which also raises the panel's mHasChangedWidgets so that its pass
 * visits the widget. There UpdateGeometry starts the widget if necessary, refills it, brings the
 * vertices into the panel's space and answers whether a mesh, the batches or nothing must be
 * redone. Overridable steps and hooks may take the widget out of its panel on the way, so mPanel
 * is tested again after them. FindPanel and LeavePanel follow enabling, disabling and new parents.
 */
#include "engine/widgets/uiwidget.h"

#include "engine/core/fields.h"
#include "engine/widgets/drawing/uidrawcall.h"
#include "engine/widgets/uipanel.h"
#include "engine/widgets/wivelmath.h"
#include "engine/widgets/wiveltools.h"
#include "script/hook.h"

namespace engine
{

namespace
{

const auto registeredWidget = Register<UIWidget>("UIWidget").Base<UIRect>();
const auto pivots = Enumeration::Enter<UIWidget::Pivot>({{"TopLeft", 0},
                                                         {"Top", 1},
                                                         {"TopRight", 2},
                                                         {"Left", 3},
                                                         {"Center", 4},
                                                         {"Right", 5},
                                                         {"BottomLeft", 6},
                                                         {"Bottom", 7},
                                                         {"BottomRight", 8}});
const auto aspectSources =
    Enumeration::Enter<UIWidget::AspectRatioSource>({{"Free", 0}, {"BasedOnWidth", 1}, {"BasedOnHeight", 2}});

constexpr float FAINTEST_ALPHA = 0.002f;
constexpr int LARGEST_SIDE = 1'000'000'000;

} // namespace

UIWidget::UIWidget() = default;
UIWidget::~UIWidget() = default;

// Size

void UIWidget::SettleSize() const
{
    // Lowered before FitSize, so that a size read in there doesn't find it stale again.
    mIsSizeStale = false;
    const_cast<UIWidget*>(this)->FitSize();
}

void UIWidget::width(int value)
{
    HOOK_VOID(this, value);
    // With BasedOnHeight the call has no effect, as the width follows from the height. With
    // BasedOnWidth the 0 tells SetDimensions to work out the height.
    if (mKeepAspectRatio == AspectRatioSource::BasedOnWidth)
        SetDimensions(value, 0);
    else if (mKeepAspectRatio == AspectRatioSource::Free)
        Resize(value, mHeight);
}

void UIWidget::height(int value)
{
    HOOK_VOID(this, value);
    if (mKeepAspectRatio == AspectRatioSource::BasedOnHeight)
        SetDimensions(0, value);
    else if (mKeepAspectRatio == AspectRatioSource::Free)
        Resize(mWidth, value);
}

void UIWidget::SetDimensions(int width, int height)
{
    HOOK_VOID(this, width, height);
    if (mKeepAspectRatio != AspectRatioSource::Free)
    {
        // A side of 0 counts as not given. With the ratio 2 and BasedOnWidth, (200, 50) becomes
        // 200 by 100 and (0, 50) becomes 100 by 50. With BasedOnHeight, (200, 50) becomes 100 by
        // 50, and the width counts only if the height is 0.
        const bool isWidthGiven =
            mKeepAspectRatio == AspectRatioSource::BasedOnWidth ? width != 0 || height == 0 : height == 0 && width != 0;
        if (isWidthGiven)
            height = Rounded(static_cast<float>(width) / mAspectRatio);
        else
            width = Rounded(static_cast<float>(height) * mAspectRatio);
    }
    Resize(width, height);
}

void UIWidget::Resize(int width, int height)
{
    // The minimum is applied first and the cap last, so LARGEST_SIDE holds even against a larger
    // minimum.
    width = std::min(std::max(width, minWidth()), LARGEST_SIDE);
    height = std::min(std::max(height, minHeight()), LARGEST_SIDE);
    if (width == mWidth && height == mHeight)
        return;
    mWidth = width;
    mHeight = height;
    OnResized();
}

void UIWidget::OnResized()
{
    MarkAsChanged();
    if (autoResizeBoxCollider)
        ResizeCollider();
}

void UIWidget::keepAspectRatio(AspectRatioSource source)
{
    HOOK_VOID(this, source);
    // The ratio is taken from the present size only on leaving Free. A switch between the two
    // bases keeps the old one.
    if (mKeepAspectRatio == AspectRatioSource::Free)
        mAspectRatio = static_cast<float>(width()) / static_cast<float>(height());
    mKeepAspectRatio = source;
}

void UIWidget::pivot(Pivot value)
{
    HOOK_VOID(this, value);
    if (value == mPivot)
        return;
    // The node moves by the way from the old pivot to the new one, so the rectangle stays where it
    // is. For 100 by 40 units, offsets going from (0.5, 0.5) to (0, 1) give (-50, 20), which is
    // then scaled and turned into the parent's space.
    const vec2 shift = (WivelMath::GetPivotOffset(value) - pivotOffset()) * vec2(Size());
    mPivot = value;
    if (GetNode())
    {
        Transform& own = GetTransform();
        own.Place(own.Place() + OrIdentity(own.LocalRotation()) * (own.LocalScale() * vec3(shift, 0)));
    }
    // The size is the same, but vertices and collider are relative to the pivot and have to
    // follow.
    OnResized();
}

vec2 UIWidget::pivotOffset() const
{
    return WivelMath::GetPivotOffset(mPivot);
}

vec4 UIWidget::LocalArea() const
{
    // The node's origin is the pivot: 100 by 40 units with the offset (0.5, 0.5) reach from (-50,
    // -20) to (50, 20).
    const vec2 size = Size(), low = vec2(0) - pivotOffset() * size;
    return {low, low + size};
}

void UIWidget::Place(const vec4& area)
{
    // The size comes first, since the correction below needs the one that was really taken.
    SetDimensions(Rounded(area.z - area.x), Rounded(area.w - area.y));
    vec2 position = glm::mix(LowOf(area), HighOf(area), pivotOffset());
    // A label or a kept ratio may choose another size; an edge that is anchored alone must still hold.
    for (const Edge edge : {LEFT, BOTTOM, RIGHT, TOP})
        if (IsAnchored(edge) && !IsAnchored(Edge((edge + 2) % 4)))
            position[edge % 2] = area[edge] - LocalArea()[edge];
    Transform& own = GetTransform();
    if (position != vec2(own.Place()))
        own.Place(vec3(position, own.Place().z));
}

void UIWidget::MakePixelPerfect()
{
    HOOK_VOID(this);
    Transform& own = GetTransform();
    own.LocalPosition(glm::roundEven(own.LocalPosition()));
    own.LocalScale(vec3(1));
}

void UIWidget::ResizeCollider()
{
    HOOK_VOID(this);
    WivelTools::UpdateWidgetCollider(GetNode());
}

// What is drawn

void UIWidget::depth(int value)
{
    HOOK_VOID(this, value);
    // Another depth changes the order but not the geometry, so the panel is asked to sort and the
    // widget isn't marked.
    if (std::exchange(mDepth, value) != value && mPanel)
        mPanel->SortWidgets();
}

vec4 UIWidget::drawingDimensions() const
{
    HOOK(this);
    return CutByDrawRegion(LocalArea(), vec2(0));
}

vec4 UIWidget::CutByDrawRegion(const vec4& area, const vec2& borders) const
{
    // The borders are left out of the cut and added again on the high side. An area from 0 to 100
    // with a border of 10 and the region 0 to 0.5 has a stretch of 90 and ends at 10 + 45 = 55.
    // The full region gives back the whole area.
    const vec2 low = LowOf(area), stretch = HighOf(area) - low - borders;
    const vec4 region = glm::clamp(mDrawRegion, 0.0f, 1.0f);
    return {low + stretch * LowOf(region), low + borders + stretch * HighOf(region)};
}

void UIWidget::drawRegion(const vec4& region)
{
    HOOK_VOID(this, region);
    if (std::exchange(mDrawRegion, region) != region)
        MarkAsChanged();
}

Material* UIWidget::material()
{
    HOOK(this);
    return mMat;
}

void UIWidget::material(Material* value)
{
    HOOK_VOID(this, value);
    if (std::exchange(mMat, value) == value)
        return;
    // A material set from outside is no longer the widget's own, so Describe writes it again.
    mIsMaterialOwn = false;
    MarkAsChanged();
}

Texture* UIWidget::mainTexture()
{
    HOOK(this);
    static const PropertyId MAIN_TEXTURE = "_MainTex";
    const Material* drawn = material();
    return drawn ? drawn->Texture(MAIN_TEXTURE) : nullptr;
}

/// Does nothing here. Only the kinds that show any texture take one.
void UIWidget::mainTexture(Texture* value)
{
    HOOK_VOID(this, value);
}

Shader* UIWidget::shader()
{
    HOOK(this);
    // mShader counts only as long as no material is set; otherwise the material's shader is used.
    if (mShader && !mMat)
        return mShader;
    const Material* drawn = material();
    return drawn ? drawn->Shader() : nullptr;
}

void UIWidget::shader(Shader* value)
{
    HOOK_VOID(this, value);
    if (mMat && value && mMat->Shader() != value) // others may share the material
    {
        mMat = Clone(mMat);
        mMat->Shader(value);
    }
    mShader = value;
    MarkAsChanged();
}

bool UIWidget::IsPremultiplied()
{
    const Shader* used = shader();
    return used && used->Name().find("Premultiplied") != std::string::npos;
}

// In its panel

UIPanel* UIWidget::panel() const
{
    // Before the widget has joined a panel, the nearest one above stands in for it.
    return mPanel || !GetNode() ? mPanel : GetNode()->GetAbove<UIPanel>(true);
}

UIDrawCall* UIWidget::drawCall() const
{
    return mDrawCall;
}

bool UIWidget::isVisible() const
{
    HOOK(this);
    // Written as a negated comparison, so that an alpha that is not a number counts as invisible
    // too.
    if (!mVisible || !IsEnabled() || !GetNode() || !GetNode()->IsActive() || !(finalAlpha() > FAINTEST_ALPHA))
        return false;
    const UIPanel* above = panel();
    return !above || !above->HasClipping() || IsInClip(*above, MatrixTo(*above));
}

void UIWidget::SetVisible(bool on)
{
    if (std::exchange(mVisible, on) != on)
        SetChanged();
}

void UIWidget::LocalToPanel(const mat4& matrix)
{
    HOOK_VOID(this, matrix);
    if (std::exchange(mLocalToPanel, matrix) != matrix)
        OnLocalToPanelChange();
}

void UIWidget::MarkAsChanged()
{
    HOOK_VOID(this);
    SetChanged();
}

void UIWidget::SetChanged()
{
    mChanged = true;
    if (mPanel)
        mPanel->mHasChangedWidgets = true;
}

void UIWidget::OnFill(Verts& verts, UVs& uvs, Cols& cols)
{
    HOOK_VOID(this, verts, uvs, cols);
}

void UIWidget::PostFill(std::size_t firstVertex)
{
    onPostFill(*this, static_cast<int>(firstVertex), geometry.verts, geometry.uvs, geometry.cols);
}

void UIWidget::OnLocalToPanelChange()
{
    HOOK_VOID(this);
}

void UIWidget::OnChange()
{
    HOOK_VOID(this);
}

void UIWidget::FindPanel()
{
    UIPanel* nearest = IsActiveAndEnabled() ? GetNode()->GetAbove<UIPanel>(true) : nullptr;
    // The old panel is left before the new one is joined. The widget is marked below even if the
    // panel is the same, because a new parent can bring another alpha.
    if (nearest != mPanel)
    {
        LeavePanel();
        if (nearest)
            nearest->AddWidget(*this);
    }
    SetChanged();
}

void UIWidget::LeavePanel()
{
    if (mPanel)
        mPanel->RemoveWidget(*this);
    // With these cleared, the first visible fill in the next panel counts as newly drawn and asks
    // for new batches.
    mDrawCall = nullptr;
    mBatchKey = {};
    mIsDrawn = false;
}

mat4 UIWidget::MatrixTo(const UIPanel& panel) const
{
    return WivelMath::MatrixTo(GetTransform(), panel.GetTransform());
}

bool UIWidget::IsInClip(const UIPanel& panel, const mat4& localToPanel) const
{
    return !panel.HasClipping() || Overlap(panel.LocalArea(), AreaOf(Transformed(localToPanel, localCorners())));
}

void UIWidget::TakeBatchKey()
{
    mBatchKey = {material(), mainTexture(), shader()};
}

void UIWidget::Refill()
{
    // Settles a stale size before the flag goes down, as a resize would raise it again and cost a
    // second fill. A change made during OnFill, on the other hand, stays marked for the next
    // visit.
    Size();
    mChanged = false;
    geometry.Clear();
    if (mVisible && finalAlpha() > FAINTEST_ALPHA)
        OnFill(geometry.verts, geometry.uvs, geometry.cols);
}

UIWidget::Redraw UIWidget::UpdateGeometry(bool hasMoved)
{
    if (!mStarted)
        First();
    // Remembered before the calls below, which may change both mIsDrawn and mChanged.
    const bool wasDrawn = mIsDrawn, isRefilled = mChanged || IsClipPastFill();
    bool hasOtherKey = false;
    if (isRefilled)
    {
        const BatchKey before = mBatchKey;
        TakeBatchKey();
        hasOtherKey = mBatchKey != before;
        Refill();
    }
    if (!mPanel) // one of the calls took it away
        return Redraw::Nothing;

    bool hasOtherVertices = isRefilled;
    // Fresh vertices need the matrix as much as moved ones. If the widget has moved together with
    // its panel, the matrix usually stays equal, and no mesh is redone.
    if (isRefilled || hasMoved)
    {
        const mat4 matrix = MatrixTo(*mPanel);
        hasOtherVertices |= matrix != mLocalToPanel;
        LocalToPanel(matrix);
    }
    if (isRefilled)
        OnChange();
    if (hasOtherVertices)
        geometry.ApplyTransform(mLocalToPanel);

    mIsDrawn = mPanel && geometry.QuadCount() > 0 && IsInClip(*mPanel, mLocalToPanel);
    // A widget that appears, disappears or changes its key alters the batches. Other vertices
    // under the same key need only the mesh, and a widget that stays undrawn needs nothing.
    if (mIsDrawn != wasDrawn || (mIsDrawn && hasOtherKey))
        return Redraw::Batches;
    return mIsDrawn && hasOtherVertices ? Redraw::Mesh : Redraw::Nothing;
}

// Life

void UIWidget::Enabled()
{
    HOOK_OVER_VOID(UIRect::Enabled(), this);
    // The panel is found first, so that an OnInit called from UIRect::Enabled already has it.
    FindPanel();
    UIRect::Enabled();
}

void UIWidget::OnInit()
{
    HOOK_VOID(this);
    if (autoResizeBoxCollider)
        ResizeCollider();
}

void UIWidget::Disabled()
{
    HOOK_OVER_VOID(UIRect::Disabled(), this);
    LeavePanel();
    UIRect::Disabled();
}

void UIWidget::ParentChanged()
{
    HOOK_OVER_VOID(UIRect::ParentChanged(), this);
    UIRect::ParentChanged();
    FindPanel();
    // Even in the same panel the place in the hierarchy may differ, and it decides between widgets
    // of equal depth.
    if (mPanel)
        mPanel->SortWidgets();
}

void UIWidget::Dead()
{
    LeavePanel();
    onPostFill = nullptr;
    geometry = {};
    UIRect::Dead();
}

void UIWidget::Describe(Fields& f)
{
    UIRect::Describe(f);
    f("width", mWidth);
    f("height", mHeight);
    f("pivot", mPivot);
    f("depth", mDepth);
    const Color before = mColor;
    f("color", mColor);
    // The alpha also counts for the widgets below, so they are marked along with this one.
    if (mColor.a != before.a) // by a clip
        AlphaChanged();
    if (mIsGray || mIsHighlight || mIsLowlight) // a clip may tint it meanwhile
        for (float Color::*const part : {&Color::r, &Color::g, &Color::b})
            if (mColor.*part != before.*part)
                mUnmarkedColor.*part = std::exchange(mColor.*part, before.*part);
    f("intensity", mIntensity);
    f("keepAspectRatio", mKeepAspectRatio);
    f("aspectRatio", mAspectRatio);
    f("drawRegion", mDrawRegion);
    f("autoResizeBoxCollider", autoResizeBoxCollider);
    // No layout has these, but a copy needs them to leave its modes.
    f("unmarkedColor", mUnmarkedColor);
    f("isGray", mIsGray);
    f("isHighlight", mIsHighlight);
    f("isLowlight", mIsLowlight);
    Ref<Material> none;
    // On writing, a material marked as the widget's own is replaced by none, so a copy doesn't
    // share it. Reading goes straight into mMat.
    f("material", mIsMaterialOwn && !f.IsReading() ? none : mMat);
    f("shader", mShader);
    if (!f.IsReading())
        return;
    // The sizes were read past Resize, so the bounds are applied here. The qualified call takes
    // this class's minimum even where a derived class has its own.
    mWidth = std::clamp(mWidth, UIWidget::minWidth(), LARGEST_SIDE);
    mHeight = std::clamp(mHeight, UIWidget::minHeight(), LARGEST_SIDE);
    mUnmarkedColor.a = mColor.a; // a clip may fade it while it is gray
    SetChanged();
}

} // namespace engine
