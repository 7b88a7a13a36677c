/*
 * Lays out cells by the size of their widgets, at most once per request and frame. A request sets
 * mReposition and enables the component; Late then does the layout and disables it again. A layout
 * asked of an active grid in play before Init is put off by the same flag, until First has run
 * Init.
 */
#include "ui/lists/grids/dlggridfitcontent.h"

#include "engine/core/application.h"
#include "engine/core/fields.h"
#include "script/hook.h"

namespace
{
const auto fitContentGridType = engine::Register<DlgGridFitContent>("DlgGridFitContent").Base<DlgGridBase>();
} // namespace

void DlgGridFitContent::repositionNow(bool value)
{
    HOOK_VOID(this, value);
    if (!value)
        return;
    mReposition = true;
    Enable(true);
}

void DlgGridFitContent::Reposition()
{
    HOOK_OVER_VOID(DlgGridBase::Reposition(), this);
    // This also settles an open request, as the flag goes off whenever the layout goes ahead.
    mReposition = engine::Application::isPlaying && !mInitDone && IsActiveAndEnabled();
    if (mReposition)
        return;
    const engine::Ref<DlgGridFitContent> keep = this;
    if (!mInitDone)
        Init();
    const SlideHold hold(this);
    // An empty list makes children() collect the cells afresh.
    mChildren.clear();
    if (const Children& cells = children(); !cells.empty())
        RepositionVariableSize(cells, padding, true);
    // Called for an empty grid too, and while the hold still keeps sliding cells at their
    // destinations.
    onReposition();
}

DlgGridBase::Children& DlgGridFitContent::children()
{
    HOOK_REF(this);
    if (mChildren.empty())
        CollectChildren(mChildren);
    // This is the grid's own list, so changes by a caller last until the next layout.
    return mChildren;
}

void DlgGridFitContent::Sort(Children& list)
{
    HOOK_VOID(this, list);
    // Children of the same name keep their order.
    std::ranges::stable_sort(list, [](const auto& a, const auto& b) { return SortByName(&*a, &*b) < 0; });
}

// Measures

engine::vec2 DlgGridFitContent::GetCellSize(const Transform* t) const
{
    HOOK(this, t);
    // GetVariableSize gives halves: 40 by 25 means a cell of 80 by 50. The cache is passed over,
    // so widgets that have just changed count.
    return GetVariableSize(t, false) * 2.0f;
}

float DlgGridFitContent::GetCellHeight(const Transform* t) const
{
    HOOK(this, t);
    return GetCellSize(t).y;
}

float DlgGridFitContent::GetCellWidth(const Transform* t) const
{
    HOOK(this, t);
    return GetCellSize(t).x;
}

engine::Box DlgGridFitContent::MeasureContent() const
{
    if (!GetNode())
        return {};
    // The hold needs a grid it may change, which this const method can only reach through the
    // node.
    const SlideHold hold(GetNode()->Get<DlgGridBase>());
    return MeasureWidgets(&GetTransform(), useCache);
}

engine::vec2 DlgGridFitContent::GetViewCenterPosition() const
{
    HOOK(this);
    return MeasureContent().centre;
}

float DlgGridFitContent::GetViewHeight() const
{
    HOOK(this);
    return MeasureContent().Size().y;
}

float DlgGridFitContent::GetViewWidth() const
{
    HOOK(this);
    return MeasureContent().Size().x;
}

// Life

void DlgGridFitContent::Init()
{
    HOOK_VOID(this);
    mInitDone = true;
}

void DlgGridFitContent::First()
{
    HOOK_VOID(this);
    // Must come before the layout, which would otherwise only put itself off.
    Init();
    Reposition();
    Enable(false);
}

void DlgGridFitContent::Late()
{
    HOOK_VOID(this);
    if (mReposition)
        Reposition();
    Enable(false);
}

void DlgGridFitContent::Dead()
{
    onReposition = nullptr;
    mChildren.clear();
    DlgGridBase::Dead();
}

void DlgGridFitContent::Describe(engine::Fields& f)
{
    DlgGridBase::Describe(f);
    f("padding", padding);
    f("useCache", useCache);
}
