/*
 * Ties an effect to the dialog in which it hangs. InitPanelSetting finds the panel above the node,
 * WantedQueue derives the first render queue from it or from a widget, and ResetRenderQueue has
 * the bound UIEffectSetting apply that. Enabled nodes stand in a shared list, through which
 * LateUpdateUIEffectNode follows changes of queue, depth and alpha. Init binds a setting and
 * Unbind removes it, while Destroyed runs the end callback, both at a real end and when EndAll
 * prepares a tree for its next use.
 */
#include "ui/dialog/effects/uieffectnode.h"

#include "engine/core/fields.h"
#include "engine/widgets/drawing/uidrawcall.h"
#include "engine/widgets/pass.h"
#include "engine/widgets/uiinvisiblewidget.h"
#include "engine/widgets/wivelmath.h"
#include "frame/zoroot.h"
#include "ui/dialog/effects/uieffectclipper.h"
#include "ui/dialog/effects/uieffectsetting.h"
#include "ui/dialog/settings/dlgpanelsetting.h"
#include "ui/dialog/uitypes.h"

namespace
{

const auto effectNodeType = engine::Register<UIEffectNode>("ZoDialog.UIEffectNode").Base<engine::Component>();

constexpr char INVISIBLE_WIDGET_NAME[] = "_InvisibleWidget";
constexpr double LARGEST_EFFECT_QUEUE = 1e9;

} // namespace

// Constructor and destructor stand here because the header only declares the classes that some of
// the Ref members point to.
UIEffectNode::UIEffectNode() = default;
UIEffectNode::~UIEffectNode() = default;

// Its effect

void UIEffectNode::Init(UIEffectSetting* setting)
{
    HOOK_VOID(this, setting);
    mUIEffectSetting = setting;
    InitPanelSetting(); // it may have been woken elsewhere for this effect
    InitEffectClipper();
    InitInvisibleWidget();
}

void UIEffectNode::Unbind(const UIEffectSetting* setting)
{
    // Both members are compared first, so that an effect which ends late cannot remove the setting
    // or the callback of its successor.
    if (mUIEffectSetting.Identity() == setting)
        mUIEffectSetting = nullptr;
    if (mOnDestroyCallback.Target() == setting)
        mOnDestroyCallback = nullptr;
}

void UIEffectNode::SetLoadingEffect(bool isLoading)
{
    HOOK_VOID(this, isLoading);
    mIsLoadingEffect = isLoading;
    // The number also rises when loading is switched off. A load that noted 3 and finds 4 after
    // EndAll knows that the node no longer waits for it.
    ++mLoading;
}

void UIEffectNode::InitPanelSetting()
{
    HOOK_VOID(this);
    engine::Node* const parent = GetNode() ? GetNode()->Parent() : nullptr;
    // The search starts at the parent, since with asUIPanel the node has a panel of its own that
    // must not be taken for the dialog's.
    const auto before = std::exchange(mPanel, ZoDraxTools::FindInParents<engine::UIPanel>(parent, true));
    if (mPanel != before)
        mInvisibleWidget = nullptr; // so that its own panel is placed anew
    mPanelSetting = ZoDraxTools::FindInParents<DlgPanelSetting>(parent, true);
}

void UIEffectNode::InitEffectClipper()
{
    HOOK_VOID(this);
    if (clipInUIPanel && (mUIEffectClipper = ZoDraxTools::GetOrAddComponent<UIEffectClipper>(GetNode())))
        mUIEffectClipper->Init();
}

void UIEffectNode::ResetEffectClipper()
{
    HOOK_VOID(this);
    if (mUIEffectClipper)
        mUIEffectClipper->ResetRenders();
}

