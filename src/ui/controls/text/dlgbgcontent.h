#pragma once

#include "engine/widgets/uiwidget.h"
#include "ui/dialog/settings/dlgviewbasesetting.h"

/// Fits a background around all widgets below another node.
class DlgBgContent : public DlgViewBaseSetting
{
public:
    engine::Ref<engine::UIWidget> bg; // none: the node's own
    /// Neither the background's node nor one above it.
    engine::Ref<engine::Transform> targetRoot;
    /// Added to the edges: a margin on the left or at the bottom is negative.
    int padLeft = 0, padRight = 0, padBottom = 0, padTop = 0;
    bool ignoreDisabled = true;
    /// In every frame.
    bool autoUpdate = true;

    /// Now, or when the node is next active.
    void UpdateBgContent();
    // From the next update on.
    void SetPadLeft(int pad);
    void SetPadRight(int pad);
    void SetPadBottom(int pad);
    void SetPadTop(int pad);
    engine::vec2 GetBgContentSize() const;

    void _UpdateView() override;
    void Tick() override;
    void First() override;
    void Enabled() override;
    void Describe(engine::Fields& f) override;

private:
    /// What is wrong with the layout; null for nothing.
    const char* Mistake() const;

    bool mStarted = false;
};
