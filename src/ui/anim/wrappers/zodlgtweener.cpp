/*
 * Passes script calls on to the tweener component behind the wrapper, which is looked up anew for
 * each call. Without one the getters give 0, false or Linear, and the setters do nothing.
 */
#include "ui/anim/wrappers/zodlgtweener.h"

#include "ui/controls/forward.h"
#include "ui/dialog/object/zodlginternaltools.h"

namespace
{
const auto tweenerWrappers =
    WrapperClass<ZoDlgTweener, ZoWivelObject>("ZoDialog.ZoDlgTweener").OfComponent<engine::UITweener>();
} // namespace

void ZoDlgTweener::SetOnFinishedCallback(const Action& callback)
{
    HOOK_VOID(this, callback);
    if (engine::UITweener* tweener = mTweener())
    {
        // An empty callback removes every handler on the tweener, including those that were not
        // set through this wrapper.
        if (callback)
            tweener->SetOnFinished(callback);
        else
            tweener->onFinished.Clear();
    }
}

void ZoDlgTweener::OnRelease()
{
    HOOK_OVER_VOID(ZoWivelObject::OnRelease(), this);
    ZoWivelObject::OnRelease();
    // The handler is kept by the tweener and not by this wrapper, so without the clearing a play
    // that ends after the release would still call it.
    if (engine::UITweener* tweener = mTweener())
        tweener->onFinished.Clear();
}

// clang-format off
FORWARD(ZoDlgTweener, mTweener, ResetToBeginning, ())
FORWARD(ZoDlgTweener, mTweener, RestToEnd, ())
FORWARD(ZoDlgTweener, mTweener, Play, (bool forward), forward)
FORWARD(ZoDlgTweener, mTweener, PlayForward, ())
FORWARD_QUERY_AS(ZoDlgTweener, mTweener, bool, enabled, (), IsEnabled(), false)
FORWARD_AS(ZoDlgTweener, mTweener, enabled, (bool on), Enable(on), on)
FORWARD_FIELD(ZoDlgTweener, mTweener, float, duration, 0)
FORWARD_FIELD(ZoDlgTweener, mTweener, float, delay, 0)
FORWARD_PROPERTY(ZoDlgTweener, mTweener, float, tweenFactor, 0)
FORWARD_FIELD(ZoDlgTweener, mTweener, ZoDlgTweener::Method, method, Method::Linear)
FORWARD_FIELD(ZoDlgTweener, mTweener, int, tweenGroup, 0)
// clang-format on
