/*
 * Turns the widgets that changed into draw calls once a frame and gives those calls their render
 * queues. The first panel whose late step runs does the work for all: latecoming rects are placed,
 * the updating panels are brought up to date in list order, and the queues are numbered last.
 * Within a panel, changed or moved widgets renew their geometry and report whether a mesh or the
 * batches are stale; then come sorting, batching and the dirty meshes, in that order. The static
 * msIsInPass and msUpdateFrame are shared by the panels and keep the pass from running twice or
 * inside itself.
 */
#include "engine/widgets/uipanel.h"

#include "engine/core/time.h"
#include "engine/widgets/drawing/uidrawcall.h"
#include "engine/widgets/text/typeface.h"
#include "engine/widgets/uianchor.h"
#include "engine/widgets/uiwidget.h"
#include "script/hook.h"

// The late pass over all panels: from widgets that changed to draw calls in their render queues.
namespace engine
{

namespace
{

constexpr int FIRST_QUEUE = 3000, LAST_QUEUE = 1'000'000;
/// How often the pass runs at most. A font's texture may grow while the last label fills itself, and the others then
/// have to follow in the same frame.
constexpr int MOST_FONT_ROUNDS = 3;

/// Collects a panel's widgets in the order of the hierarchy.
void CollectWidgets(const Node& node, const UIPanel& panel, std::vector<UIWidget*>& widgets)
{
    for (const Ref<Component>& component : node.Components())
        if (auto* widget = dynamic_cast<UIWidget*>(component.Get()))
        {
            // A widget of another panel ends the walk of this branch, children included. A nested
            // panel on a node without widgets doesn't stop the walk by itself; the first widgets
            // below it do.
            if (widget->panel() != &panel)
                return;
            widgets.push_back(widget);
        }
    for (const Ref<Node>& child : node.Children())
        if (child->IsActive())
            CollectWidgets(*child, panel, widgets);
}

} // namespace

void UIPanel::LateUpdateUIPanels()
{
    HOOK_VOID();
    for (std::size_t i = 0; i < list.size(); ++i)
        list[i]->_LateUpdate();
}

void UIPanel::_LateUpdate()
{
    HOOK_VOID(this);
    // The exchange stores this frame's number and returns the old one, so the later panels of the
    // same frame stop here. A call from within the pass is turned away before it touches the
    // number.
    if (msIsInPass || std::exchange(msUpdateFrame, Time::FrameNumber()) == Time::FrameNumber())
        return;
    msIsInPass = true;
    UIAnchor::UpdateLatecomers();
    UIRect::UpdateLatecomers();
    for (int round = 0; round < MOST_FONT_ROUNDS; ++round)
    {
        // Taken before the round, as a fill may raise it. If it goes from 4 to 5, a second round
        // runs, in which the panels that still hold 4 tell their widgets; if it then stays 5, the
        // loop ends.
        const std::uint32_t rebuilds = Typeface::Rebuilds();
        UpdateAll();
        if (rebuilds == Typeface::Rebuilds())
            break;
    }
    msIsInPass = false;
    AssignQueues();
}

void UIPanel::UpdateAll()
{
    // The count is fixed beforehand, so panels appended during the round are not updated in it.
    // The second test covers a list that has shrunk meanwhile.
    for (std::size_t i = 0, count = list.size(); i < count && i < list.size(); ++i)
        if (list[i]->mIsUpdatePanel)
            try
            {
                Ref<UIPanel>(list[i])->UpdateSelf();
            }
            catch (...)
            {
                ReportException();
            }
}

void UIPanel::AssignQueues()
{
    int uiQueue = FIRST_QUEUE, mainCameraQueue = FIRST_QUEUE;
    for (std::size_t i = 0; i < list.size(); ++i)
    {
        UIPanel& panel = *list[i];
        if (!panel.mIsUpdatePanel)
            continue;
        int& next = panel.mIsRenderByMainCamera ? mainCameraQueue : uiQueue;
        // An automatic panel starts where the ones before it in its group ended: after three calls
        // at 3000 to 3002 it gets 3003. Other modes keep their own start but can still push the
        // counter up.
        if (panel.renderQueue == RenderQueue::Automatic)
            panel.startingRenderQueue = next;
        panel.UpdateDrawCalls(static_cast<int>(i));
        if (!panel.mDrawCalls.empty())
            next = std::max(next, panel.mDrawCalls.back()->renderQueue() + 1);
    }
}

void UIPanel::UpdateDrawCalls(int sortOrder)
{
    if (mDrawCalls.empty())
        return;
    const ClipStack clips = Clips();
    int queue = std::min(startingRenderQueue, LAST_QUEUE);
    for (const Ref<UIDrawCall>& call : mDrawCalls)
    {
        if (Node* node = call->GetNode())
            node->Layer(mLayer);
        call->Clips(clips);
        call->Order(queue, sortOrder);
        // Adds 0 or 1: with Explicit the calls share one queue, otherwise they count up from the
        // start, such as 3000, 3001, 3002. LAST_QUEUE caps only the start.
        queue += renderQueue != RenderQueue::Explicit;
    }
}

// One panel

void UIPanel::UpdateSelf()
{
    if (const int layer = GetNode()->Layer(); std::exchange(mLayer, layer) != layer)
        for (UIWidget* widget : widgets())
            widget->GetNode()->Layer(layer);
    NoticeLosses();
    UpdateWidgets();
    if (!IsActiveAndEnabled() || !mIsUpdatePanel) // by one of the widgets' calls
        return;

    // Sorting must come before filling, since batches are runs of neighbours in the sorted order
    // and ArrangeMembers itself asks for the rebuild. Both flags go down before the work.
    if (std::exchange(mNeedsSort, false))
        ArrangeMembers();
    if (std::exchange(mRebuild, false))
        FillAllDrawCalls();
    for (const Ref<UIDrawCall>& call : mDrawCalls)
        if (call->mIsDirty)
            call->UpdateMesh();
}

/// Notices glyphs that have moved, assets that were unloaded, and draw calls that somebody has destroyed.
void UIPanel::NoticeLosses()
{
    if (std::exchange(mFontRebuilds, Typeface::Rebuilds()) != Typeface::Rebuilds())
        for (UIWidget* widget : widgets())
            widget->OnFontRebuilt();
    if (std::ranges::any_of(mDrawCalls, [](const Ref<UIDrawCall>& call) { return !call || call->mKey.HasLost(); }))
    {
        DropDrawCalls(0);
        Refresh();
    }
}

void UIPanel::UpdateWidgets()
{
    const bool visitsAll = std::exchange(mHasChangedWidgets, false);
    // The move flag is exchanged first, so it is lowered even when all widgets are visited anyway.
    // With the tests swapped, it would stay up and cost another visit.
    if (!std::exchange(mMoveFlag->isRaised, false) && !visitsAll)
        return;
    for (std::size_t i = 0; i < mMembers.size(); ++i)
    {
        Member& member = mMembers[i];
        if (!member.widget)
            continue;
        const std::uint32_t version = member.transform->Version();
        const bool hasMoved = version != member.version;
        if (!hasMoved && !visitsAll)
            continue;
        // The version is stored and the widget taken out before the call, because that call may
        // change mMembers and leave `member` dangling. Nothing below may use `member`.
        member.version = version;
        const Ref<UIWidget> widget = member.widget;
        try
        {
            const UIWidget::Redraw redraw = widget->UpdateGeometry(hasMoved);
            // A stale mesh without a draw call falls through to the rebuild, which assigns one.
            if (redraw == UIWidget::Redraw::Mesh && widget->mDrawCall)
                widget->mDrawCall->mIsDirty = true;
            else
                mRebuild |= redraw != UIWidget::Redraw::Nothing;
        }
        catch (...)
        {
            ReportException();
        }
    }
}

/// Sorts the widgets by their depth, and equal ones by their place in the hierarchy.
void UIPanel::ArrangeMembers()
{
    static std::vector<UIWidget*> inHierarchy;
    inHierarchy.clear();
    CollectWidgets(*GetNode(), *this, inHierarchy);
    for (std::size_t i = 0; i < inHierarchy.size(); ++i)
        inHierarchy[i]->mPlaceInPanel = static_cast<int>(i);

    const auto rank = [](const Member& member)
    { return std::pair(member.widget->mDepth, member.widget->mPlaceInPanel); };
    // Empty members must go before the sort, as rank reads through the widget. Depth decides
    // first: (1, 9) comes before (2, 0).
    std::erase_if(mMembers, [](const Member& member) { return !member.widget; });
    std::ranges::sort(mMembers, {}, rank);
    CloseGaps();
    mRebuild = true;
}

void UIPanel::FillAllDrawCalls()
{
    static std::vector<UIWidget*> batch;
    std::size_t used = 0;
    const auto finishBatch = [&]
    {
        if (batch.empty())
            return;
        if (used == mDrawCalls.size())
            mDrawCalls.push_back(UIDrawCall::New(*this));
        UIDrawCall& call = *mDrawCalls[used++];
        for (UIWidget* widget : batch)
            widget->mDrawCall = &call;
        // The call gets the new widgets and the batch gets the call's old vector, whose memory
        // serves the next batch once cleared. The key is therefore read from the call and not from
        // the batch.
        call.mWidgets.swap(batch);
        call.mIsDirty = true;
        batch.clear();
        call.Key(call.mWidgets.front()->mBatchKey);
    };

    batch.clear();
    CloseGaps();
    for (std::size_t i = 0; i < mMembers.size(); ++i)
    {
        UIWidget* widget = mMembers[i].widget;
        if (widget && !widget->mIsDrawn)
            widget->mDrawCall = nullptr;
        if (!widget || !widget->mIsDrawn)
            continue;
        // Only neighbours share a call. The keys A, A, B, A give three calls, since joining the
        // last A to the first ones would draw it on the wrong side of B.
        if (!batch.empty() && widget->mBatchKey != batch.front()->mBatchKey)
            finishBatch();
        batch.push_back(widget);
    }
    finishBatch();
    DropDrawCalls(used);
}

void UIPanel::DropDrawCalls(std::size_t from)
{
    while (mDrawCalls.size() > from)
    {
        // The call leaves the list and forgets its panel before its node is destroyed, so the list
        // never holds a call that is being destroyed here.
        const Ref<UIDrawCall> call = std::move(mDrawCalls.back());
        mDrawCalls.pop_back();
        call->mPanel = nullptr;
        DestroyNow(call->GetNode());
    }
}

} // namespace engine
