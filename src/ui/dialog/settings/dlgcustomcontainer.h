#pragma once

#include "ui/dialog/settings/dlgviewbasesetting.h"

/// Stands on the root of a layout that scripts wrap themselves, outside any dialog.
class DlgCustomContainer : public DlgViewBaseSetting
{
};
