/*
 * Registers the wrapper of DlgRichLabel and forwards text, size and typewriter calls to it. The
 * queries carry a fallback of 0 or false, for when mRichLabel has no setting to give.
 */
#include "ui/controls/text/zodlgrichlabel.h"

#include "ui/controls/forward.h"
#include "ui/dialog/object/zodlginternaltools.h"

namespace
{
const auto richLabelWrappers =
    WrapperClass<ZoDlgRichLabel, ZoDlgViewBase>("ZoDialog.ZoDlgRichLabel").OfSetting<DlgRichLabel>();
} // namespace

FORWARD(ZoDlgRichLabel, mRichLabel, SetText, (const std::string& text), text)
FORWARD_QUERY(ZoDlgRichLabel, mRichLabel, int, GetHeight, 0)
FORWARD_QUERY(ZoDlgRichLabel, mRichLabel, int, GetWidth, 0)
FORWARD(ZoDlgRichLabel, mRichLabel, SetTypewriterEffectSpeed, (int charsPerSecond), charsPerSecond)
FORWARD(ZoDlgRichLabel, mRichLabel, BeginTypewriterEffect, ())
FORWARD(ZoDlgRichLabel, mRichLabel, FinishTypewriterEffect, ())
FORWARD(ZoDlgRichLabel, mRichLabel, SetTypewriterFinishCallBack, (const Action& callback), callback)
FORWARD_QUERY(ZoDlgRichLabel, mRichLabel, bool, IsPlayingTypewritingEffect, false)
