#pragma once

#include "engine/widgets/text/uilabel.h"
#include "ui/dialog/settings/dlgviewbasesetting.h"

/// Fits a background to the text of a label, as for a speech bubble.
class DlgBgLabel : public DlgViewBaseSetting
{
public:
    engine::Ref<engine::UIWidget> bg;
    engine::Ref<engine::UILabel> label;
    // These count as they are when it is created.
    int padLeft = 22, padRight = 0, padBottom = 0, padTop = 40;
    int maxLength = 100; // the label's width
    /// Off: only the background's height follows the text.
    bool autoWidth = true;
    engine::UIWidget::Pivot Pivot = engine::UIWidget::Pivot::TopLeft;

    virtual void SetText(const std::string& text);
    /// Fits the background: to the text, and to a size without the paddings.
    virtual void SetWidget();
    void SetWidget(int width, int height);
    // Of the background.
    int GetHeight() const;
    int GetWidth() const;
    void SetBgColor(const engine::Color& color);
    void ShowBg(bool isShow);
    void ApplyMaxLength();
    void InitOffset();
    /// From the label to the background.
    engine::vec3 GetOffByPivot(engine::UIWidget::Pivot pivot) const;

    void Tick() override;
    void Created() override;
    void Describe(engine::Fields& f) override;

protected:
    /// Beside the label's node, which stands at its parent's origin.
    void PlaceBg(engine::UIWidget::Pivot pivot);

    int mOriBgWidth = 0, mOffsetHeight = 0, mOffsetWidth = 0;

private:
    std::string mLastText;
    float mOriAlpha = 1;
};
