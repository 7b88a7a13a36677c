#pragma once

#include "ui/controls/text/dlgbgcontent.h"
#include "ui/controls/text/dlgbgrichlabel.h"
#include "ui/dialog/object/zodlgviewbase.h"

// The wrappers of the three settings that fit a background.

class ZoDlgBgContent : public ZoDlgViewBase
{
public:
    void UpdateBgContent();

    // These move an edge of the background, from the next update on: to the right, or up, for positive numbers.
    void SetPadLeft(int pad);
    void SetPadRight(int pad);
    void SetPadBottom(int pad);
    void SetPadTop(int pad);

    engine::vec2 GetBgContentSize() const;

private:
    DlgBgContent* mBgContent() const { return Wrapped<DlgBgContent>(); }
};

class ZoDlgBgLabel : public ZoDlgViewBase
{
public:
    void SetText(const std::string& text);
    int GetHeight() const;
    int GetWidth() const;
    void SetBgColor(const engine::Color& color);

private:
    DlgBgLabel* mBgLabel() const { return Wrapped<DlgBgLabel>(); }
};

class ZoDlgBgRichLabel : public ZoDlgBgLabel
{
public:
    float SpriteAnimDeltaTime() const;
    void SpriteAnimDeltaTime(float seconds);
    void SetAtlas(engine::UIAtlas* atlas);
    void BeginTypewriterEffect();
    void FinishTypewriterEffect();

private:
    DlgBgRichLabel* mBgRichLabel() const { return Wrapped<DlgBgRichLabel>(); }
};
