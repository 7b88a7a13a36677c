// How a dialog object copies itself.
#include "ui/dialog/object/zodlgobjectbase.h"

#include "ui/dialog/effects/uieffectnode.h"
#include "ui/dialog/panel/zodlgpanel.h"
#include "ui/dialog/shared/uirespool.h"
#include "ui/tools/zouitools.h"

using engine::Ref;

// Copies and children

Ref<ZoDlgObjectBase> ZoDlgObjectBase::Clone()
{
    HOOK(this);
    // The node is copied before it is wrapped, so from here on a copy can exist that has no
    // wrapper yet.
    const Ref<Node> copy = ZoDraxTools::Instantiate(mStellet);
    const Ref<ZoDlgObjectBase> clone = mStellet ? CreateControlObject(copy) : nullptr;
    // CopyTransformInfo and the panel registration run only for a clone of the expected class. A
    // clone of another class is logged and still returned, without either.
    if (IsOwnClass(clone))
    {
        clone->CopyTransformInfo(this);
        if (ZoDlgPanel* const owner = ParentPanel(); owner && copy) // in a cached dialog the copy outlives its wrapper
            for (engine::UIPanel* const panel : copy->GetAllBelow<engine::UIPanel>(true))
                owner->AddUIPanel(panel);
    }
    else
        ZoUITools::LogException("ZoDlgObjectBase.Clone() fail, result == null || result.GetType() != this.GetType()");
    // Without a wrapper the caller gets no handle to the copied node, so it is destroyed here
    // instead of being left in the scene.
    if (!clone)
        ZoDraxTools::Destroy(copy);
    return clone;
}

// Clones childOri, not this object. Clone first places the copy beside its original, and
// SetChildIdentity then moves it under this node. A null childOri gives null.
Ref<ZoDlgObjectBase> ZoDlgObjectBase::CreateChild(ZoDlgObjectBase* childOri)
{
    HOOK(this, childOri);
    const Ref<ZoDlgObjectBase> clone = childOri ? childOri->Clone() : nullptr;
    SetChildIdentity(clone);
    return clone;
}

Ref<ZoDlgObjectBase> ZoDlgObjectBase::CreateControlObject(Node* node)
{
    HOOK(this, node);
    Ref<ZoDlgObjectBase> result = node ? Internal_CreateControlObject(node) : nullptr;
    // Only reports the mismatch: the result goes back to the caller as it is, so callers test it
    // themselves.
    if (!IsOwnClass(result))
        ZoUITools::LogException("CreateControlObjectfail, result == null || result.GetType() != this.GetType()");
    return result;
}

// With this null result CreateControlObject, Clone and GetResFromPool come back empty too, so a
// class that is to be cloned has to supply its own wrapper here.
Ref<ZoDlgObjectBase> ZoDlgObjectBase::Internal_CreateControlObject(Node* node)
{
    HOOK(this, node);
    return nullptr;
}

void ZoDlgObjectBase::CopyTransformInfo(const ZoDlgObjectBase* obj)
{
    HOOK_VOID(this, obj);
    if (!obj)
        return;
    // The parent is set first because the three values below are relative to it.
    SetParentTransform(obj->GetParent(), true);
    localRotation(obj->localRotation());
    localPosition(obj->localPosition());
    localScale(obj->localScale());
}

void ZoDlgObjectBase::SetChildIdentity(ZoDlgObjectBase* child, bool changeLayer, bool reactiveIfParentChanged)
{
    HOOK_VOID(this, child, changeLayer, reactiveIfParentChanged);
    // Holds the child through the move and through Reactive, either of which may drop other
    // references.
    const Ref<ZoDlgObjectBase> keep = child;
    if (mStellet && child && ZoDraxTools::SetChildIdentity(mStellet, child->mStellet, changeLayer) &&
        reactiveIfParentChanged)
        child->Reactive();
}

// Works on a bare node, so there is no wrapper on which Reactive could be called after a change of
// parent.
void ZoDlgObjectBase::SetChildIdentityByStellet(Node* childNode, bool changeLayer)
{
    HOOK_VOID(this, childNode, changeLayer);
    if (mStellet)
        ZoDraxTools::SetChildIdentity(mStellet, childNode, changeLayer);
}

// The pool of clones

void ZoDlgObjectBase::InitResPool()
{
    HOOK_VOID(this);
    const ZoDlgObjectBase* const parent = mParentDlg.Get();
    if (!parent)
        return;
    // The pool gets the parent's node and this object's own node, which serves as the template.
    mResPool = engine::Make<UIResPool>(parent->mStellet, mStellet);
    // The list is shared: each clone taken from the pool holds it as well and can strike itself
    // off in ReleaseRes.
    mPoolObjs = std::make_shared<std::vector<DlgLink>>();
}

