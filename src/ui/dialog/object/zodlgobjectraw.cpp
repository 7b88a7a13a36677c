// The operations of a dialog object that hand out or change the engine's own objects.
#include "ui/dialog/object/zodlgobjectbase.h"

#include "engine/widgets/uiwidget.h"
#include "ui/dialog/effects/uieffectnode.h"
#include "ui/dialog/object/zodlginternaltools.h"
#include "ui/dialog/object/zodlgstellet.h"
#include "ui/dialog/panel/zodlgpanel.h"
#include "ui/dialog/settings/dlgcache.h"
#include "ui/tools/zouitools.h"

namespace
{

/// Whether it goes with this frame, by itself or with a node above it.
bool IsLeaving(const engine::Node* node)
{
    // The walk stops at the first marked node, or at null once it has passed the root, so the
    // pointer left over is itself the answer. A null start counts as not leaving.
    while (node && !node->IsMarked())
        node = node->Parent();
    return node;
}

} // namespace

// The word goes into the message twice: "Find" gives "Find Error ! Do not use Find method
// directly, ...".
void ZoDlgObjectBase::ReportRawAccess(const std::string& word)
{
    ZoUITools::LogException(word + " Error ! Do not use " + word +
                            " method directly, use encapsulated method instead.");
}

engine::Node* ZoDlgObjectBase::GetStellet(bool showErrorLog) const
{
    HOOK(this, showErrorLog);
    return RawNode("GetStellet", showErrorLog);
}

engine::Transform* ZoDlgObjectBase::GetTransform(bool showErrorLog) const
{
    HOOK(this, showErrorLog);
    // The node is not needed here, so the result is dropped and the transform comes from its own
    // field.
    RawNode("GetTransform", showErrorLog);
    return mTransform;
}

engine::Component* ZoDlgObjectBase::GetComponent(const Type* type, bool showErrorLog) const
{
    HOOK(this, type, showErrorLog);
    const Node* const node = RawNode("GetComponent<T>", showErrorLog);
    return node && type ? node->Get(*type) : nullptr;
}

// Works through the overload by type, which turns a null type into null. That second call leaves
// showErrorLog at its default, so the caller's flag reaches only the first RawNode.
engine::Component* ZoDlgObjectBase::GetComponent(const std::string& typeName, bool showErrorLog) const
{
    HOOK(this, typeName, showErrorLog);
    RawNode("GetComponent", showErrorLog);
    return GetComponent(ZoDlgInternalTools::GetType(typeName));
}

engine::Component* ZoDlgObjectBase::GetOrAddComponent(const Type* type, bool showErrorLog)
{
    HOOK(this, type, showErrorLog);
    return ZoDraxTools::GetOrAddComponent(RawNode("GetOrAddComponent", showErrorLog), type);
}

engine::Transform* ZoDlgObjectBase::Find(const std::string& name, bool showErrorLog) const
{
    HOOK(this, name, showErrorLog);
    const Node* const node = RawNode("Find", showErrorLog);
    const Node* const found = node ? node->Find(name) : nullptr;
    return found ? &found->GetTransform() : nullptr;
}

// Looks in the dialog's cache first, if the panel uses one, and otherwise searches the hierarchy
// through Internal_Find.
engine::Component* ZoDlgObjectBase::Find(const std::string& path, const Type* type, bool showErrorLog,
                                         bool showFindErrorLog)
{
    HOOK(this, path, type, showErrorLog, showFindErrorLog);
    if (!RawNode("Find", showErrorLog) || path.empty())
        return nullptr;
    const ZoDlgPanel* const panel = ParentPanel();
    const engine::Ref<DlgCache> cache = panel && panel->IsPanelUseCache() ? GetDlgCache() : nullptr;
    Component* found = nullptr;
    // A part that goes with this frame is found only by an object that goes too. Others get what has taken its place.
    if (cache && cache->GetFindCompnent(path, type, found) && found &&
        (!IsLeaving(found->GetNode()) || IsLeaving(mStellet)))
        return found;
    // RawNode has already had its turn above, so the search runs with showErrorLog off. Only the
    // flag for a missing path is passed on.
    found = Internal_Find(path, type, false, showFindErrorLog);
    // A miss is handed to the cache too, but a cached null never satisfies the test above, so such
    // a path is searched again each time.
    if (cache)
        cache->CacheFindCompnent(path, type, found);
    return found;
}

// Unlike the searches by path, this one adds the component when the node has none.
engine::Component* ZoDlgObjectBase::Find(const Type* type, bool showErrorLog)
{
    HOOK(this, type, showErrorLog);
    RawNode("Find", showErrorLog);
    return GetOrAddComponent(type);
}

