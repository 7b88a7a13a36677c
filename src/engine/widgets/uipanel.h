#pragma once

#include "engine/widgets/uirect.h"

#include <optional>

namespace engine
{

struct ClipStack;
class UIDrawCall;
class UIWidget;

/// Draws the widgets below it, up to the next panels: it clips them and joins them into draw calls.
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
        Automatic, // after the queues of the panels before it
        StartAt,
        Explicit // all draw calls are in the same queue
    };

    /// The enabled panels by depth. Of equal ones, the one that was enabled first comes first.
    static inline std::vector<UIPanel*> list;

    RenderQueue renderQueue = RenderQueue::Automatic;
    int startingRenderQueue = 3000;
    bool widgetsAreStatic = false; // only kept
    /// Whether content that is kept inside also stays clear of the fading border.
    bool softBorderPadding = true;
    /// Called whenever the clip offset changes, unless callOnMoveWhenClipRegionChangeThisTime is off for that change.
    Callback<void(UIPanel*)> onClipMove;
    bool callOnMoveWhenClipRegionChangeThisTime = true;

    UIPanel();
    ~UIPanel() override;

    int depth() const { return mDepth; }
    void depth(int value);
    /// Draws the panel directly above that one at most. Null takes this back, and so does enabling the panel anew.
    void StayWith(const UIPanel* other);
    float alpha() const override { return mAlpha; }
    void alpha(float value) override;

    Clipping clipping() const { return mClipping; }
    void clipping(Clipping value);
    bool HasClipping() const { return mClipping != Clipping::None; }
    /// The region's centre x and y, its width and its height.
    const vec4& baseClipRegion() const { return mClipRange; }
    void baseClipRegion(const vec4& region);
    const vec2& clipOffset() const { return mClipOffset; }
    void clipOffset(const vec2& offset);
    /// The base region moved by the clip offset. Without clipping it is the screen.
    vec4 finalClipRegion() const;
    const vec2& clipSoftness() const { return mClipSoftness; }
    void clipSoftness(const vec2& softness);
    float width() const { return finalClipRegion().z; }
    float height() const { return finalClipRegion().w; }
    vec4 LocalArea() const override;
    /// Without clipping it is that of the whole UI.
    const Transform& Space() const override;
    Corners worldCorners() const override;
    /// Whether a point is visible: neither this panel nor one above clips it away.
    bool IsVisible(const vec3& worldPoint) const;

    /// The area in which content is kept: the final region, without the fading border if softBorderPadding is set.
    vec4 ContentArea() const;
    /// How far content with these corners has to move to lie inside the region, or to cover it if it is larger.
    vec3 CalculateConstrainOffset(const vec2& min, const vec2& max) const;
    /// Moves a node so that the widgets below it lie inside the region, at once or with a spring. True when it had to
    /// move.
    bool ConstrainTargetToBounds(Transform* target, bool immediate);

    /// The widgets in the order in which the last pass has drawn them.
    std::vector<UIWidget*> widgets() const;
    const std::vector<Ref<UIDrawCall>>& drawCalls() const { return mDrawCalls; }

    /// Switches the panel's updates on or off. While they are off nothing is drawn, and neither the panel nor its
    /// widgets cost any time.
    void SetUpdatePanel(bool isUpdate);
    bool IsUpdatePanel() const;
    /// Marks a panel that the main camera draws. The render queues of such panels are counted separately.
    void MarkRenderByMainCamera(bool isRenderByMainCamera);
    // These three take effect in the next pass.
    void SortWidgets() { mNeedsSort = true; }
    void RebuildAllDrawCalls();
    /// Lets all widgets fill themselves again. The pass may then run a second time in this frame.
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

    /// A widget of the panel. One that leaves makes a gap.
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
    std::optional<std::pair<int, std::uint64_t>> mHighestPlace; // a depth and an enable number
    float mAlpha = 1;
    Clipping mClipping = Clipping::None;
    vec4 mClipRange{0, 0, 300, 200};
    vec2 mClipOffset{0}, mClipSoftness{4};
    bool mIsUpdatePanel = true;
    bool mIsRenderByMainCamera = false;

    std::vector<Member> mMembers;
    Ref<Transform::MoveFlag> mMoveFlag = Make<Transform::MoveFlag>(); // set when one of the widgets' nodes moves
    std::vector<Ref<UIDrawCall>> mDrawCalls;
    std::uint64_t mEnableNumber = 0;
    std::uint32_t mFontRebuilds = 0;
    int mLayer = -1;
    bool mHasChangedWidgets = true, mNeedsSort = true, mRebuild = true;

    static inline int msUpdateFrame = -1;
    static inline bool msIsInPass = false;
};

} // namespace engine