void UIEffectNode::InitInvisibleWidget()
{
    HOOK_VOID(this);
    if (!asUIPanel || !GetNode())
        return;
    mSelfPanel = ZoDraxTools::GetOrAddComponent<engine::UIPanel>(GetNode());
    if (mPanelSetting)
        mPanelSetting->AddUIPanel(mSelfPanel);
    // Registration above is repeated in each call, but the depth and the child are set up once.
    // InitPanelSetting and Destroyed reset the field to have that done again.
    if (mInvisibleWidget)
        return;
    if (mPanel)
        mSelfPanel->depth(OffsetDepth(mPanel->depth(), 1));
    // The child may be left from an earlier use of the node, so it is looked up before a new one
    // is made.
    engine::Ref<engine::Node> node = GetNode()->Find(INVISIBLE_WIDGET_NAME);
    if (!node)
    {
        node = ZoDraxTools::NewStellet(INVISIBLE_WIDGET_NAME);
        engine::WivelMath::MarkAsContentIgnore(node, engine::WivelMath::ContentIgnoreMark::IgnoreSelf);
        ZoDraxTools::SetChildIdentity(GetNode(), node);
    }
    mInvisibleWidget = ZoDraxTools::GetOrAddComponent<engine::UIInvisibleWidget>(node);
}

void UIEffectNode::Show(bool isShow)
{
    HOOK_VOID(this, isShow);
    if (GetNode())
        GetNode()->Activate(isShow);
}

void UIEffectNode::SetOnDestoryCallback(engine::Callback<void()> callback)
{
    HOOK_VOID(this, callback);
    mOnDestroyCallback = std::move(callback);
}

void UIEffectNode::EndAll(engine::Node* root)
{
    const auto found = ZoDraxTools::GetComponentsInChildren<UIEffectNode>(root, true);
    // Ending an effect can destroy other nodes or change the search result, so the loop holds its
    // own Refs and tests each one.
    for (const engine::Ref<UIEffectNode>& node : std::vector<engine::Ref<UIEffectNode>>(found.begin(), found.end()))
    {
        if (!node)
            continue;
        // This comes before Destroyed, so that a load still under way is already outdated when the
        // end callback runs.
        node->SetLoadingEffect(false);
        node->Destroyed();
        const auto others = ZoDraxTools::GetComponentsInChildren<UIEffectSetting>(node->GetNode(), true);
        for (const auto& effect : std::vector<engine::Ref<UIEffectSetting>>(others.begin(), others.end()))
            if (effect) // the node knew only its last one
                effect->DestroyEffect();
    }
}

// The queues

const engine::UIDrawCall* UIEffectNode::ReferenceDrawCall() const
{
    return RenderQueueWidget ? RenderQueueWidget->drawCall() : nullptr;
}

std::optional<int> UIEffectNode::WantedQueue() const
{
    const engine::UIDrawCall* const call = ReferenceDrawCall();
    if (!call && !mPanel)
        return std::nullopt;
    // A panel that starts at 3000 with a DepthPanelDiff of 1 gives 3001. The sum is made in
    // double, so that a large difference cannot overflow an int before it is limited to 0 through
    // LARGEST_EFFECT_QUEUE.
    const double queue = double(call ? call->renderQueue() : mPanel->startingRenderQueue) + DepthPanelDiff;
    return static_cast<int>(std::min(std::max(queue, 0.0), LARGEST_EFFECT_QUEUE));
}

bool UIEffectNode::ResetRenderQueue(bool forceReset)
{
    HOOK(this, forceReset);
    const std::optional<int> queue = WantedQueue();
    // With nothing to apply, the result is UseDepth itself: false if the node leaves queues alone,
    // true if only the reference or the effect is lacking.
    if (!UseDepth || !queue || !mUIEffectSetting)
        return UseDepth;
    mStartRenderQueue = *queue;
    return mUIEffectSetting->ResetQueue(forceReset);
}

void UIEffectNode::SetRenderQueueRange(int min, int max)
{
    HOOK_VOID(this, min, max);
    minRenderQueue = min;
    maxRenderQueue = max;
    if (!asUIPanel || !mSelfPanel)
        return;
    mSelfPanel->renderQueue = engine::UIPanel::RenderQueue::Explicit;
    // The node's own panel starts at the last queue of the effect: a range of 3001 to 3004 puts it
    // at 3004.
    mSelfPanel->startingRenderQueue = max;
}

