#pragma once

#include "engine/widgets/uipanel.h"
#include "engine/widgets/uiwidget.h"

class DlgPanelSetting;
class UIEffectClipper;
class UIEffectSetting;

/// Stands on a node under which an effect hangs. An effect is no widget and draws itself, so this component keeps its
/// render queues just above that of a widget or of the panel.
class UIEffectNode : public engine::Component
{
public:
    bool UseDepth = true;
    int DepthPanelDiff = 1;
    engine::Ref<engine::UIWidget> RenderQueueWidget; // null: above the start of the panel
    bool fixedRenderQueue = false;                   // the panel keeps its starting queue, until it gets another depth
    /// Makes the node a panel itself, so that later panels are drawn above the effect.
    bool asUIPanel = false;
    bool clipInUIPanel = false;
    /// The effect is active while the rect's alpha is above the threshold.
    bool showHideByAlpha = false;
    float showHideAlpha = 0.1f;
    engine::Ref<engine::UIRect> alphaUIRect;
    int minRenderQueue = -1, maxRenderQueue = -1; // the range that the effect's materials take

    UIEffectNode();
    ~UIEffectNode() override;

    static void LateUpdateUIEffectNode();
    /// Ends the effects on a node and below it, also those that are still loading, before its next use.
    static void EndAll(engine::Node* root);
    virtual void _LateUpdate();

    void Init(UIEffectSetting* setting);
    /// Called when the effect's instance is given back: its setting no longer serves this node.
    void Unbind(const UIEffectSetting* setting);
    void InitPanelSetting();
    void InitEffectClipper();
    void InitInvisibleWidget();
    bool ResetRenderQueue(bool forceReset);
    void ResetEffectClipper();
    void UpdateShowOrHideByAlpha();
    int GetStartRenderQueue() const { return mStartRenderQueue; }
    void SetRenderQueueRange(int min, int max);
    void Show(bool isShow);
    void SetOnDestoryCallback(engine::Callback<void()> callback);
    void SetLoadingEffect(bool isLoading);
    bool IsLoadingEffect() const { return mIsLoadingEffect; }
    /// Another number after each SetLoadingEffect, so that an effect that comes late can tell.
    int Loading() const { return mLoading; }

    void Created();
    void First();
    void Enabled();
    void Disabled();
    /// Ends the node's effect. Also called before a tree is parked or emptied, so that the instance can go back to the
    /// pool.
    void Destroyed();
    void Describe(engine::Fields& f) override;

protected:
    void Dead() override;

private:
    const engine::UIDrawCall* ReferenceDrawCall() const;
    /// The render queue at which the effect should start; nothing when there is no widget or panel to go by.
    std::optional<int> WantedQueue() const;

    static inline std::vector<UIEffectNode*> msUIEffectNodes;

    int mStartRenderQueue = -1;
    std::optional<int> mFixedDepth; // the panel's, at which it keeps its starting queue
    engine::Ref<engine::UIPanel> mPanel, mSelfPanel;
    engine::Ref<DlgPanelSetting> mPanelSetting;
    engine::Ref<engine::UIWidget> mInvisibleWidget;
    engine::Ref<UIEffectSetting> mUIEffectSetting;
    engine::Ref<UIEffectClipper> mUIEffectClipper;
    engine::Callback<void()> mOnDestroyCallback;
    bool mIsLoadingEffect = false;
    int mLoading = 0;
};
