#pragma once

#include "engine/widgets/text/font.h"
#include "engine/widgets/text/uifont.h"
#include "engine/widgets/text/wiveltext.h"
#include "engine/widgets/uiwidget.h"

namespace engine
{

/// A text in a font, with symbols such as [ff0000] and [b], and up to three layers of shadow. Its size is right at any
/// time, even before it was drawn and on an inactive node. Without a font it has no size and draws nothing.
class UILabel : public UIWidget
{
public:
    enum class Overflow
    {
        ShrinkContent,
        ClampContent,
        ResizeFreely,
        ResizeHeight
    };
    enum class Effect
    {
        None,
        Shadow,
        Outline,
        Outline8
    };
    enum class SecondEffect
    {
        None,
        Shadow
    };
    enum class Alignment
    {
        Automatic, // follows the pivot
        Left,
        Center,
        Right
    };

    static constexpr Color msLabelGrayColor{89 / 255.0f, 89 / 255.0f, 89 / 255.0f, 1};
    static constexpr Color msLabelHighlightColor = WHITE;

    UILabel();

    const std::string& text() const { return mText; }
    void text(const std::string& value);
    /// Whether the text may have symbols. Otherwise they are shown as plain text.
    bool supportEncoding() const { return mEncoding; }
    void supportEncoding(bool on);

    // A label has either a font from a file or a bitmap font.
    Font* trueTypeFont() const { return mTrueTypeFont; }
    void trueTypeFont(Font* font);
    UIFont* bitmapFont() const { return mFont; }
    void bitmapFont(UIFont* font);
    Object* ambigiousFont() const;
    /// Sets a font, a bitmap font or the node of one. Anything else removes the font.
    void ambigiousFont(Object* font);
    int fontSize() const { return mFontSize; }
    void fontSize(int size);
    FontStyle fontStyle() const { return mFontStyle; }
    void fontStyle(FontStyle style);

    int spacingX() const { return mSpacingX; }
    void spacingX(int spacing);
    int spacingY() const { return mSpacingY; }
    void spacingY(int spacing);
    Overflow overflowMethod() const { return mOverflow; }
    void overflowMethod(Overflow method);
    /// The largest number of lines; 0 for any number.
    int maxLineCount() const { return mMaxLineCount; }
    void maxLineCount(int count);
    bool multiLine() const { return mMaxLineCount != 1; }
    void multiLine(bool on);
    Alignment alignment() const { return mAlignment; }
    void alignment(Alignment value);

    bool applyGradient() const { return mApplyGradient; }
    void applyGradient(bool on);
    const Color& gradientTop() const { return mGradientTop; }
    void gradientTop(const Color& color);
    const Color& gradientBottom() const { return mGradientBottom; }
    void gradientBottom(const Color& color);

    Effect effectStyle() const { return mEffectStyle; }
    void effectStyle(Effect style);
    const Color& effectColor() const { return mEffectColor; }
    void effectColor(const Color& color);
    const vec2& effectDistance() const { return mEffectDistance; }
    void effectDistance(const vec2& distance);
    bool applyGradientEffect() const { return mApplyGradientEffect; }
    void applyGradientEffect(bool on);
    const Color& effectColorBottom() const { return mEffectColorBottom; }
    void effectColorBottom(const Color& color);
    SecondEffect secondEffectStyle() const { return mSecondEffectStyle; }
    void secondEffectStyle(SecondEffect style);
    const Color& secondEffectColor() const { return mSecondEffectColor; }
    void secondEffectColor(const Color& color);
    const vec2& secondEffectDistance() const { return mSecondEffectDistance; }
    void secondEffectDistance(const vec2& distance);
    SecondEffect thirdEffectStyle() const { return mThirdEffectStyle; }
    void thirdEffectStyle(SecondEffect style);
    const Color& thirdEffectColor() const { return mThirdEffectColor; }
    void thirdEffectColor(const Color& color);
    const vec2& thirdEffectDistance() const { return mThirdEffectDistance; }
    void thirdEffectDistance(const vec2& distance);

