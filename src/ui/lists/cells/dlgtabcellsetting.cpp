/*
 * Adds a caption to the list cell and writes it into the label that the layout names `_name`.
 */
#include "ui/lists/cells/dlgtabcellsetting.h"

#include "script/hook.h"

namespace
{
const auto tabCellType = engine::Register<DlgTabCellSetting>("DlgTabCellSetting").Base<DlgCellSetting>();
} // namespace

void DlgTabCellSetting::Init(const std::string& name)
{
    HOOK_VOID(this, name);
    // A layout without this label is valid; the name is then dropped.
    if (_name)
        _name->text(name);
}

void DlgTabCellSetting::Describe(engine::Fields& f)
{
    DlgCellSetting::Describe(f);
    f("_name", _name);
}
