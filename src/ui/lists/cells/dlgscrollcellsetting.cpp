/*
 * Tells the measuring of a scroll view's content which parts of a cell to pass over. The marks are
 * put on the nodes through WivelMath, which reads them when it measures, so InitIgnoreContents has
 * to run before the measurement that should respect them.
 */
#include "ui/lists/cells/dlgscrollcellsetting.h"

#include "engine/widgets/wivelmath.h"
#include "script/hook.h"

namespace
{
const auto scrollCellType = engine::Register<DlgScrollCellSetting>("DlgScrollCellSetting").Base<DlgCellSetting>();
} // namespace

DlgScrollCellSetting::DlgScrollCellSetting() = default;
DlgScrollCellSetting::~DlgScrollCellSetting() = default;

void DlgScrollCellSetting::InitIgnoreContents()
{
    HOOK_VOID(this);
    using engine::WivelMath;
    // IgnoreSelf leaves the widget's children counting, while the IgnoreAll used for parents below
    // takes out the whole subtree.
    for (const auto& widget : ContentIgnoreWidgets)
        if (widget)
            WivelMath::MarkAsContentIgnore(widget->GetNode(), WivelMath::ContentIgnoreMark::IgnoreSelf);
    for (const auto& node : ContentIgnoreParent)
        if (node)
            WivelMath::MarkAsContentIgnore(node, WivelMath::ContentIgnoreMark::IgnoreAll);
    // Markers of the selection come and go, and would otherwise change the content's size with
    // each selection.
    for (const auto& change : _selectChanges)
        if (change && change->_selectType == SelectChange::SelectType::ActiveObj && change->_target)
            WivelMath::MarkAsContentIgnore(change->_target->GetNode(), WivelMath::ContentIgnoreMark::IgnoreSelf);
}

void DlgScrollCellSetting::Dead()
{
    ContentIgnoreParent.clear();
    DlgCellSetting::Dead();
}

void DlgScrollCellSetting::Describe(engine::Fields& f)
{
    DlgCellSetting::Describe(f);
    f("ContentIgnoreWidgets", ContentIgnoreWidgets);
    f("ContentIgnoreParent", ContentIgnoreParent);
}
