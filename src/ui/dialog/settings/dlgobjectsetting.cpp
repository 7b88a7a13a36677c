/*
 * Carries the life of a node over to the wrapper of a dialog element, and keeps the list of
 * enabled settings that the two static loops step through. Created enters the setting with the
 * panel setting found among its parents. Enabled and Disabled put it into the tick list and take
 * it out, then pass the change on through Listener. Destroyed leaves the panel setting and
 * releases the wrapper, and Dead drops the references that remain. The type methods work out the
 * wrapper's class from a default name, a specified class and the node's name.
 */
#include "ui/dialog/settings/dlgobjectsetting.h"

#include "engine/widgets/pass.h"
#include "foundation/config/commonutility.h"
#include "ui/dialog/object/zodlginternaltools.h"
#include "ui/dialog/object/zodlgobject.h"
#include "ui/dialog/settings/dlgcache.h"
#include "ui/dialog/settings/dlgpanelsetting.h"
#include "ui/tools/zouitools.h"

namespace
{

const auto objectSettingType = engine::Register<DlgObjectSetting>("DlgObjectSetting").Base<engine::Component>();

} // namespace

// Defined here, where the classes that the header only declares and holds by Ref are complete.
DlgObjectSetting::DlgObjectSetting() = default;
DlgObjectSetting::~DlgObjectSetting() = default;

// The ticks

void DlgObjectSetting::UpdateDlgObjectSettings()
{
    HOOK_VOID();
    engine::StepAll(msDlgObjectSettingsCopy, &DlgObjectSetting::_Update);
}

void DlgObjectSetting::LateUpdateDlgObjectSettings()
{
    HOOK_VOID();
    // Enabled raises the flag, so the list is partitioned only after an addition; a removal leaves
    // the order intact. Being stable, the partition keeps the order of enabling within both
    // groups.
    if (std::exchange(NeedSort, false))
        std::ranges::stable_partition(msDlgObjectSettingsCopy, [](const DlgObjectSetting* setting)
                                      { return typeid(*setting) == typeid(DlgPanelSetting); });
    engine::StepAll(msDlgObjectSettingsCopy, &DlgObjectSetting::_LateUpdate);
}

void DlgObjectSetting::_Update()
{
    HOOK_VOID(this);
    UpdateInternal();
    if (!mIsEnableSettingTick)
        return;
    Tick();
    // The local reference keeps the wrapper alive through its own Update, even if that call makes
    // the setting let go of it.
    if (const engine::Ref<ZoDlgObject> object = mDlgObject)
        object->Update();
}

void DlgObjectSetting::_LateUpdate()
{
    HOOK_VOID(this);
    if (mIsEnableSettingTick && mDlgObject)
        engine::Ref(mDlgObject)->LateUpdate();
}

void DlgObjectSetting::UpdateInternal()
{
    HOOK_VOID(this);
}

void DlgObjectSetting::Tick()
{
    HOOK_VOID(this);
}

void DlgObjectSetting::EnableSettingTick(bool isEnable)
{
    HOOK_VOID(this, isEnable);
    // Set before the component is switched, so that a callback run by the switch already sees the
    // new state.
    mIsEnableSettingTick = isEnable;
    Enable(isEnable);
}

// Its wrapper

void DlgObjectSetting::SetObject(ZoDlgObject* dlgObj)
{
    HOOK_VOID(this, dlgObj);
    mDlgObject = dlgObj;
}

ZoDlgObject* DlgObjectSetting::GetObject() const
{
    HOOK(this);
    return mDlgObject;
}

bool DlgObjectSetting::IsReference(const ZoDlgObject* dlgObj) const
{
    HOOK(this, dlgObj);
    // Null matches nothing, not even a setting that has no wrapper yet.
    return dlgObj && dlgObj == mDlgObject.Get();
}

const engine::Type* DlgObjectSetting::GetControlType(bool fromLua, bool showErrorLog) const
{
    HOOK(this, fromLua, showErrorLog);
    if (fromLua)
    {
        const engine::Type* const type = GetSpecifiedControlType(showErrorLog);
        if (!type)
            ZoUITools::LogException("Find no control type for Lua : " + engine::Type::Of(*this)->FullName() +
                                    ", Please Revert to Base Class");
        return type;
    }
    // The default name comes first, then the specified class if the node's name is free, and the
    // node's name last. For Lua only the specified class counts, and its absence is logged.
    const engine::Type* type = TryGetType(GetDefaultControlTypeName());
    if (!type && !RequireSameObjectName())
        type = GetSpecifiedControlType(showErrorLog);
    return type ? type : TryGetType(ObjName());
}

