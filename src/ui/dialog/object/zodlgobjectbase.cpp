/*
 * Binds a wrapper to a component, places it in the chain of parent dialogs, and answers for its
 * name, path, layer and show state. SetComponent keeps the component with its node and transform,
 * and SetParentDlg stores the parent and works out the nearest panel and container from the chain
 * above. These three are held as DlgLink, which does not keep its target alive and gives null once
 * the target is destroyed. Showing and hiding go through ActiveObj to SetStelletActive, which does
 * nothing without a node. At the end TryRelease leads to Release, which calls OnRelease and then
 * takes the UI panels out of the parent panel.
 */
#include "ui/dialog/object/zodlgobjectbase.h"

#include "engine/core/console.h"
#include "engine/widgets/tween/pathmove.h"
#include "engine/widgets/tween/springposition.h"
#include "engine/widgets/tween/uiplaytween.h"
#include "ui/anim/changers/uichangebase.h"
#include "ui/dialog/effects/uieffectnode.h"
#include "ui/dialog/object/zodlginternaltools.h"
#include "ui/dialog/panel/zodlgpanel.h"
#include "ui/dialog/settings/dlgcache.h"
#include "ui/dialog/shared/uirespool.h"
#include "ui/tools/zouitools.h"

namespace
{

const auto objectBaseClass = WrapperClass<ZoDlgObjectBase, engine::Counted>("ZoDialog.ZoDlgObjectBase");

/// A node that is used again would go on with what a script has set going, and tell that script when it is done.
void EndScriptedMotion(engine::Node& node)
{
    auto* const player = node.Get<engine::UIPlayTween>();
    // Players with any other trigger keep their callbacks, and in the same way the changes below
    // are stopped only when a script set them going and they are still running.
    if (player && player->trigger == engine::UIPlayTween::Trigger::None)
        player->onFinished.Clear();
    for (UIChangeBase* const change : node.GetAll<UIChangeBase>())
        if (change->isByScript && change->canUpdate)
            change->StopToEnd(false);
    engine::PathMove::Stop(node, false);
    engine::SpringPosition::Finish(node);
}

} // namespace

DlgLink::DlgLink(ZoDlgObjectBase* object) : mWatch(object ? object->GetWatch() : nullptr) {}

ZoDlgObjectBase* DlgLink::Get() const
{
    // The cast holds because the constructor takes the watch from a ZoDlgObjectBase. The watch
    // outlives the object, whose destructor sets the pointer to null.
    return mWatch ? static_cast<ZoDlgObjectBase*>(mWatch->object) : nullptr;
}

ZoDlgObjectBase::ZoDlgObjectBase() = default;

ZoDlgObjectBase::~ZoDlgObjectBase()
{
    GetWatch()->object = nullptr; // its members may still ask for their owner while they go
}

// Binding

void ZoDlgObjectBase::Create(ZoDlgObjectBase* parent, Component* component)
{
    HOOK_VOID(this, parent, component);
    SetComponent(component);
    // OnCreate comes last, so overrides find both the component and the parent in place.
    SetParentDlg(parent);
    OnCreate();
}

// Without a parent nothing is bound and OnCreate does not run. With one, Create runs even if Find
// gives null, so OnCreate may meet a wrapper for which IsNull is true.
void ZoDlgObjectBase::CreateAt(ZoDlgObjectBase* parent, const std::string& path)
{
    if (parent)
        Create(parent, parent->Find(path, GetUIType(), false, false));
}

void ZoDlgObjectBase::CreateBeside(ZoDlgObjectBase* parent, ZoDlgObjectBase* cousin)
{
    if (parent && cousin)
        Create(parent, cousin->Find(GetUIType()));
}

void ZoDlgObjectBase::SetComponent(Component* component)
{
    HOOK_VOID(this, component);
    mComponent = component;
    // A component without a node is still kept, but the node and transform stay as they were, null
    // on a new wrapper.
    if (!component || !component->GetNode())
        return;
    mStellet = component->GetNode();
    mTransform = &component->GetTransform();
}

void ZoDlgObjectBase::SetParentDlg(ZoDlgObjectBase* parent)
{
    HOOK_VOID(this, parent);
    // Walks up from the new parent to see whether the chain leads back here. If A already has B as
    // its parent, B.SetParentDlg(A) finds B above A and stores null instead. An object that is its
    // own parent ends the walk, and passing the object itself is allowed, so the searches below
    // have to cope with that.
    for (const ZoDlgObjectBase* above = parent; above && above != this;)
    {
        const ZoDlgObjectBase* const next = above->GetParentDialog();
        if (next == this) // a ring, in which the searches would never end
            parent = nullptr;
        above = next == above ? nullptr : next;
    }
    mParentDlg = parent;
    // Both searches read mParentDlg, so it is stored first. Their results are kept and not worked
    // out again until the next SetParentDlg. OnSetParentDlg comes last because overrides rely on
    // the new parent.
    mParentPanel = FindParentPanel();
    mObjectContainer = dynamic_cast<ZoDlgObjectBase*>(FindObjectContainer());
    OnSetParentDlg();
}

