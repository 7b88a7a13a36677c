/*
 * Ties a setting component to a wrapper and its script table, and turns requests to show, hide and
 * release into events. Create binds the component and runs the creation steps in a fixed order,
 * after which events reach the script through Tell. Three counters carry the state between calls:
 * a hide or a release acts when its counter is 0, while TryOnShow just counts. LateUpdate then
 * resets them and turns the waiting shows into one OnShow, so it has to keep running. Release
 * takes the object out of its parent, hides it, releases its children, tells the script, and last
 * drops the table and releases the setting.
 */
#include "ui/dialog/object/zodlgobject.h"

#include "frame/zoluamain.h"
#include "ui/dialog/object/zodlginternaltools.h"
#include "ui/dialog/panel/zodlgpanel.h"

namespace
{

const auto objectClass =
    WrapperClass<ZoDlgObject, ZoDlgObjectBase>("ZoDialog.ZoDlgObject").OfSetting<DlgObjectSetting>();

} // namespace

// Creation

void ZoDlgObject::Create(ZoDlgObjectBase* parent, Component* component)
{
    HOOK_OVER_VOID(ZoDlgObjectBase::Create(parent, component), this, parent, component);
    auto* const setting = dynamic_cast<DlgObjectSetting*>(component);
    // The setting gets its object before the creation events, so code that runs in them can
    // already reach the object through it.
    if (setting)
        setting->SetObject(this);
    SetComponent(component);
    // For any other component the parent is not stored either, since it is CreateInternal that
    // calls SetParentDlg.
    if (setting)
        CreateInternal(parent);
}

// The order matters. SetParentDlg finds the container that IsFromLua asks when HandleLuaTable
// decides about a table, and the table must be there before OnCreate tells it. OnCreateInternal
// clears the counts, so it has to run before HandleOnShowInCreate makes its request, which would
// otherwise be dropped.
void ZoDlgObject::CreateInternal(ZoDlgObjectBase* parent)
{
    HOOK_VOID(this, parent);
    // The events run script code that may let go of the object, so this reference holds it until
    // the last step.
    const engine::Ref<ZoDlgObject> keep = this;
    SetParentDlg(parent);
    HandleLuaTable();
    OnCreateInternal();
    OnCreate();
    OnPostCreateInternal();
    HandleOnShowInCreate();
}

void ZoDlgObject::OnSetParentDlg()
{
    HOOK_OVER_VOID(ZoDlgObjectBase::OnSetParentDlg(), this);
    ZoDlgObjectBase::OnSetParentDlg();
    // An object may be its own parent. As its own child it would send
    // ScreenSizeChangedChildObjects into an endless recursion.
    if (auto* const parent = dynamic_cast<ZoDlgObject*>(GetParentDialog()); parent && parent != this)
        parent->AddChildObject(this);
}

void ZoDlgObject::OnCreateInternal()
{
    HOOK_VOID(this);
    InitStelletState();
    if (DlgObjectSetting* const setting = mObjSetting())
        setting->EnableSettingTick(true);
    // Counts left from an earlier use would block the first hide and release, and an old show
    // request would raise an event that nobody asked for now.
    ClearAllCount(false);
}

void ZoDlgObject::InitStelletState()
{
    HOOK_VOID(this);
}

void ZoDlgObject::OnCreate()
{
    HOOK_OVER_VOID(ZoDlgObjectBase::OnCreate(), this);
    ZoDlgObjectBase::OnCreate();
    Tell(&ZoDlgLuaTable::OnCreate);
}

void ZoDlgObject::OnPostCreateInternal()
{
    HOOK_VOID(this);
}

void ZoDlgObject::HandleOnShowInCreate()
{
    HOOK_VOID(this);
    TryOnShowInCreate();
}

void ZoDlgObject::TryOnShowInCreate()
{
    HOOK_VOID(this);
    if (!IsShowInHierarchy())
        return;
    TryOnShow();
    // Marks the waiting request as coming from the creation, by which ClearOnShowCount recognises
    // an object that was never seen.
    mIsCallTryOnShowInCreate = true;
}

engine::Ref<ZoDlgObjectBase> ZoDlgObject::Internal_CreateControlObject(Node* node)
{
    HOOK_OVER(ZoDlgObjectBase::Internal_CreateControlObject(node), this, node);
    // The new object gets this one's parent dialog as its parent, so the two become siblings.
    return ZoDlgInternalTools::CreateControlObject(GetParentDialog(), node ? node->Get<DlgObjectSetting>() : nullptr,
                                                   IsFromLua());
}

