/*
 * Turns marked-up text into labels and sprites that stand in lines. SetText reads the style from
 * the node's own label, has the markup cut into segments, gives back the old pieces and creates
 * the new ones from left to right. Sort places them last, because the height of a line and the
 * width of the block are not known before. The shared state is the list of lines and mPositionX: a
 * new piece goes on the last line at that position, and StartLine sets it back to 0. A text that
 * is too long for its line is split over several labels.
 */
#include "ui/controls/text/richtextprocessing.h"

#include "diagnostics/zologman.h"
#include "engine/core/fields.h"
#include "engine/services/encoding.h"
#include "engine/services/text.h"
#include "engine/widgets/sprites/uisprite.h"
#include "engine/widgets/text/uilabel.h"
#include "engine/widgets/wivelmath.h"
#include "foundation/nodes/transformextensions.h"
#include "ui/dialog/shared/uiatlasman.h"
#include "ui/tools/zouitools.h"

using engine::Ref;
using engine::UILabel;

namespace
{
const auto registeredRichText = engine::Register<RichTextProcessing>("RichTextProcessing").Base<engine::Component>();
const bool spriteSizeTypesAreNamed =
    engine::Enumeration::Enter<RichTextProcessing::SpriteSizeType>({{"Original", 0}, {"Label", 1}, {"Custom", 2}});
} // namespace

void RichTextProcessing::SetText(const std::string& text, engine::UIAtlas* atlas, Pivot pivot)
{
    HOOK_VOID(this, text, atlas, pivot);
    if (text.empty() || !TryInit())
        return;
    // Both must be stored before the pieces are made, as SetSprite reads the atlas and Sort the
    // pivot.
    mAtlas = atlas;
    mPivot = pivot;
    const std::vector<RichTextStruct> segments = RichMarkup::Analyze(text);
    Reset();
    CreateAll(segments);
    Sort();
    // CreateAll leaves the pieces active. If piece 2 was being typed, pieces 0 to 2 stay and those
    // from 3 on are hidden. The running reveal finds its old piece without a widget, ends it and
    // goes on with 3.
    if (mIsPlayingTypewritingEffect) // the other pieces show when it is their turn
        HideFrom(mRevealedPieces + 1);
}

bool RichTextProcessing::TryInit()
{
    HOOK(this);
    const UILabel* const label = Get<UILabel>();
    if (!label)
        return false;
    mIsGray = label->IsGray();
    mIsHighlight = label->IsHighlight();
    // With the pool on, the width is read again for each text. Without it, the width of the first
    // text stays in force.
    if (!mIsInited || UseResPool)
        mLineWidth = static_cast<float>(label->width());
    // What follows is read once. A later change to the label's depth, font size, spacing or
    // overflow does not reach the layout.
    if (std::exchange(mIsInited, true))
        return true;
    mDepth = label->depth() + 1;
    mLabelHeight = label->fontSize();
    mLabelSpacingX = label->spacingX();
    mLabelSpacingY = label->spacingY();
    mResizeFreely = label->overflowMethod() == UILabel::Overflow::ResizeFreely;
    return true;
}

// The old pieces lose their widgets before the nodes are released, so a reveal that still holds
// one cannot touch a node that is reused or gone. StartLine gives the list its first line, which
// AddStelletToLine needs. Prepare comes before ClearChild, which needs the content node.
void RichTextProcessing::Reset()
{
    for (const Ref<RichWidget>& piece : AllPieces()) // a reveal may be waiting for it
        piece->widget = nullptr;
    mRichLineList.clear();
    StartLine();
    mPieces.Prepare(*GetNode(), UseResPool);
    mPieces.ClearChild();
}

// Plain text passes OWN_FONT_SIZE, which is negative, so CreateLabel keeps the size that NewLabel
// has set. A sprite without a name is left out.
void RichTextProcessing::CreateAll(const std::vector<RichTextStruct>& segments)
{
    HOOK_VOID(this, segments);
    for (const RichTextStruct& segment : segments)
        if (segment.isNewLine)
            StartLine();
        else if (segment.type != RichTextInfoType::Sprite)
            CreateTextLabel(segment.info, segment.type == RichTextInfoType::Text ? OWN_FONT_SIZE : segment.fontSize);
        else if (!segment.info.empty())
            CreateSprite(segment.info);
}

