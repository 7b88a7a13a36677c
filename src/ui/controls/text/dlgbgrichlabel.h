#pragma once

#include "ui/controls/text/dlgbglabel.h"
#include "ui/controls/text/dlgrichlabel.h"

/// A background label whose label is a rich one.
class DlgBgRichLabel : public DlgBgLabel
{
public:
    /// The node that is moved so that the whole block stands by the pivot; may be null.
    engine::Ref<engine::Transform> Offset;
    float SpriteAnimDeltaTime = 0.2f;
    /// Shows TestLabel in the layout's preview, outside the game.
    bool TestOnStart = false;
    std::string TestLabel = "test";

    DlgRichLabel* GetRichLabel();
    DlgRichLabel* InitRichLabel();
    void SetText(const std::string& text) override;
    using DlgBgLabel::SetWidget;
    void SetWidget() override;
    engine::vec3 GetOffsetPositionByPivot(int width, int height) const;
    /// Sets the atlas of the pictures inside the text, from the next text on.
    void SetAtlas(engine::UIAtlas* atlas);
    /// Only moves the background's node: under the offset node, or without `isAutoWidth` under this setting's own.
    void SetAutoWidth(bool isAutoWidth);
    void BeginTypewriterEffect();
    void FinishTypewriterEffect();

    void _UpdateView() override;
    void First() override;
    void OnRelease() override;
    void Describe(engine::Fields& f) override;

private:
    std::string mText;
    engine::Ref<DlgRichLabel> mRichLabel;
};
