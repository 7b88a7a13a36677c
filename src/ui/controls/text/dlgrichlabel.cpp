/*
 * Shows rich text in place of the label on the same node. Init makes the RichTextProcessing,
 * switches the label off and notes its pivot and place before changing them. _UpdateView then lays
 * out the text and moves the node so that the block stands by the old pivot. mOriPos is the place
 * without that offset and mPlace the one last set, by which Init tells a fresh layout from a copy
 * in use.
 */
#include "ui/controls/text/dlgrichlabel.h"

#include "engine/core/fields.h"
#include "engine/widgets/text/typewritereffect.h"
#include "engine/widgets/text/uilabel.h"
#include "engine/widgets/wivelmath.h"
#include "foundation/nodes/transformextensions.h"
#include "foundation/nodes/zodraxtools.h"
#include "ui/anim/changers/atrest.h"
#include "ui/controls/forward.h"

using engine::UILabel;
using engine::UIWidget;

namespace
{
const auto registeredRichLabel = engine::Register<DlgRichLabel>("DlgRichLabel").Base<DlgViewBaseSetting>();
} // namespace

DlgRichLabel::DlgRichLabel() = default;
DlgRichLabel::~DlgRichLabel() = default;

// The measures ask mTextProc as it is, but starting a reveal or setting its callback goes through
// Processing, which makes it if need be.
FORWARD_QUERY(DlgRichLabel, mTextProc.Get, int, GetHeight, 0)
FORWARD_QUERY(DlgRichLabel, mTextProc.Get, int, GetWidth, 0)
FORWARD(DlgRichLabel, Processing, BeginTypewriterEffect, ())
FORWARD(DlgRichLabel, mTextProc.Get, FinishTypewriterEffect, ())
FORWARD_QUERY(DlgRichLabel, mTextProc.Get, bool, IsPlayingTypewritingEffect, false)
FORWARD_AS(DlgRichLabel, Processing, SetTypewriterFinishCallBack, (const engine::Callback<void()>& callback),
           TypewriterFinishCallBack = callback, callback)

/// Makes the text's layout if it is missing: scripts may ask for it before the first text, which may wait for the node
/// to be active.
RichTextProcessing* DlgRichLabel::Processing()
{
    Init();
    return mTextProc;
}

void DlgRichLabel::SetTypewriterEffectSpeed(int charsPerSecond)
{
    HOOK_VOID(this, charsPerSecond);
    if (auto* const typewriter = ZoDraxTools::GetOrAddComponent<engine::TypewriterEffect>(GetNode()))
        typewriter->charsPerSecond = charsPerSecond;
}

// May be called again: both halves skip what they have found before. BeginLike clears mLabel to
// make the second half run anew.
void DlgRichLabel::Init()
{
    HOOK_OVER_VOID(DlgViewBaseSetting::Init(), this);
    DlgViewBaseSetting::Init();
    if (!mTextProc && (mTextProc = ZoDraxTools::GetOrAddComponent<RichTextProcessing>(GetNode())))
    {
        mTextProc->SpriteAnimDeltaTime(spriteAnimDeltaTime);
        mTextProc->SetSpriteSize(spriteSize);
        mTextProc->UseResPool = UseResPool;
    }
    if (mLabel || !(mLabel = Get<UILabel>()))
        return;
    mLabel->Enable(false);
    if (mLabel->overflowMethod() != UILabel::Overflow::ResizeFreely)
        mLabel->overflowMethod(UILabel::Overflow::ResizeHeight);
    // The copy of a rich label in use, such as a list's cell, has got the layout's pivot and place from that one. A
    // pool puts it there by way of world coordinates, which are off by up to 0.05.
    if (mLabel->pivot() != UIWidget::Pivot::TopLeft)
        mOriPivot = mLabel->pivot();
    // A node at (50, 0) whose mPlace is still the origin gets a new mOriPos; a copy that is 0.05
    // off keeps the one it was given.
    if (glm::distance(GetTransform().LocalPosition(), mPlace) > 0.1f)
        mOriPos = AtRest::Place(*GetNode());
    mLabel->pivot(UIWidget::Pivot::TopLeft);
    mPlace = GetTransform().LocalPosition();
}