DlgObjectSetting* ZoDlgObject::mObjSetting() const
{
    return Wrapped<DlgObjectSetting>();
}

bool ZoDlgObject::IsReferenceSetting(const DlgObjectSetting* setting) const
{
    HOOK(this, setting);
    // Without the null check a null setting would match an object whose component is gone.
    return setting && mComponent.Get() == setting;
}

DlgCache* ZoDlgObject::GetDlgCache()
{
    HOOK_OVER(ZoDlgObjectBase::GetDlgCache(), this);
    DlgObjectSetting* const setting = mObjSetting();
    return setting ? setting->GetDlgCache() : ZoDlgObjectBase::GetDlgCache();
}

// The script table

void ZoDlgObject::SetLuaTable(script::Table table)
{
    HOOK_VOID(this, table);
    if (IsNull() || !table)
        return;
    const Type* const type = Type::Of(*this);
    // The counter is shared by all objects, so two tables of one class get different names, ending
    // in _0 and _1 for the first two.
    table.DebugName((type ? type->FullName() : "") + '_' + std::to_string(msNameIndex++));
    mDlgLuaTable = engine::Make<ZoDlgLuaTable>();
    mDlgLuaTable->SetTable(std::move(table));
}

script::Table ZoDlgObject::GetLuaTable() const
{
    HOOK(this);
    return mDlgLuaTable ? mDlgLuaTable->GetTable() : nullptr;
}

bool ZoDlgObject::IsFromLua() const
{
    HOOK(this);
    const ZoDlgIObjectContainer* const container = ObjectContainer();
    return container ? container->IsFromLua() : mIsFromLua;
}

void ZoDlgObject::HandleLuaTable()
{
    HOOK_VOID(this);
    // A table that a script has already set is kept.
    if (!mDlgLuaTable && NeedCreateLuaTableInCSharp())
        SetLuaTable(NewLuaTable());
}

// GetLuaFileName is empty in the base class, so a class that does not override it gets no table
// made here.
bool ZoDlgObject::NeedCreateLuaTableInCSharp() const
{
    HOOK(this);
    return IsFromLua() && !GetLuaFileName().empty();
}

// A failure is logged and gives null, which SetLuaTable ignores, so the object goes on without a
// table. The last argument is null for an object that is no panel.
script::Table ZoDlgObject::NewLuaTable()
try
{
    HOOK(this);
    ZoLuaMain* const main = ZoLuaMain::Get();
    return main ? main->NewDlgObjectBase(GetLuaFileName(), this, dynamic_cast<ZoDlgPanel*>(this)) : nullptr;
}
catch (const std::exception& exception)
{
    ZoLogMan::LogException(exception);
    return nullptr;
}

void ZoDlgObject::ReleaseLuaTable()
{
    HOOK_VOID(this);
    // The member is null before the table is released, so a repeated call does nothing and later
    // events find no table.
    if (const engine::Ref<ZoDlgLuaTable> table = std::exchange(mDlgLuaTable, nullptr))
        table->Release();
}

bool ZoDlgObject::IsShowOnCreateError()
{
    HOOK_OVER(ZoDlgObjectBase::IsShowOnCreateError(), this);
    const engine::Ref<ZoDlgLuaTable> table = mDlgLuaTable;
    return !table || table->IsShowOnCreateError();
}

// Requests. The counts change before a script hears of them, since it may ask again from inside the event.

void ZoDlgObject::TryOnShow()
{
    HOOK_VOID(this);
    ++mTryOnShowCount;
}

void ZoDlgObject::TryOnHide()
{
    HOOK_VOID(this);
    if (mTryOnHideCount++ == 0)
        OnHide();
}

void ZoDlgObject::TryRelease(bool isOnDestroy)
{
    HOOK_OVER_VOID(ZoDlgObjectBase::TryRelease(isOnDestroy), this, isOnDestroy);
    // A repeated request, such as one from inside the release events, finds the count above 0 and
    // does nothing.
    if (mTryReleaseCount++ == 0)
        ZoDlgObjectBase::TryRelease(isOnDestroy);
}

void ZoDlgObject::ClearAllCount(bool tryCallOnShow)
{
    HOOK_VOID(this, tryCallOnShow);
    // These go to 0 before the show event. Cleared after it, they would forget a hide asked for
    // inside OnShow, and the next request would raise OnHide a second time.
    mTryOnHideCount = mTryReleaseCount = 0;
    if (mTryOnShowCount > 0)
        ClearOnShowCount(tryCallOnShow, false);
}

