#pragma once

#include "engine/widgets/uirect.h"

namespace engine
{

struct ClipStack;
class UIDrawCall;
class UIWidget;

/// Collects the widgets below it, up to the next panels, clips them and batches them into draw calls.
class UIPanel : public UIRect
{
public:
    enum class Clipping
    {
        None = 0,
        SoftClip = 3
    };
    enum class RenderQueue
    {
        Automatic, // goes on where the panels before it ended
        StartAt,
        Explicit // all its draw calls in one queue
    };

    /// The enabled ones by depth, equal ones in the order of their enabling.
    static inline std::vector<UIPanel*> list;

    RenderQueue renderQueue = RenderQueue::Automatic;
    int startingRenderQueue = 3000;
    bool widgetsAreStatic = false; // only kept
    /// Constrained content keeps clear of the fading border.
    bool softBorderPadding = true;
    /// Called inside the write of another clip offset, unless it is switched off for that one time.
    Callback<void(UIPanel*)> onClipMove;
    bool callOnMoveWhenClipRegionChangeThisTime = true;

    UIPanel();
    ~UIPanel() override;

    int depth() const { return mDepth; }
    void depth(int value);
    float alpha() const override { return mAlpha; }
    void alpha(float value) override;

    Clipping clipping() const { return mClipping; }
    void clipping(Clipping value);
    bool HasClipping() const { return mClipping != Clipping::None; }
    /// Centre x and y, width, height.
    const vec4& baseClipRegion() const { return mClipRange; }
    void baseClipRegion(const vec4& region);
    const vec2& clipOffset() const { return mClipOffset; }
    void clipOffset(const vec2& offset);
    /// The base region moved by the offset; the screen without clipping.
    vec4 finalClipRegion() const;
    const vec2& clipSoftness() const { return mClipSoftness; }
    void clipSoftness(const vec2& softness);
    float width() const { return finalClipRegion().z; }
    float height() const { return finalClipRegion().w; }
    vec4 LocalArea() const override;
    Corners worldCorners() const override;
    /// Whether neither this panel nor one above clips the point away.
    bool IsVisible(const vec3& worldPoint) const;

    /// Where constrained content belongs: the final region, less the fading border if that is kept clear.
    vec4 ContentArea() const;
    /// How far content with these corners has to move to lie inside the region, or to cover it if it is larger.
    vec3 CalculateConstrainOffset(const vec2& min, const vec2& max) const;
    /// Moves a node by that for the widgets below it, at once or on a spring. True when it had to.
    bool ConstrainTargetToBounds(Transform* target, bool immediate);

    /// In the order of drawing, as of the last pass.
    std::vector<UIWidget*> widgets() const;
    const std::vector<Ref<UIDrawCall>>& drawCalls() const { return mDrawCalls; }

    /// Off: nothing of it is drawn, and neither it nor its widgets cost any time.
    void SetUpdatePanel(bool isUpdate);
    bool IsUpdatePanel() const;
    /// Such panels count their render queues apart from the others.
    void MarkRenderByMainCamera(bool isRenderByMainCamera);
    // These three take effect in the next pass.
    void SortWidgets() { mNeedsSort = true; }
    void RebuildAllDrawCalls();
    /// Its widgets fill themselves anew too, and the pass may run again in this frame.
    void Refresh();

    static void LateUpdateUIPanels();
    void _LateUpdate();

    void Created();
    void Enabled() override;
    void Disabled() override;
    void Describe(Fields& f) override;

protected:
    void Place(const vec4& area) override;
    void Dead() override;

private:
    friend class UIWidget;

    /// A widget that leaves makes a gap.
    struct Member
    {
        UIWidget* widget = nullptr;
        const Transform* transform = nullptr;
        std::uint32_t version = 0;
    };

    void AddWidget(UIWidget& widget);
    void RemoveWidget(UIWidget& widget);
    void CloseGaps();
    void EnterList();
    UIPanel* ParentPanel() const;

    static void UpdateAll();
    static void AssignQueues();
    void UpdateSelf();
    void NoticeLosses();
    void UpdateWidgets();
    void ArrangeMembers();
    void FillAllDrawCalls();
    void DropDrawCalls(std::size_t from);
    ClipStack Clips() const;
    void UpdateDrawCalls(int sortOrder);

    int mDepth = 0;
    float mAlpha = 1;
    Clipping mClipping = Clipping::None;
    vec4 mClipRange{0, 0, 300, 200};
    vec2 mClipOffset{0}, mClipSoftness{4};
    bool mIsUpdatePanel = true;
    bool mIsRenderByMainCamera = false;

    std::vector<Member> mMembers;
    Ref<Transform::MoveFlag> mMoveFlag = Make<Transform::MoveFlag>(); // of all their nodes
    std::vector<Ref<UIDrawCall>> mDrawCalls;
    std::uint64_t mEnableNumber = 0;
    std::uint32_t mFontRebuilds = 0;
    int mLayer = -1;
    bool mHasChangedWidgets = true, mNeedsSort = true, mRebuild = true;

    static inline int msUpdateFrame = -1;
    static inline bool msIsInPass = false;
};

} // namespace engine
