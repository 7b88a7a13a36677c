#pragma once

#include "ui/dialog/settings/dlgviewbasesetting.h"

/// On the root of a layout that scripts wrap themselves, outside any dialog.
class DlgCustomContainer : public DlgViewBaseSetting
{
};
