/*
 * Reveals the pieces of a laid-out text one after another with coroutines. BeginTypewriterEffect
 * hides the pieces and starts RevealAll, which waits for Reveal on each piece in turn and at last
 * calls the finish callback. The progress is kept in mRevealedPieces and
 * mIsPlayingTypewritingEffect, not in the coroutine, so a reveal can be stopped and started again,
 * and the text can be replaced while it runs.
 */
#include "ui/controls/text/richtextprocessing.h"

#include "engine/core/unscaledseconds.h"
#include "engine/widgets/text/typewritereffect.h"
#include "foundation/nodes/zodraxtools.h"
#include "script/hooksteps.h"

using engine::Ref;

void RichTextProcessing::BeginTypewriterEffect()
{
    HOOK_VOID(this);
    ShowAll(false);
    mIsPlayingTypewritingEffect = true;
    mRevealedPieces = 0;
    // On a hidden node this starts nothing, but the flag is set, so a later call of Enabled begins
    // the reveal.
    Enabled();
}

/// A reveal stops with its node, and goes on when that is shown again.
void RichTextProcessing::Enabled()
{
    HOOK_VOID(this);
    if (!mIsPlayingTypewritingEffect || !GetNode()->IsActive())
        return;
    // Two reveals at once would both advance the counter. The counter itself is kept, so the new
    // one goes on at the same piece.
    StopAll();
    Start(PlayTypewriterEffect());
}

void RichTextProcessing::FinishTypewriterEffect()
{
    HOOK_VOID(this);
    // The callback may drop the last reference to this object, which has to live until the method
    // ends.
    const Ref<RichTextProcessing> keep = this;
    StopAll();
    ShowAll(true);
    for (const Ref<RichWidget>& piece : AllPieces())
        piece->FinishTypewriterEffect();
    EndTypewriterEffect();
}

bool RichTextProcessing::IsPlayingTypewritingEffect() const
{
    HOOK(this);
    return mIsPlayingTypewritingEffect;
}

float RichTextProcessing::GetCharTypewritingTime() const
{
    HOOK(this);
    const engine::TypewriterEffect* const source = mPieces.SourceTypewriter();
    // A speed of 20 characters per second gives 0.05 seconds. Without a typewriter or a positive
    // speed there is no pause.
    return source && source->charsPerSecond > 0 ? 1 / static_cast<float>(source->charsPerSecond) : 0;
}

void RichTextProcessing::ShowAll(bool isShow)
{
    HOOK_VOID(this, isShow);
    for (const Ref<RichWidget>& piece : AllPieces())
        piece->Show(isShow);
}

std::vector<Ref<RichTextProcessing::RichWidget>> RichTextProcessing::AllPieces() const
{
    std::vector<Ref<RichWidget>> all;
    for (const RichLine& line : mRichLineList)
        all.insert(all.end(), line.richWidgetList.begin(), line.richWidgetList.end());
    return all;
}

void RichTextProcessing::HideFrom(std::size_t first)
{
    const std::vector<Ref<RichWidget>> pieces = AllPieces();
    for (std::size_t i = first; i < pieces.size(); ++i)
        pieces[i]->Show(false);
}

engine::Steps RichTextProcessing::PlayTypewriterEffect()
{
    HOOK(this);
    return RevealAll();
}

engine::Steps RichTextProcessing::PlayRichWidgetTypewriterEffect(Ref<RichWidget> piece)
{
    HOOK(this, piece);
    return Reveal(std::move(piece));
}

// The list is fetched anew for each piece, as SetText may have made it shorter or longer during a
// wait. With no pieces, the callback comes at once.
engine::Steps RichTextProcessing::RevealAll()
{
    HideFrom(mRevealedPieces); // one that was being typed begins anew
    // The text may be replaced during any wait.
    for (std::vector<Ref<RichWidget>> all; mRevealedPieces < (all = AllPieces()).size(); ++mRevealedPieces)
        co_await PlayRichWidgetTypewriterEffect(all[mRevealedPieces]);
    EndTypewriterEffect();
}

// The piece is taken by value, so the coroutine keeps it alive over its waits even when the text
// has dropped it. A sprite has no typewriter, so it is shown and done at once.
engine::Steps RichTextProcessing::Reveal(Ref<RichWidget> piece)
{
    co_await engine::UnscaledSeconds(GetCharTypewritingTime());
    piece->Show(true);
    piece->BeginTypewriterEffect();
    while (piece->IsPlayingTypewriterEffect())
        co_await engine::NextFrame();
    piece->FinishTypewriterEffect();
}

void RichTextProcessing::EndTypewriterEffect()
{
    // Cleared before the callback, which may begin a new reveal; afterwards it would wipe out the
    // new one's flag.
    mIsPlayingTypewritingEffect = false;
    TypewriterFinishCallBack();
}

// One piece

engine::TypewriterEffect* RichTextProcessing::RichWidget::Typewriter() const
{
    return widget && !IsSprite() ? ZoDraxTools::GetOrAddComponent<engine::TypewriterEffect>(widget->GetNode())
                                 : nullptr;
}

void RichTextProcessing::RichWidget::BeginTypewriterEffect()
{
    HOOK_VOID(this);
    if (engine::TypewriterEffect* const typewriter = Typewriter())
        typewriter->ResetToBeginning();
}

void RichTextProcessing::RichWidget::FinishTypewriterEffect()
{
    HOOK_VOID(this);
    if (engine::TypewriterEffect* const typewriter = Typewriter())
    {
        typewriter->Finish();
        typewriter->Enable(false); // else it types again whenever the piece is shown
    }
}

bool RichTextProcessing::RichWidget::IsPlayingTypewriterEffect()
{
    HOOK(this);
    const engine::TypewriterEffect* const typewriter = Typewriter();
    return typewriter && typewriter->isActive();
}
