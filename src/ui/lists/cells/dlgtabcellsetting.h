/*
 * Declares a list cell with an optional caption label.
 */
#pragma once

#include "engine/widgets/text/uilabel.h"
#include "ui/lists/cells/dlgcellsetting.h"

/// The cell of a tab view.
class DlgTabCellSetting : public DlgCellSetting
{
public:
    engine::Ref<engine::UILabel> _name;

    using DlgCellSetting::Init;
    // The using-declaration above keeps the inherited Init overloads callable, which this one
    // would hide.
    void Init(const std::string& name);
    void Describe(engine::Fields& f) override;
};
