/*
 * Makes GetControlTypeName pass over a class specified for the setting, in favour of the default
 * name or the node's, and describes the exclusion switch.
 */
#include "ui/dialog/settings/dlgchildsetting.h"

#include "engine/core/fields.h"
#include "script/hook.h"

namespace
{

const auto childSettingType = engine::Register<DlgChildSetting>("DlgChildSetting").Base<DlgObjectSetting>();

} // namespace

bool DlgChildSetting::RequireSameObjectName() const
{
    HOOK_OVER(DlgObjectSetting::RequireSameObjectName(), this);
    return true;
}

void DlgChildSetting::Describe(engine::Fields& f)
{
    f("AllowUIReject", AllowUIReject);
}
