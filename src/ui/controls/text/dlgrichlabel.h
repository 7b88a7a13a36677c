#pragma once

#include "ui/controls/text/richtextprocessing.h"
#include "ui/dialog/settings/dlgviewbasesetting.h"

/// Shows its text as rich text in the place of the node's label, which only lends its width, pivot and style.
class DlgRichLabel : public DlgViewBaseSetting
{
public:
    engine::Ref<engine::UIAtlas> atlas; // of the pictures inside the text
    // Only the values that these three have at the first Init count.
    float spriteAnimDeltaTime = 0.2f;
    RichTextProcessing::SpriteSize spriteSize;
    bool UseResPool = true;
    /// Shows the text that the layout has given the label.
    bool UpdateOnStart = false;

    DlgRichLabel();
    ~DlgRichLabel() override;

    /// Prepares whatever is still missing to show a text.
    void Init();
    /// Shows a text now, or when the node is next active.
    void SetText(const std::string& text);
    int GetHeight() const;
    int GetWidth() const;
    void SetLocalPosition(const engine::vec3& localPos, bool updateOriginalPosition);
    /// For a pool that hands out a copy again: its next text finds its place as the first one of a new copy does.
    void BeginLike(const DlgRichLabel& original);
    engine::vec3 GetOffsetPositionByPivot() const;
    /// The way from the point of a block that the pivot names to its top left corner.
    static engine::vec3 OffsetByPivot(engine::UIWidget::Pivot pivot, const engine::vec2& size);

    void BeginTypewriterEffect();
    void FinishTypewriterEffect();
    bool IsPlayingTypewritingEffect() const;
    /// Sets the speed of the reveal. It counts only before the first text.
    void SetTypewriterEffectSpeed(int charsPerSecond);
    void SetTypewriterFinishCallBack(const engine::Callback<void()>& callback);

    void _UpdateView() override;
    void First() override;
    void OnRelease() override;
    void Describe(engine::Fields& f) override;

private:
    RichTextProcessing* Processing();

    engine::Ref<engine::UILabel> mLabel;
    engine::Ref<RichTextProcessing> mTextProc;
    std::string mText;
    engine::UIWidget::Pivot mOriPivot = engine::UIWidget::Pivot::TopLeft;
    engine::vec3 mOriPos{0};
    engine::vec3 mPlace{0}; // where the node was put last
};