void DlgRichLabel::First()
{
    HOOK_OVER_VOID(DlgViewBaseSetting::First(), this);
    DlgViewBaseSetting::First();
    Init();
    if (!UpdateOnStart || !mLabel)
        return;
    SetText(mLabel->text());
    if (const auto* const typewriter = Get<engine::TypewriterEffect>(); typewriter && typewriter->IsEnabled())
        BeginTypewriterEffect();
}

/// The layout may be shown again, by another script.
void DlgRichLabel::OnRelease()
{
    HOOK_OVER_VOID(DlgViewBaseSetting::OnRelease(), this);
    DlgViewBaseSetting::OnRelease();
    if (!mTextProc)
        return;
    // Cleared before the reveal is ended, so that ending it does not run the old script's
    // callback.
    mTextProc->TypewriterFinishCallBack = nullptr;
    if (mTextProc->IsPlayingTypewritingEffect())
        mTextProc->FinishTypewriterEffect();
}

// With mLabel gone, the next Init looks at the pivot and place again. The original's mPlace lets
// it see that the node stands at an offset place, for which mOriPos is already right.
void DlgRichLabel::BeginLike(const DlgRichLabel& original)
{
    mLabel = nullptr;
    mOriPos = original.mOriPos;
    mPlace = original.mPlace;
}

void DlgRichLabel::SetText(const std::string& text)
{
    HOOK_VOID(this, text);
    mText = text;
    _TryUpdateView();
}

void DlgRichLabel::_UpdateView()
{
    HOOK_OVER_VOID(DlgViewBaseSetting::_UpdateView(), this);
    DlgViewBaseSetting::_UpdateView();
    Init();
    // The hidden label keeps the text too: DlgBgRichLabel compares it to see whether a text is
    // already shown.
    if (mLabel)
        mLabel->text(mText);
    // The layout comes before the offset below, which needs the new size. That offset is counted
    // from mOriPos, or offsets would add up: with a centred pivot and mOriPos (10, 20), a block of
    // 200 by 60 goes to (-90, 50), and a later one of 100 by 40 to (-40, 40).
    if (mLabel && mTextProc)
        mTextProc->SetText(mText, atlas, mOriPivot);
    // One that is sliding in is placed by its slide.
    if (GetNode() && AtRest::Place(*GetNode()) == GetTransform().LocalPosition())
        SetLocalPosition(mOriPos + GetOffsetPositionByPivot(), false);
}

void DlgRichLabel::SetLocalPosition(const engine::vec3& localPos, bool updateOriginalPosition)
{
    HOOK_VOID(this, localPos, updateOriginalPosition);
    if (updateOriginalPosition)
        mOriPos = localPos;
    mPlace = localPos;
    if (GetNode())
        TransformExtensions::SetLocalPosition(GetTransform(), localPos);
}

engine::vec3 DlgRichLabel::GetOffsetPositionByPivot() const
{
    HOOK(this);
    return OffsetByPivot(mOriPivot, {GetWidth(), GetHeight()});
}

engine::vec3 DlgRichLabel::OffsetByPivot(UIWidget::Pivot pivot, const engine::vec2& size)
{
    if (pivot < UIWidget::Pivot::TopLeft || pivot > UIWidget::Pivot::BottomRight)
        return engine::vec3(0);
    // (0, 1) is the top left corner in parts of the size, with y upwards. From the bottom right of
    // a block of 200 by 60 the way is (-200, 60).
    return {(engine::vec2(0, 1) - engine::WivelMath::GetPivotOffset(pivot)) * size, 0};
}

void DlgRichLabel::Describe(engine::Fields& f)
{
    DlgViewBaseSetting::Describe(f);
    f("atlas", atlas);
    f("spriteAnimDeltaTime", spriteAnimDeltaTime);
    f("spriteSize", spriteSize);
    f("UseResPool", UseResPool);
    f("UpdateOnStart", UpdateOnStart);

    // No layout has these, but a copy needs them.
    f("mOriPivot", mOriPivot);
    f("mOriPos", mOriPos);
    f("mPlace", mPlace);
}