Ref<ZoDlgObjectBase> ZoDlgObjectBase::GetResFromPool(bool setActiveWhenInUse)
{
    HOOK(this, setActiveWhenInUse);
    if (!mResPool)
        InitResPool();
    // Local references keep the pool and the list alive even if a call below clears the members,
    // as ReleasePool does.
    const Ref<UIResPool> pool = mResPool;
    const auto taken = mPoolObjs;
    if (!pool)
        return nullptr;
    const Ref<Node> node = pool->GetRes(setActiveWhenInUse);
    const Ref<ZoDlgObjectBase> clone = CreateControlObject(node);
    if (!clone)
    {
        // The node is handed back because no clone exists that could release it later.
        pool->ReleaseRes(node);
        return nullptr;
    }
    clone->mResPool = pool;
    clone->mPoolObjs = taken;
    // This entry marks the clone as taken. ReleaseRes does nothing for a clone that is not in the
    // list.
    taken->emplace_back(clone.Get());
    clone->HandleResCloneObject();
    clone->TakePanelDepths(mStellet);
    return clone;
}

// Called on the clone, not on the template. Erasing its own link is also the test, so a second
// call finds nothing to erase and leaves the node alone.
void ZoDlgObjectBase::ReleaseRes(bool resetParent)
{
    HOOK_VOID(this, resetParent);
    // This clone may have been given back before, and its node may serve another wrapper by now.
    if (!mResPool || !std::erase_if(*mPoolObjs, [this](const DlgLink& link) { return link.Get() == this; }))
        return;
    const Ref<ZoDlgObjectBase> keep = this;
    Ref(mResPool)->ReleaseRes(mStellet, resetParent);
    TryRelease(false);
}

void ZoDlgObjectBase::ReleaseAllRes(bool resetParent)
{
    HOOK_VOID(this, resetParent);
    if (!mResPool)
        return;
    // The list is emptied before anything is released, so a ReleaseRes call made meanwhile finds
    // no link and returns. With three clones taken, the list drops to 0, the pool takes back its
    // nodes, and then the wrappers that still exist are released.
    const std::vector<DlgLink> taken = std::exchange(*mPoolObjs, {});
    Ref(mResPool)->ReleaseAllRes(resetParent);
    for (const DlgLink& link : taken)
        if (ZoDlgObjectBase* const clone = link.Get())
            clone->TryRelease(false);
}

// Clears only this object's references. Clones keep their own to the pool and the list, and the
// next GetResFromPool builds a new pool.
void ZoDlgObjectBase::ReleasePool()
{
    HOOK_VOID(this);
    mPoolObjs = nullptr;
    if (const Ref<UIResPool> pool = std::exchange(mResPool, nullptr))
        pool->ReleasePool();
}

bool ZoDlgObjectBase::IsAnyResInUse() const
{
    HOOK(this);
    return mResPool && mResPool->IsAnyResInUse();
}

void ZoDlgObjectBase::HandleResCloneObject()
{
    HOOK_VOID(this);
    // Gathered once and kept, so the same panels that were added can be removed again later.
    if (!mResCloneUIPanels)
        mResCloneUIPanels = GetComponentsInChildren<engine::UIPanel>(true, true);
    AddUIPanelsToParentPanel();
}

void ZoDlgObjectBase::TakePanelDepths(const Node* original)
{
    if (!original || !mStellet)
        return;
    // An effect node places its own panel, and makes it only when it is first shown, which a template may never be.
    const auto isOfEffect = [](const engine::UIPanel* panel)
    {
        const auto* const effects = panel->Get<UIEffectNode>();
        return effects && effects->asUIPanel;
    };
    // Panels are paired by their position in the two lists. If the template has two plain panels
    // and the clone two plus one of an effect, filtering leaves 2 and 2 and both depths are
    // copied. If the counts still differ, no depth is copied, since the pairs could be wrong.
    auto from = original->GetAllBelow<engine::UIPanel>(true), to = mStellet->GetAllBelow<engine::UIPanel>(true);
    std::erase_if(from, isOfEffect);
    std::erase_if(to, isOfEffect);
    for (std::size_t i = 0; from.size() == to.size() && i < to.size(); ++i)
        to[i]->depth(from[i]->depth());
}

void ZoDlgObjectBase::AddUIPanelsToParentPanel()
{
    HOOK_VOID(this);
    if (ZoDlgPanel* const owner = ParentPanel(); owner && mStellet && mResCloneUIPanels)
        for (const Ref<engine::UIPanel>& panel : *mResCloneUIPanels)
            owner->AddUIPanel(panel);
}

void ZoDlgObjectBase::RemoveUIPanelsFromParentPanel()
{
    HOOK_VOID(this);
    ZoDlgPanel* const owner = ParentPanel();
    if (!owner || !mStellet || !mResCloneUIPanels)
        return;
    for (const Ref<engine::UIPanel>& panel : *mResCloneUIPanels)
        owner->RemoveUIPanel(panel);
    // Dropping the list makes the next HandleResCloneObject gather the panels afresh. The early
    // return above keeps it, as nothing was removed.
    mResCloneUIPanels.reset();
}
