#pragma once

#include "ui/dialog/settings/dlgobjectsetting.h"

/// On the root of a sub-dialog.
class DlgChildSetting : public DlgObjectSetting
{
public:
    /// It obeys the exclusion rules.
    bool AllowUIReject = true;

    bool RequireSameObjectName() const override;
    void Describe(engine::Fields& f) override;
};