std::string DlgObjectSetting::GetControlTypeName(bool showErrorLog, bool createIfNotFound) const
{
    HOOK(this, showErrorLog, createIfNotFound);
    const bool isByName = RequireSameObjectName();
    // Where the name is binding, a specified class is not consulted. If the default name yields no
    // class either, the node's name is returned even though no class may bear it, so a result is
    // no proof that the class exists.
    if (const engine::Type* const type =
            isByName ? TryGetType(GetDefaultControlTypeName()) : GetControlType(false, showErrorLog))
        return std::string(type->Name());
    if (isByName || createIfNotFound)
        return ObjName();
    if (showErrorLog)
        ZoLogMan::LogError(
            {"GetControlTypeName Error: cannot find (", engine::Type::Of(*this)->Name(), ")'s control type !"});
    return "";
}

const engine::Type* DlgObjectSetting::GetSpecifiedControlType(bool showErrorLog) const
{
    HOOK(this, showErrorLog);
    return ZoDlgInternalTools::GetControlTypeByDlgObject(engine::Type::Of(*this), showErrorLog);
}

bool DlgObjectSetting::HasSpecifiedControlType() const
{
    HOOK(this);
    return ZoDlgInternalTools::IsDlgObjectHasSpecControlType(engine::Type::Of(*this));
}

bool DlgObjectSetting::RequireSameObjectName() const
{
    HOOK(this);
    return !HasSpecifiedControlType();
}

std::string DlgObjectSetting::GetDefaultControlTypeName() const
{
    HOOK(this);
    return ZoDlgInternalTools::GetDefaultControlTypeName(engine::Type::Of(*this));
}

std::string DlgObjectSetting::GetControlTypeNameByObjectName() const
{
    HOOK(this);
    return ObjName();
}

std::string DlgObjectSetting::GetDefaultObjectName() const
{
    HOOK(this);
    const std::string special = ZoDlgInternalTools::GetSpecialSettingName(engine::Type::Of(*this), false);
    // With both flags off, a setting whose name is free and whose class is not found gives an
    // empty name without logging.
    return special.empty() ? GetControlTypeName(false, false) : special;
}

const engine::Type* DlgObjectSetting::TryGetType(const std::string& className)
{
    HOOK(className);
    // An empty name is not looked up and gives null.
    const engine::Type* const type = className.empty() ? nullptr : CommonUtility::GetType(className);
    // A node may be named like any class, its own setting's for one.
    return type && type->Is(engine::TypeOf<ZoDlgObjectBase>()) ? type : nullptr;
}

// Its node

std::string DlgObjectSetting::ObjName() const
{
    HOOK(this);
    return GetNode() ? GetNode()->Name() : "";
}

std::string DlgObjectSetting::FullName() const
{
    HOOK(this);
    return ZoUITools::GetHierarchy(GetNode(), true);
}

void DlgObjectSetting::Show(bool isShow)
{
    HOOK_VOID(this, isShow);
    // Goes through the virtual pair, so a class that overrides only Show() or Hide() is also
    // obeyed here.
    if (isShow)
        Show();
    else
        Hide();
}

bool DlgObjectSetting::Show()
{
    HOOK(this);
    ActiveObj(true);
    // The result does not tell whether anything changed: it is true even without a node.
    return true;
}

void DlgObjectSetting::Hide()
{
    HOOK_VOID(this);
    ActiveObj(false);
}

void DlgObjectSetting::ActiveObj(bool isActive)
{
    HOOK_VOID(this, isActive);
    SetStelletActive(isActive);
}

void DlgObjectSetting::SetStelletActive(bool isActive)
{
    HOOK_VOID(this, isActive);
    if (GetNode())
        GetNode()->Activate(isActive);
}

bool DlgObjectSetting::IsShow() const
{
    HOOK(this);
    return IsShowSelf();
}

bool DlgObjectSetting::IsShowSelf() const
{
    HOOK(this);
    // Asks for the node's own switch only. Under a parent that is off, a node that is itself on
    // gives true here and false in IsShowInHierarchy.
    return GetNode() && GetNode()->IsActiveItself();
}

bool DlgObjectSetting::IsShowInHierarchy() const
{
    HOOK(this);
    return GetNode() && GetNode()->IsActive();
}

int DlgObjectSetting::GetObjLayer() const
{
    HOOK(this);
    return GetNode() ? GetNode()->Layer() : -1;
}

void DlgObjectSetting::SetParent(engine::Transform* parent)
{
    HOOK_VOID(this, parent);
    if (GetNode())
        GetTransform().Parent(parent);
}