ZoDlgPanel* ZoDlgObjectBase::FindParentPanel() const
{
    HOOK(this);
    for (ZoDlgObjectBase* candidate = mParentDlg.Get(); candidate; candidate = candidate->mParentDlg.Get())
    {
        if (auto* const panel = dynamic_cast<ZoDlgPanel*>(candidate))
            return panel;
        // A parent that is its own parent would keep the loop going for ever.
        if (candidate->mParentDlg.Get() == candidate)
            break;
    }
    return nullptr;
}

ZoDlgIObjectContainer* ZoDlgObjectBase::FindObjectContainer() const
{
    HOOK(this);
    const ZoDlgObjectBase* current = this;
    // The search starts above the object and stops at one that is its own parent. A container is
    // therefore not found as its own container, while FindParentPanel does give a panel that is
    // its own parent.
    for (ZoDlgObjectBase* parent; (parent = current->mParentDlg.Get()) && parent != current; current = parent)
        if (auto* const container = dynamic_cast<ZoDlgIObjectContainer*>(parent))
            return container;
    return nullptr;
}

// Identity and place

std::string ZoDlgObjectBase::name() const
{
    HOOK(this);
    return mStellet ? mStellet->Name() : "";
}

void ZoDlgObjectBase::name(const std::string& value)
{
    HOOK_VOID(this, value);
    if (mStellet)
        mStellet->Name(value);
}

ZoDlgPanel* ZoDlgObjectBase::ParentPanel() const
{
    // The plain cast holds because the link is set only from a ZoDlgPanel pointer, in SetParentDlg
    // and in the setter below.
    return static_cast<ZoDlgPanel*>(mParentPanel.Get());
}

void ZoDlgObjectBase::ParentPanel(ZoDlgPanel* panel)
{
    mParentPanel = panel;
}

ZoDlgIObjectContainer* ZoDlgObjectBase::ObjectContainer() const
{
    return dynamic_cast<ZoDlgIObjectContainer*>(mObjectContainer.Get());
}

ZoDlgObjectBase* ZoDlgObjectBase::GetParentDialog() const
{
    HOOK(this);
    return mParentDlg.Get();
}

script::Table ZoDlgObjectBase::GetParentDlgLuaTable() const
{
    HOOK(this);
    const auto* const parent = dynamic_cast<ZoDlgObject*>(mParentDlg.Get());
    return parent ? parent->GetLuaTable() : nullptr;
}

std::string ZoDlgObjectBase::GetLuaFileName() const
{
    HOOK(this);
    return "";
}

std::string ZoDlgObjectBase::GetFullName(bool useCache) const
{
    HOOK(this, useCache);
    return ZoUITools::GetHierarchy(mStellet, useCache);
}

std::string ZoDlgObjectBase::GetRelativePath(const ZoDlgObjectBase* relativeObj) const
{
    HOOK(this, relativeObj);
    if (!mStellet)
        return "";
    if (!relativeObj)
        return GetFullName(false);
    if (relativeObj == this)
        return ZoDlgInternalDef::SELF_PATH;

    std::string path;
    if (const Node* node = relativeObj->mStellet; node && node->IsBelow(mStellet))
    {
        // Builds the path from the bottom up, without the own node's name. For a target Ok under
        // Bottom it goes from "Ok" to "Bottom/Ok", and stops when it reaches this node.
        for (; node != mStellet.Get(); node = node->Parent())
            path = path.empty() ? node->Name() : node->Name() + '/' + path;
        return path;
    }
    // When the target is not below the node, the node's name is looked for in the target's full
    // name, and what follows it is the answer. With a node List and the full name "Root/List/Item"
    // the name starts at 5, so the path starts at 5 + 4 + 1 = 10 and is "Item".
    path = relativeObj->GetFullName(false);
    std::ranges::replace(path, '\\', '/');
    const std::size_t place = path.find(mStellet->Name());
    // When the name ends the text, as in "Root/List", the start would be 10 in a text of 9
    // characters, and substr would throw. The min makes it 9, which gives an empty path.
    if (place != std::string::npos)
        return path.substr(std::min(place + mStellet->Name().size() + 1, path.size()));
    engine::Console::Error("GetRelativePath Error, " + relativeObj->name() + "\nCan not find child obj .");
    return "";
}

const engine::Type* ZoDlgObjectBase::GetUIType() const
{
    HOOK(this);
    return ZoDlgInternalTools::GetUITypeByControlType(Type::Of(*this), false);
}

bool ZoDlgObjectBase::_CheckEqualsToComponent(bool showErrorLog) const
{
    HOOK(this, showErrorLog);
    const Type* const actual = mComponent ? Type::Of(*mComponent) : nullptr;
    if (!actual || actual == GetUIType())
        return true;
    const Type* const own = Type::Of(*this);
    if (showErrorLog)
        ZoUITools::LogException(name() + " is an " + actual->FullName() + ", CANNOT new as an " +
                                (own ? own->FullName() : "") + " !\nFullName :" + GetFullName(true));
    return false;
}

