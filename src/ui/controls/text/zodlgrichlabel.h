/*
 * Lets scripts set a rich label's text, read its size and run its typewriter effect, with the
 * calls passed on to the DlgRichLabel that mRichLabel fetches.
 */
#pragma once

#include "ui/controls/text/dlgrichlabel.h"
#include "ui/dialog/object/zodlgviewbase.h"

class ZoDlgRichLabel : public ZoDlgViewBase
{
public:
    void SetText(const std::string& text);
    int GetHeight() const;
    int GetWidth() const;

    void SetTypewriterEffectSpeed(int charsPerSecond);
    void BeginTypewriterEffect();
    void FinishTypewriterEffect();
    void SetTypewriterFinishCallBack(const Action& callback);
    bool IsPlayingTypewritingEffect() const;

private:
    DlgRichLabel* mRichLabel() const { return Wrapped<DlgRichLabel>(); }
};