void DlgObjectSetting::Destroy()
{
    HOOK_VOID(this);
    ZoDraxTools::Destroy(GetNode());
}

DlgCache* DlgObjectSetting::GetDlgCache()
{
    HOOK(this);
    // Looked up or added on first use and then remembered, so later calls do not search the node
    // again.
    if (!mDlgCache)
        mDlgCache = ZoDraxTools::GetOrAddComponent<DlgCache>(GetNode());
    return mDlgCache;
}

// Its life

void DlgObjectSetting::Created()
{
    HOOK_VOID(this);
    // A derived Created that skips this one stays out of the panel setting's list, and
    // SetUpdateSetting would not reach it. Without a panel setting above, the element simply
    // stands alone.
    mDlgPanelSetting = ZoDraxTools::FindInParents<DlgPanelSetting>(GetNode());
    if (mDlgPanelSetting)
        mDlgPanelSetting->AddDlgObjectSetting(this);
}

void DlgObjectSetting::First()
{
    HOOK_VOID(this);
}

engine::Ref<ZoDlgObject> DlgObjectSetting::Listener() const
{
    return mDlgObject && !mDlgObject->IsReactiving() ? mDlgObject : nullptr;
}

// In these two the list comes first: a script may switch the node back from inside an event.
void DlgObjectSetting::Enabled()
{
    HOOK_VOID(this);
    // The exchange keeps a setting from being listed twice if it is enabled again without having
    // been disabled.
    if (!std::exchange(mIsInTickList, true))
    {
        msDlgObjectSettingsCopy.push_back(this);
        NeedSort = true;
    }
    const engine::Ref<ZoDlgObject> object = Listener();
    if (!object)
        return;
    object->ClearHideCount();
    object->OnIsShowInHierarchyChanged(true);
    // Asked anew before each further step, because the wrapper's handler may have switched the
    // node off. Disabled has then had its turn, and going on would announce a show for a hidden
    // node.
    if (IsActiveAndEnabled())
        object->ClearAllCount(true);
    if (IsActiveAndEnabled())
        object->TryOnShow();
}

void DlgObjectSetting::Disabled()
{
    HOOK_VOID(this);
    LeaveTickList();
    const engine::Ref<ZoDlgObject> object = Listener();
    if (!object)
        return;
    object->OnIsShowInHierarchyChanged(false);
    // The mirror of Enabled: if the handler has switched the node on again, the counts of the new
    // showing must stay and no hide is announced.
    if (!IsActiveAndEnabled())
        object->ClearOnShowCount(true, true);
    if (!IsActiveAndEnabled())
        object->TryOnHide();
}

void DlgObjectSetting::LeaveTickList()
{
    // The flag is true exactly while the setting is listed, so find succeeds here. A second call,
    // as when Dead follows Disabled, does nothing.
    if (std::exchange(mIsInTickList, false))
        msDlgObjectSettingsCopy.erase(std::ranges::find(msDlgObjectSettingsCopy, this));
}

void DlgObjectSetting::Focused(bool focus)
{
    HOOK_VOID(this, focus);
}

void DlgObjectSetting::Release()
{
    HOOK_VOID(this);
    // The ticks stop before OnRelease runs, so a derived class can give up there what its Tick
    // uses.
    EnableSettingTick(false);
    OnRelease();
}

void DlgObjectSetting::ReleaseSettingAndObject()
{
    HOOK_VOID(this);
    // The wrapper is released while the setting still has its node and references; the local
    // reference holds it until TryRelease returns.
    if (const engine::Ref<ZoDlgObject> object = mDlgObject)
        object->TryRelease(true);
    Release();
}

void DlgObjectSetting::OnRelease()
{
    HOOK_VOID(this);
}

void DlgObjectSetting::Destroyed()
{
    HOOK_VOID(this);
    // Done first, so that the panel setting no longer switches the ticks of an element being
    // released.
    if (mDlgPanelSetting)
        mDlgPanelSetting->RemoveDlgObjectSetting(this);
    ReleaseSettingAndObject();
}

void DlgObjectSetting::Dead()
{
    // The tick list holds plain pointers, so the setting must be out of it before its memory goes.
    LeaveTickList();
    // The member is emptied before the call, so code reached from it finds no wrapper on this
    // setting.
    if (const engine::Ref<ZoDlgObject> object = std::exchange(mDlgObject, nullptr))
        object->ReleaseLuaTable(); // of a node that was never active, and so is told nothing
    mDlgPanelSetting = nullptr;
    mDlgCache = nullptr;
    Component::Dead();
}