/// The pieces are gray or highlighted when the label is. A gray button knows only that, and the pieces that it had at
/// first.
void RichTextProcessing::Late()
{
    // The pieces are touched when one of the two states has changed, not on each call. New pieces
    // get theirs in AddStelletToLine.
    const UILabel* const label = Get<UILabel>();
    if (!label || (label->IsGray() == mIsGray && label->IsHighlight() == mIsHighlight))
        return;
    mIsGray = label->IsGray();
    mIsHighlight = label->IsHighlight();
    for (const Ref<RichWidget>& piece : AllPieces())
        if (piece->widget)
            TakeLook(*piece->widget);
}

void RichTextProcessing::TakeLook(engine::UIWidget& piece) const
{
    piece.SetHighlight(mIsHighlight);
    piece.SetGray(mIsGray);
}

void RichTextProcessing::Dead()
{
    mRichLineList.clear();
    mPieces.Clear();
    mAtlas = nullptr;
    TypewriterFinishCallBack = {};
    Component::Dead();
}

// Text

UILabel& RichTextProcessing::CreateLabel(int fontSize)
{
    // The top left pivot is what Sort counts on when it places a piece. A label that resizes
    // freely keeps the overflow method of the template. NewLabel hands the label out inactive, so
    // it is activated here.
    UILabel& label = *mPieces.NewLabel();
    label.depth(mDepth);
    if (!mResizeFreely)
        label.overflowMethod(UILabel::Overflow::ResizeHeight);
    label.pivot(Pivot::TopLeft);
    label.maxLineCount(1);
    label.spacingX(mLabelSpacingX);
    if (fontSize > 0)
        label.fontSize(fontSize);
    label.GetNode()->Activate(true);
    return label;
}

int RichTextProcessing::Room() const
{
    // With a line width of 200 and a position of 180.6, 19 are left; at position 210 the result is
    // 0, not negative.
    return std::max(engine::Rounded(mLineWidth - mPositionX), 0);
}

/// What of the text goes on the present line; nothing when it must begin on the next one.
std::string_view RichTextProcessing::CutLine(const UILabel& label, std::string_view text, bool& isTooWide) const
{
    // At the start of a line the result is never empty for a text with a visible character. If not
    // even one character fits, the leading symbols and one character are taken all the same, or
    // the caller would make no progress. With word wrapping on, a word that does not fit in the
    // middle of a line gives an empty result and moves down whole; at the start of a line it is
    // cut where the room ends.
    const bool isLineStart = mPositionX == 0;
    std::size_t end = label.FitOnLine(text, Room()).end;
    isTooWide = end == 0 && isLineStart;
    if (isTooWide) // no other line would have more room
    {
        end = RichMarkup::LeadingSymbols(text);
        engine::NextCharacter(text, end);
    }
    else if (end > 0 && engine::WivelText::openRichLabelWordNewLine)
        if (const std::size_t wordEnd = RichMarkup::WordBreak(text, end); wordEnd > 0 || !isLineStart)
            end = wordEnd;
    return text.substr(0, end);
}

// Makes one label for each line that the run covers, and starts a new line between two of them. A
// run of nothing but symbols has nothing to show and makes no label.
void RichTextProcessing::CreateTextLabel(const std::string& run, int fontSize)
{
    HOOK_VOID(this, run, fontSize);
    if (RichMarkup::LeadingSymbols(run) == run.size())
        return;
    if (mLineWidth <= 0)
        return ZoLogMan::LogError({"CreateTextLabel Error, mLineWidth <= 0 : ", run});

    // Each label is parsed by itself, so the symbols still in force from the earlier parts are put
    // before the text of the next one.
    CarriedSymbols carried;
    for (std::string_view rest = run;; StartLine())
    {
        UILabel& label = CreateLabel(fontSize);
        if (!label.ambigiousFont())
            return ZoLogMan::LogError({"CreateTextLabel Error, no font attached to newLabel : ", run});
        const bool isActive = label.GetNode()->IsActive();
        if (!isActive)
            ZoLogMan::LogError({"CreateTextLabel Error, newLabel.stellet.activeInHierarchy == false", run});

        bool isTooWide = false;
        // A freely resizing or inactive label takes the whole rest, which ends the loop after this
        // pass.
        std::string_view shown = mResizeFreely || !isActive ? rest : CutLine(label, rest, isTooWide);
        // The text must begin on a new line. The second cut starts at position 0, so it cannot be
        // empty again, and the same label is used.
        if (shown.empty())
        {
            StartLine();
            shown = CutLine(label, rest, isTooWide);
        }
        label.text(carried.Before(shown));
        // Rounded up, so that a measured 57.2 gets 58 and the last character keeps its room. A
        // piece that is too wide is measured without a limit, as the room would again let nothing
        // through.
        label.width(engine::Rounded(std::ceil(label.FitOnLine(shown, isTooWide ? INT_MAX : Room()).width)));
        label.GetNode()->Name(label.text());
        AddStelletToLine(label, fontSize == OWN_FONT_SIZE ? RichTextInfoType::Text : RichTextInfoType::ResizeText,
                         label.printedSize().x);

        // The symbols that the rest begins with count as carried: a link that they close goes no further.
        rest = engine::Trim(rest.substr(shown.size()));
        // Trimming has dropped the spaces at the break, which would otherwise indent the next
        // line. If just symbols are left, no label is made for them.
        const std::size_t symbols = RichMarkup::LeadingSymbols(rest);
        if (symbols == rest.size())
            return;
        // The order counts: first the symbols inside the shown part, then those that follow it.
        // The latter are cut from the rest, because carried puts back the ones that still apply.
        carried.Read(shown);
        carried.Read(rest.substr(0, symbols));
        rest.remove_prefix(symbols);
    }
}

