/*
 * Enters a wrapper with its holder when the parent dialog is set, and takes it out again on
 * release. Both steps look for the holder in the same order, the panel first and a custom
 * container only without one, so the two must be changed together.
 */
#include "ui/dialog/object/zowivelobject.h"

#include "ui/dialog/object/zodlgcustomcontainer.h"
#include "ui/dialog/object/zodlginternaltools.h"
#include "ui/dialog/panel/zodlgpanel.h"

namespace
{

const auto wivelObjectClass = WrapperClass<ZoWivelObject, ZoDlgObjectBase>("ZoDialog.ZoWivelObject");

} // namespace

void ZoWivelObject::OnSetParentDlg()
{
    HOOK_OVER_VOID(ZoDlgObjectBase::OnSetParentDlg(), this);
    ZoDlgObjectBase::OnSetParentDlg();
    if (ZoDlgPanel* const panel = ParentPanel())
        panel->AddWivelObject(this);
    else if (auto* const container = dynamic_cast<ZoDlgCustomContainer*>(ObjectContainer()))
        container->AddWivelObject(this);
}

engine::Ref<ZoDlgObjectBase> ZoWivelObject::Internal_CreateControlObject(Node* node)
{
    HOOK_OVER(ZoDlgObjectBase::Internal_CreateControlObject(node), this, node);
    // The run-time type is passed, so a derived wrapper creates its own class without overriding
    // this.
    return ZoDlgInternalTools::CreateControlObject(GetParentDialog(), node, Type::Of(*this));
}

void ZoWivelObject::Release()
{
    HOOK_OVER_VOID(ZoDlgObjectBase::Release(), this);
    // The holder's list may own the last reference, and the base release still runs on this object
    // after the removal.
    const engine::Ref<ZoWivelObject> keep = this;
    if (ZoDlgPanel* const panel = ParentPanel())
        panel->RemoveWivelObject(this);
    else if (auto* const container = dynamic_cast<ZoDlgCustomContainer*>(ObjectContainer()))
        container->RemoveWivelObject(this);
    ZoDlgObjectBase::Release();
}
