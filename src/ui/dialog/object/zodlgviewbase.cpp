/*
 * Ties a view setting to its wrapper in both directions. Create hands the setting a callback, so
 * that an update of the view reaches _UpdateView and from there the script table; _TryUpdateView
 * carries a request the other way, from the wrapper to the setting.
 */
#include "ui/dialog/object/zodlgviewbase.h"

#include "ui/dialog/object/zodlginternaltools.h"
#include "ui/dialog/settings/dlgviewbasesetting.h"

namespace
{

const auto viewBaseClass =
    WrapperClass<ZoDlgViewBase, ZoDlgInitBase>("ZoDialog.ZoDlgViewBase").OfSetting<DlgViewBaseSetting>();

} // namespace

void ZoDlgViewBase::Create(ZoDlgObjectBase* parent, Component* component)
{
    HOOK_OVER_VOID(ZoDlgObject::Create(parent, component), this, parent, component);
    ZoDlgObject::Create(parent, component);
    if (DlgViewBaseSetting* const view = mViewBase())
        view->SetUpdateViewCallback({this, &ZoDlgViewBase::_UpdateView});
}

DlgViewBaseSetting* ZoDlgViewBase::mViewBase() const
{
    return Wrapped<DlgViewBaseSetting>();
}

bool ZoDlgViewBase::IsInited() const
{
    HOOK(this);
    const DlgViewBaseSetting* const view = mViewBase();
    // A wrapper without a view setting counts as not initialised.
    return view && view->IsInited();
}

void ZoDlgViewBase::_TryUpdateView()
{
    HOOK_VOID(this);
    if (DlgViewBaseSetting* const view = mViewBase())
        view->_TryUpdateView();
}

void ZoDlgViewBase::_UpdateView()
{
    HOOK_VOID(this);
    Tell(&ZoDlgLuaTable::_UpdateView);
}