int ZoDlgObjectBase::GetStelletInstanceID() const
{
    HOOK(this);
    return mStellet ? mStellet->InstanceId() : -1;
}

// The answer without a node is -1, since 0 is a valid layer.
int ZoDlgObjectBase::GetLayer() const
{
    HOOK(this);
    return mStellet ? mStellet->Layer() : -1;
}

void ZoDlgObjectBase::SetLayer(int layer)
{
    HOOK_VOID(this, layer);
    ZoDraxTools::SetLayer(mStellet, layer);
}

// Show state

bool ZoDlgObjectBase::Show()
{
    HOOK(this);
    ActiveObj(true);
    return true;
}

void ZoDlgObjectBase::Hide()
{
    HOOK_VOID(this);
    ActiveObj(false);
}

// Goes through the virtual Show and Hide, so overrides take part. Whether Show was refused is not
// passed on.
void ZoDlgObjectBase::Show(bool isShow)
{
    HOOK_VOID(this, isShow);
    if (isShow)
        Show();
    else
        Hide();
}

void ZoDlgObjectBase::ToggleShow()
{
    HOOK_VOID(this);
    Show(!IsShow());
}

bool ZoDlgObjectBase::IsShow() const
{
    HOOK(this);
    return IsShowSelf();
}

void ZoDlgObjectBase::ActiveObj(bool isActive, bool showErrorLog)
{
    HOOK_VOID(this, isActive, showErrorLog);
    // Called only to report the misuse under this method's name. SetStelletActive then runs
    // without the flag, so one call is not reported twice.
    RawNode("ActiveObj", showErrorLog);
    SetStelletActive(isActive);
}

void ZoDlgObjectBase::SetStelletActive(bool isActive, bool showErrorLog)
{
    HOOK_VOID(this, isActive, showErrorLog);
    // The reference holds the node while Activate runs, as handlers of the change may let go of
    // it.
    if (const engine::Ref<Node> node = RawNode("SetStelletActive", showErrorLog))
        node->Activate(isActive);
}

bool ZoDlgObjectBase::IsShowSelf(bool showErrorLog) const
{
    HOOK(this, showErrorLog);
    const Node* const node = RawNode("IsShowSelf", showErrorLog);
    return node && node->IsActiveItself();
}

bool ZoDlgObjectBase::IsShowInHierarchy(bool showErrorLog) const
{
    HOOK(this, showErrorLog);
    const Node* const node = RawNode("IsShowInHierarchy", showErrorLog);
    return node && node->IsActive();
}

bool ZoDlgObjectBase::IsParentPanelShow() const
{
    HOOK(this);
    return ParentPanel() && ParentPanel()->IsShow();
}

void ZoDlgObjectBase::Reactive()
{
    HOOK_VOID(this);
    // An object that is out of sight, be it through a hidden parent, is left alone, so it is not
    // switched on by accident.
    if (!IsShowInHierarchy())
        return;
    const engine::Ref<ZoDlgObjectBase> keep = this;
    // The flag covers both switches, so handlers that run during them can ask IsReactiving and
    // tell this from a real hide and show.
    mIsReactiving = true;
    SetStelletActive(false);
    SetStelletActive(true);
    mIsReactiving = false;
}

bool ZoDlgObjectBase::IsReactiving() const
{
    HOOK(this);
    return mIsReactiving;
}

// What kinds of wrappers add to

void ZoDlgObjectBase::OnCreate()
{
    HOOK_VOID(this);
}

void ZoDlgObjectBase::OnSetParentDlg()
{
    HOOK_VOID(this);
}

void ZoDlgObjectBase::OnScreenSizeChanged()
{
    HOOK_VOID(this);
}

DlgCache* ZoDlgObjectBase::GetDlgCache()
{
    HOOK(this);
    return nullptr;
}

bool ZoDlgObjectBase::IsShowOnCreateError()
{
    HOOK(this);
    return false;
}

void ZoDlgObjectBase::OnRelease()
{
    HOOK_VOID(this);
    // A tween that ends after the release must not call back into the script.
    mPlayTweenCallback = nullptr;
    // The temporary reference keeps the node alive until EndScriptedMotion returns.
    if (mStellet && !mStellet->IsActive()) // what stays in sight is not its dialog's
        EndScriptedMotion(*engine::Ref(mStellet));
}

// Makes no difference for `isOnDestroy` and counts nothing. It is the override in ZoDlgObject that
// lets just the first request through.
void ZoDlgObjectBase::TryRelease(bool isOnDestroy)
{
    HOOK_VOID(this, isOnDestroy);
    const engine::Ref<ZoDlgObjectBase> keep = this; // it leaves its owner's list
    Release();
}

void ZoDlgObjectBase::Release()
{
    HOOK_VOID(this);
    // Overrides of OnRelease run while the UI panels are still listed in the parent panel.
    OnRelease();
    RemoveUIPanelsFromParentPanel();
}