// A missing transform and a missing component both give null, but only the first is logged, and
// only for an object that has a name.
engine::Component* ZoDlgObjectBase::Internal_Find(const std::string& path, const Type* type, bool showErrorLog,
                                                  bool showFindErrorLog)
{
    HOOK(this, path, type, showErrorLog, showFindErrorLog);
    // SELF_PATH stands for the object's own transform and skips the search by name.
    const Transform* const found = path == ZoDlgInternalDef::SELF_PATH ? mTransform.Get() : Find(path, showErrorLog);
    if (found)
        return type ? found->GetNode()->Get(*type) : nullptr;
    if (showFindErrorLog && IsShowOnCreateError() && !name().empty())
        ZoUITools::LogException("Can NOT find transform in '" + name() + "', path is '" + path + "'");
    return nullptr;
}

engine::Transform* ZoDlgObjectBase::FindChild(const std::string& name, bool showErrorLog) const
{
    HOOK(this, name, showErrorLog);
    RawNode("FindChild", showErrorLog);
    return Find(name);
}

engine::Transform* ZoDlgObjectBase::GetParent(bool showErrorLog) const
{
    HOOK(this, showErrorLog);
    return RawNode("GetParent", showErrorLog) ? mTransform->Parent() : nullptr;
}

void ZoDlgObjectBase::SetParentTransform(Transform* parent, bool isReactiveIfParentChanged, bool showErrorLog)
{
    HOOK_VOID(this, parent, isReactiveIfParentChanged, showErrorLog);
    if (!RawNode("SetParent", showErrorLog) || mTransform->Parent() == parent)
        return;
    // Keeps the object alive until the end, whatever the change of parent and Reactive() set off.
    const engine::Ref<ZoDlgObjectBase> keep = this;
    mTransform->Parent(parent);
    if (isReactiveIfParentChanged)
        Reactive();
}

// A null object is ignored here, whereas a null transform given to SetParentTransform is passed on
// to the engine as the new parent.
void ZoDlgObjectBase::SetParent(ZoDlgObjectBase* parentObj)
{
    HOOK_VOID(this, parentObj);
    if (parentObj)
        SetParentTransform(parentObj->mTransform, true);
}

bool ZoDlgObjectBase::IsSameStellet(const Node* node, bool showErrorLog) const
{
    HOOK(this, node, showErrorLog);
    // The last test keeps two nulls from counting as the same node.
    return RawNode("IsSameStellet", showErrorLog) == node && node;
}

bool ZoDlgObjectBase::IsChild(const Transform* transform, bool showErrorLog) const
{
    HOOK(this, transform, showErrorLog);
    RawNode("IsChild", showErrorLog);
    return ZoDraxTools::IsChild(mTransform, transform);
}

void ZoDlgObjectBase::DestroyStellet(bool showErrorLog)
{
    HOOK_VOID(this, showErrorLog);
    ZoDraxTools::Destroy(RawNode("Destroy", showErrorLog));
}

void ZoDlgObjectBase::DestroyAllChildren(bool showErrorLog)
{
    HOOK_VOID(this, showErrorLog);
    // The reference keeps the node valid through EndAll, since it is used once more afterwards.
    const engine::Ref<Node> node = RawNode("DestroyAllChildren", showErrorLog);
    if (node)
        UIEffectNode::EndAll(node); // also one that still loads, and would come after this
    ZoDraxTools::DestroyAllChildren(node);
}

// The wrapper's parent is the dialog, not this object, although the copied node hangs below this
// one.
engine::Ref<ZoDlgStellet> ZoDlgObjectBase::CreateChild(engine::Object* original, bool changeLayer, bool showErrorLog)
{
    HOOK(this, original, changeLayer, showErrorLog);
    Node* const node = RawNode("CreateChild", showErrorLog);
    const engine::Ref<Node> child = node ? ZoDraxTools::CreateChild(node, original, changeLayer) : nullptr;
    return child ? ZoDlgStellet::Of(mParentDlg.Get(), child) : nullptr;
}

// Shifts each depth by the same amount, which keeps the widgets' order among themselves: 3 and 5
// with a change of 10 become 13 and 15.
void ZoDlgObjectBase::ChangeWidgetsDepthInChildren(int change, bool includeInactive, bool includeParent,
                                                   bool showErrorLog)
{
    HOOK_VOID(this, change, includeInactive, includeParent, showErrorLog);
    RawNode("ChangeWidgetsDepthInChildren", showErrorLog);
    // The sum is taken in 64 bits, as an int sum could overflow, which is undefined. 2147483647
    // plus 1 is cut back to -2147483648 by the cast.
    for (const auto& widget : GetComponentsInChildren<engine::UIWidget>(includeInactive, includeParent))
        widget->depth(static_cast<int>(std::int64_t(widget->depth()) + change));
}