void ZoDlgObject::ClearOnShowCount(bool tryCallOnShow, bool isClearOnShowCountWhenHide)
{
    HOOK_VOID(this, tryCallOnShow, isClearOnShowCountWhenHide);
    // The count is taken before the event, so a show asked for inside OnShow waits for the next
    // round.
    const int count = std::exchange(mTryOnShowCount, 0);
    if (count == 0)
        return;
    // An object created visible has a count of 1 and the mark, so with the second flag it goes
    // without a show event. One more request makes the count 2, and the event comes. The exchange
    // stands first so that the mark is cleared whatever the count is.
    const bool wasNeverSeen = std::exchange(mIsCallTryOnShowInCreate, false) && count == 1;
    if (!tryCallOnShow || (isClearOnShowCountWhenHide && wasNeverSeen))
        return;
    ClearHideCount(); // this show is owed a hide event of its own, even if a hide has overtaken it
    RealCallOnShow();
}

// Events

void ZoDlgObject::Update()
{
    HOOK_VOID(this);
}

void ZoDlgObject::LateUpdate()
{
    HOOK_VOID(this);
    ClearAllCount(true);
}

void ZoDlgObject::RealCallOnShow()
{
    HOOK_VOID(this);
    OnShow();
}

void ZoDlgObject::OnShow()
{
    HOOK_VOID(this);
    Tell(&ZoDlgLuaTable::OnShow);
}

void ZoDlgObject::OnHide()
{
    HOOK_VOID(this);
    Tell(&ZoDlgLuaTable::OnHide);
}

void ZoDlgObject::OnIsShowChanged(bool isShow, bool isActiveShowOrHide)
{
    HOOK_VOID(this, isShow, isActiveShowOrHide);
    Tell(&ZoDlgLuaTable::OnIsShowChanged, isShow, isActiveShowOrHide);
}

void ZoDlgObject::OnIsShowInHierarchyChanged(bool isShow)
{
    HOOK_VOID(this, isShow);
    Tell(&ZoDlgLuaTable::OnIsShowInHierarchyChanged, isShow);
}

// The objects below it

void ZoDlgObject::AddChildObject(ZoDlgObject* obj)
{
    HOOK_VOID(this, obj);
    mChildObjects.Add(obj);
}

void ZoDlgObject::ReleaseChildObjects()
{
    HOOK_VOID(this);
    mChildObjects.ReleaseAll();
}

void ZoDlgObject::ClearChildObjects()
{
    HOOK_VOID(this);
    mChildObjects.Clear();
}

void ZoDlgObject::ScreenSizeChangedChildObjects()
{
    HOOK_VOID(this);
    OnScreenSizeChanged();
    // Goes over a copy, since the handlers may add or remove children. The copied references also
    // keep each child alive for its turn.
    for (const engine::Ref<ZoDlgObject>& child : std::vector(mChildObjects.All()))
        child->ScreenSizeChangedChildObjects();
}

// Release

void ZoDlgObject::Release()
{
    HOOK_OVER_VOID(ZoDlgObjectBase::Release(), this);
    // Leaving the parent's list may drop the last other reference, and the steps below still need
    // the object.
    const engine::Ref<ZoDlgObject> keep = this;
    if (auto* const parent = dynamic_cast<ZoDlgObject*>(GetParentDialog()))
        parent->mChildObjects.Remove(this);
    // The hide event comes while the children and the script table are still there.
    HandleOnHideInRelease();
    ReleaseChildObjects();
    ZoDlgObjectBase::Release();
    // The table goes after the base release, because that calls OnRelease, which still tells the
    // script.
    ReleaseLuaTable();
    if (DlgObjectSetting* const setting = mObjSetting())
        setting->Release();
}

void ZoDlgObject::HandleOnHideInRelease()
{
    HOOK_VOID(this);
    // A hidden object has no hide event due, and TryOnHide ignores the request if one already came
    // in this round.
    if (IsShowInHierarchy())
        TryOnHide();
}

void ZoDlgObject::OnRelease()
{
    HOOK_OVER_VOID(ZoDlgObjectBase::OnRelease(), this);
    ZoDlgObjectBase::OnRelease();
    Tell(&ZoDlgLuaTable::OnRelease);
}