void UIEffectNode::LateUpdateUIEffectNode()
{
    HOOK_VOID();
    engine::StepAll(msUIEffectNodes, &UIEffectNode::_LateUpdate);
}

void UIEffectNode::_LateUpdate()
{
    HOOK_VOID(this);
    // Without a widget or panel to go by, value_or yields the current queue, so nothing is reset.
    if (UseDepth && mUIEffectSetting && WantedQueue().value_or(mStartRenderQueue) != mStartRenderQueue)
        ResetRenderQueue(false);
    if (fixedRenderQueue && UseDepth && mUIEffectSetting && mPanel && !ReferenceDrawCall())
    {
        // It stays where this frame's pass has put it, until its dialog gets another depth.
        const int depth = mPanel->depth();
        // The first time there is no stored depth, so the panel stays. If the depth goes from 5 to
        // 8, the panel is automatic for one pass; in the next step the stored 8 matches and it is
        // fixed again.
        const bool stays = std::exchange(mFixedDepth, depth).value_or(depth) == depth;
        mPanel->renderQueue = stays ? engine::UIPanel::RenderQueue::StartAt : engine::UIPanel::RenderQueue::Automatic;
    }
    UpdateShowOrHideByAlpha();
}

void UIEffectNode::UpdateShowOrHideByAlpha()
{
    HOOK_VOID(this);
    // An alpha equal to the threshold hides the effect. The setting is switched and not this node,
    // which would leave the list when disabled and could not bring the effect back.
    if (showHideByAlpha && alphaUIRect && mUIEffectSetting)
        mUIEffectSetting->Show(showHideAlpha < alphaUIRect->finalAlpha());
}

// Its life

void UIEffectNode::Created()
{
    HOOK_VOID(this);
    InitPanelSetting();
}

void UIEffectNode::First()
{
    HOOK_VOID(this);
    ResetRenderQueue(true);
    if (showHideByAlpha && !alphaUIRect)
        alphaUIRect = ZoDraxTools::FindInParents<engine::UIRect>(GetNode(), true);
}

void UIEffectNode::Enabled()
{
    HOOK_VOID(this);
    // The node may have come under another panel since it was last enabled.
    InitPanelSetting();
    InitInvisibleWidget(); // before dialogs come above, since of panels at one depth the later one is on top
    msUIEffectNodes.push_back(this);
}

void UIEffectNode::Disabled()
{
    HOOK_VOID(this);
    // Only a node that has fixed its panel's queue has a depth stored here, so other panels are
    // left as they are.
    if (std::exchange(mFixedDepth, std::nullopt) && mPanel) // its dialog may come back above others
        mPanel->renderQueue = engine::UIPanel::RenderQueue::Automatic;
    // The list holds plain pointers, so a node must leave it before it is gone.
    std::erase(msUIEffectNodes, this);
}

void UIEffectNode::Destroyed()
{
    HOOK_VOID(this);
    if (ZoRoot::isDestroyed)
        return;
    if (mPanelSetting && mSelfPanel)
        mPanelSetting->RemoveUIPanel(mSelfPanel);
    // Makes InitInvisibleWidget place the panel anew when the node is used again.
    mInvisibleWidget = nullptr;
    // The callback is taken out before it runs, so ending the effect early and destroying the node
    // later calls it only once.
    std::exchange(mOnDestroyCallback, nullptr)();
}

void UIEffectNode::Dead()
{
    // Drops the callback without running it; ending the effect is the work of Destroyed.
    mOnDestroyCallback = nullptr;
    mUIEffectSetting = nullptr;
    Component::Dead();
}

void UIEffectNode::Describe(engine::Fields& f)
{
    f("UseDepth", UseDepth);
    f("DepthPanelDiff", DepthPanelDiff);
    f("RenderQueueWidget", RenderQueueWidget);
    f("fixedRenderQueue", fixedRenderQueue);
    f("asUIPanel", asUIPanel);
    f("clipInUIPanel", clipInUIPanel);
    f("showHideByAlpha", showHideByAlpha);
    f("showHideAlpha", showHideAlpha);
    f("alphaUIRect", alphaUIRect);
}
