#pragma once

#include "ui/dialog/settings/dlgviewbasesetting.h"

/// Gives a node of any name a wrapper with a script table, and does nothing else.
class DlgCustomObjectSetting : public DlgViewBaseSetting
{
public:
    bool RequireSameObjectName() const override;
};
