#pragma once

#include "engine/widgets/text/font.h"
#include "engine/widgets/text/uifont.h"
#include "engine/widgets/text/wiveltext.h"
#include "engine/widgets/uiwidget.h"

namespace engine
{

/// A text in a font, with symbols such as [ff0000] and [b] and up to three layers of shadow. Its measures are right
/// at any time, also before it was drawn and on an inactive node. Without a font it has no size and draws nothing.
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
        Automatic, // as the pivot
        Left,
        Center,
        Right
    };

    static constexpr Color msLabelGrayColor{89 / 255.0f, 89 / 255.0f, 89 / 255.0f, 1};
    static constexpr Color msLabelHighlightColor = WHITE;

    UILabel();

    const std::string& text() const { return mText; }
    void text(const std::string& value);
    /// Off: symbols are plain text.
    bool supportEncoding() const { return mEncoding; }
    void supportEncoding(bool on);

    // It has a font of one kind or the other.
    Font* trueTypeFont() const { return mTrueTypeFont; }
    void trueTypeFont(Font* font);
    UIFont* bitmapFont() const { return mFont; }
    void bitmapFont(UIFont* font);
    Object* ambigiousFont() const;
    /// A font, a bitmap font or the node of one; anything else takes the font away.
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
    /// 0: any number.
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
    /// What it shows, symbols included, with a line feed where it breaks.
    std::string processedText() const;
    /// After shrinking.
    int finalFontSize() const;
    /// Whether it would show that text whole, as it is now and without shrinking.
    bool Fits(const std::string& text) const;
    /// What of a text one line of that width would show; it ends at 0 when no character fits. The rest is not read.
    TextLayout::Line FitOnLine(std::string_view text, int width) const;
    /// Where the shown characters stand around its node; symbols are none, line feeds are.
    std::vector<PlacedCharacter> PlaceCharacters() const;
    /// The foot of a caret before that byte of the text, and the byte whose caret is nearest to a point.
    vec2 CaretPosition(std::size_t offset) const;
    std::size_t CaretOffsetAt(const vec2& localPoint) const;
    /// The nearest character, or if `precise` the one under the point; -1 for none.
    int GetCharacterIndexAtPosition(const vec3& worldPoint, bool precise) const;
    /// Empty for none.
    std::string GetUrlAtPosition(const vec3& worldPoint) const;

    /// Only so many are drawn; text and measures stay. Below 0: all.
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
    /// It takes the size of its text unwrapped.
    void MakePixelPerfect() override;
    void MarkAsChanged() override;
    void OnFill(Verts& verts, UVs& uvs, Cols& cols) override;
    /// Appends a copy of the vertices, and makes the vertices themselves its shadow.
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
    /// The lowest and the highest that its panel shows of it, if it is too long to be printed whole.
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
    std::optional<vec2> mPrintedHeights; // none: all of it
    mutable TextLayout mLayout;
    mutable bool mIsLayoutStale = true;
};

} // namespace engine
