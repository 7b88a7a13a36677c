/*
 * Registers the wrapper for DlgCustomObjectSetting, both as a setting and as a component, and lets
 * scripts destroy the node through DestroyStellet.
 */
#include "ui/controls/view3d/zodlgcustomobject.h"

#include "ui/controls/view3d/dlgcustomobjectsetting.h"
#include "ui/dialog/object/zodlginternaltools.h"

namespace
{
const auto customObjectWrappers = WrapperClass<ZoDlgCustomObject, ZoDlgViewBase>("ZoDialog.ZoDlgCustomObject")
                                      .OfSetting<DlgCustomObjectSetting>()
                                      .OfComponent<DlgCustomObjectSetting>();
} // namespace

void ZoDlgCustomObject::DestroyCustomObject()
{
    HOOK_VOID(this);
    DestroyStellet(false);
}
