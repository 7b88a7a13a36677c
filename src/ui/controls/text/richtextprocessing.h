#pragma once

#include "engine/core/steps.h"
#include "engine/widgets/sprites/uiatlas.h"
#include "engine/widgets/uiwidget.h"
#include "ui/controls/text/richmarkup.h"
#include "ui/controls/text/richpieces.h"

/// Lays a rich text (see RichMarkup) out as lines of labels and sprites, downward from its node. The node's own label
/// gives the line width and the style. It can reveal the pieces one after another.
class RichTextProcessing : public engine::Component
{
public:
    using RichTextInfoType = ::RichTextInfoType;
    using RichTextStruct = ::RichTextStruct;
    using Pivot = engine::UIWidget::Pivot;

    enum class SpriteSizeType
    {
        Original,
        Label, // a square of the font size
        Custom
    };
    struct SpriteSize
    {
        SpriteSizeType sizeType = SpriteSizeType::Original;
        engine::vec2 customSize{0};
        int localYOffset = 0; // for custom sizes
        /// Resized text is raised by this share of its height; but at 1 it is not raised.
        float resizeTextFactor = 0;

        void Describe(engine::Fields& f);
    };
    /// One label or sprite. It has no widget any more once the text is replaced.
    struct RichWidget : engine::Counted
    {
        float posX = 0;
        engine::Ref<engine::UIWidget> widget;
        RichTextInfoType type = RichTextInfoType::Invalid;

        void Set(float x, engine::UIWidget* piece);
        void Show(bool isShow);
        bool IsSprite() const;
        void SetLocalPosition(float x, float y);
        int GetHeight() const;
        // These give the piece a typewriter when it has none.
        void BeginTypewriterEffect();
        void FinishTypewriterEffect();
        bool IsPlayingTypewriterEffect();

    private:
        engine::TypewriterEffect* Typewriter() const;
    };
    struct RichLine
    {
        bool isEmpty = true;
        int height = 0, width = 0; // of its visible pieces
        std::vector<engine::Ref<RichWidget>> richWidgetList;
    };

    /// Whether labels are kept for the next text. To be set before the first one.
    bool UseResPool = true;
    engine::Callback<void()> TypewriterFinishCallBack;

    /// Lays out a new text, with short lines aligned by the pivot. An empty text changes nothing.
    void SetText(const std::string& text, engine::UIAtlas* atlas, Pivot pivot);
    int GetHeight() const;
    int GetWidth() const;
    const std::vector<RichLine>& Lines() const { return mRichLineList; }

    // These count for the sprites of later texts
    float SpriteAnimDeltaTime() const { return mSpriteAnimDeltaTime; }
    void SpriteAnimDeltaTime(float seconds) { mSpriteAnimDeltaTime = seconds; }
    void SetSpriteSize(const SpriteSize& spriteSize);

    // The reveal
    /// Hides the text and reveals it piece by piece, in real time; this waits while the node is hidden. A reveal that
    /// is still running is dropped without its callback.
    void BeginTypewriterEffect();
    /// Shows the whole text at once. The callback comes whether a reveal is running or not.
    void FinishTypewriterEffect();
    bool IsPlayingTypewritingEffect() const;
    /// The seconds that a character takes in a reveal; also the pause before each piece.
    float GetCharTypewritingTime() const;
    void ShowAll(bool isShow);

    void Enabled();
    void Late();

protected:
    void Dead() override;

private:
    static constexpr int OWN_FONT_SIZE = -1;

    bool TryInit();
    void Reset();
    void CreateAll(const std::vector<RichTextStruct>& segments);
    void CreateTextLabel(const std::string& run, int fontSize);
    engine::UILabel& CreateLabel(int fontSize);
    std::string_view CutLine(const engine::UILabel& label, std::string_view text, bool& isTooWide) const;
    int Room() const;
    void CreateSprite(const std::string& name);
    void SetSprite(engine::UISprite& sprite, const std::string& name);
    void StartLine();
    void AddStelletToLine(engine::UIWidget& widget, RichTextInfoType type, float width);
    void TakeLook(engine::UIWidget& piece) const;
    int HeightOf(const RichLine& line) const;
    void Sort();
    float RaiseOf(const RichWidget& piece) const;

    std::vector<engine::Ref<RichWidget>> AllPieces() const;
    void HideFrom(std::size_t first);
    engine::Steps PlayTypewriterEffect();
    engine::Steps PlayRichWidgetTypewriterEffect(engine::Ref<RichWidget> piece);
    engine::Steps RevealAll();
    engine::Steps Reveal(engine::Ref<RichWidget> piece);
    void EndTypewriterEffect();

    RichPieces mPieces;
    std::vector<RichLine> mRichLineList;
    float mPositionX = 0; // where the next piece goes on its line
    engine::Ref<engine::UIAtlas> mAtlas;
    Pivot mPivot = Pivot::Center;
    std::optional<SpriteSize> mSpriteSize;
    float mSpriteAnimDeltaTime = 0.2f;
    bool mIsPlayingTypewritingEffect = false;
    std::size_t mRevealedPieces = 0;

    // What the node's label says
    bool mIsInited = false, mResizeFreely = false, mIsGray = false, mIsHighlight = false;
    int mDepth = 0, mLabelHeight = 0, mLabelSpacingX = 0, mLabelSpacingY = 0;
    float mLineWidth = 0;
};
