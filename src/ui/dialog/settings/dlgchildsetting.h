#pragma once

#include "ui/dialog/settings/dlgobjectsetting.h"

/// Stands on the root of a sub-dialog.
class DlgChildSetting : public DlgObjectSetting
{
public:
    /// Whether the exclusion rules apply to the dialog.
    bool AllowUIReject = true;

    bool RequireSameObjectName() const override;
    void Describe(engine::Fields& f) override;
};
