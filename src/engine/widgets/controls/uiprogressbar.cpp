#include "engine/widgets/controls/uiprogressbar.h"

#include "engine/core/fields.h"
#include "engine/physics/collider.h"
#include "engine/widgets/events/uicamera.h"
#include "engine/widgets/pass.h"
#include "engine/widgets/sprites/uibasicsprite.h"
#include "engine/widgets/wivelmath.h"
#include "script/hook.h"

namespace engine
{

namespace
{

const auto progressBarType = Register<UIProgressBar>("UIProgressBar").Base<Component>();
const bool barDirectionsAreNamed = Enumeration::Enter<UIProgressBar::FillDirection>(
    {{"LeftToRight", 0}, {"RightToLeft", 1}, {"BottomToTop", 2}, {"TopToBottom", 3}});

constexpr float BARELY_ANY = 0.001f;

} // namespace

void UIProgressBar::UpdateUIProgressBar()
{
    HOOK_VOID();
    StepAll(msUIProgressBars, &UIProgressBar::_Update);
}

void UIProgressBar::value(float newValue)
{
    HOOK_VOID(this, newValue);
    if (std::exchange(mValue, Fraction(newValue)) == Fraction(newValue))
        return;
    mIsDirty = true;
    RunChangeHandlers();
}

void UIProgressBar::RunChangeHandlers()
{
    if (onChange.IsEmpty() || std::exchange(mIsReporting, true)) // a handler may write the value
        return;
    const Ref<UIProgressBar> keep = this, outer = std::exchange(current, keep);
    onChange.Execute();
    current = outer;
    mIsReporting = false;
}

float UIProgressBar::alpha() const
{
    HOOK(this);
    return Track() ? Track()->alpha() : 1;
}

void UIProgressBar::alpha(float newAlpha)
{
    HOOK_VOID(this, newAlpha);
    for (UIWidget* widget : {mForeground.Get(), mBackground.Get(), thumb ? thumb->Get<UIWidget>() : nullptr})
    {
        if (!widget)
            continue;
        widget->alpha(newAlpha);
        if (Collider* collider = widget->Get<Collider>())
            collider->Enable(newAlpha > BARELY_ANY);
    }
}

void UIProgressBar::foregroundWidget(UIWidget* widget)
{
    HOOK_VOID(this, widget);
    mForeground = widget;
    mIsDirty = true;
}

void UIProgressBar::backgroundWidget(UIWidget* widget)
{
    HOOK_VOID(this, widget);
    mBackground = widget;
    mIsDirty = true;
}

void UIProgressBar::fillDirection(FillDirection direction)
{
    HOOK_VOID(this, direction);
    mFill = direction;
    mIsDirty = true;
}

void UIProgressBar::SetInvokeCallbackOnStart(bool invoke)
{
    HOOK_VOID(this, invoke);
    mIsInvokeCallbackOnStart = invoke;
}

void UIProgressBar::ForceUpdate()
{
    HOOK_VOID(this);
    mIsDirty = false;
    PlaceThumb(mValue);
    auto* const sprite = dynamic_cast<UIBasicSprite*>(mForeground.Get());
    if (!sprite || sprite->type() != UIBasicSprite::Type::Filled)
        return ShowStretch(0, mValue);
    if (sprite->fillDirection() <= UIBasicSprite::FillDirection::Vertical) // a round fill keeps its own way
    {
        sprite->fillDirection(IsHorizontal() ? UIBasicSprite::FillDirection::Horizontal
                                             : UIBasicSprite::FillDirection::Vertical);
        sprite->invert(IsInverted());
    }
    sprite->fillAmount(mValue);
}

void UIProgressBar::ShowStretch(float start, float end)
{
    if (!mForeground)
        return;
    const vec2 stretch = IsInverted() ? vec2(1 - end, 1 - start) : vec2(start, end);
    mForeground->drawRegion(IsHorizontal() ? vec4(stretch.x, 0, stretch.y, 1) : vec4(0, stretch.x, 1, stretch.y));
    mForeground->SetVisible(end - start > BARELY_ANY); // an empty bar shows no borders either
}

void UIProgressBar::PlaceThumb(float share)
{
    const Transform* const parent = thumb ? thumb->Parent() : nullptr;
    if (!parent || !Track())
        return;
    const int axis = IsHorizontal() ? 0 : 1;
    const vec4 area = mThumbArea = Track()->LocalArea();
    vec2 place(0.5f);
    place[axis] = IsInverted() ? 1 - share : share;
    // Their dialog may be growing from nothing, so this doesn't go through the world.
    thumb->LocalPosition(TransformPoint(WivelMath::MatrixTo(Track()->GetTransform(), *parent),
                                        vec3(glm::mix(LowOf(area), HighOf(area), place), 0)));
}

std::optional<float> UIProgressBar::ShareAt(const vec2& pixel) const
{
    if (!Track())
        return {};
    const Transform& transform = Track()->GetTransform();
    const std::optional<vec3> point = UICamera::PointOnPlane(Plane(-transform.Forward(), transform.Position()), pixel);
    if (!point)
        return {};
    const vec4 area = Track()->LocalArea();
    const vec2 place = (vec2(transform.ToLocal(*point)) - LowOf(area)) / (HighOf(area) - LowOf(area));
    const float share = IsHorizontal() ? place.x : place.y;
    return IsInverted() ? 1 - share : share;
}

void UIProgressBar::_Update()
{
    HOOK_VOID(this);
    if (mIsDirty || (thumb && Track() && Track()->LocalArea() != mThumbArea))
        ForceUpdate();
}

void UIProgressBar::First()
{
    HOOK_VOID(this);
    ForceUpdate();
    mIsDirty = true; // once more, after its widgets' anchors have placed them
    if (mIsInvokeCallbackOnStart && !current)
        RunChangeHandlers();
}

void UIProgressBar::Enabled()
{
    HOOK_VOID(this);
    msUIProgressBars.push_back(this);
}

void UIProgressBar::Disabled()
{
    HOOK_VOID(this);
    std::erase(msUIProgressBars, this);
}

void UIProgressBar::Dead()
{
    std::erase(msUIProgressBars, this);
    onChange.Clear();
    onDragFinished = nullptr;
    Component::Dead();
}

void UIProgressBar::Describe(Fields& f)
{
    f("value", mValue);
    mValue = Fraction(mValue);
    f("foregroundWidget", mForeground);
    f("backgroundWidget", mBackground);
    f("thumb", thumb);
    f("fillDirection", mFill);
    onChange.Describe(f, "onChange");
}

} // namespace engine
