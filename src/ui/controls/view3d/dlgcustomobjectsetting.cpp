/*
 * Registers DlgCustomObjectSetting and overrides the base's name check with false, whatever the
 * base would answer.
 */
#include "ui/controls/view3d/dlgcustomobjectsetting.h"

#include "script/hook.h"

namespace
{
const auto registeredCustomObject =
    engine::Register<DlgCustomObjectSetting>("DlgCustomObjectSetting").Base<DlgViewBaseSetting>();
} // namespace

bool DlgCustomObjectSetting::RequireSameObjectName() const
{
    HOOK_OVER(DlgViewBaseSetting::RequireSameObjectName(), this);
    return false;
}
