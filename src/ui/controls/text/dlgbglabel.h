#pragma once

#include "engine/widgets/text/uilabel.h"
#include "ui/dialog/settings/dlgviewbasesetting.h"

/// Fits a background to the text of a label, as for a speech bubble.
class DlgBgLabel : public DlgViewBaseSetting
{
public:
    engine::Ref<engine::UIWidget> bg;
    engine::Ref<engine::UILabel> label;
    // Only the values that these have when the node is created count.
    int padLeft = 22, padRight = 0, padBottom = 0, padTop = 40;
    int maxLength = 100; // the label's width
    /// Whether the background's width follows the text too, and not only its height.
    bool autoWidth = true;
    engine::UIWidget::Pivot Pivot = engine::UIWidget::Pivot::TopLeft;

    virtual void SetText(const std::string& text);
    // Fits the background to the text, or to a size, to which the paddings are added.
    virtual void SetWidget();
    void SetWidget(int width, int height);
    // The size of the background
    int GetHeight() const;
    int GetWidth() const;
    void SetBgColor(const engine::Color& color);
    void ShowBg(bool isShow);
    void ApplyMaxLength();
    void InitOffset();
    /// The way from the label's node to the background's.
    engine::vec3 GetOffByPivot(engine::UIWidget::Pivot pivot) const;

    void Tick() override;
    void Created() override;
    void Describe(engine::Fields& f) override;

protected:
    /// Places the background beside the label's node, which stands at its parent's origin.
    void PlaceBg(engine::UIWidget::Pivot pivot);

    int mOriBgWidth = 0, mOffsetHeight = 0, mOffsetWidth = 0;

private:
    std::string mLastText;
    std::optional<float> mOriAlpha; // none: it was never hidden
};