    vec2 printedSize() const;
    /// The text that is shown, with its symbols and with a line feed wherever a line ends.
    std::string processedText() const;
    /// The font size that is shown, after shrinking.
    int finalFontSize() const;
    /// Whether the label could show that text as a whole, with its present settings and without shrinking.
    bool Fits(const std::string& text) const;
    /// The part of a text that fits on one line of that width. Its end is 0 when not even one character fits.
    TextLayout::Line FitOnLine(std::string_view text, int width) const;
    /// The places of the shown characters, around the label's node. Line feeds count as characters, symbols don't.
    std::vector<PlacedCharacter> PlaceCharacters() const;
    /// The lower end of a caret that stands before that byte of the text.
    vec2 CaretPosition(std::size_t offset) const;
    /// The byte of the text whose caret is nearest to a point.
    std::size_t CaretOffsetAt(const vec2& localPoint) const;
    /// The index of the character that is nearest to a point, or with `precise` of the one under it; -1 when there is
    /// none.
    int GetCharacterIndexAtPosition(const vec3& worldPoint, bool precise) const;
    /// The target of the link under a point; empty when there is none.
    std::string GetUrlAtPosition(const vec3& worldPoint) const;

    /// How many characters are drawn; below 0 all of them. The text and its size stay the same.
    int shownCharacters() const { return mShownCharacters; }
    void shownCharacters(int count);

    using UIWidget::mainTexture;
    using UIWidget::material;
    using UIWidget::shader;
    Material* material() override;
    Texture* mainTexture() override;
    Shader* shader() override;
    Color GetGrayColor() const override;
    Color GetHighlightColor() const override;
    /// Gives the label the size of its text when no line is broken.
    void MakePixelPerfect() override;
    void MarkAsChanged() override;
    void OnFill(Verts& verts, UVs& uvs, Cols& cols) override;
    /// Adds a shadow to the vertices from `start` to `end`: a copy of them goes to the end of the lists, to be drawn on
    /// top, and they themselves become the shadow.
    void ApplyShadow(Verts& verts, UVs& uvs, Cols& cols, std::size_t start, std::size_t end, float x, float y,
                     const Color& top, const Color& bottom);

    void Describe(Fields& f) override;

protected:
    void FitSize() override;
    void OnFontRebuilt() override;
    bool IsClipPastFill() const override;

private:
    template <class T>
    void Reprocess(T& field, const T& value)
    {
        if (field == value)
            return;
        field = value;
        MarkAsChanged();
    }
    void Recolor(Color& field, const Color& value, bool isInUse);

    Typeface* Face() const;
    TextFormat Format(int size) const;
    TextRoom Room(const TextFormat& format) const;
    const TextLayout& Layout() const;
    TextPlacement Placement() const;
    int CharacterAt(const std::vector<PlacedCharacter>& all, const vec2& point, bool precise) const;
    /// The lowest and highest part of the label that its panel shows. Only for a text that is too long to be printed
    /// whole.
    std::optional<vec2> HeightsInClip() const;
    void ApplyEffects(Verts& verts, UVs& uvs, Cols& cols, std::size_t first);

    std::string mText;
    Ref<Font> mTrueTypeFont;
    Ref<UIFont> mFont;
    int mFontSize = 16;
    FontStyle mFontStyle = FontStyle::Normal;
    int mSpacingX = 0, mSpacingY = 0;
    int mMaxLineCount = 0;
    Overflow mOverflow = Overflow::ShrinkContent;
    Alignment mAlignment = Alignment::Automatic;
    bool mEncoding = true;
    bool mApplyGradient = false;
    Color mGradientTop = WHITE, mGradientBottom{0.7f, 0.7f, 0.7f, 1};

    Effect mEffectStyle = Effect::None;
    bool mApplyGradientEffect = false;
    Color mEffectColor = BLACK, mEffectColorBottom = BLACK;
    vec2 mEffectDistance{1};
    SecondEffect mSecondEffectStyle = SecondEffect::None, mThirdEffectStyle = SecondEffect::None;
    Color mSecondEffectColor = BLACK, mThirdEffectColor = BLACK;
    vec2 mSecondEffectDistance{1}, mThirdEffectDistance{1};

    int mShownCharacters = -1;
    std::uint32_t mFontGeneration = 0;
    std::optional<vec2> mPrintedHeights; // empty when the whole text was printed
    mutable TextLayout mLayout;
    mutable bool mIsLayoutStale = true;
};

} // namespace engine
