/*
 * Lends clones of one node and takes them back for reuse. Three structures describe them: the list
 * of entries, a map from each node to its place in the list, and the set of free places; a change
 * to one has to keep the others in step. GetRes takes a free place or makes a clone, resets its
 * look and marks it as in use, while ReleaseRes switches it off and frees the place last.
 */
#include "ui/dialog/shared/uirespool.h"

#include "engine/widgets/uianchor.h"
#include "foundation/nodes/transformextensions.h"
#include "foundation/nodes/zodraxtools.h"
#include "ui/controls/text/dlgrichlabel.h"
#include "ui/dialog/effects/uieffectnode.h"

engine::Ref<engine::Node> UIResPool::GetRes(bool setActiveWhenInUse)
{
    HOOK(this, setActiveWhenInUse);
    const engine::Ref<UIResPool> keep = this;
    engine::Ref<Node> res;
    // The lowest free place comes out first. Destroyed clones met on the way leave the free set
    // too, though their entries stay in the list.
    while (!res && !mFree.empty())
        if (Entry& free = mLstRes[mFree.extract(mFree.begin()).value()]; free.IsThere())
        {
            res = free.node;
            free.isInUse = true;
        }
    if (!res)
    {
        res = CreateNewRes(mOriObj);
        mLstRes.push_back({res, true});
        Index(mLstRes.size() - 1);
    }
    ResetRes(res); // first, since buttons remember the look in which they are switched on
    SetResInUse(res, true, setActiveWhenInUse);
    return res;
}

engine::Ref<engine::Node> UIResPool::CreateNewRes(Node* oriObj)
{
    // A clone made by calling this directly isn't entered in the pool; GetRes does that itself.
    HOOK(this, oriObj);
    engine::Ref<Node> res = ZoDraxTools::Instantiate(engine::Ref(oriObj));
    SetResInUse(res, false, false);
    if (res && mParent)
        res->Parent(mParent);
    return res;
}

void UIResPool::ResetRes(Node* res)
{
    HOOK_VOID(this, res);
    if (!res || !mOriObj)
        return;
    const engine::Transform& original = mOriObj->GetTransform();
    TransformExtensions::SetPosition(res->GetTransform(), original.Position());
    TransformExtensions::SetLocalScale(res->GetTransform(), original.LocalScale());
    res->GetTransform().Rotation(original.Rotation());
    const auto* const originalText = mOriObj->Get<DlgRichLabel>();
    if (auto* const text = originalText ? res->Get<DlgRichLabel>() : nullptr)
        text->BeginLike(*originalText);
    const auto* const originalAnchor = mOriObj->Get<engine::UIAnchor>();
    auto* const anchor = originalAnchor && originalAnchor->IsEnabled() ? res->Get<engine::UIAnchor>() : nullptr;
    if (anchor) // it has disabled itself at the first use, once it had placed the clone
        anchor->Enable(true);
}

void UIResPool::ReleaseRes(Node* res, bool resetParent)
{
    HOOK_VOID(this, res, resetParent);
    const engine::Ref<UIResPool> keep = this;
    const engine::Ref<Node> node = res;
    if (!node)
        return;
    SetResInUse(node, false, false);
    UIEffectNode::EndAll(node);
    if (resetParent && mParent)
        node->Parent(mParent);
    // This comes last, so that a script that hears of it being switched off cannot take it too early.
    if (const auto entry = mPlaces.find(res); entry != mPlaces.end())
    {
        mLstRes[entry->second].isInUse = false;
        mFree.insert(entry->second);
    }
}

void UIResPool::ReleaseAllRes(bool resetParent)
{
    HOOK_VOID(this, resetParent);
    const engine::Ref<UIResPool> keep = this;
    // The loop runs over a copy, since releasing can run code that changes the list. With
    // resetParent, free clones that were moved elsewhere are released again too, which brings them
    // back under the pool's parent.
    for (const Entry& entry : std::vector(mLstRes))
        if (entry.isInUse || (resetParent && entry.node && entry.node->Parent() != mParent.Get()))
            ReleaseRes(entry.node, resetParent);
}

void UIResPool::ReleasePool()
{
    HOOK_VOID(this);
    for (const Entry& entry : std::vector(mLstRes))
        ZoDraxTools::Destroy(entry.node);
}

void UIResPool::DestroyRes(Node* obj)
{
    HOOK_VOID(this, obj);
    const engine::Ref<Node> node = obj;
    if (!node)
        return;
    if (const auto entry = mPlaces.extract(obj)) // the last one takes its place
    {
        // With places 0 to 4 and the clone at 1 going, the entry of 4 moves to 1 and the list
        // shrinks to four. Both numbers leave the free set before Index enters the moved clone at
        // 1, as free only if it is. If the last clone itself goes, its place equals the new size
        // and nothing is indexed.
        std::swap(mLstRes[entry.mapped()], mLstRes.back());
        mLstRes.pop_back();
        mFree.erase(entry.mapped());
        mFree.erase(mLstRes.size());
        if (entry.mapped() < mLstRes.size())
            Index(entry.mapped());
    }
    ZoDraxTools::Destroy(node);
}

bool UIResPool::Contains(const Node* res) const
{
    return res && !res->IsDestroyed() && mPlaces.contains(res);
}

int UIResPool::GetResNum() const
{
    HOOK(this);
    return static_cast<int>(mLstRes.size());
}

bool UIResPool::IsAnyResInUse() const
{
    HOOK(this);
    return std::ranges::any_of(mLstRes, [](const Entry& entry) { return entry.isInUse && entry.IsThere(); });
}

bool UIResPool::IsAnyResNotInUse() const
{
    HOOK(this);
    return std::ranges::any_of(mLstRes, [](const Entry& entry) { return !entry.isInUse || !entry.IsThere(); });
}

void UIResPool::ForgetMissing()
{
    std::erase_if(mLstRes, [](const Entry& entry) { return !entry.IsThere(); });
    // Erasing shifts the later entries, so the old places are worthless and both indexes are built
    // from nothing.
    mPlaces.clear();
    mFree.clear();
    for (std::size_t place = 0; place < mLstRes.size(); ++place)
        Index(place);
}

void UIResPool::Index(std::size_t place)
{
    mPlaces[mLstRes[place].node.Identity()] = place;
    if (!mLstRes[place].isInUse)
        mFree.insert(place);
}

void UIResPool::SetResInUse(Node* res, bool isInUse, bool setActiveWhenInUse)
{
    HOOK_VOID(res, isInUse, setActiveWhenInUse);
    if (!res)
        return;
    res->Tag(isInUse ? IN_USE_MARK : NOT_IN_USE_MARK);
    if (!isInUse || setActiveWhenInUse)
        res->Activate(isInUse);
}

bool UIResPool::IsResInUse(const Node* res)
{
    HOOK(res);
    return res && res->Tag() == IN_USE_MARK;
}
