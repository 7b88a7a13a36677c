/*
 * Registers script wrappers for the background settings and passes their calls on to the wrapped
 * setting. Each forwarding line names the wrapper, the accessor that fetches the setting, the
 * method and its arguments; queries add a value to fall back on. ZoDlgBgRichLabel derives from
 * ZoDlgBgLabel, so text, size and colour calls on it go through mBgLabel, while its sprite
 * animation and typewriter calls go through mBgRichLabel.
 */
#include "ui/controls/text/zodlgbglabel.h"

#include "ui/controls/forward.h"
#include "ui/dialog/object/zodlginternaltools.h"

namespace
{
const auto bgContentWrappers =
    WrapperClass<ZoDlgBgContent, ZoDlgViewBase>("ZoDialog.ZoDlgBgContent").OfSetting<DlgBgContent>();
const auto bgLabelWrappers = WrapperClass<ZoDlgBgLabel, ZoDlgViewBase>("ZoDialog.ZoDlgBgLabel").OfSetting<DlgBgLabel>();
// ZoDlgBgLabel, not ZoDlgViewBase, is named as the base, to match the class declaration.
const auto bgRichLabelWrappers =
    WrapperClass<ZoDlgBgRichLabel, ZoDlgBgLabel>("ZoDialog.ZoDlgBgRichLabel").OfSetting<DlgBgRichLabel>();
} // namespace

FORWARD(ZoDlgBgContent, mBgContent, UpdateBgContent, ())
FORWARD(ZoDlgBgContent, mBgContent, SetPadLeft, (int pad), pad)
FORWARD(ZoDlgBgContent, mBgContent, SetPadRight, (int pad), pad)
FORWARD(ZoDlgBgContent, mBgContent, SetPadBottom, (int pad), pad)
FORWARD(ZoDlgBgContent, mBgContent, SetPadTop, (int pad), pad)
FORWARD_QUERY(ZoDlgBgContent, mBgContent, engine::vec2, GetBgContentSize, engine::vec2(0))

FORWARD(ZoDlgBgLabel, mBgLabel, SetText, (const std::string& text), text)
FORWARD_QUERY(ZoDlgBgLabel, mBgLabel, int, GetHeight, 0)
FORWARD_QUERY(ZoDlgBgLabel, mBgLabel, int, GetWidth, 0)
FORWARD(ZoDlgBgLabel, mBgLabel, SetBgColor, (const engine::Color& color), color)

FORWARD_FIELD(ZoDlgBgRichLabel, mBgRichLabel, float, SpriteAnimDeltaTime, 0)
FORWARD(ZoDlgBgRichLabel, mBgRichLabel, SetAtlas, (engine::UIAtlas * atlas), atlas)
FORWARD(ZoDlgBgRichLabel, mBgRichLabel, BeginTypewriterEffect, ())
FORWARD(ZoDlgBgRichLabel, mBgRichLabel, FinishTypewriterEffect, ())
