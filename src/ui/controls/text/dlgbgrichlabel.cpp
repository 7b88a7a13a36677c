/*
 * Lays a fitted background behind a block of rich text. SetText keeps the text, and _UpdateView
 * hands it on to the label and to the rich label on the label's node. SetWidget then measures the
 * result, sizes the background and moves the Offset node, so it has to run after the text is set.
 * The rich label is looked up on demand and kept in mRichLabel.
 */
#include "ui/controls/text/dlgbgrichlabel.h"

#include "engine/core/fields.h"
#include "foundation/nodes/transformextensions.h"
#include "ui/controls/forward.h"
#include "ui/tools/zouitools.h"

namespace
{
const auto registeredBgRichLabel = engine::Register<DlgBgRichLabel>("DlgBgRichLabel").Base<DlgBgLabel>();
} // namespace

FORWARD_AS(DlgBgRichLabel, GetRichLabel, SetAtlas, (engine::UIAtlas * atlas), atlas = atlas, atlas)
FORWARD(DlgBgRichLabel, mRichLabel.Get, BeginTypewriterEffect, ())
FORWARD(DlgBgRichLabel, mRichLabel.Get, FinishTypewriterEffect, ())

DlgRichLabel* DlgBgRichLabel::GetRichLabel()
{
    HOOK(this);
    if (!mRichLabel)
        mRichLabel = InitRichLabel();
    return mRichLabel;
}

DlgRichLabel* DlgBgRichLabel::InitRichLabel()
{
    HOOK(this);
    DlgRichLabel* const rich = label ? label->Get<DlgRichLabel>() : nullptr;
    if (rich)
    {
        // Init hands the speed on just once, when it makes the text's layout, so it must be set
        // first.
        rich->spriteAnimDeltaTime = SpriteAnimDeltaTime;
        rich->Init();
    }
    return rich;
}

void DlgBgRichLabel::SetText(const std::string& text)
{
    HOOK_OVER_VOID(DlgBgLabel::SetText(text), this, text);
    mText = text;
    _TryUpdateView();
}

void DlgBgRichLabel::_UpdateView()
{
    HOOK_OVER_VOID(DlgBgLabel::_UpdateView(), this);
    DlgBgLabel::_UpdateView();
    if (!label)
        return;
    DlgRichLabel* const rich = GetRichLabel();
    // The layout may have the same text in the label, where it is never seen.
    if (label->text() == mText && (!rich || rich->GetHeight() > 0))
        return;
    label->text(mText);
    if (rich)
        rich->SetText(mText);
    SetWidget();
}

void DlgBgRichLabel::SetWidget()
{
    HOOK_OVER_VOID(DlgBgLabel::SetWidget(), this);
    DlgRichLabel* const rich = label ? GetRichLabel() : nullptr;
    if (!rich)
        return;
    // PlaceBg counts on the label standing at its parent's origin, and later texts are placed from
    // here too.
    rich->SetLocalPosition(engine::vec3(0), true);
    const int width = rich->GetWidth(), height = rich->GetHeight();
    if (bg)
    {
        bg->height(height + mOffsetHeight);
        bg->width(autoWidth ? width + mOffsetWidth : mOriBgWidth);
        // The rich block hangs down and right from its node, whatever Pivot says; that is applied
        // to Offset below.
        PlaceBg(engine::UIWidget::Pivot::TopLeft);
    }
    if (Offset)
        TransformExtensions::SetLocalPosition(*Offset, GetOffsetPositionByPivot(width, height));
    ShowBg(true);
}

engine::vec3 DlgBgRichLabel::GetOffsetPositionByPivot(int width, int height) const
{
    HOOK(this, width, height);
    // The measures are in the label's own units. At a scale of 0.5, a block of 200 by 60 counts as
    // 100 by 30, and a centred Pivot puts Offset at (-50, 15).
    const engine::vec2 scale = label ? engine::vec2(label->GetTransform().LocalScale()) : engine::vec2(1);
    return DlgRichLabel::OffsetByPivot(Pivot, engine::vec2(width, height) * scale);
}

void DlgBgRichLabel::SetAutoWidth(bool isAutoWidth)
{
    HOOK_VOID(this, isAutoWidth);
    // With isAutoWidth but no Offset there is no new parent, and the background stays where it is.
    engine::Node* const parent = !isAutoWidth ? GetNode() : Offset ? Offset->GetNode() : nullptr;
    if (bg && parent)
        bg->GetNode()->Parent(parent);
}

void DlgBgRichLabel::First()
{
    HOOK_OVER_VOID(DlgBgLabel::First(), this);
    DlgBgLabel::First();
    if (TestOnStart && !ZoUITools::IsGamePlaying())
        SetText(TestLabel);
}

/// The rich label mostly has no wrapper of its own that would release it, and a reveal must end with its script.
void DlgBgRichLabel::OnRelease()
{
    HOOK_OVER_VOID(DlgBgLabel::OnRelease(), this);
    DlgBgLabel::OnRelease();
    // Taken as it is, since GetRichLabel could look one up and run its Init during the release.
    if (mRichLabel)
        mRichLabel->OnRelease();
}

void DlgBgRichLabel::Describe(engine::Fields& f)
{
    DlgBgLabel::Describe(f);
    f("Offset", Offset);
    f("SpriteAnimDeltaTime", SpriteAnimDeltaTime);
    f("TestOnStart", TestOnStart);
    f("TestLabel", TestLabel);
}