// Pictures

void RichTextProcessing::SetSpriteSize(const SpriteSize& spriteSize)
{
    HOOK_VOID(this, spriteSize);
    mSpriteSize = spriteSize;
}

void RichTextProcessing::CreateSprite(const std::string& name)
{
    HOOK_VOID(this, name);
    engine::UISprite& sprite = *mPieces.NewSprite();
    sprite.GetNode()->Activate(true);
    sprite.GetNode()->Name(name);
    sprite.depth(mDepth);
    sprite.pivot(Pivot::TopLeft);
    // Sets the size too, so the width can be read no sooner. A sprite of width 40 at position 170
    // would end at 210, and on a line of 200 it goes to the next one.
    SetSprite(sprite, name);
    const auto width = static_cast<float>(sprite.width());
    if (!mResizeFreely && mLineWidth < mPositionX + width)
        StartLine();
    AddStelletToLine(sprite, RichTextInfoType::Sprite, width);
}

void RichTextProcessing::SetSprite(engine::UISprite& sprite, const std::string& name)
{
    HOOK_VOID(this, sprite, name);
    if (!mAtlas)
        return;
    if (name.empty())
    {
        sprite.spriteName("");
        sprite.Enable(false);
        return ZoLogMan::LogError("SetSprite Error : string.IsNullOrEmpty(spriteName) ");
    }
    // A picture that the given atlas lacks is looked up in the language atlas that belongs to that
    // atlas's name.
    engine::UIAtlas* const atlas =
        mAtlas->GetSprite(name) ? mAtlas.Get() : UIAtlasMan::Instance().GetLanguageAtlas(mAtlas->Name());
    const engine::UISpriteData* const picture = atlas ? atlas->GetSprite(name) : nullptr;
    sprite.Enable(picture);
    if (!picture)
        return ZoLogMan::LogError({"GetSpriteData error : spriteName == ", name});

    // The picture's own size holds unless SetSpriteSize chose another: with the type Label and a
    // font size of 24, the sprite becomes 24 by 24.
    engine::vec2 size(picture->width, picture->height);
    if (mSpriteSize && mSpriteSize->sizeType == SpriteSizeType::Custom)
        size = mSpriteSize->customSize;
    else if (mSpriteSize && mSpriteSize->sizeType == SpriteSizeType::Label)
        size = engine::vec2(static_cast<float>(mLabelHeight));
    sprite.atlas(atlas);
    sprite.spriteName(name);
    ZoUITools::MakeDynamicSprite(&sprite, mSpriteAnimDeltaTime);
    // Comes last, so that the chosen size holds whatever the steps before have set.
    sprite.SetDimensions(engine::ToInt<int>(size.x), engine::ToInt<int>(size.y));
}

void RichTextProcessing::SpriteSize::Describe(engine::Fields& f)
{
    f("sizeType", sizeType);
    f("customSize", customSize);
    f("localYOffset", localYOffset);
    f("resizeTextFactor", resizeTextFactor);
}

// Lines

void RichTextProcessing::StartLine()
{
    mPositionX = 0;
    mRichLineList.emplace_back();
}

