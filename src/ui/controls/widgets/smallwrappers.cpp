/*
 * Gives scripts thin wrappers around effect nodes, tween players, text lists and mesh texts. The
 * FORWARD_VIEW lines define the accessors that the header can only declare, since it knows the
 * wrapped types just by forward declarations. The lines after each one send their calls through
 * that accessor.
 */
#include "ui/controls/widgets/smallwrappers.h"

#include "engine/widgets/text/meshtext.h"
#include "engine/widgets/text/uitextlist.h"
#include "engine/widgets/tween/uiplaytween.h"
#include "ui/controls/forward.h"
#include "ui/dialog/effects/uieffectnode.h"
#include "ui/dialog/object/zodlginternaltools.h"

namespace
{
const auto effectNodeWrappers =
    WrapperClass<ZoDlgEffectNode, ZoWivelObject>("ZoDialog.ZoDlgEffectNode").OfComponent<UIEffectNode>();
const auto playTweenWrappers =
    WrapperClass<ZoDlgPlayTween, ZoWivelObject>("ZoDialog.ZoDlgPlayTween").OfComponent<engine::UIPlayTween>();
const auto textListWrappers =
    WrapperClass<ZoDlgTextList, ZoWivelObject>("ZoDialog.ZoDlgTextList").OfComponent<engine::UITextList>();
const auto meshTextWrappers =
    WrapperClass<ZoDlgGlyphane, ZoWivelObject>("ZoDialog.ZoDlgGlyphane").OfSetting<engine::MeshText>();
} // namespace

// ResetRenderQueue takes nothing from the script and passes a fixed false to the effect node.
FORWARD_VIEW(ZoDlgEffectNode, mEffectNode, UIEffectNode)
FORWARD_AS(ZoDlgEffectNode, mEffectNode, ResetRenderQueue, (), ResetRenderQueue(false))

FORWARD_VIEW(ZoDlgPlayTween, mPlayTween, engine::UIPlayTween)
FORWARD(ZoDlgPlayTween, mPlayTween, Play, (bool isForward, bool forceResetToBegining), isForward, forceResetToBegining)
FORWARD(ZoDlgPlayTween, mPlayTween, Reset, (bool isBegin, bool isForceReset), isBegin, isForceReset)
FORWARD(ZoDlgPlayTween, mPlayTween, Stop, ())
FORWARD_FIELD(ZoDlgPlayTween, mPlayTween, bool, resetOnPlay, false)

void ZoDlgPlayTween::SetOnFinishedCallback(const Action& callback)
{
    HOOK_VOID(this, callback);
    if (engine::UIPlayTween* const tween = mPlayTween())
    {
        // An empty callback clears the handlers instead of being set as one, so a script can pass
        // it to be rid of the layout's handlers as well.
        if (callback)
            tween->onFinished.Set(callback);
        else
            tween->onFinished.Clear();
    }
}

// For ZoDlgGlyphane below, text is both getter and setter. The getter falls back to nullopt, so a
// script can tell a missing mesh text from an empty one.
FORWARD_VIEW(ZoDlgTextList, mTextList, engine::UITextList)
FORWARD(ZoDlgTextList, mTextList, Clear, ())
FORWARD(ZoDlgTextList, mTextList, Add, (const std::string& text), text)

FORWARD_VIEW(ZoDlgGlyphane, mGlyphane, engine::MeshText)
FORWARD_QUERY_AS(ZoDlgGlyphane, mGlyphane, std::optional<std::string>, text, (), text(), std::nullopt)
FORWARD(ZoDlgGlyphane, mGlyphane, text, (const std::string& value), value)
