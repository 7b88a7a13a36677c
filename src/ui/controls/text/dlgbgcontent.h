#pragma once

#include "engine/widgets/uiwidget.h"
#include "ui/dialog/settings/dlgviewbasesetting.h"

/// Fits a background around all widgets below another node.
class DlgBgContent : public DlgViewBaseSetting
{
public:
    engine::Ref<engine::UIWidget> bg; // null: the node's own
    /// The node whose widgets the background encloses. It must be neither the background's node nor one above that.
    engine::Ref<engine::Transform> targetRoot;
    /// Added to the places of the edges, so a margin on the left or at the bottom is a negative number.
    int padLeft = 0, padRight = 0, padBottom = 0, padTop = 0;
    bool ignoreDisabled = true;
    /// Whether the background is fitted anew in every frame.
    bool autoUpdate = true;

    /// Fits the background now, or when the node is next active.
    void UpdateBgContent();
    // These count from the next update on.
    void SetPadLeft(int pad);
    void SetPadRight(int pad);
    void SetPadBottom(int pad);
    void SetPadTop(int pad);
    engine::vec2 GetBgContentSize() const;
    /// The message that a list sends to a cell before it measures it.
    void UpdateAnchors();

    void _UpdateView() override;
    void Tick() override;
    void First() override;
    void Enabled() override;
    void Describe(engine::Fields& f) override;

private:
    /// What is wrong with the layout; null for nothing.
    const char* Mistake();
    void Fit();

    bool mStarted = false;
    std::int32_t mFits = 0; // under way, which send the message to this node too
};