/// Adds a piece to the end of the line, which grows even for a picture that is missing.
void RichTextProcessing::AddStelletToLine(engine::UIWidget& widget, RichTextInfoType type, float width)
{
    HOOK_VOID(this, widget, type, width);
    TakeLook(widget);
    RichLine& line = mRichLineList.back();
    RichWidget& piece = *line.richWidgetList.emplace_back(engine::Make<RichWidget>());
    piece.Set(mPositionX, &widget);
    piece.type = type;
    mPositionX += width;
    if (!widget.IsEnabled())
        return;
    line.isEmpty = false;
    line.height = std::max(line.height, widget.height());
    // Each width is rounded by itself, so this sum can differ from mPositionX: two pieces of 10.4
    // give 20 here and 20.8 there.
    line.width = engine::ToInt<int>(static_cast<double>(line.width) + engine::Rounded(width));
}

float RichTextProcessing::RaiseOf(const RichWidget& piece) const
{
    // A factor of 0.25 raises resized text of height 20 by 5. The result is added to y, so a
    // negative value lowers the piece.
    if (mSpriteSize && piece.type == RichTextInfoType::ResizeText && mSpriteSize->resizeTextFactor != 1)
        return mSpriteSize->resizeTextFactor * static_cast<float>(piece.GetHeight());
    if (mSpriteSize && piece.type == RichTextInfoType::Sprite && mSpriteSize->sizeType == SpriteSizeType::Custom)
        return static_cast<float>(mSpriteSize->localYOffset);
    return 0;
}

/// Stands the pieces of each line on its bottom, and shifts short lines by the pivot.
void RichTextProcessing::Sort()
{
    HOOK_VOID(this);
    const bool isPivot = mPivot >= Pivot::TopLeft && mPivot <= Pivot::BottomRight;
    // The share of the free width that goes to the left of a line. At 0.5, a line of 120 in a
    // block of 200 moves by 40. A pivot outside the range counts as 0, which aligns left.
    const float across = isPivot ? engine::WivelMath::GetPivotOffset(mPivot).x : 0;
    // The block is as wide as its widest line, which may be less than mLineWidth.
    const int blockWidth = GetWidth();
    float top = 0;
    for (const RichLine& line : mRichLineList)
    {
        // With top at 0 and a line height of 30, a piece of height 20 gets y -10 and so ends at
        // -30, like the tallest one. A spacing of 4 puts the next top at -34.
        const int lineHeight = HeightOf(line);
        const float shift = static_cast<float>(blockWidth - line.width) * across;
        for (const Ref<RichWidget>& piece : line.richWidgetList)
            piece->SetLocalPosition(piece->posX + shift,
                                    top + static_cast<float>(piece->GetHeight() - lineHeight) + RaiseOf(*piece));
        top -= static_cast<float>(lineHeight) + static_cast<float>(mLabelSpacingY);
    }
}

/// The height of a line; an empty one is as high as the font.
int RichTextProcessing::HeightOf(const RichLine& line) const
{
    return line.height < 1 ? mLabelHeight : line.height;
}

int RichTextProcessing::GetHeight() const
{
    HOOK(this);
    // Begins one spacing below zero, because the loop adds one for each line but they stand only
    // between lines: two lines of 30 with spacing 4 give -4 + 34 + 34 = 64.
    double height = mRichLineList.empty() ? 0 : -static_cast<double>(mLabelSpacingY);
    for (const RichLine& line : mRichLineList)
        height += static_cast<double>(HeightOf(line)) + mLabelSpacingY;
    return engine::ToInt<int>(height);
}

int RichTextProcessing::GetWidth() const
{
    HOOK(this);
    int width = 0;
    for (const RichLine& line : mRichLineList)
        width = std::max(width, line.width);
    return width;
}

// One piece

void RichTextProcessing::RichWidget::Set(float x, engine::UIWidget* piece)
{
    HOOK_VOID(this, x, piece);
    posX = x;
    widget = piece;
}

void RichTextProcessing::RichWidget::Show(bool isShow)
{
    HOOK_VOID(this, isShow);
    // The widget is null once Reset has run, and a reveal may still call this for the old piece.
    if (widget)
        widget->GetNode()->Activate(isShow);
}

bool RichTextProcessing::RichWidget::IsSprite() const
{
    HOOK(this);
    return dynamic_cast<const engine::UISprite*>(widget.Get());
}

void RichTextProcessing::RichWidget::SetLocalPosition(float x, float y)
{
    HOOK_VOID(this, x, y);
    if (widget)
        TransformExtensions::SetLocalPosition(widget->GetTransform(), {x, y, 0});
}

int RichTextProcessing::RichWidget::GetHeight() const
{
    HOOK(this);
    return widget ? widget->height() : 0;
}
